/*
 * Lays out the avatar editor and runs it from entering to leaving. Build makes the parts once, and
 * OnScreenInitialized connects their events to the behaviour. On entering, the avatar shows at
 * once, but the wheel and the other tools wait in StartEditing until it has loaded. Saving and
 * discarding both go through Finish, which leaves the screen only when the work succeeded. The
 * field `worn` tells whether editing has begun, and leaving sets it back to null.
 */
using System.Numerics;
using Moxaris.Accounts;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.View;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UI.WheelPanelComponents;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The parts of a screen on which people change their avatar.</summary>
[AuthoredRecord]
public sealed class AvatarScreenComponents
{
    [Authored] public MoxarisButton closeButton = null!;
    [Authored] public OutlineButton saveButton = null!;
    [Authored] public SaveRestoreWidget saveRestoreWidget = null!;
    [Authored] public BodyTypeToggle bodyTypeToggle = null!;
    [Authored] public OkCancelPopupWidget discardChangesPopup = null!;
    [Authored] public VisualizingWearableButton visualizerButton = null!;
    [Authored] public AssetsWheelPanel AssetsPanel = null!;
    [Authored] public OwnAvatarView Avatar = null!;

    /// <summary>What the whole avatar fills while nobody changes it.</summary>
    [Authored] public RectTransform interactionRecTransform = null!;
}

/// <summary>People dress and shape their avatar with the wheel, and keep it or leave it as it was.</summary>
public sealed class AvatarScreen : TavrelScreen<AvatarBehaviour>, IScreenLayout<AvatarScreen>
{
    [Authored] public AvatarScreenComponents components = new();
    /// <summary>
    /// Made once in Build, and given to the wheel anew each time ReloadWheelPanel runs.
    /// </summary>
    [Authored] public List<Category> Categories = [];

    public static void Build(AvatarScreen screen, Node root)
    {
        // The height taken by the bar, so that the avatar and the free-standing parts begin below
        // it.
        const float Top = StyleSheet.TopInset + StyleSheet.Touch + StyleSheet.Gap;
        var (parts, colors) = (screen.components, StyleSheet.Light);
        screen.Categories = WheelContents.Make();
        parts.Avatar = OwnAvatarView.Make(root, Top, StyleSheet.Gap);
        var bar = Area.Overlay(root, colors).TopRow("Bar");
        parts.closeButton = bar.IconButton("Close", "close");
        parts.saveButton = bar.Push().MainButton("Save", "Save");
        new Area(parts.saveButton.Node, colors).Sized(88, StyleSheet.Touch);
        // A button with a face of its own ends at the margin, unlike icons.
        var row = bar.Node.Get<RowLayout>()!;
        row.Padding = row.Padding with { Right = 0 };
        parts.bodyTypeToggle = bar.BodyTypeToggle("Build");
        // Takes the toggle out of the row's layout, so that showing or hiding it doesn't move the
        // buttons.
        parts.bodyTypeToggle.Node.GetOrAdd<LayoutElement>().IsIgnored = true;
        var whole = new Area(root, colors);
        parts.interactionRecTransform = whole.Free("WholeAvatar").Rect;
        parts.interactionRecTransform.Fill(0, Top, 0, StyleSheet.MainButtonHeight);
        parts.visualizerButton = VisualizingWearableButton.Make(whole, "InScene");
        var eye = parts.visualizerButton.Node.Rect!;
        // Hangs from the upper right corner, moved in by the margin and down past the bar.
        eye.Pin(Vector2.One, new(-StyleSheet.Margin, -Top - StyleSheet.Gap));
        // Needs the viewport of the avatar view, which therefore is made before.
        parts.AssetsPanel = whole.Wheel("Wheel", parts.Avatar.AvatarViewport);
        parts.discardChangesPopup = whole.DiscardAvatarQuestion("Discard");
        parts.saveRestoreWidget = whole.SavingPanel("Saving");
        // Comes last because it takes the wheel, the categories and the saving panel.
        whole.DesignButtons(parts.AssetsPanel, screen.Categories, parts.saveRestoreWidget);
    }

    public override void CleanUp() => components.AssetsPanel.CleanUp();

    public void ReloadWheelPanel()
    {
        // OnPreEnteringScreen has hidden the wheel, so it is shown again before it gets its
        // categories.
        components.AssetsPanel.Node.IsActive = true;
        components.AssetsPanel.LoadCategories(Categories);
    }

    protected override void OnScreenInitialized()
    {
        components.saveButton.onClick.Add(() => Logic.OnSaveClick().Forget());
        components.closeButton.onClick.Add(() => Logic.OnRestoreClick().Forget());
        components.visualizerButton.Clicked += isOn => Logic.VisualizeMoxariClick(isOn);
        components.AssetsPanel.PickFailed += () => PassingNotice.ShowError(LivePicks.Failure);
    }
}

public sealed class AvatarBehaviour(
    AvatarScreen screen, IScreenService screens, IUserUnifiedMoxari avatar, IAccountService account, SceneTemplateController place,
    VirtualCameraController<MoxarisVirtualCameraCatalog> cameras) : BehaviourBase(screen)
{
    /// <summary>
    /// Null until StartEditing has found the avatar loaded, and again after leaving.
    /// </summary>
    private WornLately? worn;
    /// <summary>
    /// Shared by saving and discarding, so while one runs, a click for the other does nothing.
    /// </summary>
    private bool isBusy;
    private (int, int[], bool)? placeBefore;

    /// <summary>Whoever has changed a design goes on beside it. Until the avatar has come, the wheel is empty.</summary>
    public override object? Place
    {
        // Somebody who leaves before the avatar has loaded keeps the place they came with. The
        // wheel's own place must be read before OnPostLeavingScreen sets `worn` to null.
        get => worn == null ? placeBefore : Parts.AssetsPanel.wheelPanel!.Place;
        // Null is accepted and means no place; a value of any type but this tuple throws.
        set => placeBefore = ((int, int[], bool)?)value;
    }

    private AvatarScreenComponents Parts => screen.components;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        Parts.visualizerButton.IsSelected = false;
        // Switches on the wheel and the body type toggle too, which are hidden again just below.
        // Of these four parts only the save and close buttons stay visible until the avatar is
        // there.
        ShowTools(true);
        Parts.Avatar.Show();
        // They all need the avatar.
        Parts.AssetsPanel.Node.IsActive = Parts.bodyTypeToggle.Node.IsActive = Parts.visualizerButton.Node.IsActive = false;
        // StartEditing enables it once there is an avatar to save.
        Parts.saveButton.SetButtonEnabledImmediate(false);
        account.KeepSignIn();
        // Not awaited, so the screen opens, and can be closed, while the avatar is still loading.
        StartEditing(Visit).Forget();
    }

    // The next screen may show the same avatar, and it whole.
    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        cameras.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
        Parts.AssetsPanel.Dress();
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        Parts.AssetsPanel.ResetPanel();
        Parts.Avatar.Hide();
        // Who changes a worn design meanwhile comes back, and decides then.
        if (toScreen?.ScreenId != ScreenName.CustomWearableEditScreen) OwnAvatarEditor.KeepPicksAfter(Task.CompletedTask).Forget();
        // May be null here, when the screen was left before the avatar had loaded.
        worn?.Dispose();
        worn = null;
    }

    /// <summary>
    /// Asks only when the app ends. A change of screen gets true without a question, and
    /// OnPostLeavingScreen then deals with the picks.
    /// </summary>
    protected internal override async Task<bool> MayLeave(bool appEnds) =>
        !appEnds || await OwnAvatarEditor.MayEnd(Parts.discardChangesPopup, Task.CompletedTask);

    public async Task OnSaveClick()
    {
        var controller = avatar.Controller;
        // Logged before saving, so failed tries count too. A missing controller or list is logged
        // as an empty string, and two ids "a" and "b" as "a,b".
        AnalyticsReporter.LogEvent(AnalyticEvents.SaveMoxariEvent, ("equippedWearables", string.Join(',', controller?.Outfit?.EquippedAssetIds ?? [])),
            ("equippedBlendShapes", string.Join(',', controller?.BlendShapes?.EquippedAssetIds ?? [])));
        await Finish("Saving Your Moxari...", avatar.SaveChangesAsync, "Your avatar could not be saved. Please try again.");
    }

    public async Task OnRestoreClick()
    {
        // Without changes the screen is left at once. With changes, a yes discards them and then
        // leaves, and a no stays with everything kept.
        if (!avatar.IsDirty) await ChangeScreen();
        else if (await Parts.discardChangesPopup.AskAsync()) await OnConfirmDiscardChanges();
    }

    public async Task OnConfirmDiscardChanges()
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.RestoreAvatarEvent);
        await Finish("Restoring Your Moxari...", avatar.DiscardChangesAsync, "Your avatar could not be restored. Please try again.");
    }

    /// <summary>Shows the avatar as it stands in its home, without all that changes it.</summary>
    public void VisualizeMoxariClick(bool isOn)
    {
        // The visualizer button isn't among the tools, so it stays visible as the way back.
        ShowTools(!isOn);
        cameras.UpdateViewportInFocusCameras(isOn ? Parts.interactionRecTransform : Parts.Avatar.AvatarViewport);
        if (isOn)
        {
            cameras.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
            Parts.AssetsPanel.Dress();
            place.BuildCurrentlyAppliedBackground().Forget();
            return;
        }
        // Undoes the background built above before the wheel takes the view back.
        place.SetToDefaultValues();
        Parts.AssetsPanel.Focus();
    }

    public Task ChangeScreen() => screens.TransitionTo<SceneCreatorScreen>();

    private void ShowTools(bool isOn)
    {
        // Activity is set on the nodes, so whatever lies below them, such as the design buttons of
        // the wheel, goes along.
        foreach (var part in (Component[])[Parts.AssetsPanel, Parts.bodyTypeToggle, Parts.saveButton, Parts.closeButton]) part.Node.IsActive = isOn;
    }

    private async Task StartEditing(CancellationToken leaving)
    {
        // The avatar took this frame, or is still missing: it may need a second try.
        await Waits.Until(() => avatar.IsLoaded, leaving);
        // The controller is taken only after the wait, as it can be null before the avatar has
        // loaded.
        worn = new(avatar.Controller!);
        screen.ReloadWheelPanel();
        // Only now does the wheel have categories among which a place can be found again.
        if (placeBefore is { } place) Parts.AssetsPanel.wheelPanel!.Place = place;
        Parts.bodyTypeToggle.Node.IsActive = Parts.visualizerButton.Node.IsActive = true;
        Parts.bodyTypeToggle.InitBodyDeform();
        Parts.saveButton.SetButtonEnabled(true);
    }

    /// <summary>Leaves the screen once that is done. After a failure, everything is as it was before.</summary>
    private async Task Finish(string message, Func<Task> work, string problem)
    {
        if (isBusy) return;
        isBusy = true;
        // Taken before the work starts, to tell afterwards whether this visit has ended.
        var left = Visit;
        try
        {
            // Gives false instead of going on when the work failed; the user then stays here and
            // is told the problem.
            var isDone = await Parts.saveRestoreWidget.During(message, work);
            // A link may have led away meanwhile.
            if (left.IsCancellationRequested) return;
            if (isDone) await screens.LeaveBy(ChangeScreen, left);
            else Parts.saveRestoreWidget.TellFailure(problem);
        }
        finally
        {
            // Runs on failure and on the early return as well, so that the buttons work again.
            isBusy = false;
        }
    }
}
