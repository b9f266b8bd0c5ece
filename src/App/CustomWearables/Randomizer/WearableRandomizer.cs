/*
 * Draws one set of colours, surfaces and patterns and writes it into the styles of the given
 * pieces, in place. RandomizeWearable and RandomizeSplit only lead to RandomizeSplits, which
 * settles the settings, draws once and hands the result to UpdateSplit, piece by piece. Colours
 * are drawn before patterns, since a pattern is chosen by its nearness to its region's colour. The
 * default settings are shared by all callers.
 */
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Randomizer;

/// <param name="RandomizeMaterials">Whether surfaces are drawn, too.</param>
/// <param name="BaseColor">That of the first region. Null for any.</param>
/// <param name="Data">Null for what comes with the app.</param>
public readonly record struct WearableRandomizationSettings(bool RandomizeMaterials, Color? BaseColor = null, WearableRandomizerData? Data = null);

/// <summary>
/// Gives designs new colours, surfaces and patterns. All pieces of a garment get the same, region by region, so that they match.
/// Without data to draw from, only colours change.
/// </summary>
public static class WearableRandomizer
{
    public static WearableRandomizationSettings DefaultSettings
    {
        // Data is filled in at the first reading and kept in the field. If loading fails it stays
        // null, and the next reading tries again.
        get => field = field.Data == null ? field with { Data = LoadDefaultData() } : field;
        set;
    } = new(RandomizeMaterials: true);

    public static void RandomizeWearable(Wearable? wearable, WearableRandomizationSettings? settings = null) => RandomizeSplits(wearable?.Splits, settings);

    public static void RandomizeSplit(Split? split, WearableRandomizationSettings? settings = null) => RandomizeSplits([split], settings);

    public static void RandomizeSplits(IEnumerable<Split?>? splits, WearableRandomizationSettings? settings = null)
    {
        // Null pieces and those without regions drop out here; Max below would throw on an empty
        // list.
        Split[] pieces = [.. (splits ?? []).OfType<Split>().Where(split => split.Regions is { Count: > 0 })];
        if (pieces.Length == 0) return;
        var (drawsMaterials, color, data) = settings ?? DefaultSettings;
        data ??= DefaultSettings.Data;
        var regionCount = pieces.Max(split => split.Regions!.Count);
        var colors = CuratedColorGenerator.GetRandomCuratedRegionColors(color ?? CuratedColorGenerator.GetRandomCuratedColor(), regionCount);
        var materials = drawsMaterials ? CuratedMaterialGenerator.GetRandomMaterials(regionCount, data) : null;
        var patterns = CuratedPatternGenerator.GetRandomPatterns(colors, regionCount, data);
        foreach (var split in pieces) UpdateSplit(split, materials, patterns, colors);
    }

    private static void UpdateSplit(Split split, RegionTextures? materials, RegionTextures? patterns, RegionColors colors)
    {
        split.UseDefaultColors = false;
        foreach (var region in split.Regions!)
        {
            if (region?.Style is not { } style) continue;
            // Region numbers start at 1, slots at 0: region 3 reads slot 2.
            var slot = region.RegionNumber - 1;
            style.Color = colors[slot];
            if (materials != null) (style.SurfaceTextureId, style.SurfaceScale) = materials[slot];
            // A slot that no pattern was drawn for holds a null id and scale 10, so the style
            // loses its earlier pattern. Only when patterns as a whole is null do the old ones
            // stay.
            if (patterns != null && style.Pattern is { } pattern) (pattern.Type, (pattern.TextureId, pattern.Scale)) = (PatternType.Textured, patterns[slot]);
        }
    }

    private static WearableRandomizerData? LoadDefaultData()
    {
        if (EmbeddedText.Read("WearableRandomizerData.json") is { } json) return WearableRandomizerData.Deserialize(json);
        CrashReporter.LogError($"[{nameof(WearableRandomizer)}] couldn't load default data from the resources path: {nameof(WearableRandomizerData)}");
        return null;
    }
}
