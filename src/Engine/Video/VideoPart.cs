namespace Moxaris.Engine.Video;

/// <summary>Makes a video of a part of another one's picture, as large as the whole was, and with its sound.</summary>
/// <param name="Size">Of the width and the height, as a share. The part lies in the middle of the width.</param>
/// <param name="Above">What is left out above it, as a share of the height.</param>
public readonly record struct VideoPart(float Size, float Above)
{
    /// <exception cref="VideoException">The video can't be read or written.</exception>
    public async Task Save(string video, string target, CancellationToken stop = default)
    {
        // Enlarged first, as sides are even numbers.
        var filter = FormattableString.Invariant(
            $"scale=2*round(iw/{Size}/2):2*round(ih/{Size}/2),crop=2*round(iw*{Size}/2):2*round(ih*{Size}/2):(iw-ow)/2:ih*{Above}");
        using var ffmpeg = new Ffmpeg(["-max_pixels", $"{VideoDecoder.MostPixels}", .. VideoSource.Arguments(video, start: 0),
            "-vf", filter, "-pix_fmt", "yuv420p",
            "-c:v", "libx264", "-preset", "veryfast", "-crf", "20", "-c:a", "copy", "-movflags", "+faststart", "-f", "mp4", target]);
        // The program may be ending, and its loop with it.
        if (!await ffmpeg.WaitAsync(stop).ConfigureAwait(false)) throw new VideoException($"A part of the video can't be had: {ffmpeg.Complaint}");
    }
}
