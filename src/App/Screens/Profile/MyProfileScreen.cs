using System.Numerics;
using Moxaris.Components.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui;
using Moxaris.Ui.Look;
using Moxaris.UI.Gestures;

namespace Moxaris.Screens;

/// <summary>The user's avatar alive on its stage, the name, and a way to sign out.</summary>
public sealed class MyProfileScreen : TavrelScreen, IScreenLayout<MyProfileScreen>
{
    [Authored] public MoxariInteractionController interaction = null!;
    [Authored] public Text usernameText = null!;
    [Authored] public Icon spinner = null!;
    [Authored] public Text failureText = null!;
    [Authored] public Button againButton = null!;
    [Authored] public Button signOutButton = null!;

    public static void Build(MyProfileScreen screen, Node root)
    {
        var touch = new Node("Turn", root).Add<Image>(image => image.Color = Color.Clear);
        touch.Rect.Fill();
        screen.interaction = touch.Node.Add<MoxariInteractionController>();
        var page = Area.Overlay(root, Look.Light);
        screen.usernameText = page.Label("Username", "", Look.Headline, align: HorizontalAlign.Center);
        page.Push();
        screen.spinner = page.Spinner("Spinner");
        screen.failureText = page.Label("Failure", "Your avatar could not be loaded.", Look.Body, Look.Light.SecondText, HorizontalAlign.Center);
        screen.againButton = page.TextButton("Again", "Try again");
        page.Push();
        screen.signOutButton = page.SecondButton("SignOut", "Sign out");
    }

    /// <summary>On one line, a long name in smaller letters.</summary>
    public void ShowUsername(string name)
    {
        (usernameText.Content, usernameText.Size) = (name, Look.Headline.Size);
        // It may not have its place yet.
        if (usernameText.PreferredWidth > VirtualScreen.ReferenceResolution.X - 2 * Look.Margin) usernameText.Size = Look.Title.Size;
    }

    protected override void CreateScreenBehaviour() => Behaviour = new MyProfileBehaviour(this);
}

public sealed class MyProfileBehaviour(MyProfileScreen screen) : BehaviourBase(screen)
{
    private static readonly Vector3 eye = new(0, 1.5f, 4.7f);
    private const float Tilt = 8;

    private Node? _stage;

    public override void OnScreenReady()
    {
        screen.signOutButton.Clicked.Add(SignOut);
        screen.againButton.Clicked.Add(() => ShowAvatar().Forget());
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        ShowUsername().Forget();
        ShowAvatar().Forget();
    }

    public override void OnPostLeavingScreen(Screen? toScreen) => Clear();

    private async Task ShowUsername() => screen.ShowUsername(await AccountServiceProvider.Instance!.GetUsername() ?? "");

    private async Task ShowAvatar()
    {
        Clear();
        var stage = _stage = new Node("ProfileStage");
        var place = PlainStage.Make(eye, Look.Light.Raised, stage, Tilt);
        Show(isLoading: true, hasFailed: false);
        UnifiedMoxariController? avatar = null;
        try
        {
            var avatars = ServiceManager.Get<IAvatarService>()!;
            var definition = await avatars.GetAvatarDefinitionAsync();
            if (stage == _stage && !avatars.IsUnanswered) avatar = await AvatarsFactory.CreateUnifiedMoxariAsync(definition?.SerializeDefinition() ?? AvatarCreatorUtil.DefaultAvatarDefinition, place);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        // The screen was left meanwhile, or asked for the avatar again.
        if (stage != _stage) return;
        screen.interaction.Controllable = avatar?.Moxari.Root;
        Show(isLoading: false, hasFailed: avatar == null);
    }

    private void Show(bool isLoading, bool hasFailed)
    {
        screen.spinner.Node.IsActive = isLoading;
        screen.failureText.Node.IsActive = screen.againButton.Node.IsActive = hasFailed;
    }

    private void Clear()
    {
        _stage?.Destroy();
        _stage = null;
    }

    private static void SignOut()
    {
        AccountServiceProvider.Instance?.SignOut();
        SecureStore.Delete(AccountStateNames.UserToken);
        ServiceManager.Get<MoxarisAppStateManager>()?.RemovePermanentState(StateNames.MoxarisOnboarding);
        MoxarisAppManager.ReloadApp();
    }
}
