using Moxaris.MetadataProviders.Base;

namespace Moxaris.UiDataProviders.Outfits;

/// <summary>Something to wear.</summary>
/// <param name="warehouseCmsAssetAddress">Where it is in the warehouse; empty for what people designed.</param>
public class OutfitAssetUiData(string displayName, string assetId, bool isNftAsset, string? warehouseCmsAssetAddress, bool isEditable, Ref<Sprite> thumbnail)
    : SpriteUiData(displayName, assetId, isNftAsset, isEditable, thumbnail)
{
    public string? WarehouseCmsAssetAddress { get; set; } = warehouseCmsAssetAddress;
}
