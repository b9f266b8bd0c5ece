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

    private static bool IsPersistent(string? wearable) =>
        wearable != null && persistentOutfitAttributes.Any(attribute => wearable.Contains(attribute, StringComparison.Ordinal));
}
