using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Service;
using Moxaris.Developer.Tools;
using Moxaris.Engine.Text;
using Moxaris.OwnAvatar;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders;

namespace Moxaris.Screens;

/// <summary>Gets the user's own things ready and opens the first screen of the app.</summary>
public sealed class PreloadAssetsScreen : TavrelScreen<PreloadAssetsBehaviour>, IScreenLayout<PreloadAssetsScreen>
{
    [Authored] public BasicLoadingTweenController Stars = null!;
    [Authored] public Text loadingStepsDescription = null!;
    [Authored] public LoadingBar loadingBar = null!;
    [Authored] public Node Progress = null!;
    [Authored] public Node Failure = null!;
    [Authored] public Node WaysOn = null!;
    [Authored] public Button AgainButton = null!;
    [Authored] public Button SignInButton = null!;

    public static void Build(PreloadAssetsScreen screen, Node root)
    {
        // Progress and failure take the same room, so that nothing moves when one gives way to the other.
        const float State = 56;
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        page.Push();
        screen.Stars = page.Free("Stars").Sized(-1, 72).LoadingStars("Icons", 64);
        page.Gap(StyleSheet.GroupGap);
        var progress = page.Column("Progress", 12).Sized(-1, State);
        screen.loadingBar = progress.LoadingBar("LoadingBar");
        screen.loadingStepsDescription = progress.Label("Step", "", StyleSheet.Small, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        screen.Progress = progress.Node;

        var failure = page.Column("Failure").Sized(-1, State);
        failure.Label("Reason", "We couldn't load your avatar. Please check your connection.",
            StyleSheet.Body, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        screen.Failure = failure.Node;
        page.Push();
        var waysOn = page.Column("WaysOn", StyleSheet.Gap);
        screen.SignInButton = waysOn.TextButton("SignIn", "Use another number");
        screen.AgainButton = waysOn.MainButton("TryAgain", "Try again");
        screen.AgainButton.Node.Add<TriesItself>();
        screen.WaysOn = waysOn.Node;
        screen.ShowFailure(false);
    }

    public void UpdateLoadingSteps(string loadingDescription) => loadingStepsDescription.Content = loadingDescription;

    public void ShowFailure(bool hasFailed) =>
        (Progress.IsActive, Failure.IsActive, WaysOn.IsActive) = (!hasFailed, hasFailed, hasFailed);

    protected override void OnScreenInitialized()
    {
        AgainButton.Clicked.Add(() => Logic.Load());
        SignInButton.Clicked.Add(() => Logic.SignInAnew());
    }
}

public sealed class PreloadAssetsBehaviour(
    PreloadAssetsScreen screen, IScreenService screens, ILoadingStepsService steps, IUserUnifiedMoxari avatar, MoxarisAppStateManager states,
    SignedInRoute route, AppPerformanceStats stats, Lazy<DesignSupplies> supplies)
    : BehaviourBase(screen), ILoadingStepsListener
{
    private const string StartupTransaction = "App Startup";
    private const float PatternPatience = 1;

    private string? preloadSpanId;

    private StarIconTweenEffects Stars => screen.Stars.starIconTweenEffects;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        PassingNotice.IsHeldBack = false;
        steps.Subscribe(this);
        Stars.InitIcons();
        screen.ShowFailure(false);
        // It comes first, as the feed shows its first look in the frame in which it appears.
        MoxarisSceneContext.Context.HomeFeed.GetReady().Forget();
        AppLoadingProgress.OnAppLoadUpdated += screen.loadingBar.SetLoadingBarProgress;
        // It needn't wait until the screen has come in.
        Load().Forget();
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        AppLoadingProgress.MarkTaskFinished();
        stats.StopMeasurement(AppPerformanceStats.PostLoginToPreload);
        stats.StartMeasurement(AppPerformanceStats.PreloadStage);
        var instrumentation = CustomInstrumentationManager.Instance;
        instrumentation.FinishChildSpanByName("Post Login");
        preloadSpanId = instrumentation.StartChildSpanUnderTransaction(StartupTransaction, "Preload Assets");
        steps.DispatchLoadingStep(LoadingMessages.Assets);
        AppLoadingProgress.MarkTaskFinished();
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        AppLoadingProgress.OnAppLoadUpdated -= screen.loadingBar.SetLoadingBarProgress;
        steps.Unsubscribe(this);
    }

    public void ReceiveLoadingStep(string feedDescription) => screen.UpdateLoadingSteps(feedDescription);

    /// <summary>What must be there before the first screen, and then that screen.</summary>
    public async Task Load()
    {
        // Whoever signs out soon has the services replaced while this goes on.
        var (ended, visit) = (ServiceManager.Ended, Visit);
        screen.ShowFailure(false);
        Stars.TogglePerpetualRotation();
        try
        {
            // The screen comes in meanwhile, so each step has a frame of its own.
            await Waits.NextFrame();
            await MakeSureOfAvatar();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            Stars.TogglePerpetualRotation();
            screen.ShowFailure(true);
            return;
        }
        // Who begins with the feed sees that come in first.
        var beginsWithAvatar = !route.IsThroughOnboarding;
        if (beginsWithAvatar) LoadAvatar().Forget();
        await Waits.NextFrame();
        route.PrepareHome().Forget();
        // Whoever has patterns only on this device finds them all in most cases; the rest goes on behind the first screen.
        await Waits.Until(CustomPatternLocalToCloudMigration.MigrationIsCompleted, ended).EndsWithin(PatternPatience);
        AppLoadingProgress.MarkTaskFinished();
        // With nothing left to load, this screen is still coming in.
        if (screens.IsInTransition) await Waits.Until(() => !screens.IsInTransition, ended);
        // Whoever wants to sign in with another number does so.
        if (visit.IsCancellationRequested) return;
        await route.ToHome();
        stats.StopMeasurement(AppPerformanceStats.PreloadStage);
        stats.StopMeasurement(AppPerformanceStats.AutoLoggedAppLoading);
        var instrumentation = CustomInstrumentationManager.Instance;
        instrumentation.FinishChildSpan(preloadSpanId!);
        instrumentation.FinishTransaction(StartupTransaction);
        // Last of all, so that it takes no time from what people see first. Whoever loses the network later can still design.
        if (!beginsWithAvatar) await LoadAvatar();
        // The bar was there before it.
        MoxarisSceneContext.Context.NavBarController?.IconRequiresUpdate = true;
        await PrepareItems(ended);
        supplies.Value.GatherAsync().Forget();
    }

    public Task SignInAnew() => screens.TransitionTo<SignInScreen>(TransitionType.SlideRight);

    /// <summary>Ends when it is there, or couldn't be had: whoever needs it then asks again, and says what went wrong.</summary>
    private async Task LoadAvatar()
    {
        // The first own design is then fitted without a wait.
        DefaultAvatarsContext.Instance?.RefittingService.WaitUntilReadyAsync().Forget();
        await Waits.NextFrame();
        if (avatar.IsLoaded) return;
        var loading = avatar.LoadAsync(filterNonPersistentAttributes: false);
        loading.Forget();
        await loading.Settled();
    }

    private async Task PrepareItems(CancellationToken ended)
    {
        stats.StartMeasurement(AppPerformanceStats.InitializeServices);
        await ItemLists.PrepareAsync(ended);
        stats.StopMeasurement(AppPerformanceStats.InitializeServices);
    }

    private async Task MakeSureOfAvatar()
    {
        if (await AvatarCreatorUtil.CreateDefaultAvatar()) states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.AvatarEditor);
        // A sign-in that was cut off had no time to say so.
        else if (!states.HasState(StateNames.MoxarisOnboarding)) states.SetPermanentState(StateNames.MoxarisOnboarding, OnboardState.Complete);
    }
}
