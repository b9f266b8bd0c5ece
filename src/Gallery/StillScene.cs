/*
 * Lays out four cards in two rows of two and fills each with a still of a toy in its own colour.
 * The stills are taken one after the other, so the cards appear in turn, and Loading lasts until
 * the last one is filled.
 */
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>Stills with a clear background, taken once and shown as pictures before colours of their own.</summary>
public sealed class StillScene : GalleryScene
{
    private static readonly (int Toy, int Card)[] colors = [(0xFF5FA6, 0xFFE1EE), (0x7C55FF, 0xE5DEFF), (0x2CC48F, 0xD5F5E9), (0xFF9F43, 0xFFEBD6)];

    public override void Build(Canvas canvas)
    {
        new Node("Page", canvas.Node).Add<Image>().Rect.Fill();
        Loading = TakeAsync(canvas);
    }

    private static async Task TakeAsync(Canvas canvas)
    {
        for (var i = 0; i < colors.Length; i++)
        {
            var card = new Node("Card", canvas.Node).Add<Panel>();
            (card.Color, card.CornerRadius) = (Color.FromRgb(colors[i].Card), 20);
            card.Rect.SizeDelta = new(179, 260);
            // Works out column and row from i: 0 is at (-97.5, 138), 1 at (97.5, 138), 2 at
            // (-97.5, -138) and 3 at (97.5, -138). With cards of 179 by 260 this leaves 16 between
            // them both ways.
            card.Rect.AnchoredPosition = new((i % 2 * 2 - 1) * 97.5f, (1 - i / 2 * 2) * 138);
            // Twice the card's size in each direction, so the still keeps its shape and stays
            // sharp when it fills the card.
            var still = await SamplePictures.Take(358, 520, Color.FromRgb(colors[i].Toy), Color.Clear, i * 0.6f);
            new Node("Still", card.Node).Add<Image>(image => image.Sprite = new(still)).Rect.Fill();
        }
    }
}
