using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Actions;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.App.Tests.Editor;

/// <summary>An editor in one of the views, and what they show.</summary>
internal sealed class EditorOnScreen
{
    private readonly CustomizerViewBase view;

    public EditorOnScreen(bool isFullScreen = false)
    {
        var screen = new Area(Canvas.Make("Screen").Node, StyleSheet.Light);
        Customizer = isFullScreen ? screen.FullScreenEditor("Editor") : screen.DrawerEditor("Editor");
        view = Customizer.View;
    }

    public Customizer Customizer { get; }

    public string Place => Customizer.CurrentNode is { Config: { } config } ? config.CustomizerViewConfig.navBarButtonName : "";

    /// <summary>The way there, with the place itself.</summary>
    public string Way => string.Join(" > ", [.. Customizer.GetBreadCrumbs(), Place]);

    /// <summary>What can be undone and done again, as the buttons say.</summary>
    public (bool Undo, bool Redo) History => (view.ActionBar._undoButton.Interactable, view.ActionBar._redoButton.Interactable);

    /// <summary>The buttons of the navigation bar, the selected one in brackets.</summary>
    public string Bar => string.Join(" ",
        view.NavBar.Buttons.Select((button, i) => i == view.NavBar._toggleBar.LastSelectedIndex ? $"[{button._text.Content}]" : button._text.Content));

    public IReadOnlyList<NavBarNodeButton> Buttons => view.NavBar.Buttons;

    /// <summary>What the step offers. A few have only the second picker.</summary>
    public ScrollingItemPicker Picker =>
        view.PrimaryItemPicker.IsShowing || !view.SecondaryItemPicker.IsShowing ? view.PrimaryItemPicker : view.SecondaryItemPicker;

    /// <summary>Those that people see: in the gallery while the drawer is raised.</summary>
    public IReadOnlyList<ItemPickerCellView> Cells => (view is CustomizerDrawerView { _galleryItemPicker: { IsShowing: true } gallery } ? gallery : Picker)
        .Node.GetAllBelow<ItemPickerCellView>();

    /// <summary>Pulls the drawer to one of its sizes, if it has that.</summary>
    public void Pull(int state) => (view as CustomizerDrawerView)?._panel.SetState(state);

    public void Press(Func<ActionBar, Button> button) => button(view.ActionBar).Clicked.Invoke();
}
