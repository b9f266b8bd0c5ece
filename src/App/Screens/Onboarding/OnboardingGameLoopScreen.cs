/*
 * Tells the onboarding as five slides, of which the one at index 1 has no buttons and gives way to
 * the next after a delay. Every way forward runs through Advance, which picks the next index,
 * keeps slider and parade on the same slide and sets the buttons. OnSwipeRight goes back by the
 * same rules for skipped slides. Both leave out the unlockables slide when its feature is off.
 */
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The slides as a small story; its second slide goes on by itself.</summary>
public sealed class OnboardingGameLoopScreen : OnboardingSlidesScreen, IScreenLayout<OnboardingGameLoopScreen>
{
    [Authored] public int _fadeInDelay = 2000;
    [Authored] public int _slideToFadeIn = 1;
    [Authored] public int _ratingAutoTransitionSlideIndex = 1;
    [Authored] public int _unlockablesSlideIndex = 3;

    public static void Build(OnboardingGameLoopScreen screen, Node root)
    {
        var page = Area.Overlay(root, StyleSheet.Light, StyleSheet.Gap);
        page.OnboardingTitle();
        (screen.AvatarView, screen.Loading) = page.AvatarView();
        screen._tutorialSlider = page.Slides(
            ("Make a look", "Dress your avatar and strike a pose."),
            ("Publish it", "Others see it and rate it..."),
            ("Climb up", "Every heart takes you further up the ranks."),
            ("Win things", "Unlock clothes that nobody can buy."),
            ("Ready?", "Your avatar is waiting for you."));
        page.Gap(StyleSheet.Gap);
        (screen._nextButton, screen._getStartedButton) = page.OnboardingButtons();
        screen._errorPopup = new Area(root, StyleSheet.Light).ErrorPopup("Error");
    }

    protected override void OnScreenInitialized()
    {
        _nextButton.onClick.Add(() => Advance(fades: false).Forget());
        // Onboarding is remembered at this press, not on entering, and without waiting for the
        // transition.
        _getStartedButton.onClick.Add(() =>
        {
            Logic.OnGetStartedButtonClick().Forget();
            Logic.RememberOnboarding();
        });
    }

    public override void OnSwipeLeft()
    {
        // While the fading slide waits, swipes both ways are ignored and Next is hidden, so the
        // slider stands still until Advance goes on.
        if (_tutorialSlider.CurrentSlideIndex != _ratingAutoTransitionSlideIndex) Advance(fades: false).Forget();
    }

    /// <summary>The slide that goes on by itself would only lead back here.</summary>
    public override void OnSwipeRight()
    {
        var before = _tutorialSlider.CurrentSlideIndex - 1;
        // The order matters, as each check works on the result of the one before. Without
        // unlockables slide 4 goes back to 2; from slide 2 the fading slide 1 is passed over and 0
        // shows.
        if (before == _unlockablesSlideIndex && !Logic.HasUnlockables) before--;
        if (before == _slideToFadeIn) before--;
        if (before < 0 || _tutorialSlider.CurrentSlideIndex == _slideToFadeIn) return;
        _tutorialSlider.ShowIndex(before);
        Parade?.Show(before);
        (_nextButton.Node.IsActive, _getStartedButton.Node.IsActive) = (true, false);
    }

    private async Task Advance(bool fades)
    {
        var (current, last) = (_tutorialSlider.CurrentSlideIndex, _tutorialSlider.SlidesCount - 1);
        if (current == last) return;
        var next = current + 1;
        // Hidden when leaving slide 0, because the slide after it goes on by itself; the second
        // call, from slide 1, shows it again.
        _nextButton.Node.IsActive = next < last && current != 0;
        // Without unlockables, slide 2 leads to 4, which is the last one and so swaps the buttons
        // below.
        if (next == _unlockablesSlideIndex && !Logic.HasUnlockables) next++;
        if (fades) _tutorialSlider.FadeInNext();
        else _tutorialSlider.ShowIndex(next);
        Parade?.Show(next);
        if (next == _slideToFadeIn)
        {
            await Waits.Milliseconds(_fadeInDelay, Logic.Visit);
            await Advance(fades: true);
        }
        else if (next == last)
        {
            (_nextButton.Node.IsActive, _getStartedButton.Node.IsActive) = (false, true);
        }
    }
}
