namespace Moxaris.Components.Avatars;

/// <summary>Hides what the body of a doll has no place for.</summary>
public sealed class EnsureValidWearabitsForBodyVariation(IBodyVariationController bodyVariationController) : IAssetsValidationRule<OutfitAsset>
{
    /// <summary>The body that was seen last.</summary>
    public string? LastAppliedBodyVariation { get; private set; }

    public void Apply(HashSet<OutfitAsset> outfit)
    {
        LastAppliedBodyVariation = bodyVariationController.CurrentVariation;
        if (LastAppliedBodyVariation != null && DollsOutfitSlotsData.SlotsByBodyVariation.TryGetValue(LastAppliedBodyVariation, out var slots))
            outfit.RemoveWhere(asset => !slots.Contains(asset.Metadata.Slot ?? ""));
    }
}
