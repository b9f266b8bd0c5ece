using System.Globalization;
using System.Threading.Channels;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;

namespace Moxaris.Engine.Video;

/// <summary>
/// Writes pictures into an MP4 file that any player opens. Picture k stands at k / frame rate, however long its making
/// took. Disposed before <see cref="FinishWriting"/> has ended, it leaves no file.
/// </summary>
public sealed class VideoWriter : IDisposable
{
    private const int WaitingPictures = 8;

    private readonly Channel<(Task<byte[]> Pixels, long Place)> pictures =
        Channel.CreateBounded<(Task<byte[]>, long)>(WaitingPictures);
    private readonly string path = Path.Combine(Folders.Data, $"recording-{Guid.NewGuid():N}.mp4");
    private readonly Ffmpeg ffmpeg;
    private readonly Task writing;
    private readonly int width, height;
    private readonly float frameRate;
    private bool isFinished;

    /// <param name="keyframeInterval">Seconds between pictures that are stored whole.</param>
    /// <exception cref="VideoException">ffmpeg is not installed.</exception>
    public VideoWriter(int width, int height, float frameRate, int bitRate = 4_000_000, int keyframeInterval = 2)
    {
        (this.width, this.height, this.frameRate) = (width, height, frameRate);
        ffmpeg = new(
        [
            "-f", "rawvideo", "-pixel_format", "rgba", "-video_size", $"{width}x{height}",
            "-framerate", frameRate.ToString(CultureInfo.InvariantCulture), "-i", "pipe:0",
            "-vf", "vflip,scale=out_color_matrix=bt709:out_range=tv,format=yuv420p",
            "-c:v", "libx264", "-preset", "veryfast", "-b:v", $"{bitRate}", "-g", $"{Math.Max(1, (int)MathF.Round(frameRate * keyframeInterval))}",
            "-colorspace", "bt709", "-color_primaries", "bt709", "-color_trc", "bt709", "-movflags", "+faststart",
            "-f", "mp4", path,
        ], takesInput: true);
        writing = Task.Run(Write);
    }

    /// <summary>
    /// Takes the picture as it is now. Await it before you draw the next one, so that memory doesn't fill with pictures
    /// when they are made faster than they are stored.
    /// </summary>
    /// <param name="nanoseconds">When it shows, from the start of the video. A gap shows the picture before it.</param>
    /// <param name="waitsForCard">Holds up the frame until the picture is read, for cards that can't do it meanwhile.</param>
    /// <exception cref="VideoException">The video can't be written.</exception>
    public async Task Commit(Texture picture, long nanoseconds, bool waitsForCard = false)
    {
        if ((picture.Width, picture.Height) != (width, height))
            throw new ArgumentException($"The video is {width} x {height} and the picture {picture.Width} x {picture.Height}.", nameof(picture));
        var pixels = picture is RenderTexture target && !waitsForCard ? ReadBack.Later(target) : Task.FromResult(Copy(picture));
        try
        {
            await pictures.Writer.WriteAsync((pixels, (long)Math.Round(nanoseconds * (double)frameRate / 1e9)));
        }
        catch (ChannelClosedException)
        {
            throw Failure();
        }
    }

    /// <summary>Ends the video and gives the path of its file, which lies directly in the data folder.</summary>
    /// <exception cref="VideoException">The video can't be written.</exception>
    public async Task<string> FinishWriting()
    {
        pictures.Writer.TryComplete();
        await writing;
        if (!await ffmpeg.WaitAsync() || !File.Exists(path)) throw Failure();
        isFinished = true;
        return path;
    }

    public void Dispose()
    {
        pictures.Writer.TryComplete();
        ffmpeg.Dispose();
        if (!isFinished) File.Delete(path);
    }

    private async Task Write()
    {
        var (stored, last) = (0L, Array.Empty<byte>());
        try
        {
            await foreach (var (pixels, place) in pictures.Reader.ReadAllAsync())
            {
                var picture = await pixels;
                for (; stored < place && last.Length > 0; stored++) await ffmpeg.Input.WriteAsync(last);
                if (stored <= place) await ffmpeg.Input.WriteAsync(picture);
                stored = Math.Max(stored, place + 1);
                last = picture;
            }
            ffmpeg.Input.Close();
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException or InvalidOperationException)
        {
            // ffmpeg has ended early; it told why.
        }
        finally
        {
            // Whatever went wrong, nobody waits for room in a queue that isn't read any more.
            pictures.Writer.TryComplete();
        }
    }

    private VideoException Failure() => new($"The video can't be written: {ffmpeg.Complaint}",
        ffmpeg.Complaint.Contains("No space left", StringComparison.Ordinal) ? "There is no space left on this device." : null);

    // A texture's own pixels may change before they are stored; those read from the card are new ones.
    private static byte[] Copy(Texture picture) => picture is RenderTexture target ? ReadBack.Now(target) : (byte[])picture.Pixels.Clone();
}
