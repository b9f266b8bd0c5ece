/*
 * Puts the picture of each make-up slot into the skin's live material and takes it out again. Both
 * ways go through SetTexture, which calls NotifyUpdate so that a baked skin gives way to the live
 * one.
 */
using Moxaris.MakeupPresets;

namespace Moxaris.Components.Avatars;

/// <summary>The pictures of the make-up, one for each <see cref="MakeupSlot"/>.</summary>
public sealed class MakeupController(PluroSkinMoxariMaterial skinMaterial, IAssetLoader<Texture2DAsset> makeupLoader) : AssetSlotsController<Texture2DAsset>
{
    protected override bool IsSlotValid(string slotId) => MakeupSlotPropertyIds.PropertyIdsBySlotId.ContainsKey(slotId);

    protected override Task<Ref<Texture2DAsset>> LoadAssetAsync(string assetId, string slotId) => makeupLoader.LoadAsync(assetId, skinMaterial.Lod);

    protected override Task OnAssetEquippedAsync(Texture2DAsset asset, string slotId)
    {
        if (!asset.Texture.IsAlive()) Report(asset.Id, slotId, "it has no picture");
        // An ID that starts with a kind's name and a hyphen belongs in that kind's slot. A
        // mismatch is only reported, and the picture is put on all the same.
        if (MakeupKind.All.FirstOrDefault(kind => asset.Id!.StartsWith(kind.Name + "-", StringComparison.Ordinal)) is { } made && made.Slot != slotId)
            Report(asset.Id, slotId, "it is made for " + made.Slot);
        return SetTexture(slotId, asset.Texture);
    }

    protected override Task OnAssetUnequippedAsync(Texture2DAsset asset, string slotId) => SetTexture(slotId, null);

    private Task SetTexture(string slotId, Texture? texture)
    {
        if (skinMaterial.NonBakedMaterial is { } material)
        {
            material.SetTexture(MakeupSlotPropertyIds.PropertyIdsBySlotId[slotId].TextureId, texture);
            skinMaterial.NotifyUpdate();
        }
        return Task.CompletedTask;
    }
}
