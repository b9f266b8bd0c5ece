/*
 * Lets people put tattoos and makeup on the avatar, one body area or makeup category per
 * controller. PickerStep handles the clicks: it asks PutOn or TakeOff for a command, has it
 * applied, and judges the result by IsWorn or HasNone. The controllers here supply those answers
 * for their own slot, and SkinStep adds the baking of the skin when the step is left.
 */
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Looks.Customization.Commands;
using Moxaris.MakeupPresets;
using Moxaris.MetadataProviders.Base;
using Moxaris.Stage;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Makeup;
using Moxaris.UiDataProviders.Tattoos;
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>A step that draws on the skin, which is made quick to draw again afterwards.</summary>
public abstract class SkinStep<TItem>(IAssetUiDataProvider<TItem> provider, StepReports reports, MoxarisVirtualCameraCatalog camera)
    : PickerStep<TItem>(provider, reports, camera) where TItem : AssetUiBaseData
{
    public override void StopCustomization()
    {
        base.StopCustomization();
        // Comes after the base has closed the step. Nobody waits for the baking, so leaving isn't
        // held up by it, and without an avatar it is skipped.
        CustomizationContext.CurrentCustomizableAvatar?.BakeSkinAsync().Forget();
    }
}

/// <param name="bodyArea">One of <see cref="UnifiedTattooSlot"/>.</param>
public sealed class TattooCustomizationController(IAssetUiDataProvider<TattooUiData> provider, string bodyArea, MoxarisVirtualCameraCatalog camera)
    : SkinStep<TattooUiData>(provider,
    new("TattooCustomization", TattooCustomizationStarted, TattooCustomizationStopped, "open tattoo category", bodyArea + " tattoo asset id"), camera)
{
    protected override string Subject => bodyArea;

    /// <summary>
    /// Comparing with true makes a missing Tattoos count as not worn. The same id on another body
    /// area doesn't count either, as the area is part of the question.
    /// </summary>
    protected override bool IsWorn(string id) => Avatar.Tattoos?.IsAssetEquipped(id, bodyArea) == true;

    protected override ValueTask<ICommand> PutOn(TattooUiData item) => new(new EquipAvatarTattooCommand(item.AssetId, bodyArea, Avatar));

    /// <summary>
    /// Done once HasNone is true, which means that no id in this list is worn on this area.
    /// </summary>
    protected override ValueTask<ICommand> TakeOff() => new(new UnequipAvatarTattooCommand(bodyArea, Avatar));

    protected override EngineObject? PictureOf(TattooUiData item) => item.Thumbnail;

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(TattooPresetClickEvent, ("name", id), ("action", "EquipItem"));

    protected override void ReportNone() => AnalyticsReporter.LogEvent(NoTattooSelected, ("BodyArea", bodyArea));
}

/// <summary>
/// One category of makeup, whose pictures are tinted like the avatar's skin while the makeup in
/// them keeps its own colours.
/// </summary>
public sealed class MakeupCustomizationController(IAssetUiDataProvider<MakeupUiData> provider, MakeupPresetCategory subcategory)
    : SkinStep<MakeupUiData>(provider,
    new("MakeUpCustomization", MakeupCustomizationStarted, MakeupCustomizationStopped, $"open makeup - {subcategory} category", subcategory + " asset id"),
    MoxarisVirtualCameraCatalog.HeadFrontFocusCamera)
{
    /// <summary>
    /// The enum member's name serves as the category to list and as the slot to equip, unequip and
    /// compare. Renaming a member of MakeupPresetCategory therefore changes all of these.
    /// </summary>
    private readonly string slot = subcategory.ToString();

    protected override string Category => slot;

    protected override string Subject => subcategory == MakeupPresetCategory.Eyeshadow ? RevealSubject.Eyes : RevealSubject.Face;

    protected override bool IsWorn(string id) => Avatar.Makeup?.IsAssetEquipped(id, slot) == true;

    protected override ValueTask<ICommand> PutOn(MakeupUiData item) => new(new EquipAvatarMakeupCommand(item.AssetId, slot, Avatar));

    protected override ValueTask<ICommand> TakeOff() => new(new UnequipAvatarMakeupCommand(slot, Avatar));

    /// <summary>
    /// Makes StartCustomization create a PictureTint, whose material Fill then gives to each
    /// thumbnail. ShowsMakeup matters only because this isn't null.
    /// </summary>
    protected override string ColorOfPictures => UnifiedMaterialSlot.Skin;

    protected override bool ShowsMakeup => true;

    protected override EngineObject? PictureOf(MakeupUiData item) => item.Thumbnail;

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(MakeupPresetClickEvent, ("name", id), ("action", "EquipItem"));

    /// <summary>
    /// LastPicked changes only after a successful pick, so this says "None" if nothing was picked
    /// in this step, even when the avatar came with makeup on.
    /// </summary>
    protected override void ReportNone() => AnalyticsReporter.LogEvent(NoMakeupSelected, ("LastSelectedMakeup", LastPicked));
}
