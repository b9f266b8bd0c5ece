using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;
using System.Threading.Channels;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Video;

internal sealed record VideoFrame(int Width, int Height, byte[] Pixels, double Time);

/// <summary>Plays a video once into a short queue of pictures, on the pool. It stands by with the first ones until it is told to go on.</summary>
internal sealed class VideoDecoder : IDisposable
{
    /// <summary>Pictures a second, whatever the video has.</summary>
    public const int FrameRate = 30;

    private const int WaitingFrames = 4;
    private const int FramesOnStandby = 2;

    /// <summary>A larger one would take gigabytes while it is decoded, however few bytes it has.</summary>
    internal const int MostPixels = 1920 * 1920;

    /// <summary>A window may grow while the video plays.</summary>
    private const int SmallestSide = 960;
    private const string Size = "scale=w='min({0},iw)':h='min({0},ih)':force_original_aspect_ratio=decrease";

    // Pictures are megabytes each; new ones would keep the garbage collector busy.
    private static readonly ConcurrentBag<byte[]> spare = [];

    private readonly Channel<VideoFrame> frames = Channel.CreateBounded<VideoFrame>(WaitingFrames);
    private readonly CancellationTokenSource stop = new();
    private readonly TaskCompletionSource wanted = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public VideoDecoder(string address, double start)
    {
        Sound = new(address, start);
        Task.Run(() => Decode(address, start));
    }

    public VideoSound Sound { get; }

    /// <summary>All pictures are decoded; some may still wait.</summary>
    public bool IsDecoded { get; private set; }

    /// <summary>All pictures are decoded and taken.</summary>
    public bool IsOver => frames.Reader.Completion.IsCompleted;

    /// <summary>Why there was no picture at all.</summary>
    public string? Failure { get; private set; }

    public void GoOn() => wanted.TrySetResult();

    public bool TryTake([NotNullWhen(true)] out VideoFrame? frame) => frames.Reader.TryRead(out frame);

    /// <summary>Lets another picture use the bytes.</summary>
    public static void Recycle(byte[] pixels)
    {
        if (spare.Count < WaitingFrames) spare.Add(pixels);
    }

    public void Dispose()
    {
        // Ending a program takes its time, which no frame has.
        stop.CancelAsync().Forget();
        Sound.Dispose();
        while (frames.Reader.TryRead(out var frame)) Recycle(frame.Pixels);
    }

    private async Task Decode(string address, double start)
    {
        var count = 0;
        try
        {
            // Nobody sees more of it than the screen has.
            var size = string.Format(CultureInfo.InvariantCulture, Size, Math.Clamp(Display.LongerSide, SmallestSide, 1920));
            // By itself it takes a dozen threads for each video, all at the moment in which a page comes in.
            using var ffmpeg = new Ffmpeg(
            [
                "-threads", "2", "-filter_threads", "1", "-max_pixels", $"{MostPixels}", .. VideoSource.Arguments(address, start), "-map", "0:v:0",
                "-vf", $"fps={FrameRate},{size},vflip", "-threads", "1", "-c:v", "pam", "-pix_fmt", "rgba", "-f", "image2pipe", "pipe:1",
            ]);
            using var ending = stop.Token.Register(ffmpeg.Dispose);
            await using var output = new BufferedStream(ffmpeg.Output, 1 << 16);
            for (; ReadHeader(output) is var (width, height); count++)
            {
                if (count == FramesOnStandby) await wanted.Task.WaitAsync(stop.Token);
                var pixels = Take(width * height * 4);
                await output.ReadExactlyAsync(pixels, stop.Token);
                await frames.Writer.WriteAsync(new(width, height, pixels, start + (double)count / FrameRate), stop.Token);
            }
            if (count == 0 && !await ffmpeg.WaitAsync()) Failure = ffmpeg.Complaint;
        }
        catch (Exception exception) when (stop.IsCancellationRequested || exception is EndOfStreamException)
        {
        }
        catch (Exception exception)
        {
            Failure = exception.Message;
        }
        IsDecoded = true;
        frames.Writer.TryComplete();
    }

    // Each picture says its size: "P7", lines of names and values, "ENDHDR".
    private static (int Width, int Height)? ReadHeader(Stream stream)
    {
        var (width, height) = (0, 0);
        var line = new StringBuilder();
        while (stream.ReadByte() is >= 0 and var letter)
        {
            if (letter != '\n')
            {
                line.Append((char)letter);
                continue;
            }
            var words = line.ToString().Split(' ');
            line.Clear();
            if (words[0] == "WIDTH") width = int.Parse(words[1], CultureInfo.InvariantCulture);
            else if (words[0] == "HEIGHT") height = int.Parse(words[1], CultureInfo.InvariantCulture);
            else if (words[0] == "ENDHDR") return (width, height);
        }
        return null;
    }

    private static byte[] Take(int size)
    {
        while (spare.TryTake(out var pixels))
            if (pixels.Length == size) return pixels;
        return new byte[size];
    }
}
