/*
 * Commands for clothes and face shapes, which note at construction what the avatar has, so they
 * must be made before it changes. The base command runs the change or its undoing and then
 * rebuilds the avatar. Those built on SetCommand restore a whole list of assets, while the two for
 * a single blend shape restore only the one that was chosen in its slot.
 */
using Moxaris.Components.Avatars;

namespace Moxaris.Looks.Customization.Commands;

/// <summary>Changes a set of assets, such as the clothes. One may take off others, so all of them come back.</summary>
public abstract class SetCommand<TAsset>(UnifiedMoxariController controller,
    Func<UnifiedMoxariController, IAssetsController<TAsset>?> set, Func<UnifiedMoxariController, Task> change)
    : UnifiedMoxariModificationCommand(controller) where TAsset : class, IAsset
{
    /// <summary>
    /// Copied into an array of its own, so later changes to the avatar don't reach it. If A and B
    /// are worn and putting on C takes off B, this still holds A and B, and undo asks for just
    /// these. Without a controller it is empty.
    /// </summary>
    private readonly string[] previous = [.. set(controller)?.WantedAssetIds ?? []];

    protected override Task ExecuteModificationAsync(UnifiedMoxariController controller) => change(controller);

    protected override Task UndoModificationAsync(UnifiedMoxariController controller) => set(controller)!.LoadAndSetEquippedAssetsAsync(previous);
}

public sealed class EquipAvatarOutfitAssetCommand(string assetId, UnifiedMoxariController controller)
    : SetCommand<OutfitAsset>(controller, avatar => avatar.Outfit, avatar => avatar.Outfit!.LoadAndEquipAssetAsync(assetId));

/// <summary>
/// The collection is read again at each execution, redo included, so it must not change after it is
/// passed in. Undo doesn't use it, but goes by the list that the base noted.
/// </summary>
public sealed class UnequipAvatarOutfitCommand(IReadOnlyCollection<string> currentEquipped, UnifiedMoxariController controller)
    : SetCommand<OutfitAsset>(controller, avatar => avatar.Outfit,
        avatar => Task.WhenAll(currentEquipped.Select(avatar.Outfit!.UnequipAssetAsync).ToArray()));

public sealed class EquipAvatarFacePresetCommand(string targetId, UnifiedMoxariController controller)
    : SetCommand<BlendShapeAsset>(controller, avatar => avatar.BlendShapes, avatar => avatar.BlendShapes!.LoadAndEquipPresetAsync(targetId));

public sealed class UnequipAvatarFacePresetCommand(UnifiedMoxariController controller)
    : SetCommand<BlendShapeAsset>(controller, avatar => avatar.BlendShapes, avatar => avatar.BlendShapes!.UnequipAllAssetsAsync());

/// <summary>One area of the face. Where nothing was chosen, the default comes back by itself.</summary>
public sealed class EquipAvatarBlendShapeCommand(string targetId, string slotId, UnifiedMoxariController unifiedMoxariController)
    : UnifiedMoxariModificationCommand(unifiedMoxariController)
{
    private readonly string? previousId = ChosenFor(slotId, unifiedMoxariController);

    protected override Task ExecuteModificationAsync(UnifiedMoxariController controller) => controller.BlendShapes!.LoadAndEquipAssetAsync(targetId);

    /// <summary>
    /// With A chosen before B, undo loads A. With nothing chosen before, it takes B off.
    /// </summary>
    protected override Task UndoModificationAsync(UnifiedMoxariController controller) =>
        previousId == null ? controller.BlendShapes!.UnequipAssetAsync(targetId) : controller.BlendShapes!.LoadAndEquipAssetAsync(previousId);

    /// <summary>
    /// An id that the slot names but that isn't equipped counts as not chosen, and so does an empty
    /// one. Both blend shape commands rely on this to tell a choice from a default.
    /// </summary>
    internal static string? ChosenFor(string slotId, UnifiedMoxariController avatar) =>
        avatar.BlendShapes is { } shapes && shapes.GetEquippedBlendShapeForSlot(slotId) is { Length: > 0 } id && shapes.IsAssetEquipped(id) ? id : null;
}

public sealed class UnequipAvatarBlendshapeCommand(string slotId, UnifiedMoxariController unifiedMoxariController)
    : UnifiedMoxariModificationCommand(unifiedMoxariController)
{
    /// <summary>
    /// Found once, so that redo takes off the same asset that undo puts back.
    /// </summary>
    private readonly string? previousId = EquipAvatarBlendShapeCommand.ChosenFor(slotId, unifiedMoxariController);

    protected override Task ExecuteModificationAsync(UnifiedMoxariController controller) => controller.BlendShapes!.UnequipAssetAsync(previousId);

    protected override Task UndoModificationAsync(UnifiedMoxariController controller) => controller.BlendShapes!.LoadAndEquipAssetAsync(previousId);
}
