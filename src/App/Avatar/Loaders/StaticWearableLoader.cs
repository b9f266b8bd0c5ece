/*
 * Loads a catalogue wearable with its materials and shaders prepared, and translates its collision
 * data into the outfit enums. StaticWearableLoader looks up the location, loads the container,
 * passes it through SharedSurfaces and the shader service, and copies its parts into a
 * StaticWearableAsset. That asset holds no reference itself: the Ref around it carries the
 * container. CollisionDataExtensions does the translation.
 */
using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>A wearable of the catalogue.</summary>
public sealed class StaticWearableAsset(string id, string lod, string? subcategory, OutfitCollisionData collisionData, WardrobeRecipe recipe,
    SlotDataAsset[] slots, OverlayDataAsset[] overlays, IMoxariComponentCreator[] componentCreators) : IAsset
{
    public string Id => id;

    public string Lod => lod;

    public string Slot => recipe.WardrobeSlot;

    public string? Subcategory => subcategory;

    public OutfitCollisionData CollisionData => collisionData;

    public WardrobeRecipe Recipe => recipe;

    public SlotDataAsset[] Slots => slots;

    public OverlayDataAsset[] Overlays => overlays;

    public IMoxariComponentCreator[] ComponentCreators => componentCreators;

    public BonusComponentManager[] BonusComponents { get; init; } = [];
}

/// <summary>All levels of detail are one and the same.</summary>
public sealed class StaticWearableLoader(IAssetsService assetsService, IShaderlessAssetService shaderlessService) : IAssetLoader<StaticWearableAsset>
{
    private readonly SharedSurfaces surfaces = new(assetsService);

    /// <summary>
    /// An id without a location for an AssetContainer gives a dead reference before anything is
    /// loaded. Of several locations the first is taken.
    /// </summary>
    public async Task<Ref<StaticWearableAsset>> LoadAsync(string? assetId, string lod)
    {
        // The ids of designs are asked for here as well.
        if (string.IsNullOrEmpty(assetId)
            || await assetsService.LoadResourceLocationsAsync(assetId, typeof(AssetContainer)) is not [{ } location, ..]) return default;
        var container = await assetsService.LoadAssetAsync<AssetContainer>(location);
        if (container.Item is { Recipe: { } recipe } wearable)
        {
            // The body materials are updated first, and the shader service gets the result. Both
            // steps return a reference that replaces the one before, so the last one must be tied
            // to the asset.
            container = await shaderlessService.LoadShadersAsync(await surfaces.UpdateBodyMaterialsAsync(container));
            // The lists are copied, but what they hold still comes from the container, which
            // therefore has to live as long as the returned reference. The level is Mid, whatever
            // was asked for.
            return CreateRef.FromDependentResource(new StaticWearableAsset(assetId, AssetLod.Mid, wearable.Subcategory,
                wearable.CollisionData.ToOutfitCollisionData(), recipe, [.. wearable.Slots],
                [.. wearable.Overlays], [.. wearable.Extras.OfType<IMoxariComponentCreator>()])
            { BonusComponents = [.. wearable.Extras.OfType<BonusComponentManager>()] }, container);
        }
        // Without a recipe no asset takes over the container, so it is released here.
        container.Dispose();
        return default;
    }
}

public static class CollisionDataExtensions
{
    /// <summary>
    /// Missing data becomes the default: layer 0, open, with no collision mode and no hat hair
    /// mode.
    /// </summary>
    public static OutfitCollisionData ToOutfitCollisionData(this CollisionData? data) =>
        data == null ? default : new(data.Layer, data.Type.ToOutfitCollisionType(), data.Mode.ToOutfitCollisionMode(), data.HatMode.ToOutfitHatHairMode());

    /// <summary>
    /// Whatever is not open counts as closed, unknown values included.
    /// </summary>
    public static OutfitCollisionType ToOutfitCollisionType(this CollisionType type) =>
        type == CollisionType.open ? OutfitCollisionType.Open : OutfitCollisionType.Closed;

    /// <summary>
    /// Matched by name, so the two enums may number their members differently. Values without a
    /// match become None.
    /// </summary>
    public static OutfitCollisionMode ToOutfitCollisionMode(this CollisionMode mode) => mode switch
    {
        CollisionMode.simulated => OutfitCollisionMode.Simulated,
        CollisionMode.blend => OutfitCollisionMode.Blend,
        _ => OutfitCollisionMode.None,
    };

    public static OutfitHatHairMode ToOutfitHatHairMode(this HatHairBehavior mode) => mode switch
    {
        HatHairBehavior.fallback => OutfitHatHairMode.Fallback,
        HatHairBehavior.blendshape => OutfitHatHairMode.Blendshape,
        _ => OutfitHatHairMode.None,
    };
}
