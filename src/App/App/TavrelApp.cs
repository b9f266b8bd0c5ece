/*
 * Builds the main scene and runs the start of the app up to its first screen. BuildMainScene makes
 * the canvases and this component; OnCreated registers the screen and loading services and lets
 * InitializeGuarded run on its own. InitializeApp then does its work in short steps with a frame
 * between them, and their order matters: popups and loading screen first, then the services, the
 * sign-in and the choice of the first screen. An exception on that way ends in InitializeGuarded,
 * which shows a message on the loading screen and may reload. The static hasFailedBefore outlives
 * the reload and keeps it from repeating without end while there is a network.
 */
using Moxaris.Accounts;
using Moxaris.Api.Graph;
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Service;
using Moxaris.Developer;
using Moxaris.Developer.Tools;
using Moxaris.Engine.Device;
using Moxaris.Engine.Input;
using Moxaris.Looks;
using Moxaris.Notifications.Local;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.Stage;
using Moxaris.UI.Bars;
using Moxaris.UI.Gestures;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;

namespace Moxaris.Apps;

public interface IAppInitializerService
{
    bool AppFinishInitialization { get; }
}

/// <summary>
/// The entry of the app: shows the loading screen, starts the services, signs the user in again if it can, and chooses
/// the first screen. Each load of the main scene makes a new one.
/// </summary>
public sealed class TavrelApp : Component, IAppInitializerService
{
    private const string StartupTransaction = "App Startup";
    /// <summary>
    /// InitializeApp marks two of these as finished itself, one before it waits for the sign-in and
    /// one at its end. Whoever adds or removes a call of MarkTaskFinished has to change this number
    /// too.
    /// </summary>
    private const int LoadingTasks = 6;

    /// <summary>
    /// Static because a reload makes a new TavrelApp, which has to know that the one before it
    /// failed. A start that succeeds clears it.
    /// </summary>
    private static bool hasFailedBefore;

    private readonly AppPerformanceStats stats = new();
    private ScreenService screenService = null!;
    private BasicLoadingScreen? screen;

    static TavrelApp() => ProcessStatics.OnReset(() => hasFailedBefore = false);

    public bool AppFinishInitialization => MoxarisAppManager.AppFinishInitialization;

    /// <summary>
    /// Builds the main scene: the canvas of all screens, the canvas of the popups above it, and this. All that belongs on them, and
    /// the stage, comes with the next frames, so that none takes long.
    /// </summary>
    public static void BuildMainScene()
    {
        var canvas = Canvas.Make("Screens");
        // Clear and no target for hits, so it neither shows at first nor takes touches from the
        // screens.
        var background = new Node("TransitionBackground", canvas.Node).Add<Image>(image => (image.Color, image.IsHitTarget) = (Color.Clear, false));
        background.Rect.Fill();
        background.Node.Add<ScreenGround>();
        var popups = Canvas.Make("Popups", sortingOrder: 1);
        // OnCreated already reads Components, so both are set in the callback of Add and not on
        // its result.
        new Node("App").Add<TavrelApp>(app => (app.Components, app.PopupCanvas) = (new(AppScreens.MakeConfig(), canvas, background), popups));
    }

    public ScreenComponents Components { get; set; } = null!;

    public Canvas PopupCanvas { get; set; } = null!;

    protected override void OnCreated()
    {
        ServiceManager.RegisterSelf(stats);
        var loadingSteps = new LoadingStepsService();
        ServiceManager.RegisterSelf(loadingSteps).As<ILoadingStepsService>();
        ServiceManager.RegisterSelf(this).As<IAppInitializerService>();

        screenService = new(Components, EventBusSingleton.EventBus.Fire);
        screenService.InitializeScreenService();
        ServiceManager.RegisterSelf(screenService).As<IScreenService>();

        // The flag belongs to MoxarisAppManager and is still true after a reload of an app that
        // had started, so each start takes it back.
        MoxarisAppManager.AppFinishInitialization = false;
        AppLoadingProgress.Initialize(LoadingTasks);

        // The manager outlives a reload, so its tags ask for the screens of the moment.
        CustomInstrumentationManager.Initialize(new()
        {
            ["screenId"] = () => ServiceManager.TryGet<IScreenService>()?.CurrentScreenId,
            ["contentVersion"] = () => ServiceManager.TryGet<AddressablesCatalogProvider>() is { } provider
                ? ServiceManager.TryGet<AddressablesCatalogService>()?.TryGetContentVersion(provider.ContentTypes[0]) : null,
        });
        // From the first frame on: whoever signs out would see a black one.
        MainBars.AddGround(Components.screenCanvas!);
        // OnCreated can't wait. What InitializeApp throws is caught inside, so nothing here has to
        // look at the task.
        InitializeGuarded().Forget();
    }

    protected override void OnDestroyed()
    {
        // The event isn't part of this component and would go on calling the bar of a screen that
        // is gone. The screen is null if the reload came before InitializeApp had prepared it.
        if (screen != null) AppLoadingProgress.OnAppLoadUpdated -= screen.loadingBar.SetLoadingBarProgress;
        CustomInstrumentationManager.Instance.FinishAllTransactions();
    }

    /// <summary>Whatever goes wrong, the user gets a sentence and a way on.</summary>
    private async Task InitializeGuarded()
    {
        try
        {
            // The frame that builds the scene has enough to do.
            await Waits.NextFrame(Lifetime);
            await InitializeApp();
            // Reached only after a whole start, so that a failure later on gets its own automatic
            // reload again.
            hasFailedBefore = false;
        }
        catch (Exception exception) when (!this.IsAlive())
        {
            // Once this component is gone, an exception only means that a wait was cut off. It
            // must not reach the next catch, which would show a message and reload a second time.
            CrashReporter.LeaveBreadcrumb("A start-up ended because the app was reloaded: " + exception.Message);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            // What fails twice with a network would only fail again. The first time, that may have come back in this very moment.
            var hadNetwork = ConnectionChecker.CheckForInternetConnection();
            // InitializeApp doesn't await its transition to the loading screen, so one may still
            // be running when a later step throws.
            await Waits.Until(() => !screenService.IsInTransition, Lifetime);
            await screenService.TransitionTo<BasicLoadingScreen>(TransitionType.None);
            ShowFailure("Moxaris could not start. Please check your connection and try again.");
            // The first failure goes on in either case: it sets the flag, waits for an answer from
            // the network and reloads. A second one with a network stops here and leaves the
            // message with its button. A second one without a network waits and reloads again.
            if (await hadNetwork && hasFailedBefore) return;
            hasFailedBefore = true;
            await ConnectionChecker.UntilAnswered(Lifetime);
            MoxarisAppManager.ReloadApp();
        }
    }

    private void ShowFailure(string reason)
    {
        // InitializeApp lifts the limit and sets it back only just before the first screen. After
        // a failure in between, the message would otherwise be drawn at full speed for as long as
        // it stands.
        Clock.TargetFrameRate = Clock.RefreshRate;
        screen?.ShowFailure(reason, MoxarisAppManager.ReloadApp);
    }

    private async Task InitializeApp()
    {
        stats.StartMeasurement(AppPerformanceStats.StartupTillLogin);
        stats.StartMeasurement(AppPerformanceStats.AutoLoggedAppLoading);
        // The start has many steps with a frame each, which don't wait for the display.
        Clock.TargetFrameRate = Clock.Unlimited;
        LateCode.CompileAhead();
        var instrumentation = CustomInstrumentationManager.Instance;
        instrumentation.StartTransaction(StartupTransaction, "Startup", "");
        var loginSpan = instrumentation.StartChildSpanUnderTransaction(StartupTransaction, "Login");
        await Waits.NextFrame(Lifetime);
        // Before the services, so that a popup can already be shown while they start.
        AddPopups();
        AvatarResources.Register();
        LooksViewFactory.Register();
        await Waits.NextFrame(Lifetime);
        AddHelpers();
        await Waits.NextFrame(Lifetime);
        MainBars.AddBars(Components.screenCanvas!);
        await Waits.NextFrame(Lifetime);
        // GetScreen below needs the prepared screen. WaitAsync gives up when Lifetime ends, even
        // if the preparation goes on.
        await screenService.Prepare<BasicLoadingScreen>().WaitAsync(Lifetime);
        screen = screenService.GetScreen<BasicLoadingScreen>();
        if (screen != null) AppLoadingProgress.OnAppLoadUpdated += screen.loadingBar.SetLoadingBarProgress;
        // Not awaited, so the stage is built while the loading screen appears.
        screenService.TransitionTo<BasicLoadingScreen>(TransitionType.None).Forget();
        await Waits.NextFrame(Lifetime);
        var stage = LookStage.MakeCameras(StyleSheet.Dark.Background);
        await Waits.NextFrame(Lifetime);
        stage.AddEquipment();
        await Waits.NextFrame(Lifetime);
        stage.AddRecorders();
        AddStageWindow(stage.Cameras, Components.screenCanvas!);
        await Waits.NextFrame(Lifetime);
        PlainPerformer.Rehearse();
        await Waits.NextFrame(Lifetime);

        // The calls of ServiceManager.Need below rely on what the installers register here, so
        // none of them may move above this line.
        await ServiceManager.InitializeAppAsync(AppServices.Installers, AppServices.Initializers);
        await Waits.NextFrame(Lifetime);
        MoxarisSceneContext.Context.DevToolsStateService.SynchronizeWithAppState();
        await Waits.NextFrame(Lifetime);
        stats.StartMeasurement(AppPerformanceStats.LoginTasks);
        // Only started here and awaited below, so the migration of the patterns can begin while
        // the answer is on its way.
        var login = TryAutoLogin();
        stats.StopMeasurement(AppPerformanceStats.LoginTasks);
        stats.StopMeasurement(AppPerformanceStats.StartupTillLogin);
        instrumentation.FinishChildSpan(loginSpan);
        instrumentation.StartChildSpanUnderTransaction(StartupTransaction, "Post Login");
        stats.StartMeasurement(AppPerformanceStats.PostLoginToPreload);
        var catalogs = ServiceManager.Need<AddressablesCatalogService>();
        ServiceManager.Need<ILoadingStepsService>().DispatchLoadingStep(LoadingMessages.CustomPatterns);
        CustomPatternLocalToCloudMigration.TryMigrationProcess(ServiceManager.Need<MoxarisAppStateManager>(),
            ServiceManager.Need<ICustomPatternService>(), ServiceManager.Need<IAccountService>()).Forget();
        AppLoadingProgress.MarkTaskFinished();

        var didLogin = await login;
        await Waits.NextFrame(Lifetime);
        // This measurement is meant for starts with an automatic sign-in, so any other start drops
        // it instead of spoiling the numbers.
        if (!didLogin) stats.CancelMeasurement(AppPerformanceStats.AutoLoggedAppLoading);
        // Whoever is signed in isn't asked to sign in again only because nobody answers.
        var signIn = ServiceManager.Need<AutoLoginService>();
        // The exception leads to the message and the reload in InitializeGuarded. So there are
        // three ways on: signed in, nobody answered and the start fails, or not signed in and
        // FirstScreen chooses with false.
        if (!didLogin && signIn.IsUnanswered) throw new HttpRequestException("Nobody answered the sign-in.");
        MoxarisAppManager.AppFinishInitialization = true;
        // Only avatars need them, and wait for them.
        await catalogs.LoadMissingAsync().EndsSoon();
        // The first content type is "static", so the tools show the version of that catalogue.
        // They get an empty text if it isn't known.
        DevTools.ContentVersion = catalogs.TryGetContentVersion(ServiceManager.Need<AddressablesCatalogProvider>().ContentTypes[0]) ?? "";
        DevTools.CatalogCount = catalogs.LoadedCatalogCount ?? "0";
        var (first, transition) = await ServiceManager.Make<FirstScreen>().Choose(didLogin);
        await Waits.NextFrame(Lifetime);
        // The short steps are over; from here on the transition and the screens follow the display
        // again.
        Clock.TargetFrameRate = Clock.RefreshRate;
        await screenService.TransitionTo(first, transition);
        // Shown after the transition, so that it stands over the first screen. A refused sign-in
        // gets this far, while one that nobody answered has thrown above.
        if (signIn.IsRefused)
            ServiceManager.Need<IPopupSystem>().Show(new PopupConfig(PopupLayout.SingleButton, "You have been signed out", "Please sign in again.",
                null, ["OK"], HasCloseButton: false));
        AppLoadingProgress.MarkTaskFinished();
    }

    private void AddPopups()
    {
        PopupTemplates.Register();
        ServiceManager.RegisterService<IPopupSystem>(new PopupSystem(PopupCanvas.Node, PopupTemplates.PersistentConfigs));
        // Looks for the popup system only when a page is refused, so after a reload it finds the
        // new one, and without one nothing happens.
        Browser.Refused = page =>
        {
            var isMail = page.Scheme == Uri.UriSchemeMailto;
            // A mail link of the form mailto:name@host gives name@host: a subject after it is left
            // out, as people would paste this into their mail. Other pages keep their whole
            // address.
            var address = isMail ? $"{page.UserInfo}@{page.Host}" : page.AbsoluteUri;
            var (title, text) = isMail ? ("Your mail didn't open", "You can write to ") : ("Your browser didn't open", "You can find the page at ");
            ServiceManager.TryGet<IPopupSystem>()?.Show(new PopupConfig(PopupLayout.DualButton, title, text + address,
                null, ["Copy the address", "OK"], HasCloseButton: true), [() => Clipboard.Text = address]);
        };
        FileDialogs.Missing = () => ServiceManager.TryGet<IPopupSystem>()?.Show(new PopupConfig(PopupLayout.SingleButton, "No way to choose an image",
            "This desktop has no dialog for files. Most have one in a package called zenity.", null, ["OK"], HasCloseButton: false));
    }

    private static void AddHelpers()
    {
        new Node("Gestures").Add<GestureTracker>();
        var input = new Node("Input");
        input.Add<InputProvider>();
        input.Add<DragThresholdDpiScaler>();
        new Node("Haptics").Add<HapticsController>();
        new Node("Notifications").Add<LocalNotificationService>();
        MoxarisDynamicsFeatureFlagChecker.AddToScene();
        if (DevTools.IsAvailable) DevToolsButtonController.AddToScene();
    }

    /// <summary>The small one that shows the stage over the screens.</summary>
    private static void AddStageWindow(VirtualCameraService cameras, Canvas screens)
    {
        ServiceManager.RegisterSelf(new PictureInPictureCameraProvider(cameras.CameraController.OutputCamera, cameras.CameraController.HoldFullScreen));
        // What the bar leads to can be pressed below it.
        new Area(screens.Node, StyleSheet.Light).StageWindow("PictureInPicture").Node.Rect!.Fill(bottom: BarTemplates.NavBarSpace - StyleSheet.Gap);
    }

    /// <summary>
    /// A sign-in that the AccountService has already completed isn't done twice. The comparison
    /// with true turns a missing service into a no, and then AutoLoginService tries.
    /// </summary>
    private static Task<bool> TryAutoLogin() => ServiceManager.TryGet<AccountService>()?.DidCompleteOnUserSignedIn == true
        ? Task.FromResult(true) : ServiceManager.Need<AutoLoginService>().TryAutoLogin();
}
