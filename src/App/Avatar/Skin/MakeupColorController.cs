/*
 * Puts make-up colours on the live skin material and restores the skin's first colours when a slot
 * is emptied. The constructor reads those colours from the material, so it has to run before other
 * code recolours it. Equipping and unequipping both end in SetColors, which writes the colours and
 * announces the change only if the slot has a picture.
 */
namespace Moxaris.Components.Avatars;

/// <summary>
/// The colours of the make-up, up to three for each <see cref="MakeupSlot"/>. A slot without any has those that the skin
/// had when the controller was made.
/// </summary>
public sealed class MakeupColorController : AssetSlotsController<MakeupColorAsset>
{
    private readonly PluroSkinMoxariMaterial skinMaterial;
    private readonly IAssetLoader<MakeupColorAsset> makeupColorLoader;
    private readonly Dictionary<string, MakeupColorAsset> originalColorsBySlot = [];

    public MakeupColorController(PluroSkinMoxariMaterial skinMaterial, IAssetLoader<MakeupColorAsset> makeupColorLoader)
    {
        (this.skinMaterial, this.makeupColorLoader) = (skinMaterial, makeupColorLoader);
        // Without a material no original colours are kept. Unequipping then passes null to
        // SetColors, which does nothing.
        if (skinMaterial.NonBakedMaterial is not { } material) return;
        foreach (var (slotId, ids) in MakeupSlotPropertyIds.PropertyIdsBySlotId)
        {
            // A slot may have fewer than three colour properties. With one, only the first colour
            // is read and the other two are defaults, which SetColors doesn't write.
            Color ColorAt(int index) => index < ids.ColorIds.Count ? material.GetColor(ids.ColorIds[index]) : default;
            originalColorsBySlot[slotId] = new(ColorAt(0), ColorAt(1), ColorAt(2));
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        originalColorsBySlot.Clear();
    }

    protected override bool IsSlotValid(string slotId) => MakeupSlotPropertyIds.PropertyIdsBySlotId.ContainsKey(slotId);

    /// <summary>
    /// An ID that itself spells out colours is turned into an asset directly; only other IDs go to
    /// the loader.
    /// </summary>
    protected override Task<Ref<MakeupColorAsset>> LoadAssetAsync(string assetId, string slotId) =>
        MakeupColorAsset.FromColors(assetId) is { } known ? Task.FromResult(CreateRef.FromAny(known)) : makeupColorLoader.LoadAsync(assetId, skinMaterial.Lod);

    protected override Task OnAssetEquippedAsync(MakeupColorAsset asset, string slotId) => SetColors(slotId, asset);

    protected override Task OnAssetUnequippedAsync(MakeupColorAsset asset, string slotId) => SetColors(slotId, originalColorsBySlot.GetValueOrDefault(slotId));

    private Task SetColors(string slotId, MakeupColorAsset? colors)
    {
        var ids = MakeupSlotPropertyIds.PropertyIdsBySlotId[slotId];
        if (colors == null || ids.ColorIds.Count == 0 || skinMaterial.NonBakedMaterial is not { } material) return Task.CompletedTask;
        // Zip stops at the shorter list, so a slot with two colour properties takes Color1 and
        // Color2 and leaves out Color3.
        foreach (var (id, color) in ids.ColorIds.Zip([colors.Color1, colors.Color2, colors.Color3])) material.SetColor(id, color);
        // They only show on make-up that is worn.
        if (material.GetTexture(ids.TextureId) != null) skinMaterial.NotifyUpdate();
        return Task.CompletedTask;
    }
}
