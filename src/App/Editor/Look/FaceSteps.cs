/*
 * Lets people shape the avatar's face, either one area at a time or as a whole preset. Both steps
 * leave the picking itself to PickerStep and only answer its questions: what is worn, and which
 * command puts an item on or takes it off. Neither remembers a choice. They read the avatar's
 * BlendShapes whenever they are asked, so a part changed in one step also counts in the other.
 */
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Looks.Customization.Commands;
using Moxaris.Models;
using Moxaris.Stage;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.BlendShapes;
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>The shape of one area of the face.</summary>
public sealed class BlendShapeCustomizationController(IAssetUiDataProvider<BlendShapeUiData> provider, AvatarDnaAssetSubcategory blendShapeSubcategory)
    : PickerStep<BlendShapeUiData>(provider,
    new("BlendShapeCustomization", BlendShapeCustomizationStarted, BlendShapeCustomizationStopped,
        $"open face - {blendShapeSubcategory} category", blendShapeSubcategory + " asset id"),
    MoxarisVirtualCameraCatalog.HeadFrontFocusCamera)
{
    /// <summary>
    /// Both commands get this same text, so what PutOn puts into an area is what TakeOff clears.
    /// </summary>
    private readonly string area = blendShapeSubcategory.ToString();

    protected override string Category => area;

    protected override string Subject =>
        blendShapeSubcategory is AvatarDnaAssetSubcategory.Eyes or AvatarDnaAssetSubcategory.Brow ? RevealSubject.Eyes : RevealSubject.Face;

    /// <summary>
    /// An avatar without BlendShapes wears none of them: the null ends up as false.
    /// </summary>
    protected override bool IsWorn(string id) => Avatar.BlendShapes?.IsAssetEquipped(id) == true;

    protected override ValueTask<ICommand> PutOn(BlendShapeUiData item) => new(new EquipAvatarBlendShapeCommand(item.AssetId, area, Avatar));

    protected override ValueTask<ICommand> TakeOff() => new(new UnequipAvatarBlendshapeCommand(area, Avatar));

    protected override string ColorOfPictures => UnifiedMaterialSlot.Skin;

    protected override EngineObject? PictureOf(BlendShapeUiData item) => item.Thumbnail;

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(BlendShapeClickEvent, ("name", name));

    protected override void ReportNone() => AnalyticsReporter.LogEvent(NoBlendShapeSelected, ("LastSelectedBlendShape", LastPicked));
}

/// <summary>A whole face. One of which a part was changed or taken off is none of those that are listed.</summary>
public sealed class FacePresetCustomizationController(IAssetUiDataProvider<FacePresetUiData> provider) : PickerStep<FacePresetUiData>(provider,
    new("FacePresetCustomization", FacePresetCustomizationStarted, FacePresetCustomizationStopped), MoxarisVirtualCameraCatalog.HeadFrontFocusCamera)
{
    /// <summary>
    /// Counted from the enum, without None, so an area that is added there raises the number a
    /// complete face must reach.
    /// </summary>
    private static readonly int parts = Enum.GetValues<AvatarDnaAssetSubcategory>().Count(part => part != AvatarDnaAssetSubcategory.None);

    protected override string Subject => RevealSubject.Eyes;

    /// <summary>
    /// A listed face keeps its index. Otherwise, as long as one can pick and at least one shape is
    /// worn, the answer is Unlisted, and with no shapes it is None. Someone who wears only a nose
    /// gets Unlisted.
    /// </summary>
    public override int GetCurrentSelectedIndex() =>
        base.GetCurrentSelectedIndex() is >= 0 and var index ? index
        : CanPick && Avatar.BlendShapes is { EquippedAssetIds.Count: > 0 } ? ItemIndex.Unlisted : ItemIndex.None;

    /// <summary>
    /// The count comes first: if one area of a preset is taken off, parts - 1 shapes are left, and
    /// the preset no longer counts as worn.
    /// </summary>
    protected override bool IsWorn(string id) => Avatar.BlendShapes is { } shapes && shapes.EquippedAssetIds.Count == parts && shapes.IsPresetEquipped(id);

    protected override ValueTask<ICommand> PutOn(FacePresetUiData item) => new(new EquipAvatarFacePresetCommand(item.AssetId, Avatar));

    protected override ValueTask<ICommand> TakeOff() => new(new UnequipAvatarFacePresetCommand(Avatar));

    protected override string ColorOfPictures => UnifiedMaterialSlot.Skin;

    protected override EngineObject? PictureOf(FacePresetUiData item) => item.Thumbnail;

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(FacePresetClickEvent, ("name", name));

    protected override void ReportNone() => AnalyticsReporter.LogEvent(NoFacePresetSelected, ("LastSelectedFacePreset", LastPicked));
}
