/*
 * Offers animations and scenes for the live look, on top of the picking that PickerStep does.
 * StageStep unlocks playback and frames the animated cameras when the step starts, and takes both
 * back when it stops, so the two calls have to come in pairs. The controllers read the current
 * animation or scene from CustomizationContext whenever they are asked, and wrap each change in a
 * command that PickerStep has applied.
 */
using Moxaris.Customization.Framework;
using Moxaris.Looks.Customization.Commands;
using Moxaris.MetadataProviders.Base;
using Moxaris.Stage;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Animations;
using Moxaris.UiDataProviders.Scenes;
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>A step that changes more of the live look than its avatar. Meanwhile the look plays, and nobody can turn the avatar.</summary>
public abstract class StageStep<TItem>(IAssetUiDataProvider<TItem> provider, StepReports reports)
    : PickerStep<TItem>(provider, reports, camera: null) where TItem : AssetUiBaseData
{
    /// <summary>
    /// Replaces the base's test for an avatar, as the change is made to the live look. Without a
    /// look view FirstWorn finds nothing selected, and PickAsync returns false before any command
    /// is made.
    /// </summary>
    protected override bool CanPick => CustomizationContext.CurrentRealtimeLookView != null;

    public override void StartCustomization()
    {
        base.StartCustomization();
        // Has the animated cameras frame the look within the editor's rectangle; StopCustomization
        // passes null to lift this.
        CustomizationContext.CurrentVirtualCameraController?.SetViewportInAnimatedCameras(Editor.View.MoxariEditingRect);
        SetPlaying(true);
    }

    public override void StopCustomization()
    {
        base.StopCustomization();
        CustomizationContext.CurrentVirtualCameraController?.SetViewportInAnimatedCameras(null);
        SetPlaying(false);
    }

    /// <summary>
    /// Pressing the selected item ends here: false is an answer, whereas null would let
    /// OnItemClickedAsync put the item on once more. No span is begun and no event is sent.
    /// </summary>
    protected override bool? PickAgain(TItem item) => false;

    private static void SetPlaying(bool isPlaying)
    {
        // Both toggles get the negated value but mean opposite things: for true, the playback lock
        // is released and interaction with the avatar is switched off. For false, playback is
        // locked and the avatar reacts again.
        CustomizationContext.CurrentRealtimeLookView?.ToggleAnimationPlayBackLock(!isPlaying);
        CustomizationContext.CurrentRealtimeLookView?.ToggleAvatarInteraction(!isPlaying);
    }
}

/// <summary>Poses and movements.</summary>
public sealed class AnimationCustomizationController(IAssetUiDataProvider<AnimationUiData> provider) : StageStep<AnimationUiData>(provider,
    new("AnimationCustomization", AnimationCustomizationStarted, AnimationCustomizationStopped, "open poses category", "animation asset id"))
{
    private static IAnimationController? Movement => CustomizationContext.AnimationController;

    /// <summary>
    /// When this comparison holds there is no animation to take off, so the answer is false at
    /// once: no event is sent, the running pick span goes on and no command is made. A missing
    /// controller doesn't match and goes on to the base.
    /// </summary>
    public override Task<bool> NoneSelectedAsync(CancellationToken cancellationToken) =>
        Movement?.CurrentCollection == "" ? Task.FromResult(false) : base.NoneSelectedAsync(cancellationToken);

    /// <summary>
    /// With no controller the left side is null, which equals no item's id, so nothing is shown as
    /// worn.
    /// </summary>
    protected override bool IsWorn(string id) => Movement?.CurrentCollection == id;

    protected override ValueTask<ICommand> PutOn(AnimationUiData item) => new(new ModifyAnimationCommand(item.AssetId, Movement));

    protected override ValueTask<ICommand> TakeOff() => new(new UnequipAnimationCommand(Movement));

    protected override EngineObject? PictureOf(AnimationUiData item) => item.Thumbnail;

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(AnimationSelected, ("name", name));

    protected override void ReportNone() => AnalyticsReporter.LogEvent(NoAnimationSelected, ("LastSelectedAnimation", LastPicked));
}

/// <summary>Where the look takes place.</summary>
public sealed class SceneCustomizationController(IAssetUiDataProvider<SceneUiData> provider) : StageStep<SceneUiData>(provider,
    new("SceneCustomization", SceneListOpened, SceneListClosed, "open scene category", "scene asset id"))
{
    private static SceneController? Scene => CustomizationContext.SceneController;

    // The list may have the plain scene, too.
    protected override bool HasNone => Scene?.CurrentScene == SceneController.DefaultSceneId;

    protected override bool IsWorn(string id) => Scene?.CurrentScene == id;

    protected override ValueTask<ICommand> PutOn(SceneUiData item) => new(new ModifySceneCommand(item.AssetId, Scene));

    /// <summary>
    /// Success is judged by HasNone, which compares with DefaultSceneId. The base's test would fail
    /// if the plain scene were listed, say at index 3: FirstWorn would return 3 instead of
    /// ItemIndex.None.
    /// </summary>
    protected override ValueTask<ICommand> TakeOff() => new(new UnequipSceneCommand(Scene));

    protected override EngineObject? PictureOf(SceneUiData item) => item.Thumbnail;

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(SceneClickEvent, ("name", name));

    protected override void ReportNone() => AnalyticsReporter.LogEvent(NoSceneSelected, ("LastScene", LastPicked));
}
