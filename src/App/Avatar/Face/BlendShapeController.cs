/*
 * Keeps the shapes of a face in step with the DNA of the avatar. The constructor gives the base
 * class three rules, which clear an area for a new shape, drop surplus shapes and fill empty areas
 * with defaults. Presets are taken apart into single shapes that are equipped like any other. The
 * two hooks at the end write or reset the DNA and keep the table of areas that
 * GetEquippedBlendShapeForSlot reads.
 */
namespace Moxaris.Components.Avatars;

/// <summary>The shapes of an avatar's face, one for each area.</summary>
public interface IBlendShapeController : IAssetsController<BlendShapeAsset>
{
    Task LoadAndEquipPresetAsync(string? assetId);

    Task EquipPresetAsync(BlendShapePresetAsset preset);

    /// <summary>The id of what the avatar has there, also when that is the default.</summary>
    string? GetEquippedBlendShapeForSlot(string slot);

    bool IsPresetEquipped(string assetId);
}

/// <summary>Areas for which nothing was chosen have the default face.</summary>
public sealed class BlendShapeController : AssetsController<BlendShapeAsset>, IBlendShapeController
{
    /// <summary>
    /// The value that DNA goes back to when its shape is taken off.
    /// </summary>
    private const float NeutralDna = 0.5f;

    private readonly IEditableMoxari moxari;
    private readonly IAssetLoader<BlendShapeAsset> blendShapeLoader;
    private readonly IAssetLoader<BlendShapePresetAsset> blendShapePresetLoader;
    private readonly ForceDefaultBlendShapes defaultBlendShapesRule = new();
    /// <summary>
    /// Filled and emptied only by the equip and unequip hooks, and only with shapes that have DNA.
    /// </summary>
    private readonly Dictionary<string, BlendShapeAsset> assetsOnSlots = [];

    public BlendShapeController(IEditableMoxari moxari, IAssetLoader<BlendShapeAsset> blendShapeLoader,
        IAssetLoader<BlendShapePresetAsset> blendShapePresetLoader, IEnumerable<BlendShapeAsset?>? defaultBlendShapes = null)
    {
        (this.moxari, this.blendShapeLoader, this.blendShapePresetLoader) = (moxari, blendShapeLoader, blendShapePresetLoader);
        // The same rule object stays registered, so later defaults reach it without registering it
        // again. Null means no defaults.
        defaultBlendShapesRule.SetDefaultBlendShapes(defaultBlendShapes);
        EquippingAdjustmentRules.Add(new RemovePreviousBlendShapeOnSlot());
        ValidationRules.Add(new EnsureOnlyOneBlendShapePerSlot());
        ResolutionRules.Add(defaultBlendShapesRule);
    }

    // Of two shapes for one area, the first counts.
    public override IEnumerable<string> WantedAssetIds => [.. EquippedAssetIds, .. MissingAssetIds];

    /// <summary>
    /// Replaces all former defaults, then has the rules run again so that empty areas get the new
    /// ones. The rule leaves an area alone that already has a shape.
    /// </summary>
    public Task SetDefaultBlendShapesAsync(IEnumerable<BlendShapeAsset?>? blendShapes)
    {
        defaultBlendShapesRule.SetDefaultBlendShapes(blendShapes);
        return ValidateAndResolveAssetsAsync();
    }

    /// <exception cref="InvalidOperationException">There is no such preset.</exception>
    public Task LoadAndEquipPresetAsync(string? assetId)
    {
        // The load is passed on as a running task, so a missing preset fails inside that task and
        // not at the call itself.
        return IsDisposedWithLog() ? Task.CompletedTask : EquipAssetsAsync(LoadAsync());

        async Task<Ref<BlendShapeAsset>[]> LoadAsync()
        {
            // Presets have only the middle level of detail, whatever that of the avatar. Single
            // shapes are loaded at the avatar's own level.
            using var preset = await blendShapePresetLoader.LoadAsync(assetId, AssetLod.Mid);
            var face = preset.Item ?? throw new InvalidOperationException("There is no face preset " + assetId);
            return [.. (face.BlendShapeAssets ?? []).Select(shape => CreateRef.FromAny(shape))];
        }
    }

    /// <summary>
    /// Equips each shape by a call of its own, all started together, and ends when the last is
    /// done. A preset without a list of shapes changes nothing.
    /// </summary>
    public Task EquipPresetAsync(BlendShapePresetAsset preset) =>
        IsDisposedWithLog() || preset.BlendShapeAssets == null ? Task.CompletedTask
        : Task.WhenAll(preset.BlendShapeAssets.Select(asset => EquipAssetAsync(CreateRef.FromAny(asset))).ToArray());

    /// <summary>
    /// Null also stands for an area whose shape has no DNA, as such shapes aren't in the table.
    /// </summary>
    public string? GetEquippedBlendShapeForSlot(string slot) => IsDisposedWithLog() ? null : assetsOnSlots.GetValueOrDefault(slot)?.Id;

    public bool IsPresetEquipped(string assetId) => !IsDisposedWithLog() && EquippedAssetIds.All(id => id.Contains(assetId, StringComparison.Ordinal));

    public override void Dispose()
    {
        base.Dispose();
        defaultBlendShapesRule.SetDefaultBlendShapes(null);
    }

    protected override Task<Ref<BlendShapeAsset>> LoadAssetAsync(string assetId) => blendShapeLoader.LoadAsync(assetId, moxari.Lod);

    protected override Task OnAssetEquippedAsync(BlendShapeAsset asset)
    {
        if (asset.Dna == null) return Task.CompletedTask;
        assetsOnSlots[asset.Slot] = asset;
        foreach (var (name, value) in asset.Dna) moxari.SetDna(name, value);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Has to run before the next shape of the same area is equipped: it empties the area whichever
    /// shape is entered there, and resets any DNA names that both shapes share.
    /// </summary>
    protected override Task OnAssetUnequippedAsync(BlendShapeAsset asset)
    {
        if (asset.Dna == null) return Task.CompletedTask;
        assetsOnSlots.Remove(asset.Slot);
        foreach (var (name, _) in asset.Dna) moxari.SetDna(name, NeutralDna);
        return Task.CompletedTask;
    }
}
