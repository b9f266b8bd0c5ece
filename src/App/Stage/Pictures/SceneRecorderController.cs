using Moxaris.Accounts;
using Moxaris.Engine.Video;

namespace Moxaris.Stage;

/// <summary>
/// Records what the stage's camera shows of a live look, as long as its movement takes. The game's clock goes on by one
/// picture of the video in each frame, so that the video is even however long the frames take.
/// </summary>
public sealed class SceneRecorderController : Component
{
    private const float DefaultFrameRate = 30;

    private VideoWriter? recorder;
    private bool record;

    /// <summary>Where the last recording is; empty when there is none, or when something changed since.</summary>
    public static string CurrentPath { get; private set; } = "";

    public static bool RecordingAvailable => CurrentPath != "";

    /// <summary>Runs at the end of every recording, also of one that was cancelled.</summary>
    public static Action? OnFinished { get; set; }

    /// <summary>Gets the pictures that are done, and all of them.</summary>
    public event Action<int, int>? Progressed;

    [Authored] public Camera Camera { get; set; } = null!;

    [Authored] public (int Width, int Height) Resolution { get; set; } = (720, 1280);

    [Authored] public int BitRate { get; set; } = 4_000_000;

    /// <summary>Counts in place of the movement's own frame rate.</summary>
    [Authored] public float? FramerateOverride { get; set; }

    /// <summary>Ends when the video is stored.</summary>
    /// <param name="lookId">What it is stored as; without one it keeps a name of its own.</param>
    /// <exception cref="VideoException">The video can't be written.</exception>
    public async Task StartRecording(IAnimationController animationController, string? lookId, bool isWatermarkActive)
    {
        if (recorder != null) throw new InvalidOperationException("Another recording is running.");
        // Who does nothing in particular has no frame rate.
        var frameRate = FramerateOverride ?? (animationController.FrameRate > 0 ? animationController.FrameRate : DefaultFrameRate);
        var watermark = isWatermarkActive ? ServiceManager.Get<RenderingManager>()?.WatermarkRenderer : null;
        watermark?.Initialize(Camera, AccountServiceProvider.Instance?.Username);
        recorder = new(Resolution.Width, Resolution.Height, frameRate, BitRate);
        Clock.TargetFrameRate = 3000;
        try
        {
            Clock.CaptureRate = Math.Max(1, (int)frameRate);
            animationController.RestartAnimation();
            await Waits.Frames(2);
            record = true;
            await CaptureFrames(recorder, frameRate, animationController.MontageTime);
            Clock.CaptureRate = 0;
            if (!record) return;
            CurrentPath = VideoHandler.MoveVideo(await recorder.FinishWriting(), lookId);
        }
        finally
        {
            (Clock.CaptureRate, Clock.TargetFrameRate) = (0, Clock.RefreshRate);
            recorder.Dispose();
            (recorder, record) = (null, false);
            watermark?.Unload();
            OnFinished?.Invoke();
        }
    }

    /// <summary>Leaves no file.</summary>
    public void CancelRecording() => record = false;

    public static void ResetVideo() => CurrentPath = "";

    protected override void OnCreated()
    {
        ServiceManager.RegisterSelf(this);
        VideoHandler.DeleteAllVideosInProjectDirectory();
    }

    protected override void OnDestroyed() => CancelRecording();

    private async Task CaptureFrames(VideoWriter recorder, float frameRate, float duration)
    {
        for (var frame = 0; record && (frame == 0 || frame < duration * Clock.CaptureRate); frame++)
        {
            await Waits.NextFrame();
            var picture = RenderTexture.Borrow(Resolution.Width, Resolution.Height, hasDepth: true, samples: Camera.Samples);
            var target = Camera.Target;
            Camera.Target = picture;
            Camera.Render();
            Camera.Target = target;
            await recorder.Commit(picture, (long)(frame / (double)frameRate * 1e9));
            RenderTexture.Return(picture);
            Progressed?.Invoke(frame + 1, (int)(duration * frameRate));
        }
    }
}
