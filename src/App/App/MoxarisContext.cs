/*
 * Gives screens one place for shared services and controllers, kept in the static
 * MoxarisSceneContext, which makes a context at first use. Some members are made here on first
 * access and kept, others are looked up in the service manager at each access, and the bars and
 * the outfit scene are there only once somebody has registered them. Setting a looked-up service
 * goes through Choose, which opens a lifetime scope with it, so that later look-ups find the
 * substitute.
 */
using Autofac;
using Moxaris.Accounts;
using Moxaris.Api.Helpdesk;
using Moxaris.Assets;
using Moxaris.Blocking;
using Moxaris.Clickwrap;
using Moxaris.Components.Avatars;
using Moxaris.Developer;
using Moxaris.Screens;
using Moxaris.Service.DeepLink;
using Moxaris.Social;
using Moxaris.SocialFeeds;
using Moxaris.Stage;
using Moxaris.UI.Bars;

namespace Moxaris.Apps;

/// <summary>What screens use directly, without asking the service manager. Whoever owns a thing registers it here.</summary>
public sealed class MoxarisContext
{
    /// <summary>
    /// The open scope of each substituted service, by the type argument given to Choose. It is kept
    /// so that the next substitute, or null, can end it.
    /// </summary>
    private readonly Dictionary<Type, MoxarisLifetimeScope> chosen = [];
    private MoxarisTopHudController? moxarisTopHudController;
    private NavBarController? navBarController;
    private OutfitSceneController? outfitSceneController;
    private UserAccountModel? userAccountModel;
    private IClickwrapService? clickwrapService;
    private IUserAvatarService? userAvatarService;
    private IDeepLinkService? deepLinkService;

    public EventBus EventBus => EventBusSingleton.EventBus;

    /// <summary>Who is signing in.</summary>
    public UserAccountModel UserAccountModel => userAccountModel ??= new(this);

    /// <summary>
    /// The settings are read at the first access. Replacing them later has no effect until there is
    /// a new context.
    /// </summary>
    public IClickwrapService ClickwrapService => clickwrapService ??= new ClickwrapPactSafeService(AppSettings.Agreements);

    /// <summary>
    /// What is read comes from the service manager and not from a field, so it can also be the
    /// app's own service, or null when there is none.
    /// </summary>
    public IPopupSystem? PopupSystem { get => ServiceManager.TryGet<IPopupSystem>(); set => Choose(value); }

    public HubspotService? HubspotService { get => ServiceManager.TryGet<HubspotService>(); set => Choose(value); }

    public IConsumerGQLService? ConsumerGQLService { get => ServiceManager.TryGet<IConsumerGQLService>(); set => Choose(value); }

    /// <summary>Says where the content comes from in place of the usual address.</summary>
    public IContentOverrideService? ContentOverride { get; set; }

    public DevTools DevTools => field ??= new();

    public DevToolsStateService DevToolsStateService => field ??= new();

    public IDeepLinkService DeepLinkService => deepLinkService ??= new DeepLinkService(new DeepLinkActionFactory());

    public IFeedService? FeedService { get => ServiceManager.TryGet<IFeedService>(); set => Choose(value); }

    public AvatarOverlaysController AvatarOverlaysController => field ??= new();

    /// <summary>
    /// Checked at each access, unlike its neighbours: when the kept feed is no longer alive,
    /// another is made on a new node.
    /// </summary>
    public HomeFeed HomeFeed => field.IsAlive() ? field : field = new Node("HomeFeed").Add<HomeFeed>();

    public IBlockService? BlockService { get => ServiceManager.TryGet<IBlockService>(); set => Choose(value); }

    public IUserAvatarService UserAvatarService => userAvatarService ??= new UserAvatarService(ServiceManager.Need<IAccountService>());

    /// <summary>Null when people can't follow each other.</summary>
    public IFollowService? FollowService { get => ServiceManager.TryGet<IFollowService>(); set => Choose(value); }

    public UserSearchService? UserSearchService
    {
        get
        {
            var service = ServiceManager.TryGet<UserSearchService>();
            if (service == null) CrashReporter.LogError("No instance of UserSearchService has been registered in this Context!");
            return service;
        }
    }

    public MoxarisTopHudController? MoxarisTopHudController => Registered(moxarisTopHudController, "_moxarisTopHudController");

    public NavBarController? NavBarController => Registered(navBarController, "_navBarController");

    public OutfitSceneController? OutfitSceneController => Registered(outfitSceneController, nameof(OutfitSceneController));

    public void RegisterPopupSystem(IPopupSystem popupSystem) => PopupSystem = popupSystem;

    public void RegisterHubspotService(HubspotService hubspotService) => HubspotService = hubspotService;

    public void RegisterConsumerGQLService(IConsumerGQLService consumerGQLService) => ConsumerGQLService = consumerGQLService;

    public void RegisterContentOverrideService(IContentOverrideService overrideService) => ContentOverride = overrideService;

    public void RegisterFeedService(IFeedService feedService) => FeedService = feedService;

    public void RegisterBlockService(IBlockService blockService) => BlockService = blockService;

    public void RegisterFollowService(IFollowService followService) => FollowService = followService;

    public void RegisterUserSearchService(UserSearchService userSearchService)
    {
        // A scope answers for the one type it was made with, so the class and its interface need
        // one each.
        Choose(userSearchService);
        Choose<IUserSearchService>(userSearchService);
    }

    public void RegisterMoxarisTopHudController(MoxarisTopHudController controller) => moxarisTopHudController = controller;

    public void RegisterNavBarController(NavBarController controller) => navBarController = controller;

    public void RegisterOutfitSceneController(OutfitSceneController controller) => outfitSceneController = controller;

    /// <summary>For editors, which need the whole screen: no bar comes back before they are released, or people leave.</summary>
    public void HideTopHudAndNavBar(CancellationToken visit)
    {
        // Registering on a cancelled token runs the callback at once, and that only unlocks.
        // Without this line the bars would be hidden with nobody left to show them.
        if (visit.IsCancellationRequested) return;
        var (bar, top) = (NavBarController, MoxarisTopHudController);
        bar?.HideNavBar();
        top?.HideTopHud();
        bar?.Lock();
        top?.Lock();
        // Frees the bars also when people leave without ReleaseBars being called.
        visit.Register(UnlockBars);
    }

    /// <summary>They are again as the screen wants them.</summary>
    public void ReleaseBars(TavrelScreen screen)
    {
        // Has to come before showing, as a locked bar doesn't come back.
        UnlockBars();
        MoxarisTopHudController?.ShowTopHud(screen);
        NavBarController?.ShowNavBar(screen, forceToDisplay: false);
    }

    private void UnlockBars()
    {
        // Uses the fields, since the properties log an error when a controller is missing, and on
        // leaving a bar may well be gone already.
        moxarisTopHudController.OrNull()?.Unlock();
        navBarController.OrNull()?.Unlock();
    }

    /// <summary>Takes the place of the app's own service for all who ask from then on. Null brings that back.</summary>
    private void Choose<T>(T? service) where T : class
    {
        // The last scope ends before a new one opens, so a type has one at most. After Choose(a),
        // Choose(b) and Choose(null), the scope of a ended when b came, that of b ended with null,
        // and nothing is left in the dictionary.
        if (chosen.Remove(typeof(T), out var last)) last.Dispose();
        if (service == null) return;
        // Externally owned: ending the scope doesn't dispose the service, which stays with whoever
        // registered it.
        chosen[typeof(T)] = MoxarisLifetimeScope.Create<MoxarisLifetimeScope>(
            typeof(T).Name, builder => builder.RegisterInstance(service).ExternallyOwned());
    }

    /// <summary>
    /// Null, with an error in the log, both before a controller is registered and after it has
    /// ended. Callers have to expect that.
    /// </summary>
    private static T? Registered<T>(T? controller, string name) where T : EngineObject
    {
        if (controller.IsAlive()) return controller;
        CrashReporter.LogError($"No instance of {name} has been registered in this Context!");
        return null;
    }
}

/// <summary>The one context of the running app. It is dropped when the app reloads.</summary>
public static class MoxarisSceneContext
{
    private static MoxarisContext? context;

    /// <summary>
    /// Runs before the first use of the class, so the clean-up is known to the reset before a
    /// context can exist.
    /// </summary>
    static MoxarisSceneContext() => ProcessStatics.OnReset(CleanupContext);

    public static MoxarisContext Context => context ??= new();

    /// <summary>
    /// Registered controllers and whatever was made on demand are forgotten with it. The next
    /// access begins with an empty context, in which controllers must be registered again.
    /// </summary>
    public static void CleanupContext() => context = null;
}
