/*
 * Rules that edit the set of worn wearables in place, mostly guided by the tables in
 * OutfitSlotsData. Adjustment rules get the wearable that is being put on and make room for it;
 * validation rules look at the set as a whole. RemoveSuppressingSlots and RemoveSuppressedSlots
 * read the same table from opposite ends: one removes what covers, the other what is covered.
 * AddDefaultAssetsOnEmptySlots also owns references, so it must be filled before it has an effect
 * and disposed at the end.
 */
namespace Moxaris.Components.Avatars;

/// <summary>Takes off what can't be worn together with what is put on.</summary>
public sealed class RemoveIncompatibleAssets(OutfitSlotsData? slotsData) : IAssetsAdjustmentRule<OutfitAsset>
{
    public void Apply(HashSet<OutfitAsset> outfit, OutfitAsset equippedAsset)
    {
        var slotName = equippedAsset.Metadata.Slot ?? "";
        // Clears the slot, even of equippedAsset if the set holds it already. Adding it is left to
        // the caller.
        outfit.RemoveFrom(slotName);
        // Without a table, one wearable per slot is the only rule.
        if (slotsData == null) return;
        if (slotsData.TryGetSlot(slotName, out var slot))
            foreach (var incompatible in slot.IncompatibleSlots) outfit.RemoveFrom(incompatible);
        if (!slotsData.TryGetCollisionGroupBySlotName(slotName, out var group)) return;
        var (layer, isClosed) = (equippedAsset.Metadata.CollisionData.Layer, equippedAsset.Metadata.CollisionData.Type == OutfitCollisionType.Closed);
        outfit.RemoveWhere(asset =>
        {
            if (!group.Slots.Contains(asset.Metadata.Slot ?? "")) return false;
            var other = asset.Metadata.CollisionData;
            // Put on a closed one in layer 2: others in layers 2 and 1 go, and so does a closed
            // one in layer 3, while an open one in layer 3 stays. Were it open, layer 1 would stay
            // too.
            return other.Layer == layer || other.Layer < layer && isClosed || other.Layer > layer && other.Type == OutfitCollisionType.Closed;
        });
    }
}

/// <summary>Takes off what would hide what is put on.</summary>
public sealed class RemoveSuppressingSlots(OutfitSlotsData slotsData) : IAssetsAdjustmentRule<OutfitAsset>
{
    public void Apply(HashSet<OutfitAsset> outfit, OutfitAsset adjustedAsset)
    {
        // Wearables of these slots may lie hidden under others, so nothing is taken off for them.
        if (UnifiedOutfitSlot.WornBelow.Contains(adjustedAsset.Metadata.Slot)) return;
        foreach (var slot in slotsData.Slots)
            if (slot.SuppressedSlots.Contains(adjustedAsset.Metadata.Slot ?? "")) outfit.RemoveFrom(slot.Name);
    }
}

/// <summary>
/// Leaves one wearable in each slot, the last one; of incompatible slots the one that the table names first; and of tops one in
/// each layer, down to the highest closed one.
/// </summary>
public sealed class EnsureAllAssetsAreCompatible(OutfitSlotsData? slotsData) : IAssetsValidationRule<OutfitAsset>
{
    public void Apply(HashSet<OutfitAsset> outfit)
    {
        var bySlot = new OrderedDictionary<string, OutfitAsset>();
        // A later wearable overwrites an earlier one of the same slot.
        foreach (var asset in outfit) bySlot[asset.Metadata.Slot ?? ""] = asset;
        // Slots removed here no longer apply their own lists. If A and B exclude each other and A
        // comes first in the table, B goes and A stays.
        foreach (var slot in slotsData?.Slots ?? [])
            if (bySlot.ContainsKey(slot.Name))
                foreach (var incompatible in slot.IncompatibleSlots) bySlot.Remove(incompatible);
        foreach (var group in slotsData?.CollisionGroups ?? [])
        {
            // Within a layer, the slot that the group names first keeps its wearable.
            var layers = new HashSet<int>();
            foreach (var slot in group.Slots)
                if (bySlot.TryGetValue(slot, out var asset) && !layers.Add(asset.Metadata.CollisionData.Layer)) bySlot.Remove(slot);
            var isHidden = false;
            // Goes from the top layer down. With 3 open, 2 closed and 1 open, layers 3 and 2 stay
            // and 1 is removed.
            foreach (var slot in group.Slots.Where(bySlot.ContainsKey).OrderByDescending(slot => bySlot[slot].Metadata.CollisionData.Layer).ToArray())
            {
                // Read before the removal, after which this lookup would throw.
                var isClosed = bySlot[slot].Metadata.CollisionData.Type == OutfitCollisionType.Closed;
                if (isHidden) bySlot.Remove(slot);
                // Set after the check, so that the closed wearable hides those below it but not
                // itself.
                isHidden |= isClosed;
            }
        }
        // The caller keeps its set, so the result is written back into the same instance.
        outfit.Clear();
        outfit.UnionWith(bySlot.Values);
    }
}

/// <summary>Hides what lies under other wearables.</summary>
public sealed class RemoveSuppressedSlots(OutfitSlotsData slotsData) : IAssetsValidationRule<OutfitAsset>
{
    public void Apply(HashSet<OutfitAsset> outfit)
    {
        // Looks at the set as it is by then. If A suppresses B and B suppresses C, C survives when
        // A comes before B in the table, but goes when B comes first.
        foreach (var slot in slotsData.Slots)
            if (outfit.In(slot.Name) != null)
                foreach (var suppressed in slot.SuppressedSlots) outfit.RemoveFrom(suppressed);
    }
}

/// <summary>Puts a default wearable wherever nothing is worn.</summary>
public sealed class AddDefaultAssetsOnEmptySlots(IOutfitAssetLoader outfitAssetLoader, IOutfitAssetMetadataService outfitAssetMetadataService)
    : IAssetsValidationRule<OutfitAsset>, IDisposable
{
    /// <summary>
    /// Owns one reference per slot. Apply puts the bare asset into the set, so the reference here
    /// has to stay alive while the asset is in use.
    /// </summary>
    private readonly OrderedDictionary<string, Ref<OutfitAsset>> defaultAssets = [];
    private bool disposed;

    /// <summary>Replaces all of them.</summary>
    public async Task SetDefaultAssetsAsync(IEnumerable<(string? AssetId, string? SlotId)> assets)
    {
        // The old defaults go before the new ones are loaded, so Apply adds none while the loads
        // run.
        ReleaseAll();
        // ToArray starts the loads at once instead of one after another. Pairs without an asset or
        // a slot are skipped.
        var loads = assets.Where(asset => asset.AssetId != null && asset.SlotId != null)
            .Select(async asset => (Slot: asset.SlotId!, Loaded: await outfitAssetLoader.LoadAsync(outfitAssetMetadataService, asset.AssetId!))).ToArray();
        foreach (var (slot, loaded) in await Task.WhenAll(loads)) Keep(slot, loaded);
    }

    public void Apply(HashSet<OutfitAsset> outfit)
    {
        foreach (var (slotId, reference) in defaultAssets)
            if (reference.Item is { } asset && outfit.In(slotId) == null) outfit.Add(asset);
    }

    public void Dispose()
    {
        ReleaseAll();
        disposed = true;
    }

    private void Keep(string slotId, Ref<OutfitAsset> loaded)
    {
        // A load can end after Dispose. Nobody would release its reference then, so that is done
        // here.
        if (disposed || !loaded.IsAlive)
        {
            loaded.Dispose();
            return;
        }
        // When a slot was given twice, the later live reference replaces the earlier one, which
        // must be released.
        if (defaultAssets.TryGetValue(slotId, out var known)) known.Dispose();
        defaultAssets[slotId] = loaded;
    }

    private void ReleaseAll()
    {
        foreach (var reference in defaultAssets.Values) reference.Dispose();
        defaultAssets.Clear();
    }
}

public sealed class RemoveAnyAssetsFromSubcategory(string subcategory) : IAssetsValidationRule<OutfitAsset>
{
    public string Subcategory { get; set; } = subcategory;

    /// <summary>
    /// Reads the property on each run, so a new value counts from the next one.
    /// </summary>
    public void Apply(HashSet<OutfitAsset> outfit) => outfit.RemoveWhere(asset => asset.Metadata.Subcategory == Subcategory);
}

internal static class OutfitSets
{
    /// <summary>The first wearable in the slot.</summary>
    public static OutfitAsset? In(this HashSet<OutfitAsset> outfit, string slot) => outfit.FirstOrDefault(asset => asset.Metadata.Slot == slot);

    public static void RemoveFrom(this HashSet<OutfitAsset> outfit, string slot) => outfit.RemoveWhere(asset => asset.Metadata.Slot == slot);
}
