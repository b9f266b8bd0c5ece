/*
 * Shows a teaser without data: one announcement and a back button. Build creates the button,
 * OnScreenInitialized ties it to the behaviour, and a press slides to the social feeds.
 */
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Says what can be won, while nothing can be claimed yet.</summary>
public sealed class UnlockablesMiniScopeScreen : TavrelScreen<UnlockablesMiniScopeBehaviour>, IScreenLayout<UnlockablesMiniScopeScreen>
{
    [Authored] public MoxarisButton _backButton = null!;

    public static void Build(UnlockablesMiniScopeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light);
        screen._backButton = page.BackButton("Back");
        page.Announcement("diamond-fill", "Rewards", "Rate looks and win clothes that nobody can buy.");
        page.Gap(StyleSheet.MainButtonHeight);
    }

    protected override void OnScreenInitialized() => _backButton.onClick.Add(() => Logic.OnBackButtonClick().Forget());
}

public sealed class UnlockablesMiniScopeBehaviour(UnlockablesMiniScopeScreen screen, IScreenService screens, MoxarisAppStateManager states)
    : BehaviourBase(screen)
{
    /// <summary>
    /// Stored before the screen is entered, so the flag holds even when the user goes back at once.
    /// It is set again on each visit, which changes nothing.
    /// </summary>
    public override void OnPreEnteringScreen(Screen? fromScreen) => states.SetPermanentState(StateNames.HasSeenUnlockablesScreen, true);

    public Task OnBackButtonClick() => screens.TransitionTo(ScreenName.SocialFeedsScreen, TransitionType.SlideRight);
}
