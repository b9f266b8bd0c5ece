/*
 * Offers skin colours in the second picker and puts the chosen one on the avatar, on top of what
 * OwnColorStep does for listing, editing and deletion. The field current remembers the skin colour
 * to go back to. It is taken when the step starts and again after a pick, an undo or redo, or a
 * deletion's move to a neighbour, while UpdateAvatarSkinColor tries colours without touching it.
 * OnDiscardAsync can therefore put the remembered colour back.
 */
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Looks.Customization.Commands;
using Moxaris.Stage;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.UgcColors;
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>All skin colours.</summary>
public sealed class SkinColorCustomizationController(IAssetUiDataProvider<SkinColorUiData> provider, SkinColorService ownColors)
    : OwnColorStep<SkinColorUiData>(provider,
    new("SkinColorItemPicker", ColorPresetCustomizationStarted, ColorPresetCustomizationStopped), SkinColorPresetClickEvent,
    SharedFeatureFlags.CustomSkin, MoxarisVirtualCameraCatalog.FullBodyFocusCamera)
{
    /// <summary>
    /// Once true, it stays so as long as this object lives. Until then, an avatar in the default
    /// colour shows no cell as selected.
    /// </summary>
    private bool isUsualChosen;

    // What the avatar came with, or what was picked last.
    private (ColorAsset? Color, string? WantedId) current;

    protected override string? WornId => Avatar.Skin?.CurrentColor?.Id;

    /// <summary>
    /// Both are null without an avatar or its skin.
    /// </summary>
    private static (ColorAsset?, string?) Worn =>
        CustomizationContext.CurrentCustomizableAvatar?.Skin is { } skin ? (skin.CurrentColor, skin.WantedColorId) : default;

    protected override IReadOnlySet<string> EquippedIds => CustomizationContext.EquippedSkinColorIds;

    /// <summary>Gives the edited avatar's skin a colour that is no preset and isn't stored.</summary>
    public static async Task UpdateAvatarSkinColor(Color color)
    {
        if (CustomizationContext.CurrentCustomizableAvatar is not { } avatar)
        {
            CrashReporter.LogError("Current Customizable Avatar is null");
            return;
        }
        avatar.Skin!.SetSkinColor(color);
        await avatar.RebuildMoxariAsync();
    }

    public override void StartCustomization()
    {
        current = Worn;
        base.StartCustomization();
    }

    public override void StopCustomization()
    {
        base.StopCustomization();
        // The avatar may be gone by now, and nothing is baked then.
        CustomizationContext.CurrentCustomizableAvatar?.BakeSkinAsync().Forget();
    }

    public override void OnUndoRedo()
    {
        base.OnUndoRedo();
        current = Worn;
    }

    public override Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        // Set before the base call, so that IsWorn already accepts the default colour while the
        // click is handled.
        isUsualChosen |= Ids[index] == UnifiedDefaults.DefaultSkinColor;
        return base.OnItemClickedAsync(index, clickedCell, wasSelected, cancellationToken);
    }

    /// <summary>Takes back what was only tried on the skin.</summary>
    public override Task<bool> OnDiscardAsync()
    {
        Avatar.Skin!.SetSkinColor(current.Color, current.WantedId);
        Avatar.RebuildMoxariAsync().Forget();
        return base.OnDiscardAsync();
    }

    /// <summary>The colour that all avatars begin with is no choice, until somebody makes it one.</summary>
    protected override bool IsWorn(string id) => base.IsWorn(id) && (id != UnifiedDefaults.DefaultSkinColor || isUsualChosen);

    protected override void OnPicked(string id, string name)
    {
        // A pick is kept, so a later discard goes back to this colour and no further.
        current = Worn;
        base.OnPicked(id, name);
    }

    protected override ICommand ChangeTo(string id) => new ModifyAvatarSkinColorCommand(id, Avatar);

    protected override Task<bool> DeleteAsync(string id)
    {
        // The avatar has the next one already.
        current = Worn;
        return ownColors.DeleteCustomSkinAsync(id);
    }

    protected override Material SwatchOf(SkinColorUiData item) => item.GetMaterial();
}
