/*
 * Defines the cells that show a number or a text in the demo lists, and builds the templates for
 * them. NumberCell and TextCell both go through the private Cell, which makes a box with a centred
 * label and lets the caller wire these to the fields of the view.
 */
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI;

public class NumberItemView : ItemView<int>
{
    [Authored] public Text text = null!;
    [Authored] public Graphic background = null!;

    public override void Bind(int item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        text.Content = $"{item}";
    }
}

public class StringItemView : ItemView<string>
{
    [Authored] public Text text = null!;

    public override void Bind(string item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        // The quotes tell texts from numbers: item 0 reads "0" here and plain 0 in a number cell,
        // which the steps of the list scenes rely on.
        text.Content = $"\"{item}\"";
    }
}

/// <summary>The templates of both.</summary>
public static class NumberCells
{
    public const float Width = 86, Height = 64;

    public static T NumberCell<T>(this Area area) where T : NumberItemView, new() =>
        area.Cell<T>("Number", (view, label, ground) => (view.text, view.background) = (label, ground));

    /// <summary>
    /// The ground is dropped because a text cell has no field for it.
    /// </summary>
    public static T TextCell<T>(this Area area) where T : StringItemView, new() => area.Cell<T>("Word", (view, label, _) => view.text = label);

    private static T Cell<T>(this Area area, string name, Action<T, Text, Graphic> setUp) where T : ItemView, new()
    {
        var cell = area.Free(name, Width, Height);
        // Keeps the template itself from showing up in the list as a cell.
        cell.Node.IsActive = false;
        var ground = cell.Box("Ground", area.Colors.Raised, StyleSheet.SmallCorner);
        ground.Rect.Fill();
        var label = cell.Label("Text", "", StyleSheet.Strong, align: HorizontalAlign.Center);
        label.Rect.Fill();
        // The parts are wired during the set-up, so that code in OnCreated can already use them.
        return cell.Node.Add<T>(view => setUp(view, label, ground));
    }
}
