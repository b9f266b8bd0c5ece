using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Video;

/// <summary>
/// Plays a video into a texture. Many players can exist; one that was prepared or has played keeps a process with a few
/// pictures in waiting, so that it moves in the frame in which it is told to, until it is stopped or switched off.
/// </summary>
public sealed class VideoPlayer : Component
{
    private const float FrameTime = 1f / VideoDecoder.FrameRate;

    /// <summary>When a looping video gets its next round ready, in seconds from its start.</summary>
    private const float NextRoundTime = 1;

    private VideoDecoder? decoder, nextRound;
    private string address = "";
    private float sinceFrame;
    private bool isPreparing, isPrepared, startsOver;

    /// <summary>The first picture is in the texture. Runs once for each address.</summary>
    public event Action? Prepared;

    /// <summary>The texture shows another picture.</summary>
    public event Action? FrameReady;

    /// <summary>A video that doesn't loop has ended; its last picture stays.</summary>
    public event Action? Ended;

    /// <summary>There is no picture to be had from this address.</summary>
    public event Action? Failed;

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
            FreeTexture();
        }
    }

    [Authored] public bool IsLooping { get; set; }

    [Authored] public float Volume { get; set; } = 1;

    /// <summary>Null until the first picture is there.</summary>
    public Texture? Texture { get; private set; }

    /// <summary>Of the picture that shows, in seconds.</summary>
    public double Time { get; private set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Shows the picture from which <see cref="Play"/> will go on.</summary>
    public void Prepare() => isPreparing = !IsPlaying && decoder == null && address.Length > 0;

    /// <summary>Goes on where the video was paused; after its end, from the start.</summary>
    public void Play()
    {
        if (IsPlaying || address.Length == 0) return;
        (IsPlaying, isPreparing, sinceFrame) = (true, false, FrameTime);
        if (startsOver) Time = 0;
        startsOver = false;
    }

    /// <summary>The picture stays.</summary>
    public void Pause()
    {
        (IsPlaying, isPreparing) = (false, false);
        decoder?.Sound.Pause();
        nextRound?.Dispose();
        nextRound = null;
    }

    /// <summary>Back to the start.</summary>
    public void Stop()
    {
        End();
        Time = 0;
    }

    protected internal override void OnUpdate()
    {
        if (isPreparing) ShowFirst();
        if (!IsPlaying || !Display.IsSeen) return;
        decoder ??= new(address, Time);
        decoder.GoOn();
        if (IsLooping && (decoder.IsDecoded || Time > NextRoundTime) && decoder.Failure == null) nextRound ??= new(address, 0);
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
            else if (IsLooping && decoder.Failure == null)
            {
                decoder.Dispose();
                (decoder, nextRound) = (nextRound ?? new(address, 0), null);
                decoder.GoOn();
            }
            else if (shown != null)
            {
                break;
            }
            else
            {
                Finish(decoder.Failure);
                return;
            }
        }
        sinceFrame += Clock.Delta;
        if (shown != null) Show(shown);
    }

    protected internal override void OnDisabled() => End();

    protected override void OnReleased()
    {
        End();
        FreeTexture();
    }

    private void ShowFirst()
    {
        decoder ??= new(address, Time);
        if (!decoder.TryTake(out var frame) && !decoder.IsOver) return;
        isPreparing = false;
        if (frame != null) Show(frame);
        else if (decoder.Failure is { } failure) Finish(failure);
    }

    private void End()
    {
        Pause();
        decoder?.Dispose();
        decoder = null;
    }

    private void FreeTexture()
    {
        if (!Texture.IsAlive()) return;
        VideoDecoder.Recycle(Texture.Pixels);
        Texture.Destroy();
        Texture = null;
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
        if (IsPlaying) decoder!.Sound.Play(Volume);
        if (!isPrepared)
        {
            isPrepared = true;
            Prepared?.Invoke();
        }
        FrameReady?.Invoke();
    }

    private void Finish(string? failure)
    {
        End();
        startsOver = true;
        if (failure == null)
        {
            Ended?.Invoke();
            return;
        }
        Log.Error($"The video {address} can't be played: {failure}");
        Failed?.Invoke();
    }
}
