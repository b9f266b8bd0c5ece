using Moxaris.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Video;
using Moxaris.Engine.Windowing;

namespace Moxaris.Stage;

/// <summary>
/// Records what the stage's camera shows of a live look, as long as its movement takes. The game's clock goes on by one
/// picture of the video in each frame, so that the video is even however long the frames take.
/// </summary>
public sealed class SceneRecorderController : Component
{
    // Of who does nothing in particular, which has neither.
    private const float DefaultFrameRate = 30, DefaultTime = 4;

    // Less light and smoothing where a picture with all of it takes a second. Thin glasses and teeth would break into dots with one sample a pixel.
    private static readonly Quality quick = Quality.Steps[1] with { FaceSize = 512 };

    /// <summary>Seconds that a video takes where the processor draws.</summary>
    public const float UsualTime = 8;

    // After its last picture, the file takes as long as about so many of them.
    private const int EndInPictures = 8;

    private Camera marker = null!;
    private RawImage screen = null!;
    private UnifiedMoxariController? ownAvatar;
    private bool isRecording, isCancelled, isMarked;

    /// <summary>What goes into each picture on this machine.</summary>
    public static Quality Drawing => QualityChooser.IsCardSlow ? quick : Quality.Full;

    /// <summary>Where the last recording is; empty when there is none, or when something changed since.</summary>
    public static string CurrentPath { get; private set; } = "";

    public static bool RecordingAvailable => CurrentPath != "";

    /// <summary>Asks for a video of the user's own avatar at home, with the user's name on it.</summary>
    public static Action? OnStartRecording { get; set; }

    /// <summary>Runs at the end of every recording, also of one that was cancelled.</summary>
    public static Action? OnFinished { get; set; }

    /// <summary>Gets the pictures that are done, and how many would take as long as the whole video.</summary>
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
        if (isRecording) throw new InvalidOperationException("Another recording is running.");
        ServiceManager.Need<LookStage>(this).NeedsAll();
        if (string.IsNullOrEmpty(lookId)) lookId = null;
        else VideoHandler.CheckName(lookId);
        var frameRate = FramerateOverride ?? (animationController.FrameRate > 0 ? animationController.FrameRate : DefaultFrameRate);
        (isRecording, isCancelled, isMarked) = (true, false, watermark != null);
        var marks = watermark == null ? null : ServiceManager.TryGet<RenderingManager>()?.WatermarkRenderer;
        try
        {
            marks?.Initialize(marker, watermark);
            await Record(animationController, lookId, frameRate);
        }
        finally
        {
            (Clock.CaptureRate, Clock.TargetFrameRate) = (0, Clock.RefreshRate);
            isRecording = false;
            marks?.Unload();
            OnFinished?.Invoke();
        }
    }

    /// <summary>Leaves no file.</summary>
    public void CancelRecording() => isCancelled = true;

    public static void ResetVideo() => CurrentPath = "";

    protected override void OnCreated()
    {
        ServiceManager.RegisterSelf(this);
        // Draws what is written into the pictures over them. The stage's camera has quick ways only as long as it draws no text.
        marker = new Node("Marker", Node).Add<Camera>(set => (set.Enabled, set.Clears, set.CullingMask, set.Samples) = (false, CameraClear.Depth, 0, 1));
        // Behind all screens, in place of the stage.
        screen = new Node("Picture", Canvas.Make("Recorded", Node, sortingOrder: -2).Node)
            .Add<RawImage>(set => (set.Fit, set.IsHitTarget, set.Enabled) = (PictureFit.Cover, false, false));
        screen.Rect.Fill();
        VideoHandler.DeleteAllVideosInProjectDirectory();
        OnStartRecording += RecordOwnAvatar;
    }

    protected override void OnDestroyed()
    {
        OnStartRecording -= RecordOwnAvatar;
        if (ownAvatar != null) ownAvatar.Updated -= ResetVideo;
        CancelRecording();
    }

    private void RecordOwnAvatar() => CrashReporter.GuardAsync(async () =>
    {
        var home = ServiceManager.Need<SceneTemplateController>();
        await Waits.Until(() => home.Body != null, Lifetime);
        if (ownAvatar != home.Body!.Controller)
        {
            // The video shows it only as long as it stays as it is.
            if (ownAvatar != null) ownAvatar.Updated -= ResetVideo;
            ownAvatar = home.Body.Controller;
            ownAvatar.Updated += ResetVideo;
        }
        await StartRecording(home.Movement, lookId: null, ServiceManager.TryGet<IAccountService>() is { } account ? await account.GetUsername() : null);
        Log.Info("The avatar's video is " + CurrentPath);
    }).Forget();

    private async Task Record(IAnimationController movement, string? lookId, float frameRate)
    {
        var (width, height) = Resolution;
        using var recorder = new VideoWriter(width, height, frameRate, BitRate);
        (Clock.TargetFrameRate, Clock.CaptureRate) = (Clock.Unlimited, Math.Max(1, (int)frameRate));
        movement.RestartAnimation();
        // The editor's view may still be on the screen.
        Camera.Get<CameraBrain>()?.Cut();
        await Waits.Frames(2);
        var picture = RenderTexture.Borrow(width, height, hasDepth: true);
        try
        {
            await CaptureFrames(recorder, picture, frameRate, movement.MontageTime > 0 ? movement.MontageTime : DefaultTime);
        }
        finally
        {
            if (screen.IsAlive()) (screen.Texture, screen.Enabled, Camera.IsOnDemand) = (null, false, false);
            RenderTexture.Return(picture);
        }
        Clock.CaptureRate = 0;
        if (isCancelled) return;
        var video = await recorder.FinishWriting();
        // That waits for the disk.
        CurrentPath = await Task.Run(() => VideoHandler.MoveVideo(video, lookId));
    }

    private async Task CaptureFrames(VideoWriter recorder, RenderTexture picture, float frameRate, float duration)
    {
        var (quality, count) = (Drawing, (int)(duration * frameRate));
        for (var frame = 0; !isCancelled && (frame == 0 || frame < duration * Clock.CaptureRate); frame++)
        {
            await Waits.NextFrame();
            if (isCancelled) break;
            var target = Camera.Target;
            Camera.Target = marker.Target = picture;
            Camera.Render(quality);
            if (isMarked) marker.Render();
            Camera.Target = target;
            // Nothing is drawn twice: from the first one on, the screen shows the video's pictures.
            (screen.Texture, screen.Enabled, Camera.IsOnDemand) = (picture, true, true);
            await recorder.Commit(picture, (long)(frame / (double)frameRate * 1e9));
            Progressed?.Invoke(frame + 1, count + EndInPictures);
        }
    }
}
