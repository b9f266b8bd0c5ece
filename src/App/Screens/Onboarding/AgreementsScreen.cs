/*
 * Keeps Next disabled until the terms toggle is on, then records the consent and moves on. The
 * screen connects its widgets in OnScreenInitialized and puts them back to the start in OnEnabled.
 * A press on Next runs OnAcceptAgreements in the behaviour, which reports a failure back through
 * HideSpinner and the error popup.
 */
using Moxaris.Accounts;
using Moxaris.Clickwrap;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Asks for consent to the current terms.</summary>
public sealed class AgreementsScreen : TavrelScreen<AgreementsBehaviour>, IScreenLayout<AgreementsScreen>
{
    [Authored] public OutlineButton _agreementsNextButton = null!;
    [Authored] public Button _termsOfServicesButton = null!;
    [Authored] public Button _privacyPolicyButton = null!;
    [Authored] public Spinner _spinner = null!;
    [Authored] public Toggle _termsToggle = null!;
    [Authored] public ErrorPopup _errorPopup = null!;

    public static void Build(AgreementsScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        page.Gap(StyleSheet.Touch);
        (screen._termsToggle, screen._termsOfServicesButton, screen._privacyPolicyButton) = page.Agreements();
        page.Push();
        screen._agreementsNextButton = page.MainButton("Next", "Next");
        screen._spinner = page.BusySpinner();
        screen._errorPopup = new Area(root, StyleSheet.Light).ErrorPopup("Error");
    }

    public void HideSpinner() => _spinner.Hide();

    protected override void OnScreenInitialized()
    {
        _termsToggle.Changed.Add(_agreementsNextButton.SetButtonEnabled);
        _termsOfServicesButton.Clicked.Add(PublicPages.TermsOfService);
        _privacyPolicyButton.Clicked.Add(PublicPages.PrivacyPolicy);
        _agreementsNextButton.onClick.Add(() =>
        {
            // The spinner doubles as a lock: while it shows, another press does nothing, so one
            // consent isn't sent twice. HideSpinner after a failure makes the next try possible.
            if (_spinner.IsShown) return;
            _spinner.Show();
            Logic.OnAcceptAgreements().Forget();
        });
    }

    protected override void OnEnabled()
    {
        _spinner.HideImmediate();
        _termsToggle.IsOn = false;
        // Disabled directly, so the result doesn't depend on whether the toggle was on before and
        // reports a change.
        _agreementsNextButton.SetButtonEnabledImmediate(false);
    }
}

public sealed class AgreementsBehaviour(AgreementsScreen screen, IAccountService account, IClickwrapService agreements, SignedInRoute route)
    : BehaviourBase(screen)
{
    public async Task OnAcceptAgreements()
    {
        try
        {
            // The confirmation needs the user id, so that is awaited first; the confirmation
            // itself goes to the route as a task. On success the spinner stays up until OnEnabled.
            await route.MoveToNextScreen(agreements.ConfirmAgreementsForUser(await account.GetUserId()));
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            screen.HideSpinner();
            screen._errorPopup.Show("Please check your connection and press Next again.");
        }
    }
}
