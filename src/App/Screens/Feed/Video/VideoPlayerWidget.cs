using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Video;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>
/// Plays the video of a look. Once it has an address it gets ready by itself, and shows nothing until the first picture
/// is there, so that whatever lies behind it can stand in for it.
/// </summary>
public sealed class VideoPlayerWidget : Widget
{
    private const string AlphaShader = "Custom/AlphaVideo";
    private const float FadeTime = 0.25f;

    /// <summary>After so many seconds, a video that couldn't be had is asked for again.</summary>
    private const float Pause = 3;

    /// <summary>Each video starts a program. The one that plays has the processor first, and those that people only pass by start none.</summary>
    private static readonly TimeSpan headStart = TimeSpan.FromSeconds(0.3);

    /// <summary>The video's address on the web.</summary>
    [Authored] public string Url = "";

    /// <summary>One half of the picture says how solid the other one is.</summary>
    [Authored] public bool HasAlpha;

    /// <summary>Shows the first picture before anybody plays it.</summary>
    [Authored] public bool ShouldCreateThumbnail;

    /// <summary>Turns the picture by a quarter.</summary>
    [Authored] public bool VideoHasPortraitOrientation;

    /// <summary>With alpha, how high the video stands for its width to fit the screen.</summary>
    [Authored] public float ReferenceHeightOfTheVideo;

    [Authored] public bool IsLooping;

    private VideoPlayer player = null!;
    private RawImage image = null!;
    private Material? alphaMaterial;
    private string shownUrl = "";
    private bool shouldPlay, isPreviewGenerated, wasDamaged;
    private int loads;

    /// <summary>A video that doesn't loop has ended.</summary>
    public event Action? Complete;

    /// <summary>The first picture is there. Comes once for each <see cref="Initialize"/>.</summary>
    public event Action? PreviewCreated;

    public double PlayedTime => player.Time;

    public bool IsPlaying => player.IsPlaying;

    public override void OnWidgetInitialized()
    {
        (player, image) = (Node.GetOrAdd<VideoPlayer>(), Node.GetOrAdd<RawImage>());
        (image.Color, player.IsLooping) = (Color.White.WithAlpha(0), IsLooping);
        player.FrameReady += ShowFrame;
        player.Ended += () =>
        {
            Stop();
            Complete?.Invoke();
        };
        player.Failed += LoadAnew;
    }

    /// <summary>Takes over the address and the other settings.</summary>
    public void Initialize()
    {
        isPreviewGenerated = false;
        if (Url.Length == 0)
        {
            CrashReporter.LogError("Url is not set!");
            return;
        }
        if (HasAlpha) RectTransform.OffsetMax = new((float)VirtualScreen.Width / VirtualScreen.Height * ReferenceHeightOfTheVideo, 0);
        if (shownUrl != Url)
        {
            (shownUrl, player.Address, image.Texture, wasDamaged) = (Url, "", null, false);
            image.KillTweens();
            image.Color = Color.White.WithAlpha(0);
        }
        Load().Forget();
    }

    public void Play()
    {
        shouldPlay = true;
        Node.IsActive = true;
        if (player.Address.Length > 0) player.Play();
        // What couldn't be had before may be there now.
        else if (shownUrl.Length > 0) Load().Forget();
    }

    public void Stop()
    {
        shouldPlay = false;
        player.Stop();
        Node.IsActive = false;
    }

    /// <summary>The picture stays, and <see cref="Play"/> goes on from there.</summary>
    public void StopWithLastFrame()
    {
        shouldPlay = false;
        player.Pause();
    }

    protected override void OnStart()
    {
        if (HasAlpha) image.Material = alphaMaterial = new(Shader.Get(AlphaShader));
        alphaMaterial?.Properties.SetFloat("_Orientation", VideoHasPortraitOrientation ? 1 : 0);
        if (VideoHasPortraitOrientation) image.Node.LocalEuler = new Vector3(0, 0, -90);
    }

    protected override void OnDestroyed() => alphaMaterial?.Destroy();

    private async Task Load()
    {
        var (url, load) = (shownUrl, ++loads);
        var file = await VideoFiles.Get(url);
        while (file == null && await IsWantedAfterPause()) file = await VideoFiles.Get(url);
        if (file == null || !this.IsAlive() || url != shownUrl) return;
        player.Address = file;
        if (shouldPlay) player.Play();
        else if (ShouldCreateThumbnail && await StaysWaiting()) player.Prepare();

        async Task<bool> StaysWaiting()
        {
            await Task.Delay(headStart);
            return this.IsAlive() && load == loads;
        }

        async Task<bool> IsWantedAfterPause()
        {
            await Waits.Seconds(Pause);
            return this.IsAlive() && shouldPlay && load == loads;
        }
    }

    /// <summary>What arrived damaged is fetched once more now, and then only when it is to play again.</summary>
    private void LoadAnew()
    {
        VideoFiles.Forget(shownUrl, player.Address);
        player.Address = "";
        if (!wasDamaged) Load().Forget();
        wasDamaged = true;
    }

    private void ShowFrame()
    {
        if (image.Texture != player.Texture)
        {
            image.Texture = player.Texture;
            image.TweenAlpha(1, FadeTime);
        }
        if (isPreviewGenerated) return;
        isPreviewGenerated = true;
        PreviewCreated?.Invoke();
    }
}
