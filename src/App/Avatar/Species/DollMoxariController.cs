/*
 * Puts a doll together from a size and a set of parts, kept by two controllers that share one
 * avatar. After construction InitializeAsync has to run, as it adds the rules that the outfit is
 * checked with. SetDefinitionAsync then changes size and parts, and RebuildMoxariAsync brings the
 * parts in line with the size before the avatar is rebuilt. Doll and avatar end together,
 * whichever is disposed first.
 */
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>A soft toy: a body of one of two sizes, with a part of some animal in each of its places.</summary>
public sealed class DollMoxariController : ISpeciesMoxariController
{
    public static readonly IReadOnlyList<(string AssetId, string SlotId)> DefaultWearabits =
        [.. DollsOutfitSlot.All.Select(slot => ($"defaultBear_{slot}_BodyWardrobeRecipe_Container", slot))];

    private readonly BodyVariationController bodyVariationController;
    private readonly OutfitController outfitController;
    /// <summary>
    /// Kept in a field because RebuildMoxariAsync asks it which size the parts were last fitted to.
    /// </summary>
    private readonly EnsureValidWearabitsForBodyVariation ensureValidWearabitsRule;
    private readonly AddDefaultAssetsOnEmptySlots addDefaultsRule;
    private bool disposed;

    /// <inheritdoc cref="UnifiedMoxariController(IEditableMoxari, AvatarsContext?)"/>
    public DollMoxariController(IEditableMoxari moxari, AvatarsContext? context)
    {
        IOutfitAssetMetadataService? metadataService = null;
        // A null context ends here as well. The avatar is disposed before the throw, since the
        // caller has already handed it over.
        if (moxari.Species != MoxariSpecies.Dolls || context?.OutfitMetadataServicesBySpecies.TryGetValue(MoxariSpecies.Dolls, out metadataService) != true)
        {
            moxari.Dispose();
            throw new ArgumentException($"There is no way to put together a doll of the species {moxari.Species}.", nameof(moxari));
        }
        Moxari = moxari;
        Moxari.Disposed += Dispose;
        bodyVariationController = new(moxari, context.RefittingService, DollsBodyVariation.All, null);
        outfitController = new(moxari, context.OutfitAssetLoader, metadataService!);
        ensureValidWearabitsRule = new(bodyVariationController);
        addDefaultsRule = new(context.OutfitAssetLoader, metadataService!);
        bodyVariationController.Updated += OnAnyControllerUpdated;
        outfitController.Updated += OnAnyControllerUpdated;
    }

    public event Action? Updated;

    public IEditableMoxari Moxari { get; }

    /// <summary>Null once the doll is gone, as is its outfit.</summary>
    public IBodyVariationController? BodyVariation => Moxari.IsDisposed ? null : bodyVariationController;

    public IAssetsController<OutfitAsset>? Outfit => Moxari.IsDisposed ? null : outfitController;

    /// <summary>Makes it the bear that all dolls begin as.</summary>
    public async Task InitializeAsync()
    {
        await bodyVariationController.InitializeAsync();
        await bodyVariationController.SetBodyVariationAsync(DollsBodyVariation.Medi);
        await addDefaultsRule.SetDefaultAssetsAsync(DefaultWearabits.Select(part => ((string?)part.AssetId, (string?)part.SlotId)));
        // The doll may have been disposed during the waits above, and its outfit controller with
        // it.
        if (disposed) return;
        outfitController.EquippingAdjustmentRules.Add(new RemoveIncompatibleAssets(DollsOutfitSlotsData.Instance));
        // The same rule object that got the default parts above, so it has them when the outfit is
        // validated.
        outfitController.ValidationRules.AddRange([new EnsureAllAssetsAreCompatible(DollsOutfitSlotsData.Instance), addDefaultsRule]);
        outfitController.ResolutionRules.AddRange([ensureValidWearabitsRule, new RemoveSuppressedSlots(DollsOutfitSlotsData.Instance)]);
        await outfitController.ValidateAndResolveAssetsAsync();
    }

    public async Task RebuildMoxariAsync()
    {
        // The size can change after the parts were last resolved, for instance in
        // SetDefinitionAsync, where both are set at the same time. The rules run again only when
        // the two sizes differ.
        if (!disposed && ensureValidWearabitsRule.LastAppliedBodyVariation != bodyVariationController.CurrentVariation)
            await outfitController.ValidateAndResolveAssetsAsync();
        await Moxari.RebuildAsync();
    }

    /// <summary>
    /// Throws when the species or the size is null, because DollDefinition requires every value.
    /// </summary>
    public string GetDefinition() => JsonConvert.SerializeObject(new DollDefinition
    {
        Species = Moxari.Species!,
        BodyVariation = bodyVariationController.CurrentVariation!,
        Wearabits = [.. outfitController.EquippedAssetIds],
    });

    public async Task SetDefinitionAsync(string? definition)
    {
        // A text that can't be read, or one for another species, leaves the doll as it is.
        if (Read(definition) is not { } wanted || wanted.Species != Moxari.Species) return;
        // Neither waits for the other, and the avatar isn't rebuilt here. Call RebuildMoxariAsync
        // afterwards, as AvatarsFactory does.
        await Task.WhenAll(bodyVariationController.SetBodyVariationAsync(wanted.BodyVariation),
            outfitController.LoadAndSetEquippedAssetsAsync(wanted.Wearabits));
    }

    public void Dispose()
    {
        if (disposed) return;
        // Set before the rest: disposing the avatar can raise Disposed, which leads back into this
        // method.
        disposed = true;
        Updated = null;
        bodyVariationController.Dispose();
        outfitController.Dispose();
        addDefaultsRule.Dispose();
        Moxari.Dispose();
    }

    private static DollDefinition? Read(string? text)
    {
        try
        {
            // The JSON text null gives no object and no exception, hence the separate log line. A
            // document that lacks a value, such as Wearabits, throws and is logged below.
            if (JsonConvert.DeserializeObject<DollDefinition>(text ?? "") is { } definition) return definition;
            CrashReporter.LogError("[DollMoxariController] could not deserialize doll definition. The result is null");
        }
        catch (JsonException exception)
        {
            CrashReporter.LogError($"[{nameof(DollMoxariController)}] could not deserialize doll definition:\n{exception}");
        }
        return null;
    }

    private void OnAnyControllerUpdated() => Updated?.Invoke();
}
