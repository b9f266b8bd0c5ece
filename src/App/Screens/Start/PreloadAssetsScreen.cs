using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Text;
using Moxaris.OwnAvatar;
using Moxaris.Service.DeepLink;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders;

namespace Moxaris.Screens;

/// <summary>Gets the user's own things ready and opens the first screen of the app.</summary>
public sealed class PreloadAssetsScreen : TavrelScreen<PreloadAssetsBehaviour>, IScreenLayout<PreloadAssetsScreen>
{
    [Authored] public BasicLoadingTweenController Stars = null!;
    [Authored] public Text loadingStepsDescription = null!;
    [Authored] public LoadingBar loadingBar = null!;

    public static void Build(PreloadAssetsScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, 12);
        page.Push();
        var middle = page.Free("Stars").Sized(-1, 72);
        screen.Stars = middle.LoadingStars("Icons", 64);
        page.Gap(StyleSheet.GroupGap);
        var bar = page.Slider("LoadingBar");
        (bar.Interactable, bar.Handle!.Node.IsActive) = (false, false);
        screen.loadingBar = bar.Node.Add<LoadingBar>(set => set.slider = bar);
        screen.loadingStepsDescription = page.Label("Step", "", StyleSheet.Small, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        page.Push();
    }

    public void UpdateLoadingSteps(string loadingDescription) => loadingStepsDescription.Content = loadingDescription;
}

public sealed class PreloadAssetsBehaviour(
    PreloadAssetsScreen screen, IScreenService screens, ILoadingStepsService steps, IAvatarService avatars, IUserUnifiedMoxari avatar, MoxarisAppStateManager states)
    : BehaviourBase(screen), ILoadingStepsListener
{
    private const string StartupTransaction = "App Startup";
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    private string? preloadSpanId;

    private StarIconTweenEffects Stars => screen.Stars.starIconTweenEffects;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        steps.Subscribe(this);
        Stars.InitIcons();
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        AppLoadingProgress.OnAppLoadUpdated += screen.loadingBar.SetLoadingBarProgress;
        AppLoadingProgress.MarkTaskFinished();
        CustomInstrumentationManager.Instance.FinishChildSpanByName("Post Login");
        LoadGuarded().Forget();
    }

    public override void OnPostLeavingScreen(Screen? toScreen) => steps.Unsubscribe(this);

    public void ReceiveLoadingStep(string feedDescription) => screen.UpdateLoadingSteps(feedDescription);

    /// <summary>Whoever can't be let in starts at the sign-in again, which says so.</summary>
    private async Task LoadGuarded()
    {
        try
        {
            await Load();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            await screens.TransitionTo<SignInScreen>();
        }
        finally
        {
            AppLoadingProgress.OnAppLoadUpdated -= screen.loadingBar.SetLoadingBarProgress;
        }
    }

    private async Task Load()
    {
        var instrumentation = CustomInstrumentationManager.Instance;
        preloadSpanId = instrumentation.StartChildSpanUnderTransaction(StartupTransaction, "Preload Assets");
        Stars.TogglePerpetualRotation();
        steps.DispatchLoadingStep("Loading Assets...");
        AppLoadingProgress.MarkTaskFinished();
        await MakeSureOfAvatar().WaitAsync(patience);
        GoOnBehind();
        AppLoadingProgress.MarkTaskFinished();
        // With nothing left to load, this screen is still coming in.
        await Waits.Until(() => !screens.IsInTransition);
        await OpenFirstScreen();
        instrumentation.FinishChildSpan(preloadSpanId);
        instrumentation.FinishTransaction(StartupTransaction);
    }

    /// <summary>What the first screen can do without. Each thing says itself what went wrong, and is asked for again by whoever needs it.</summary>
    private void GoOnBehind()
    {
        MoxarisSceneContext.Context.HomeFeed.GetReady().Forget();
        avatar.LoadAsync(filterNonPersistentAttributes: false).Forget();
        ItemLists.PrepareAsync().Forget();
    }

    /// <summary>The home feed, for those who are through with the onboarding.</summary>
    private async Task OpenFirstScreen()
    {
        if (FeatureManager.Instance?.IsFeatureEnabled(SharedFeatureFlags.DeepLinkService) == true) await LinkVisits.Follow();
        // A link may have led elsewhere, or nowhere.
        if (screens.CurrentScreenId != screen.ScreenId) return;
        if (states.GetState<OnboardState>(StateNames.MoxarisOnboarding) == OnboardState.Complete) await screens.TransitionTo<SocialFeedsScreen>(TransitionType.None, leaving: TransitionType.Fade);
        else await screens.TransitionTo<MyProfileScreen>(TransitionType.None, leaving: TransitionType.Fade);
    }

    private async Task MakeSureOfAvatar()
    {
        if (await avatars.GetAvatarDefinitionAsync() != null) return;
        await AvatarCreatorUtil.CreateDefaultAvatar();
        states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.AvatarEditor);
    }
}
