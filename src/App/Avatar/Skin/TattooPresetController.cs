using Moxaris.Refs;

namespace Moxaris.Components.Avatars;

/// <summary>Tattoos on fixed places of the body, each named by its preset.</summary>
public sealed class TattooPresetController : AssetSlotsController<Texture2DAsset>
{
    private readonly PluroSkinMoxariMaterial _skinMaterial;
    private readonly IAssetLoader<Texture2DAsset> _tattooLoader;
    private readonly TattooController _tattooController;
    private readonly Dictionary<string, TattooSlotController> _slotControllersBySlotId = [];

    public TattooPresetController(PluroSkinMoxariMaterial skinMaterial, IAssetLoader<Texture2DAsset> tattooLoader, IEnumerable<TattooTransformPreset> transformPresets)
    {
        (_skinMaterial, _tattooLoader, _tattooController) = (skinMaterial, tattooLoader, new(skinMaterial, tattooLoader));
        foreach (var (index, preset) in transformPresets.Index())
        {
            if (index == _tattooController.SlotControllers.Count)
            {
                CrashReporter.LogError("[TattooPresetController] there are more tattoo transform presets than available tattoo slots on the material");
                break;
            }
            var slot = _slotControllersBySlotId[preset.Id] = _tattooController.SlotControllers[index];
            (slot.PositionX, slot.PositionY, slot.Rotation, slot.Scale) = (preset.PositionX, preset.PositionY, preset.Rotation, preset.Scale);
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        _tattooController.Dispose();
        _slotControllersBySlotId.Clear();
    }

    protected override bool IsSlotValid(string slotId) => _slotControllersBySlotId.ContainsKey(slotId);

    protected override Task<Ref<Texture2DAsset>> LoadAssetAsync(string assetId, string slotId) => _tattooLoader.LoadAsync(assetId, _skinMaterial.Lod);

    protected override Task OnAssetEquippedAsync(Texture2DAsset asset, string slotId)
    {
        _slotControllersBySlotId.GetValueOrDefault(slotId)?.EquipTattoo(CreateRef.FromAny(asset));
        return Task.CompletedTask;
    }

    protected override Task OnAssetUnequippedAsync(Texture2DAsset asset, string slotId)
    {
        _slotControllersBySlotId.GetValueOrDefault(slotId)?.ClearTattoo();
        return Task.CompletedTask;
    }
}
