/*
 * Runs two steps side by side: hairstyles in one picker and, while the avatar wears hair, hair
 * colours in the second one. HairCustomizationController owns the colour step and starts or stops
 * it through ShowColors, which it calls after a start, a pick, a removal, an undo or a redo, as
 * these can change whether hair is worn. HairColorItemPickerDataSource supplies OwnColorStep with
 * what is particular to hair, namely the worn id, the command, the deletion and the swatch.
 */
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Looks.Customization.Commands;
using Moxaris.Models;
using Moxaris.Stage;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UiDataProviders.UgcColors;
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>Hairstyles, and the colours of hair beside them while any is worn.</summary>
public sealed class HairCustomizationController(
    IUserOutfitUiDataProvider clothes, IAssetUiDataProvider<HairColorUiData> hairColors, HairColorService ownColors) : OutfitCustomizationController(clothes,
    WardrobeSubcategory.hair, reports: new("HairItemPicker", null, null, "open hair category", "hair asset id"))
{
    /// <summary>
    /// Not given to the base class as its secondary source, which would start it with this step
    /// even when no hair is worn.
    /// </summary>
    private readonly HairColorItemPickerDataSource colors = new(hairColors, ownColors);
    private bool hasColors;

    // Below a mask, too, which steps aside only now.
    private bool IsHairItemEquipped => CanPick && Avatar.Outfit!.EquippedAssetIds.Any(id => KindOf(id) == WardrobeSubcategory.hair);

    public override async Task<bool> TryToInitialize(Customizer customizer) =>
        await colors.TryToInitialize(customizer) && await base.TryToInitialize(customizer);

    public override void StartCustomization()
    {
        base.StartCustomization();
        ShowColors(IsHairItemEquipped);
    }

    public override void StopCustomization()
    {
        ShowColors(false);
        base.StopCustomization();
    }

    public override void OnUndoRedo()
    {
        base.OnUndoRedo();
        ShowColors(IsHairItemEquipped);
        // When an undo takes off the only hairstyle, ShowColors has just stopped the colours, and
        // they are not told.
        if (hasColors) colors.OnUndoRedo();
    }

    public override void Dispose()
    {
        base.Dispose();
        colors.Dispose();
    }

    /// <summary>A new one is a colour here, and the colours have a button for it.</summary>
    public override ItemPickerCtaConfig GetCtaConfig() => new(CTAButtonType.SingleNoneCTA, NoneSelectedAsync, null);

    public override async Task<bool> NoneSelectedAsync(CancellationToken cancellationToken)
    {
        var isDone = await base.NoneSelectedAsync(cancellationToken);
        // A removal that didn't go through returns false and leaves the colours as they are.
        if (isDone) ShowColors(IsHairItemEquipped);
        return isDone;
    }

    protected override void OnPicked(string id, string name)
    {
        base.OnPicked(id, name);
        ShowColors(IsHairItemEquipped);
    }

    private void ShowColors(bool areShown)
    {
        // A hairstyle can come when the user has gone on, and the second picker has the colours of something else.
        areShown &= Picker.Source == this;
        // Keeps starts and stops in pairs: a second start would subscribe the colour step's edit
        // and delete handlers twice. Going from one hairstyle to another ends here.
        if (hasColors == areShown) return;
        hasColors = areShown;
        if (areShown) colors.StartCustomization();
        else colors.StopCustomization();
    }
}

/// <summary>All hair colours.</summary>
public sealed class HairColorItemPickerDataSource(IAssetUiDataProvider<HairColorUiData> provider, HairColorService ownColors)
    : OwnColorStep<HairColorUiData>(provider,
    new("HairColorItemPicker", ColorPresetCustomizationStarted, ColorPresetCustomizationStopped),
    HairColorPresetClickEvent, SharedFeatureFlags.CustomHair, camera: null)
{
    protected override string? WornId => Avatar.Materials?.TryGetEquippedAssetId(UnifiedMaterialSlot.Hair, out var id) == true ? id : null;

    protected override IReadOnlySet<string> EquippedIds => CustomizationContext.EquippedHairColorIds;

    /// <summary>
    /// Picks wrap this in WearColor for the history; a deletion runs it as it is, to move the
    /// avatar on to a neighbouring colour.
    /// </summary>
    protected override ICommand ChangeTo(string id) => new ModifyAvatarMaterialCommand(id, UnifiedMaterialSlot.Hair, Avatar);

    protected override Task<bool> DeleteAsync(string id) => ownColors.DeleteCustomHairAsync(id);

    protected override Material SwatchOf(HairColorUiData item) => item.GetIconMaterial();
}
