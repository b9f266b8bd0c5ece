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
    /// <param name="watermark">The name that is written into the pictures.</param>
    /// <exception cref="VideoException">The video can't be written.</exception>
    /// <exception cref="ArgumentException">No video can be called so.</exception>
    public async Task StartRecording(IAnimationController animationController, string? lookId, string? watermark)
    {
        if (recorder != null) throw new InvalidOperationException("Another recording is running.");
        if (string.IsNullOrEmpty(lookId)) lookId = null;
        else VideoHandler.CheckName(lookId);
        // Who does nothing in particular has no frame rate.
        var frameRate = FramerateOverride ?? (animationController.FrameRate > 0 ? animationController.FrameRate : DefaultFrameRate);
        recorder = new(Resolution.Width, Resolution.Height, frameRate, BitRate);
        record = true;
        var marks = watermark == null ? null : ServiceManager.Get<RenderingManager>()?.WatermarkRenderer;
        try
        {
            marks?.Initialize(Camera, watermark);
            (Clock.TargetFrameRate, Clock.CaptureRate) = (3000, Math.Max(1, (int)frameRate));
            animationController.RestartAnimation();
            await Waits.Frames(2);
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
            marks?.Unload();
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
