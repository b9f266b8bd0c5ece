/*
 * Rules that keep a set of face shapes at one for each area. All of them change the given set in
 * place and compare shapes by their slot alone. Only ForceDefaultBlendShapes has state of its own,
 * the defaults, which have to be set before it can add any.
 */
namespace Moxaris.Components.Avatars;

/// <summary>A new shape takes the place of the one its area had.</summary>
public sealed class RemovePreviousBlendShapeOnSlot : IAssetsAdjustmentRule<BlendShapeAsset>
{
    /// <summary>
    /// Only makes room: adjustedAsset isn't added here, and is itself removed if the set has it
    /// already.
    /// </summary>
    public void Apply(HashSet<BlendShapeAsset> assets, BlendShapeAsset adjustedAsset) => assets.RemoveWhere(asset => asset.Slot == adjustedAsset.Slot);
}

/// <summary>The first shape of each area stays.</summary>
public sealed class EnsureOnlyOneBlendShapePerSlot : IAssetsValidationRule<BlendShapeAsset>
{
    public void Apply(HashSet<BlendShapeAsset> assets)
    {
        var slots = HashSetPool<string>.Get();
        // Add returns false for a slot seen before, so of two shapes for the eyes and one for the
        // jaw, the second for the eyes goes.
        assets.RemoveWhere(asset => !slots.Add(asset.Slot));
        HashSetPool<string>.Release(slots);
    }
}

/// <summary>Gives areas without a shape their default one.</summary>
public sealed class ForceDefaultBlendShapes : IAssetsValidationRule<BlendShapeAsset>
{
    private readonly OrderedDictionary<string, BlendShapeAsset> defaultBlendShapes = [];

    public void SetDefaultBlendShapes(IEnumerable<BlendShapeAsset?>? blendShapes)
    {
        defaultBlendShapes.Clear();
        foreach (var blendShape in blendShapes ?? [])
        {
            // Of two defaults for one slot the later one counts.
            if (blendShape != null) defaultBlendShapes[blendShape.Slot] = blendShape;
            else CrashReporter.LogWarning("ForceDefaultBlendShapes's SetDefaultBlendShapes got a null default BlendShapeAsset. Skipping.");
        }
    }

    public void Apply(HashSet<BlendShapeAsset> assets)
    {
        // Loops over the defaults and not over the set, which may therefore grow meanwhile.
        foreach (var (slot, blendShape) in defaultBlendShapes)
            if (!assets.Any(asset => asset.Slot == slot)) assets.Add(blendShape);
    }
}
