using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Video;

/// <summary>
/// Plays a video into a texture. Many players can exist: only one that plays has a process and pictures in waiting.
/// </summary>
public sealed class VideoPlayer : Component
{
    private const float FrameTime = 1f / VideoDecoder.FrameRate;

    private VideoDecoder? decoder, nextRound;
    private string address = "";
    private float sinceFrame;
    private bool isPrepared, startsOver;

    /// <summary>The first picture is in the texture. Runs once for each address.</summary>
    public event Action? Prepared;

    /// <summary>The texture shows another picture.</summary>
    public event Action? FrameReady;

    /// <summary>A video that doesn't loop has ended; its last picture stays.</summary>
    public event Action? Ended;

    /// <summary>Where requests for an address of the web really go. The program's main may lead them elsewhere.</summary>
    public static Func<Uri, Uri> LeadAddress { get; set; } = address => address;

    /// <summary>An address of the web, or a file. A new one stops the old video.</summary>
    public string Address
    {
        get => address;
        set
        {
            if (address == value) return;
            Stop();
            (address, isPrepared) = (value, false);
            Texture.OrNull()?.Destroy();
            Texture = null;
        }
    }

    [Authored] public bool IsLooping { get; set; }

    [Authored] public float Volume { get; set; } = 1;

    /// <summary>Null until the first picture is there.</summary>
    public Texture? Texture { get; private set; }

    /// <summary>Of the picture that shows, in seconds.</summary>
    public double Time { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Goes on where the video was paused; after its end, from the start.</summary>
    public void Play()
    {
        if (IsPlaying || address.Length == 0) return;
        IsPlaying = true;
        if (startsOver) Time = 0;
        startsOver = false;
    }

    /// <summary>The picture stays.</summary>
    public void Pause()
    {
        IsPlaying = false;
        decoder?.Dispose();
        nextRound?.Dispose();
        (decoder, nextRound) = (null, null);
    }

    /// <summary>Back to the start.</summary>
    public void Stop()
    {
        Pause();
        Time = 0;
    }

    protected internal override void OnUpdate()
    {
        if (!IsPlaying) return;
        if (decoder == null)
        {
            decoder = new(address, Time);
            sinceFrame = FrameTime;
        }
        else
        {
            sinceFrame += Clock.Delta;
        }
        // The next round is decoded while the last pictures of this one show.
        if (IsLooping && decoder is { IsDecoded: true, Failure: null }) nextRound ??= new(address, 0);
        VideoFrame? shown = null;
        while (sinceFrame >= FrameTime)
        {
            if (decoder.TryTake(out var frame))
            {
                if (shown != null) VideoDecoder.Recycle(shown.Pixels);
                shown = frame;
                sinceFrame -= FrameTime;
            }
            else if (!decoder.IsOver)
            {
                // The video waits for its source and leaves nothing out.
                sinceFrame = FrameTime;
                break;
            }
            else if (nextRound != null)
            {
                decoder.Dispose();
                (decoder, nextRound) = (nextRound, null);
            }
            else
            {
                break;
            }
        }
        if (shown != null) Show(shown);
        else if (IsPlaying && sinceFrame >= FrameTime && decoder.IsOver) End(decoder.Failure);
    }

    protected internal override void OnDisabled() => Pause();

    protected override void OnReleased()
    {
        Pause();
        Texture.OrNull()?.Destroy();
    }

    private void Show(VideoFrame frame)
    {
        if (Texture.IsAlive())
        {
            VideoDecoder.Recycle(Texture.Pixels);
            Texture.Replace(frame.Width, frame.Height, frame.Pixels);
        }
        else
        {
            Texture = new(frame.Width, frame.Height, frame.Pixels, "video") { Wrap = WrapMode.Clamp };
        }
        Time = frame.Time;
        decoder!.Sound.Play(Volume);
        if (!isPrepared)
        {
            isPrepared = true;
            Prepared?.Invoke();
        }
        FrameReady?.Invoke();
    }

    private void End(string? failure)
    {
        Pause();
        startsOver = true;
        if (failure == null) Ended?.Invoke();
        else Log.Error($"The video {address} can't be played: {failure}");
    }
}
