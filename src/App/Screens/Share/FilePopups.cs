using Moxaris.Apps;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Engine.Video;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>What leaves the app.</summary>
public enum SavingFileType { Image = 0, Video = 1 }

/// <summary>
/// Brings to an end what was begun on the share screen, on the screen to which it leads back: there the look stands on the
/// stage, so that its video can be recorded.
/// </summary>
public sealed class FilePopups : Component
{
    [Authored] public ProcessingFilePopupWidget Processing = null!;
    [Authored] public SavingFilePopupWidget Saving = null!;

    private TavrelScreen? blocked;

    /// <param name="subject">Whom the screen has on the stage.</param>
    public static FilePopups Make(Area screen, string name, ShareSubject? subject = null)
    {
        var place = screen.Free(name);
        place.Rect.Fill();
        place.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var (processing, saving) = (FilePopupWidget.Make<ProcessingFilePopupWidget>(place, "Processing"),
            FilePopupWidget.Make<SavingFilePopupWidget>(place, "Saving"));
        (processing.Subject, saving.Subject) = (subject ?? ShareSubject.Look, subject ?? ShareSubject.Look);
        return place.Node.Add<FilePopups>(set => (set.Processing, set.Saving) = (processing, saving));
    }

    /// <summary>Shows one file a visit. The bars are away until its popup has closed.</summary>
    /// <param name="screen">Has the look on the stage by now.</param>
    public void ShowFileStatePopup(TavrelScreen screen)
    {
        var states = ServiceManager.Need<MoxarisAppStateManager>();
        var state = states.HasState(StateNames.SharingFile) ? StateNames.SharingFile : StateNames.SavingFile;
        if (!states.HasState(state)) return;
        var file = states.GetState<SavingFileType>(state);
        states.RemoveState(state);
        Block(screen);
        if (state == StateNames.SharingFile) Processing.OpenProcessingFilePopup(file);
        else Saving.OpenSavingFilePopup(file);
    }

    protected override void OnCreated()
    {
        Processing.OnPopupClose += Release;
        Saving.OnPopupClose += Release;
    }

    /// <summary>Whoever left doesn't find it when they come back. What had not begun yet would be done with the next look.</summary>
    protected override void OnDisabled()
    {
        foreach (var state in (string[])[StateNames.SharingFile, StateNames.SavingFile]) ServiceManager.TryGet<MoxarisAppStateManager>()?.RemoveState(state);
        blocked = null;
    }

    private void Block(TavrelScreen screen)
    {
        blocked = screen;
        MoxarisSceneContext.Context.HideTopHudAndNavBar(screen.Behaviour!.Visit);
    }

    private void Release()
    {
        if (blocked == null) return;
        MoxarisSceneContext.Context.ReleaseBars(blocked);
        blocked = null;
    }
}

/// <summary>Says that a file is on its way, and then how it went.</summary>
public abstract class FilePopupWidget : BottomPanelWidget
{
    private const float StatesHeight = 176, SquiggleSize = 48;

    [Authored] public CanvasGroup Doing = null!, Done = null!;
    [Authored] public Text DoingText = null!, MainText = null!, DescriptionText = null!;
    [Authored] public LoadingBar Progress = null!;
    [Authored] public OutlineButton GotItButton = null!;

    private SceneRecorderController? recorder;
    private Outcome? unread;

    [Authored] public ShareSubject Subject { get; set; } = ShareSubject.Look;

    /// <summary>The screen is free again.</summary>
    public event Action? OnPopupClose;

    public Listeners OnGotItButtonClick => GotItButton.onClick;

    public static T Make<T>(Area screen, string name) where T : FilePopupWidget, new() => screen.BottomPanel<T>(name, (panel, popup) =>
    {
        var states = panel.Free("States").Sized(-1, StatesHeight);
        var doing = states.Column("Doing", 16, alignment: ChildAlignment.MiddleCenter);
        popup.DoingText = doing.Label("Text", "", StyleSheet.Title, align: HorizontalAlign.Center);
        doing.Row("Line", alignment: ChildAlignment.MiddleCenter).Icon("Squiggle", "gesture", panel.Colors.AccentText, SquiggleSize);
        popup.Progress = doing.LoadingBar("Progress");
        var done = states.Column("Done", StyleSheet.Gap);
        popup.MainText = done.Label("Title", "", StyleSheet.Title, align: HorizontalAlign.Center);
        popup.DescriptionText = done.Label("Text", "", StyleSheet.Body, panel.Colors.SecondText, HorizontalAlign.Center);
        popup.GotItButton = done.Push().MainButton("GotIt", "Got it").PressedBy(Key.Enter, Key.Escape);
        doing.Rect.Fill();
        done.Rect.Fill();
        (popup.Doing, popup.Done) = (doing.Node.Add<CanvasGroup>(), done.Node.Add<CanvasGroup>());
    });

    public override void OnWidgetInitialized() => GotItButton.onClick.Add(() => Close().Forget());

    public async Task Close()
    {
        unread = null;
        await SlideOut();
        OnPopupClose?.Invoke();
    }

    /// <param name="work">Gives what is said at the end, and null when there is nothing to say.</param>
    protected async Task Run(string doing, Func<Task<Outcome?>> work)
    {
        SetComponentsActive(true);
        DoingText.Content = doing;
        Progress.ResetProgress();
        (Doing.Alpha, Done.Alpha) = (1, 0);
        GotItButton.SetButtonEnabledImmediate(false);
        Layout.Rebuild(PanelRectTransform);
        SetHiddenState();
        await SlideIn();
        Outcome? outcome;
        try
        {
            outcome = await work();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            outcome = new("That didn't work", (exception as VideoException)?.Advice ?? "Please try again.");
        }
        if (!this.IsAlive()) return;
        // Whoever left has closed it.
        if (!IsActiveAndEnabled) outcome?.TellElsewhere();
        else if (outcome != null) Tell(outcome);
        else await Close();
    }

    /// <summary>The video, recorded now if there is none yet. Null when somebody left meanwhile.</summary>
    protected async Task<string?> GetVideo()
    {
        if (Subject.FindVideo() is { } known) return known;
        SceneRecorderController.ResetVideo();
        recorder = ServiceManager.Need<SceneRecorderController>();
        var stage = ServiceManager.Need<LookStage>();
        stage.IsNeeded = true;
        var work = new WorkEstimate(SceneRecorderController.UsualTime);
        Progress.Follow(work);
        recorder.Progressed += work.Tell;
        try
        {
            await Subject.Record();
        }
        finally
        {
            recorder.Progressed -= work.Tell;
            recorder = null;
            stage.IsNeeded = false;
        }
        if (!SceneRecorderController.RecordingAvailable) return null;
        Progress.SetLoadingBarProgress(1, StyleSheet.Quick);
        return SceneRecorderController.CurrentPath;
    }

    /// <summary>Whoever is led away before they could read how it went hears it on the next screen.</summary>
    protected override void OnDisabled()
    {
        recorder.OrNull()?.CancelRecording();
        if (ServiceManager.TryGet<IScreenService>()?.IsInTransition == true) unread?.TellElsewhere();
        unread = null;
        base.OnDisabled();
    }

    private void Tell(Outcome outcome)
    {
        unread = outcome;
        (MainText.Content, DescriptionText.Content) = (outcome.Title, outcome.Text);
        Doing.TweenAlpha(0, Duration);
        Done.TweenAlpha(1, Duration);
        GotItButton.SetButtonEnabled(true);
    }

    protected sealed record Outcome(string Title, string Text, bool IsGood = false)
    {
        public void TellElsewhere()
        {
            var words = $"{Title}. {Text}";
            if (IsGood) PassingNotice.ShowSuccess(words);
            else PassingNotice.ShowError(words);
        }
    }
}

/// <summary>Hands a file to others.</summary>
public sealed class ProcessingFilePopupWidget : FilePopupWidget
{
    private readonly ShareMoxariAnalyticsLogger analytics = new();

    /// <summary>Pictures were shared already.</summary>
    public void OpenProcessingFilePopup(SavingFileType file) => Run(file == SavingFileType.Video ? "Making your video" : "Sharing", async () =>
    {
        if (file != SavingFileType.Video || await GetVideo() is not { } video) return null;
        var (result, target) = await ServiceManager.Need<ISharingService>().ExportVideoWithNativeShare(video, await Subject.GetTitle());
        analytics.LogShareAnalyticEventsResults(result, target, AnalyticEvents.CompleteShareClip, AnalyticEvents.TargetAppShareClip);
        return result == ShareResult.NotShared ? new("Not shared", "Your video is ready whenever you want to share it.") : null;
    }).Forget();
}

/// <summary>Puts a file into the user's gallery.</summary>
public sealed class SavingFilePopupWidget : FilePopupWidget
{
    private const float MinimumShowTime = 1;

    /// <summary>Pictures are there already.</summary>
    public void OpenSavingFilePopup(SavingFileType file) => Run(file == SavingFileType.Video ? "Making your video" : "Saving your pictures", async () =>
    {
        if (file == SavingFileType.Image)
        {
            Progress.SetLoadingBarProgress(1, MinimumShowTime);
            await Waits.Seconds(MinimumShowTime);
        }
        else if (await GetVideo() is not { } video) return null;
        else if (!await VideoHandler.SaveVideoToCameraRoll(video))
            return new("Not saved", "There may be no space left, or Moxaris may not write to your pictures.");
        return new("Saved", $"Look into the folder {MobileGalleryManager.Album} among your pictures.", IsGood: true);
    }).Forget();
}
