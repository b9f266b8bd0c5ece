using System.Numerics;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Files;
using Moxaris.Engine.Text;
using Moxaris.Stage;
using Moxaris.UI.Gestures;

namespace Moxaris.Screens;

/// <summary>The user's avatar alive on its stage, the name, and a way to sign out.</summary>
public sealed class MyProfileScreen : TavrelScreen<MyProfileBehaviour>, IScreenLayout<MyProfileScreen>
{
    [Authored] public MoxariInteractionController Interaction = null!;
    [Authored] public Text UsernameText = null!;
    [Authored] public Icon spinner = null!;
    [Authored] public Text FailureText = null!;
    [Authored] public Button AgainButton = null!;
    [Authored] public Button SignOutButton = null!;

    public static void Build(MyProfileScreen screen, Node root)
    {
        var touch = new Node("Turn", root).Add<Image>(image => image.Color = Color.Clear);
        touch.Rect.Fill();
        screen.Interaction = touch.Node.Add<MoxariInteractionController>();
        var page = Area.Overlay(root, StyleSheet.Light);
        screen.UsernameText = page.Label("Username", "", StyleSheet.Headline, align: HorizontalAlign.Center);
        page.Push();
        screen.spinner = page.Spinner("Spinner");
        screen.FailureText = page.Label("Failure", "Your avatar could not be loaded.", StyleSheet.Body, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        screen.AgainButton = page.TextButton("Again", "Try again");
        page.Push();
        screen.SignOutButton = page.SecondButton("SignOut", "Sign out");
    }

    /// <summary>On one line, a long name in smaller letters.</summary>
    public void ShowUsername(string name)
    {
        (UsernameText.Content, UsernameText.Size) = (name, StyleSheet.Headline.Size);
        // It may not have its place yet.
        if (UsernameText.PreferredWidth > VirtualScreen.ReferenceResolution.X - 2 * StyleSheet.Margin) UsernameText.Size = StyleSheet.Title.Size;
    }

    protected override void OnScreenInitialized()
    {
        SignOutButton.Clicked.Add(() => Logic.SignOut());
        AgainButton.Clicked.Add(() => Logic.ShowAvatar());
    }
}

public sealed class MyProfileBehaviour(MyProfileScreen screen, AccountService account, IAvatarService avatars, MoxarisAppStateManager states) : BehaviourBase(screen)
{
    private static readonly Vector3 eye = new(0, 1.5f, 4.7f);
    private const float Tilt = 8;

    private Node? stage;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        ShowUsername().Forget();
        ShowAvatar().Forget();
    }

    public override void OnPostLeavingScreen(Screen? toScreen) => Clear();

    private async Task ShowUsername() => screen.ShowUsername(await account.GetUsername() ?? "");

    public async Task ShowAvatar()
    {
        Clear();
        var stage = this.stage = new Node("ProfileStage");
        var place = PlainStage.Make(eye, StyleSheet.Light.Raised, stage, Tilt);
        Show(isLoading: true, hasFailed: false);
        UnifiedMoxariController? avatar = null;
        try
        {
            var definition = await avatars.GetAvatarDefinitionAsync();
            if (stage == this.stage && !avatars.IsUnanswered) avatar = await AvatarsFactory.CreateUnifiedMoxariAsync(definition?.SerializeDefinition() ?? AvatarCreatorUtil.DefaultAvatarDefinition, place);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        // The screen was left meanwhile, or asked for the avatar again.
        if (stage != this.stage) return;
        screen.Interaction.Controllable = avatar?.Moxari.Root;
        Show(isLoading: false, hasFailed: avatar == null);
    }

    private void Show(bool isLoading, bool hasFailed)
    {
        screen.spinner.Node.IsActive = isLoading;
        screen.FailureText.Node.IsActive = screen.AgainButton.Node.IsActive = hasFailed;
    }

    private void Clear()
    {
        stage?.Destroy();
        stage = null;
    }

    public void SignOut()
    {
        account.SignOut();
        SecureStore.Delete(AccountStateNames.UserToken);
        states.RemovePermanentState(StateNames.MoxarisOnboarding);
        MoxarisAppManager.ReloadApp();
    }
}
