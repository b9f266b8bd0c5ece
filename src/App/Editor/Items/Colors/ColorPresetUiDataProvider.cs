/*
 * Collects the ready-made colours of all categories into one list of records and loads their
 * material data on demand. Each record carries the delegate that builds its item, so LoadAsync
 * needs no switch over categories. Make-up colours come from their own metadata provider, all
 * others from the one for features.
 */
using Moxaris.Assets;
using Moxaris.ColorPresetManager;
using Moxaris.Content;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.ColorPresets;

/// <summary>Which colours a step offers.</summary>
public enum ColorMainTypes { Makeup = 0, Dna = 1, Skin = 2 }

/// <summary>One colour: where it is, and how its swatch is drawn.</summary>
public sealed record ColorMetadata(string? AssetAddress, string? DisplayName, string Category, CreateMaterialColorUiData CreateUiData);

public delegate ColorPresetUiData CreateMaterialColorUiData(string assetId, string displayName, bool isNft, Ref<MaterialDataContainer> materialDataRef);

/// <summary>
/// The ready-made colours, those of features by their <see cref="ColorPresetCategory"/>, those of make-up by the
/// <see cref="MakeupPresetCategory"/>.
/// </summary>
public sealed class ColorPresetUiDataProvider(IAssetsService assets, IAvatarMakeupAssetMetadataProvider makeup, IAvatarDnaAssetMetadataProvider features)
    : RecordUiDataProvider<ColorMetadata, ColorPresetUiData>
{
    /// <summary>
    /// The categories are fetched at the same time, but WhenAll returns results in the order of the
    /// enum, so the list doesn't depend on which answer comes first. If one category fails, the
    /// whole list fails.
    /// </summary>
    protected override async Task<List<ColorMetadata>> ListAsync() =>
        [.. (await Task.WhenAll(Enum.GetValues<ColorPresetCategory>().Select(ListAsync))).SelectMany(colors => colors)];

    protected override string? IdOf(ColorMetadata color) => color.AssetAddress;

    protected override string CategoryOf(ColorMetadata color) => color.Category;

    protected override async Task<ColorPresetUiData?> LoadAsync(string id, ColorMetadata color) =>
        color.CreateUiData(id, color.DisplayName ?? "", false, await assets.LoadAssetAsync<MaterialDataContainer>(id));

    /// <summary>
    /// Make-up colours are grouped by the subcategory of each colour, the others by the category
    /// asked for: every eye colour is filed under EyeColor.
    /// </summary>
    private async Task<IEnumerable<ColorMetadata>> ListAsync(ColorPresetCategory category)
    {
        var create = ColorPresetUiData.Factory(category);
        return category == ColorPresetCategory.MakeupColor
            ? (await makeup.GetMakeupAssetsForTypeAsync(AvatarMakeupAssetType.MakeupColorPreset))
                .Select(color => new ColorMetadata(color.AssetAddress, color.DisplayName, color.Subcategory.ToString(), create))
            : (await features.GetDnaAssetsForTypeAsync(category.ToDnaAssetType()))
                .Select(color => new ColorMetadata(color.AssetAddress, color.DisplayName, category.ToString(), create));
    }
}
