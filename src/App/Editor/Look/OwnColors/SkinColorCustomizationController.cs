/*
 * Gives the shared own-colour step what is particular to skin: which colour is worn, the command
 * that changes it, how a custom one is deleted and which material its swatch shows. A pick passes
 * through PutOn, which notes the id that IsWorn then consults.
 */
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Looks.Customization.Commands;
using Moxaris.Stage;
using Moxaris.UiDataProviders.UgcColors;

namespace Moxaris.Customization.PluroEditor;

/// <summary>All skin colours.</summary>
public sealed class SkinColorCustomizationController() : OwnColorStep<SkinColorUiData>(
    new("SkinColorItemPicker", "ColorPresetCustomizationStarted", "ColorPresetCustomizationStopped"), "SkinColorPresetClickEvent", SharedFeatureFlags.CustomSkin,
    MoxarisVirtualCameraCatalog.FullBodyFocusCamera)
{
    /// <summary>
    /// Null until something is picked here, so an avatar in UnifiedDefaults.DefaultSkinColor at
    /// first shows no selection.
    /// </summary>
    private string? picked;

    protected override string? WornId => Avatar.Skin?.CurrentColor?.Id;

    protected override IReadOnlySet<string> EquippedIds => CustomizationContext.EquippedSkinColorIds;

    public override void StopCustomization()
    {
        base.StopCustomization();
        CustomizationContext.CurrentCustomizableAvatar?.BakeSkinAsync().Forget();
    }

    /// <summary>The colour that all avatars begin with is no choice, until somebody makes it one.</summary>
    protected override bool IsWorn(string id) => base.IsWorn(id) && (id != UnifiedDefaults.DefaultSkinColor || id == picked);

    protected override ValueTask<ICommand> PutOn(SkinColorUiData item)
    {
        // Noted before the base makes the command, because IsWorn refuses the default colour until
        // it equals picked.
        picked = item.AssetId;
        return base.PutOn(item);
    }

    protected override ICommand ChangeTo(string id) => new ModifyAvatarSkinColorCommand(id, Avatar);

    protected override Task<bool> DeleteAsync(string id) => ServiceManager.GetService<SkinColorService>(this)!.DeleteCustomSkinAsync(id);

    protected override Material SwatchOf(SkinColorUiData item) => item.GetMaterial();
}
