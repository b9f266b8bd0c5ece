/*
 * Commands that fill or empty one named slot of make-up, tattoos, make-up colours or materials.
 * SlotCommand does the work, and the classes below it only choose the controller and the target.
 * The slot's earlier id is noted at construction, so a command must be made before the slot
 * changes; execute and undo then both go through Set.
 */
using Moxaris.Components.Avatars;

namespace Moxaris.Looks.Customization.Commands;

/// <summary>Puts something into a slot of the avatar, or empties it.</summary>
public abstract class SlotCommand<TAsset>(string? targetId, string slotId, UnifiedMoxariController controller,
    Func<UnifiedMoxariController, IAssetSlotsController<TAsset>?> slots)
    : UnifiedMoxariModificationCommand(controller) where TAsset : class, IAsset
{
    private readonly string? previousId = slots(controller)?.GetWantedAssetId(slotId);

    protected override Task ExecuteModificationAsync(UnifiedMoxariController controller) => Set(controller, targetId);

    protected override Task UndoModificationAsync(UnifiedMoxariController controller)
    {
        // Names the id and slot before the change begins, and the id is null if there was none to
        // note.
        slots(controller)!.Expect([(previousId, slotId)]);
        return Set(controller, previousId);
    }

    /// <summary>
    /// A null or empty id means an empty slot, for execute and undo alike. Replacing A by B loads B
    /// and undoes to A; removing A clears the slot and undoes to A; putting B into an empty slot
    /// undoes by clearing it.
    /// </summary>
    private Task Set(UnifiedMoxariController controller, string? id) =>
        string.IsNullOrEmpty(id) ? slots(controller)!.ClearSlotAsync(slotId) : slots(controller)!.LoadAndEquipAssetAsync(id, slotId);
}

public sealed class EquipAvatarMakeupCommand(string targetId, string slotId, UnifiedMoxariController controller)
    : SlotCommand<Texture2DAsset>(targetId, slotId, controller, avatar => avatar.Makeup);

public sealed class UnequipAvatarMakeupCommand(string slotId, UnifiedMoxariController controller)
    : SlotCommand<Texture2DAsset>(null, slotId, controller, avatar => avatar.Makeup);

public sealed class EquipAvatarTattooCommand(string targetId, string areaId, UnifiedMoxariController controller)
    : SlotCommand<Texture2DAsset>(targetId, areaId, controller, avatar => avatar.Tattoos);

public sealed class UnequipAvatarTattooCommand(string areaId, UnifiedMoxariController controller)
    : SlotCommand<Texture2DAsset>(null, areaId, controller, avatar => avatar.Tattoos);

/// <summary>
/// Touches only the colour kept under this slot, so undoing it leaves the make-up itself to its own
/// commands.
/// </summary>
public sealed class ModifyAvatarMakeupColorCommand(string targetId, string slotId, UnifiedMoxariController controller)
    : SlotCommand<MakeupColorAsset>(targetId, slotId, controller, avatar => avatar.MakeupColors);

/// <summary>Colours of hair, beard, eyes and brows.</summary>
public sealed class ModifyAvatarMaterialCommand(string targetId, string slotId, UnifiedMoxariController controller)
    : SlotCommand<MaterialAsset>(targetId, slotId, controller, avatar => avatar.Materials);
