/*
 * Announces a new scene over the user's avatar and offers one way on, the Continue button. Build
 * lays out the widgets, OnScreenInitialized wires the button to the behaviour, and the behaviour
 * shows the avatar before the screen is entered and hides it after it was left. A press marks the
 * latest scene as seen and moves to SceneCreatorScreen, which opens its menu on the newest scene
 * when it is entered from here.
 */
using Moxaris.Engine.Input;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Tells that there is a new scene, and leads to it.</summary>
public sealed class NotificationScreen : TavrelScreen<NotificationBehaviour>, IScreenLayout<NotificationScreen>
{
    [Authored] public OwnAvatarView Avatar = null!;
    [Authored] public OutlineButton continueButton = null!;

    public static void Build(NotificationScreen screen, Node root)
    {
        const float Top = 150, Bottom = 160;
        screen.Avatar = OwnAvatarView.Make(root, Top, Bottom);
        var page = Area.Overlay(root, StyleSheet.Light, StyleSheet.Gap);
        page.TitleRow("A new scene is here");
        page.Label("Text", "See how your avatar looks in it.", StyleSheet.Body, page.Colors.SecondText);
        page.Push();
        screen.continueButton = page.MainButton("Continue", "Continue").PressedBy(Key.Enter, Key.Escape);
    }

    protected override void OnScreenInitialized() => continueButton.onClick.Add(() => Logic.OnContinueClick().Forget());
}

public sealed class NotificationBehaviour(NotificationScreen screen, IScreenService screens, MoxarisAppStateManager states) : BehaviourBase(screen)
{
    public override void OnPreEnteringScreen(Screen? fromScreen) => screen.Avatar.Show();

    public override void OnPostLeavingScreen(Screen? toScreen) => screen.Avatar.Hide();

    public Task OnContinueClick()
    {
        // Comes before the transition, because the home asks for IsNewSceneAvailable while it is
        // being entered, to decide whether its dot shows.
        new SceneNotificationHelper(states).SetLatestScene();
        AnalyticsReporter.LogEvent(AnalyticEvents.NewSceneDroppedContinueButtonClicked);
        return screens.TransitionTo<SceneCreatorScreen>();
    }
}
