using System.Numerics;

namespace Moxaris.Components.Avatars;

/// <summary>What lies over a tattoo steps aside while somebody looks at that.</summary>
public sealed class RevealTattoo : IAssetsValidationRule<OutfitAsset>
{
    /// <summary>Cloth as near to the middle of a tattoo covers it.</summary>
    private const float Reach = 0.06f;

    /// <summary>One of <see cref="UnifiedTattooSlot"/>; null when nobody looks at any.</summary>
    public string? Place { get; set; }

    public void Apply(HashSet<OutfitAsset> outfit) => outfit.RemoveWhere(Covers);

    public bool Covers(OutfitAsset asset)
    {
        if (Place == null) return false;
        var middle = UnifiedTattooSlot.Middles[Place];
        foreach (var slot in asset.Slots)
            foreach (var vertex in slot.MeshData?.Vertices ?? [])
                if (Vector3.DistanceSquared(vertex, middle) < Reach * Reach) return true;
        return false;
    }
}
