/*
 * Renders a toy frame by frame into a video file and then plays that file in a loop on the page.
 * Build shows the frame and a hint at once and hands Show to Loading. Show waits for Record, moves
 * the finished file to the downloads folder, and ends when the player has delivered its first
 * picture. Record sets the clock to the film's rate while it works and puts it back afterwards.
 */
using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Engine.Video;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Films a moving toy, then plays the film. A tap pauses it and lets it go on.</summary>
public sealed class VideoScene : GalleryScene
{
    /// <summary>
    /// The rate and the number of frames belong together: 72 / 30 is 2.4, the length of the toy's
    /// sway. Changing one means changing the other.
    /// </summary>
    private const int Width = 360, Height = 640, FrameRate = 30;

    // As long as the toy's movement, so that the film has no seam.
    private const int Frames = 72;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "A film of its own", StyleSheet.Headline);
        var hint = page.Label("Hint", "Filming ...", StyleSheet.Body, StyleSheet.Light.SecondText);
        var frame = page.Free("Film").Sized(Width, Height);
        frame.Box("Place", StyleSheet.Light.Raised, StyleSheet.CardCorner).Rect.Fill();
        Loading = Show(frame, hint);
    }

    private static async Task Show(Area frame, Engine.Text.Text hint)
    {
        var film = Path.Combine(Folders.Downloads, "gallery.mp4");
        // Record returns after the writer has finished, so the file is complete when it moves. A
        // film from an earlier run is replaced.
        File.Move(await Record(), film, overwrite: true);

        var player = frame.Node.Add<VideoPlayer>();
        (player.Address, player.IsLooping) = (film, true);
        var picture = new Node("Picture", frame.Node).Add<RawImage>();
        picture.Rect.Fill();
        (picture.Fit, picture.CornerRadius, picture.Color) = (PictureFit.Cover, StyleSheet.CardCorner, Color.Clear);
        var hasStarted = new Completion();
        // Attached before Play, so that the first picture isn't missed. The image is clear until
        // then, and TrySetResult lets the event come again without an error.
        player.FrameReady += () =>
        {
            (picture.Texture, picture.Color) = (player.Texture, Color.White);
            hint.Content = "Tap the film to pause it.";
            hasStarted.TrySetResult();
        };
        frame.Node.Add<Button>().Clicked.Add(() =>
        {
            if (player.IsPlaying) player.Pause();
            else player.Play();
            // Reads the state after the call, so the hint tells what the player really does.
            hint.Content = player.IsPlaying ? "Tap the film to pause it." : "Tap the film to go on.";
        });
        player.Play();
        await hasStarted;
    }

    private static async Task<string> Record()
    {
        var floor = Color.FromRgb(0xE5DEFF);
        Toy.AddStage(floor);
        var toy = Toy.Add(null, Color.FromRgb(0x7C55FF));
        // Disabled, so that it draws when Render is called below and not with the screen.
        var camera = new Node("Camera") { LocalPosition = new Vector3(0, 1.5f, -5.6f), LocalEuler = new(5, 0, 0) }.Add<Camera>();
        (camera.FieldOfView, camera.Background, camera.Enabled) = (36, floor, false);
        using var writer = new VideoWriter(Width, Height, FrameRate);
        Clock.CaptureRate = FrameRate;
        try
        {
            for (var i = 0; i < Frames; i++)
            {
                // Lets the toy move on by one frame before it is drawn; the wait is bound to the
                // camera's lifetime.
                await Waits.NextFrame(camera.Lifetime);
                var target = RenderTexture.Borrow(Width, Height, hasDepth: true, samples: 4, isHalfFloat: true);
                camera.Target = target;
                camera.Render();
                // Time in nanoseconds: frame 1 is at 33333333 and frame 30 at exactly 1000000000.
                // Multiplying first keeps rounding from adding up, and the long keeps the product
                // from overflowing. The target goes back after the writer is done with it.
                await writer.Commit(target, i * 1_000_000_000L / FrameRate);
                RenderTexture.Return(target);
            }
            return await writer.FinishWriting();
        }
        finally
        {
            // Runs on failure too, so the clock doesn't stay at the film's rate and neither camera
            // nor toy is left in the scene.
            Clock.CaptureRate = 0;
            camera.Node.Destroy();
            toy.Node.Destroy();
        }
    }
}
