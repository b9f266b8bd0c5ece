using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.MetadataProviders.Base;
using Moxaris.Models;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.Outfits;

/// <summary>A form that a part of a design can have.</summary>
public sealed class UgcSplitElementAssetUiData(string displayName, string assetId, bool isEditable, Ref<ElementContainer> element, Ref<Sprite> thumbnail)
    : SpriteUiData(displayName, assetId, isNftAsset: false, isEditable, thumbnail)
{
    /// <summary>How many regions it has to colour; -1 once the item is released.</summary>
    public int AvailableRegions => element.Item?.AvailableRegions ?? -1;

    protected override void OnDispose()
    {
        base.OnDispose();
        element.Dispose();
    }
}

/// <summary>All forms of the catalogues. Their ids begin with that of their template.</summary>
public sealed class UgcSplitElementAssetUiDataProvider(IAssetsService assets) : AssetUiDataProviderBase<UgcSplitElementAssetUiData>
{
    private const string Label = "elementcontainer";

    protected override async Task<OrderedDictionary<string, List<string>>> GetAllIdsCategorizedAsync() => new()
    {
        [Label] = [.. (await assets.LoadResourceLocationsAsync<ElementContainer>([Label], MergingMode.Intersection))
            .Select(location => location.PrimaryKey).Distinct()],
    };

    protected override async Task<UgcSplitElementAssetUiData?> LoadDataAsync(string id)
    {
        var thumbnail = await assets.LoadThumbnailAsync(id);
        var element = await assets.LoadAssetAsync<ElementContainer>(id);
        if (element.IsAlive) return new(id, id, isEditable: true, element, thumbnail);
        thumbnail.Dispose();
        throw new InvalidDataException($"The element {id} can't be loaded.");
    }
}
