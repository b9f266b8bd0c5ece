/*
 * Turns the avatar into the JSON text that is stored, and applies such a text to it. GetDefinition
 * asks the feature controllers for what is wanted, loaded or not, and adds the entries that an
 * earlier SetDefinitionAsync set aside as unknown. SetDefinitionAsync reads and checks the text,
 * notes what it expects, and only then starts the loads, spread over time. It doesn't rebuild the
 * avatar, so the caller awaits RebuildMoxariAsync afterwards; RefreshAsync does that itself. The
 * skin has a request counter, so that of two definitions that overlap the later one sets the
 * make-up colours.
 */
using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.MakeupPresets;
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

// The avatar as the document that is stored, and back.
public sealed partial class UnifiedMoxariController
{
    private const string Transaction = "load_avatar";

    /// <summary>What a newer app stored of the avatar and this one doesn't know. It stays in the definition.</summary>
    private Dictionary<string, float> unknownDna = [];
    /// <summary>
    /// Holds every feature but the decorated skin, which GetDefinition composes anew. Like
    /// unknownDna it is replaced as a whole once a definition is accepted, so nothing of the
    /// previous avatar leaks into the next; a refused text leaves both as they were.
    /// </summary>
    private Dictionary<string, string> unknownFeatures = [];
    /// <summary>
    /// Raised by each call of SetDecoratedSkinAsync. SetMakeupColorsAsync compares it with the
    /// number it was given, to learn whether it has been overtaken while loading.
    /// </summary>
    private int skinRequests;

    /// <summary>What the avatar should have and hasn't come, as it couldn't be loaded. Its definition names it all the same.</summary>
    public IReadOnlyList<string> MissingIds =>
    [
        .. outfitController.MissingAssetIds, .. blendShapeController.MissingAssetIds, .. skinColorController.MissingColorId is { } skin ? [skin] : (string[])[],
        .. materialController.MissingAssetIds.Values, .. makeupController.MissingAssetIds.Values, .. tattooController.MissingAssetIds.Values,
    ];

    /// <summary>The last definition could not be read, so the avatar is still the one before.</summary>
    public bool IsDamaged { get; private set; }

    /// <summary>
    /// Needs a body variation to be set, as InitializeAsync does: its name becomes a key, and a
    /// null key throws.
    /// </summary>
    public string GetDefinition()
    {
        // The body is stored as one more DNA entry, its name with the weight 1, beside the face
        // shapes and skeleton weights.
        var dna = new Dictionary<string, float> { [bodyVariationController.CurrentVariation!] = 1 };
        foreach (var id in blendShapeController.EquippedAssetIds)
        {
            // An equipped id without an asset to get adds nothing here. The reference is held only
            // while its values are copied.
            if (!blendShapeController.TryGetEquippedAsset(id, out var shape)) continue;
            using (shape)
                foreach (var (name, value) in shape.Item!.Dna ?? []) dna[name] = value;
        }
        // Of two shapes for one area, the first counts.
        foreach (var id in blendShapeController.MissingAssetIds) dna.TryAdd(id, 1);
        // Written last and through the indexer, so these win over a shape's value of the same
        // name, and an unknown entry wins over a skeleton weight.
        foreach (var (name, weight) in bodyVariationController.GetMxSkelValues().Concat(unknownDna)) dna[name] = weight;
        var definition = new AvatarDefinition
        {
            Species = Moxari.Species!,
            DNA = dna,
            SkinMaterial = skinColorController.WantedColorId,
            Outfits = outfitController.LatestAssetIds is { Length: > 0 } latest
                ? [[.. outfitController.WantedAssetIds], latest] : [[.. outfitController.WantedAssetIds]],
            HairMaterial = materialController.GetWantedAssetId(UnifiedMaterialSlot.Hair),
            FacialhairMaterial = materialController.GetWantedAssetId(UnifiedMaterialSlot.FacialHair),
            EyeMaterial = materialController.GetWantedAssetId(UnifiedMaterialSlot.Eyes),
            EyebrowMaterial = materialController.GetWantedAssetId(UnifiedMaterialSlot.Eyebrows),
            AvatarFeatures = new(unknownFeatures),
        };
        // Set after the unknown features were copied into a new collection, so the field itself
        // never gets a skin. Tattoos has one entry for each slot, null where none is wanted; the
        // reading side has to pass over those nulls.
        definition.SetAvatarFeature(new DecoratedSkinDefinition { Tattoos = [.. UnifiedTattooSlot.All.Select(TattooIn)], Makeup = GetMakeup() });
        return JsonConvert.SerializeObject(definition);

        TattooDefinition? TattooIn(string slot) => tattooController.GetWantedAssetId(slot) is { } id ? new() { Name = id, BodyPartId = slot } : null;
    }

    /// <summary>Tries once more for what is missing, and wears designs as they are now. Whatever is chosen meanwhile stays.</summary>
    public async Task RefreshAsync()
    {
        // Awaited before the loads below begin, so that they can find what these catalogs bring.
        if (AddressablesCatalogService.Instance is { } catalogs) await catalogs.LoadMissingAsync();
        // These run side by side. If one fails, the await throws once all have ended, and the
        // rebuild is skipped.
        await Task.WhenAll(
            skinColorController.LoadAndSetSkinColorAsync(skinColorController.MissingColorId), materialController.LoadMissingAssetsAsync(),
            makeupController.LoadMissingAssetsAsync(), tattooController.LoadMissingAssetsAsync(), blendShapeController.LoadMissingAssetsAsync(),
            outfitController.LoadMissingAssetsAsync(), outfitController.LoadNewestAsync());
        await RebuildMoxariAsync();
    }

    /// <summary>
    /// All up to the await at the end runs before the caller gets its task back. A GetDefinition
    /// right after the call therefore already names the expected skin colour, materials, make-up
    /// designs and tattoos.
    /// </summary>
    public async Task SetDefinitionAsync(string? text)
    {
        if (disposed) return;
        // Assumed damaged until the text has been read and the species matches, so both early
        // returns below leave it true. A disposed controller returned before and keeps its old
        // value.
        IsDamaged = true;
        if (Read(text) is not { } definition) return;
        if (definition.Species != Moxari.Species)
        {
            LogError("cannot set the given avatar definition because it is not for the unified species. Given definition:\n" + text);
            return;
        }
        IsDamaged = false;
        var instrumentation = CustomInstrumentationManager.Instance;
        instrumentation.SetExtraData(Transaction, "Definition", text!);
        var materials = definition.Materials();
        definition.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin);
        Expect(definition.SkinMaterial, materials, skin);
        // The DNA mixes three things in one dictionary: the body, skeleton weights and face
        // shapes. Each is picked out here, and what none of them claims is unknown.
        var (variation, weights, faces) = (definition.BinaryGenderStringFromDna(),
            definition.MxSkelValuesFromDna(mxSkelModData), definition.FaceVarBlendShapesFromDna());
        // An entry such as "x" with 0.4 that is no body, weight or face shape lands here, and
        // GetDefinition writes "x" with 0.4 again.
        unknownDna = (definition.DNA ?? [])
            .Where(entry => !UnifiedBodyVariation.All.Contains(entry.Key) && !weights.ContainsKey(entry.Key) && !faces.Contains(entry.Key)).ToDictionary();
        unknownFeatures = definition.AvatarFeatures.Where(feature => feature.Key != AvatarFeatureType.DecoratedSkin).ToDictionary();
        // Set at once, without waiting for the face shapes. When those report a change, the
        // handler in the constructor sets the same parameter from the wanted shapes.
        Moxari.Animator?.SetFloat(Manners.Parameter, definition.MannerFromDna());
        // Functions, not tasks: as tasks they would all begin right here, before WhenThereIsTime
        // could hold them back. The second entry of Outfits is what GetDefinition stored as the
        // latest ids, and an empty list stands in when there is none.
        await Task.WhenAll(((Func<Task>[])
        [
            () => instrumentation.WrapAsyncTaskWithSpan(() => bodyVariationController.SetBodyVariationAsync(variation),
                Transaction, "bodyVariationController.SetBodyVariationAsync", "bodyVariation: " + variation),
            () => blendShapeController.LoadAndSetEquippedAssetsAsync(faces),
            () => materialController.LoadAndSetEquippedAssetsAsync(materials),
            () => instrumentation.WrapAsyncTaskWithSpan(() => skinColorController.LoadAndSetSkinColorAsync(definition.SkinMaterial),
                Transaction, "skinColorController.LoadAndSetSkinColorAsync", definition.SkinMaterial),
            () => SetDecoratedSkinAsync(skin),
            () => instrumentation.WrapAsyncTaskWithSpan(() => bodyVariationController.SetMxSkelWeights(weights),
                Transaction, "bodyVariationController.SetMxSkelWeights", weights),
            () => outfitController.LoadAndSetEquippedAssetsAsync(definition.FirstOutfit(), definition.Outfits?.ElementAtOrDefault(1) ?? []),
        ]).Select(WhenThereIsTime));
    }

    /// <summary>Begins in the next frame, or in a later one when what began before took long.</summary>
    private async Task WhenThereIsTime(Func<Task> part)
    {
        await Task.Yield();
        // The avatar may have been disposed during the yield. This is checked only before a part
        // begins, not while it runs.
        if (!disposed) await part();
    }

    /// <summary>Saved before all of it has come, the avatar keeps it.</summary>
    private void Expect(string? skinColor, (string? Id, string? Slot)[] materials, DecoratedSkinDefinition? skin)
    {
        skinColorController.Expect(skinColor);
        materialController.Expect(materials);
        // The parentheses end the null-conditional chain, so Designs is called even without a skin
        // or make-up, and gets null then.
        makeupController.Expect((skin?.Makeup).Designs());
        // Every slot is listed, with a null name where the document has no tattoo. Of several for
        // one slot the last counts: "a" and then "b" gives "b".
        tattooController.Expect(UnifiedTattooSlot.All.Select(slot =>
            (skin?.Tattoos?.LastOrDefault(tattoo => tattoo?.BodyPartId == slot)?.Name, (string?)slot)));
    }

    /// <summary>
    /// Dispose clears Updated, so a controller that reports later reaches nobody.
    /// </summary>
    private void OnAnyControllerUpdated() => Updated?.Invoke();

    /// <summary>
    /// Whenever it returns null, the reason has been logged, so the caller just leaves. Exceptions
    /// other than those of the JSON library pass through.
    /// </summary>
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

    private Task SetDecoratedSkinAsync(DecoratedSkinDefinition? skin)
    {
        // Counted before the branch, so that a definition without a skin also overtakes colours
        // still loading for an earlier one.
        var request = ++skinRequests;
        // Without any colours the first lipstick would be white.
        if (skin == null)
            return Task.WhenAll(tattooController.ClearAllSlotsAsync(), makeupController.ClearAllSlotsAsync(), SetDefaultMakeupColorsAsync());
        // Without make-up in the document the avatar keeps what it has.
        return Task.WhenAll(
            tattooController.LoadAndSetEquippedAssetsAsync(skin.Tattoos?.OfType<TattooDefinition>().Select(tattoo => (tattoo.Name, tattoo.BodyPartId))),
            makeupController.LoadAndSetEquippedAssetsAsync(skin.Makeup?.Designs()),
            skin.Makeup == null ? Task.CompletedTask : SetMakeupColorsAsync(skin.Makeup, request));
    }

    private async Task SetMakeupColorsAsync(MakeupDefinition makeup, int request)
    {
        // Kinds without colours are left out, as MakeupColorAsync reads the first colour name. The
        // references belong to this method until they are handed to the controller or disposed; a
        // default that didn't load isn't alive and is filtered out.
        var colors = await Task.WhenAll(MakeupKind.All.Where(kind => kind.Colors > 0).Select(kind => MakeupColorAsync(makeup, kind)));
        // A later definition may have been quicker, as its colours needed no loading.
        if (!disposed && request == skinRequests) await makeupColorController.SetEquippedAssetsAsync(colors.Where(color => color.Colors.IsAlive));
        else
            foreach (var (color, _) in colors) color.Dispose();
    }

    private MakeupDefinition GetMakeup()
    {
        var makeup = new MakeupDefinition();
        foreach (var kind in MakeupKind.All)
        {
            makeup.Set(kind.Slot, makeupController.GetWantedAssetId(kind.Slot));
            makeupColorController.TryGetEquippedAsset(kind.Slot, out _, out var colors);
            // Zip ends with the shorter list, so a kind with one colour name stores Color1 only.
            // With nothing equipped all three are null, and each name gets the fallback text.
            using (colors)
                foreach (var (name, color) in kind.ColorNames.Zip([colors.Item?.Color1, colors.Item?.Color2, colors.Item?.Color3]))
                    makeup.Set(name, color?.ToHex() ?? "");
        }
        return makeup;
    }

    /// <summary>
    /// A slot whose first colour is missing, or can't be seen, has its default: new looks have none, and their first lipstick would be black.
    /// While the default can't be had, there is none, and the definition goes on asking.
    /// </summary>
    private async Task<(Ref<MakeupColorAsset> Colors, string? Slot)> MakeupColorAsync(MakeupDefinition makeup, MakeupKind kind)
    {
        // Only the first colour decides: without it the second and third are ignored too. A first
        // text that is no colour doesn't count as missing; it goes on to Read, which logs it.
        if (makeup.Get(kind.ColorNames[0]) is var first && (string.IsNullOrEmpty(first) || (Color.TryParse(first, out var chosen) && chosen.A == 0)))
        {
            var usual = UnifiedDefaults.DefaultMakeupColors.FirstOrDefault(color => color.SlotId == kind.Slot).AssetId;
            return (await makeupColorLoader.LoadAsync(usual, AssetLod.Mid), kind.Slot);
        }
        return (CreateRef.FromAny(new MakeupColorAsset(Read(0), Read(1), Read(2))), kind.Slot);

        Color Read(int i)
        {
            // The asset takes three colours whatever the kind has. With Colors at 1, Read(1) and
            // Read(2) don't touch ColorNames and give the default colour without a warning.
            var text = i < kind.Colors ? makeup.Get(kind.ColorNames[i]) : null;
            if (Color.TryParse(text, out var color)) return color;
            if (!string.IsNullOrEmpty(text))
                CrashReporter.LogWarning($"[{nameof(UnifiedMoxariController)}] {text} can't be worn as {kind.ColorNames[i]}: it is no colour");
            return default;
        }
    }

    private static void LogError(string message) => CrashReporter.LogError($"[{nameof(UnifiedMoxariController)}] {message}");
}
