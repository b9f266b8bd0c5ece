/*
 * Draws a half red, half blue picture through both `RawImage` and `Image`, each 100 x 100 units,
 * and compares single pixels of the screen with the colours expected there. Each row of `Shapes`
 * sets one property on both, so the two components have to agree in every shape.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Tests.Graphics;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Ui;

public class PictureShapeTests : PictureTest
{
    private static readonly Color red = new(1, 0, 0), blue = new(0, 0, 1);

    // Twice as wide as high: left half red, right half blue.
    private static readonly Texture flag = new(2, 1, [255, 0, 0, 255, 0, 0, 255, 255]) { Filter = FilterMode.Point };

    /// <summary>Places are in canvas units from the middle of a picture of 100 x 100.</summary>
    public static TheoryData<string, Action<Picture>, (Color Color, float X, float Y)[]> Shapes => new()
    {
        { "stretched", _ => { }, [(red, -45, 45), (blue, 45, -45)] },
        { "whole", picture => picture.Fit = PictureFit.Whole, [(red, -45, 20), (Color.White, -45, 30), (blue, 45, -20), (Color.White, 45, -30)] },
        { "cover", picture => picture.Fit = PictureFit.Cover, [(red, -45, 45), (red, -3, 0), (blue, 3, 0)] },
        { "disc", picture => picture.CornerRadius = 200, [(red, -45, 0), (red, -3, 45), (blue, 3, -45), (Color.White, 40, 40), (Color.White, -40, -40)] },
        { "dial", picture => picture.FillAmount = 0.4f, [(blue, 5, 45), (blue, 45, -45), (blue, 34, -40), (Color.White, 24, -40), (Color.White, -20, 20)] },
    };

    /// <summary>
    /// A row holds a delegate, which can't be serialised, so the rows are read when the test runs
    /// and not when it is discovered.
    /// </summary>
    [Theory, MemberData(nameof(Shapes), DisableDiscoveryEnumeration = true)]
    public void Pictures_take_their_shape(string name, Action<Picture> set, (Color Color, float X, float Y)[] expected)
    {
        var canvas = Canvas.Make("canvas").Node;
        // The white ground makes each place that the shape leaves free read as `Color.White`.
        new Node("back", canvas).Add<Image>().Rect.Fill();
        var texture = new Node("texture", canvas).Add<RawImage>();
        texture.Texture = flag;
        var sprite = new Node("sprite", canvas).Add<Image>();
        (sprite.Sprite, sprite.Rect.AnchoredPosition) = (new(flag), new(0, 200));
        set(texture);
        set(sprite);
        Step();
        var screen = Display.Picture.ToTexture();
        Keep(screen, name);
        // Canvas units become pixels: 207 and 448 lead from the corner to the middle, and a unit
        // is two pixels. (-45, 45) on the upper picture is pixel (324, 1386).
        foreach (var (color, x, y) in expected)
            foreach (var up in (int[])[0, 200])
                AssertColor(color, screen.GetPixel((int)((x + 207) * 2), (int)((y + up + 448) * 2)));
    }
}
