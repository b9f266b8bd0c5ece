/*
 * Shows the app in four slides with a pager, and holds what both slide screens share.
 * OnboardingSlidesScreen owns the widgets and the parade of avatars: entering resets the slider
 * and makes a new parade, leaving clears it. Buttons, swipes and arrow keys all end in
 * OnSwipeLeft, OnSwipeRight or the code behind them, where each screen decides which slide
 * follows. OnboardingBehaviour passes gestures to the screen, checks the connection, stores that
 * onboarding was seen and opens the sign-in. OnboardingParts builds the title, the avatar view and
 * the two buttons.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>What this app is, in a few slides.</summary>
public sealed class OnboardingScreen : OnboardingSlidesScreen, IScreenLayout<OnboardingScreen>
{
    [Authored] public PagerWidget _pager = null!;

    public static void Build(OnboardingScreen screen, Node root)
    {
        var page = Area.Overlay(root, StyleSheet.Light, StyleSheet.Gap);
        page.OnboardingTitle();
        (screen.AvatarView, screen.Loading) = page.AvatarView();
        screen._tutorialSlider = page.Slides(
            ("Meet the new you", "Shape a 3D avatar that looks like you, or like nobody else."),
            ("Wear what you like", "A full wardrobe is waiting. Mix, match, and make clothes of your own."),
            ("Strike a pose", "Save every look with a picture and a video."),
            ("Show the world", "Publish your looks, follow friends and find new ideas."));
        screen._pager = page.Pager("Pager");
        page.Gap(StyleSheet.Gap);
        (screen._nextButton, screen._getStartedButton) = page.OnboardingButtons();
        screen._errorPopup = new Area(root, StyleSheet.Light).ErrorPopup("Error");
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // The base resets the slider first; the pager then takes its page count from it and starts
        // anew as well.
        base.OnPreEnteringScreen(fromScreen);
        _pager.MaxPagesCount = _tutorialSlider.SlidesCount;
        _pager.ResetPager();
        // Here onboarding counts as seen as soon as the screen is entered, even if nobody reaches
        // the last slide.
        Logic.RememberOnboarding();
    }

    protected override void OnScreenInitialized()
    {
        _nextButton.onClick.Add(OnNextButtonClick);
        _getStartedButton.onClick.Add(() => Logic.OnGetStartedButtonClick());
    }

    public override void OnSwipeLeft() => OnNextButtonClick();

    public override void OnSwipeRight() => Turn(-1);

    private void OnNextButtonClick() => Turn(1);

    private void Turn(int step)
    {
        // With four slides last is 3: a step of 1 from slide 3 gives 4, and -1 from slide 0 gives
        // -1. Both are out of range and change nothing, so swipes at the ends need no check of
        // their own.
        var (next, last) = (_tutorialSlider.CurrentSlideIndex + step, _tutorialSlider.SlidesCount - 1);
        if (next < 0 || next > last) return;
        if (step > 0) _tutorialSlider.ShowNext();
        else _tutorialSlider.ShowPrevious();
        // Pages count from 1 and slides from 0, so slide 2 is page 3.
        _pager.CurrentPageIndex = next + 1;
        Parade?.Show(next);
        (_nextButton.Node.IsActive, _getStartedButton.Node.IsActive) = (next < last, next == last);
    }
}

/// <summary>Slides before people on a stage, turned by a button, a swipe or arrow keys.</summary>
public abstract class OnboardingSlidesScreen : TavrelScreen<OnboardingBehaviour>, IOnboardingScreen, IArrowKeys
{
    [Authored] public OutlineButton _nextButton = null!;
    [Authored] public OutlineButton _getStartedButton = null!;
    [Authored] public TutorialSliderWidget _tutorialSlider = null!;
    [Authored] public ErrorPopup _errorPopup = null!;
    [Authored] public RectTransform AvatarView = null!;
    [Authored] public Spinner Loading = null!;

    /// <summary>
    /// Null until the screen is first entered. After leaving, the cleared one stays here until the
    /// next entry replaces it.
    /// </summary>
    private protected AvatarParade? Parade { get; private set; }

    public void OnCheckInternet(bool value)
    {
        if (!value) _errorPopup.Show("No Internet connection!");
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        Logic.CheckInternetConnection().Forget();
        _tutorialSlider.ResetSlider();
        (_nextButton.Node.IsActive, _getStartedButton.Node.IsActive) = (true, false);
        // Made after the slider is reset, because the parade starts with the person of slide 0 by
        // itself.
        Parade = ServiceManager.Make<AvatarParade>(AvatarView, Loading, _tutorialSlider.SlidesCount);
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        base.OnPostLeavingScreen(toScreen);
        // Cleared only after the screen has left, so the avatars stay in sight during the
        // transition. Destroying the stage also stops the parade's loading, which checks whether
        // the stage is alive.
        Parade?.Clear();
    }

    public abstract void OnSwipeLeft();

    public abstract void OnSwipeRight();

    /// <summary>
    /// The right arrow goes forward like a swipe to the left, the left arrow back. A sideways arrow
    /// counts as handled even where no slide is left to turn to; a purely vertical one returns
    /// false.
    /// </summary>
    public bool OnArrow(Vector2 way)
    {
        if (way.X > 0) OnSwipeLeft();
        else if (way.X < 0) OnSwipeRight();
        return way.X != 0;
    }
}

public interface IOnboardingScreen
{
    void OnCheckInternet(bool value);
}

public class OnboardingBehaviour(
    OnboardingSlidesScreen screen, IScreenService screens, MoxarisAppStateManager states, FeatureManager features, GestureTracker? gestures = null)
    : BehaviourBase(screen)
{
    public bool HasUnlockables => features.IsFeatureEnabled(SharedFeatureFlags.UnlockablesMiniScope);

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        // Each entry adds the handler and each leave must take it off again, or one swipe would
        // turn several slides after a second visit. Without a tracker the buttons and arrow keys
        // still work.
        if (gestures != null) gestures.GestureAction += OnGestureDetected;
    }

    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        if (gestures != null) gestures.GestureAction -= OnGestureDetected;
    }

    public async Task CheckInternetConnection()
    {
        // Only a missing connection is reported; with one, the screen hears nothing.
        if (!await ConnectionChecker.CheckForInternetConnection()) screen.OnCheckInternet(false);
    }

    public Task OnGetStartedButtonClick() => screens.TransitionTo<SignInScreen>(TransitionType.SlideLeft, background: StyleSheet.Light.Background);

    public void RememberOnboarding() => states.SetPermanentState(StateNames.HasSeenOnboarding, true);

    private void OnGestureDetected(string gestureName, List<float>? values)
    {
        // Gestures arrive by name and are compared with the names of the gesture types; others are
        // ignored.
        if (gestureName == nameof(SwipeLeft)) screen.OnSwipeLeft();
        else if (gestureName == nameof(SwipeRight)) screen.OnSwipeRight();
    }
}

internal static class OnboardingParts
{
    private const float PlatformHeight = 40;

    public static void OnboardingTitle(this Area page) => page.Label("Brand", "Moxaris", StyleSheet.Title, page.Colors.Accent, HorizontalAlign.Center);

    /// <summary>What the texts leave free. The platform needs a part of it.</summary>
    public static (RectTransform View, Spinner Loading) AvatarView(this Area page)
    {
        var view = page.Free("AvatarView").Stretched();
        page.Gap(PlatformHeight);
        return (view.Rect, view.LoadingSpinner("Loading"));
    }

    public static (OutlineButton Next, OutlineButton GetStarted) OnboardingButtons(this Area page)
    {
        // The place stays while neither shows.
        var place = page.Column("Buttons").Sized(-1, StyleSheet.MainButtonHeight);
        var (next, start) = (place.MainButton("Next", "Next"), place.MainButton("GetStarted", "Get started"));
        // Next starts alone. Both share one place, so the screens must switch them together to
        // keep them from showing at once.
        start.Node.IsActive = false;
        return (next, start);
    }
}
