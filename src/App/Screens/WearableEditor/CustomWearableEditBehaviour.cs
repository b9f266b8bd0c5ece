using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Presenter;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.View;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UGCW.Basic;
using Moxaris.UI.Widgets;
using Newtonsoft.Json;

namespace Moxaris.Screens;

/// <summary>
/// Has one design edited: a new one on the template that the last screen named, or a stored one that it handed over. Flows
/// put a subclass in its place that leads elsewhere afterwards.
/// </summary>
public partial class CustomWearableEditBehaviour(CustomWearableEditScreen? screen, IScreenService screens, MoxarisAppStateManager states,
    ICustomWearableService designing, IWearableService wearables, IDataRepository<Style> keptStyles,
    WearableSkinIconService icons, IUserUnifiedMoxari avatar) : BehaviourBase(screen)
{
    private bool hasEntered, isForAvatar;
    private WearablePerformer? place;
    private UgcwEditorView? editorView;
    private IUgcwEditorPresenter? editor;
    private StagedWearable? garment;
    private Wearable? wearable;
    private Opened? opened;

    /// <summary>The design as it was when it was opened, or last stored. Null once it may go.</summary>
    private Wearable? kept;

    /// <summary>What is edited, as the last screen named it.</summary>
    public override object? Subject { get => opened; set => opened = (Opened?)value; }

    /// <summary>On which template. Empty for a stored design that was handed over by itself.</summary>
    protected string _TemplateId => opened?.TemplateId ?? "";

    protected IScreenService _ScreenService => screens;

    protected MoxarisAppStateManager _AppStates => states;

    protected IWearableService _WearableService => wearables;

    protected CustomWearableEditScreen _Screen => GetOwnerScreenAs<CustomWearableEditScreen>()!;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        if (IsOnlyAside(fromScreen?.ScreenId)) return;
        (hasEntered, wearable) = (false, null);
        // The wheel opened the editor, and gets the design.
        isForAvatar = screens.PreviousScreenId == ScreenName.AvatarScreen;
        place = StagedWearable.MakePlace();
        editorView = new Area(_Screen.Node, StyleSheet.Light).WearableEditor("Editor");
        // Below the dialogs.
        (editorView.Node.SiblingIndex, editorView.Node.IsActive) = (1, false);
        LoadEditor(FindWearableToEdit(), Visit).Forget();
    }

    public override void OnPostEnteringScreen(Screen? fromScreen) => hasEntered = true;

    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        if (IsOnlyAside(toScreen?.ScreenId)) return;
        StagedWearable.LeavePlace(place);
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        if (IsOnlyAside(toScreen?.ScreenId)) return;
        editor?.Dispose();
        editorView.OrNull()?.Node.Destroy();
        garment?.Dispose();
        place.OrNull()?.Node.Destroy();
        (editor, editorView, garment, place) = (null, null, null, null);
        (wearableId, kept, opened) = (null, null, null);
        // What was picked in the wheel has waited for its user to come back.
        if (isForAvatar && toScreen?.ScreenId != ScreenName.AvatarScreen) OwnAvatarEditor.KeepPicksAfter(Task.CompletedTask).Forget();
    }

    /// <summary>The design is still there when developers come back from their menu.</summary>
    protected internal override bool IsOnlyAside(string? screenId) => screenId == ScreenName.DevToolsScreen;

    protected virtual void OnSaveClicked()
    {
        if (isForAvatar) SaveWearableAsync(equipAfter: true).Forget();
        else ShowSavePopup();
    }

    /// <summary>The user gives the design up.</summary>
    protected virtual void OnPopupOkButtonClick() => GoBack().Forget();

    protected internal override async Task<bool> MayLeave(bool appEnds)
    {
        // Nobody is asked about what they just chose to save, and whoever hears that it failed decides there first.
        await Waits.Until(() => !isSaving && _Screen.savePopup.Chosen == null && !_Screen.errorPopup._closeButton.IsActiveAndEnabled);
        if (editor != null) await editor.RegionEditor.GetLastPickAsync();
        if (kept != null && editor?.Export()?.IsEquivalentTo(kept) == false && !await _Screen.discardPopup.AskAsync()) return false;
        return !appEnds || !isForAvatar || await OwnAvatarEditor.MayEnd(_Screen.avatarQuestion, Task.CompletedTask);
    }

    public void GiveUp()
    {
        kept = null;
        OnPopupOkButtonClick();
    }

    public void GoOnEditing()
    {
        if (editorView is not { } view || editor == null) return;
        view.Node.IsActive = true;
        if (view.GetViewportForState(editor.State) is { } viewport) garment!.ShowIn(viewport);
    }

    /// <summary>What the last screen handed over is taken, whatever it is. Whoever comes back finds what they had opened.</summary>
    private Wearable? FindWearableToEdit()
    {
        var handed = new Opened(Take(StateNames.TemplateId), Take(StateNames.WearableId), Take(StateNames.WearableJson));
        if (handed.HasSomething) opened = handed;
        wearableId = null;
        if (opened is { IsStored: true, WearableId: var id, Json: var json })
        {
            wearableId = id;
            try
            {
                if (JsonConvert.DeserializeObject<Wearable>(json) is { } stored) return stored;
            }
            catch (JsonException exception)
            {
                CrashReporter.LogHandledException(exception);
            }
            GoBackToPreviousScreen("Could not deserialize wearable id: " + id).Forget();
            return null;
        }
        if (_TemplateId.Length > 0) return new() { TemplateId = _TemplateId };
        GoBackToPreviousScreen("Invalid template id").Forget();
        return null;

        string Take(string state)
        {
            var value = states.GetState<string>(state) ?? "";
            states.RemoveState(state);
            return value;
        }
    }

    private async Task LoadEditor(Wearable? design, CancellationToken left)
    {
        if (design == null) return;
        _Screen.loadingIcon.Show();
        _Screen.leaveButton.Node.IsActive = true;
        try
        {
            // Making the editor took this frame.
            await Waits.NextFrame(left);
            var template = await designing.Templates.GetWearableTemplateAsync(design.TemplateId);
            if (left.IsCancellationRequested) return;
            if (template == null)
            {
                await GoBackToPreviousScreen("Could not get the template information for the template id: " + design.TemplateId, mayOpenLater: true);
                return;
            }
            var validator = designing.Validator;
            validator.ValidateWearable(design, template, validateSubModels: true);
            var shown = await designing.Renderer.RenderWearableAsync(design);
            if (left.IsCancellationRequested)
            {
                shown.Dispose();
                return;
            }
            garment = ServiceManager.Make<StagedWearable>(_Screen.viewportController, place!, shown);
            // After the first picture of the garment, in a frame of its own.
            await Waits.NextFrame();
            if (left.IsCancellationRequested) return;
            StartEditing(design, template, validator);
        }
        catch (Exception exception) when (!left.IsCancellationRequested)
        {
            CrashReporter.LogHandledException(exception);
            await GoBackToPreviousScreen("Could not render the wearable with template id: " + design.TemplateId, mayOpenLater: true);
        }
        finally
        {
            if (!left.IsCancellationRequested)
            {
                _Screen.loadingIcon.Hide();
                _Screen.leaveButton.Node.IsActive = false;
            }
        }
    }

    private void StartEditing(Wearable design, WearableTemplate template, ITemplateValidator validator)
    {
        editorView!.Node.IsActive = true;
        editor = new UgcwEditorPresenter(validator, keptStyles);
        garment!.Follow(editor);
        editor.SaveClicked += OnSaveClicked;
        editor.QuitClicked += () => OnQuitClicked().Forget();
        editor.InitializeEditor(design, template, editorView);
        kept = editor.Export();
        if (MoxarisSceneContext.Context.DevTools.UgcwQAToolsEnabled)
        {
            editorView.QaTool.Initialize(template, garment.Render, editor, keptStyles);
            editorView.QaTool.WearableBoundsChanged += garment.Frame;
        }
        // It is there at once, and glides only from then on.
        _Screen.viewportController.Cut();
    }

    private void ShowSavePopup()
    {
        editorView!.Node.IsActive = false;
        garment!.ShowIn(_Screen.lookingAwesomeViewport);
        garment.Rest();
        _Screen.savePopup.Show();
    }

    private async Task OnQuitClicked()
    {
        if (await MayLeave(appEnds: false)) GiveUp();
    }

    private async Task GoBackToPreviousScreen(string errorMessage, bool mayOpenLater = false)
    {
        CrashReporter.LogError($"[{nameof(CustomWearableEditBehaviour)}] Going back to previous screen.\nError: {errorMessage}");
        var (left, subject) = (Visit, opened);
        // While a screen comes in, there is no way back.
        if (!hasEntered || screens.IsInTransition) await Waits.Until(() => hasEntered && !screens.IsInTransition, left);
        if (left.IsCancellationRequested) return;
        await GoBack();
        const string Problem = "This design can't be opened.";
        if (!mayOpenLater) PassingNotice.ShowError(Problem);
        else
            PassingNotice.ShowError(Problem, () => screens.TransitionTo<CustomWearableEditScreen>(prepare: next => next.Behaviour!.Subject = subject).Forget(),
                () => !screens.IsInTransition);
    }

    private Task GoBack() => screens.GoBack();

    /// <summary>A stored design, or else a template for a new one.</summary>
    private sealed record Opened(string TemplateId, string WearableId, string Json)
    {
        public bool IsStored => WearableId.Length > 0 && Json.Length > 0;

        public bool HasSomething => IsStored || TemplateId.Length > 0;
    }
}
