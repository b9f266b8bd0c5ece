/*
 * Keeps one slot controller for each tattoo that the skin material has room for, and makes them
 * all at construction. List position and slot index are the same number. A change in any slot
 * comes out as the one Updated event here, which doesn't say which slot it was.
 */
namespace Moxaris.Components.Avatars;

public interface ITattooController
{
    /// <summary>In the order of their indices.</summary>
    IReadOnlyList<TattooSlotController> SlotControllers { get; }

    event Action? Updated;
}

/// <summary>All tattoos that the skin has room for.</summary>
public sealed class TattooController : ITattooController, IDisposable
{
    private readonly List<TattooSlotController> slotControllers = [];

    public TattooController(PluroSkinMoxariMaterial skinMaterial, IAssetLoader<Texture2DAsset> tattooLoader)
    {
        for (var i = 0; i < skinMaterial.TattooSlotCount; i++)
        {
            var slot = new TattooSlotController(i, skinMaterial, tattooLoader);
            slot.Updated += OnSlotUpdated;
            slotControllers.Add(slot);
        }
    }

    public IReadOnlyList<TattooSlotController> SlotControllers => slotControllers;

    public event Action? Updated;

    /// <summary>Leaves the skin without tattoos.</summary>
    public void Dispose()
    {
        // Goes first, so that nobody outside hears of the slots being emptied below. The slots'
        // own listeners still do.
        Updated = null;
        foreach (var slot in slotControllers)
        {
            slot.Updated -= OnSlotUpdated;
            slot.ClearTattoo();
        }
        slotControllers.Clear();
    }

    private void OnSlotUpdated() => Updated?.Invoke();
}
