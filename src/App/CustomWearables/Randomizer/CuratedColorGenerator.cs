namespace Moxaris.CustomWearables.Randomizer;

/// <summary>
/// Draws colours that go together: one for the whole, two companions, and one that stands out. Hues are shares of a full turn.
/// </summary>
public static class CuratedColorGenerator
{
    private const float Neighbour = 1 / 12f;

    /// <summary>How far a hue may stray.</summary>
    private static float SmallTurn => Dice.Whole(-15, 16) / 360f;

    /// <summary>Neither loud nor dirty.</summary>
    public static Color GetRandomCuratedColor() => CurateColor(DarkenColor(GenerateRandomColor()));

    /// <summary>The base colour is that of the first region.</summary>
    public static RegionColors GetRandomCuratedRegionColors(Color baseColor, int regionCount)
    {
        var scheme = IsGrayscale(baseColor) ? Grayscale(baseColor)
            : Dice.Float() <= 0.8f ? ReversedAlternateComplementary(baseColor) : AlternateComplementary(baseColor);
        scheme.Color2 = AccentBooster(scheme.Color1, scheme.Color2);
        return MoveAccentToLastRegion(ColorOverlay(AccentChances(scheme)), regionCount);
    }

    public static Color GenerateRandomColor() => new(Dice.Float(), Dice.Float(), Dice.Float(), 0);

    public static Color DarkenColor(Color color)
    {
        if (Dice.Float() > 0.35f) return color;
        var (hue, saturation, value) = color.ToHsv();
        return Color.FromHsv(hue, saturation, Math.Max(value - 0.5f, 0.1f));
    }

    public static Color CurateColor(Color color)
    {
        var (hue, saturation, value) = color.ToHsv();
        saturation -= 0.1f;
        if (Dice.Float() < 0.5f) saturation /= 2;
        value = Math.Clamp(value, 0.1f, 0.9f);
        saturation = saturation < 0.2f ? 0 : Math.Min(saturation, 0.7f);

        // Some hues shout earlier than others.
        var (mostSaturation, mostValue) = hue switch
        {
            < 1 / 6f => (0.65f, 0.65f),
            < 1 / 3f => (0.6f, 0.9f),
            < 2 / 3f => (0.7f, 0.75f),
            < 5 / 6f => (0.8f, 0.8f),
            _ => (0.75f, 0.7f),
        };
        (saturation, value) = (Math.Min(saturation, mostSaturation), Math.Min(value, mostValue));
        var excess = Math.Max(saturation + value - 1.45f, 0) / 2;
        return Color.FromHsv(hue, Math.Max(saturation - excess, 0), Math.Max(value - excess, 0));
    }

    public static bool IsGrayscale(Color color)
    {
        return IsNear(color.R, color.G) && IsNear(color.G, color.B);

        static bool IsNear(float a, float b) => Math.Abs(a - b) < Math.Max(1e-6f * Math.Max(Math.Abs(a), Math.Abs(b)), 8 * float.Epsilon);
    }

    public static RegionColors Grayscale(Color color)
    {
        var (hue, saturation, value) = color.ToHsv();
        var (one, other) = value > 0.7f ? (-0.2f, -0.4f) : (0.2f, value < 0.3f ? 0.4f : -0.4f);
        var accent = value switch
        {
            > 0.7f => Dice.Float() < 0.5f ? Gray(0.1f) : Vivid(0.2f),
            < 0.3f => Dice.Float() < 0.5f ? Gray(0.9f) : Vivid(0.8f),
            _ => Dice.Whole(0, 4) switch { 0 => Gray(0.1f), 1 => Gray(0.9f), 2 => Vivid(0.2f), _ => Vivid(0.8f) },
        };
        return new(color, accent, Companion(one), Companion(other));

        Color Companion(float change) => Color.FromHsv(hue, saturation, Math.Clamp(value + change, 0, 1));

        static Color Gray(float value) => Color.FromHsv(0, 0, value);

        static Color Vivid(float value) => Color.FromHsv(Dice.Float(), 0.8f, value);
    }

    /// <summary>The companions are like the base colour, the accent is its opposite.</summary>
    public static RegionColors ReversedAlternateComplementary(Color color) => Complementary(color, companions: 0);

    /// <summary>The companions are like the accent, which is the opposite of the base colour.</summary>
    public static RegionColors AlternateComplementary(Color color) => Complementary(color, companions: 0.5f);

    /// <summary>A colour of the same kind.</summary>
    public static Color CuratedRandomizeColor(Color color)
    {
        var (hue, saturation, value) = color.ToHsv();
        hue = Math.Clamp(hue + SmallTurn, 0, 1);
        saturation = Math.Clamp(saturation + Dice.Between(-0.5f, 0.2f), 0.2f, 0.7f);
        value = Math.Clamp(value + Dice.Between(-0.5f, 0.2f), 0.2f, 0.7f);
        return Color.FromHsv(hue, saturation, value);
    }

    /// <summary>Makes the accent stand out from the base colour.</summary>
    public static Color AccentBooster(Color color, Color accent)
    {
        var baseValue = color.ToHsv().Value;
        var (hue, saturation, value) = accent.ToHsv();
        if (Dice.Float() > 0.5f) (saturation, value) = (0, Dice.Float() > 0.5f ? 0.1f : 0.9f);
        else if (Dice.Float() > 0.5f) saturation = 0.9f;
        else if (baseValue is > 0.7f or < 0.3f) value = Math.Max(1 - value, 0.35f);
        else value = Math.Clamp(value + (Dice.Float() < 0.5f ? 0.3f : -0.3f), 0.1f, 0.9f);
        return Color.FromHsv(hue, saturation, value);
    }

    /// <summary>Half of all designs do without an accent.</summary>
    public static RegionColors AccentChances(RegionColors colors) =>
        Dice.Float() <= 0.5f ? colors with { Color2 = CuratedRandomizeColor(colors.Color1) } : colors;

    /// <summary>Lays a faint light over all, so that they belong together. Grey needs none.</summary>
    public static RegionColors ColorOverlay(RegionColors colors)
    {
        var (hue, saturation, _) = colors.Color1.ToHsv();
        if (saturation == 0) return colors;
        var tint = Color.FromHsv(Math.Clamp(hue + SmallTurn, 0, 1), 0.75f, 0.75f);
        for (var i = 0; i < RegionTextures.Slots; i++) colors[i] = Color.Lerp(colors[i], tint, 0.2f);
        return colors;
    }

    /// <summary>The last region is the smallest.</summary>
    public static RegionColors MoveAccentToLastRegion(RegionColors colors, int regionCount)
    {
        var (color, accent, companion, other) = colors;
        return regionCount switch
        {
            4 => new(color, companion, other, accent),
            3 => new(color, companion, accent, other),
            _ => colors,
        };
    }

    /// <param name="companions">Where they are, seen from the hue of the base colour.</param>
    private static RegionColors Complementary(Color color, float companions)
    {
        var (hue, saturation, value) = color.ToHsv();
        var (accent, companion, other) = (Turned(0.5f), Turned(companions + Neighbour), Turned(companions - Neighbour));
        return new(color, accent, companion, other);

        Color Turned(float by) => CuratedRandomizeColor(Color.FromHsv((hue + by + 1) % 1, saturation, value));
    }
}
