/*
 * Lets someone report another user, first by giving their contact details and then by describing
 * what happened. The screen class builds both forms, turns presses into events and shows results;
 * the behaviour validates, creates the contact and the ticket through the help desk, and answers
 * with events of its own. It listens to the screen only between its OnPreEnteringScreen and
 * OnPreLeavingScreen. Sending goes on after the screen is left, so the behaviour remembers the
 * last report and its task, and uses them to refill the form and to decide whether leaving needs a
 * question.
 */
using Moxaris.Accounts;
using Moxaris.Api.Helpdesk;
using System.Net.Mail;
using System.Text.RegularExpressions;
using Moxaris.Apps;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Reports somebody to the support team, in two steps: who writes, and what happened.</summary>
public sealed class ReportIssueScreen : TavrelScreen<ReportIssueBehaviour>, IScreenLayout<ReportIssueScreen>
{
    private const string DefaultUploadImageText = "Upload image";
    private const int PathLetters = 28;

    [Authored] public Node _contactFormView = null!, _reportFormView = null!;
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public InputField _firstNameField = null!, _lastNameField = null!, _emailField = null!;
    [Authored] public Node _firstNameError = null!, _lastNameError = null!, _emailError = null!;
    [Authored] public OutlineButton _submitContactInfoButton = null!;
    [Authored] public Spinner _contactSpinner = null!;
    [Authored] public InputField _violatorField = null!, _descriptionField = null!, _urlField = null!;
    [Authored] public Button _uploadImageButton = null!, _removeImageButton = null!;
    [Authored] public Node _violatorError = null!, _descriptionError = null!, _linkError = null!;
    [Authored] public Text _uploadStatusText = null!;
    [Authored] public Spinner _reportSpinner = null!;
    [Authored] public OutlineButton _submitReportButton = null!;
    [Authored] public OkCancelPopupWidget DiscardQuestion = null!;

    public event Action? OnBackButtonClick;

    public event Action? OnFileUploadClick;

    public event Action? OnFileRemoveClick;

    /// <summary>Gets the first name, the last name and the mail address.</summary>
    public event Action<string, string, string>? OnContactInfoSubmit;

    /// <summary>Gets the reported user's name, the description and the link.</summary>
    public event Action<string, string, string>? OnReportFormSubmit;

    public static void Build(ReportIssueScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen._backButton = page.BackButton("Back");

        var contact = Form("Contact", "Report somebody", "First, who are you? We write to you if we have a question.");
        (screen._firstNameField, screen._firstNameError) = Field(contact, "FirstName", "First name", "2 to 20 letters, please.");
        (screen._lastNameField, screen._lastNameError) = Field(contact, "LastName", "Last name", "2 to 20 letters, please.");
        (screen._emailField, screen._emailError) = Field(contact, "Email", "E-mail", "This isn't an e-mail address.");
        contact.Push();
        screen._submitContactInfoButton = contact.MainButton("Next", "Next");

        var report = Form("Report", "What happened?", "Nobody else reads what you write here.");
        (screen._violatorField, screen._violatorError) = Field(report, "Violator", "Their username", "4 to 20 letters, digits or underscores.");
        (screen._descriptionField, screen._descriptionError) = Field(report, "Description", "What they did", "Please say what happened.", lines: 4);
        (screen._urlField, screen._linkError) = Field(report, "Link", "A link, if there is one", "This link is too short.");
        var picture = report.Row("Picture", 12).Sized(-1, StyleSheet.Touch);
        picture.Icon("Icon", "photo_library", picture.Colors.SecondText);
        screen._uploadStatusText = picture.Label("Status", DefaultUploadImageText, StyleSheet.Body);
        new Area(screen._uploadStatusText.Node, picture.Colors).Stretched();
        screen._removeImageButton = picture.IconButton("Remove", "close", picture.Colors.SecondText);
        // The row itself becomes the upload button, so a press beside the icon or the text counts
        // too. The clear image adds no colour to it.
        picture.Node.Add<Image>(set => set.Color = Color.Clear);
        screen._uploadImageButton = picture.Node.Add<Button>();
        report.Push();
        screen._submitReportButton = report.MainButton("Send", "Send");

        (screen._contactFormView, screen._reportFormView) = (contact.Node, report.Node);
        (screen._contactSpinner, screen._reportSpinner) = (page.BusySpinner(), page.BusySpinner());
        screen.DiscardQuestion = new Area(root, StyleSheet.Light).Question("DiscardReport", "Leave without sending?",
            "What you wrote isn't sent yet.", "Discard report", "Keep writing", ButtonTone.Bad);

        // Both forms are stretched columns of the same page; ShowForm later leaves just one of
        // them active.
        Area Form(string name, string title, string text)
        {
            var form = page.Column(name, StyleSheet.Gap).Stretched();
            form.Label("Title", title, StyleSheet.Headline);
            form.Label("Text", text, StyleSheet.Body, form.Colors.SecondText);
            form.Gap(StyleSheet.Gap);
            return form;
        }

        // Returns the field together with the node of its error text. The wording is fixed here;
        // afterwards only the node is switched on and off.
        static (InputField, Node) Field(Area form, string name, string hint, string error, int lines = 1)
        {
            var field = form.Field(name, hint, lines);
            return (field, form.Label(name + "Error", error, StyleSheet.Small, form.Colors.Bad).Node);
        }
    }

    /// <summary>Who writes stays known, so only what happened can be lost.</summary>
    public bool HasReport => _removeImageButton.Node.IsActive || ReportFields.Any(written => !string.IsNullOrWhiteSpace(written.Value));

    /// <summary>
    /// The order counts: ShowReport pairs these by position with the violator, the description and
    /// the link.
    /// </summary>
    private InputField[] ReportFields => [_violatorField, _descriptionField, _urlField];

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // The behaviour's entering step may put an unsent report back into the form, so the form
        // has to be emptied before that; a reset afterwards would wipe it out.
        ResetScreen();
        base.OnPreEnteringScreen(fromScreen);
    }

    /// <summary>
    /// Invalid input and a failed request both arrive as false and keep the contact form in view;
    /// only true opens the second form.
    /// </summary>
    public void HandleContactInfoComplete(bool success)
    {
        _contactSpinner.Hide();
        ShowForm(isReport: success);
    }

    /// <summary>
    /// The spinner has to go either way, so the result isn't read. After a success the behaviour
    /// leaves the screen itself, and after a failure the texts stay for another try.
    /// </summary>
    public void HandleReportFormSubmitted(bool success) => _reportSpinner.Hide();

    /// <summary>A long path loses its beginning.</summary>
    public void HandleFileAttached(string path)
    {
        // A path of up to 28 characters is shown whole. One of 40 loses its first 12 and becomes
        // three dots plus the last 28, which keeps the end with the file name.
        _uploadStatusText.Content = path.Length <= PathLetters ? path : "..." + path[^PathLetters..];
        (_uploadImageButton.Interactable, _removeImageButton.Node.IsActive) = (false, true);
    }

    /// <summary>
    /// RemoveImage runs first, so no earlier picture stays when the new report has none. It also
    /// raises OnFileRemoveClick, which clears the behaviour's attachedImagePath while that listens;
    /// a caller that needs the path has to set it afterwards, as Show does.
    /// </summary>
    public void ShowReport(WrittenReport report)
    {
        foreach (var (field, text) in ReportFields.Zip([report.Violator, report.Description, report.Link])) field.SetSilently(text);
        RemoveImage();
        if (report.Picture.Length > 0) HandleFileAttached(report.Picture);
    }

    public void ShowFailure(string text) => PassingNotice.ShowError(text);

    protected override void OnScreenInitialized()
    {
        _backButton.onClick.Add(() => OnBackButtonClick?.Invoke());
        _submitContactInfoButton.onClick.Add(() =>
        {
            // The spinner starts before the event because invalid input is answered within the
            // same call, and that answer hides it. Started afterwards, it would keep turning.
            _contactSpinner.Show();
            OnContactInfoSubmit?.Invoke(_firstNameField.Value, _lastNameField.Value, _emailField.Value);
        });
        _submitReportButton.onClick.Add(() =>
        {
            _reportSpinner.Show();
            OnReportFormSubmit?.Invoke(_violatorField.Value, _descriptionField.Value, _urlField.Value);
        });
        _uploadImageButton.Clicked.Add(() => OnFileUploadClick?.Invoke());
        _removeImageButton.Clicked.Add(RemoveImage);
        Logic.OnContactInfoCompleted += HandleContactInfoComplete;
        Logic.OnReportFormSubmitted += HandleReportFormSubmitted;
        Logic.OnImageAttached += HandleFileAttached;
        // A mark disappears with the first edit of its field, not when the text becomes valid;
        // that is checked again at the next submit.
        foreach (var (field, mark) in Marks) field.Changed.Add(_ => mark.IsActive = false);
        Logic.OnFirstNameInvalid += () => _firstNameError.IsActive = true;
        Logic.OnLastNameInvalid += () => _lastNameError.IsActive = true;
        Logic.OnEmailInvalid += () => _emailError.IsActive = true;
        Logic.OnViolatorsUsernameInvalid += () => _violatorError.IsActive = true;
        Logic.OnDescriptionInvalid += () => _descriptionError.IsActive = true;
        Logic.OnLinkInvalid += () => _linkError.IsActive = true;
    }

    /// <summary>
    /// Both the wiring and the reset go through this list, so a new field with an error text
    /// belongs here too.
    /// </summary>
    private IEnumerable<(InputField Field, Node Mark)> Marks =>
    [
        (_firstNameField, _firstNameError), (_lastNameField, _lastNameError), (_emailField, _emailError),
        (_violatorField, _violatorError), (_descriptionField, _descriptionError), (_urlField, _linkError),
    ];

    // Who reports twice doesn't type their name again.
    private void ResetScreen()
    {
        // Leaving during a request means that no completion event comes, so a spinner may still be
        // turning from the last visit.
        _contactSpinner.HideImmediate();
        _reportSpinner.HideImmediate();
        ShowForm(isReport: false);
        foreach (var (_, mark) in Marks) mark.IsActive = false;
        ShowReport(WrittenReport.Empty);
        // RemoveImage has already raised its event, but the behaviour doesn't listen between
        // visits. Without this direct call the path of an old picture could go out with the next
        // report.
        Logic.HandleRemoveImage();
    }

    private void ShowForm(bool isReport) => (_contactFormView.IsActive, _reportFormView.IsActive) = (!isReport, isReport);

    /// <summary>
    /// The remove button doubles as the sign that a picture is attached, which HasReport reads.
    /// Uploading stays blocked until that picture is removed, so one can't replace another
    /// directly.
    /// </summary>
    private void RemoveImage()
    {
        OnFileRemoveClick?.Invoke();
        _uploadStatusText.Content = DefaultUploadImageText;
        (_removeImageButton.Node.IsActive, _uploadImageButton.Interactable) = (false, true);
    }
}

/// <summary>What happened, as it is typed, and the path of the picture.</summary>
public sealed record WrittenReport(string Violator, string Description, string Link, string Picture)
{
    /// <summary>
    /// Records compare by value, so a report read from the form equals the sent one as long as all
    /// four texts agree. The behaviour relies on this.
    /// </summary>
    public static WrittenReport Empty { get; } = new("", "", "", "");
}

public sealed partial class ReportIssueBehaviour(
    ReportIssueScreen screen, IScreenService screens, MoxarisAppStateManager states, IImageImportingService images,
    HubspotService helpdesk, IAccountService account) : BehaviourBase(screen)
{
    private const string Unsent = "Your report could not be sent.";
    private const int PictureSize = 512;
    private const int ShortestLink = 4;

    /// <summary>
    /// Null until a contact was created, and null again after a failed attempt.
    /// </summary>
    private string? hubspotContactId;
    private string attachedImagePath = "";
    /// <summary>
    /// Each flag makes a second press return early while the first is being handled.
    /// isSubmittingReport also tells Send whether somebody waits on the screen for the result.
    /// </summary>
    private bool isSubmittingContact, isSubmittingReport, isAttachingImage;

    // The last one that was sent, which goes on when people leave. Until it has arrived, they find it in the form again.
    private WrittenReport? report;
    /// <summary>
    /// Belongs to the report above and yields false when the attempt failed. Null before the first
    /// attempt and after a failed report was discarded.
    /// </summary>
    private Task<bool>? sending;

    private bool IsOnItsWay => sending is { IsCompleted: false };

    /// <summary>
    /// Taken as typed, without trimming, because it is compared with a report that was stored the
    /// same way.
    /// </summary>
    private WrittenReport Written => new(screen._violatorField.Value, screen._descriptionField.Value, screen._urlField.Value, attachedImagePath);

    public event Action? OnFirstNameInvalid;

    public event Action? OnLastNameInvalid;

    public event Action? OnEmailInvalid;

    public event Action? OnViolatorsUsernameInvalid;

    public event Action? OnDescriptionInvalid;

    public event Action? OnLinkInvalid;

    /// <summary>Tells the picture's path.</summary>
    public event Action<string>? OnImageAttached;

    /// <summary>Tells whether the form was accepted.</summary>
    public event Action<bool>? OnContactInfoCompleted;

    /// <inheritdoc cref="OnContactInfoCompleted"/>
    public event Action<bool>? OnReportFormSubmitted;

    protected internal override async Task<bool> MayLeave(bool appEnds)
    {
        if (!screen.HasReport) return true;
        // The form equals the last report, and that one is running or has arrived, so changing
        // screens loses nothing. Only the end of the app can still raise the question, which gets
        // the running task. Edited text and a failed report fall through to the plain question.
        if (Written == report && sending is not (null or { IsCompleted: true, Result: false }))
            return !appEnds || await screen.DiscardQuestion.AskUnlessKeptAsync(sending);
        if (!await screen.DiscardQuestion.AskAsync()) return false;
        // Forgetting a failed report keeps it from coming back on the next visit. If A is still on
        // its way while the form says B, only B is discarded and A stays remembered.
        if (!IsOnItsWay) (report, sending) = (null, null);
        return true;
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        screen.OnBackButtonClick += HandleBackButtonClick;
        screen.OnContactInfoSubmit += HandleContactInfoSubmit;
        screen.OnFileUploadClick += HandleAttachImage;
        screen.OnFileRemoveClick += HandleRemoveImage;
        screen.OnReportFormSubmit += HandleReportSubmit;
        // An arrived report is dropped here and not in Send, because MayLeave still compares the
        // form with it on the way out. A running or failed one is shown again.
        if (sending is { IsCompleted: true, Result: true }) report = null;
        if (report != null) Show(report);
    }

    /// <summary>
    /// Clearing isSubmittingReport doesn't stop the request. It makes IsAwaited false, so Send ends
    /// with a notice instead of a change of screen. isAttachingImage is left to HandleAttachImage,
    /// which clears it when the picker is done.
    /// </summary>
    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        (isSubmittingContact, isSubmittingReport) = (false, false);
        screen.OnBackButtonClick -= HandleBackButtonClick;
        screen.OnContactInfoSubmit -= HandleContactInfoSubmit;
        screen.OnFileUploadClick -= HandleAttachImage;
        screen.OnFileRemoveClick -= HandleRemoveImage;
        screen.OnReportFormSubmit -= HandleReportSubmit;
    }

    public void HandleBackButtonClick() => screens.GoBack(TransitionType.SlideRight).Forget();

    public void HandleRemoveImage() => attachedImagePath = "";

    public async void HandleContactInfoSubmit(string first, string last, string email)
    {
        if (isSubmittingContact) return;
        if (!ValidateContactForm(first, last, email))
        {
            OnContactInfoCompleted?.Invoke(false);
            return;
        }
        // Taken before the wait, so the check afterwards concerns the visit in which the button
        // was pressed.
        var visit = Visit;
        isSubmittingContact = true;
        var contact = await PassingNotice.UnlessDone<string>("We could not be reached. Please try again.",
            async () => await helpdesk.CreateUserAsync(first, last, email), () => !visit.IsCancellationRequested);
        // The flag isn't touched here: OnPreLeavingScreen clears it, and a press in a later visit
        // may have set it again.
        if (visit.IsCancellationRequested) return;
        (isSubmittingContact, hubspotContactId) = (false, contact);
        OnContactInfoCompleted?.Invoke(contact != null);
    }

    public async void HandleAttachImage()
    {
        if (isAttachingImage) return;
        var visit = Visit;
        isAttachingImage = true;
        // Starts as Error, so a load that ends without giving a status counts as failed.
        var status = ImageImportingStatus.Error;
        await CrashReporter.GuardAsync(async () =>
            status = await images.LoadImageFromGallery(preserveAspect: false, PictureSize, "Choose an image for your report"));
        // Cleared before the visit is checked; otherwise leaving with the gallery open would block
        // later attempts.
        isAttachingImage = false;
        if (visit.IsCancellationRequested) return;
        attachedImagePath = status == ImageImportingStatus.Success ? images.LastLoadedImagePath : "";
        if (attachedImagePath.Length > 0) OnImageAttached?.Invoke(attachedImagePath);
        else if (status != ImageImportingStatus.EmptyPath) screen.ShowFailure($"This image can't be attached. {status.Reason()}");
    }

    public async void HandleReportSubmit(string violator, string description, string link)
    {
        if (isSubmittingReport) return;
        if (!ValidateReportForm(NameIn(violator), description, link))
        {
            OnReportFormSubmitted?.Invoke(false);
            return;
        }
        isSubmittingReport = true;
        var written = new WrittenReport(violator, description, link, attachedImagePath);
        // Whoever came back to it meanwhile waits for the one that is on its way.
        if (written != report || !IsOnItsWay) await Send(written, hubspotContactId);
    }

    /// <summary>
    /// The contact is a parameter because another contact form may change hubspotContactId before a
    /// retry, which has to keep the person who wrote this report.
    /// </summary>
    private async Task Send(WrittenReport written, string? contact)
    {
        var ended = ServiceManager.Ended;
        var text = written.Link.Length == 0 ? written.Description : $"{written.Description}\n\nURL: {written.Link}";
        // Has to be set before the request starts, because IsAwaited compares with it.
        report = written;
        // The local copy stays with this attempt while the field may move on. The retry below
        // depends on both being the same, so a newer or discarded report ends the offer.
        var trying = sending = PassingNotice.UnlessDone(Unsent + " Please try again.",
            async () => await helpdesk.CreateTicketAsync(
                contact, "Report against user @" + NameIn(written.Violator), text, written.Picture, await account.GetUserId()), IsAwaited);
        var isSent = await trying;
        if (ended.IsCancellationRequested) return;
        if (IsAwaited())
        {
            isSubmittingReport = false;
            OnReportFormSubmitted?.Invoke(isSent);
            if (!isSent) return;
            // SettingsBehaviour reads this state after its screen is entered and shows the toast,
            // so it is set before the transition.
            states.SetState(StateNames.DisplayReportIssueToast, true);
            await screens.LeaveBy(() => screens.TransitionTo<SettingsScreen>(TransitionType.SlideRight), Visit);
        }
        // Whoever went back meanwhile stays where they are.
        else if (isSent)
        {
            // Empties the form only if it still holds exactly what arrived; anything typed since
            // then stays.
            if (screen.IsAlive() && Written == written) Show(WrittenReport.Empty);
            PassingNotice.ShowSuccess("Your report has arrived.");
        }
        else PassingNotice.ShowError(Unsent, () => Send(written, contact).Forget(), () => sending == trying);

        // Leaving clears the flag and a different report replaces the field; either one makes an
        // older Send step back from the screen.
        bool IsAwaited() => isSubmittingReport && report == written;
    }

    private void Show(WrittenReport shown)
    {
        screen.ShowReport(shown);
        // Comes last because ShowReport clears the path through OnFileRemoveClick.
        attachedImagePath = shown.Picture;
    }

    /// <summary>The app writes an @ before it everywhere.</summary>
    private static string NameIn(string violator) => violator.Trim().TrimStart('@');

    /// <summary>
    /// Takes 2 to 20 characters starting with a letter, followed by letters, accents, spaces, dots,
    /// apostrophes or hyphens. "Al" passes and "A" fails, while a single letter from a script
    /// without capitals, such as "李", passes. Nothing is trimmed, so a leading space fails.
    /// </summary>
    public static bool ValidateName(string name) => NamePattern().IsMatch(name);

    public static bool ValidateEmail(string email) => MailAddress.TryCreate(email, out _);

    public static bool ValidateUsername(string username) => UsernameScreenBehaviour.ValidateUsername(username);

    public static bool ValidateDescription(string description) => !string.IsNullOrWhiteSpace(description);

    /// <summary>
    /// The link is optional, and blanks alone count as none. After trimming, 3 characters are
    /// refused and 4 pass.
    /// </summary>
    public static bool ValidateLink(string link) => link.Trim().Length is 0 or >= ShortestLink;

    /// <summary>
    /// The single &amp; runs all three checks, so each wrong field gets its mark at once;
    /// &amp;&amp; would stop at the first.
    /// </summary>
    public bool ValidateContactForm(string first, string last, string email) =>
        Check(ValidateName(first), OnFirstNameInvalid) & Check(ValidateName(last), OnLastNameInvalid) & Check(ValidateEmail(email), OnEmailInvalid);

    /// <summary>
    /// Expects the name as NameIn returns it, since a leading @ is not removed here.
    /// </summary>
    public bool ValidateReportForm(string violator, string description, string link) =>
        Check(ValidateUsername(violator), OnViolatorsUsernameInvalid) & Check(ValidateDescription(description), OnDescriptionInvalid)
        & Check(ValidateLink(link), OnLinkInvalid);

    private static bool Check(bool isValid, Action? tell)
    {
        if (!isValid) tell?.Invoke();
        return isValid;
    }

    // A single sign is a whole name where letters have no capitals.
    [GeneratedRegex(@"^(\p{Lo}|\p{L}[\p{L}\p{M} .'’-]{1,19})\z")]
    private static partial Regex NamePattern();
}
