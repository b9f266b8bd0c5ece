/*
 * Changes a set of garments in place before an avatar wears it. Each rule gets the whole set
 * through Apply; some add, swap or remove pieces, and some switch blend shapes of the avatar by
 * what is in it. As they share the set, a rule sees what those run before it have done: hair that
 * was removed is no longer there to be flattened. Rules that bring garments of their own load them
 * beforehand and give them back in Dispose.
 */
namespace Moxaris.Components.Avatars;

// These rules shape what the avatar gets. What the user chose stays as it is, and comes back when its reason is gone.

/// <summary>Nobody stands there naked.</summary>
/// <param name="reveal">Has people wear less while somebody looks at what is below.</param>
/// <param name="isMale">A man may have nothing on his chest then.</param>
public sealed class EquipUnderwearIfNaked(IOutfitAssetLoader outfitAssetLoader, IOutfitAssetMetadataService outfitAssetMetadataService,
    RevealSubject reveal, Func<bool> isMale)
    : IAssetsValidationRule<OutfitAsset>, IDisposable
{
    public const string BottomUnderwearId = "underwearBottom-0001-boxers_skin0000", TopUnderwearId = "underwearTop-0002-tankTop_skin0000";

    private const string BriefsId = "underwearBottom-0002-panties_skin0001", BraId = "underwearTop-0003-bra_skin0001";

    // From this layer on open tops show what is under them.
    private const int FirstRevealingLayer = 2;

    private static readonly string[] BottomCoveringSlots = [UnifiedOutfitSlot.UnderwearBottom, UnifiedOutfitSlot.Legs, UnifiedOutfitSlot.Dress];

    private static readonly string[] TopCoveringSlots =
        [UnifiedOutfitSlot.UnderwearTop, UnifiedOutfitSlot.Shirt, UnifiedOutfitSlot.Hoodie, UnifiedOutfitSlot.Jacket, UnifiedOutfitSlot.Dress];

    private Ref<OutfitAsset> bottomUnderwear, topUnderwear, briefs, bra;
    private bool disposed;

    public async Task InitializeAsync()
    {
        var loaded = await Task.WhenAll(outfitAssetLoader.LoadAsync(outfitAssetMetadataService, BottomUnderwearId),
            outfitAssetLoader.LoadAsync(outfitAssetMetadataService, TopUnderwearId));
        (bottomUnderwear, topUnderwear) = (loaded[0], loaded[1]);
        // Dispose may have run while this waited. It isn't guarded against a second run, so that
        // it can release what has only now arrived.
        if (disposed) Dispose();
    }

    /// <summary>For who looks at tattoos, or designs.</summary>
    public async Task LoadLessAsync()
    {
        if (briefs.IsAlive && bra.IsAlive) return;
        var loaded = await Task.WhenAll(outfitAssetLoader.LoadAsync(outfitAssetMetadataService, BriefsId),
            outfitAssetLoader.LoadAsync(outfitAssetMetadataService, BraId));
        // Calls can overlap, as the fields are set only after the wait. The later one then
        // releases what the earlier one stored before it puts its own there.
        briefs.Dispose();
        bra.Dispose();
        (briefs, bra) = (loaded[0], loaded[1]);
        if (disposed) Dispose();
    }

    /// <summary>
    /// Bottom first, then top, each only where nothing counts as covering that half; a dress can
    /// count for both. When the underwear itself would hide what somebody looks at, briefs replace
    /// the boxers, a woman gets the bra, and a man no top at all. If the smaller piece isn't
    /// loaded, the usual one is worn.
    /// </summary>
    public void Apply(HashSet<OutfitAsset> outfit)
    {
        if (disposed) return;
        if (bottomUnderwear.Item is not { } bottom) CrashReporter.LogWarning("[EquipUnderwearIfNaked] Underwear bottom asset could not be loaded.");
        else if (!outfit.Any(asset => BottomCoveringSlots.Contains(asset.Metadata.Slot)))
            outfit.Add(reveal.Covers(bottom, outfit) && briefs.Item is { } less ? less : bottom);
        if (topUnderwear.Item is not { } top) CrashReporter.LogWarning("[EquipUnderwearIfNaked] Underwear top asset could not be loaded.");
        else if (!outfit.Any(CoversTop))
        {
            if (!reveal.Covers(top, outfit)) outfit.Add(top);
            else if (!isMale()) outfit.Add(bra.Item ?? top);
        }
    }

    public void Dispose()
    {
        foreach (var underwear in (Ref<OutfitAsset>[])[bottomUnderwear, topUnderwear, briefs, bra]) underwear.Dispose();
        disposed = true;
    }

    /// <summary>
    /// A top counts when it is closed, or lies below layer 2. An open jacket on layer 2 doesn't, so
    /// the tank top can go under it; the same jacket on layer 1, or closed on layer 3, does.
    /// </summary>
    private static bool CoversTop(OutfitAsset asset) =>
        TopCoveringSlots.Contains(asset.Metadata.Slot) && asset.Metadata.CollisionData is var data
            && (data.Layer < FirstRevealingLayer || data.Type == OutfitCollisionType.Closed);
}

/// <summary>Hair under a hat lies flat. Below one that covers the ears, too, it gives way to short hair, and earrings aren't seen.</summary>
public sealed class ResolveHairHatConflicts(IEditableMoxari moxari, IOutfitAssetLoader outfitAssetLoader,
    IOutfitAssetMetadataService outfitAssetMetadataService)
    : IAssetsValidationRule<OutfitAsset>, IDisposable
{
    public const string FallbackHairId = "hair-0026-buzz_skin0000";

    private const string HideHairBlendShapeKey = "hair_geo_blendShape";

    /// <summary>
    /// The shapes that the last Apply set on the avatar, so that those of a former hairstyle can be
    /// taken off.
    /// </summary>
    private string[] hideHairBlendShapeNames = [];
    private Ref<OutfitAsset> fallbackHair;
    private bool disposed;

    public async Task InitializeAsync()
    {
        fallbackHair = await outfitAssetLoader.LoadAsync(outfitAssetMetadataService, FallbackHairId);
        if (disposed) fallbackHair.Dispose();
    }

    public void Apply(HashSet<OutfitAsset> outfit)
    {
        if (disposed) return;
        var (hair, hat) = (outfit.In(UnifiedOutfitSlot.Hair), outfit.In(UnifiedOutfitSlot.Hat));
        var mode = hat?.Metadata.CollisionData.HatHairMode ?? OutfitHatHairMode.None;
        if (hair != null && mode == OutfitHatHairMode.Fallback)
        {
            // The chosen hair goes even when the fallback isn't loaded; then there is none under
            // the hat. Who has no hair gets none here.
            outfit.Remove(hair);
            hair = fallbackHair.Item;
            if (hair != null) outfit.Add(hair);
        }
        // Apart from the swap above, since earrings go under such a hat even where there is no
        // hair.
        if (mode == OutfitHatHairMode.Fallback) outfit.RemoveFrom(UnifiedOutfitSlot.Earrings);
        // Needed with 0, too: hair whose hat was taken off must not stay flat.
        SetHideHairBlendShapes(hair, mode == OutfitHatHairMode.Blendshape ? 1 : 0);
    }

    public void Dispose()
    {
        if (disposed) return;
        disposed = true;
        // Without hair there are no new names, so all that were set before are removed from the
        // avatar.
        SetHideHairBlendShapes(null, 0);
        fallbackHair.Dispose();
    }

    // Whoever goes on with the same hair and hat needs no new body.
    private void SetHideHairBlendShapes(OutfitAsset? hair, float value)
    {
        string[] names = [.. (hair?.Slots ?? []).SelectMany(slot => slot.MeshData?.BlendShapes ?? []).Select(shape => shape.Name)
            .Where(name => name.Contains(HideHairBlendShapeKey, StringComparison.Ordinal))];
        foreach (var former in hideHairBlendShapeNames.Except(names)) moxari.RemoveBlendShape(former);
        foreach (var name in names) moxari.SetBlendShape(name, value, baked: true);
        hideHairBlendShapeNames = names;
    }
}

/// <summary>Hides hairstyles that were withdrawn, in all their variants.</summary>
public sealed class ResolveDeprecatedHairs : IAssetsValidationRule<OutfitAsset>
{
    private static readonly HashSet<string> withdrawnStyles =
    [
        "hair-0005-fade", "hair-0008-afro", "hair-0010-jb", "hair-0013-short", "hair-0014-longBraids", "hair-0019-pinStraight", "hair-0021-curledPony",
        "hair-0024-combOver", "hair-0029-bubblePony", "hair-0034-roundPuffPony", "hair-0036-wavyPony", "hair-0060-curlyLongFade", "hair-0072-cornrowBun",
        "hair-0073-sideSweepBraidBob", "hair-0117-tapperFade", "hair-0105-middleMushroomPart",
    ];

    public void Apply(HashSet<OutfitAsset> outfit)
    {
        // In "hair-0005-fade_skin0003" the underscore is at 14, and the 14 characters before it
        // are looked up. An id without one never matches. Nothing takes the place of the removed
        // hair.
        if (outfit.In(UnifiedOutfitSlot.Hair) is { Id: { } id } hair && id.IndexOf('_') is >= 0 and var end && withdrawnStyles.Contains(id[..end]))
            outfit.Remove(hair);
    }
}

/// <summary>Some trousers fall over the shoes.</summary>
public sealed class ResolvePantsShoesConflicts(IEditableMoxari moxari) : IAssetsValidationRule<OutfitAsset>
{
    public const string PantsBlendShapeName = "pants_geo_blendShape.pants_geo_over", HighShoesBlendShapeName = "refitting.over.shoes1";

    /// <summary>
    /// Both shapes are set each time, to 0 as well, or trousers would stay over shoes that were
    /// taken off. Only pants whose collision mode is Blend count, and only with shoes. Shoes on
    /// layer 0 then give 1 and 0, those on layer 1 give 1 and 1.
    /// </summary>
    public void Apply(HashSet<OutfitAsset> outfit)
    {
        var shoes = outfit.In(UnifiedOutfitSlot.Shoes);
        var isOver = shoes != null
            && outfit.Any(asset => asset.Metadata is { Subcategory: UnifiedOutfitSubcategory.Pants, CollisionData.Mode: OutfitCollisionMode.Blend });
        moxari.SetBlendShape(PantsBlendShapeName, isOver ? 1 : 0, baked: true);
        moxari.SetBlendShape(HighShoesBlendShapeName, isOver && shoes!.Metadata.CollisionData.Layer > 0 ? 1 : 0, baked: true);
    }
}

/// <summary>Long hair lies on the hoods and collars of what is worn over shirts, and on backpacks. Below hoods these are out of its reach.</summary>
public sealed class LayHairOnCollars(IEditableMoxari moxari) : IAssetsValidationRule<OutfitAsset>
{
    private const string HoodBlendShapeName = "refitting.hood", CollarBlendShapeName = "refitting.collar", PackBlendShapeName = "refitting.over.bag1";

    /// <summary>
    /// A hood wins over the rest: hoodie, jacket and backpack together give 1, 0, 0, while a jacket
    /// with a bag on layer 1 gives 0, 1, 1. Without a bag the comparison is with null, and so
    /// false.
    /// </summary>
    public void Apply(HashSet<OutfitAsset> outfit)
    {
        var hasHood = outfit.In(UnifiedOutfitSlot.Hoodie) != null;
        moxari.SetBlendShape(HoodBlendShapeName, hasHood ? 1 : 0, baked: true);
        moxari.SetBlendShape(CollarBlendShapeName, !hasHood && outfit.In(UnifiedOutfitSlot.Jacket) != null ? 1 : 0, baked: true);
        moxari.SetBlendShape(PackBlendShapeName, !hasHood && outfit.In(UnifiedOutfitSlot.Bag)?.Metadata.CollisionData.Layer > 0 ? 1 : 0, baked: true);
    }
}

/// <summary>Tops lie closer to the body under open hoodies and jackets.</summary>
public sealed class DrawInBelowOuterwear(IEditableMoxari moxari) : IAssetsValidationRule<OutfitAsset>
{
    private const string BlendShapeName = "refitting.below";

    public void Apply(HashSet<OutfitAsset> outfit) =>
        moxari.SetBlendShape(BlendShapeName, (outfit.In(UnifiedOutfitSlot.Hoodie) ?? outfit.In(UnifiedOutfitSlot.Jacket)) != null ? 1 : 0, baked: true);
}

/// <summary>The straps of bags lie on the outermost top.</summary>
public sealed class LayBagsOnTops(IEditableMoxari moxari) : IAssetsValidationRule<OutfitAsset>
{
    /// <summary>
    /// The shape now on the avatar, or null; kept so that an unchanged top costs nothing.
    /// </summary>
    private string? shape;

    public void Apply(HashSet<OutfitAsset> outfit)
    {
        // The highest layer wins, and the first found among equals. MaxBy gives null for an outfit
        // without tops.
        var top = outfit.Where(asset => UnifiedOutfitSlot.IsTop(asset.Metadata.Slot) || asset.Metadata.Slot == UnifiedOutfitSlot.Dress)
            .MaxBy(asset => asset.Metadata.CollisionData.Layer);
        // A jacket on layer 3 gives "refitting.over.jacket3". Whether a bag is worn plays no part.
        var shape = top == null ? null : $"refitting.over.{top.Metadata.Slot}{top.Metadata.CollisionData.Layer}";
        if (shape == this.shape) return;
        moxari.RemoveBlendShape(this.shape);
        if (shape != null) moxari.SetBlendShape(shape, 1, baked: true);
        this.shape = shape;
    }
}
