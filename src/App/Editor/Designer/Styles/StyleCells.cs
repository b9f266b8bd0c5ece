/*
 * Makes the cell templates, the layout and the sprite for any colour once, as static properties
 * that pickers share. StyleCustomizationView gives Circle, Layout and NoneOrNew to its source of
 * patterns, and Circle, Layout and AnyColor to that of colours. The sizes hang together through
 * Side and Above, so a change to either reaches cells, rows and buttons alike.
 * ItemPickerCircleCell adds how a round cell shows that it is chosen.
 */
using System.Numerics;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>The cells of patterns, colours and surfaces, and how pickers lay them out.</summary>
internal static class StyleCells
{
    private const float Side = 48;

    /// <summary>What stands above the cells in the same room.</summary>
    private const int Above = StyleSheet.Gap + (int)StyleSheet.Touch;

    /// <summary>
    /// Static initialisers run from top to bottom, so this has to stay above Layout, which copies
    /// it. Below it, the grid would get cells of 0 by 0.
    /// </summary>
    public static Vector2 Size { get; } = new(Side);

    /// <summary>Below the row of tools.</summary>
    public static ItemPickerLayoutConfig Layout { get; } = new()
    {
        horizontalOrVerticalLayoutConfig = new() { padding = new(16, 16, Above, 0), spacing = 8 },
        gridLayoutConfig = new() { columnCount = 6, cellSize = Size, padding = new(16, 16, 8, 8), spacing = new(16), roomAbove = StyleSheet.Touch },
    };

    public static Template Circle { get; } = new("StyleCell", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.ItemCell<ItemPickerCircleCell>((content, cell) =>
        {
            cell.thumbnail = content.Free("Thumbnail").Node
                .Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, Side / 2, false));
            (cell.iconTransform, cell.borderWidth) = (cell.thumbnail.Rect, 2);
            // The same 2 as borderWidth, so a new cell looks like one that was chosen and then
            // left.
            cell.thumbnail.Rect.Fill(2, 2, 2, 2);
            // So that white is seen on white.
            var edge = content.Box("Edge", Color.Clear, Side / 2);
            (edge.BorderWidth, edge.BorderColor, edge.IsHitTarget) = (1, content.Colors.Line, false);
            // An inset of 1 puts the line between the cell's rim and the picture, which begins at
            // 2.
            edge.Rect.Fill(1, 1, 1, 1);
            cell._editableView = content.Badge("Editable", "edit", content.Colors.Accent, content.Colors.OnAccent, new(1, 0)).Node;
        }, corner: Side / 2);
        area.Rect.SizeDelta = Size;
    });

    /// <summary>A picture with a name below it.</summary>
    public static Template Named { get; } = new("NamedCell", root => new Area(root, StyleSheet.Light).ItemCell<StyleItemPickerCellView>((content, cell) =>
    {
        const float NameHeight = 22;
        content.Ground();
        cell.thumbnail = content.Free("Thumbnail").Node.Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Whole, 8, false));
        // The picture ends 24 above the bottom, 22 for the name and 2 to spare, so a change of
        // NameHeight moves both.
        cell.thumbnail.Rect.Fill(8, 6, 8, NameHeight + 2);
        cell._label = content.Label("Name", "", StyleSheet.Caption, content.Colors.SecondText, Engine.Text.HorizontalAlign.Center);
        cell._label.MaxLines = 1;
        cell._label.Rect.StandOnBottom(2, NameHeight, 4);
        cell._editableView = content.Badge("Editable", "edit", content.Colors.Accent, content.Colors.OnAccent, Vector2.One).Node;
    }));

    /// <summary>"None" and "Create new" before the patterns.</summary>
    public static Template NoneOrNew { get; } = new("PatternChoices", root =>
    {
        var buttons = new Area(root, StyleSheet.Light).NoneOrNewButtons("Buttons");
        // The same space above as in the row of Layout, which keeps the buttons level with the
        // cells.
        buttons.Node.Get<RowLayout>()!.Padding = new(0, 0, Above, 0);
        // Round as the patterns beside them, which say enough.
        foreach (var button in buttons.Node.GetAllBelow<CollapsibleMoxarisButton>(includeInactive: true))
        {
            (button.Node.Rect!.SizeDelta, button._icon.Rect.AnchoredPosition, button._title.Content) = (Size, Vector2.Zero, "");
        }
    });

    /// <summary>All hues in a circle: any colour.</summary>
    public static Sprite AnyColor { get; } = MakeAnyColor();

    private static Sprite MakeAnyColor()
    {
        const int Pixels = 96;
        var picture = new byte[Pixels * Pixels * 4];
        for (var i = 0; i < Pixels * Pixels; i++)
        {
            // Takes the middle of the pixel and maps the picture to -1 up to 1: the first pixel
            // lies near (-0.99, -0.99).
            var place = (new Vector2(i % Pixels, i / Pixels) + new Vector2(0.5f)) / Pixels * 2 - Vector2.One;
            // The angle over a full turn gives -0.5 to 0.5, and the added half makes it a hue from
            // 0 to 1. Straight right is 0.5. Saturation grows from nearly none in the middle and
            // is capped at 1, as corners lie about 1.4 away.
            var color = Color.FromHsv(MathF.Atan2(place.Y, place.X) / MathF.Tau + 0.5f, Math.Min(place.Length(), 1), 1);
            // Four bytes a pixel: the last one starts at 36860 of 36864, so it just fits.
            BitConverter.TryWriteBytes(picture.AsSpan(i * 4), color.ToRgba32());
        }
        return new Sprite(new Texture(Pixels, Pixels, picture, "AnyColor"));
    }
}

/// <summary>A round cell. The picture of the chosen one leaves no room for a border.</summary>
public sealed class ItemPickerCircleCell : GenericItemPickerCellView
{
    [Authored] public RectTransform iconTransform = null!;
    [Authored] public float borderWidth = 1;

    public override void OnSelectionChanged(bool isSelected)
    {
        base.OnSelectionChanged(isSelected);
        var border = isSelected ? 0 : borderWidth;
        // With no border the picture grows to the rim; otherwise it shrinks back by borderWidth.
        iconTransform.Fill(border, border, border, border);
    }
}
