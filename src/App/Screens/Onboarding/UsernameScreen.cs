/*
 * Takes a username and an optional name, has the username accepted and moves on to the preload
 * screen. The screen raises OnUsernameSubmit; the behaviour validates, asks the account service
 * and answers through events that the screen turns into error texts. OnCtaRequestComplete ends
 * each submission and hides the spinner that blocks further presses. Only the username can hold
 * somebody up: the name is stored alongside, and its failure just shows a notice. Meanwhile
 * GetReady prepares the next screen and the avatar.
 */
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Engine.Text;
using Moxaris.Limits;
using Moxaris.OwnAvatar;
using Moxaris.Services.Client;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Asks for the name under which everybody sees the user.</summary>
public sealed class UsernameScreen : TavrelScreen<UsernameScreenBehaviour>, IScreenLayout<UsernameScreen>
{
    public const int MAX_NAME_LENGTH = 20, MAX_USERNAME_LENGTH = Most.Username;

    [Authored] public InputField _nameInput = null!;
    [Authored] public InputField _usernameInput = null!;
    [Authored] public Text _nameLengthText = null!;
    [Authored] public Text _usernameLengthText = null!;
    [Authored] public Text _usernameErrorText = null!;
    [Authored] public Text UsernameAdvice = null!;
    [Authored] public Panel _usernameErrorOutline = null!;
    [Authored] public Spinner _spinner = null!;
    [Authored] public Node _welcomeBackView = null!;
    [Authored] public Node _usernameSetupView = null!;
    [Authored] public OutlineButton _letsGoButton = null!;
    [Authored] public OutlineButton _submitButton = null!;

    /// <summary>Gets the username and the name.</summary>
    public event Action<string, string>? OnUsernameSubmit;

    public static void Build(UsernameScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        var welcome = page.Column("Welcome", StyleSheet.Gap).Stretched();
        screen._welcomeBackView = welcome.Node;
        welcome.Announcement("celebration-fill", "Good to see you!", "One more thing before your avatar comes to life: your name.");
        screen._letsGoButton = welcome.MainButton("LetsGo", "Let's go");

        // Welcome and form fill the same page, and InitializeView shows one of them at a time.
        var form = page.Column("Form", StyleSheet.Gap).Stretched();
        screen._usernameSetupView = form.Node;
        form.Gap(StyleSheet.Touch);
        form.Label("Title", "What's your name?", StyleSheet.Headline);
        form.Label("Text", "Friends find you by your username: 4 to 20 letters, digits or underscores.", StyleSheet.Body, StyleSheet.Light.SecondText);
        form.Gap(StyleSheet.GroupGap);
        (screen._usernameInput, screen._usernameErrorText, screen._usernameLengthText) = Field("Username", "Username");
        screen._usernameErrorOutline = new Area(screen._usernameInput.Node, StyleSheet.Light).ErrorFrame();
        (screen._nameInput, _, screen._nameLengthText) = Field("Name", "Your name, if you like");
        form.Push();
        screen._submitButton = form.MainButton("Submit", "Next");
        screen._spinner = page.BusySpinner();

        (InputField, Text, Text) Field(string name, string hint)
        {
            var field = form.Field(name, hint);
            var below = form.Row(name + "Below", alignment: ChildAlignment.UpperLeft);
            var error = below.Label(name + "Error", "", StyleSheet.Small, StyleSheet.Light.Bad);
            new Area(error.Node, StyleSheet.Light).Stretched();
            var count = below.Label(name + "Length", "00/20", StyleSheet.Caption, StyleSheet.Light.SecondText, HorizontalAlign.Right);
            count.IsTabular = true;
            // Made inside the helper because the advice has to stand between the row below the
            // username and the gap that follows. The name field has none.
            if (name == "Username") screen.UsernameAdvice = form.Label("Advice", "", StyleSheet.Small, StyleSheet.Light.Bad);
            form.Gap(StyleSheet.Gap);
            return (field, error, count);
        }
    }

    public void InitializeView(bool skipWelcome)
    {
        (_welcomeBackView.IsActive, _usernameSetupView.IsActive) = (!skipWelcome, skipWelcome);
        // The field is focused only once the form shows; with the welcome view first, that happens
        // after "Let's go".
        if (skipWelcome) FocusField(_usernameInput);
    }

    protected override void OnScreenInitialized()
    {
        (_nameInput.CharacterLimit, _usernameInput.CharacterLimit) = (MAX_NAME_LENGTH, MAX_USERNAME_LENGTH);
        _letsGoButton.onClick.Add(() => InitializeView(skipWelcome: true));
        _submitButton.onClick.Add(HandleSubmitButtonClick);
        _usernameInput.Submitted.Add(_ => HandleSubmitButtonClick());
        _nameInput.Submitted.Add(_ => HandleSubmitButtonClick());
        _nameInput.Changed.Add(text => _nameLengthText.Content = ScreenParts.LengthText(text, MAX_NAME_LENGTH));
        // Typing takes away the last error, since it spoke of a name that has changed.
        _usernameInput.Changed.Add(text =>
        {
            _usernameLengthText.Content = ScreenParts.LengthText(text, MAX_USERNAME_LENGTH);
            SetUsernameError("");
        });
        // AdviceFor expects a name that has already failed the check. The length is looked at
        // first, so a short name with a forbidden character is only told that it is too short.
        Logic.OnUsernameInvalid += () => SetUsernameError("Invalid username.", UsernameScreenBehaviour.AdviceFor(_usernameInput.Value));
        Logic.OnUsernameAlreadyInUse += () => SetUsernameError("That username is taken. Please try another.");
        Logic.OnUnanswered += () => SetUsernameError(SignInBehaviourBase.Unreachable);
        Logic.OnHandOverFailed += () => SetUsernameError("Your name is saved, but we could not go on. Please press Next again.");
        Logic.OnCtaRequestComplete += () => _spinner.Hide();
        SetUsernameError("");
    }

    private void HandleSubmitButtonClick()
    {
        // Button and both input fields end here. The shown spinner keeps a second submission out
        // until OnCtaRequestComplete hides it.
        if (_spinner.IsShown) return;
        _spinner.Show();
        OnUsernameSubmit?.Invoke(_usernameInput.Value, _nameInput.Value);
    }

    /// <summary>
    /// Sets text, advice and outline together, so an empty error clears all three. Only a real
    /// error moves the focus to the username, otherwise typing a name would be interrupted.
    /// </summary>
    private void SetUsernameError(string error, string advice = "")
    {
        (_usernameErrorText.Content, UsernameAdvice.Content, UsernameAdvice.Node.IsActive) = (error, advice, advice.Length > 0);
        _usernameErrorOutline.Node.IsActive = error.Length > 0;
        if (error.Length > 0) FocusField(_usernameInput);
    }
}

public sealed class UsernameScreenBehaviour(
    UsernameScreen screen, IAccountService account, MoxarisAppStateManager states, SignedInRoute route, IScreenService screens,
    IUserUnifiedMoxari avatar, IConsumerGQLService profiles) : BehaviourBase(screen)
{
    /// <summary>
    /// The username that was accepted during this visit. If only the way to the next screen failed,
    /// pressing Next with the same name skips SetUsername and tries the way again; a different name
    /// is asked for anew.
    /// </summary>
    private string? accepted;

    public event Action? OnUsernameInvalid;

    public event Action? OnUsernameAlreadyInUse;

    /// <summary>Nobody said whether the name is free.</summary>
    public event Action? OnUnanswered;

    /// <summary>The name is set, but the next screen could not be opened.</summary>
    public event Action? OnHandOverFailed;

    public event Action? OnCtaRequestComplete;

    // Its buttons can be pressed while it still comes in.
    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        accepted = null;
        screen.OnUsernameSubmit += HandleUsernameCta;
        // Existing users without a username are greeted first; everybody else starts at the form.
        screen.InitializeView(skipWelcome: !states.GetState<bool>(StateNames.ExistingUserWithoutUsername));
    }

    public override void OnPostEnteringScreen(Screen? fromScreen) => GetReady().Forget();

    /// <summary>
    /// Mirrors the subscription on entering; without it a second visit would submit each press
    /// twice.
    /// </summary>
    public override void OnPreLeavingScreen(Screen? toScreen) => screen.OnUsernameSubmit -= HandleUsernameCta;

    public static bool ValidateUsername(string username) => Usernames.IsValid(username);

    /// <summary>What is wrong with one that isn't valid.</summary>
    public static string AdviceFor(string username) =>
        username.Length < Usernames.Shortest ? $"Too short: {Usernames.Shortest} letters at least." : "Only a to z, digits and underscores.";

    /// <summary>
    /// The name is trimmed, so one made of spaces alone counts as not given. The username goes on
    /// exactly as typed.
    /// </summary>
    public void HandleUsernameCta(string username, string name)
    {
        states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.AvatarEditor);
        Submit(username, name.Trim()).Forget();
    }

    /// <summary>While somebody thinks of a name, there is time for what comes next.</summary>
    private async Task GetReady()
    {
        // Nothing waits for this: a quick submission goes ahead while it still runs.
        await screens.Prepare<PreloadAssetsScreen>();
        await avatar.LoadAsync(filterNonPersistentAttributes: false);
    }

    private async Task Submit(string username, string name)
    {
        // The cheap local check comes first, so an invalid name never reaches the service.
        // Invalid, refused and accepted names all arrive at OnCtaRequestComplete, after their own
        // event has been raised.
        if (!ValidateUsername(username)) OnUsernameInvalid?.Invoke();
        else if (username == accepted || await IsAccepted(username))
        {
            // Without it one can go on all the same.
            if (name.Length > 0)
                PassingNotice.UnlessDone("Your name could not be saved. You can add it to your account.", () => StoreName(username, name)).Forget();
            await HandOver(username);
        }
        OnCtaRequestComplete?.Invoke();
    }

    private async Task<bool> IsAccepted(string username)
    {
        try
        {
            // An empty problem means accepted. The second function looks into the profile instead:
            // if it already holds this username, the request did get through and the answer is the
            // same as for success; null leaves the question open.
            var problem = await LostAnswer.Replace(
                () => account.SetUsername(username), async () => (await profiles.GetMyProfile())?.prefUsername == username ? "" : null);
            if (problem.Length == 0) return true;
            OnUsernameAlreadyInUse?.Invoke();
        }
        catch (Exception exception)
        {
            // A code from 400 to 499 is a refusal by the service and shows the name as taken.
            // Anything else, such as 503 or a broken connection, says nothing about the name and
            // raises OnUnanswered.
            CrashReporter.LogHandledException(exception);
            (exception is ApiException { ErrorCode: >= 400 and < 500 } ? OnUsernameAlreadyInUse : OnUnanswered)?.Invoke();
        }
        return false;
    }

    private async Task StoreName(string username, string name)
    {
        // Splits at the first space only: "Ann Mary Smith" becomes "Ann" and "Mary Smith", while
        // "Ann" alone gets an empty last name.
        var names = name.Split(' ', 2);
        var (first, last) = (names[0], names.ElementAtOrDefault(1) ?? "");
        // A null reply to the upsert is turned into an exception, so it counts as a failure. The
        // profile then serves as proof only if both parts match.
        await LostAnswer.Replace(
            async () => await profiles.UpsertUserProfile(username, first, last, null, null) ?? throw new IOException("The name could not be stored."),
            async () => await profiles.GetMyProfile() is { } held && (held.firstname, held.lastname) == (first, last) ? held : null);
    }

    private async Task HandOver(string username)
    {
        // Set before the route is tried, because the name stays accepted even when the next screen
        // can't be opened.
        accepted = username;
        if (!await CrashReporter.GuardAsync(() => route.ToPreload())) OnHandOverFailed?.Invoke();
    }
}
