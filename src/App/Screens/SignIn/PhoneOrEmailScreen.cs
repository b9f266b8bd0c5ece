/*
 * Lets someone whose account has an e-mail address choose whether the sign-in code goes there or
 * to the phone. Build lays out one row for each way, OnScreenInitialized passes their clicks to
 * the behaviour, and the addresses are read anew at each entry. The two toggles act as one choice,
 * since a change of either sets the other to its opposite. The main button has the base class send
 * the code the chosen way and then opens ConfirmationCodeScreen, taking along the text of a
 * failure.
 */
using Moxaris.Accounts;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Asks where the code should go.</summary>
public sealed class PhoneOrEmailScreen : TavrelScreen<PhoneOrEmailBehaviour>, IScreenLayout<PhoneOrEmailScreen>
{
    [Authored] public Text _phoneNumber = null!;
    [Authored] public Text _email = null!;
    [Authored] public Toggle _phoneNumberToggle = null!;
    [Authored] public Toggle _emailToggle = null!;
    [Authored] public Button _phoneNumberToggleButton = null!;
    [Authored] public Button _emailToggleButton = null!;
    [Authored] public OutlineButton _getCodeButton = null!;
    [Authored] public Spinner _spinner = null!;
    [Authored] public MoxarisButton _closeButton = null!;
    [Authored] public ErrorPopup ErrorPopup = null!;

    public bool PhoneNumberSelected { get => _phoneNumberToggle.IsOn; set => _phoneNumberToggle.IsOn = value; }

    public bool EmailSelected { get => _emailToggle.IsOn; set => _emailToggle.IsOn = value; }

    public static void Build(PhoneOrEmailScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen._closeButton = page.BackButton("Close", "close");
        page.Label("Title", "Where should your code go?", StyleSheet.Headline);
        page.Gap(StyleSheet.GroupGap);
        (screen._phoneNumberToggleButton, screen._phoneNumber, screen._phoneNumberToggle) = Option("Phone", "sms", "Text message");
        (screen._emailToggleButton, screen._email, screen._emailToggle) = Option("Email", "mail", "E-mail");
        page.Push();
        screen._getCodeButton = page.MainButton("GetCode", "Get my code");
        screen._spinner = page.BusySpinner();
        screen.ErrorPopup = new Area(root, StyleSheet.Light).ErrorPopup("Error");

        (Button, Text, Toggle) Option(string name, string symbol, string way)
        {
            var row = page.Row(name, 16, new(16, 16, 12, 12)).Sized(-1, 72);
            row.Node.Add<Panel>(panel => (panel.Color, panel.CornerRadius) = (StyleSheet.Light.Raised, StyleSheet.CardCorner));
            row.Icon("Icon", symbol);
            var words = row.Column("Words", 2).Stretched();
            words.Label("Way", way, StyleSheet.Strong);
            var address = words.Label("Address", "", StyleSheet.Small, StyleSheet.Light.SecondText);
            address.MaxLines = 1;
            // The button sits on the node of the whole row, not on the mark alone.
            return (row.Node.Add<Button>(), address, row.RadioMark("Chosen"));
        }
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        (_phoneNumber.Content, _email.Content) = Logic.Addresses;
    }

    protected override void OnScreenInitialized()
    {
        _getCodeButton.onClick.Add(() => Logic.OnGetCodeClick());
        _phoneNumberToggleButton.Clicked.Add(() => Logic.OnPhoneNumberToggleButtonClick());
        _emailToggleButton.Clicked.Add(() => Logic.OnEmailToggleButtonClick());
        // Phone on sets e-mail off, whose own handler then sets phone to on, the value it already
        // has.
        _phoneNumberToggle.Changed.Add(isOn => EmailSelected = !isOn);
        _emailToggle.Changed.Add(isOn => PhoneNumberSelected = !isOn);
        _closeButton.onClick.Add(() => Logic.OnCloseButtonClick());
    }
}

public sealed class PhoneOrEmailBehaviour(PhoneOrEmailScreen screen, IScreenService screens, IAccountService account, UserAccountModel model,
    MoxarisAppStateManager states)
    : SignInBehaviourBase(screen, account, model, states)
{
    /// <summary>
    /// Null becomes an empty text, so a row without an address has a blank second line.
    /// </summary>
    public (string Phone, string Email) Addresses => (Model.FormattedPhoneNumber ?? "", Model.Email ?? "");

    /// <summary>
    /// A choice from an earlier visit isn't kept: each entry begins with the text message.
    /// </summary>
    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        screen._spinner.HideImmediate();
        (screen.PhoneNumberSelected, screen.EmailSelected) = (true, false);
    }

    /// <summary>The next screen opens in any case: another code can be asked for there.</summary>
    public async Task OnGetCodeClick()
    {
        // While the spinner shows, a code is already being asked for, so another press does
        // nothing.
        if (screen._spinner.IsShown) return;
        screen._spinner.Show();
        // Taken before the first await, so the check below is about the visit in which the button
        // was pressed.
        var visit = Visit;
        string? problem = null;
        try
        {
            await SetConfirmationMethod(screen.PhoneNumberSelected ? CustomAuth.AuthConfirmationMethod.Sms : CustomAuth.AuthConfirmationMethod.Email);
        }
        catch (Exception exception)
        {
            // Not shown here but handed to the next screen as FirstError; it stays null when all
            // went well.
            problem = TextOf(exception);
        }
        // This screen may still come in.
        await Waits.Until(() => !screens.IsInTransition, screen.Lifetime);
        // Whoever left meanwhile isn't pulled on to the code screen. The spinner may stay, as the
        // next entry hides it.
        if (visit.IsCancellationRequested) return;
        await screens.TransitionTo<ConfirmationCodeScreen>(TransitionType.SlideLeft,
            next => next.FirstError = problem, background: StyleSheet.Light.Background);
        screen._spinner.HideImmediate();
    }

    /// <summary>
    /// This can't switch a row off, so pressing the chosen one again changes nothing. The other row
    /// goes off through the Changed handler.
    /// </summary>
    public void OnPhoneNumberToggleButtonClick() => screen.PhoneNumberSelected = true;

    public void OnEmailToggleButtonClick() => screen.EmailSelected = true;

    public Task OnCloseButtonClick() => screens.TransitionTo<SignInScreen>(TransitionType.SlideDown, background: StyleSheet.Light.Background);
}
