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

    private static readonly string[] underwear = ["underwearBottom-0001-boxers_skin0000", "underwearTop-0002-tankTop_skin0000"];

    /// <summary>What the ids of wearables that stay contain.</summary>
    private static readonly string[] persistentOutfitAttributes = ["hair", "facialHair"];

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
    /// For the avatar of a look that becomes the user's own: each tattoo and kind of make-up that it has none of stays as it was, and so do the
    /// clothes if it wears none over its underwear.
    /// </summary>
    public static void KeepWhatLookLacks(AvatarDefinition look, AvatarDefinition own)
    {
        var worn = look.FirstOutfit();
        if (!worn.Any(IsOverUnderwear)) look.Outfits = [[.. own.FirstOutfit().Where(id => !IsPersistent(id)), .. worn.Where(id => !IsUnderwear(id))]];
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

    private static bool IsUnderwear(string wearable) =>
        WardrobeSubcategoryExtensions.FromAssetName(wearable) is WardrobeSubcategory.underwearTop or WardrobeSubcategory.underwearBottom;

    /// <summary>The ids of own designs don't say what they are.</summary>
    private static bool IsOverUnderwear(string wearable) => WardrobeSubcategoryExtensions.FromAssetName(wearable)
        is WardrobeSubcategory.hoodie or WardrobeSubcategory.shirt or WardrobeSubcategory.jacket or WardrobeSubcategory.dress
        or WardrobeSubcategory.pants or WardrobeSubcategory.shorts or WardrobeSubcategory.skirt or WardrobeSubcategory.none;

    private static TattooDefinition? TattooAt(string place, DecoratedSkinDefinition skin) =>
        skin.Tattoos?.LastOrDefault(tattoo => tattoo?.BodyPartId == place && !string.IsNullOrEmpty(tattoo.Name));
}
