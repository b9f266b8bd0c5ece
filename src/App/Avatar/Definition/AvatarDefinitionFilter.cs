using Moxaris.MakeupPresets;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>Tells what stays of an avatar, whatever it wears: body, face and hair.</summary>
public static class AvatarDefinitionFilter
{
    private static readonly string emptySkin = """
        {"BaseSkin":{"MetallicSmoothness":"","Normal":"","Translucency":"","SkinColor":""},
        "Makeup":{"Freckles":null,"FrecklesColor":null,"FrecklesOpacity":0.0,
        "Blush":null,"BlushColor1":null,"BlushColor2":null,"BlushColor3":null,"BlushOpacity":0.0,
        "Lipstick":null,"LipstickColor1":null,"LipstickColor2":null,"LipstickColor3":null,
        "Eyeshadow":null,"EyeshadowColor1":null,"EyeshadowColor2":null,"EyeshadowColor3":null,
        "FaceGems":null,"FaceGemsColor1":null,"FaceGemsColor2":null,"FaceGemsColor3":null,"FaceGemsOpacity":0.0,"Stickers":null},
        "Tattoos":[null,null,null,null,null,null,null,null],"JsonVersion":"1-0-0","FeatureKey":"DecoratedSkin"}
        """.ReplaceLineEndings("");

    /// <summary>What every look begins with. Whoever wears none gets it anyway.</summary>
    private static readonly string[] underwear = [EquipUnderwearIfNaked.BottomUnderwearId, EquipUnderwearIfNaked.TopUnderwearId];

    /// <summary>What the ids of wearables that stay contain.</summary>
    private static readonly string[] persistentOutfitAttributes = ["hair", "facialHair"];

    /// <summary>By which the editor takes something off when people put something on.</summary>
    private static readonly IAssetsAdjustmentRule<OutfitAsset>[] rulesOfDressing =
        [new RemoveIncompatibleAssets(UnifiedOutfitSlotsData.Instance), new RemoveSuppressingSlots(UnifiedOutfitSlotsData.Instance)];

    /// <summary>A copy in underwear, without make-up and tattoos.</summary>
    public static AvatarDefinition FilterNonPersistentAttributes(AvatarDefinition definition) => new()
    {
        JsonVersion = definition.JsonVersion,
        Species = definition.Species,
        DNA = definition.DNA is { } dna ? new(dna) : null,
        HairMaterial = definition.HairMaterial,
        SkinMaterial = definition.SkinMaterial,
        EyeMaterial = definition.EyeMaterial,
        EyebrowMaterial = definition.EyebrowMaterial,
        FacialhairMaterial = definition.FacialhairMaterial,
        Outfits = [[.. underwear, .. (definition.Outfits ?? []).SelectMany(outfit => outfit ?? []).Where(IsPersistent)]],
        AvatarFeatures = new() { [AvatarFeatureType.DecoratedSkin] = emptySkin },
    };

    /// <summary>
    /// For the avatar of a look that becomes the user's own: it puts on what the look wears, and everything else stays. So does each tattoo and
    /// kind of make-up that the look has none of. Clothes that are gone for good are left out. It throws while nobody can say what one of them is.
    /// </summary>
    public static async Task KeepWhatLookLacksAsync(AvatarDefinition look, AvatarDefinition own)
    {
        look.Outfits = [await PutOnAsync([.. look.FirstOutfit().Except(underwear)], own.FirstOutfit())];
        if (!own.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var before)) return;
        look.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin);
        skin ??= new();
        skin.Tattoos = [.. UnifiedTattooSlot.All.Select(place => TattooAt(place, skin) ?? TattooAt(place, before!))];
        skin.Makeup ??= new();
        foreach (var kind in MakeupKind.All)
        {
            if (!string.IsNullOrEmpty(skin.Makeup.Get(kind.Slot)) || string.IsNullOrEmpty(before!.Makeup?.Get(kind.Slot))) continue;
            foreach (var part in (string[])[kind.Slot, .. kind.ColorNames]) skin.Makeup.Set(part, before.Makeup.Get(part));
        }
        look.SetAvatarFeature(skin);
    }

    private static bool IsPersistent(string? wearable) =>
        wearable != null && persistentOutfitAttributes.Any(attribute => wearable.Contains(attribute, StringComparison.Ordinal));

    /// <summary>
    /// All that is worn after that. What is chosen goes together, and only takes off what was worn before. No mask from then hides the new face.
    /// </summary>
    private static async Task<string[]> PutOnAsync(string[] chosen, string[] worn)
    {
        var things = await FindAsync([.. worn.Union(chosen)]);
        var others = things.Where(thing => !chosen.Contains(thing.Id)
            && thing.Metadata.Slot is not (UnifiedOutfitSlot.Hair or UnifiedOutfitSlot.FacialHair or UnifiedOutfitSlot.Mask)).ToHashSet();
        foreach (var thing in things.Where(thing => chosen.Contains(thing.Id)))
            foreach (var rule in rulesOfDressing) rule.Apply(others, thing);
        return [.. others.Select(thing => thing.Id!), .. chosen.Intersect(things.Select(thing => thing.Id!))];
    }

    /// <summary>The rules only ask what things are, so these aren't loaded.</summary>
    private static async Task<List<OutfitAsset>> FindAsync(string[] ids)
    {
        var wearables = DefaultAvatarsContext.Instance!.OutfitMetadataServicesBySpecies[MoxariSpecies.Unified];
        var found = new List<OutfitAssetMetadata>();
        await wearables.FetchAsync(ids, found);
        foreach (var id in ids.Except(found.Select(thing => thing.Id)))
            if (await wearables.ExistsAsync(id!)) throw new InvalidOperationException($"Nobody can say now what {id} is.");
        return [.. found.Select(thing => new OutfitAsset(AssetLod.Mid, thing, new() { WardrobeSlot = thing.Slot!, Entries = [] }, [], []))];
    }

    private static TattooDefinition? TattooAt(string place, DecoratedSkinDefinition skin) =>
        skin.Tattoos?.LastOrDefault(tattoo => tattoo?.BodyPartId == place && !string.IsNullOrEmpty(tattoo.Name));
}
