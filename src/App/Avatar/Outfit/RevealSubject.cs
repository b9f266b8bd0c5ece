using System.Numerics;

namespace Moxaris.Components.Avatars;

/// <summary>What lies over the thing that people look at steps aside for that time.</summary>
public sealed class RevealSubject(OutfitSlotsData slotsData) : IAssetsValidationRule<OutfitAsset>
{
    /// <summary>All that belongs to a face, and what of it dark glasses and caps hide, too.</summary>
    public const string Face = "face", Eyes = "eyes";

    /// <summary>
    /// Cloth as near to the middle of a tattoo covers it. Seen from the front, so does glass to that of an eye, and a cap to that of a brow.
    /// </summary>
    private const float TattooReach = 0.06f, EyeReach = 0.015f;

    /// <summary>So much of a garment that somebody designs may be hidden, in metres.</summary>
    private const float Rim = 0.02f;

    private static readonly Vector2 eye = new(0.037f, 1.6185f), brow = new(0.044f, 1.655f);

    /// <summary>From the inside out. Nothing else hides a garment.</summary>
    private static readonly string[] order =
    [
        UnifiedOutfitSlot.Socks, UnifiedOutfitSlot.Shoes, UnifiedOutfitSlot.Legs, UnifiedOutfitSlot.Dress,
        UnifiedOutfitSlot.UnderwearTop, UnifiedOutfitSlot.Shirt, UnifiedOutfitSlot.Hoodie, UnifiedOutfitSlot.Jacket, UnifiedOutfitSlot.Bag,
        UnifiedOutfitSlot.Hat,
    ];

    /// <summary>
    /// A place of <see cref="UnifiedTattooSlot"/>, <see cref="Face"/> or <see cref="Eyes"/>, or something to wear, by its subcategory or its id.
    /// Null when nobody looks at anything of its own. A garment that is being designed comes first.
    /// </summary>
    public string? Subject { get; set; }

    public void Apply(HashSet<OutfitAsset> outfit) => outfit.ExceptWith([.. outfit.Where(asset => Covers(asset, outfit))]);

    public bool Covers(OutfitAsset asset, HashSet<OutfitAsset> outfit)
    {
        if (outfit.FirstOrDefault(piece => piece.IsBeingDesigned) is { } design) return LiesOver(asset, design);
        if (Subject == null) return false;
        if (UnifiedTattooSlot.Middles.TryGetValue(Subject, out var tattoo))
            return Vertices(asset).Any(vertex => Vector3.Distance(vertex, tattoo) < TattooReach);
        var slot = asset.Metadata.Slot;
        return Subject switch
        {
            UnifiedOutfitSubcategory.Hair => slot is UnifiedOutfitSlot.Mask or UnifiedOutfitSlot.Hat,
            Face or UnifiedOutfitSubcategory.FacialHair => slot == UnifiedOutfitSlot.Mask,
            Eyes or UnifiedOutfitSubcategory.Eyelashes => slot == UnifiedOutfitSlot.Mask
                || (slot == UnifiedOutfitSlot.Glasses && IsBefore(eye, asset)) || (slot == UnifiedOutfitSlot.Hat && IsBefore(brow, asset)),
            _ => outfit.FirstOrDefault(piece => piece.Metadata.Subcategory == Subject || piece.Id == Subject) is { } piece && LiesOver(asset, piece),
        };
    }

    private bool LiesOver(OutfitAsset asset, OutfitAsset piece)
    {
        var (slot, below) = (asset.Metadata.Slot ?? "", piece.Metadata.Slot ?? "");
        if (UnifiedOutfitSlot.WornBelow.Contains(below) && slotsData.TryGetSlot(slot, out var over) && over.SuppressedSlots.Contains(below)) return true;
        if (below == UnifiedOutfitSlot.Earrings && asset.Metadata.CollisionData.HatHairMode == OutfitHatHairMode.Fallback) return true;
        if (slotsData.TryGetCollisionGroupBySlotName(below, out var group) && group.Slots.Contains(slot))
            return asset.Metadata.CollisionData.Layer > piece.Metadata.CollisionData.Layer;
        // Whoever only chooses sees enough of shoes below trousers, and of these below a shirt.
        return (piece.IsBeingDesigned || below == UnifiedOutfitSlot.Socks)
            && order.Contains(below) && Array.IndexOf(order, slot) > Array.IndexOf(order, below) && Heights(asset).Min() < Heights(piece).Max() - Rim;
    }

    private static bool IsBefore(Vector2 place, OutfitAsset asset) =>
        Vertices(asset).Any(vertex => vertex.Z > 0 && Vector2.Distance(new(vertex.X, vertex.Y), place) < EyeReach);

    private static IEnumerable<float> Heights(OutfitAsset asset) => Vertices(asset).Select(vertex => vertex.Y).DefaultIfEmpty();

    private static IEnumerable<Vector3> Vertices(OutfitAsset asset) => asset.Slots.SelectMany(slot => slot.MeshData?.Vertices ?? []);
}
