/*
 * Builds the node trees of the wheel's cells in code. Both cell builders start with Cell, which
 * makes a fixed square with a Content node, fill that with picture, placeholder and worn mark, and
 * end in Finish, which adds spinner, button and view and hands the view its nodes. Badge works on
 * a finished cell and relies on the name Content.
 */
using Moxaris.UI.Widgets;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>The templates of the wheel's cells.</summary>
internal static class CellTemplates
{
    public const float Size = 88;

    private const float Inset = 6, Dot = 68, Mark = 20;

    /// <summary>A picture on quiet ground.</summary>
    public static TView PictureCell<TView, T>(this Area area, string name, string placeholder) where TView : EquippableView<T>, new()
    {
        var colors = area.Colors;
        var (cell, content) = area.Cell(name);
        content.Box("Ground", colors.Raised, StyleSheet.SmallCorner).Rect.Fill();
        var picture = content.Picture("Picture", Color.White);
        // Leaves 6 units free on each side, so the picture is 76 of the cell's 88 units across.
        picture.Rect.Fill(Inset, Inset, Inset, Inset);
        var missing = content.Picture("Placeholder", colors.Line);
        (missing.Sprite, missing.Rect.SizeDelta) = (Icon.ToSprite(placeholder), new(Size / 2));
        var worn = content.Free("Worn");
        worn.Rect.Fill();
        var frame = worn.Box("Frame", Color.Clear, StyleSheet.SmallCorner);
        frame.Rect.Fill();
        (frame.BorderWidth, frame.BorderColor, frame.IsHitTarget) = (StyleSheet.FocusWidth, colors.Accent, false);
        worn.Tick(Size);
        return cell.Finish<TView, T>(content, picture, missing, worn);
    }

    /// <summary>A round swatch.</summary>
    public static ColorPresetView ColorCell(this Area area, string name)
    {
        var (cell, content) = area.Cell(name);
        var worn = content.Free("Worn");
        worn.Rect.Fill();
        var ring = worn.Box("Ring", Color.Clear, Size / 2);
        ring.Rect.SizeDelta = new(Dot + 8);
        (ring.BorderWidth, ring.BorderColor, ring.IsHitTarget) = (3, area.Colors.Accent, false);
        var swatch = content.Picture("Swatch", Color.White);
        swatch.Rect.SizeDelta = new(Dot);
        // ColorPresetView turns this off, so it gets no sprite, but Initialize in EquippableView
        // still reads it.
        var missing = content.Picture("Placeholder", area.Colors.Line);
        // Worn was added first; this moves it after the swatch and the placeholder, so that the
        // swatch doesn't cover the tick. The spinner comes later still, from Finish.
        worn.Node.SiblingIndex = content.Node.Children.Count - 1;
        worn.Tick(Dot + 12);
        return cell.Finish<ColorPresetView, Models.MaterialDataContainer>(content, swatch, missing, worn);
    }

    /// <summary>A small symbol in the upper left corner, off until the cell shows it.</summary>
    public static Node Badge(this ViewableCollections.ItemView cell, string name, string symbol)
    {
        var colors = StyleSheet.Light;
        // Needs the Content child made by Cell. The place is 20 / 2 + 4 = 14 units right of and
        // below the upper left corner.
        var badge = new Area(cell.Node.Find("Content")!, colors).Icon(name, symbol, colors.SecondText, Mark);
        (badge.Rect.AnchorMin, badge.Rect.AnchorMax, badge.Rect.AnchoredPosition) = (new(0, 1), new(0, 1), new(Mark / 2 + 4, -Mark / 2 - 4));
        badge.Node.IsActive = false;
        return badge.Node;
    }

    private static (Area Cell, Area Content) Cell(this Area area, string name)
    {
        var cell = area.Free(name, Size, Size);
        cell.Node.IsActive = false;
        cell.Node.Add<Image>(set => set.Color = Color.Clear);
        // EquippableView scales this node while the item is worn, so the cell around it keeps its
        // size.
        var content = cell.Free("Content");
        content.Rect.Fill();
        return (cell, content);
    }

    private static Image Picture(this Area area, string name, Color color) =>
        area.Free(name).Node.Add<Image>(set => (set.Color, set.Fit, set.IsHitTarget) = (color, PictureFit.Whole, false));

    private static void Tick(this Area worn, float across)
    {
        // Half the mark and 3 units in from the corner: 88 across gives 44 - 10 - 3 = 31 to the
        // right and up, 80 across gives 27.
        var place = new System.Numerics.Vector2(across / 2 - Mark / 2 - 3);
        var ground = worn.Box("TickGround", worn.Colors.Background, Mark / 2);
        (ground.Rect.SizeDelta, ground.Rect.AnchoredPosition, ground.IsHitTarget) = (new(Mark), place, false);
        worn.Icon("Tick", "check_circle-fill", worn.Colors.Accent, Mark).Rect.AnchoredPosition = place;
    }

    private static TView Finish<TView, T>(this Area cell, Area content, Image picture, Image missing, Area worn) where TView : EquippableView<T>, new()
    {
        var loading = content.Spinner("Loading");
        var button = cell.Node.Add<Button>();
        // Initialize reads the button and the placeholder, so the fields are filled in the
        // callback and not after Add has returned.
        return cell.Node.Add<TView>(set =>
        {
            (set.ItemImage, set.PlaceholderImage, set.EquippedImage, set.LoadingImage) = (picture, missing, worn.Node, loading.Node);
            (set.Button, set.Container) = (button, content.Node);
        });
    }
}
