/*
 * Signs a user in with a six-digit code and asks for consent to the terms when that is needed. The
 * screen shows the code panel or the agreements panel and passes presses to
 * ConfirmationCodeSignInBehaviour, which confirms the code, stores the session and picks what
 * follows. Errors come back through OnErrorResponse, which decides whether the user retypes the
 * code or asks for a new one. The spinner is also the busy mark that holds off second presses, so
 * a path that stays here has to hide it. The behaviour takes the visit's token before it waits, to
 * notice that the user has left.
 */
using Moxaris.Accounts;
using Moxaris.Clickwrap;
using Moxaris.Engine.Files;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Takes the code, and then the user's consent to the terms when it is missing.</summary>
public sealed class ConfirmationCodeScreen : TavrelScreen<ConfirmationCodeSignInBehaviour>, IScreenLayout<ConfirmationCodeScreen>
{
    public const int DigitsAllowed = 6;
    private const int MarkerMilliseconds = 2000;

    [Authored] public Node _verificationCodeParent = null!;
    [Authored] public Node _agreementsParent = null!;
    [Authored] public OutlineButton _verificationNextButton = null!;
    [Authored] public OutlineButton _agreementsNextButton = null!;
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public ResendCodeWidget _resendCode = null!;
    [Authored] public ResendCodeWidget _callMeInstead = null!;
    [Authored] public ResendCodeWidget _troubleGettingYourCode = null!;
    [Authored] public Text _verificationHintLine = null!;
    [Authored] public InputField _confirmationCodeInput = null!;
    [Authored] public Text _validationError = null!;
    [Authored] public ErrorPopup _errorPopup = null!;
    [Authored] public Spinner _spinner = null!;
    [Authored] public Toggle _termsToggle = null!;
    [Authored] public Button _termsOfServicesButton = null!;
    [Authored] public Button _privacyPolicyButton = null!;

    private const string NotSent = "No code could be sent to [phone] yet.";

    private string hintWPlaceholder = "";
    /// <summary>
    /// Starts at 1 in a visit and goes up with each request for a new code, failed ones too.
    /// ResendCodeTimeElapsed chooses the offered help by it.
    /// </summary>
    private int resendCodeAttemptsCount = 1;
    /// <summary>
    /// Set with the last error shown. It decides what the popup's button does: ask for a new code,
    /// or go back to the field.
    /// </summary>
    private bool needsNewCode;

    /// <summary>
    /// Made on first use, since the widgets are null until the screen is built.
    /// </summary>
    private ResendCodeWidget[] ResendWidgets => field ??= [_resendCode, _callMeInstead, _troubleGettingYourCode];

    /// <summary>Why the screen before could not have the code sent; told here.</summary>
    public string? FirstError { get; set; }

    public static void Build(ConfirmationCodeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen._backButton = page.BackButton("Back");

        var code = page.Column("Verification").Stretched();
        screen._verificationCodeParent = code.Node;
        code.Label("Title", "Enter your code", StyleSheet.Headline);
        screen._verificationHintLine = code.Label("SentTo", "We sent six digits to [phone].", StyleSheet.Body, StyleSheet.Light.SecondText);
        code.Gap(StyleSheet.GroupGap);
        screen._confirmationCodeInput = code.Field("Code", "000000");
        // It has a place of its own, so that a press on what follows doesn't miss when it comes.
        screen._validationError = code.Column("Problem").Sized(-1, StyleSheet.IconSize)
            .Label("Invalid", "A code has six digits.", StyleSheet.Small, StyleSheet.Light.Bad);
        screen._validationError.Node.IsActive = false;
        code.Gap(StyleSheet.Gap);
        // The three rows take turns in one spot of the column, because ShowResend leaves one of
        // them active.
        screen._resendCode = Resend("Resend", "Send a new code", "You can ask again soon");
        screen._callMeInstead = Resend("SendAgain", "Still nothing? Send it once more", "More help soon");
        screen._troubleGettingYourCode = Resend("Trouble", "Trouble getting your code?", "One moment");
        code.Push();
        screen._verificationNextButton = code.MainButton("Next", "Next");

        var terms = page.Column("Agreements").Stretched();
        screen._agreementsParent = terms.Node;
        (screen._termsToggle, screen._termsOfServicesButton, screen._privacyPolicyButton) = terms.Agreements();
        terms.Push();
        screen._agreementsNextButton = terms.MainButton("Agree", "Next");
        screen._spinner = page.BusySpinner();
        screen._errorPopup = new Area(root, StyleSheet.Light).ErrorPopup("Error");

        ResendCodeWidget Resend(string name, string label, string countdown)
        {
            var area = code.Column(name, alignment: ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.Touch);
            var button = area.TextButton("Button", label);
            var rest = area.Label("Countdown", "", StyleSheet.Small, StyleSheet.Light.SecondText, HorizontalAlign.Center);
            rest.Node.IsActive = false;
            return area.Node.Add<ResendCodeWidget>(set => (set._actionButton, set._countdown, set._countdownText) = (button, rest, countdown));
        }
    }

    public void HideSpinner() => _spinner.Hide();

    /// <summary>As if somebody had typed it.</summary>
    public void FillIn(string code)
    {
        _confirmationCodeInput.Value = code;
        FocusField(_confirmationCodeInput);
    }

    /// <summary>
    /// Null or empty text just hides the spinner; anything else also opens the popup.
    /// </summary>
    public void OnErrorResponse(string? message)
    {
        HideSpinner();
        if (string.IsNullOrEmpty(message)) return;
        // Known messages get friendlier words. An unknown one is shown as it came and is reported
        // as well.
        if (!SignInBehaviourBase.FriendlyErrors.TryGetValue(message, out var friendly))
        {
            friendly = message;
            CrashReporter.LogHandledException(new ConfirmationCodeErrorResponse(message));
        }
        // A code that nobody looked at may well be right.
        if (message != SignInBehaviourBase.Unreachable) _confirmationCodeInput.SetSilently("");
        // This looks at the friendly words and not at the raw message, so different messages that
        // share those words lead to the same button.
        needsNewCode = friendly is SignInBehaviourBase.TooManyWrongCodes or SignInBehaviourBase.CodeIsSpent;
        _errorPopup.Show(friendly, needsNewCode ? "Send a new code" : "OK");
        // Who types on needn't close the message first.
        if (!needsNewCode) FocusField(_confirmationCodeInput);
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        // A new visit starts over with the plain resend offer, however far the last one got.
        resendCodeAttemptsCount = 1;
        ShowResend(_resendCode);
        ShowWhereCodeIs();
        _termsToggle.IsOn = false;
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        base.OnPostEnteringScreen(fromScreen);
        if (FirstError == null) return;
        // Told once the screen has been entered, then cleared, so that the next visit doesn't tell
        // it again.
        OnErrorResponse(FirstError);
        FirstError = null;
    }

    protected override void OnScreenInitialized()
    {
        // Has to be read before ShowWhereCodeIs first overwrites the line. After that "[phone]" is
        // gone from it, and another address could not be put in.
        hintWPlaceholder = _verificationHintLine.Content;
        foreach (var widget in ResendWidgets) widget.TimeElapsed += ResendCodeTimeElapsed;
        _resendCode.ResendButtonClick += () => OnResendCodeClicked().Forget();
        // Asks for a code in the same way as _resendCode; the two differ in label and in when they
        // are offered.
        _callMeInstead.ResendButtonClick += () => OnResendCodeClicked().Forget();
        _troubleGettingYourCode.ResendButtonClick += () => Logic.OnTroubleGettingCodeClick().Forget();
        // Accepts ASCII digits at positions 0 to 5. Letters and digits of other scripts give null,
        // as does a seventh digit.
        _confirmationCodeInput.Filter = (_, index, added) => char.IsAsciiDigit(added) && index < DigitsAllowed ? added : null;
        _confirmationCodeInput.CharacterLimit = DigitsAllowed;
        _confirmationCodeInput.Changed.Add(_ =>
        {
            _validationError.Node.IsActive = false;
            _errorPopup.Hide();
        });
        _confirmationCodeInput.EditEnded.Add(text =>
        {
            // Four digits bring the marker up for two seconds. An empty field brings none, since
            // nothing wrong was typed.
            if (text.Length is > 0 and not DigitsAllowed) ShowWithDuration(_validationError.Node, MarkerMilliseconds).Forget();
        });
        // A full code takes the same path as the Next button, with its guard against a second
        // press; a shorter one puts the user back in the field.
        _confirmationCodeInput.Submitted.Add(text =>
        {
            _errorPopup.Hide();
            if (text.Length == DigitsAllowed) OnVerificationNextButtonClicked();
            else FocusField(_confirmationCodeInput);
        });
        _errorPopup._closeButton.onClick.Add(() =>
        {
            if (needsNewCode) OnResendCodeClicked().Forget();
            else FocusField(_confirmationCodeInput);
        });
        _verificationNextButton.onClick.Add(OnVerificationNextButtonClicked);
        _agreementsNextButton.onClick.Add(() =>
        {
            // A second press while the first is being answered would send the consent twice.
            if (_spinner.IsShown) return;
            _spinner.Show();
            Logic.OnAcceptAgreements().Forget();
        });
        _termsOfServicesButton.Clicked.Add(PublicPages.TermsOfService);
        _privacyPolicyButton.Clicked.Add(PublicPages.PrivacyPolicy);
        _backButton.onClick.Add(() =>
        {
            // The spinner may still belong to a request under way, whose late answer won't hide it
            // once the visit is over.
            _spinner.HideImmediate();
            _confirmationCodeInput.SetSilently("");
            Logic.OnBackButtonClicked().Forget();
        });
    }

    protected override void OnEnabled()
    {
        _spinner.HideImmediate();
        _confirmationCodeInput.SetSilently("");
        FocusField(_confirmationCodeInput);
    }

    protected override void OnUpdate()
    {
        // Five digits keep Next off and the sixth turns it on, also when the code was filled in
        // and not typed.
        Follow(_verificationNextButton, _confirmationCodeInput.Value.Length == DigitsAllowed);
        Follow(_agreementsNextButton, _termsToggle.IsOn);
        // A new code would end the sign-in that waits for its answer.
        foreach (var widget in ResendWidgets) widget._actionButton.Interactable = !_spinner.IsShown;

        static void Follow(OutlineButton button, bool isOn)
        {
            // This runs on every update, so the button is set only when its state has to change.
            if (button.isEnabled != isOn) button.SetButtonEnabled(isOn);
        }
    }

    /// <summary>
    /// Called on entering and again after a resend, because both the address and whether a code was
    /// sent can differ by then.
    /// </summary>
    private void ShowWhereCodeIs() =>
        _verificationHintLine.Content = (Logic.HasSentCode ? hintWPlaceholder : NotSent).Replace("[phone]", Logic.CodeAddress);

    private void OnVerificationNextButtonClicked()
    {
        // The button's state follows in OnUpdate, and Submitted doesn't go through the button, so
        // length and spinner are checked here again.
        if (_spinner.IsShown || _confirmationCodeInput.Value.Length != DigitsAllowed) return;
        _spinner.Show();
        Logic.OnSendConfirmationCode(_confirmationCodeInput.Value).Forget();
    }

    private async Task OnResendCodeClicked()
    {
        // Counted before the answer is known, so that failed tries also lead to the other help.
        resendCodeAttemptsCount++;
        _spinner.Show();
        // Kept to see whether the field changes during the wait: an old "12" that is still there
        // gets cleared, while a new code filled in meanwhile stays.
        var before = _confirmationCodeInput.Value;
        if (await Logic.OnResendConfirmationCode())
        {
            AnalyticsReporter.LogEvent(AnalyticEvents.ResendPasswordEvent);
            ShowWhereCodeIs();
            // A new sign-in may have failed, and the code came all the same.
            _errorPopup.Hide();
            // What was typed belongs to the code before, unless it is the new one already.
            if (_confirmationCodeInput.Value == before) _confirmationCodeInput.SetSilently("");
            FocusField(_confirmationCodeInput);
        }
        // Also needed when the visit ended during the wait, as OnErrorResponse isn't called then.
        _spinner.Hide();
    }

    /// <summary>Who asked several times is offered other help.</summary>
    private void ResendCodeTimeElapsed()
    {
        resendCodeAttemptsCount = Math.Min(resendCodeAttemptsCount, 4);
        // The first request makes the count 2 and the plain offer stays, the second makes it 3 and
        // brings _callMeInstead, and from the third on it is 4 and _troubleGettingYourCode shows.
        ShowResend(resendCodeAttemptsCount switch { < 3 => _resendCode, 3 => _callMeInstead, _ => _troubleGettingYourCode });
    }

    private void ShowResend(ResendCodeWidget widget)
    {
        foreach (var each in ResendWidgets) each.Node.IsActive = each == widget;
    }

    public sealed class ConfirmationCodeErrorResponse(string message) : Exception(message);
}

public sealed class ConfirmationCodeSignInBehaviour(
    ConfirmationCodeScreen screen, IScreenService screens, IAccountService account, UserAccountModel model, MoxarisAppStateManager states,
    IClickwrapService agreements, IABTestingService experiments, SignedInRoute route)
    : SignInBehaviourBase(screen, account, model, states)
{
    /// <summary>
    /// The challenge whose code was accepted. It is set after Confirm returns, so a wrong code
    /// leaves it alone, and a challenge from a resend differs from it and is confirmed anew.
    /// </summary>
    private CustomAuth.ConfirmationRequiredChallenge? confirmed;

    /// <summary>The terms are shown, since their latest versions aren't signed.</summary>
    public event Action? OnNeedsAcceptToSPP;

    /// <summary>Where the code was sent.</summary>
    public string? CodeAddress => DeliveryMethod == CustomAuth.AuthConfirmationMethod.Email ? Model.Email : Model.FormattedPhoneNumber;

    /// <summary>
    /// False until a challenge is in the model; the screen then says that no code was sent yet.
    /// </summary>
    public bool HasSentCode => Model.ConfirmationChallenge != null;

    private CustomAuth.AuthConfirmationMethod DeliveryMethod => States.GetState<CustomAuth.AuthConfirmationMethod>(StateNames.DeliveryMethod);

    public override void OnPreEnteringScreen(Screen? fromScreen) => AgreementsVerificationActivation(isVerification: true);

    public async Task OnSendConfirmationCode(string code)
    {
        EventBusSingleton.EventBus.Fire(EventTypes.SendConfirmationCode);
        var visit = Visit;
        try
        {
            // Thrown inside the try, so a missing challenge ends in the error popup like any other
            // failure.
            var challenge = Model.ConfirmationChallenge ?? throw new InvalidOperationException("Please ask for a new code.");
            // A code counts only once. Who pressed Next again because of what comes after it goes on there.
            if (challenge != confirmed)
            {
                await challenge.Confirm(code);
                confirmed = challenge;
                CrashReporter.Log("Successful challenge confirmation", LogSeverity.Log);
            }
            // The code is spent by now even if the user has left, but signing in goes no further
            // for a visit that is over.
            if (!visit.IsCancellationRequested) await SetUserSignedIn(visit);
        }
        catch (Exception exception)
        {
            if (!visit.IsCancellationRequested) screen.OnErrorResponse(TextOf(exception));
        }
    }

    /// <summary>False when no new code was sent.</summary>
    public async Task<bool> OnResendConfirmationCode()
    {
        EventBusSingleton.EventBus.Fire(EventTypes.ResendConfirmationCode);
        var visit = Visit;
        // Starts the sign-in over to get a fresh challenge. Success is judged by
        // SetConfirmationMethod below, which asks for delivery by the method chosen before.
        await SignIn();
        if (visit.IsCancellationRequested) return false;
        try
        {
            await SetConfirmationMethod(DeliveryMethod);
            return true;
        }
        catch (Exception exception)
        {
            if (!visit.IsCancellationRequested) screen.OnErrorResponse(TextOf(exception));
            return false;
        }
    }

    public async Task OnAcceptAgreements()
    {
        var visit = Visit;
        try
        {
            // The user id is awaited first, then the consent is started, and its result is handed
            // to the route together with the visit's token.
            await route.MoveToNextScreen(agreements.ConfirmAgreementsForUser(await Account.GetUserId()), visit);
        }
        catch (Exception exception)
        {
            if (!visit.IsCancellationRequested) screen.OnErrorResponse(TextOf(exception));
        }
    }

    public Task OnBackButtonClicked() => screens.TransitionTo<SignInScreen>(TransitionType.SlideRight, background: StyleSheet.Light.Background);

    public Task OnTroubleGettingCodeClick() => screens.TransitionTo<TroubleGettingCodeScreen>(TransitionType.SlideUp, background: StyleSheet.Light.Background);

    /// <summary>
    /// Sets both panels together, so that exactly one of them is active.
    /// </summary>
    public void AgreementsVerificationActivation(bool isVerification) =>
        (screen._verificationCodeParent.IsActive, screen._agreementsParent.IsActive) = (isVerification, !isVerification);

    protected override void HandleSignInException(Exception exception) => screen.OnErrorResponse(TextOf(exception));

    private async Task SetUserSignedIn(CancellationToken left)
    {
        Account.OnUserSignedIn();
        // Without a refresh token, whatever was stored before stays as it is.
        if (Account.RefreshToken is { } token) SecureStore.Write(AccountStateNames.UserToken, token);
        States.SetState(StateNames.UserLoggedIn, true);
        var userId = await Account.GetUserId();
        // Whoever went back may be somebody else by now.
        if (left.IsCancellationRequested) return;
        States.BeginUser(userId);
        // Started here and awaited below, so that it runs alongside the identity report and the
        // experiments.
        var hasSigned = agreements.GetIfUserSignedLatestAgreements(userId);
        // A failure that comes out of here goes to the catch in OnSendConfirmationCode. The
        // challenge is confirmed by then, so pressing Next again repeats the sign-in without
        // confirming the code once more.
        await Task.WhenAll(SignedInIdentity.ReportAsync(Account, userId), experiments.SetUser(userId).EndsSoon(), hasSigned);
        // The task has ended, so this await just reads its answer. A user who has signed moves on;
        // one who hasn't, or a tester who has, goes on to the terms.
        if (await hasSigned && !IsTestingAccount())
        {
            await route.MoveToNextScreen(left: left);
            return;
        }
        // The user may have gone back during the calls above, and the panels must not be switched
        // for a visit that is over.
        if (left.IsCancellationRequested) return;
        AgreementsVerificationActivation(isVerification: false);
        // The agreements button ignores presses while the spinner is shown, so leaving it up would
        // block the consent.
        screen.HideSpinner();
        OnNeedsAcceptToSPP?.Invoke();
    }

    /// <summary>Testers see the terms each time.</summary>
    private bool IsTestingAccount() =>
        TestingAccountsResolver.GetTestingAccounts().Values.Any(numbers => numbers?.Contains(Model.UserPhoneNumber!) == true);
}
