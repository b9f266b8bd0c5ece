/*
 * Shows the user's avatar with a button that starts editing it. On entering, the behaviour hides
 * the button, waits until the editor has come up with the avatar, and then shows it. If onboarding
 * isn't complete, it starts editing by itself and marks onboarding as complete. The button is
 * hidden while editing runs, and the editor's Finished event brings it back.
 */
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The user's avatar, and a button that opens its editor. Whoever is new finds the editor open.</summary>
public sealed class MyMoxariScreen : TavrelScreen<MyMoxariBehaviour>, IScreenLayout<MyMoxariScreen>
{
    [Authored] public OwnAvatarEditor Editor = null!;
    [Authored] public OutlineButton EditButton = null!;

    public static void Build(MyMoxariScreen screen, Node root)
    {
        (screen.ScreenOptions.IsNavBarVisible, screen.ScreenOptions.IsMoxarisTopHudVisible) = (true, true);
        screen.Editor = OwnAvatarEditor.Make(root, StyleSheet.TopInset + StyleSheet.Touch, BarTemplates.NavBarSpace + 110);
        screen.EditButton = new Area(root, StyleSheet.Light).MainButton("Edit", "Edit avatar");
        screen.EditButton.Node.Rect!.StandOnBottom(BarTemplates.NavBarSpace, StyleSheet.MainButtonHeight, StyleSheet.Margin);
    }

    protected override void OnScreenInitialized()
    {
        EditButton.onClick.Add(() => Logic.OnEditClicked());
        Editor.Finished += () => EditButton.Node.IsActive = true;
    }
}

public sealed class MyMoxariBehaviour(MyMoxariScreen screen, MoxarisAppStateManager states) : BehaviourBase(screen)
{
    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.OnViewMyProfile);
        // Nothing can be edited before Enter is done, so the button waits for LoadMyMoxari.
        screen.EditButton.Node.IsActive = false;
        LoadMyMoxari().Forget();
    }

    public override void OnPostLeavingScreen(Screen? toScreen) => screen.Editor.Leave();

    protected internal override Task<bool> MayLeave(bool appEnds) => screen.Editor.MayLeave(appEnds);

    public void OnEditClicked(bool isFirst = false)
    {
        screen.EditButton.Node.IsActive = false;
        screen.Editor.Edit(isFirst);
    }

    private async Task LoadMyMoxari()
    {
        // Enter has to be over before Edit is called, be it by a tap or below for a new user.
        await screen.Editor.Enter(Visit);
        screen.EditButton.Node.IsActive = true;
        if (states.GetState<OnboardState>(StateNames.MoxarisOnboarding) != OnboardState.Complete)
        {
            AnalyticsReporter.LogEvent(AnalyticEvents.AvatarEditorFirstTime);
            // This hides the button that was shown just above; Finished shows it again.
            OnEditClicked(isFirst: true);
            // Stored as soon as editing starts, not when it ends, so the next visit shows the
            // avatar without opening the editor.
            states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);
        }
        AnalyticsReporter.LogEvent(AnalyticEvents.UserSelectsAvatarEditor);
    }
}
