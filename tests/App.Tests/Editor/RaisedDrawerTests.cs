/*
 * Checks that the drawer's two lists, the strip and the raised gallery, agree on what they show
 * and mark, and that the small window follows the drawer and the editor. Tests pull the drawer to
 * a numbered state, act on the cells and pull again to read the other list through the same Cells
 * and Marked. State 2 is the strip, 3 the gallery at half height and 4 the full height with the
 * small window.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

/// <summary>At half height a gallery takes the place of the strip, and at its full height the avatar is in the small window.</summary>
public sealed class RaisedDrawerTests : DesignerTest
{
    private CustomizerDrawerView View => (CustomizerDrawerView)Editor.Customizer.View;

    private IEnumerable<ItemPickerCellView> Cells => Editor.Cells.Where(cell => cell._initializedView.IsActive);

    /// <summary>
    /// Is read anew at each use, so it can be polled in Until and tells of whichever list is active
    /// at the time.
    /// </summary>
    private string[] Marked => [.. Cells.Where(cell => cell._selectedView.IsActive).Select(cell => cell.Node.Name)];

    [Fact]
    public void A_design_that_begins_in_a_raised_drawer_shows_its_areas_and_comes_into_both_lists()
    {
        Pull(3);
        Begin("shirt-0001");
        Until(() => Cells.Any());
        Step(60);
        Assert.Equal((1f, true), (View._galleryItemPickerCanvas.Alpha, View._galleryItemPickerCanvas.BlocksHits));
        Recolor();
        Editor.Press(bar => bar._createButton);
        Until(() => Editor.Place == "Shirts" && Marked.Length > 0);
        // The closet as it was at the start is taken away, which must leave just the new design.
        var made = Assert.Single(Closet().Except(FirstCloset));
        Assert.Equal([made], Marked);
        Pull(2);
        Assert.Equal([made], Marked);
        var other = Cells.First(cell => !cell._selectedView.IsActive);
        // The name is read before the click, since the outfit is searched for the item and not for
        // the cell.
        var name = other.Node.Name;
        other._button.onClick.Invoke();
        Until(() => Outfit().Contains(name));
    }

    [Fact]
    public void What_is_undone_or_lists_other_things_shows_in_both_lists()
    {
        Pull(3);
        Until(() => Marked.Length > 0);
        var (before, other) = (Marked.Single(), Cells.First(cell => !cell._selectedView.IsActive));
        var name = other.Node.Name;
        other._button.onClick.Invoke();
        Until(() => Editor.Customizer.HasUndo());
        Assert.Equal([name], Marked);
        Editor.Press(bar => bar._undoButton);
        Until(() => Marked is [var marked] && marked == before);

        GoTo("Body", "Figures");
        Until(() => Cells.Any());
        // The third button of the filter leaves the figures for men, and the choice has to outlast
        // the change to the strip.
        Editor.Customizer.Node.GetBelow<MultiRadio>()!._buttons[2].onClick.Invoke();
        Until(AreMen);
        Pull(2);
        Until(AreMen);
        // There is no room for the filter above a whole drawer.
        Pull(4);
        Assert.False(CanFilter());
        Pull(3);
        Assert.True(CanFilter());

        bool CanFilter() => Editor.Customizer.Node.GetBelow<MultiRadio>()!.Node.Get<CanvasGroup>()!.BlocksHits;

        // All is true for an empty list, so Any is needed while the cells are still being filled.
        // Names with "Female" do not pass, as the match is at the start and minds case.
        bool AreMen() => Cells.Any() && Cells.All(cell => cell.Node.Name.StartsWith("Male", StringComparison.Ordinal));
    }

    [Fact]
    public void The_small_window_goes_with_the_editor_and_comes_back_after_others_had_it()
    {
        // A window of the test's own, on another canvas, whose IsEnabled tells whether the stage
        // window is in use.
        var window = new Area(Canvas.Make("Window").Node, StyleSheet.Light).StageWindow("Window");
        Pull(4);
        Assert.True(window.IsEnabled);
        Editor.Customizer.Node.IsActive = false;
        Until(() => !window.IsEnabled);
        Editor.Customizer.Node.IsActive = true;
        Until(() => window.IsEnabled);
        Press("CreateNew");
        Until(() => Gallery != null);
        Step(60);
        Gallery!._closeButton.onClick.Invoke();
        Step(120);
        Assert.True(window.IsEnabled);
        Pull(3);
        Until(() => !window.IsEnabled);

        Pull(4);
        // The editor is stopped while it is hidden, and the backdrop of the full height may not
        // come back when its node is active again.
        Editor.Customizer.Node.IsActive = false;
        Run(Editor.Customizer.StopCustomization());
        Editor.Customizer.Node.IsActive = true;
        Step(60);
        Assert.False(View._backdrop.Node.IsActive);
    }

    /// <summary>
    /// Waits 90 steps after the pull, so that tests find the drawer at rest.
    /// </summary>
    private void Pull(int state)
    {
        Editor.Pull(state);
        Step(90);
    }
}
