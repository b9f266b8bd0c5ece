/*
 * Shows the list of settings and carries out its entries: going to other screens, opening public
 * pages or the mail program, logging out and switching notifications. The screen builds the rows
 * and hands most presses to the behaviour, which does the navigation and works with the stored
 * states. The notification switch turns at once, but the behaviour stores the choice or asks for
 * permission only after a short pause, and after asking sets the switch to what is stored. A state
 * left by the report form makes a toast appear on entering.
 */
using Moxaris.Apps;
using Moxaris.Engine.Device;
using Moxaris.Engine.Text;
using Moxaris.Notifications;
using Moxaris.Notifications.Local;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Everything about the user's account, help, and the app itself.</summary>
public sealed class SettingsScreen : TavrelScreen<SettingsBehaviour>, IScreenLayout<SettingsScreen>
{
    /// <summary>
    /// How long a press on the switch waits for another one before it takes effect.
    /// </summary>
    private const int SwitchMilliseconds = 200;

    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public MoxarisButton _myAccount = null!;
    [Authored] public MoxarisButton _socialMediaLinks = null!;
    [Authored] public MoxarisButton _fileAReport = null!;
    [Authored] public MoxarisButton _blockedUsers = null!;
    [Authored] public MoxarisButton _turnOffNotifications = null!;
    [Authored] public MoxarisButton _supportButton = null!;
    [Authored] public MoxarisButton _policyButton = null!;
    [Authored] public MoxarisButton _termsButton = null!;
    [Authored] public MoxarisButton _guidelinesButton = null!;
    [Authored] public MoxarisButton _virtuesButton = null!;
    [Authored] public MoxarisButton _logoutButton = null!;
    [Authored] public Text _version = null!;
    [Authored] public OkCancelPopupWidget _logoutDialog = null!;
    [Authored] public ToggleIndicator _toggleIndicator = null!;
    [Authored] public ToastMessage _toastMessage = null!;
    [Authored] public OkCancelPopupWidget _openPushSettings = null!;

    /// <summary>
    /// Counts presses on the switch, so that a waiting press can tell whether a later one has come.
    /// </summary>
    private int lastFlip;

    public ToggleIndicator ToggleIndicator => _toggleIndicator;

    public ToastMessage ToastMessage => _toastMessage;

    public OkCancelPopupWidget OpenPushSettings => _openPushSettings;

    public static void Build(SettingsScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen._backButton = page.BackButton("Back");
        page.Label("Title", "Settings", StyleSheet.Headline);
        var list = page.Scroll("Entries", StyleSheet.GroupGap, new(0, 0, StyleSheet.Gap, StyleSheet.BottomInset));

        var you = Group("You");
        screen._myAccount = Entry(you, "Account", "My account", "account_circle");
        screen._blockedUsers = Entry(you, "Blocked", "Blocked people", "block");
        screen._turnOffNotifications = Entry(you, "Notifications", "Notifications", "notifications", row => screen._toggleIndicator = Indicator(row));
        var help = Group("Help");
        screen._fileAReport = Entry(help, "Report", "Report somebody", "error");
        screen._supportButton = Entry(help, "Support", "Write to us", "mail");
        var about = Group("About");
        screen._socialMediaLinks = Entry(about, "Follow", "Follow us", "favorite");
        screen._guidelinesButton = Entry(about, "Guidelines", "Community guidelines", "group");
        screen._virtuesButton = Entry(about, "Virtues", "Our virtues", "kid_star");
        screen._policyButton = Entry(about, "Privacy", "Privacy policy", "visibility");
        screen._termsButton = Entry(about, "Terms", "Terms of service", "info");

        screen._logoutButton = list.TextButton("LogOut", "Log out", list.Colors.Bad);
        screen._version = list.Label("Version", "", StyleSheet.Caption, list.Colors.SecondText, HorizontalAlign.Center);

        // Built on the root and not on the page, which keeps the toast and the dialogs out of the
        // page's column.
        var top = new Area(root, StyleSheet.Light);
        screen._toastMessage = top.FloatingToast();
        screen._logoutDialog = top.Dialog<LogoutDialog>("LogOutQuestion", "Log out?", "Your avatar and your looks wait for you.", (panel, dialog) =>
        {
            dialog.OkButton = panel.MainButton("Ok", "Log out");
            dialog.CancelButton = panel.TextButton("Cancel", "Stay", panel.Colors.SecondText);
        });
        // The page shows through, as behind all dialogs.
        screen._logoutDialog.shadowImage!.Node.Add<CanvasGroup>(set => set.Alpha = StyleSheet.Shade.A);
        // There is nothing to decide here, so it has no cancel text, and OnPromptResponse doesn't
        // read the answer.
        screen._openPushSettings = top.Question("PushQuestion", "Notifications are off",
            "You said no to them. Switch them on here whenever you want them after all.", "OK", cancel: null);

        // The name serves as node name and as visible header. What comes back is the card under
        // the header, so entries land inside the card and not beside it.
        Area Group(string name)
        {
            var group = list.Column(name, StyleSheet.Gap);
            group.Label("Header", name, StyleSheet.Strong, list.Colors.SecondText);
            return group.Card("Rows", 0, 0);
        }

        // Without an end the row closes with a chevron. The notifications row passes its own end
        // and gets a switch in that place.
        static MoxarisButton Entry(Area group, string name, string label, string symbol, Action<Area>? end = null) =>
            group.AnimatedButton(name, -1, 56, content =>
            {
                var row = content.Row("Row", 12, new(16, 16, 0, 0));
                row.Rect.Fill();
                row.Icon("Icon", symbol, row.Colors.SecondText);
                row.Label("Label", label, StyleSheet.Body);
                row.Push();
                if (end == null) row.Icon("Next", "chevron_right", row.Colors.Disabled);
                else end(row);
            });

        static ToggleIndicator Indicator(Area row)
        {
            // The switch only displays a value. Track and knob are no hit targets, so a press on
            // them counts for the row's button, whose handler turns the switch.
            var area = row.Free("Indicator", 52, 32);
            var (track, knob) = area.SwitchFace();
            (track.IsHitTarget, knob.IsHitTarget) = (false, false);
            return area.Node.Add<ToggleIndicator>(set =>
                (set._backround, set._slider, set._isOnColor, set._isOffColor) = (track, knob, row.Colors.Accent, row.Colors.Line));
        }
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // Done on each entry, so the row can be pressed again even if it was disabled during an
        // earlier visit.
        EnableFileAReportFeature();
        base.OnPreEnteringScreen(fromScreen);
    }

    public void EnableFileAReportFeature() => _fileAReport.SetButtonEnabled(true);

    /// <summary>
    /// Only moves the switch; nothing is asked or stored, so it can follow the stored choice
    /// without starting a new request.
    /// </summary>
    public void UpdateNotificationsToggleIndicator(bool value) => ToggleIndicator.IsOn = value;

    protected override void OnScreenInitialized()
    {
        _version.Content = "V" + BuildMetaData.Version;
        _backButton.onClick.Add(() => Logic.BackButtonClick().Forget());
        _myAccount.onClick.Add(() => Logic.OnMyAccountClick().Forget());
        _blockedUsers.onClick.Add(() => Logic.OnBlockedUsersClick().Forget());
        _fileAReport.onClick.Add(() => Logic.OnFileAReportClick().Forget());
        _turnOffNotifications.onClick.Add(() => OnTurnOffNotifications().Forget());
        _supportButton.onClick.Add(Logic.SupportButtonClick);
        _policyButton.onClick.Add(PublicPages.PrivacyPolicy);
        _termsButton.onClick.Add(PublicPages.TermsOfService);
        _guidelinesButton.onClick.Add(PublicPages.CommunityGuidelines);
        _virtuesButton.onClick.Add(PublicPages.CommunityVirtues);
        _socialMediaLinks.onClick.Add(PublicPages.SocialMedia);
        // This press only opens the question. Signing out hangs on the dialog's OK button, wired
        // below.
        _logoutButton.onClick.Add(() => _logoutDialog.Show());
        _logoutDialog.OnOkButtonClicked.Add(Logic.LogoutButtonClick);
    }

    /// <summary>The switch answers at once. Of quick presses only the last one asks for anything.</summary>
    private async Task OnTurnOffNotifications()
    {
        // Three presses within 200 milliseconds get the numbers 1, 2 and 3. When their waits end,
        // lastFlip is 3, so the first two do nothing and the third passes on where the switch
        // stands by then. Two quick presses put the switch back, and that value is still passed
        // on.
        var flip = ++lastFlip;
        ToggleIndicator.IsOn = !ToggleIndicator.IsOn;
        await Waits.Milliseconds(SwitchMilliseconds, Lifetime);
        if (flip == lastFlip) await Logic.OnTurnOffNotifications(ToggleIndicator.IsOn);
    }
}

public sealed class SettingsBehaviour(
    SettingsScreen screen, IScreenService screens, MoxarisAppStateManager states, LocalNotificationService notifications) : BehaviourBase(screen)
{
    private const string NotificationsOnText = "Successfully turned on notifications";
    private const string NotificationsOffText = "Successfully turned off notifications";
    private const string ReportSubmittedText = "Your report was submitted.";
    private const float ToastFade = 0.5f, ToastSeconds = 1;

    /// <summary>
    /// True from the permission request until its answer is handled, including the dialog that may
    /// follow a refusal.
    /// </summary>
    private bool isAsking;

    /// <summary>
    /// Someone who has never chosen counts as having notifications on. HasState is asked first to
    /// tell that case from a stored false.
    /// </summary>
    private bool AreNotificationsOn =>
        !states.HasState(NotificationStateNames.AreNotificationsEnabled) || states.GetState<bool>(NotificationStateNames.AreNotificationsEnabled);

    public override void OnPreEnteringScreen(Screen? fromScreen) => screen.UpdateNotificationsToggleIndicator(AreNotificationsOn);

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        // ReportIssueBehaviour sets this state just before it comes here after a sent report. It
        // is cleared before the toast is shown, so the next entry stays quiet.
        if (!states.GetState<bool>(StateNames.DisplayReportIssueToast)) return;
        states.SetState(StateNames.DisplayReportIssueToast, false);
        screen.ToastMessage.ShowMessageSuccess(ToastFade, ToastSeconds, ReportSubmittedText);
    }

    public Task BackButtonClick() => screens.GoBack(TransitionType.None, TransitionType.SlideLeft);

    public Task OnMyAccountClick() => screens.TransitionTo<AccountScreen>(TransitionType.SlideLeft);

    public Task OnBlockedUsersClick() => screens.TransitionTo<BlockedUsersScreen>(TransitionType.SlideLeft);

    public Task OnFileAReportClick() => screens.TransitionTo<ReportIssueScreen>(TransitionType.SlideLeft);

    public void SupportButtonClick()
    {
        Log.Info("Opening mail app...");
        Browser.Open("mailto:" + AppSettings.SupportContact);
    }

    public void LogoutButtonClick()
    {
        // Logged before the attempt, so a logout that fails is counted as well.
        AnalyticsReporter.LogEvent(AnalyticEvents.LogoutEvent);
        try
        {
            MoxarisAppManager.SignOut();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // A failed file access is handled here because the person stays logged in and has to
            // be told. Other exceptions go on to the caller.
            CrashReporter.LogHandledException(exception);
            PassingNotice.ShowError("You are still logged in. " + SignInBehaviourBase.Unwritable);
        }
    }

    /// <summary>
    /// Handles both directions, whatever its name says. Switching off needs no permission and is
    /// stored at once; switching on depends on the answer to the permission request.
    /// </summary>
    public async Task OnTurnOffNotifications(bool isOn)
    {
        if (!isOn)
        {
            AnalyticsReporter.LogEvent(NotificationAnalyticEvents.NotificationsToggledOff);
            screen.ToastMessage.ShowMessageSuccess(ToastFade, ToastSeconds, NotificationsOffText);
            NotificationChoice.Store(states, false);
            return;
        }
        // One question at a time; its answer also says what the switch shows.
        if (isAsking) return;
        isAsking = true;
        try
        {
            // Waits for the whole handling of the answer, so the switch is corrected only after a
            // dialog about a refusal has been closed.
            await OnPromptResponse(await notifications.RequestPermission());
        }
        finally
        {
            isAsking = false;
            // Runs after an exception too. The switch was turned on at the press, so it is read
            // back from the stored choice: a refusal turns it off again, and a request that failed
            // before storing anything restores the earlier value. The screen may be gone by then,
            // hence the check.
            if (screen.IsAlive()) screen.UpdateNotificationsToggleIndicator(AreNotificationsOn);
        }
    }

    /// <summary>
    /// Stores the answer before anything is shown, because the switch is later set from the stored
    /// value.
    /// </summary>
    public async Task OnPromptResponse(bool isOn)
    {
        AnalyticsReporter.LogEvent(isOn ? NotificationAnalyticEvents.NotificationsToggledOn : NotificationAnalyticEvents.NotificationsToggledOff);
        NotificationChoice.Store(states, isOn);
        // A yes also removes the remembered refusal, so a later no counts as the first again. The
        // first no is only remembered, without a message; from the second on, the dialog explains
        // that notifications are off.
        if (isOn)
        {
            states.RemovePermanentState(NotificationStateNames.PushNotificationsRejected);
            screen.ToastMessage.ShowMessageSuccess(ToastFade, ToastSeconds, NotificationsOnText);
        }
        else if (!states.HasState(NotificationStateNames.PushNotificationsRejected))
            states.SetPermanentState(NotificationStateNames.PushNotificationsRejected, true);
        else await screen.OpenPushSettings.ShowAndWaitInputAsync();
    }
}
