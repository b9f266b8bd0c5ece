using System.Runtime.InteropServices;

namespace Moxaris.SocialFeeds;

/// <summary>
/// What stands for a look's video until that comes. People fill the picture of a look, while the feed has room around them: its sides are
/// stretched, and above and below it goes on as its mirror image does, ever softer the farther away.
/// </summary>
public static class FeedPicture
{
    /// <summary>What is added, in shares of the picture's width and height, so that people stand where the video has them.</summary>
    private const float Beside = 0.035f, Above = 0.13f, Below = 0.41f;

    /// <summary>Where the sides begin that are stretched, in shares of the way from the middle.</summary>
    private const float Sides = 0.6f;

    /// <summary>So much of the height is mirrored at most. Whoever stands there isn't seen twice.</summary>
    private const float Mirrored = 0.07f;

    /// <summary>How far pixels are mixed, for each that they are away from the picture.</summary>
    private const float Softness = 0.3f;

    public static Task<Texture> Of(Texture picture) => Task.Run(() => Continue(picture));

    private static Texture Continue(Texture picture)
    {
        var (beside, above, below) = ((int)(picture.Width * Beside), (int)(picture.Height * Above), (int)(picture.Height * Below));
        var (width, height, top) = (picture.Width + 2 * beside, below + picture.Height + above, below + picture.Height - 1);
        var result = new Texture(width, height, new byte[width * height * 4], picture.Name) { Wrap = WrapMode.Clamp };
        var (source, pixels, mixed) = (picture.Pixels, result.Pixels, new uint[width]);
        var columns = Enumerable.Range(0, width).Select(x => ColumnAt((2 * x + 1f) / picture.Width - (float)width / picture.Width)).ToArray();
        for (var y = 0; y < picture.Height; y++)
        {
            var (from, to) = (y * picture.Width * 4, (below + y) * width * 4);
            foreach (var (left, right, along) in columns)
                for (var end = to + 4; to < end; to++)
                {
                    var (value, next) = (source[from + 4 * left + (to & 3)], source[from + 4 * right + (to & 3)]);
                    pixels[to] = (byte)(value + (next - value) * along + 0.5f);
                }
        }
        for (var away = 1; away <= below; away++) Continue(below, -away);
        for (var away = 1; away <= above; away++) Continue(top, away);
        return result;

        // Where the source has it, for a place that many half widths beside the middle.
        (int Left, int Right, float Along) ColumnAt(float place)
        {
            var (away, most) = (Math.Max(0, Math.Abs(place) - Sides), (float)width / picture.Width - Sides);
            var seen = place - Math.Sign(place) * (most + Sides - 1) * away * away / (most * most);
            var column = Math.Clamp((seen + 1) * picture.Width / 2 - 0.5f, 0, picture.Width - 1);
            return ((int)column, Math.Min((int)column + 1, picture.Width - 1), column - (int)column);
        }

        Span<uint> Row(int y) => MemoryMarshal.Cast<byte, uint>(pixels.AsSpan(y * width * 4, width * 4));

        void Continue(int edge, int away)
        {
            var most = picture.Height * Mirrored;
            var reach = (int)(Math.Abs(away) * Softness);
            // Twice, as one sees where a single mean begins and ends.
            Mix(Row(edge - (int)(most * MathF.Tanh(away / most))), mixed, reach);
            Mix(mixed, Row(edge + away), reach);
        }
    }

    /// <summary>Each pixel becomes the mean of its neighbours. Beyond the ends all are like the last.</summary>
    private static void Mix(ReadOnlySpan<uint> row, Span<uint> target, int reach)
    {
        var (red, green, blue, count) = (0, 0, 0, 2 * reach + 1);
        for (var x = -reach; x <= reach; x++) Add(row[Math.Clamp(x, 0, row.Length - 1)], 1);
        for (var x = 0; x < row.Length; x++)
        {
            target[x] = (uint)(red / count | green / count << 8 | blue / count << 16) | 0xFF000000;
            Add(row[Math.Min(x + reach + 1, row.Length - 1)], 1);
            Add(row[Math.Max(x - reach, 0)], -1);
        }

        void Add(uint pixel, int times)
        {
            red += times * (int)(pixel & 255);
            green += times * (int)(pixel >> 8 & 255);
            blue += times * (int)(pixel >> 16 & 255);
        }
    }
}
