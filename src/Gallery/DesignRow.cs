/*
 * Draws a row of touch cells and fills it from scratch at each Show. The row remembers no choice:
 * IsChosen decides the border, a tap runs Choose, and the mark moves when the caller shows new
 * choices.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Something to choose: a picture, or a mere colour, or an icon on it.</summary>
internal sealed record DesignChoice(string Name, Texture? Picture, Color Color, bool IsChosen, Action Choose, string Symbol = "");

/// <summary>Choices beside each other, which scroll sideways when there are many.</summary>
internal sealed class DesignRow
{
    private readonly Area row;

    public DesignRow(Area card, string name)
    {
        row = card.ScrollRow(name, 6);
        // It ends within the card.
        row.Node.Parent!.Get<RectMask>()!.Padding = new(-12, 0, -12, 0);
    }

    public void Show(IEnumerable<DesignChoice> choices)
    {
        // ToArray copies the children first, so that destroying them doesn't change the list under
        // the loop.
        foreach (var old in row.Node.Children.ToArray()) old.Destroy();
        foreach (var choice in choices)
        {
            var cell = row.Free(choice.Name, StyleSheet.Touch, StyleSheet.Touch).Sized(StyleSheet.Touch, StyleSheet.Touch);
            cell.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.BorderWidth, set.BorderColor) =
                (choice.Color, 12, choice.IsChosen ? 3 : 1, choice.IsChosen ? StyleSheet.Light.Accent : StyleSheet.Light.Line));
            cell.Node.Add<Button>().Clicked.Add(choice.Choose);
            if (choice.Symbol.Length > 0) cell.Icon("Icon", choice.Symbol, StyleSheet.Light.SecondText).Rect.Fill(12, 12, 12, 12);
            if (choice.Picture == null) continue;
            // The picture lets taps through to the cell's button, and its inset of 4 leaves the
            // border of 3 round a chosen cell in sight.
            var picture = cell.Free("Picture").Node
                .Add<RawImage>(set => (set.Texture, set.Fit, set.IsHitTarget, set.CornerRadius) = (choice.Picture, PictureFit.Cover, false, 9));
            picture.Rect.Fill(4, 4, 4, 4);
        }
    }
}
