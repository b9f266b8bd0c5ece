/*
 * Shows one painted picture in nine tiles, a sliced speech bubble in three sizes and a card that
 * uses the picture small. Show builds a row of three tiles and calls the given action on each
 * image with its position from 0 to 2, so each row only states what differs. The pictures are
 * painted in code, and Filling keeps the dial moving.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>What can be done with a picture: fitted, cut, sliced, filled like a dial, tinted, turned.</summary>
public sealed class ShapesScene : GalleryScene
{
    private const float Tile = 114;
    /// <summary>
    /// Two edges of 36 leave a band of 8 pixels in the middle of 80, which is the part that
    /// stretches when the bubble is sliced.
    /// </summary>
    private const int BubbleSize = 80, BubbleEdge = 36;

    public override float PictureAfter => 1.4f;

    public override void Build(Canvas canvas)
    {
        var colors = StyleSheet.Light;
        var page = Area.Page(canvas.Node, colors, 20);
        page.Label("Title", "One picture, many shapes", StyleSheet.Headline);
        var sunset = Landscape.Paint(384, 256, Color.FromRgb(0x6C3BFF), Color.FromRgb(0xFFB36B), Color.FromRgb(0xFF4F9A));
        // The border equals the radius used in PaintBubble, so the round corners lie wholly in the
        // parts that keep their shape.
        var bubble = new Sprite(PaintBubble(), pixelsPerUnit: 200) { Border = new(BubbleEdge) };

        // The position is cast straight to PictureFit, so the captions have to stand in the order
        // of its values.
        Show("Stretch", "Whole", "Cover", (image, at) => image.Fit = (PictureFit)at);
        Show("Corners", "Disc", "Dial", (image, at) =>
        {
            image.Fit = PictureFit.Cover;
            // The disc gets the whole side of the tile, 114, as its radius, which is more than the
            // 57 that a circle needs. The third tile has no radius and gets the moving fill
            // instead.
            if (at < 2) image.CornerRadius = at == 0 ? StyleSheet.CardCorner : Tile;
            else image.Node.Add<Filling>();
        });
        Show("Tinted", "Faded", "Turned", (image, at) =>
        {
            (image.Fit, image.CornerRadius) = (PictureFit.Cover, StyleSheet.CardCorner);
            // The tint colours the picture, whereas white in the next case leaves its colours
            // alone and only the alpha of 0.35 makes it fainter.
            if (at == 0) image.Color = colors.Pink;
            else if (at == 1) image.Color = Color.White.WithAlpha(0.35f);
            else (image.Node.LocalEuler, image.Node.LocalScale) = (new(0, 0, 12), new(0.8f));
        });

        var sliced = page.Row("Sliced", 12, alignment: ChildAlignment.LowerLeft);
        // The last number goes to PixelsPerUnitMultiplier. All three boxes share one sprite, so
        // the box with 2 shows what that number alone does to the edges.
        foreach (var (name, width, height, smaller) in new[] { ("Hi!", 64f, 44f, 1f), ("Same sprite", 130f, 60f, 1f), ("Smaller edges", 150f, 60f, 2f) })
        {
            var box = sliced.Free(name, width, height);
            box.Node.Add<Image>(set => (set.Sprite, set.PixelsPerUnitMultiplier, set.Color) = (bubble, smaller, colors.Accent));
            box.Label("Text", name, StyleSheet.Small, colors.OnAccent, Engine.Text.HorizontalAlign.Center).Rect.Fill();
        }

        var card = page.Push().Row("Card", 14, new(12)).Sized(-1, 104);
        card.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (colors.Floating, StyleSheet.CardCorner, StyleSheet.Shadow));
        card.Free("Picture", 80, 80).Node.Add<RawImage>(set => (set.Texture, set.Fit, set.CornerRadius) = (sunset, PictureFit.Cover, StyleSheet.SmallCorner));
        var words = card.Column("Words", 2).Stretched();
        words.Label("Name", "Evening look", StyleSheet.Strong);
        words.Label("Maker", "by Robin", StyleSheet.Small, colors.SecondText);
        card.IconButton("Like", "favorite-fill", colors.Pink);

        // The first caption also names the row. The action runs last, when the image has its
        // texture and fills the frame, so that it can change both.
        void Show(string first, string second, string third, Action<RawImage, int> shape)
        {
            var row = page.Row(first, 16);
            foreach (var (at, name) in new[] { first, second, third }.Index())
            {
                var column = row.Column(name, 6).Sized(Tile);
                var frame = column.Free("Frame", Tile, Tile);
                // Only the frame behind the first picture of the Stretch row has square corners,
                // like the picture on it, which gets no radius.
                frame.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (colors.Raised, at == 0 && first == "Stretch" ? 0 : StyleSheet.SmallCorner));
                var image = new Node("Image", frame.Node).Add<RawImage>(set => set.Texture = sunset);
                image.Rect.Fill();
                shape(image, at);
                column.Label("Name", name, StyleSheet.Caption, colors.SecondText, Engine.Text.HorizontalAlign.Center);
            }
        }
    }

    // Round, with one sharp corner at the lower left.
    private static Texture PaintBubble() => Landscape.Make(BubbleSize, BubbleSize, pixel =>
    {
        // The distance from the inner square, which goes from 36 to 44 each way. Pixel (60, 40) is
        // (16, 0) away, pixel (40, 40) is not away at all.
        var outside = pixel - Vector2.Clamp(pixel, new(BubbleEdge), new(BubbleSize - BubbleEdge));
        // Alpha falls from 1 at a distance of 35.5 to 0 at 36.5, which smooths the rim. At the
        // lower left both parts are negative and the pixel is always full: (0, 0) is about 51 away
        // and would otherwise be clear.
        return Color.White.WithAlpha(outside is { X: < 0, Y: < 0 } ? 1 : Math.Clamp(BubbleEdge - outside.Length() + 0.5f, 0, 1));
    });

    /// <summary>Goes round once a while, as a waiting time would.</summary>
    private sealed class Filling : Component
    {
        /// <summary>
        /// The start is a fixed 0, so the dial begins empty, and linear easing keeps its pace even.
        /// The RawImage must be on the same node, as it is looked up there at each step.
        /// </summary>
        protected override void OnEnabled() => Tweens.Value(() => 0, share => Node.Get<RawImage>()!.FillAmount = share, 1, 2, Node).With(Ease.Linear).Endless();
    }
}
