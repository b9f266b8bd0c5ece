using Moxaris.Clickwrap;
using Moxaris.Engine.Objects;
using Moxaris.Screens;
using Moxaris.UI;
using Moxaris.UI.Bars;

namespace Moxaris;

/// <summary>What screens use directly, without asking the service manager. Whoever owns a thing registers it here.</summary>
public sealed class MoxarisContext
{
    private MoxarisTopHudController? _moxarisTopHudController;
    private NavBarController? _navBarController;
    private UserAccountModel? _userAccountModel;
    private IClickwrapService? _clickwrapService;

    public EventBus EventBus => EventBusSingleton.EventBus;

    /// <summary>Who is signing in.</summary>
    public UserAccountModel UserAccountModel => _userAccountModel ??= new(this);

    public IClickwrapService ClickwrapService => _clickwrapService ??= new ClickwrapPactSafeService(AppSettings.Agreements);

    public IPopupSystem? PopupSystem { get; set; }

    public MoxarisTopHudController? MoxarisTopHudController => Registered(_moxarisTopHudController, nameof(_moxarisTopHudController));

    public NavBarController? NavBarController => Registered(_navBarController, nameof(_navBarController));

    public void RegisterPopupSystem(IPopupSystem popupSystem) => PopupSystem = popupSystem;

    public void RegisterMoxarisTopHudController(MoxarisTopHudController controller) => _moxarisTopHudController = controller;

    public void RegisterNavBarController(NavBarController controller) => _navBarController = controller;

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
    private static MoxarisContext? _context;

    public static MoxarisContext Context => _context ??= new();

    public static void CleanupContext() => _context = null;
}
