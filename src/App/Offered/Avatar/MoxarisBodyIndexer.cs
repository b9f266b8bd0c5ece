/*
 * Registers the parts of body types, wearables, elements and avatars with AssetIndex, and releases
 * some of them again. The Add methods take a container apart and pass its pieces through shared
 * private helpers; the indexer keeps no state of its own. Removing does not mirror adding: for
 * bodies and wearables the slots stay registered, whereas an element gives its slots back.
 */
using Moxaris.Characters;
using Moxaris.Models;
using Moxaris.Utils;

namespace Moxaris.Components.Avatars;

/// <summary>What something that is worn is made of.</summary>
public sealed class BodyRuntimeData(WardrobeRecipe recipe, List<OverlayDataAsset> overlays, List<SlotDataAsset> slots)
{
    public WardrobeRecipe Recipe { get; set; } = recipe;

    public List<OverlayDataAsset> Overlays { get; set; } = overlays;

    public List<SlotDataAsset> Slots { get; set; } = slots;
}

/// <summary>Makes the parts of whole containers known by name to those who build bodies.</summary>
public sealed class MoxarisBodyIndexer
{
    public void AddBodyTypeContainer(BodyTypeContainer body)
    {
        foreach (var part in PartsOf(body)) AssetIndex.Add(part);
        AddSlots(body.SlotDataAssets);
        AddOverlays(body.Overlays);
    }

    /// <summary>Others may still use its slots and overlays, as with what is worn.</summary>
    public void RemoveBodyTypeContainer(BodyTypeContainer body)
    {
        // A body without a race leaves nulls among its parts. OfType drops them, so only parts
        // that exist are released.
        foreach (var part in PartsOf(body).OfType<EngineObject>()) AssetIndex.Release(part);
    }

    public void AddAssetContainer(AssetContainer wearable) => Add(wearable.Recipe, wearable.Slots, wearable.Overlays);

    public void RemoveAssetContainer(AssetContainer wearable)
    {
        // Slots and overlays are left registered, since other wearables may be using the same
        // ones.
        if (wearable.Recipe is { } recipe) AssetIndex.Release(recipe);
    }

    public void AddElementContainer(ElementContainer element) => AddSlots(element.SlotDataAssets);

    public void RemoveElementContainer(ElementContainer element) => Each(element.SlotDataAssets, AssetIndex.Release);

    public void AddCustomMoxariContainer(CustomMoxariContainer avatar) => Add(avatar.Recipe, avatar.Slots, avatar.Overlays);

    public void AddBodyRuntimeData(BodyRuntimeData data) => Add(data.Recipe, data.Slots, data.Overlays);

    /// <summary>
    /// The order is race, pose, recipe. With no race all three are null, and adding passes those
    /// nulls on to AssetIndex.
    /// </summary>
    private static EngineObject?[] PartsOf(BodyTypeContainer body) => [body.Race, body.Race?.TPose, body.Race?.BaseRecipe];

    private static void Add(WardrobeRecipe? recipe, List<SlotDataAsset> slots, List<OverlayDataAsset> overlays)
    {
        AssetIndex.Add(recipe);
        AddSlots(slots);
        AddOverlays(overlays);
    }

    private static void AddSlots(List<SlotDataAsset>? slots) => Each(slots, AssetIndex.Add);

    /// <summary>
    /// The list itself must not be null here, whereas a missing slot list is caught in Each.
    /// </summary>
    private static void AddOverlays(List<OverlayDataAsset> overlays) => overlays.ForEach(AssetIndex.Add);

    /// <summary>
    /// Serves adding and releasing alike. An invalid list ends the call before any change, but an
    /// invalid slot is only passed over, so one gap does not keep the remaining slots from being
    /// handled.
    /// </summary>
    private static void Each(List<SlotDataAsset>? slots, Action<SlotDataAsset> change)
    {
        if (!Validation.IsValid(slots, "Attempting to remove null slots")) return;
        foreach (var slot in slots!)
            if (Validation.IsValid(slot, "Attempting to remove null slot")) change(slot);
    }
}
