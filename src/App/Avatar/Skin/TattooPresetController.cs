/*
 * Ties tattoo slots to named places: the first preset gets slot 0, the second slot 1, and so on,
 * and each slot is moved to its preset's place once, at construction. From then on the base class
 * works with preset ids, and the overrides here look up the slot behind an id to load, show or
 * clear a picture.
 */
namespace Moxaris.Components.Avatars;

/// <summary>Tattoos on fixed places of the body, each named by its preset.</summary>
public sealed class TattooPresetController : AssetSlotsController<Texture2DAsset>
{
    private readonly PluroSkinMoxariMaterial skinMaterial;
    private readonly IAssetLoader<Texture2DAsset> tattooLoader;
    private readonly TattooController tattooController;
    private readonly Dictionary<string, TattooSlotController> slotControllersBySlotId = [];

    public TattooPresetController(PluroSkinMoxariMaterial skinMaterial,
        IAssetLoader<Texture2DAsset> tattooLoader, IEnumerable<TattooTransformPreset> transformPresets)
    {
        (this.skinMaterial, this.tattooLoader, tattooController) = (skinMaterial, tattooLoader, new(skinMaterial, tattooLoader));
        foreach (var (index, preset) in transformPresets.Index())
        {
            // With 8 slots, a ninth preset has index 8 and ends the loop. Its id stays out of the
            // map, so IsSlotValid refuses it.
            if (index == tattooController.SlotControllers.Count)
            {
                CrashReporter.LogError("[TattooPresetController] there are more tattoo transform presets than available tattoo slots on the material");
                break;
            }
            var slot = slotControllersBySlotId[preset.Id] = tattooController.SlotControllers[index];
            (slot.PositionX, slot.PositionY, slot.Rotation, slot.Scale) = (preset.PositionX, preset.PositionY, preset.Rotation, preset.Scale);
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        tattooController.Dispose();
        // From here on the overrides find no slot for any id and do nothing.
        slotControllersBySlotId.Clear();
    }

    protected override bool IsSlotValid(string slotId) => slotControllersBySlotId.ContainsKey(slotId);

    protected override async Task<Ref<Texture2DAsset>> LoadAssetAsync(string assetId, string slotId)
    {
        var tattoo = await tattooLoader.LoadAsync(assetId, skinMaterial.Lod);
        // Without a picture there is nothing to prepare, and the reference goes back as it came.
        if (tattoo.Item is not { Texture: { } picture }) return tattoo;
        // Else the frame that shows it would wait for all of that.
        await picture.UploadAsync();
        await skinMaterial.MakeRoomForTattoosAsync();
        return tattoo;
    }

    protected override Task OnAssetEquippedAsync(Texture2DAsset asset, string slotId)
    {
        // The slot disposes the reference it is handed, so it gets one made for it here.
        slotControllersBySlotId.GetValueOrDefault(slotId)?.EquipTattoo(CreateRef.FromAny(asset));
        return Task.CompletedTask;
    }

    protected override Task OnAssetUnequippedAsync(Texture2DAsset asset, string slotId)
    {
        slotControllersBySlotId.GetValueOrDefault(slotId)?.ClearTattoo();
        return Task.CompletedTask;
    }
}
