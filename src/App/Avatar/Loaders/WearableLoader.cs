/*
 * Loads a catalogue wearable straight from its AssetContainer as an OutfitAsset, with no metadata
 * service involved. LoadAsync drops the level of detail and passes the id to the base class as the
 * key, and LoadAssetAsync does the loading for that key.
 */
using Moxaris.Assets;
using Moxaris.Models;
using Moxaris.Refs;

namespace Moxaris.Components.Avatars;

/// <summary>Loads the wearables of the catalogue by their ids.</summary>
public sealed class WearableLoader(IAssetsService assetsService) : CachedAssetRefLoader<string, OutfitAsset>, IAssetLoader<OutfitAsset>
{
    public Task<Ref<OutfitAsset>> LoadAsync(string? assetId, string lod) => assetId == null ? Task.FromResult<Ref<OutfitAsset>>(default) : CachedLoadAssetAsync(assetId);

    protected override bool ValidateKey(string key) => !string.IsNullOrEmpty(key);

    protected override async Task<Ref<OutfitAsset>> LoadAssetAsync(string key)
    {
        var container = await assetsService.LoadAssetAsync<AssetContainer>(key);
        if (container.Item is not { Recipe: { } recipe } wearable) return default;
        // Built from the container itself, since the caller gives only an id. No design document
        // goes along, hence the null.
        var metadata = new OutfitAssetMetadata(key, null)
        {
            Id = key,
            Slot = recipe.WardrobeSlot,
            Subcategory = wearable.Subcategory,
            Species = MoxariSpecies.Unified,
            Type = "static",
            CollisionData = wearable.CollisionData is { } data
                ? new(data.Layer, (OutfitCollisionType)data.Type, (OutfitCollisionMode)data.Mode, (OutfitHatHairMode)data.HatMode) : default,
        };
        // The container is passed as the asset's dependency, so disposing the OutfitAsset releases
        // the parts that its arrays point to.
        return CreateRef.FromDisposable(new OutfitAsset(AssetLod.Mid, metadata, recipe, [.. wearable.Slots], [.. wearable.Overlays],
            [.. wearable.Extras.OfType<IMoxariComponentCreator>()], container));
    }
}
