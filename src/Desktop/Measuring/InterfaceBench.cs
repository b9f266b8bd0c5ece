/*
 * Times 400 frames of an interface scene, or 100 for changing texts, and compares them with the
 * same scene at rest, an empty stage or the bare arithmetic and drawing beneath. The long list,
 * the picker and the grid run with DrawsFrames off. MovingScreen and NewTexts leave that switch
 * alone and instead replace three OpenGL functions by an empty one, so that the engine's own work
 * on a drawn frame still counts. The measured action comes first in each method and the yardstick
 * after it, on the same stage where it needs one.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Gallery;
using Moxaris.UI;
using SkiaSharp;
using static SDL.SDL3;

namespace Moxaris.Desktop.Measuring;

/// <summary>What the engine spends on drawing the interface, without the work of the graphics driver.</summary>
internal static class InterfaceBench
{
    /// <summary>
    /// Of 1100 things each eleventh is a text, which makes 100 texts and 1000 images. Half of the
    /// images have the sprite and half have none.
    /// </summary>
    private const int Things = 1100;

    public static Measurement MovingScreen()
    {
        using var stage = OpenStage();
        var canvas = Canvas.Make("Canvas").Node;
        var sprite = new Sprite(Texture.Grey);
        var moving = new List<RectTransform>();
        for (var i = 0; i < Things; i++)
        {
            var node = new Node("Thing", canvas);
            Graphic thing = i % 11 == 0
                ? node.Add<Text>(text => (text.Content, text.Size, text.Color) = ("Some words", 12, Color.Black))
                : node.Add<Image>(image => image.Sprite = i % 2 == 0 ? sprite : null);
            (thing.Rect.SizeDelta, thing.Rect.AnchoredPosition) = (new(80, 20), new(i % 33 * 12 - 200, i / 33 * 24 - 400));
            // Each multiple of 22 is also one of 11, so the 50 things that move are all texts.
            if (i % 22 == 0) moving.Add(thing.Rect);
        }
        var frame = 0;
        var time = Bench.Time(400, () =>
        {
            frame++;
            // Odd frames go 3 to the left and even ones 3 back to the right, so the things change
            // place each frame but never drift away.
            foreach (var rect in moving) rect.AnchoredPosition += new Vector2(frame % 2 == 0 ? 3 : -3, 0);
            FrameLoop.Step();
        });
        // Counts nine quads more for each moving text and one for each thing: 50 * 9 + 1100 = 1550
        // quads, or 6200 vertices.
        var quads = new UiVertex[4 * (moving.Count * 9 + Things)];
        var copy = new UiVertex[quads.Length];
        return new(time, "placing as many quads one by one, all of them, each frame", Bench.Time(400, () =>
        {
            // The frame number goes on counting, so the matrix differs each time and each vertex
            // has to be placed anew.
            var place = Matrix3x2.CreateTranslation(frame++, 0);
            for (var i = 0; i < quads.Length; i++) copy[i] = quads[i] with { Position = Vector2.Transform(quads[i].Position, place) };
        }));
    }

    public static Measurement LongList() => Fling(new LongListScene().Build);

    public static Measurement Picker() => Fling(canvas => ItemPickersScene.Gallery(canvas, LongListScene.Count));

    /// <summary>
    /// Builds the screen, scrolls it a little in each frame and then times it standing still where
    /// the scrolling left it.
    /// </summary>
    private static Measurement Fling(Action<Canvas> build)
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var canvas = Canvas.Make("Canvas");
        build(canvas);
        // A few frames pass first, so that the work of the first ones isn't taken for the cost of
        // scrolling.
        for (var i = 0; i < 3; i++) FrameLoop.Step();
        var scroll = canvas.Node.GetBelow<ScrollView>()!;
        var place = 1f;
        var moving = Bench.Time(400, () =>
        {
            // Each run moves by a thousandth, so 400 runs lead from 1 down to about 0.6. Beyond
            // the middle it would jump back to 1.
            place = place > 0.5f ? place - 0.001f : 1;
            scroll.VerticalPosition = place;
            FrameLoop.Step();
        });
        return new(moving, "the same screen at rest", Bench.Time(400, () => FrameLoop.Step()));
    }

    public static Measurement LongGrid()
    {
        using var stage = OpenGrid(out var grid);
        var place = 0f;
        var moving = Bench.Time(400, () =>
        {
            // Counts upwards from 0, and starts again there once it has reached a half.
            place = place < 0.5f ? place + 0.001f : 0;
            grid.ScrollHandler!.ScrollBehaviour.SetScrollNoTransition(place);
            FrameLoop.Step();
        });
        return new(moving, "the same screen at rest", Bench.Time(400, () => FrameLoop.Step()));
    }

    public static Measurement StillGrid()
    {
        using var stage = OpenGrid(out var grid);
        var still = Bench.Time(400, () => FrameLoop.Step());
        // The grid has to be timed before this. Destroying the whole canvas leaves the same stage
        // with nothing on it, so the difference is what a still grid costs.
        grid.Node.GetAbove<Canvas>()!.Node.Destroy();
        return new(still, "an empty one", Bench.Time(400, () => FrameLoop.Step()));
    }

    public static Measurement NewTexts()
    {
        using var stage = OpenStage();
        var canvas = Canvas.Make("Canvas").Node;
        var texts = new List<Text>();
        for (var i = 0; i < 100; i++)
        {
            texts.Add(new Node("Text", canvas).Add<Text>());
            (texts[i].Rect.SizeDelta, texts[i].Rect.AnchoredPosition) = (new(300, 40), new(0, i * 8 - 400));
        }
        var run = 0;
        var time = Bench.Time(100, () =>
        {
            run++;
            // Each text gets new words in each frame. Run 1 shows numbers 1 to 100 and run 2 shows
            // 2 to 101, so nearly all strings return, but one text further up the list.
            for (var i = 0; i < texts.Count; i++) texts[i].Content = Words(run + i);
            FrameLoop.Step();
        });
        using var font = new SKFont(SKTypeface.FromFamilyName("Inter"), 16);
        using var surface = SKSurface.Create(new SKImageInfo(828, 1792));
        using var ink = new SKPaint();
        return new(time, "drawing them on one line each with the graphics library alone", Bench.Time(100, () =>
        {
            // The yardstick builds its strings in the same way, so their cost is on both sides.
            run++;
            for (var i = 0; i < texts.Count; i++) surface.Canvas.DrawText(Words(run + i), 0, i * 16, SKTextAlign.Left, font, ink);
        }));

        static string Words(int number) => $"Text number {number} is a little longer than one line of it can be";
    }

    /// <summary>
    /// Steps until the scene has loaded, so that no loading falls into the measured frames. The
    /// stage belongs to the caller, who has to dispose it.
    /// </summary>
    private static Stage OpenGrid(out CollectionView grid)
    {
        var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var canvas = Canvas.Make("Canvas");
        var scene = new GridListScene();
        scene.Build(canvas);
        while (!scene.Loading.IsCompleted) FrameLoop.Step();
        grid = canvas.Node.GetBelow<CollectionView>()!;
        return stage;
    }

    private static Stage OpenStage()
    {
        var stage = new Stage(isHidden: true);
        unsafe
        {
            // The engine asks this function for each OpenGL function by name. Drawing, clearing
            // and copying between framebuffers get the empty method's address, and the rest come
            // from SDL, so that setting up still works.
            Gpu.Start(name => name is "glDrawElements" or "glClear" or "glBlitFramebuffer"
                ? (nint)(delegate* unmanaged<void>)&DoNothing : SDL_GL_GetProcAddress(name));
        }
        return stage;
    }

    // The caller clears its arguments away, so that this stands for any of them.
    [UnmanagedCallersOnly]
    private static void DoNothing() { }
}
