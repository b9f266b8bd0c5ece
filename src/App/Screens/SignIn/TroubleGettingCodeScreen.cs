/*
 * Tells someone whose code hasn't come which number was used and where to write for help; both
 * buttons lead back to SignInScreen. Build writes the text with placeholders, OnScreenInitialized
 * keeps it as a template, and each entry fills that in from the model and the settings.
 */
using Moxaris.Apps;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Helps those whose code doesn't come.</summary>
public sealed class TroubleGettingCodeScreen : TavrelScreen<TroubleGettingCodeBehaviour>, IScreenLayout<TroubleGettingCodeScreen>
{
    [Authored] public Text _accountLockedText = null!;
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public OutlineButton _gotItButton = null!;

    /// <summary>
    /// Kept apart because the label loses its placeholders at the first entry; without it, a number
    /// changed later would never appear.
    /// </summary>
    private string accountLockedTextWPlaceholders = "";

    public static void Build(TroubleGettingCodeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen._backButton = page.BackButton("Back");
        page.Label("Title", "No code yet?", StyleSheet.Headline);
        screen._accountLockedText = page.Label("Text",
            "We sent your codes to [users_phone]. Is that the right number? If it is, it can take a few minutes until they arrive.\n\nStill "
                + "nothing? Write to us at [support_contact] and we'll help.",
            StyleSheet.Body, StyleSheet.Light.SecondText);
        page.Push();
        screen._gotItButton = page.MainButton("GotIt", "Got it");
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        // A number of null just removes its placeholder, as Replace takes null for an empty text.
        _accountLockedText.Content = accountLockedTextWPlaceholders
            .Replace("[users_phone]", Logic.PhoneNumber).Replace("[support_contact]", AppSettings.SupportContact);
    }

    protected override void OnScreenInitialized()
    {
        // Has to run before the first entry fills the label, or the template would hold a number
        // instead of the placeholder.
        accountLockedTextWPlaceholders = _accountLockedText.Content;
        _backButton.onClick.Add(() => Logic.BackButtonClick());
        _gotItButton.onClick.Add(() => Logic.GotItButtonClick());
    }
}

public sealed class TroubleGettingCodeBehaviour(TroubleGettingCodeScreen screen, IScreenService screens, UserAccountModel model) : BehaviourBase(screen)
{
    public string? PhoneNumber => model.FormattedPhoneNumber;

    /// <summary>
    /// Ends where the back button does; just the direction of the slide differs.
    /// </summary>
    public Task GotItButtonClick() => screens.TransitionTo<SignInScreen>(TransitionType.SlideDown, background: StyleSheet.Light.Background);

    public Task BackButtonClick() => screens.TransitionTo<SignInScreen>(TransitionType.SlideRight, background: StyleSheet.Light.Background);
}
