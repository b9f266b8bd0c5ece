using Moxaris.MakeupPresets;
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

// The avatar as the document that is stored, and back.
public sealed partial class UnifiedMoxariController
{
    private const string Transaction = "load_avatar";

    /// <summary>Colours that an avatar should have and that couldn't be loaded, and what it shows in their place.</summary>
    private readonly Dictionary<string, (string Wanted, string? Shown)> missingColors = [];
    private int definitions, skinRequests;

    /// <summary>Clothes and colours that the avatar should have and that couldn't be loaded. Its definition names them all the same.</summary>
    public IReadOnlyList<string> MissingIds => [.. outfitController.MissingAssetIds, .. MissingColors.Select(color => color.Wanted)];

    private IEnumerable<(string Slot, string Wanted)> MissingColors =>
        missingColors.Where(color => color.Value.Shown == ShownColor(color.Key)).Select(color => (color.Key, color.Value.Wanted));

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
            SkinMaterial = ColorIn(UnifiedMaterialSlot.Skin),
            // What is put on later counts more.
            Outfits = [[.. outfitController.MissingAssetIds, .. outfitController.EquippedAssetIds]],
            HairMaterial = ColorIn(UnifiedMaterialSlot.Hair),
            FacialhairMaterial = ColorIn(UnifiedMaterialSlot.FacialHair),
            EyeMaterial = ColorIn(UnifiedMaterialSlot.Eyes),
            EyebrowMaterial = ColorIn(UnifiedMaterialSlot.Eyebrows),
        };
        definition.SetAvatarFeature(new DecoratedSkinDefinition { Tattoos = [.. UnifiedTattooSlot.All.Select(TattooIn)], Makeup = GetMakeup() });
        return JsonConvert.SerializeObject(definition);

        string? ColorIn(string slot) => missingColors.TryGetValue(slot, out var missing) && missing.Shown == ShownColor(slot) ? missing.Wanted : ShownColor(slot);

        TattooDefinition? TattooIn(string slot) => tattooController.TryGetEquippedAssetId(slot, out var id) ? new() { Name = id, BodyPartId = slot } : null;
    }

    /// <summary>Tries once more for what is missing, and wears designs as they are now. Whatever is chosen meanwhile stays.</summary>
    public async Task RefreshAsync()
    {
        var loads = MissingColors.Select(color => color.Slot == UnifiedMaterialSlot.Skin
            ? skinColorController.LoadAndSetSkinColorAsync(color.Wanted) : materialController.LoadAndEquipAssetAsync(color.Wanted, color.Slot)).ToList();
        loads.Add(outfitController.MissingAssetIds.Count == 0 ? outfitController.LoadNewestAsync()
            : outfitController.LoadAndSetEquippedAssetsAsync([.. outfitController.MissingAssetIds, .. outfitController.EquippedAssetIds]));
        await Task.WhenAll(loads);
        await RebuildMoxariAsync();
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
        var own = ++definitions;
        var (variation, weights) = (definition.BinaryGenderStringFromDna(), definition.MxSkelValuesFromDna(mxSkelModData));
        await Task.WhenAll(((Func<Task>[])
        [
            () => instrumentation.WrapAsyncTaskWithSpan(() => bodyVariationController.SetBodyVariationAsync(variation), Transaction, "bodyVariationController.SetBodyVariationAsync", "bodyVariation: " + variation),
            () => blendShapeController.LoadAndSetEquippedAssetsAsync(definition.FaceVarBlendShapesFromDna()),
            () => materialController.LoadAndSetEquippedAssetsAsync(
            [
                (definition.HairMaterial, UnifiedMaterialSlot.Hair), (definition.FacialhairMaterial, UnifiedMaterialSlot.FacialHair),
                (definition.EyeMaterial, UnifiedMaterialSlot.Eyes), (definition.EyebrowMaterial, UnifiedMaterialSlot.Eyebrows),
            ]),
            () => instrumentation.WrapAsyncTaskWithSpan(() => skinColorController.LoadAndSetSkinColorAsync(definition.SkinMaterial), Transaction, "skinColorController.LoadAndSetSkinColorAsync", definition.SkinMaterial),
            () => SetDecoratedSkinAsync(definition),
            () => instrumentation.WrapAsyncTaskWithSpan(() => bodyVariationController.SetMxSkelWeights(weights), Transaction, "bodyVariationController.SetMxSkelWeights", weights),
            () => outfitController.LoadAndSetEquippedAssetsAsync(definition.FirstOutfit()),
        ]).Select(WhenThereIsTime));
        if (disposed || own != definitions) return;
        missingColors.Clear();
        foreach (var (slot, wanted) in (ReadOnlySpan<(string, string?)>)[(UnifiedMaterialSlot.Skin, definition.SkinMaterial), (UnifiedMaterialSlot.Hair, definition.HairMaterial),
            (UnifiedMaterialSlot.FacialHair, definition.FacialhairMaterial), (UnifiedMaterialSlot.Eyes, definition.EyeMaterial), (UnifiedMaterialSlot.Eyebrows, definition.EyebrowMaterial)])
            if (!string.IsNullOrEmpty(wanted) && ShownColor(slot) is var shown && shown != wanted) missingColors[slot] = (wanted, shown);
    }

    /// <summary>Begins in the next frame, or in a later one when what began before took long.</summary>
    private async Task WhenThereIsTime(Func<Task> part)
    {
        await Task.Yield();
        if (!disposed) await part();
    }

    private string? ShownColor(string slot) =>
        slot == UnifiedMaterialSlot.Skin ? skinColorController.CurrentColor?.Id : materialController.TryGetEquippedAssetId(slot, out var id) ? id : null;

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
        var request = ++skinRequests;
        if (!definition.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin))
        {
            // Without any colours the first lipstick would be white.
            await Task.WhenAll(tattooController.ClearAllSlotsAsync(), makeupController.ClearAllSlotsAsync(), SetDefaultMakeupColorsAsync());
            return;
        }
        // Without make-up in the document the avatar keeps what it has.
        var colors = skin!.Makeup is { } makeup ? await Task.WhenAll(MakeupKind.All.Where(kind => kind.Colors > 0).Select(kind => MakeupColorAsync(makeup, kind))) : null;
        // A later definition may have been quicker, as its colours needed no loading.
        if (disposed || request != skinRequests)
        {
            foreach (var (color, _) in colors ?? []) color.Dispose();
            return;
        }
        await Task.WhenAll(
            tattooController.LoadAndSetEquippedAssetsAsync(skin.Tattoos?.OfType<TattooDefinition>().Select(tattoo => (tattoo.Name, tattoo.BodyPartId))),
            makeupController.LoadAndSetEquippedAssetsAsync(skin.Makeup is { } worn ? MakeupKind.All.Select(kind => (worn.Get(kind.Slot), (string?)kind.Slot)) : null),
            makeupColorController.SetEquippedAssetsAsync(colors));
    }

    private MakeupDefinition GetMakeup()
    {
        var makeup = new MakeupDefinition();
        foreach (var kind in MakeupKind.All)
        {
            makeup.Set(kind.Slot, makeupController.TryGetEquippedAssetId(kind.Slot, out var id) ? id : null);
            makeupColorController.TryGetEquippedAsset(kind.Slot, out _, out var colors);
            using (colors)
                foreach (var (name, color) in kind.ColorNames.Zip([colors.Item?.Color1, colors.Item?.Color2, colors.Item?.Color3])) makeup.Set(name, color?.ToHex());
        }
        return makeup;
    }

    /// <summary>An empty first colour asks for the slot's default.</summary>
    private async Task<(Ref<MakeupColorAsset>, string?)> MakeupColorAsync(MakeupDefinition makeup, MakeupKind kind)
    {
        if (makeup.Get(kind.ColorNames[0]) == "")
        {
            var usual = UnifiedDefaults.DefaultMakeupColors.FirstOrDefault(color => color.SlotId == kind.Slot).AssetId;
            var loaded = await makeupColorLoader.LoadAsync(usual, AssetLod.Mid);
            if (loaded.IsAlive) return (loaded, kind.Slot);
        }
        return (CreateRef.FromAny(new MakeupColorAsset(Read(0), Read(1), Read(2))), kind.Slot);

        Color Read(int i)
        {
            var text = i < kind.Colors ? makeup.Get(kind.ColorNames[i]) : null;
            if (Color.TryParse(text, out var color)) return color;
            if (!string.IsNullOrEmpty(text)) CrashReporter.LogWarning($"[{nameof(UnifiedMoxariController)}] {text} can't be worn as {kind.ColorNames[i]}: it is no colour");
            return default;
        }
    }

    private static void LogError(string message) => CrashReporter.LogError($"[{nameof(UnifiedMoxariController)}] {message}");
}
