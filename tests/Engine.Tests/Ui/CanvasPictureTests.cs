/*
 * Draws small canvases and reads pixels back, to check masks, fades, round shapes, canvases before
 * a camera and unusual screen sizes. A test builds its tree with Canvas.Make and Add; several then
 * hand colours and points to AssertShows, which steps the engine, copies Display.Picture and
 * samples it. Points are canvas units from the middle, x to the right and y upward, on a canvas of
 * 414 by 896; tests that read the picture themselves count two pixels to the unit. The display is
 * shared, so tests that change its size or window put it back in a finally block.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Tests.Graphics;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Ui;

public class CanvasPictureTests : PictureTest
{
    private static readonly Color red = new(1, 0, 0), green = new(0, 1, 0), blue = new(0, 0, 1);

    /// <summary>
    /// The size is used for both sides, and x and y move the image from the middle of its parent,
    /// so a size of 200 reaches 100 units each way.
    /// </summary>
    private static Image Add(Node parent, Color color, float size, float x = 0, float y = 0)
    {
        var image = new Node("image", parent).Add<Image>();
        (image.Color, image.Rect.SizeDelta, image.Rect.AnchoredPosition) = (color, new(size), new(x, y));
        return image;
    }

    /// <summary>The colour that the screen shows there, in canvas units from its middle.</summary>
    private static void AssertShows(params (Color Color, float X, float Y)[] expected)
    {
        // Changes made since the last frame are not in the picture until a step has drawn them.
        Step();
        var picture = Display.Picture.ToTexture();
        Keep(picture, "canvas");
        // Shifts the middle to the lower left corner, then scales to the picture's own size: on
        // 828 by 1792 pixels, the point (60, 0) becomes ((60 + 207) / 414 * 828, 896), which is
        // pixel (534, 896).
        foreach (var (color, x, y) in expected)
            AssertColor(color, picture.GetPixel((int)((x + 207) / 414 * picture.Width), (int)((y + 448) / 896 * picture.Height)));
    }

    [Fact]
    public void Masks_groups_and_changes_show()
    {
        var canvas = Canvas.Make("canvas").Node;
        Add(canvas, Color.White, 1000);
        var panel = Add(canvas, red, 200);
        // The third number cuts the right side, so children show from -100 to 50. The green child
        // spans 10 to 110: it shows at 40 but not at 60, where the panel itself, which its own
        // mask does not cut, is still red.
        panel.Node.Add<RectMask>().Padding = new(0, 0, 50, 0);
        Add(panel.Node, green, 100, 60);
        var corner = new Texture(2, 2, [255, 255, 255, 255, 255, 255, 255, 0, 255, 255, 255, 255, 255, 255, 255, 255]) { Filter = FilterMode.Point };
        var shape = Add(canvas, Color.White, 100, 0, 250);
        shape.Sprite = new(corner);
        // The shape cuts its children without being drawn. Its lower right quarter is a hole, so
        // white shows at (25, 225) between blue at (-25, 225) and (25, 275), and at (60, 250) the
        // child has left the shape.
        shape.Node.Add<ImageMask>().ShowsGraphic = false;
        var masked = Add(shape.Node, blue, 300);
        var after = Add(canvas, green, 50, 0, -250);
        // Half green over white gives (0.5, 1, 0.5).
        after.Node.Add<CanvasGroup>().Alpha = 0.5f;
        AssertShows((red, 0, 0), (green, 40, 0), (red, 60, 0), (Color.White, 105, 0),
            (blue, -25, 225), (Color.White, 25, 225), (blue, 25, 275), (Color.White, 60, 250),
            (new(0.5f, 1, 0.5f), 0, -250));

        masked.Color = red;
        // The anchored position now holds the left edge instead of the middle, so the image covers
        // 0 to 50 instead of -25 to 25: white at -20, tinted at 40.
        after.Rect.Pivot = new(0, 0.5f);
        panel.Node.MoveLast();
        // Without the mask the green child reaches 110, so it now shows at 105, where white was
        // before.
        panel.Node.Get<RectMask>()!.Enabled = false;
        AssertShows((red, -25, 225), (Color.White, -20, -250), (new(0.5f, 1, 0.5f), 40, -250), (green, 105, 0));
    }

    [Fact]
    public void Round_masks_cut_smoothly()
    {
        var canvas = Canvas.Make("canvas").Node;
        Add(canvas, Color.White, 1000);
        var disc = new Node("disc", canvas).Add<Panel>();
        (disc.Rect.SizeDelta, disc.CornerRadius) = (new(100), 50);
        disc.Node.Add<ImageMask>().ShowsGraphic = false;
        Add(disc.Node, blue, 100);
        // The disc has a radius of 50. The point (33, 33) is 46.7 from its middle and (38, 38) is
        // 53.7, though both lie in the square of 100 that the child would fill unmasked.
        AssertShows((blue, 0, 0), (blue, 33, 33), (Color.White, 38, 38));
        var screen = Display.Picture.ToTexture();
        // Walks along a row 35 units above the middle, from 27.5 to 47 units to the right. The
        // circle crosses it at about 35.7, so red climbs there from 0 in the blue to 1 in the
        // white, and a smooth edge has at least one pixel in between.
        var edge = Enumerable.Range(0, 40).Select(i => screen.GetPixel(414 + 55 + i, 896 + 70).R).Where(red => red is > 0.05f and < 0.95f);
        Assert.NotEmpty(edge);
    }

    [Fact]
    public void A_mask_fades_things_out_at_its_sides()
    {
        var canvas = Canvas.Make("canvas").Node;
        Add(canvas, Color.White, 1000);
        var panel = Add(canvas, Color.White, 200);
        // Leaves the left side sharp and fades the last 40 units on the right, from 60 to 100. The
        // pixel sampled for 80 has its middle at 80.25, and 20.25 / 40 = 0.506 of the white comes
        // through.
        panel.Node.Add<RectMask>().Fade = new(0, 40);
        Add(panel.Node, blue, 300);
        // Half-way, and half a pixel on.
        AssertShows((blue, -98, 0), (blue, 55, 0), (new(0.506f, 0.506f, 1), 80, 0), (Color.White, 105, 0));
    }

    [Fact]
    public void Masks_stay_unseen_around_other_materials()
    {
        var canvas = Canvas.Make("canvas").Node;
        Add(canvas, Color.White, 1000);
        var shape = Add(canvas, red, 100);
        shape.Node.Add<ImageMask>().ShowsGraphic = false;
        // This shader paints blue whatever the image's colour is, so red on the screen could come
        // from the hidden mask alone. At 40 the point is inside the mask but outside the child,
        // which ends at 25, and has to stay white.
        Add(shape.Node, red, 50).Material = new(Shader.Parse("""
            shader Blue
            space Display
            pass Canvas blend Alpha cull None depth None
            vertex
            #include canvas_vertex
            fragment
            #include canvas
            void main() { color = vec4(0, 0, 1, 1); }
            """));
        AssertShows((blue, 0, 0), (Color.White, 40, 0));
    }

    [Fact]
    public void Large_discs_are_whole()
    {
        var canvas = Canvas.Make("canvas").Node;
        Add(canvas, Color.White, 1000);
        var disc = new Node("disc", canvas).Add<Panel>();
        (disc.Rect.SizeDelta, disc.Rect.AnchoredPosition, disc.CornerRadius, disc.Color) = (new(1000), new(0, -500), 500, blue);
        // The disc's top touches the middle of the screen. At 200 to the side its edge has dropped
        // by 500 - sqrt(500² - 200²) = 41.7, so -35 is outside and -50 inside; a corner cut
        // coarsely or with a smaller radius would miss these points.
        AssertShows((blue, 0, -3), (Color.White, 0, 3), (blue, 200, -50), (Color.White, 200, -35), (blue, -200, -50), (blue, 0, -400));
    }

    [Fact]
    public void A_canvas_before_a_camera_hides_only_what_lies_behind_it()
    {
        var camera = new Node("camera").Add<Camera>(camera => camera.Background = Color.White);
        var canvas = Canvas.Make("canvas");
        (canvas.Camera, canvas.Mode, canvas.PlaneDistance) = (camera, CanvasMode.Camera, 5);
        Add(canvas.Node, green, 300);
        // With the canvas at distance 5, the left cube at 3 stands before it and has to cover it,
        // while the right one at 8 has to vanish behind it.
        foreach (var (x, z) in ((float, float)[])[(-0.5f, 3), (0.5f, 8)])
        {
            var cube = new Node("cube") { LocalPosition = new(x, 0, z), LocalScale = new(0.6f) }.Add<MeshRenderer>();
            cube.SetMesh(Mesh.CreateCube());
            cube.SharedMaterial = new(Shader.Get("Engine/Unlit"));
            cube.SharedMaterial.SetColor("_Color", blue);
        }
        // The green square ends 150 units from the middle, so at 300 the camera's background
        // shows.
        AssertShows((blue, -130, 0), (green, 60, 0), (green, 0, 100), (Color.White, 0, 300));
    }

    [Fact]
    public void A_canvas_before_a_camera_fits_each_of_its_pictures()
    {
        var camera = new Node("camera").Add<Camera>(camera => camera.IsMain = true);
        var canvas = Canvas.Make("canvas");
        (canvas.Camera, canvas.Mode, canvas.PlaneDistance) = (camera, CanvasMode.Camera, 5);
        var corner = Add(canvas.Node, green, 100).Rect;
        // Pins the square to the canvas's lower right corner, so its place tells how wide the
        // canvas was for the picture.
        corner.AnchorMin = corner.AnchorMax = corner.Pivot = Vector2.UnitX;
        Step();
        // The canvas was fitted to the upright screen by the step before. No step follows, so
        // Capture itself has to fit it to the moved camera and the wide picture.
        camera.Node.Position = new(3, 0, 0);
        var picture = camera.Capture(400, 200, Color.White);
        Assert.Equal((green, Color.White), (picture.GetPixel(398, 2), picture.GetPixel(300, 2)));
    }

    [Fact]
    public void A_button_at_the_edge_leaves_no_colour_beside_the_phone()
    {
        var canvas = Canvas.Make("canvas").Node;
        Add(canvas, Color.White, 1000);
        // Centred on the right edge of the canvas, so half of the button hangs over the side.
        Add(canvas, blue, 44, 207);
        Step();
        // Twice as wide as the usual picture of 828 pixels, which leaves room beside it to be
        // filled.
        Display.Window = new(1656, 1792);
        try
        {
            Display.Show(0, 0);
            // Blue has no red in it, so red near 1 shows that the button's colour has not spread
            // to the side.
            var edge = Display.Window.ToTexture().GetPixel(1500, 896);
            Assert.InRange(edge.R, 0.98f, 1);
        }
        finally
        {
            Display.Window.DestroyImmediate();
            Display.Window = null;
        }
    }

    [Fact]
    public void Pictures_of_other_sizes_are_forgotten()
    {
        var text = new Node("text", Canvas.Make("canvas").Node).Add<Engine.Text.Text>();
        (text.Content, text.Size, text.Rect.SizeDelta) = ("Sphinx of black quartz, judge my vow", 60, new(400, 800));
        try
        {
            // Sixty sizes each scale the text differently. Were the pictures made for earlier
            // sizes kept, the atlas would need more pages as the loop goes on.
            for (var width = 400; width < 460; width++)
            {
                Display.Fit(width, 2 * width);
                Step();
            }
        }
        finally
        {
            Display.Fit(828, 1792);
        }
        Assert.InRange(PictureAtlas.PageCount, 1, 2);
    }

    [Fact]
    public void What_fills_the_screen_does_so_in_windows_of_any_size()
    {
        var ground = new Node("ground", Canvas.Make("canvas").Node).Add<Panel>();
        (ground.Rect.AnchorMin, ground.Rect.AnchorMax, ground.Rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        try
        {
            // These sizes scale the canvas by different factors, so its edges may fall between
            // pixels. The two opposite corners would show a gap that rounding leaves at any of the
            // four sides.
            for (var height = 896; height < 906; height++)
            {
                Display.Fit(1400, height);
                Step();
                var picture = Display.Picture.ToTexture();
                AssertColor(Color.White, picture.GetPixel(0, 0));
                AssertColor(Color.White, picture.GetPixel(picture.Width - 1, picture.Height - 1));
            }
        }
        finally
        {
            Display.Fit(828, 1792);
        }
    }

    [Fact]
    public void Drawing_a_screen_at_rest_allocates_nothing()
    {
        var canvas = Canvas.Make("canvas").Node;
        // Mixes images with and without a sprite, so that drawing has to go back and forth between
        // the two kinds.
        for (var i = 0; i < 20; i++) Add(canvas, red, 50).Sprite = i % 2 == 0 ? null : new(Texture.White);
        new Node("text", canvas).Add<Engine.Text.Text>().Content = "Words";
        // The first frames may fill caches and lists, so they are let pass before allocations
        // count.
        Step(10);
        AssertAllocatesNothing();
    }
}
