/*
 * Builds the action bar and the navigation bar that the drawer editor and the full-screen editor
 * share, and hands their widgets to the ActionBar and NavBar components. Buttons stand in their
 * row in the order in which they are added. The navigation bar starts without any places: NavBar
 * later copies the hidden node template once for each option, and shows either those copies or the
 * continue button. The private helpers make the kinds of button that the two bars need.
 */
using System.Numerics;
using Moxaris.Customization.Framework.Actions;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework;

/// <summary>The bars that all editors have.</summary>
public static class EditorBarTemplates
{
    /// <summary>The height of the navigation bar when its buttons have icons, and when they are only words.</summary>
    public const float NavBarHeight = 58, FlatNavBarHeight = StyleSheet.Touch;

    /// <summary>
    /// Half of this is 23.5, which is the 8 from the upper edge to the line plus the 15.5 by which
    /// NavBarNodeButton lowers a word that stands alone. Change one of the three and such words
    /// leave the middle.
    /// </summary>
    private const float NodeButtonHeight = 47;

    /// <summary>What concerns the whole editor: leaving and undoing on the left, being done on the right.</summary>
    public static ActionBar ActionBar(this Area area)
    {
        var bar = area.Row("ActionBar", StyleSheet.Gap).Sized(-1, StyleSheet.Touch);
        return bar.Node.Add<ActionBar>(set =>
        {
            // Where there is a page to go back from, Escape does that.
            set._exitButton = bar.ActionButton("Exit", "close").PressedAtLast(Key.Escape);
            set._undoButton = bar.ActionButton("Undo", "undo");
            set._redoButton = bar.ActionButton("Redo", "redo");
            set._undoButton.CountsEachClick = set._redoButton.CountsEachClick = true;
            set._resetAllButton = bar.ActionButton("ResetAll", "restart_alt");
            // Parts the row: what was added before this stays on the left, what follows goes to
            // the right.
            bar.Push();
            set._shareButton = bar.ActionButton("Share", "share");
            set._createButton = bar.ActionButton("Create", "task_alt", isMain: true);
            set._saveButton = bar.ActionButton("Save", "task_alt", isMain: true);
            // Ends one step, where leaving ends them all.
            set._submitButton = bar.ActionButton("Submit", "check", isMain: true).PressedBy(Key.Escape);
        });
    }

    /// <summary>Where one can go from here.</summary>
    public static NavBar EditorNavBar(this Area area)
    {
        var bar = area.Row("NavBar").Sized(-1, NavBarHeight);
        // NavBar.SetOptions shows this only when it is given an action for it.
        var createItem = bar.AnimatedButton("CreateItem", StyleSheet.Touch, StyleSheet.Touch, group =>
        {
            group.Box("Circle", group.Colors.Tint, StyleSheet.Touch / 2).Rect.Fill();
            group.Icon("Icon", "add", group.Colors.AccentText);
        });
        var tabs = bar.Free("Tabs").Stretched().Sized(-1, NavBarHeight);
        // Empty at first. NavBar copies its buttons into _buttonsRoot, which it knows as
        // _contentRt, and then passes them to SetButtons.
        var toggles = tabs.ToggleBar(tabs.Node, _ => [], new(StyleSheet.IconSize, 3));
        (toggles._selector.AnchorMin, toggles._selector.AnchorMax, toggles._selector.Pivot) = (new(0, 0), new(0, 0), new(0.5f, 0));
        // Anchored as above, the selector's position runs from the lower left corner to the middle
        // of its own lower edge. NavBar.SetIsFlat relies on that when it sets the height to 4 or
        // 2.
        toggles._selector.Get<Panel>()!.Color = area.Colors.Accent;
        var node = bar.NodeButton();
        var carryOn = bar.ContinueButton();
        return bar.Node.Add<NavBar>(set =>
        {
            (set._toggleBar, set._contentRt, set._nodeTemplate) = (toggles, toggles._buttonsRoot, node);
            (set._createItemButton, set._continueButton) = (createItem, carryOn);
        });
    }

    /// <summary>The navigation bar's own kind of button, to be copied.</summary>
    public static NavBarNodeButton NodeButton(this Area area, string name = "Node")
    {
        // The first callback below fills these and the second passes them to the component, so the
        // content has to be built before the fields are set.
        Text text = null!, heading = null!;
        Image icon = null!;
        Panel dot = null!;
        // NavBarNodeButton.Initialize works out a width for each copy from its words, but reads
        // the height back from the node, so this height is the one that lasts.
        var button = area.AnimatedButton<NavBarNodeButton>(name, -1, NodeButtonHeight, group =>
        {
            // Things hang from a line below the upper edge: the word alone in the middle, or below its icon.
            var line = group.Free("Line");
            (line.Rect.AnchorMin, line.Rect.AnchorMax, line.Rect.AnchoredPosition) = (new(0, 1), new(1, 1), new(0, -8));
            text = line.Label("Text", "", StyleSheet.Caption, align: HorizontalAlign.Center);
            (text.Rect.AnchorMin, text.Rect.AnchorMax, text.Rect.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, 16));
            text.MaxLines = 1;
            // Heading and icon share the upper place. Initialize turns the icon off when there is
            // a heading.
            heading = line.Label("Heading", "", StyleSheet.Strong, align: HorizontalAlign.Center);
            (heading.Rect.AnchorMin, heading.Rect.AnchorMax, heading.Rect.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, StyleSheet.IconSize));
            (heading.Rect.AnchoredPosition, heading.MaxLines) = (new(0, -8), 1);
            icon = line.Free("Icon", StyleSheet.IconSize, StyleSheet.IconSize).Node.Add<Image>(set => (set.Color, set.IsHitTarget) = (area.Colors.Text, false));
            icon.Rect.AnchoredPosition = new(0, -6);
            dot = line.Box("Notification", area.Colors.Pink, 4);
            (dot.Rect.SizeDelta, dot.Rect.AnchoredPosition, dot.IsHitTarget) = (new(8), new(14, 2), false);
        }, set => (set._text, set._heading, set._icon, set._notificationObj) = (text, heading, icon, dot.Node));
        button.FadesWhenDeselected();
        // The template itself stays hidden; NavBar.MakeButton activates each copy.
        button.Node.IsActive = false;
        return button;
    }

    private static ActionBarButton ActionButton(this Area area, string name, string symbol, bool isMain = false)
    {
        var colors = area.Colors;
        Icon icon = null!;
        return area.AnimatedButton<ActionBarButton>(name, StyleSheet.Touch, StyleSheet.Touch, group =>
        {
            var circle = group.Box("Circle", isMain ? colors.Accent : colors.Floating, StyleSheet.Touch / 2, colors.Shadow);
            circle.Rect.Fill();
            // The colour given here is read back as the active one, so a main button returns to
            // OnAccent and the others to Text after being disabled.
            icon = group.Icon("Icon", symbol, isMain ? colors.OnAccent : colors.Text);
        }, set => (set._icon, set._activeColor, set._inactiveColor) = (icon, icon.Color, colors.Disabled));
    }

    /// <summary>
    /// NavBar.ShowContinueOption shows this and hides the toggle bar, so it can stretch over the
    /// row.
    /// </summary>
    private static Button ContinueButton(this Area area)
    {
        // It stands where Back does on other pages.
        var button = area.MainButton("Continue", "Continue").PressedBy(Key.Enter, Key.Escape);
        new Area(button.Node, area.Colors).Stretched().Sized(-1, StyleSheet.Touch);
        return button;
    }
}
