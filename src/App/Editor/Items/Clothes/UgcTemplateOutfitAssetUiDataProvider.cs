/*
 * Lists the templates from which garments are designed and wraps each loaded template as a UI
 * item. Templates are grouped by subcategory first; GetAllIdsCategorizedAsync then adds the
 * generative and the purchased groups from the same Records. UgcTemplateCategories holds the names
 * of these groups.
 */
using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.MetadataProviders.Base;
using Moxaris.Models;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.Outfits;

public static class UgcTemplateCategories
{
    public const string PurchaseCategory = "Purchased", GenerativeCategory = "Generative";

    /// <summary>
    /// Built once from the enum without its none value, with the two extra groups at the end.
    /// </summary>
    public static IReadOnlyList<string> AllCategories { get; } =
        [.. Enum.GetValues<WardrobeSubcategory>().Where(kind => kind != WardrobeSubcategory.none).Select(kind => kind.ToString()),
            PurchaseCategory, GenerativeCategory];
}

/// <summary>A kind of garment to design.</summary>
public sealed class UgcTemplateOutfitAssetUiData(string displayName, string assetId,
    bool isNftAsset, bool isEditable, AvatarUgcWearableType ugcType, Ref<UgcTemplate> template)
    : LoadedUiData<UgcTemplate>(displayName, assetId, isNftAsset, isEditable, template)
{
    public AvatarUgcWearableType UgcType => ugcType;

    /// <summary>
    /// Null while there is no loaded asset; Thumbnail, Slot and Subcategory are then null too.
    /// </summary>
    public UgcTemplate? Template => Asset;

    public Texture? Thumbnail => Asset?.Icon;

    public string? Slot => Asset?.Slot;

    public string? Subcategory => Asset?.Subcategory;
}

/// <summary>By their kind; those with parts to choose, and those that the user bought, once more on their own.</summary>
public sealed class UgcTemplateOutfitAssetUiDataProvider(IAssetsService assets, IAvatarUgcWearableTemplateMetadataProvider templates)
    : RecordUiDataProvider<AvatarUgcWearableTemplateMetadata, UgcTemplateOutfitAssetUiData>
{
    protected override Task<List<AvatarUgcWearableTemplateMetadata>> ListAsync() => templates.GetAllAvailableUgcwAssetsMetadataAsync(false);

    protected override string? IdOf(AvatarUgcWearableTemplateMetadata template) => template.AssetAddress;

    protected override string CategoryOf(AvatarUgcWearableTemplateMetadata template) => template.Subcategory.ToString();

    /// <summary>
    /// The base list is awaited first, because both extra groups are picked from Records. They
    /// repeat ids: a generative template of the NFT domain stands under its subcategory, under
    /// Generative and under Purchased, three times in all.
    /// </summary>
    protected override async Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync()
    {
        var categorized = await base.GetAllIdsCategorizedAsync();
        // Setting by key replaces a group of that name, where Add would throw. Both groups exist
        // even when nothing falls into them.
        categorized[UgcTemplateCategories.GenerativeCategory] =
            [.. Records.Where(template => template.Value.AssetType == AvatarUgcWearableType.Generative).Select(template => template.Key)];
        categorized[UgcTemplateCategories.PurchaseCategory] =
            [.. Records.Where(template => template.Value.Domain == CmsAssetDomain.NFT).Select(template => template.Key)];
        return categorized;
    }

    protected override async Task<UgcTemplateOutfitAssetUiData?> LoadAsync(string id, AvatarUgcWearableTemplateMetadata template) =>
        new(template.DisplayName ?? "", id, template.Domain == CmsAssetDomain.NFT,
            isEditable: true, template.AssetType, await assets.LoadItemAsync<UgcTemplate>(id));
}
