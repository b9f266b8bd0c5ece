/*
 * Makes a plain Wearable from a template's data: CreateAsync loads the template, and the static
 * methods below it build splits, regions and styles, each calling the next. They need no loader
 * and can be used alone.
 */
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>The design of a template before anybody made one of their own: the first element of each split, in the colours that it was made in.</summary>
public sealed class DefaultWearableCreator(IAssetLoader<UgcTemplateAsset>? templateLoader)
{
    /// <summary>
    /// Goes into each default style in place of the 1 that Style starts with.
    /// </summary>
    private const float SurfaceScale = 5;

    public async Task<Wearable?> CreateAsync(string? templateId)
    {
        // A creator without a loader is allowed. Only this method needs one, so it logs and gives
        // null.
        if (templateLoader == null)
        {
            CrashReporter.LogError(
                $"[{nameof(DefaultWearableCreator)}] cannot create a default wearable from a template ID since no UGC template loader was provided");
            return null;
        }
        // The template is released on return. The design keeps only ids, versions and numbers from
        // it.
        using var template = await templateLoader.LoadAsync(templateId, AssetLod.Mid);
        return Create(template.Item);
    }

    public static Wearable? Create(UgcTemplateAsset? template) => template == null ? null : new()
    {
        TemplateId = template.Data.TemplateId,
        Tags = [],
        Splits = [.. template.Data.Splits.Select(CreateDefaultSplit).OfType<Split>()],
    };

    /// <summary>Null for a split without elements.</summary>
    public static Split? CreateDefaultSplit(UgcTemplateSplitData splitData) => splitData.Elements is not [{ } element, ..] ? null : new()
    {
        MaterialVersion = element.MaterialVersion,
        ElementId = element.ElementId,
        Regions = CreateDefaultRegions(element),
        UseDefaultColors = true,
    };

    /// <summary>
    /// An element with 3 regions gets the numbers 1, 2 and 3, and one with 0 gets an empty list. A
    /// negative count throws.
    /// </summary>
    public static List<Region> CreateDefaultRegions(UgcTemplateElementData elementData) =>
        [.. Enumerable.Range(0, elementData.Regions).Select(index => CreateDefaultRegion(index, elementData.MaterialVersion))];

    public static Region CreateDefaultRegion(int regionIndex, string materialVersion) =>
        new() { RegionNumber = regionIndex + 1, Style = new() { MaterialVersion = materialVersion, SurfaceScale = SurfaceScale, Pattern = new() } };
}
