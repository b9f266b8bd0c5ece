/*
 * Computes a looping picture of northern lights pixel by pixel and writes it as a video. WriteTo
 * asks Picture for one texture per frame, which gets each pixel from ColorAt, and hands it to the
 * VideoWriter. Backdrops uses Picture(0) as a still, so changes to ColorAt alter both.
 */
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Video;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>Northern lights that drift for six seconds, and end where they began.</summary>
internal static class Aurora
{
    private const int Size = 640, FrameRate = 24, Seconds = 6;

    // Height, sway, waves from side to side, rounds in the whole time, and colour, of each band.
    private static readonly (float Height, float Sway, int Waves, int Rounds, int Foot, int Top)[] bands =
    [
        (0.62f, 0.032f, 2, 1, 0x5CFFB4, 0x3C7BFF), (0.71f, 0.026f, 3, -1, 0x62F5D6, 0x8A5CFF), (0.565f, 0.018f, 4, 1, 0x9BFF8F, 0x2FB8C9),
    ];

    /// <param name="time">From 0 to 1.</param>
    public static Texture Picture(float time) => TexturePainter.Paint("", Size, Size, (x, y) => ColorAt((x + 0.5f) / Size, (y + 0.5f) / Size, time, x, y));

    /// <exception cref="VideoException">ffmpeg is missing.</exception>
    public static async Task WriteTo(string file)
    {
        using var video = new VideoWriter(Size, Size, FrameRate, bitRate: 2_500_000);
        // Time runs from 0 to 143/144 and leaves out 1, which would show the first frame twice in
        // the loop.
        for (var frame = 0; frame < FrameRate * Seconds; frame++)
        {
            var picture = Picture((float)frame / (FrameRate * Seconds));
            // The time stamp is in nanoseconds and worked out from the frame number, so rounding
            // does not add up.
            await video.Commit(picture, (long)(frame * 1e9 / FrameRate));
            picture.DestroyImmediate();
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.Move(await video.FinishWriting(), file, overwrite: true);
    }

    private static Color ColorAt(float u, float v, float time, int x, int y)
    {
        var night = Color.Lerp(Color.FromRgb(0x27346B), Color.FromRgb(0x0B1033), Math.Clamp((v - 0.35f) * 2.6f, 0, 1));
        var (red, green, blue) = (night.R, night.G, night.B);
        // The hash takes no time, so the stars stand still.
        if (Noise.Hash(x, y, 5) > 0.9991f) (red, green, blue) = (red + 0.25f, green + 0.25f, blue + 0.3f);
        foreach (var (height, sway, waves, rounds, foot, top) in bands)
        {
            // Waves and rounds must be whole numbers, or the last frame would not lead back to the
            // first.
            var turn = MathF.Tau * (waves * u + rounds * time);
            var line = height + sway * (MathF.Sin(turn) + 0.5f * MathF.Sin(2 * turn + 1.3f));
            // Sharp below, and fading upwards in rays.
            var above = v - line;
            var rays = 0.62f + 0.38f * MathF.Sin(MathF.Tau * (5 * waves * u - 2 * rounds * time) + 2 * MathF.Sin(turn));
            var light = 0.62f * rays * (above < 0 ? MathF.Exp(above / 0.006f) : MathF.Exp(-above / 0.055f));
            var color = Color.Lerp(Color.FromRgb(foot), Color.FromRgb(top), Math.Clamp(above / 0.12f, 0, 1));
            (red, green, blue) = (red + light * color.R, green + light * color.G, blue + light * color.B);
        }
        // Light is added up, so overlapping bands can pass 1.
        return new(MathF.Min(red, 1), MathF.Min(green, 1), MathF.Min(blue, 1));
    }
}
