using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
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
    private readonly string area = blendShapeSubcategory.ToString();

    protected override string Category => area;

    protected override bool IsWorn(string id) => Avatar.BlendShapes?.IsAssetEquipped(id) == true;

    protected override ValueTask<ICommand> PutOn(BlendShapeUiData item) => new(new EquipAvatarBlendShapeCommand(item.AssetId, area, Avatar));

    protected override ValueTask<ICommand> TakeOff() => new(new UnequipAvatarBlendshapeCommand(area, Avatar));

    protected override string ColorOfPictures => UnifiedMaterialSlot.Skin;

    protected override EngineObject? PictureOf(BlendShapeUiData item) => item.Thumbnail;

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(BlendShapeClickEvent, ("name", name));

    protected override void ReportNone() => AnalyticsReporter.LogEvent(NoBlendShapeSelected, ("LastSelectedBlendShape", LastPicked));
}

/// <summary>A whole face.</summary>
public sealed class FacePresetCustomizationController(IAssetUiDataProvider<FacePresetUiData> provider) : PickerStep<FacePresetUiData>(provider,
    new("FacePresetCustomization", FacePresetCustomizationStarted, FacePresetCustomizationStopped), MoxarisVirtualCameraCatalog.HeadFrontFocusCamera)
{
    /// <summary>Who has chosen nothing has none of them.</summary>
    protected override bool IsWorn(string id) => Avatar.BlendShapes is { EquippedAssetIds.Count: > 0 } shapes && shapes.IsPresetEquipped(id);

    protected override ValueTask<ICommand> PutOn(FacePresetUiData item) => new(new EquipAvatarFacePresetCommand(item.AssetId, Avatar));

    protected override ValueTask<ICommand> TakeOff() => new(new UnequipAvatarFacePresetCommand(Avatar));

    protected override string ColorOfPictures => UnifiedMaterialSlot.Skin;

    protected override EngineObject? PictureOf(FacePresetUiData item) => item.Thumbnail;

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(FacePresetClickEvent, ("name", name));

    protected override void ReportNone() => AnalyticsReporter.LogEvent(NoFacePresetSelected, ("LastSelectedFacePreset", LastPicked));
}
