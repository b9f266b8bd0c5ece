using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

// The avatar as the document that is stored, and back.
public sealed partial class UnifiedMoxariController
{
    private const string Transaction = "load_avatar";

    public string GetDefinition()
    {
        var dna = new Dictionary<string, float> { [bodyVariationController.CurrentVariation!] = 1 };
        foreach (var id in blendShapeController.EquippedAssetIds)
        {
            if (!blendShapeController.TryGetEquippedAsset(id, out var shape)) continue;
            using (shape)
                foreach (var (name, value) in shape.Item!.Dna ?? []) dna[name] = value;
        }
        foreach (var (name, weight) in bodyVariationController.GetMxSkelValues()) dna[name] = weight;
        var definition = new AvatarDefinition
        {
            Species = Moxari.Species!,
            DNA = dna,
            SkinMaterial = skinColorController.CurrentColor?.Id,
            Outfits = [[.. outfitController.EquippedAssetIds]],
            HairMaterial = MaterialIn(UnifiedMaterialSlot.Hair),
            FacialhairMaterial = MaterialIn(UnifiedMaterialSlot.FacialHair),
            EyeMaterial = MaterialIn(UnifiedMaterialSlot.Eyes),
            EyebrowMaterial = MaterialIn(UnifiedMaterialSlot.Eyebrows),
        };
        definition.SetAvatarFeature(new DecoratedSkinDefinition { Tattoos = [.. UnifiedTattooSlot.All.Select(TattooIn)], Makeup = GetMakeup() });
        return JsonConvert.SerializeObject(definition);

        string? MaterialIn(string slot) => materialController.TryGetEquippedAssetId(slot, out var id) ? id : null;

        TattooDefinition? TattooIn(string slot) => tattooController.TryGetEquippedAssetId(slot, out var id) ? new() { Name = id, BodyPartId = slot } : null;
    }

    public async Task SetDefinitionAsync(string? text)
    {
        if (Read(text) is not { } definition) return;
        if (definition.Species != Moxari.Species)
        {
            LogError("cannot set the given avatar definition because it is not for the unified species. Given definition:\n" + text);
            return;
        }
        var instrumentation = CustomInstrumentationManager.Instance;
        instrumentation.SetExtraData(Transaction, "Definition", text!);
        var (variation, weights) = (definition.BinaryGenderStringFromDna(), definition.MxSkelValuesFromDna(mxSkelModData));
        await Task.WhenAll(
            instrumentation.WrapAsyncTaskWithSpan(() => bodyVariationController.SetBodyVariationAsync(variation), Transaction, "bodyVariationController.SetBodyVariationAsync", "bodyVariation: " + variation),
            blendShapeController.LoadAndSetEquippedAssetsAsync(definition.FaceVarBlendShapesFromDna()),
            materialController.LoadAndSetEquippedAssetsAsync(
            [
                (definition.HairMaterial, UnifiedMaterialSlot.Hair), (definition.FacialhairMaterial, UnifiedMaterialSlot.FacialHair),
                (definition.EyeMaterial, UnifiedMaterialSlot.Eyes), (definition.EyebrowMaterial, UnifiedMaterialSlot.Eyebrows),
            ]),
            instrumentation.WrapAsyncTaskWithSpan(() => skinColorController.LoadAndSetSkinColorAsync(definition.SkinMaterial), Transaction, "skinColorController.LoadAndSetSkinColorAsync", definition.SkinMaterial),
            SetDecoratedSkinAsync(definition),
            instrumentation.WrapAsyncTaskWithSpan(() => bodyVariationController.SetMxSkelWeights(weights), Transaction, "bodyVariationController.SetMxSkelWeights", weights),
            outfitController.LoadAndSetEquippedAssetsAsync(definition.FirstOutfit()));
    }

    private static AvatarDefinition? Read(string? text)
    {
        try
        {
            if (JsonConvert.DeserializeObject<AvatarDefinition>(text ?? "") is { } definition) return definition;
            LogError("could not deserialize unified definition. The result is null");
        }
        catch (JsonException exception)
        {
            LogError($"could not deserialize unified definition:\n{exception}");
        }
        return null;
    }

    private async Task SetDecoratedSkinAsync(AvatarDefinition definition)
    {
        if (!definition.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin))
        {
            // Without any colours the first lipstick would be white.
            await Task.WhenAll(tattooController.ClearAllSlotsAsync(), makeupController.ClearAllSlotsAsync(), SetDefaultMakeupColorsAsync());
            return;
        }
        // Without make-up in the document the avatar keeps what it has.
        var colors = skin!.Makeup is { } makeup ? await Task.WhenAll(
            MakeupColorAsync(MakeupSlot.Lipstick, makeup.LipstickColor1, makeup.LipstickColor2, makeup.LipstickColor3),
            MakeupColorAsync(MakeupSlot.Freckles, makeup.FrecklesColor, null, null),
            MakeupColorAsync(MakeupSlot.FaceGems, makeup.FaceGemsColor1, makeup.FaceGemsColor2, makeup.FaceGemsColor3),
            MakeupColorAsync(MakeupSlot.Eyeshadow, makeup.EyeshadowColor1, makeup.EyeshadowColor2, makeup.EyeshadowColor3),
            MakeupColorAsync(MakeupSlot.Blush, makeup.BlushColor1, makeup.BlushColor2, makeup.BlushColor3)) : null;
        if (disposed)
        {
            foreach (var (color, _) in colors ?? []) color.Dispose();
            return;
        }
        await Task.WhenAll(
            tattooController.LoadAndSetEquippedAssetsAsync(skin.Tattoos?.OfType<TattooDefinition>().Select(tattoo => (tattoo.Name, tattoo.BodyPartId))),
            makeupController.LoadAndSetEquippedAssetsAsync(skin.Makeup is { } worn ?
            [
                (worn.Stickers, MakeupSlot.Stickers), (worn.Lipstick, MakeupSlot.Lipstick), (worn.Freckles, MakeupSlot.Freckles),
                (worn.FaceGems, MakeupSlot.FaceGems), (worn.Eyeshadow, MakeupSlot.Eyeshadow), (worn.Blush, MakeupSlot.Blush),
            ] : null),
            makeupColorController.SetEquippedAssetsAsync(colors));
    }

    private MakeupDefinition GetMakeup()
    {
        var makeup = new MakeupDefinition
        {
            Stickers = TextureIn(MakeupSlot.Stickers), Lipstick = TextureIn(MakeupSlot.Lipstick), Freckles = TextureIn(MakeupSlot.Freckles),
            FaceGems = TextureIn(MakeupSlot.FaceGems), Eyeshadow = TextureIn(MakeupSlot.Eyeshadow), Blush = TextureIn(MakeupSlot.Blush),
        };
        (makeup.LipstickColor1, makeup.LipstickColor2, makeup.LipstickColor3) = ColorsIn(MakeupSlot.Lipstick);
        (makeup.FrecklesColor, _, _) = ColorsIn(MakeupSlot.Freckles);
        (makeup.FaceGemsColor1, makeup.FaceGemsColor2, makeup.FaceGemsColor3) = ColorsIn(MakeupSlot.FaceGems);
        (makeup.EyeshadowColor1, makeup.EyeshadowColor2, makeup.EyeshadowColor3) = ColorsIn(MakeupSlot.Eyeshadow);
        (makeup.BlushColor1, makeup.BlushColor2, makeup.BlushColor3) = ColorsIn(MakeupSlot.Blush);
        return makeup;

        string? TextureIn(string slot) => makeupController.TryGetEquippedAssetId(slot, out var id) ? id : null;

        (string?, string?, string?) ColorsIn(string slot)
        {
            if (!makeupColorController.TryGetEquippedAsset(slot, out _, out var reference)) return default;
            using (reference) return (reference.Item!.Color1.ToHex(), reference.Item.Color2.ToHex(), reference.Item.Color3.ToHex());
        }
    }

    /// <summary>An empty first colour asks for the slot's default.</summary>
    private async Task<(Ref<MakeupColorAsset>, string?)> MakeupColorAsync(string slot, string? color1, string? color2, string? color3)
    {
        if (color1 == "")
        {
            var usual = UnifiedDefaults.DefaultMakeupColors.FirstOrDefault(color => color.SlotId == slot).AssetId;
            var loaded = await makeupColorLoader.LoadAsync(usual, AssetLod.Mid);
            if (loaded.IsAlive) return (loaded, slot);
        }
        return (CreateRef.FromAny(new MakeupColorAsset(Parse(color1), Parse(color2), Parse(color3))), slot);

        static Color Parse(string? text) => Color.TryParse(text, out var color) ? color : default;
    }

    private static void LogError(string message) => CrashReporter.LogError($"[{nameof(UnifiedMoxariController)}] {message}");
}
