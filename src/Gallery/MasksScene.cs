/*
 * Shows one painted landscape through different masks: a line of words, a moving rectangle and
 * four icon shapes. Build paints the texture once, and its local Show puts a RawImage with it
 * under a parent, adding an ImageMask unless told not to. Blinds then changes the rectangle's
 * padding on every update.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Pictures cut by moving rectangles, by the shapes of icons and by words.</summary>
public sealed class MasksScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var colors = StyleSheet.Light;
        var picture = Landscape.Paint(748, 748, Color.FromRgb(0x6C3BFF), Color.FromRgb(0xFFB36B), Color.FromRgb(0xFF4F9A));
        var page = Area.Page(canvas.Node, colors);

        var words = page.Label("Words", "Cut it out", new(72, 800));
        Show(words.Node).Rect.Fill(0, -60, 0, -220);

        var opening = page.Free("Opening").Sized(-1, 200);
        opening.Node.Add<RectMask>();
        opening.Node.Add<Blinds>();
        // The node already cuts with its RectMask, so no ImageMask is added.
        var cover = Show(opening.Node, isMasked: false);
        (cover.Fit, cover.CornerRadius) = (PictureFit.Cover, StyleSheet.CardCorner);
        cover.Rect.Fill();

        var icons = page.Grid("Icons", 179, 179, 16);
        foreach (var symbol in new[] { "apparel-fill", "favorite-fill", "kid_star-fill", "filter_vintage-fill" })
        {
            var shape = new Node(symbol, icons.Node).Add<Icon>(set => set.Symbol = symbol);
            Show(shape.Node).Rect.Fill();
        }

        RawImage Show(Node parent, bool isMasked = true)
        {
            // The mask takes its shape from the words or icon already on the node; their own
            // graphic is turned off so that only the picture shows.
            if (isMasked) parent.Add<ImageMask>(set => set.ShowsGraphic = false);
            return new Node("Picture", parent).Add<RawImage>(set => set.Texture = picture);
        }
    }

    private sealed class Blinds : Component
    {
        protected override void OnUpdate()
        {
            // One round takes 2π / 1.5, about 4.2 seconds.
            var (sin, cos) = MathF.SinCos(Clock.Now * 1.5f);
            // Needs a RectMask on the same node. The first three values swing over 0 to 120, 0 to
            // 50 and 0 to 60, never below zero; the fourth stays 0.
            Node.Get<RectMask>()!.Padding = new(60 * (1 - cos), 25 * (1 - cos), 30 * (1 + sin), 0);
        }
    }
}
