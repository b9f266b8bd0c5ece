using System.Numerics;

namespace Moxaris.CustomWearables.Randomizer;

/// <summary>Draws patterns for a few regions, each near to the colour that it lies on.</summary>
internal static class CuratedPatternGenerator
{
    private const int NearestPatterns = 4;

    /// <returns>Null when there is nothing to draw from.</returns>
    public static RegionTextures? GetRandomPatterns(RegionColors colors, int regionCount, WearableRandomizerData? data)
    {
        if (data?.Patterns.Exists(pattern => pattern.DominantColors is { Length: > 0 }) != true) return null;
        var patterns = new RegionTextures(scale: 10);
        foreach (var region in GetRandomRegionIndices().Take(GetRandomPatternCount(regionCount)))
        {
            var id = GetRandomPatternIdCloseToColor(colors[region], data);
            // Small prints are more common than large ones.
            patterns[region] = (id, Math.Clamp(30 - MathF.Sqrt(Dice.Between(1, 900)), 2, 30));
        }
        return patterns;
    }

    public static int GetRandomPatternCount(int regionCount)
    {
        var (none, one) = regionCount switch { 1 or 2 => (0.5f, 1), 3 => (0.4f, 0.9f), 4 => (0.35f, 0.85f), _ => (1, 1) };
        var draw = Dice.Float();
        return draw <= none ? 0 : draw <= one ? 1 : 2;
    }

    /// <summary>Also those of regions that the garment may not have: their patterns aren't seen.</summary>
    public static int[] GetRandomRegionIndices()
    {
        int[] regions = [.. Enumerable.Range(0, RegionTextures.Slots)];
        Dice.Random.Shuffle(regions);
        return regions;
    }

    public static string GetRandomPatternIdCloseToColor(Color color, WearableRandomizerData data) =>
        Dice.OneOf([.. data.Patterns
            .SelectMany(pattern => (pattern.DominantColors ?? []).Select(dominant => (pattern.Id, Distance: GetColorDistance(color, dominant))))
            .OrderBy(candidate => candidate.Distance).Take(NearestPatterns)]).Id;

    public static float GetColorDistance(Color one, Color other) => Vector3.Distance(new(one.R, one.G, one.B), new(other.R, other.G, other.B));
}
