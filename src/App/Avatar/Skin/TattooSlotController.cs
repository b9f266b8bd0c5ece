/*
 * Holds which tattoo one slot of the skin shows and where it sits, and writes both to the skin
 * material. Pictures come in through EquipTattoo, directly or after a load, and go out through
 * ClearTattoo; both end in Show. The four place properties all go through Place. Listeners hear
 * only of real changes.
 */
namespace Moxaris.Components.Avatars;

/// <summary>One of the skin's tattoos. Its place is in the units of <see cref="TattooTransformPreset"/>.</summary>
public sealed class TattooSlotController
{
    private readonly PluroSkinMoxariMaterial skinMaterial;
    private readonly IAssetLoader<Texture2DAsset> tattooLoader;
    private readonly int tattooPosXId, tattooPosYId, tattooRotationId, tattooScaleId;
    /// <summary>
    /// The number of the latest wish. Loading, equipping and clearing each raise it, so a load that
    /// finds another number on its return is out of date. Ask for A (1), then B (2): when A
    /// arrives, 1 is not 2 and A is disposed.
    /// </summary>
    private int requests;

    public TattooSlotController(int slotIndex, PluroSkinMoxariMaterial skinMaterial, IAssetLoader<Texture2DAsset> tattooLoader)
    {
        (SlotIndex, this.skinMaterial, this.tattooLoader) = (slotIndex, skinMaterial, tattooLoader);
        // Property names count from 1: slot 0 writes to _Tattoo1PosX.
        int[] ids = [.. ((string[])["PosX", "PosY", "Rotation", "Scale"]).Select(value => PropertyId.Of($"_Tattoo{slotIndex + 1}{value}"))];
        (tattooPosXId, tattooPosYId, tattooRotationId, tattooScaleId) = (ids[0], ids[1], ids[2], ids[3]);
        // The properties start at 0 too, and Place skips equal values, so the material has to
        // begin with the same.
        foreach (var id in ids) skinMaterial.NonBakedMaterial?.SetFloat(id, 0);
    }

    public int SlotIndex { get; }

    public bool IsEquipped => AssetId != null;

    public string? AssetId { get; private set; }

    public float PositionX { get; set => Place(ref field, value, tattooPosXId); }

    public float PositionY { get; set => Place(ref field, value, tattooPosYId); }

    public float Rotation { get; set => Place(ref field, value, tattooRotationId); }

    public float Scale { get; set => Place(ref field, value, tattooScaleId); }

    public event Action? Updated;

    /// <summary>The last wish wins. A tattoo that can't be had changes nothing.</summary>
    public async Task LoadAndEquipTattooAsync(string assetId)
    {
        // Counted before the check below: asking for the tattoo already shown also calls off a
        // load under way.
        var request = ++requests;
        if (assetId == AssetId) return;
        var loaded = await tattooLoader.LoadAsync(assetId, AssetLod.Mid);
        if (request == requests) EquipTattoo(loaded);
        else loaded.Dispose();
    }

    /// <summary>Takes the reference over. The skin keeps a copy of the picture.</summary>
    public void EquipTattoo(Ref<Texture2DAsset> assetRef)
    {
        using var owned = assetRef;
        if (assetRef.Item is not { Id: { } id } asset) return;
        requests++;
        if (id != AssetId) Show(id, asset.Texture);
    }

    public void ClearTattoo()
    {
        requests++;
        if (IsEquipped) Show(null, null);
    }

    private void Show(string? id, Texture? texture)
    {
        AssetId = id;
        skinMaterial.EquipTattoo(SlotIndex, texture);
        Updated?.Invoke();
    }

    private void Place(ref float current, float value, int propertyId)
    {
        // Without a live material the value isn't kept either, and the property goes on returning
        // the old one.
        if (value == current || !skinMaterial.NonBakedMaterial.IsAlive()) return;
        current = value;
        skinMaterial.NonBakedMaterial.SetFloat(propertyId, value);
        skinMaterial.NotifyUpdate();
        Updated?.Invoke();
    }
}
