/*
 * Builds the node trees of the menu's rows and pages and attaches the matching component to each.
 * Most rows go through Item, which lays out the shared row with its label and then lets a callback
 * add the control. The header and the content row are assembled by hand, because one has no
 * control and the other spans two lines. Texts start out empty and are filled in through the
 * component that is returned.
 */
using Moxaris.Screens;
using Moxaris.UI.Widgets;

namespace Moxaris.Developer;

/// <summary>Adds the rows of menus to templates: the text at the left, what one presses at the right.</summary>
internal static class MenuTemplates
{
    private const float RowHeight = 56, ButtonWidth = 96, ChoiceWidth = 196;

    public static MenuItemBase MenuHeader(this Area area)
    {
        var row = area.Row("Header", alignment: ChildAlignment.LowerLeft).Sized(-1, RowHeight);
        var label = row.Label("Label", "", StyleSheet.Strong, area.Colors.SecondText);
        return row.Node.Add<MenuItemBase>(set => set.LabelTextMesh = label);
    }

    public static ButtonMenuItem MenuButton(this Area area) => area.Item<ButtonMenuItem>("Button", (row, item) => item.Button = row.SmallButton());

    public static CheckboxMenuItem MenuCheckbox(this Area area) => area.Item<CheckboxMenuItem>("Checkbox", (row, item) =>
    {
        item.Toggle = row.Switch("Switch");
        item.Button = row.SmallButton();
        // Both controls exist from the start and the switch is the one that shows. Setting
        // IsButtonToggle swaps them.
        item.Button.Node.IsActive = false;
    });

    public static DropdownMenuItem MenuDropdown(this Area area) => area.Item<DropdownMenuItem>("Dropdown", (row, item) => item.Choice = row.SmallChoice());

    public static OverrideContentMenuItem MenuOverrideContent(this Area area)
    {
        var both = area.Column("OverrideContent", 0);
        var row = both.MenuRow("Row", out var label);
        var choice = row.SmallChoice();
        var input = both.Field("BuildNumber", "Build number");
        // Hidden to begin with, as the component reveals it only when a change of the dropdown
        // selects Specify.
        input.Node.IsActive = false;
        // The component sits on the column rather than the row, so its node covers the dropdown
        // and the number field together.
        return both.Node.Add<OverrideContentMenuItem>(set => (set.LabelTextMesh, set.Choice, set.Input) = (label, choice, input));
    }

    public static SubmenuComponent MenuPage(this Area area)
    {
        var whole = area.Free("Submenu");
        whole.Rect.Fill();
        var page = Area.Page(whole.Node, area.Colors, StyleSheet.Gap);
        var back = page.BackButton("Back");
        var title = page.Label("Title", "", StyleSheet.Headline);
        var nothing = page.Label("Nothing", "Nothing here.", StyleSheet.Body, area.Colors.SecondText);
        var rows = page.Scroll("Rows", 0, new(0, 0, 0, StyleSheet.BottomInset));
        // Rows belong in the scrolling node, which becomes Content, so the back button and the
        // title stay outside the scrolled part.
        return whole.Node.Add<SubmenuComponent>(set => (set.Content, set.BackButton, set.Title, set.NothingHere) = (rows.Node, back, title, nothing.Node));
    }

    private static T Item<T>(this Area area, string name, Action<Area, T> control) where T : MenuItemBase, new()
    {
        var row = area.MenuRow(name, out var label);
        // The fields are filled inside the callback of Add, not on its result, because OnCreated
        // of the items already subscribes to these controls. The label is in the row before the
        // control, which puts the control after it.
        return row.Node.Add<T>(set =>
        {
            set.LabelTextMesh = label;
            control(row, set);
        });
    }

    private static Area MenuRow(this Area area, string name, out Engine.Text.Text label)
    {
        var row = area.Row(name).Sized(-1, RowHeight);
        label = row.Label("Label", "", StyleSheet.Body);
        label.MaxLines = 2;
        // The label stretches while the controls have fixed widths, so it takes up the remaining
        // space and the controls line up at the right.
        new Area(label.Node, area.Colors).Stretched();
        return row;
    }

    private static OutlineButton SmallButton(this Area row)
    {
        var button = row.SecondButton("Press", "");
        new Area(button.Node, row.Colors).Sized(ButtonWidth, StyleSheet.Touch);
        button.ButtonText.Rect.Fill();
        return button;
    }

    private static DropDown SmallChoice(this Area row)
    {
        var choice = row.Choice("Choice");
        new Area(choice.Node, row.Colors).Sized(ChoiceWidth, StyleSheet.Touch);
        return choice;
    }
}
