using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Engine.Text;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>The user's avatar alive on its stage, the name, and a way to sign out.</summary>
public sealed class MyProfileScreen : TavrelScreen<MyProfileBehaviour>, IScreenLayout<MyProfileScreen>
{
    /// <summary>What lies above and below the avatar.</summary>
    private const float ViewTop = 130, ViewBottom = 240;

    [Authored] public RectTransform AvatarView = null!;
    [Authored] public Text UsernameText = null!;
    [Authored] public Icon spinner = null!;
    [Authored] public Text FailureText = null!;
    [Authored] public Button AgainButton = null!;
    [Authored] public Button SignOutButton = null!;
    [Authored] public MoxarisButton SettingsButton = null!;

    public static void Build(MyProfileScreen screen, Node root)
    {
        screen.ScreenOptions.IsNavBarVisible = true;
        screen.AvatarView = new Area(root, StyleSheet.Light).Free("AvatarView").Rect;
        screen.AvatarView.Fill(0, ViewTop, 0, ViewBottom);
        var page = Area.Overlay(root, StyleSheet.Light);
        screen.SettingsButton = page.TopRow("Bar").Push().IconButton("Settings", "settings");
        screen.UsernameText = page.Label("Username", "", StyleSheet.Headline, align: HorizontalAlign.Center);
        page.Push();
        screen.spinner = page.Spinner("Spinner");
        screen.FailureText = page.Label("Failure", "Your avatar could not be loaded.", StyleSheet.Body, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        screen.AgainButton = page.TextButton("Again", "Try again");
        page.Push();
        screen.SignOutButton = page.SecondButton("SignOut", "Sign out");
        page.Gap(BarTemplates.NavBarSpace - StyleSheet.BottomInset - StyleSheet.GroupGap);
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
        SignOutButton.Clicked.Add(MoxarisAppManager.SignOut);
        AgainButton.Clicked.Add(() => Logic.ShowAvatar());
        SettingsButton.onClick.Add(() => Logic.OpenSettings());
    }
}

public sealed class MyProfileBehaviour(MyProfileScreen screen, AccountService account, IUserUnifiedMoxari avatar,
    VirtualCameraController<MoxarisVirtualCameraCatalog> cameras) : BehaviourBase(screen)
{
    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        cameras.UpdateViewportInFocusCameras(screen.AvatarView);
        avatar.SetVisible(true);
        ShowUsername().Forget();
        ShowAvatar().Forget();
    }

    public override void OnPostLeavingScreen(Screen? toScreen) => avatar.SetVisible(false);

    public void OpenSettings() => ServiceManager.Get<IScreenService>()!.TransitionTo<SettingsScreen>(TransitionType.SlideLeft).Forget();

    private async Task ShowUsername() => screen.ShowUsername(await account.GetUsername() ?? "");

    public async Task ShowAvatar()
    {
        Show(isLoading: !avatar.IsLoaded, hasFailed: false);
        try
        {
            // As it is stored: without its clothes, the next saving would take them away.
            await avatar.LoadAsync(filterNonPersistentAttributes: false);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            CrashReporter.LogHandledException(exception);
        }
        Show(isLoading: false, hasFailed: !avatar.IsLoaded);
        // The screen may have been left meanwhile.
        if (avatar.IsVisible) avatar.Avatar?.ToggleInteraction(true);
    }

    private void Show(bool isLoading, bool hasFailed)
    {
        screen.spinner.Node.IsActive = isLoading;
        screen.FailureText.Node.IsActive = screen.AgainButton.Node.IsActive = hasFailed;
    }
}
