/*
 * Shows one gallery scene in a window to step through, or puts pictures of several scenes on one
 * sheet. Run tells the two apart by its first argument and returns the exit code. For a sheet,
 * MakeSheet opens one hidden stage, Picture plays the scenes on it one after another, and Join
 * lays out the results. Picture relies on that open stage and resets the shared state of process
 * and frame loop before it starts a scene.
 */
using Moxaris.Core;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;
using SkiaSharp;

namespace Moxaris.Desktop;

/// <summary>Opens a scene of the gallery, or makes one labelled picture of many.</summary>
public static class GalleryCommand
{
    private const int Columns = 6;

    public static int Run(string[] arguments)
    {
        if (arguments is ["--sheet", var file, .. var names]) return MakeSheet(file, names);
        var scene = arguments.Length > 0 ? GalleryScene.Find(arguments[0]) : null;
        if (scene == null)
        {
            Console.WriteLine("./run gallery NAME, with one of these names:");
            foreach (var known in GalleryScene.All) Console.WriteLine($"  {known.Name}");
            // Asking without a name is a request for the list and succeeds; an unknown name gets
            // the same list but counts as a failure.
            return arguments.Length > 0 ? 1 : 0;
        }
        using var stage = new Stage(isHidden: false);
        using var steps = new GallerySteps(scene);
        stage.Run(steps.DoPressed);
        return 0;
    }

    private static int MakeSheet(string file, string[] names)
    {
        var scenes = names.Length == 0 ? GalleryScene.All : [.. names.Select(name => GalleryScene.Find(name)).OfType<GalleryScene>()];
        // OfType drops the names that Find doesn't know, so three names with one unknown leave two
        // scenes, and the whole sheet is refused before a stage opens.
        if (scenes.Count == 0 || scenes.Count < names.Length)
        {
            Console.Error.WriteLine($"There is no such scene. These are: {string.Join(", ", GalleryScene.All.Select(scene => scene.Name))}");
            return 1;
        }
        using var stage = new Stage(isHidden: true);
        Join(file, [.. scenes.Select(scene => (scene.Name, Picture(scene)))]);
        Console.WriteLine($"{scenes.Count} scenes in {file}");
        return 0;
    }

    /// <summary>Starts the scene on an empty world and gives what the phone shows after its time.</summary>
    public static Texture Picture(GalleryScene scene)
    {
        ProcessStatics.Reset();
        FrameLoop.Reset();
        // Disposed only on return, after the picture has been copied to a texture, so the services
        // last as long as the scene needs them.
        using var services = scene.NeedsServices ? new PassingServices() : null;
        scene.Open();
        FrameLoop.DrawsFrames = false;
        var end = scene.PictureAfter;
        while (Clock.Now < end)
        {
            FrameLoop.Step();
            // While the scene loads, the end moves along with the clock, so PictureAfter counts
            // from the last frame that still found it loading.
            if (!scene.Loading.IsCompleted) end = Clock.Now + scene.PictureAfter;
            Thread.Sleep(1);
        }
        // The waiting frames weren't drawn, so one more frame is needed to put the scene into
        // Display.Picture.
        FrameLoop.DrawsFrames = true;
        FrameLoop.Step();
        return Display.Picture.ToTexture();
    }

    private static void Join(string file, (string Name, Texture Picture)[] pictures)
    {
        const int Width = 414, Height = 896, Gap = 24, Label = 36;
        var columns = Math.Min(Columns, pictures.Length);
        // Rounds up: seven pictures in six columns take (7 + 5) / 6 = 2 rows. There must be at
        // least one picture, or this divides by zero; MakeSheet sees to that.
        var rows = (pictures.Length + columns - 1) / columns;
        using var sheet = new PictureSheet(columns * (Width + Gap) + Gap, rows * (Height + Gap + Label) + Gap);
        sheet.Canvas.Clear(new SKColor(0xFFD8D3E4));
        using var font = new SKFont(SKTypeface.FromFamilyName("Inter", SKFontStyle.Bold), 20);
        using var ink = new SKPaint { Color = new SKColor(0xFF17141F), IsAntialias = true };
        for (var i = 0; i < pictures.Length; i++)
        {
            // Index 7 in six columns is column 1 of row 1: x is 24 + 438 = 462 and y is 24 + 956 =
            // 980.
            var (x, y) = (Gap + i % columns * (Width + Gap), Gap + i / columns * (Height + Gap + Label));
            sheet.Canvas.DrawText(pictures[i].Name, x, y + 22, SKTextAlign.Left, font, ink);
            sheet.Add(pictures[i].Picture, x, y + Label, Width, Height);
        }
        sheet.Save(file);
    }

    /// <summary>They begin with nothing and leave nothing.</summary>
    private sealed class PassingServices : IDisposable
    {
        /// <summary>
        /// Fields are set up in this order, so the data is in place before the services start, and
        /// Dispose goes the other way round.
        /// </summary>
        private readonly PassingData data = new();
        private readonly RunningApp services = RunningApp.StartServices();

        public void Dispose()
        {
            services.Dispose();
            data.Dispose();
        }
    }
}
