/*
 * Takes a phone number with its country and starts the sign-in. PhoneNumberFormatter reads the
 * text after each edit: a typed country code switches the country, the Next button follows whether
 * the number is valid, and a valid number goes to the model when editing ends or Next is pressed.
 * SignIn of the base class then runs and calls back into the behaviour, which opens
 * PhoneOrEmailScreen or ConfirmationCodeScreen, or has the popup show what failed. The spinner
 * doubles as the sign that a sign-in is running, and while it shows the stored number stays as it
 * is.
 */
using Moxaris.Accounts;
using Moxaris.Engine.Text;
using Moxaris.Notifications;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Asks for the phone number.</summary>
public sealed class SignInScreen : TavrelScreen<SignInBehaviour>, IScreenLayout<SignInScreen>
{
    private const int MarkerMilliseconds = 2000;

    [Authored] public OutlineButton _nextButton = null!;
    [Authored] public Button _countryCodeButton = null!;
    [Authored] public Text _countryCode = null!;
    [Authored] public InputField _phoneNumber = null!;
    [Authored] public Text _phoneValidationError = null!;
    [Authored] public Panel PhoneErrorFrame = null!;
    [Authored] public ErrorPopup _errorPopup = null!;
    [Authored] public Spinner _spinner = null!;

    /// <summary>
    /// The country against which the digits are read. Change it through ShowCountry, which keeps
    /// the label on the button in step.
    /// </summary>
    private CountryCodeInfo selectedCountryCountryCode = CountryCodeInfo.Default();
    /// <summary>
    /// True while ShowPhoneError runs, so that another failed try doesn't start a second run beside
    /// it.
    /// </summary>
    private bool validationMessageShown;

    public static void Build(SignInScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        page.Gap(StyleSheet.Touch);
        page.Label("Title", "What's your number?", StyleSheet.Headline);
        page.Label("Text", "We'll text you a code to sign in. There is no password to remember.", StyleSheet.Body, StyleSheet.Light.SecondText);
        page.Gap(StyleSheet.GroupGap);
        (screen._countryCodeButton, screen._countryCode, screen._phoneNumber) = page.PhoneNumber();
        screen.PhoneErrorFrame = new Area(screen._phoneNumber.Node, StyleSheet.Light).ErrorFrame();
        screen._phoneValidationError = page.Label("Invalid", "", StyleSheet.Small, StyleSheet.Light.Bad);
        screen._phoneValidationError.Node.IsActive = false;
        page.Push();
        screen._nextButton = page.MainButton("Next", "Next");
        screen._spinner = page.BusySpinner();
        screen._errorPopup = new Area(root, StyleSheet.Light).ErrorPopup("Error");
    }

    /// <summary>Puts the number into shape, keeps it when it is one, and says so when it isn't.</summary>
    public void PhoneEndEdit(string text, bool showsError = true)
    {
        var isValid = StoreNumber(text, out var shown);
        // With fewer than three digits the formatted text is empty, and what was typed stays.
        // Setting it silently keeps the Changed handler out of it.
        if (shown.Length > 0 && shown != _phoneNumber.Value) _phoneNumber.SetSilently(shown);
        // An empty field isn't called wrong; just the button is brought up to date.
        if (isValid || !showsError || text.Length == 0) UpdateNextButtonState();
        else if (!validationMessageShown) ShowPhoneError().Forget();
    }

    public void HandleException(string? message)
    {
        _spinner.Hide();
        // Texts known from the provider are swapped for friendly ones, others pass unchanged, and
        // a missing one gets a general sentence.
        _errorPopup.Show(string.IsNullOrEmpty(message) ? "Signing in didn't work. Please try again."
            : SignInBehaviourBase.FriendlyErrors.GetValueOrDefault(message, message));
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        _spinner.HideImmediate();
        // A number left from an earlier visit is checked and stored again, as nobody may edit it
        // before pressing Next.
        if (_phoneNumber.Value.Length > 0) PhoneEndEdit(_phoneNumber.Value);
        else _nextButton.SetButtonEnabledImmediate(false);
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        base.OnPostEnteringScreen(fromScreen);
        if (fromScreen?.ScreenId == ScreenName.PreloadAssetsScreen) _errorPopup.Show("Loading failed");
        else FocusField(_phoneNumber);
    }

    protected override void OnScreenInitialized()
    {
        _nextButton.onClick.Add(OnNextButtonClick);
        (_phoneNumber.Filter, _phoneNumber.CharacterLimit) = (PhoneNumberFormatter.Accept, PhoneNumberFormatter.MostCharacters);
        _phoneNumber.EditEnded.Add(text => PhoneEndEdit(text));
        _phoneNumber.Changed.Add(text =>
        {
            // A leading plus or 00 picks the country, and what follows the code stays in the
            // field. If the list has Germany, "+4915" selects it and leaves "15".
            if (PhoneNumberFormatter.SplitCountry(selectedCountryCountryCode, text) is { } split)
            {
                ShowCountry(split.Country);
                _phoneNumber.SetSilently(split.Number);
            }
            // The message spoke of the text before this change, so it goes before its time is up.
            _phoneValidationError.Node.IsActive = PhoneErrorFrame.Node.IsActive = false;
            UpdateNextButtonState();
        });
        _phoneNumber.Submitted.Add(_ => OnNextButtonClick());
        // Runs the same check as the end of editing, so a press without effect is answered with
        // the reason.
        _nextButton.PressedInVain.Add(() => PhoneEndEdit(_phoneNumber.Value));
        _countryCodeButton.Clicked.Add(() => Logic.SelectCountryCode(selectedCountryCountryCode));
        // The chosen country comes back over the event bus, not from the transition. OnDestroyed
        // must unsubscribe the same method, or the bus would go on calling a destroyed screen.
        EventBusSingleton.EventBus.Subscribe<CountryCodeInfo?>(EventTypes.CountryCodeConfirmed, CodeSelected);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        EventBusSingleton.EventBus.Unsubscribe<CountryCodeInfo?>(EventTypes.CountryCodeConfirmed, CodeSelected);
    }

    /// <summary>
    /// Null keeps the present country. Otherwise the same digits are read anew under the new one,
    /// without an error, since nobody has just finished typing.
    /// </summary>
    private void CodeSelected(CountryCodeInfo? country)
    {
        if (country == null) return;
        ShowCountry(country);
        PhoneEndEdit(_phoneNumber.Value, showsError: false);
    }

    private void ShowCountry(CountryCodeInfo country)
    {
        selectedCountryCountryCode = country;
        _countryCode.Content = country.Label;
    }

    private void OnNextButtonClick()
    {
        // The number that is seen counts, not the last good one.
        if (!StoreNumber(_phoneNumber.Value, out _))
        {
            if (!validationMessageShown) ShowPhoneError().Forget();
            FocusField(_phoneNumber);
            return;
        }
        if (_spinner.IsShown) return;
        // Must show before SignIn starts, as it blocks both a second start and a change of the
        // stored number.
        _spinner.Show();
        Logic.SignIn().Forget();
    }

    /// <summary>
    /// True for a valid number even when a running sign-in keeps it from being stored. The
    /// formatted text is set in either case, for PhoneEndEdit to put into the field.
    /// </summary>
    private bool StoreNumber(string text, out string shown)
    {
        if (!PhoneNumberFormatter.TryRead(selectedCountryCountryCode, text, out var international, out shown)) return false;
        // The code goes to the number that was sent, whatever is typed meanwhile.
        if (!_spinner.IsShown) Logic.SetNumber(international, shown);
        return true;
    }

    private void UpdateNextButtonState()
    {
        var isValid = PhoneNumberFormatter.TryRead(selectedCountryCountryCode, _phoneNumber.Value, out _, out _);
        // Compared first, so the button is set when its state changes and not at each key.
        if (_nextButton.isEnabled != isValid) _nextButton.SetButtonEnabled(isValid);
    }

    private async Task ShowPhoneError()
    {
        validationMessageShown = true;
        _phoneValidationError.Content = PhoneNumberFormatter.WhyInvalid(selectedCountryCountryCode, _phoneNumber.Value);
        // Text and frame each have their own timer; the flag falls when both are done.
        await Task.WhenAll(ShowWithDuration(_phoneValidationError.Node, MarkerMilliseconds), ShowWithDuration(PhoneErrorFrame.Node, MarkerMilliseconds));
        validationMessageShown = false;
    }
}

public sealed class SignInBehaviour(SignInScreen screen, IScreenService screens, IAccountService account, UserAccountModel model,
    MoxarisAppStateManager states)
    : SignInBehaviourBase(screen, account, model, states)
{
    public Task SelectCountryCode(CountryCodeInfo present) =>
        screens.TransitionTo<CountryCodeScreen>(TransitionType.SlideUp, next => next.Present = present, background: StyleSheet.Light.Background);

    /// <summary>
    /// Both forms are set together, so the number people see is the one that signs in.
    /// </summary>
    public void SetNumber(string international, string shown)
    {
        Model.SetUserPhone(international);
        Model.SetFormattedPhone(shown);
    }

    /// <summary>For a sign-in that asks whether the user may be written to.</summary>
    public void OnPromptResponse(bool granted)
    {
        Log.Info($"Push permission granted: {granted}");
        NotificationChoice.Store(States, granted);
    }

    protected override async Task OnSignedIn()
    {
        var visit = Visit;
        // The code before may have been for another number.
        Model.SetConfirmationChallenge(null);
        // Pressed while this screen still comes in, the answer can be there before it is.
        await Waits.Until(() => !screens.IsInTransition, screen.Lifetime);
        // An account with an address may choose where its code goes.
        if (!string.IsNullOrEmpty(Model.Email))
        {
            await screens.TransitionTo<PhoneOrEmailScreen>(TransitionType.SlideUp, background: StyleSheet.Light.Background);
            return;
        }
        // Without an address there is nothing to choose, so the text message is asked for right
        // here. A failure goes back to SignIn and is shown on this screen, whereas
        // PhoneOrEmailBehaviour moves on regardless.
        await SetConfirmationMethod(CustomAuth.AuthConfirmationMethod.Sms);
        // SetConfirmationMethod returns without an error when the visit has ended, so that has to
        // be asked again here.
        if (!visit.IsCancellationRequested)
            await screens.TransitionTo<ConfirmationCodeScreen>(TransitionType.SlideLeft, background: StyleSheet.Light.Background);
    }

    protected override void HandleSignInException(Exception exception) => screen.HandleException(TextOf(exception));
}
