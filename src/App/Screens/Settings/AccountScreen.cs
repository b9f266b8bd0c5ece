/*
 * Lets the user change their profile, save it, and delete the account. On entering, the screen
 * empties its fields, and the behaviour loads phone number and profile side by side, with the
 * fields shut until the profile is here. The profile last read or saved is kept in stored: saving
 * refuses without it, and leaving compares the typed values with it before asking. SetBusy covers
 * the screen during a save or deletion, and IsBusy, read from that cover, holds back a second save
 * and the leaving. The loads check their visit after awaiting, so a late answer doesn't land in
 * the next one.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Limits;
using Moxaris.UI.Widgets;
using static Moxaris.Api.Graph.ConsumerTypes;

namespace Moxaris.Screens;

/// <summary>The user's phone number, and what others read about them, to be changed. The account can be deleted here.</summary>
public sealed class AccountScreen : TavrelScreen<AccountBehaviour>, IScreenLayout<AccountScreen>
{
    private const int MaxBioLength = Most.Bio, MaxUsernameLength = Most.Username, MaxNameLength = Most.Name;
    private const float RaisedBy = 240, RaisingTime = 0.6f, ToastSeconds = 1;

    [Authored] public RectTransform _loadingBlock = null!;
    [Authored] public Spinner _spinner = null!, _profileSpinner = null!;
    [Authored] public ToastMessage _toastMessage = null!;
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public OutlineButton _saveButton = null!;
    [Authored] public MoxarisButton _optionsButton = null!;
    [Authored] public MoxarisButton _deleteAccountButton = null!;
    [Authored] public Node _optionsContainer = null!;
    [Authored] public DeleteAccountPopup _deleteAccountPopup = null!;
    [Authored] public OkCancelPopupWidget DiscardQuestion = null!;
    [Authored] public Node _depopContainer = null!;
    [Authored] public MyAccountOptions _myAccountOptions = null!;
    [Authored] public Text _phoneNumber = null!;
    [Authored] public Text _countryCode = null!;
    [Authored] public Graphic _phoneIcon = null!;
    [Authored] public InputField _usernameField = null!, _nameField = null!, _bioField = null!, _instagramField = null!;
    [Authored] public Text _usernameLength = null!, _nameLength = null!, _bioLength = null!;
    [Authored] public Node _failure = null!;
    [Authored] public MoxarisButton _againButton = null!;
    [Authored] public RectTransform screenRect = null!;

    /// <summary>
    /// Where the panel stands or is moving to. SetRaised compares with it, so a repeated request
    /// doesn't start the movement again.
    /// </summary>
    private bool isPanelUp;

    public static void Build(AccountScreen screen, Node root)
    {
        var colors = StyleSheet.Light;
        new Area(root, colors).Box("Background", colors.Background).Rect.Fill();
        // The page has a panel of its own because SetRaised moves it as a whole. The background,
        // the dialogs and the toast hang on the root and stay where they are.
        var panel = new Area(root, colors).Free("Panel");
        panel.Rect.Fill();
        screen.screenRect = panel.Rect;
        var page = Area.Overlay(panel.Node, colors, StyleSheet.Gap);
        var bar = page.TopRow("Bar");
        screen._backButton = bar.IconButton("Back", "arrow_back");
        bar.Push();
        screen._optionsButton = bar.IconButton("Options", "more_horiz");
        page.Label("Title", "My account", StyleSheet.Headline);
        var phone = page.Row("Phone", 12).Sized(-1, 32);
        screen._phoneIcon = phone.Icon("Icon", "sms", colors.SecondText, 20);
        screen._countryCode = phone.Label("Country", "", StyleSheet.Body, colors.SecondText);
        screen._phoneNumber = phone.Label("Number", "", StyleSheet.Body, colors.SecondText);
        screen._profileSpinner = phone.Push().LoadingSpinner("Loading", StyleSheet.IconSize);
        screen._againButton = page.FailureLine("Failure", "Your profile could not be loaded.");
        // The button is what FailureLine returns, but its parent is what gets shown and hidden, so
        // that message and button come and go together.
        screen._failure = screen._againButton.Node.Parent!;

        (screen._usernameField, screen._usernameLength) = Field("Username", "Username", MaxUsernameLength);
        (screen._nameField, screen._nameLength) = Field("Name", "Name", MaxNameLength);
        (screen._bioField, screen._bioLength) = Field("Bio", "A few words about you", MaxBioLength, lines: 4);
        (screen._instagramField, _) = Field("Instagram", "Your Instagram name", Most.Instagram);
        var depop = page.Row("Depop").Sized(-1, StyleSheet.Touch);
        depop.Label("Text", "Depop", StyleSheet.Body);
        // The whole row is kept, not its label, because SetDepop shows or hides it in one go.
        screen._depopContainer = depop.Node;
        page.Push();
        screen._saveButton = page.MainButton("Save", "Save");

        var top = new Area(root, colors);
        var options = top.Free("OptionsPanel");
        options.Rect.Fill();
        options.Node.Add<Image>(set => set.Color = StyleSheet.Shade);
        var sheet = options.Column("Sheet", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 24, StyleSheet.BottomInset));
        sheet.Rect.StandOnBottom(0, 148);
        sheet.SheetBack();
        screen._deleteAccountButton = sheet.TextButton("Delete", "Delete my account", colors.Bad);
        // The button gets a MyAccountOptions, and so does the panel around the sheet. Both
        // therefore have the OnOptionsCloseClick event that OnScreenInitialized listens to.
        sheet.TextButton("Close", "Close", colors.SecondText).Node.Add<MyAccountOptions>();
        (screen._optionsContainer, screen._myAccountOptions) = (options.Node, options.Node.Add<MyAccountOptions>());

        screen._deleteAccountPopup = top.Dialog<DeleteAccountPopup>("DeleteQuestion", "Delete your account?",
            "Your avatar, your looks, your designs and your closet go for good. Type \"delete\" if that is what you want.", (dialogPanel, dialog) =>
            {
                dialog._codeConfirmation = dialogPanel.Field("Word", "delete");
                // The frame is put on the field itself, so it surrounds exactly the word that has
                // to be typed.
                dialog._validation = new Area(dialog._codeConfirmation.Node, dialogPanel.Colors).ErrorFrame();
                dialogPanel.Gap(StyleSheet.Gap);
                dialog.OkButton = dialogPanel.OutlineButton("Ok", "Delete", ButtonTone.Bad);
                dialog.CancelButton = dialogPanel.TextButton("Cancel", "Keep it", dialogPanel.Colors.SecondText);
            });
        screen.DiscardQuestion = top.Question("DiscardProfile", "Leave your profile as it was?",
            "What you changed isn't saved yet.", "Discard changes", "Keep editing", ButtonTone.Bad);
        // A pale cover over page and dialogs. Whether its node is active is also the screen's only
        // record of being busy, so it should be switched through SetBusy.
        var block = top.Free("Busy");
        block.Rect.Fill();
        block.Node.Add<Image>(set => set.Color = colors.Background.WithAlpha(0.6f));
        (screen._loadingBlock, screen._spinner) = (block.Rect, block.LoadingSpinner("Spinner"));
        screen._toastMessage = top.FloatingToast();

        (InputField, Text) Field(string name, string hint, int most, int lines = 1)
        {
            // The count is empty until ShowCounts fills it. The caller drops the one for
            // Instagram, so that field has a limit but shows no count.
            var label = page.Row(name + "Above", padding: new(0, 0, StyleSheet.Gap, 0));
            label.Label("Label", name, StyleSheet.Caption, colors.SecondText);
            var count = label.Push().Label(name + "Length", "", StyleSheet.Caption, colors.SecondText);
            count.IsTabular = true;
            var field = page.Field(name, hint, lines);
            field.CharacterLimit = most;
            return (field, count);
        }
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        IsTouched = false;
        // The screen may still hold the values of an earlier visit. Setting them silently keeps
        // the Changed handlers out, which would mark the screen as touched.
        foreach (var field in Fields) field.SetSilently("");
        ShowCounts();
        // Also clears a cover left from before, without which IsBusy would stay true and nothing
        // could be saved.
        SetBusy(false);
        (_depopContainer.IsActive, _optionsContainer.IsActive, _failure.IsActive) = (false, false, false);
        SetPhoneNumber("", "");
        // An earlier visit may have ended with the keyboard up and the panel raised.
        SetRaised(false);
        base.OnPreEnteringScreen(fromScreen);
    }

    private InputField[] Fields => [_usernameField, _nameField, _bioField, _instagramField];

    public AccountBehaviour.ProfileData Typed
    {
        get
        {
            // Splits at the first space: "Ana Maria Silva" becomes "Ana" and "Maria Silva". A
            // single word leaves the last name empty, and an empty field still gives one empty
            // part, so names[0] exists.
            var names = _nameField.Value.Trim().Split(' ', 2);
            return new(_usernameField.Value, names[0], names.ElementAtOrDefault(1) ?? "", _bioField.Value, _instagramField.Value);
        }
    }

    /// <summary>Whether anything was typed in since the screen was entered.</summary>
    public bool IsTouched { get; private set; }

    /// <summary>Something runs that must end first, and nothing on the screen takes a press.</summary>
    public bool IsBusy => _loadingBlock.Node.IsActive;

    /// <summary>
    /// The icon depends on the number alone, so a number without a known country still has it, and
    /// with no number the line is blank.
    /// </summary>
    public void SetPhoneNumber(string countryCode, string phoneNumber) =>
        (_countryCode.Content, _phoneNumber.Content, _phoneIcon.Enabled) = (countryCode, phoneNumber, phoneNumber.Length > 0);

    public void SetUsername(string username) => Set(_usernameField, username);

    public void SetName(string fullName) => Set(_nameField, fullName);

    public void SetBio(string bioUser) => Set(_bioField, bioUser);

    public void SetInstagram(string instagramUser) => Set(_instagramField, instagramUser);

    public void SetDepop(bool state) => _depopContainer.IsActive = state;

    public void ShowLoading(bool isLoading) => _profileSpinner.SetShown(isLoading);

    /// <summary>Nobody writes over what hasn't come yet.</summary>
    public void SetEditable(bool isEditable)
    {
        // Saving is shut together with the fields, so empty fields can't be stored over a profile
        // that hasn't been read.
        foreach (var field in Fields) field.Interactable = isEditable;
        _saveButton.SetButtonEnabled(isEditable);
    }

    public void ShowFailedLoad(bool hasFailed) => _failure.IsActive = hasFailed;

    public void ShowFailure(string message) => _toastMessage.ShowMessageError(ToastSeconds, ToastSeconds, message);

    public void SetBusy(bool isBusy)
    {
        _loadingBlock.Node.IsActive = isBusy;
        if (!isBusy)
        {
            // No fading out here, since the cover that holds the spinner has just been switched
            // off.
            _spinner.HideImmediate();
            return;
        }
        _spinner.Show();
        // It tells of the try before.
        _toastMessage.Node.IsActive = false;
    }

    protected override void OnScreenInitialized()
    {
        _backButton.onClick.Add(() => Logic.OnBackButtonClick().Forget());
        _saveButton.onClick.Add(() => SaveProfileInfo().Forget());
        // Runs the same load as entering does, which takes the failure line away first and asks
        // for the phone number again.
        _againButton.onClick.Add(() => Logic.SetProfileData().Forget());
        _optionsButton.onClick.Add(() => _optionsContainer.IsActive = true);
        // Inactive ones are included, so it doesn't matter whether the panel is already hidden
        // when this runs.
        foreach (var closer in _optionsContainer.GetAllBelow<MyAccountOptions>(includeInactive: true))
            closer.OnOptionsCloseClick += () => _optionsContainer.IsActive = false;
        _deleteAccountButton.onClick.Add(() =>
        {
            // The sheet goes before the question comes, so that keeping the account leads back to
            // the page and not to the options.
            _optionsContainer.IsActive = false;
            _deleteAccountPopup.Show();
        });
        _deleteAccountPopup.OnOkButtonClicked.Add(() => Logic.DeleteAccountAsync().Forget());
        foreach (var field in Fields)
            field.Changed.Add(_ =>
            {
                // Values from the profile are set silently and don't come through here, so this
                // stands for the user's own typing. It stays true until the next visit, even after
                // a save.
                IsTouched = true;
                ShowCounts();
            });
        // These are the two lowest fields, which a keyboard would cover. The upper ones stay in
        // view without moving the panel.
        foreach (var field in (InputField[])[_bioField, _instagramField])
        {
            field.Selected.Add(_ => SetRaised(true));
            field.Deselected.Add(_ => SetRaised(false));
        }
    }

    private void Set(InputField field, string text)
    {
        field.SetSilently(text);
        // A silent change doesn't reach the Changed handlers, so the counts have to be refreshed
        // by hand.
        ShowCounts();
    }

    private void ShowCounts()
    {
        _usernameLength.Content = ScreenParts.LengthText(_usernameField.Value, MaxUsernameLength);
        _nameLength.Content = ScreenParts.LengthText(_nameField.Value, MaxNameLength);
        _bioLength.Content = ScreenParts.LengthText(_bioField.Value, MaxBioLength);
    }

    // Lower fields stay in view when a keyboard comes up over them.
    private void SetRaised(bool isUp)
    {
        // On a device without a keyboard on the screen every request turns into false, and the
        // panel stays down.
        isUp &= TextEntry.HasScreenKeyboard;
        if (isPanelUp == isUp) return;
        isPanelUp = isUp;
        // A movement still under way is stopped first, or two would pull at the same panel. The
        // new one starts from wherever it stands.
        screenRect.KillTweens();
        screenRect.TweenAnchoredY(isUp ? RaisedBy : 0, RaisingTime);
    }

    private async Task SaveProfileInfo()
    {
        // IsBusy is set before the first await below, so a second press during a save ends here.
        if (IsBusy) return;
        // The name may stay empty for a user who never had one. Whoever has a stored first name
        // can change it but not remove it.
        if (Typed.FirstName.Length == 0 && Logic.HasName)
        {
            ShowFailure("Invalid Name.");
            return;
        }
        SetBusy(true);
        // Stands as the message if the save throws: the guard takes the exception, and the
        // assignment never happens. A null from the behaviour replaces it and means success.
        var problem = (string?)"Failed to save.";
        await CrashReporter.GuardAsync(async () => problem = await Logic.OnSaveUserProfile(Typed));
        // The screen may have been destroyed while the save ran, and its parts can't be used then.
        if (!this.IsAlive()) return;
        SetBusy(false);
        if (problem != null) ShowFailure(problem);
        else _toastMessage.ShowMessageSuccess(ToastSeconds, ToastSeconds, "Profile saved.");
    }
}

public sealed class AccountBehaviour(
    AccountScreen screen, IScreenService screens, IAccountService account, MoxarisAppStateManager states,
    IConsumerGQLService profiles) : BehaviourBase(screen)
{
    private const string UserPhoneNumberAttributeKey = "phone_number";

    /// <summary>
    /// The profile as the back end last gave it. Null means that it is still loading or couldn't be
    /// read, and in both cases saving is refused.
    /// </summary>
    private UserProfile? stored;

    /// <summary>Nobody has to give one, but one that was given stays.</summary>
    public bool HasName => !string.IsNullOrEmpty(stored?.firstname);

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // Forgotten before the load starts, so that nothing typed now is compared with, or saved
        // over, what an earlier visit read.
        stored = null;
        SetProfileData().Forget();
    }

    protected internal override async Task<bool> MayLeave(bool appEnds)
    {
        // What is on its way isn't asked about.
        if (!appEnds) await Waits.Until(() => !screen.IsBusy, screen.Lifetime);
        // Checked from cheap to costly, and the first that holds lets the user go: nothing typed,
        // typed but equal to the stored profile, or the question answered with yes. Changing a bio
        // and changing it back asks nothing, and neither does leaving after a save.
        return !screen.IsTouched || (stored != null && screen.Typed.IsIn(stored)) || await screen.DiscardQuestion.AskAsync();
    }

    public Task OnBackButtonClick() => screens.GoBack(TransitionType.SlideRight);

    public async Task GetUserData()
    {
        // Kept from before the wait, because Visit may belong to a later visit when the answer
        // comes.
        var visit = Visit;
        var attributes = await account.GetUserAttributes();
        // Without a number the line stays blank, as it was left on entering.
        if (visit.IsCancellationRequested || attributes?.GetValueOrDefault(UserPhoneNumberAttributeKey) is not { Length: > 0 } number) return;
        // A number whose country isn't recognised is shown just as it is stored, with no country
        // label.
        if (PhoneNumberFormatter.GetCountryCodeByNumber(number) is { } country)
            screen.SetPhoneNumber(country.Label, PhoneNumberFormatter.FormatInput(number, true));
        else screen.SetPhoneNumber("", number);
    }

    public async Task SetProfileData()
    {
        var visit = Visit;
        // Not awaited, so a slow or failed phone number doesn't hold up the profile.
        GetUserData().Forget();
        screen.ShowFailedLoad(false);
        screen.ShowLoading(true);
        // Stays shut until the last line of this method. If the profile can't be read, the fields
        // remain closed and the failure line offers another try.
        screen.SetEditable(false);
        await account.RefreshUserToken();
        var profile = await profiles.GetMyProfile();
        // Stops before anything is shown or stored, since the screen now belongs to another visit
        // or to none.
        if (visit.IsCancellationRequested) return;
        screen.ShowLoading(false);
        stored = profile;
        screen.ShowFailedLoad(profile == null);
        if (profile == null) return;
        screen.SetUsername(profile.prefUsername ?? "");
        screen.SetInstagram(profile.instagram ?? "");
        screen.SetBio(profile.bio ?? "");
        // Joins the two names with the space at which Typed splits them again. Without a last name
        // no space is added, so "Ana" doesn't become "Ana " in the field.
        screen.SetName(string.IsNullOrEmpty(profile.lastname) ? profile.firstname ?? "" : $"{profile.firstname} {profile.lastname}");
        screen.SetEditable(true);
    }

    /// <summary>Says what went wrong, or nothing once it is stored. What could not be read is not written over.</summary>
    public async Task<string?> OnSaveUserProfile(ProfileData data)
    {
        // Without the stored profile there is no telling what changed, and empty fields could
        // overwrite values that were never read.
        if (stored == null) return "Failed to save.";
        // A name that wasn't changed skips both checks, so a change of the bio alone needs no
        // search for other holders of the name.
        if (data.UserName != stored.prefUsername)
        {
            if (!UsernameScreenBehaviour.ValidateUsername(data.UserName))
                return "Invalid username. " + UsernameScreenBehaviour.AdviceFor(data.UserName);
            // One's own is found in other capitals, or when nobody answered the try before.
            if (await profiles.GetUserProfile(data.UserName, "") is { } holder && !account.IsSelf(holder.sub))
                return "That username is taken. Please try another.";
        }
        await account.RefreshUserToken();
        // The first function stores the profile and turns a missing answer into an exception. The
        // second reads the profile back and accepts it only if it holds all that was typed, so a
        // save whose answer was lost can still count as done.
        var profile = await LostAnswer.Replace(
            async () => await profiles.UpsertUserProfile(data.UserName, data.FirstName, data.LastName, data.Description,
                new() { instagram = data.InstagramUser }) ?? throw new IOException("The profile could not be stored."),
            async () => await profiles.GetMyProfile() is { } held && data.IsIn(held) ? held : null);
        // The feed has the user's own looks under the former name.
        if (profile.prefUsername != stored.prefUsername) states.RemoveState(StateNames.SocialFeedsVisited);
        // From here on leaving compares with the saved values, so the user isn't asked about
        // changes that are already stored. The event below goes out after this, with the same
        // profile.
        stored = profile;
        EventBusSingleton.EventBus.Fire(EventTypes.OwnProfileSaved, profile);
        // Whoever needs the name later asks again.
        await CrashReporter.GuardAsync(account.UpdateUsernameCache);
        // SaveProfileInfo takes null for success. That is why the cache update above is guarded:
        // its failure can't make a stored profile look like a failed save.
        return null;
    }

    public async Task DeleteAccountAsync()
    {
        // Makes IsBusy true, so leaving waits in MayLeave and a save can't start while the account
        // is being deleted.
        screen.SetBusy(true);
        // Presses are switched off for the whole canvas, in addition to the cover.
        screen.CanvasRaycaster!.Enabled = false;
        await account.RefreshUserToken();
        // A link that came meanwhile leads away at once.
        await PassingNotice.UnlessDone("Your account could not be deleted. Please try again.", MoxarisAppManager.DeleteAccount, account.IsUserSignedIn);
        // Deleted, the app has begun anew, and the screen is gone.
        if (!screen.IsAlive()) return;
        // Reached when the screen outlives the attempt, so the user has to be able to use it
        // again. Both locks from the start are undone, or leaving would go on waiting.
        screen.CanvasRaycaster!.Enabled = true;
        screen.SetBusy(false);
    }

    /// <summary>A profile as it was typed.</summary>
    public readonly record struct ProfileData(string UserName, string FirstName, string LastName, string Description, string InstagramUser)
    {
        /// <summary>Words lose the space around them on the way.</summary>
        public bool IsIn(UserProfile profile) => this == new ProfileData(
            profile.prefUsername ?? "", profile.firstname ?? "", profile.lastname ?? "",
            Description.Trim() == profile.bio?.Trim() ? Description : profile.bio ?? "", profile.instagram ?? "");
    }
}
