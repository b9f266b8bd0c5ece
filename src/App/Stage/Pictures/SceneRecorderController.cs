using Moxaris.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Cameras;
using Moxaris.Engine.Video;

namespace Moxaris.Stage;

/// <summary>
/// Records what the stage's camera shows of a live look, as long as its movement takes. The game's clock goes on by one
/// picture of the video in each frame, so that the video is even however long the frames take.
/// </summary>
public sealed class SceneRecorderController : Component
{
    private const float DefaultFrameRate = 30;

    // Thin glasses and teeth would break into dots with one sample a pixel.
    private static readonly Quality quick = Quality.Steps[1] with { FaceSize = 512, Effort = 1.3f };

    // Without a graphics card a large picture takes a second. How each is drawn, and the shares of the size and of the pictures in a second.
    // Faces blur first in small pictures, so there are fewer of them before.
    private static readonly (Quality Drawing, float Size, float Pictures)[] qualities =
        [(Quality.Full, 1, 1), (quick, 1, 1), (quick, 1, 0.6f), (quick with { FaceSize = 384 }, 0.75f, 0.6f), (quick with { FaceSize = 256 }, 0.5f, 0.5f)];

    /// <summary>Seconds that a video takes where the processor draws.</summary>
    public const float UsualTime = 8;

    // After its last picture, the file takes as long as about so many of them.
    private const int EndInPictures = 8;

    private Camera marker = null!;
    private RawImage screen = null!;
    private UnifiedMoxariController? ownAvatar;
    private bool isRecording, isCancelled;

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

    /// <summary>Seconds that a recording may take. A slow machine draws with less work, then makes a video of fewer pictures, and then a smaller one.</summary>
    public float Patience { get; set; } = 20;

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
        // Who does nothing in particular has no frame rate.
        var frameRate = FramerateOverride ?? (animationController.FrameRate > 0 ? animationController.FrameRate : DefaultFrameRate);
        (isRecording, isCancelled) = (true, false);
        var marks = watermark == null ? null : ServiceManager.TryGet<RenderingManager>()?.WatermarkRenderer;
        try
        {
            marks?.Initialize(marker, watermark);
            // Where the stage is drawn with less work already, the best would be too slow.
            var (begun, quality) = (Clock.Elapsed, Quality.Live.IsFull ? 0 : 1);
            while (!isCancelled && await Record(animationController, lookId, frameRate, quality, begun) is { } quicker) quality = quicker;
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

    /// <param name="begun">When the first quality was tried.</param>
    /// <returns>Another quality, when this one would take too long; null when it is over.</returns>
    private async Task<int?> Record(IAnimationController movement, string? lookId, float frameRate, int quality, TimeSpan begun)
    {
        var (drawing, size, share) = qualities[quality];
        var (width, height) = ((int)(Resolution.Width * size) & ~1, (int)(Resolution.Height * size) & ~1);
        frameRate *= share;
        using var recorder = new VideoWriter(width, height, frameRate, BitRate);
        (Clock.TargetFrameRate, Clock.CaptureRate) = (Clock.Unlimited, Math.Max(1, (int)frameRate));
        movement.RestartAnimation();
        // The editor's view may still be on the screen.
        Camera.Get<CameraBrain>()?.Cut();
        await Waits.Frames(2);
        var picture = RenderTexture.Borrow(width, height, hasDepth: true);
        try
        {
            if (await CaptureFrames(recorder, picture, quality, frameRate, movement.MontageTime, begun) is { } quicker) return quicker;
        }
        finally
        {
            if (screen.IsAlive()) (screen.Texture, screen.Enabled, Camera.IsOnDemand) = (null, false, false);
            RenderTexture.Return(picture);
        }
        Clock.CaptureRate = 0;
        if (isCancelled) return null;
        var video = await recorder.FinishWriting();
        // That waits for the disk.
        CurrentPath = await Task.Run(() => VideoHandler.MoveVideo(video, lookId));
        return null;
    }

    /// <inheritdoc cref="Record"/>
    private async Task<int?> CaptureFrames(VideoWriter recorder, RenderTexture picture, int quality, float frameRate, float duration, TimeSpan begun)
    {
        // The first pictures take longer than the others.
        const int First = 2, Measured = 3;
        var (measuredFrom, count) = (Clock.Elapsed, (int)(duration * frameRate));
        for (var frame = 0; !isCancelled && (frame == 0 || frame < duration * Clock.CaptureRate); frame++)
        {
            await Waits.NextFrame();
            if (isCancelled) break;
            var target = Camera.Target;
            Camera.Target = marker.Target = picture;
            Camera.Render(qualities[quality].Drawing);
            marker.Render();
            Camera.Target = target;
            // Nothing is drawn twice: from the first one on, the screen shows the video's pictures.
            (screen.Texture, screen.Enabled, Camera.IsOnDemand) = (picture, true, true);
            await recorder.Commit(picture, (long)(frame / (double)frameRate * 1e9));
            if (frame == First) measuredFrom = Clock.Elapsed;
            if (frame is > First and <= First + Measured)
            {
                var seconds = (Clock.Elapsed - measuredFrom).TotalSeconds / (frame - First) * count;
                // One picture tells enough when all would take far too long.
                if ((frame == First + Measured || seconds > 2 * Patience)
                    && FindQuicker(quality, seconds, (Clock.Elapsed - begun).TotalSeconds) is { } quicker) return quicker;
            }
            // Nobody sees what may have to begin anew.
            if (frame >= First + Measured || frame + 1 >= count) Progressed?.Invoke(frame + 1, count + EndInPictures);
        }
        return null;
    }

    /// <summary>Null when this quality is quick enough, or the last. Of the others, the best that seems to be.</summary>
    /// <param name="seconds">All pictures take so long with this one.</param>
    private int? FindQuicker(int quality, double seconds, double passed)
    {
        if (passed + seconds <= Patience || quality == qualities.Length - 1) return null;
        var next = quality + 1;
        while (next < qualities.Length - 1 && passed + seconds * Work(next) / Work(quality) > Patience) next++;
        return next;

        static float Work(int quality) => qualities[quality].Drawing.Effort * qualities[quality].Size * qualities[quality].Size * qualities[quality].Pictures;
    }
}
