/*
 * Supplies the templates of garments and makes designs fit them. Templates come from a
 * WearableTemplateBuilder, which also gets the pattern limits that PatternsOf gathers from the
 * ranges here. Validation runs downwards from wearable to split, region, style and pattern, and
 * each step can also be called by itself. On the way, Fit matches lists to their templates and
 * Listed checks ids against the libraries. Models are changed in place, and the two methods for
 * defaults fill what is missing.
 */
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.Shaders;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.Models;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.CustomWearables.Service;

/// <inheritdoc cref="ITemplateService"/>
public sealed class TemplateService(IUgcTemplateDataService templates, IStyleAssetsService styleAssets) : ITemplateService, ITemplateValidator
{
    public static readonly Color DefaultStyleColor = Color.FromRgb(0xD5D7FC);

    /// <summary>
    /// In these ranges the default comes first, then the lower and the upper bound: a scale starts
    /// at 2.5 and stays within 0.1 and 30, so ValidatePattern turns 45 into 30.
    /// </summary>
    public static readonly ValueRange PatternScaleRange = new(2.5f, 0.1f, 30);
    public static readonly Vector2ValueRange PatternOffsetRange = new(0, 0, -3, -3, 3, 3);
    public static readonly ValueRange PatternRotationRange = new(0, -180, 180);
    public static readonly ValueRange PatternHueRange = new(0, -180, 180);
    public static readonly ValueRange PatternSaturationRange = new(1, 0, 5);
    public static readonly ValueRange PatternGainRange = new(1, 0, 10);
    public static readonly ValueRange PatternDuoContrastRange = new(1, 0, 10);

    private const float DefaultSurfaceScale = 5;

    private readonly WearableTemplateBuilder builder = new(templates, styleAssets, PatternsOf(styleAssets));

    /// <summary>
    /// Has to be static, since the initialiser of builder calls it, where instance methods can't be
    /// used.
    /// </summary>
    public static PatternTemplate PatternsOf(IStyleAssetsService styleAssets) => new()
    {
        PatternIds = styleAssets.PatternIds,
        Scale = PatternScaleRange,
        Offset = PatternOffsetRange,
        Rotation = PatternRotationRange,
        Hue = PatternHueRange,
        Saturation = PatternSaturationRange,
        Gain = PatternGainRange,
        DuoContrast = PatternDuoContrastRange,
    };

    public Task<WearableTemplate?> GetWearableTemplateAsync(string? ugcTemplateId) => builder.BuildAsync(ugcTemplateId);

    public async Task<WearableTemplate?> GetWearableTemplateAsync(Ref<UgcTemplate> ugcTemplate)
    {
        // Holds the reference until the build has ended, and releases it on the invalid path and
        // after an exception, too.
        using var held = ugcTemplate;
        if (held.Item.OrNull() is { } template) return await builder.BuildAsync(template.AssetId);
        CrashReporter.LogError("[CustomWearableService] Cannot get the wearable template an invalid ugc template reference");
        return null;
    }

    public void ValidateWearable(Wearable? wearable, WearableTemplate? template, bool validateSubModels)
    {
        if (wearable == null || template == null) return;
        // Both forms of the id mean the same, and another one would make the design a changed one.
        var address = UgcTemplate.AddressOf(template.TemplateId);
        // Compared as addresses: a design with the short form of the same id keeps it, and only
        // the id of another template is replaced.
        if (UgcTemplate.AddressOf(wearable.TemplateId) != address) wearable.TemplateId = address;
        wearable.Tags ??= [];
        Fit(wearable.Splits ??= [], template.SplitTemplates, (split, splitTemplate) =>
        {
            if (validateSubModels) ValidateSplit(split, splitTemplate, true);
        });
    }

    public void ValidateSplit(Split? split, SplitTemplate? template, bool validateSubModels)
    {
        if (split == null || template == null) return;
        split.MaterialVersion = template.MaterialVersion;
        split.Regions ??= [];
        // The element has to be settled before the regions, whose templates are looked up by it.
        // One that isn't offered gives way to the first that is.
        if (!template.IsElementIdAvailable(split.ElementId)) split.ElementId = template.ElementIds.FirstOrDefault()!;
        // Without an element, or without region templates for it, the regions stay as they are.
        if (split.ElementId == null || template.ElementRegionTemplates.GetValueOrDefault(split.ElementId) is not { } regions) return;
        Fit(split.Regions, regions, (region, regionTemplate) =>
        {
            if (validateSubModels) ValidateRegion(region, regionTemplate, true);
        });
    }

    public void ValidateRegion(Region? region, RegionTemplate? template, bool validateSubModels)
    {
        if (region == null || template == null) return;
        // Fit pairs regions with templates by their place in the list, so the number follows the
        // template and not what the design said.
        region.RegionNumber = template.RegionNumber;
        region.Style ??= CreateDefaultStyle();
        if (validateSubModels) ValidateStyle(region.Style, template.StyleTemplate, true);
    }

    public void ValidateStyle(Style? style, StyleTemplate? template, bool validateSubModels)
    {
        if (style == null || template == null) return;
        style.MaterialVersion = template.MaterialVersion;
        style.Pattern ??= CreateDefaultPattern();
        // Once the library is loaded, an id that it lacks becomes the library's default item, or
        // null if it has none. An empty id without a default stays empty. Before loading, the id
        // stays whatever it is.
        style.SurfaceTextureId = Listed(style.SurfaceTextureId, template.MaterialIds);
        if (validateSubModels) ValidatePattern(style.Pattern, template.PatternTemplate);
    }

    public void ValidatePattern(Pattern? pattern, PatternTemplate? template)
    {
        if (pattern == null || template == null) return;
        // Ids of custom patterns skip the library: a loaded one that doesn't list them would have
        // them replaced by its default.
        if (!CustomPatternNameFactory.IsId(pattern.TextureId)) pattern.TextureId = Listed(pattern.TextureId, template.PatternIds);
        pattern.Scale = template.Scale.Clamp(pattern.Scale);
        pattern.Offset = template.Offset.Clamp(pattern.Offset);
        pattern.Rotation = template.Rotation.Clamp(pattern.Rotation);
        pattern.Hue = template.Hue.Clamp(pattern.Hue);
        pattern.Saturation = template.Saturation.Clamp(pattern.Saturation);
        pattern.Gain = template.Gain.Clamp(pattern.Gain);
        pattern.DuoContrast = template.DuoContrast.Clamp(pattern.DuoContrast);
    }

    /// <summary>Of the first surface that is offered.</summary>
    public Style CreateDefaultStyle() => new()
    {
        MaterialVersion = MoxarisShaders.PluroShader!.Version, Color = DefaultStyleColor, SurfaceScale = DefaultSurfaceScale, Pattern = CreateDefaultPattern(),
        SurfaceTextureId = styleAssets.MaterialIds.GetItems(null)?.FirstOrDefault() ?? "",
    };

    public Pattern CreateDefaultPattern() => new()
    {
        Scale = PatternScaleRange.Default, DuoContrast = PatternDuoContrastRange.Default, DuoColor1 = DefaultStyleColor, DuoColor2 = DefaultStyleColor,
    };

    /// <summary>Nothing is taken from a design because a library isn't there yet. None stays none in its own form, as styles are known by it.</summary>
    private static string? Listed(string? id, ICategorizedItems<string>? library) =>
        library is not { IsLoaded: true } || library.ContainsItem(id, null) ? id : library.GetDefaultItem(null) ?? (id == "" ? id : null);

    /// <summary>
    /// Brings items to the length of templates and validates them pair by pair. With five items and
    /// three templates the last two go; with one item, two new ones are added.
    /// </summary>
    private static void Fit<T, TTemplate>(List<T> items, List<TTemplate> templates, Action<T, TTemplate> validate) where T : class, new()
    {
        if (items.Count > templates.Count) items.RemoveRange(templates.Count, items.Count - templates.Count);
        for (var i = 0; i < templates.Count; i++)
        {
            // The list grows by one at a time, so i is at most its count and the index below is
            // valid.
            if (i == items.Count) items.Add(new());
            // A null entry is replaced in the list before it is validated, so the changes reach
            // the design.
            validate(items[i] ??= new(), templates[i]);
        }
    }
}
