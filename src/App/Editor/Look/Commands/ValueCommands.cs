using Moxaris.Components.Avatars;

namespace Moxaris.Looks.Customization.Commands;

public sealed class ModifyAvatarSkinColorCommand(string targetId, UnifiedMoxariController controller) : UnifiedMoxariModificationCommand(controller)
{
    private readonly ColorAsset? previousColor = controller.Skin?.CurrentColor;
    private readonly string? previousId = controller.Skin?.WantedColorId;

    protected override Task ExecuteModificationAsync(UnifiedMoxariController controller) => controller.Skin!.LoadAndSetSkinColorAsync(targetId);

    /// <summary>People may have changed a colour of their own since. One that can't be had now is as it was.</summary>
    protected override async Task UndoModificationAsync(UnifiedMoxariController controller)
    {
        await controller.Skin!.LoadAndSetSkinColorAsync(previousId);
        if (!controller.Skin.IsColorEquipped(previousId)) controller.Skin.SetSkinColor(previousColor, previousId);
    }
}

/// <summary>The whole figure.</summary>
/// <param name="prevBodyTypePreset">For who has changed the avatar already, such as by a drag.</param>
public sealed class ModifyUnifiedBodyTypeCommand(MxSkelModifierPreset bodyTypePreset,
    MxSkelModifierPreset prevBodyTypePreset, UnifiedMoxariController controller)
    : UnifiedMoxariModificationCommand(controller)
{
    public ModifyUnifiedBodyTypeCommand(MxSkelModifierPreset bodyTypePreset, UnifiedMoxariController controller)
        : this(bodyTypePreset, controller.BodyVariation!.GetCurrentBodyAsPreset(), controller) { }

    protected override Task ExecuteModificationAsync(UnifiedMoxariController controller) => controller.BodyVariation!.SetPresetAsync(bodyTypePreset);

    protected override Task UndoModificationAsync(UnifiedMoxariController controller) => controller.BodyVariation!.SetPresetAsync(prevBodyTypePreset);
}
