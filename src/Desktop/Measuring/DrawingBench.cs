/*
 * Measures frames that are really drawn: the avatar turning, a change of screens, the slowest
 * scene of a look, and the recording of a video. The first three set up their scene and leave the
 * rest to Compare, which goes down the quality steps until a frame is quick enough and then draws
 * at full quality for the baseline. Draw does the timing for it. Recording times a whole video and
 * divides by its pictures. OpenStage turns drawing off, so setting up costs little, and Draw or
 * Recording turns it on.
 */
using System.Diagnostics;
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Engine.Windowing;
using Moxaris.Gallery;
using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Desktop.Measuring;

/// <summary>What a frame with somebody in it takes in a window of the usual size, as it is drawn where there is no graphics card.</summary>
internal static class DrawingBench
{
    private const int Width = 414, Height = 896;
    /// <summary>
    /// One call of Draw steps 3 x 12 = 36 frames.
    /// </summary>
    private const int Runs = 3, Frames = 12;

    /// <summary>On its plain stage, while it is turned.</summary>
    public static Measurement OwnAvatar()
    {
        using var stage = OpenStage();
        var place = ShowAvatar();
        // Three degrees a frame, so no frame shows the same picture as the last.
        return Compare(() => place.LocalEuler += new Vector3(0, 3, 0));
    }

    /// <summary>While one screen gives way to the next before the own avatar.</summary>
    public static Measurement ScreenChange()
    {
        using var stage = OpenStage();
        ShowAvatar();
        new ScreensScene().Build(Canvas.Make("Screens"));
        var (screens, frame) = (ServiceManager.Need<IScreenService>(), 0);
        string[] names = [ScreenName.MyProfileScreen, ScreenName.MyClosetScreen];
        return Compare(() =>
        {
            // Changes screens on each 24th frame: at 24 to the closet, at 48 to the profile. As a
            // Draw has 36 frames, at least one change falls into each, wherever the count stands.
            if (++frame % (2 * Frames) == 0) screens.TransitionTo(names[frame / (2 * Frames) % 2]).Forget();
        });
    }

    /// <summary>In the scene that takes longest.</summary>
    public static Measurement Look()
    {
        using var stage = OpenStage();
        LookStage.Make(StyleSheet.Dark.Background);
        Stage.Run(BuiltContent.OpenStageAsync());
        // One movement for all scenes, so that they differ only in what the scene itself costs.
        var movement = $"{BuiltContent.Rows("animation_collections_cms")[0]["collection"]}";
        // Each scene is shown and drawn once to find the slowest, at the same step with which
        // Compare begins.
        var slowest = BuiltContent.Rows("scenes_cms").Select(row => $"{row["asset_address"]}").MaxBy(scene =>
        {
            Show(scene);
            return Draw(Quality.Steps[1]);
        });
        // The search leaves the scene it tried last on the stage, so the slowest has to be shown
        // again.
        Show(slowest!);
        return Compare();

        void Show(string scene)
        {
            // Draw leaves drawing on, so it is turned off again while the next scene loads.
            FrameLoop.DrawsFrames = false;
            Stage.Run(SingleRealtimeLook.CreateAndEnable(new(People.All[0].SerializeDefinition()) { SceneId = scene, AnimationId = movement }));
        }
    }

    /// <summary>With the frames that show people how far it is.</summary>
    public static Measurement Recording()
    {
        using var stage = OpenStage();
        LookStage.Make(StyleSheet.Dark.Background);
        Stage.Run(BuiltContent.OpenStageAsync());
        Stage.Run(SingleRealtimeLook.CreateAndEnable(
            new(People.All[0].SerializeDefinition()) { SceneId = SceneController.DefaultSceneId, AnimationId = "Groove" }));
        var (recorder, pictures) = (ServiceManager.Need<SceneRecorderController>(), 0);
        // Keeps the latest count of finished pictures, by which the whole time is divided at the
        // end.
        recorder.Progressed += (done, _) => pictures = done;
        FrameLoop.DrawsFrames = true;
        var (begun, worked) = (Stopwatch.GetTimestamp(), Environment.CpuUsage.TotalTime);
        Stage.Run(SingleRealtimeLook.RecordScreen("bench", isWatermarkActive: false));
        var time = Stopwatch.GetElapsedTime(begun);
        // Processor time adds up over all threads, so it can exceed the time on the clock: four
        // busy cores make 40 s out of 10.
        var also = $"{pictures} pictures in {time.TotalSeconds:F1} s and {(Environment.CpuUsage.TotalTime - worked).TotalSeconds:F0} s of processor time";
        // As large as the recorder's own resolution, so the baseline draws as many pixels as a
        // picture of the video.
        var target = new RenderTexture(recorder.Resolution.Width, recorder.Resolution.Height);
        recorder.Camera.Target = target;
        var alone = Bench.Time(Frames, () =>
        {
            recorder.Camera.Render(SceneRecorderController.Drawing);
            // Waits until the drawing is done. Otherwise only the handing over of commands would
            // be timed.
            Gpu.Gl.Finish();
        });
        recorder.Camera.Target = null;
        // A recording of 30,000 ms with 600 pictures gives 50 ms for each.
        return new(time.TotalMilliseconds / pictures, "drawing it alone", alone) { Also = also };
    }

    /// <summary>
    /// Returns the node the avatar stands on, so a caller can turn it. The content must be open
    /// before the avatar is made.
    /// </summary>
    private static Node ShowAvatar()
    {
        Stage.Run(BuiltContent.OpenAsync());
        var place = PlainStage.Make(0.84f, 2.72f, StyleSheet.Light.Raised, tilt: 8);
        Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(People.All[0].SerializeDefinition(), place));
        return place;
    }

    /// <summary>
    /// The caller owns the stage and has to dispose of it.
    /// </summary>
    private static Stage OpenStage()
    {
        var stage = new Stage(isHidden: true);
        Display.Fit(Width, Height);
        FrameLoop.DrawsFrames = false;
        return stage;
    }

    /// <summary>With as little work as a window on this machine chooses.</summary>
    private static Measurement Compare(Action? change = null)
    {
        // The infinite time lets the loop begin, and its first try is step 1. It stops at the
        // first step that is quick enough, or at the last one, however slow. With a limit of 20
        // ms, times of 40, 25 and 18 end it at step 3.
        var (step, time) = (0, double.PositiveInfinity);
        while (time > 1000 / QualityChooser.SmoothRate && step < Quality.Steps.Count - 1) time = Draw(Quality.Steps[++step], change);
        return new(time, "the same frame with full quality", Draw(Quality.Full, change))
        {
            Also = $"drawn with quality {step} of {Quality.Steps.Count - 1}, the last being the quickest",
        };
    }

    /// <summary>The time of a frame. Other programs disturb some of the runs, so the quickest counts.</summary>
    private static double Draw(Quality quality, Action? change = null)
    {
        (Quality.Live, FrameLoop.DrawsFrames) = (quality, true);
        // Starts above any real time, so the first run always replaces it.
        var quickest = double.MaxValue;
        // In the first run it becomes clear what stands still.
        for (var run = 0; run < Runs; run++)
        {
            var begun = Stopwatch.GetTimestamp();
            for (var i = 0; i < Frames; i++)
            {
                change?.Invoke();
                FrameLoop.Step();
            }
            // Once for each run, inside its timer, so drawing still under way is counted before
            // the time is split among the frames: 48 ms over 12 frames are 4 ms.
            Gpu.Gl.Finish();
            quickest = Math.Min(quickest, Stopwatch.GetElapsedTime(begun).TotalMilliseconds / Frames);
        }
        // Only the quality is put back; DrawsFrames stays on for whoever comes next.
        Quality.Live = Quality.Full;
        return quickest;
    }
}
