using Moxaris.Engine.Objects;
using Moxaris.Refs;

namespace Moxaris.Components.Avatars;

/// <summary>The colours of hair, beard, eyes and brows, each a whole material in a slot of its own.</summary>
public sealed class MaterialController : AssetSlotsController<MaterialAsset>
{
    private readonly IEditableMoxari _moxari;
    private readonly ISlottedAssetLoader<MaterialAsset> _materialLoader;
    private readonly OrderedDictionary<string, MaterialSlotController> _slotControllers = [];

    public MaterialController(IEditableMoxari moxari, ISlottedAssetLoader<MaterialAsset> materialLoader, params IEnumerable<MaterialSlotController> slotControllers)
    {
        (_moxari, _materialLoader) = (moxari, materialLoader);
        foreach (var slot in slotControllers)
        {
            if (_slotControllers.ContainsKey(slot.SlotId)) CrashReporter.LogError("[MaterialController] the following slot has more than one slot controller " + slot.SlotId);
            _slotControllers[slot.SlotId] = slot;
        }
        foreach (var slot in _slotControllers.Values) _moxari.AddMaterial(slot);
    }

    public override void Dispose()
    {
        base.Dispose();
        foreach (var slot in _slotControllers.Values)
        {
            _moxari.RemoveMaterial(slot);
            slot.Dispose();
        }
        _slotControllers.Clear();
    }

    protected override bool IsSlotValid(string slotId) => _slotControllers.ContainsKey(slotId);

    protected override Task<Ref<MaterialAsset>> LoadAssetAsync(string assetId, string slotId) => _materialLoader.LoadAsync(assetId, slotId, _moxari.Lod);

    protected override Task OnAssetEquippedAsync(MaterialAsset asset, string slotId)
    {
        if (asset.Material.IsAlive()) _slotControllers.GetValueOrDefault(slotId)?.EquipMaterial(asset.Material);
        return Task.CompletedTask;
    }

    protected override Task OnAssetUnequippedAsync(MaterialAsset asset, string slotId)
    {
        _slotControllers.GetValueOrDefault(slotId)?.ClearSlot();
        return Task.CompletedTask;
    }
}
