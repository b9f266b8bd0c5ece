/*
 * Lists the content's patterns under the names of their creators and loads a thumbnail for each
 * one asked for. The records come from the image library, narrowed to the pattern type. CategoryOf
 * picks the group of a record, the base builds the dictionary of ids, and the override here keeps
 * that result for filters to read.
 */
using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.MetadataProviders.Base;
using Moxaris.Models;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.Patterns;

/// <summary>A pattern to print on clothes.</summary>
public sealed class PatternUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<Texture> thumbnail)
    : LoadedUiData<Texture>(displayName, assetId, isNftAsset, isEditable, thumbnail)
{
    public Texture? Thumbnail => Asset;
}

/// <summary>The patterns of the content, by who made them. Those that nobody signed are "All".</summary>
public sealed class PatternUiDataProviderFromAssetService(IAssetsService assets, IAvatarImageLibraryAssetMetadataProvider pictures)
    : RecordUiDataProvider<AvatarImageLibraryAssetMetadata, PatternUiData>
{
    /// <summary>What filters offer. Null until the ids are listed.</summary>
    public OrderedDictionary<string, List<string>>? CategorizedIds { get; private set; }

    protected override string[] FixedCategories => [All];

    protected override Task<List<AvatarImageLibraryAssetMetadata>> ListAsync() => pictures.GetImageLibraryAssetsForAssetType(ImageLibraryAssetType.pattern);

    protected override string? IdOf(AvatarImageLibraryAssetMetadata pattern) => pattern.AssetAddress;

    /// <summary>
    /// Null, empty or blank text counts as unsigned. Any other name is used as it stands,
    /// untrimmed, so "Studio" and "Studio " are different names.
    /// </summary>
    protected override string CategoryOf(AvatarImageLibraryAssetMetadata pattern) =>
        string.IsNullOrWhiteSpace(pattern.CreatorAttribution) ? All : pattern.CreatorAttribution;

    /// <summary>
    /// The same dictionary is kept and returned, not a copy. It is assigned only after the await,
    /// so a listing that fails leaves the former one in place.
    /// </summary>
    protected override async Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync() =>
        CategorizedIds = await base.GetAllIdsCategorizedAsync();

    /// <summary>
    /// A thumbnail that couldn't be loaded still gives an item, but one whose IsComplete is false.
    /// </summary>
    protected override async Task<PatternUiData?> LoadAsync(string id, AvatarImageLibraryAssetMetadata pattern) =>
        new(pattern.DisplayName ?? "", id, isNftAsset: false, isEditable: false, await assets.LoadAssetAsync<Texture>(id + "_thumbnail"));
}
