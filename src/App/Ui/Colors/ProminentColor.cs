namespace Moxaris.UI;

/// <summary>A colour of a picture and how many of its pixels have it.</summary>
public sealed class ColorAmount(Color32 color, int amount)
{
    public Color32 Color { get; set; } = color;

    public int Amount { get; set; } = amount;
}

/// <summary>Eight bits for each channel, as pixels are stored.</summary>
public readonly record struct Color32(byte R, byte G, byte B, byte A);

/// <summary>
/// Finds the colours that make up most of a picture. Main thread only: all calls work in the same lists, and a result
/// holds only until the next call.
/// </summary>
public static class ProminentColor
{
    // How much of the first colour the second one must have, in percent.
    private const float FirstStepLimit = 5;

    private static readonly List<Color32> found = [];
    private static readonly OrderedDictionary<Color32, ColorAmount> counted = [];

    /// <summary>The leading colours, the most frequent one first; null when no pixel is opaque.</summary>
    /// <param name="colorLimiterPercentage">How much of the colour before it a colour must have, from the third one on.</param>
    /// <param name="toleranceUniteColors">Colours that differ by less than this, in percent, count as one.</param>
    /// <param name="minimiumColorPercentage">Colours with less than the whole divided by this are left out.</param>
    public static List<Color32>? GetColors32FromImage(
        Texture? texture, int maxColorAmount, float colorLimiterPercentage, int toleranceUniteColors, float minimiumColorPercentage)
    {
        if (texture == null) throw new ArgumentException("Texture null");
        if (maxColorAmount <= 0) throw new ArgumentException("maxColorAmount must be higher than 0");
        found.Clear();
        Count(texture.Pixels);
        if (counted.Count == 0) return null;

        // OrderBy keeps the order of equals.
        var united = UniteSimilarColors(counted.Values, toleranceUniteColors, false).OrderByDescending(entry => entry.Amount).ToList();
        var least = united.Sum(entry => (long)entry.Amount) / minimiumColorPercentage;
        found.Add(united[0].Color);
        var previous = united[0].Amount;
        for (var i = 1; i < united.Count && found.Count < maxColorAmount; i++)
        {
            var (color, amount) = (united[i].Color, united[i].Amount);
            if (amount < least || (float)amount / previous * 100 <= (i == 1 ? FirstStepLimit : colorLimiterPercentage)) continue;
            found.Add(color);
            previous = amount;
        }
        return found;
    }

    /// <summary>The same as texts of the form #RRGGBB, in a list of the caller's own.</summary>
    /// <inheritdoc cref="GetColors32FromImage"/>
    public static List<string>? GetHexColorsFromImage(
        Texture? texture, int maxColorAmount, float colorLimiterPercentage, int toleranceUniteColors, float minimiumColorPercentage) =>
        GetColors32FromImage(texture, maxColorAmount, colorLimiterPercentage, toleranceUniteColors, minimiumColorPercentage)?.ConvertAll(ColorToHex);

    /// <summary>Adds each colour to all the earlier ones that it is like.</summary>
    /// <param name="replaceSimilarColors">The more vivid colour stands for both.</param>
    public static List<ColorAmount> UniteSimilarColors(IEnumerable<ColorAmount> colorAmounts, float tolerance, bool replaceSimilarColors)
    {
        var united = new List<ColorAmount>();
        foreach (var entry in colorAmounts)
        {
            var isKnown = false;
            foreach (var other in united)
            {
                if (!ColorTest(entry.Color, other.Color, tolerance)) continue;
                if (replaceSimilarColors && GetColorSaturation(other.Color) < GetColorSaturation(entry.Color)) other.Color = entry.Color;
                other.Amount += entry.Amount;
                isKnown = true;
            }
            if (!isKnown) united.Add(entry);
        }
        return united;
    }

    /// <summary>Whether the channels differ by less than that many percent on average.</summary>
    public static bool ColorTest(Color32 c1, Color32 c2, float tol) =>
        (Math.Abs(c1.R - c2.R) + Math.Abs(c1.G - c2.G) + Math.Abs(c1.B - c2.B)) / (3 * 255f) * 100 < tol;

    public static double GetColorSaturation(Color32 color)
    {
        var (max, min) = (Math.Max(color.R, Math.Max(color.G, color.B)), Math.Min(color.R, Math.Min(color.G, color.B)));
        return max == 0 ? 0 : 1 - (double)min / max;
    }

    public static string ColorToHex(Color32 color) => $"#{color.R:X2}{color.G:X2}{color.B:X2}";

    /// <summary>Makes the background around a motif transparent, beginning in the corner.</summary>
    public static Texture RemoveBorder(Texture? texture, Color32 compareColor, float tolerance)
    {
        if (texture == null) throw new ArgumentException("Texture null");
        return FloodFill(texture, compareColor, 0, 0, tolerance);
    }

    /// <summary>Makes transparent what is like the colour and hangs together with the pixel.</summary>
    public static Texture FloodFill(Texture texture, Color32 compareColor, int x, int y, float tol)
    {
        var (width, height, pixels) = (texture.Width, texture.Height, texture.Pixels);
        var waiting = new Queue<Vector2Int>();
        waiting.Enqueue(new(x, y));
        while (waiting.TryDequeue(out var seed))
        {
            for (var px = seed.X; px < width && Clear(px, seed.Y); px++) { }
            for (var px = seed.X - 1; px >= 0 && Clear(px, seed.Y); px--) { }
        }
        texture.Apply();
        return texture;

        bool Clear(int px, int py)
        {
            if (!IsMeant(px, py)) return false;
            pixels.AsSpan(4 * (px + width * py), 4).Clear();
            if (py + 1 < height && IsMeant(px, py + 1)) waiting.Enqueue(new(px, py + 1));
            if (py > 0 && IsMeant(px, py - 1)) waiting.Enqueue(new(px, py - 1));
            return true;
        }

        bool IsMeant(int px, int py) => PixelAt(pixels, px + width * py) is var pixel && pixel != default && ColorTest(pixel, compareColor, tol);
    }

    // Every second pixel tells enough.
    private static void Count(byte[] pixels)
    {
        counted.Clear();
        for (var i = 0; i < pixels.Length / 4; i += 2)
        {
            var color = PixelAt(pixels, i);
            if (color.A != 255) continue;
            if (counted.TryGetValue(color, out var entry)) entry.Amount++;
            else counted.Add(color, new(color, 1));
        }
    }

    private static Color32 PixelAt(byte[] pixels, int index) => new(pixels[4 * index], pixels[4 * index + 1], pixels[4 * index + 2], pixels[4 * index + 3]);

    private readonly record struct Vector2Int(int X, int Y);
}
