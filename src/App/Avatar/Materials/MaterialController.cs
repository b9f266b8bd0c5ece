/*
 * Connects the choice of a material asset per slot with the MaterialSlotControllers that show it
 * on the avatar. The constructor registers the controllers with the avatar; after that the base
 * class calls back to load, equip and unequip, and each callback finds its controller by slot id.
 * Dispose takes the controllers off the avatar again and disposes them, so this class owns them
 * once they are handed in.
 */
namespace Moxaris.Components.Avatars;

/// <summary>The colours of hair, beard, eyes and brows, each a whole material in a slot of its own.</summary>
public sealed class MaterialController : AssetSlotsController<MaterialAsset>
{
    private readonly IEditableMoxari moxari;
    private readonly ISlottedAssetLoader<MaterialAsset> materialLoader;
    private readonly OrderedDictionary<string, MaterialSlotController> slotControllers = [];

    public MaterialController(IEditableMoxari moxari, ISlottedAssetLoader<MaterialAsset> materialLoader,
        params IEnumerable<MaterialSlotController> slotControllers)
    {
        (this.moxari, this.materialLoader) = (moxari, materialLoader);
        foreach (var slot in slotControllers)
        {
            if (this.slotControllers.ContainsKey(slot.SlotId))
                CrashReporter.LogError("[MaterialController] the following slot has more than one slot controller " + slot.SlotId);
            // Of two controllers for one slot the later one wins. They are added to the avatar
            // only after this loop, so the one replaced is not registered.
            this.slotControllers[slot.SlotId] = slot;
        }
        foreach (var slot in this.slotControllers.Values) this.moxari.AddMaterial(slot);
    }

    public override void Dispose()
    {
        // Comes before the slots are cleared, so that a callback during it can still find its
        // controller.
        base.Dispose();
        foreach (var slot in slotControllers.Values)
        {
            // Taken off the avatar before its disposal, which destroys the copy of the original
            // material.
            moxari.RemoveMaterial(slot);
            slot.Dispose();
        }
        slotControllers.Clear();
    }

    protected override bool IsSlotValid(string slotId) => slotControllers.ContainsKey(slotId);

    protected override Task<Ref<MaterialAsset>> LoadAssetAsync(string assetId, string slotId) => materialLoader.LoadAsync(assetId, slotId, moxari.Lod);

    // People change the colours that they mixed.
    protected override bool IsSame(MaterialAsset before, MaterialAsset now) => before.Material == now.Material;

    protected override Task OnAssetEquippedAsync(MaterialAsset asset, string slotId)
    {
        // A destroyed material is passed over, and the slot goes on showing what it had.
        if (asset.Material.IsAlive()) slotControllers.GetValueOrDefault(slotId)?.EquipMaterial(asset.Material);
        return Task.CompletedTask;
    }

    protected override Task OnAssetUnequippedAsync(MaterialAsset asset, string slotId)
    {
        // The slot falls back to its original material, if it has kept one.
        slotControllers.GetValueOrDefault(slotId)?.ClearSlot();
        return Task.CompletedTask;
    }
}
