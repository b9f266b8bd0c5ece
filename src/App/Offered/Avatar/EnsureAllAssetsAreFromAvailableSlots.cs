/*
 * Removes from an outfit, in place, the assets whose slot is not in a set of allowed ones.
 */
namespace Moxaris.Components.Avatars;

/// <summary>With no slots given, all are available.</summary>
public sealed class EnsureAllAssetsAreFromAvailableSlots : IAssetsValidationRule<OutfitAsset>
{
    private readonly HashSet<string> availableSlots = [];

    public EnsureAllAssetsAreFromAvailableSlots(IEnumerable<string>? availableSlots) => SetAvailableSlots(availableSlots);

    /// <summary>
    /// Null keeps the slots as they were, while an empty sequence lifts the limit.
    /// </summary>
    public void SetAvailableSlots(IEnumerable<string>? availableSlots)
    {
        if (availableSlots == null) return;
        // Copied before the clearing, in case the sequence reads from this very set.
        string[] slots = [.. availableSlots];
        this.availableSlots.Clear();
        this.availableSlots.UnionWith(slots);
    }

    public void Apply(HashSet<OutfitAsset> outfit)
    {
        if (availableSlots.Count > 0) outfit.RemoveWhere(asset => !availableSlots.Contains(asset.Metadata.Slot ?? ""));
    }
}
