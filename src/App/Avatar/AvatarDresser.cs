/*
 * Builds a body from an avatar definition, shapes it, and adds its colours and clothes before
 * showing it. MakeAsync has DressAsync work under a node of zero scale, then moves the finished
 * avatar to its real parent. Loads start together and are awaited in turn; WearAsync then drops
 * clothes that others hide and sets the blend shapes that depend on the rest. Loaded references
 * live in one list that is released when the avatar is disposed, which can happen during any wait.
 */
using System.Numerics;
using Moxaris.Assets;
using Moxaris.Engine.Objects;
using Moxaris.Models;
using Moxaris.Refs;

namespace Moxaris.Components.Avatars;

/// <summary>Makes live avatars that look as their definitions say.</summary>
public sealed class AvatarDresser(IAssetsService assetsService)
{
    /// <summary>
    /// Fitted is a prefix, completed with a body variation or "hood". HideHair is searched for
    /// inside the names of a hair mesh's shapes, and PantsOverShoes is a whole name.
    /// </summary>
    private const string HideHair = "hair_geo_blendShape", PantsOverShoes = "pants_geo_blendShape.pants_geo_over", Fitted = "refitting.";

    private readonly SpeciesLoader species = new(assetsService);
    private readonly WearableLoader wearables = new(assetsService);

    /// <summary>Null when the body can't be had. What can't be had of clothes and colours is left out.</summary>
    public async Task<BodyMoxari?> MakeAsync(AvatarDefinition definition, Node? parent)
    {
        // Nobody is seen before they are dressed.
        var cabin = new Node("Cabin", parent) { LocalScale = Vector3.Zero };
        try
        {
            var moxari = await DressAsync(definition, cabin);
            // Keeping the world placement would carry the cabin's zero scale over to the avatar.
            moxari?.Root.SetParent(parent, keepWorldPlacement: false);
            return moxari;
        }
        finally
        {
            // A finished avatar has left the cabin by now; after an exception it is still inside.
            if (cabin.IsAlive()) cabin.Destroy();
        }
    }

    private async Task<BodyMoxari?> DressAsync(AvatarDefinition definition, Node cabin)
    {
        if (await BodyMoxariFactory.CreateAsync(definition.Species, cabin, context: new() { SpeciesLoader = species }) is not { } moxari) return null;
        var held = new List<IDisposable>();
        // The handler reads the list when it fires, so it also releases what is added after this
        // line, but nothing that is added after the avatar was disposed.
        moxari.Disposed += () => held.ForEach(thing => thing.Dispose());
        SetShape(moxari, definition);
        var colors = Colors(definition).Select(color => LoadColorAsync(color.Slot, color.Id)).ToArray();
        // ToArray starts every load now, alongside the colours. Without it, the lazy query would
        // start them only when they are awaited.
        var loading = definition.FirstOutfit().Distinct().Select(id => wearables.LoadAsync(id, moxari.Lod)).ToArray();
        // This reference is held for the idle animator, which is set at the end.
        var body = await species.LoadAsync(definition.Species, moxari.Lod);
        held.Add(body);
        foreach (var color in await Task.WhenAll(colors))
        {
            if (color == null) continue;
            held.Add(color);
            // A colour for an avatar that is already gone is still held, so that the check further
            // down releases it.
            if (!moxari.IsDisposed) moxari.AddMaterial(color);
        }
        var outfit = new List<OutfitAsset>();
        foreach (var wearable in await Task.WhenAll(loading))
        {
            held.Add(wearable);
            if (wearable.Item is { } asset) outfit.Add(asset);
        }
        // The avatar may have gone while its clothes came.
        if (moxari.IsDisposed)
        {
            // Disposed fired before the list was full, so the rest is released here. Things that
            // the handler already released are disposed a second time, which they have to bear.
            held.ForEach(thing => thing.Dispose());
            return null;
        }
        await WearAsync(moxari, outfit);
        await moxari.RebuildAsync();
        // Nothing needs releasing here: the list was complete before these waits, so the handler
        // has done it.
        if (moxari.IsDisposed) return null;
        if (moxari.Animator is { } animator) animator.Controller = body.Item?.IdleAnimator;
        return moxari;
    }

    private static void SetShape(BodyMoxari moxari, AvatarDefinition definition)
    {
        // Maps weights from -1 to 1 onto 0 to 1: -1 gives 0, 0 gives 0.5 and 1 gives 1.
        foreach (var (name, weight) in definition.DNA ?? []) moxari.SetDna(name, (1 + weight) / 2);
        var variation = definition.BinaryGenderStringFromDna();
        // Sets the other variations to 0 explicitly, so that no more than one fitting shape is on.
        foreach (var name in UnifiedBodyVariation.All) moxari.SetBlendShape(Fitted + name, name == variation ? 1 : 0, baked: true);
    }

    private static async Task WearAsync(BodyMoxari moxari, List<OutfitAsset> outfit)
    {
        var slots = MoxariSpecies.GetOutfitSlotsData(moxari.Species);
        // Collected from the whole outfit before anything is removed, so a piece that is itself
        // hidden still hides others, and two that suppress each other both go.
        var hidden = outfit.SelectMany(asset => slots != null && slots.TryGetSlot(asset.Metadata.Slot ?? "", out var slot) ? slot.SuppressedSlots : []).ToHashSet();
        outfit.RemoveAll(asset => hidden.Contains(asset.Metadata.Slot ?? ""));
        // Nothing shows below the highest closed top.
        foreach (var group in slots?.CollisionGroups ?? [])
        {
            var stack = outfit.Where(asset => group.Slots.Contains(asset.Metadata.Slot ?? "")).ToArray();
            // With closed pieces on layers 1 and 2 and an open one on layer 3, top is 2: layer 1
            // goes, layers 2 and 3 stay. Without a closed piece, top is int.MinValue and nothing
            // goes.
            var top = stack.Where(asset => asset.Metadata.CollisionData.Type == OutfitCollisionType.Closed).Select(asset => asset.Metadata.CollisionData.Layer).DefaultIfEmpty(int.MinValue).Max();
            outfit.RemoveAll(asset => stack.Contains(asset) && asset.Metadata.CollisionData.Layer < top);
        }
        // Hat and shoes are looked for after the removals, so a piece that isn't worn doesn't
        // press down hair or change the pants.
        var hasHat = outfit.Exists(asset => asset.Metadata is { Slot: UnifiedOutfitSlot.Hat, CollisionData.HatHairMode: OutfitHatHairMode.Blendshape });
        var hasShoes = outfit.Exists(asset => asset.Metadata.Slot == UnifiedOutfitSlot.Shoes);
        moxari.SetBlendShape(PantsOverShoes, hasShoes ? 1 : 0, baked: true);
        // Long hair lies on hoods, and on collars, which take less room.
        moxari.SetBlendShape(Fitted + "hood", outfit.Select(asset => asset.Metadata.Slot switch { UnifiedOutfitSlot.Hoodie => 1, UnifiedOutfitSlot.Jacket => 0.6f, _ => 0 }).DefaultIfEmpty().Max(), baked: true);
        foreach (var asset in outfit)
        {
            if (asset.Metadata.Slot == UnifiedOutfitSlot.Hair)
                foreach (var shape in asset.Slots.SelectMany(slot => slot.MeshData?.BlendShapes ?? []).Where(shape => shape.Name.Contains(HideHair, StringComparison.Ordinal)))
                    moxari.SetBlendShape(shape.Name, hasHat ? 1 : 0, baked: true);
            await moxari.AddOutfitAssetAsync(asset);
        }
    }

    private static IEnumerable<(string Slot, string Id)> Colors(AvatarDefinition definition) =>
    [
        (UnifiedMaterialSlot.Skin, definition.SkinMaterial ?? UnifiedDefaults.DefaultSkinColor),
        (UnifiedMaterialSlot.Hair, definition.HairMaterial ?? UnifiedDefaults.DefaultHairColor),
        (UnifiedMaterialSlot.FacialHair, definition.FacialhairMaterial ?? UnifiedDefaults.DefaultFacialHairColor),
        (UnifiedMaterialSlot.Eyes, definition.EyeMaterial ?? UnifiedDefaults.DefaultEyesColor),
        (UnifiedMaterialSlot.Eyebrows, definition.EyebrowMaterial ?? UnifiedDefaults.DefaultEyebrowsColor),
    ];

    private async Task<ChosenMaterial?> LoadColorAsync(string slot, string id)
    {
        var choice = await assetsService.LoadAssetAsync<MaterialDataContainer>(id);
        // A live reference passes into the ChosenMaterial, which the caller must dispose; null
        // lets DressAsync skip the colour.
        return choice.IsAlive ? new(slot, choice) : null;
    }
}
