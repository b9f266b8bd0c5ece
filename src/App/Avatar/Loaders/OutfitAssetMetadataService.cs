/*
 * Answers what a wearable is from its id alone, before anyone loads it for wearing. Each id is
 * tried as a wearable of the catalogue, then as a template, then as a design that someone made,
 * and the first valid answer counts. Answers for the first two are kept, while designs and
 * failures are asked for anew. Templates and designs are described by the same method, since a
 * design takes its slot, subcategory and collision data from its template.
 */
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>
/// Finds out what the wearables of a species are: those of the catalogue, templates, and what people designed. Callers that come
/// meanwhile join.
/// </summary>
/// <param name="wearableService">Null where nobody wears designs.</param>
public sealed class OutfitAssetMetadataService(
    string species, IAssetLoader<StaticWearableAsset> staticWearableLoader, IUgcTemplateDataService ugcTemplateDataService,
    IUgcWearableDefinitionService? wearableService) : IOutfitAssetMetadataService
{
    /// <summary>Designs change, and what isn't there now may be there later.</summary>
    private readonly KeptAnswers<string, OutfitAssetMetadata> known = new(metadata => metadata.IsValid && metadata.Type != OutfitAssetType.Ugc);

    public async Task<OutfitAssetMetadata> FetchAsync(string? assetId) =>
        string.IsNullOrEmpty(assetId) ? default : await known.Get(assetId, () => FetchMetadataAsync(assetId));

    /// <summary>
    /// Asks for all ids at once and adds what was found in the order of the ids. Unknown ones are
    /// left out, so results can't be matched to ids by position. Nothing is added before the last
    /// answer is there.
    /// </summary>
    public async Task FetchAsync(IEnumerable<string?> assetIds, ICollection<OutfitAssetMetadata> assets)
    {
        foreach (var metadata in await Task.WhenAll(assetIds.Select(FetchAsync).ToArray()))
            if (metadata.IsValid) assets.Add(metadata);
    }

    /// <summary>
    /// Looks only for entries and loads no wearable. A design counts as existing only if the
    /// catalogues also have its template, without which it can't be described.
    /// </summary>
    public async Task<bool> ExistsAsync(string assetId) => IsInCatalogue(assetId)
        || (wearableService != null && await wearableService.FetchAsync(assetId) is { } design && IsInCatalogue(design.TemplateId));

    /// <summary>
    /// A template is listed under an address derived from its id, so both forms are looked up.
    /// </summary>
    private static bool IsInCatalogue(string id) => AssetCatalogs.Find(id).Count > 0 || AssetCatalogs.Find(UgcTemplate.AddressOf(id)).Count > 0;

    /// <summary>The cloud comes last: what the catalogues hold never waits for it.</summary>
    private async Task<OutfitAssetMetadata> FetchMetadataAsync(string assetId)
    {
        foreach (var fetch in (Func<string, Task<OutfitAssetMetadata>>[])[FetchStaticMetadataAsync, FetchUgcDefaultMetadataAsync, FetchUgcMetadataAsync])
        {
            // Inside the loop, so that a source that throws is logged and the next one is still
            // asked.
            try
            {
                if (await fetch(assetId) is { IsValid: true } metadata) return metadata;
            }
            catch (Exception exception)
            {
                CrashReporter.LogHandledException(exception);
            }
        }
        CrashReporter.LogError("[OutfitAssetMetadataService] failed to fetch outfit asset metadata with ID: " + assetId);
        return default;
    }

    private async Task<OutfitAssetMetadata> FetchStaticMetadataAsync(string assetId)
    {
        var reference = await staticWearableLoader.LoadAsync(assetId, AssetLod.Mid);
        if (reference.Item is not { } wearable) return default;
        // Not awaited, so the answer doesn't wait for the release. The wearable can still be read
        // below, because the reference is held until the next frame.
        ReleaseSoon(reference).Forget();
        return new(assetId, null)
        {
            Id = assetId,
            Slot = wearable.Slot,
            Subcategory = wearable.Subcategory,
            Species = species,
            Type = OutfitAssetType.Static,
            CollisionData = wearable.CollisionData,
        };
    }

    /// <summary>
    /// Needs two steps: the id leads to the design, and the design to its template. If either is
    /// missing the answer is empty. The hash makes the index key follow the content: id "abc" with
    /// hash 17 gives "abc-17", and after an edit another key, by which loaders tell the versions
    /// apart.
    /// </summary>
    private async Task<OutfitAssetMetadata> FetchUgcMetadataAsync(string assetId) =>
        wearableService != null && await wearableService.FetchAsync(assetId) is { } design
            && await ugcTemplateDataService.FetchTemplateDataAsync(design.TemplateId) is { } template
            ? Describe(assetId, OutfitAssetType.Ugc, template, $"{assetId}-{design.ComputeHash()}", design) : default;

    /// <summary>
    /// Here the id is that of the template itself. There is no design to hash, so the id serves as
    /// index key too.
    /// </summary>
    private async Task<OutfitAssetMetadata> FetchUgcDefaultMetadataAsync(string assetId) =>
        await ugcTemplateDataService.FetchTemplateDataAsync(assetId) is { } template
            ? Describe(assetId, OutfitAssetType.UgcDefault, template, assetId, null) : default;

    private OutfitAssetMetadata Describe(string assetId, string type, UgcTemplateData template, string assetIndexKey, Wearable? design) =>
        new(assetIndexKey, design)
        {
            Id = assetId,
            Slot = template.Slot,
            Subcategory = template.Subcategory,
            Species = species,
            Type = type,
            CollisionData = template.CollisionData,
        };

    // Who asks what a wearable is loads it right after, and finds it still there.
    private static async Task ReleaseSoon(Ref<StaticWearableAsset> reference)
    {
        // One frame bridges the gap between the question and the load that follows it. Released at
        // once, the wearable might have to be loaded a second time.
        await Waits.NextFrame();
        reference.Dispose();
    }
}
