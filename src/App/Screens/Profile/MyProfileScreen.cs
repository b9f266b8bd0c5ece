using Moxaris.Components.Accounts;
using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.Screens;

/// <summary>The user's name, and a way to sign out.</summary>
public sealed class MyProfileScreen : TavrelScreen, IScreenLayout<MyProfileScreen>
{
    [Authored] public Text usernameText = null!;
    [Authored] public Button signOutButton = null!;

    public static void Build(MyProfileScreen screen, Node root)
    {
        var page = Area.Page(root, Look.Light);
        screen.usernameText = page.Label("Username", "", Look.Headline, align: HorizontalAlign.Center);
        page.Push();
        screen.signOutButton = page.SecondButton("SignOut", "Sign out");
    }

    protected override void CreateScreenBehaviour() => Behaviour = new MyProfileBehaviour(this);
}

public sealed class MyProfileBehaviour(MyProfileScreen screen) : BehaviourBase(screen)
{
    public override void OnScreenReady() => screen.signOutButton.Clicked.Add(SignOut);

    public override void OnPreEnteringScreen(Screen? fromScreen) => ShowUsername().Forget();

    private async Task ShowUsername() => screen.usernameText.Content = await AccountServiceProvider.Instance!.GetUsername() ?? "";

    private static void SignOut()
    {
        AccountServiceProvider.Instance?.SignOut();
        SecureStore.Delete(AccountStateNames.UserToken);
        ServiceManager.Get<MoxarisAppStateManager>()?.RemovePermanentState(StateNames.MoxarisOnboarding);
        MoxarisAppManager.ReloadApp();
    }
}
