/*
 * Checks how ServiceManager builds the app's services from installers and initializers, and how
 * they are found afterwards. Installers run in groups by OperationOrder, and a group's
 * initializers must finish before the next group installs. The small installers here write what
 * they do into the shared list steps, so tests can compare the sequence. Ready objects can be
 * registered without an installer, before or after the start, and scopes can be hung on nodes.
 * Tests also cover failures, disposal during a start, ids and lazy lookups.
 */
using Moxaris.Api.Helpdesk;
using Moxaris.Apps;

namespace Moxaris.App.Tests.Core;

public class ServiceManagerTests : AppTest
{
    /// <summary>
    /// The list is static because the nested installers, which have no reference to the test, write
    /// to it. The constructor empties it before each test.
    /// </summary>
    private static readonly List<string> steps = [];

    private sealed class Navigation;

    private interface IStore;

    private sealed class Store : IStore, IDisposable
    {
        public bool IsDisposed { get; private set; }

        public void Dispose() => IsDisposed = true;
    }

    private sealed class OtherStore : IStore;

    /// <summary>
    /// The container fills these parameters. The last has a default, so Shop can be made without a
    /// registered FeatureConfig and then holds null.
    /// </summary>
    private sealed class Shop(IStore store, Navigation navigation, FeatureConfig? optional = null)
    {
        public IStore Store => store;

        public Navigation Navigation => navigation;

        public FeatureConfig? Optional => optional;
    }

    private sealed class CoreInstaller : IMoxarisInstaller, IMoxarisInitializer
    {
        public int OperationOrder => DefaultInstallationGroups.CoreServices;

        public void Install(MoxarisContainerBuilder builder)
        {
            steps.Add("install core");
            builder.Register<Store>().As<IStore>().AsSelf();
        }

        public async Task Initialize()
        {
            // Three frames of waiting make the order visible: if the next group did not wait, its
            // install step would come before core ready.
            await Waits.Frames(3);
            // The service is already found here, so a group's own registrations can be used while
            // its initializers run.
            steps.Add($"core ready {ServiceManager.HasService<IStore>(this)}");
        }
    }

    /// <summary>
    /// It declares no OperationOrder, and the expected steps place it between groups -1 and 1. Its
    /// Store repeats the registration of CoreInstaller, which must be reported.
    /// </summary>
    private sealed class LateInstaller : IMoxarisInstaller
    {
        public void Install(MoxarisContainerBuilder builder)
        {
            steps.Add("install late");
            builder.Register<Store>().As<IStore>();
            builder.Register<Shop>();
        }
    }

    private sealed class Failing : IMoxarisInitializer
    {
        /// <summary>
        /// The exception is thrown by the call itself, not through a failed task, so the start has
        /// to handle that case too.
        /// </summary>
        public Task Initialize() => throw new InvalidOperationException("no network");
    }

    /// <summary>
    /// Its task never completes. A start that waited for all initializers before looking at
    /// failures would hang.
    /// </summary>
    private sealed class Endless : IMoxarisInitializer
    {
        public Task Initialize() => new TaskCompletionSource().Task;
    }

    public ServiceManagerTests() => steps.Clear();

    /// <summary>
    /// Discovery of installers is switched off, so only those given here run and the steps can be
    /// compared exactly.
    /// </summary>
    private static Task Start(params IMoxarisInstaller[] installers) =>
        ServiceManager.InitializeAppAsync(installers, disableAutoResolve: true);

    private static MoxarisActionInstaller Installer(int group) => new(group, _ => steps.Add($"install {group}"));

    [Fact]
    public void Groups_start_in_order_and_use_what_came_before()
    {
        var navigation = new Navigation();
        ServiceManager.RegisterSelf(navigation);

        // The order given is mixed on purpose, and CoreInstaller comes twice: it is installed
        // once, before the groups -1, 0 and 1.
        Run(Start(new LateInstaller(), Installer(1), Installer(-1), new CoreInstaller(), new CoreInstaller()));

        Assert.Equal(["install core", "core ready True", "install -1", "install late", "install 1"], steps);
        var shop = ServiceManager.Need<Shop>(this);
        Assert.Same(navigation, shop.Navigation);
        // The first Store registration is kept and the repeated one is only reported, so the
        // contract and the class lead to the same object.
        Assert.Same(ServiceManager.GetService<Store>(this), shop.Store);
        Assert.Null(shop.Optional);
        Assert.Equal(["exception Detected duplicate registration <b>Store</b>. In Installer <b>LateInstaller</b>"], Reports);
    }

    [Fact]
    public void Settings_can_switch_a_discovered_installer_off()
    {
        var images = new ResolverSettings { ResolverInstance = new ImageLoaderInstaller() };
        var settings = new AutoResolverSettings { ResolverSettingsList = [images] };
        Assert.Contains(images.ResolverInstance, AutoResolver.GetAutoInstallers(settings));
        images.IsInstallerEnabled = false;
        Assert.DoesNotContain(images.ResolverTypeName, AutoResolver.GetAutoInstallers(settings).Select(found => found.GetType().FullName));
    }

    [Fact]
    public void After_disposing_a_start_makes_new_services()
    {
        Run(Start(new CoreInstaller()));
        var first = ServiceManager.Need<Store>(this);
        // A second start without Dispose is reported but does not throw.
        Run(Start(new CoreInstaller()));
        Assert.StartsWith("exception App was already initialized", Assert.Single(Reports));

        ServiceManager.Dispose();
        // Dispose also disposes the services it made. A lookup afterwards gives null and a warning
        // that names the type of the asker, not an exception.
        Assert.True(first.IsDisposed);
        Assert.Null(ServiceManager.GetService<Store>(this));
        Assert.Equal("Warning Service of type Store could not be resolved. Context: ServiceManagerTests", Reports[^1]);

        Run(Start(new CoreInstaller()));
        Assert.NotSame(first, ServiceManager.GetService<Store>(this));
    }

    [Fact]
    public void A_failing_initializer_ends_the_start_at_once_and_is_named()
    {
        // Endless stands before Failing, so the failure must end the start although an earlier
        // task is still open. Group 1 is never installed.
        var start = ServiceManager.InitializeAppAsync([Installer(1)], [new Endless(), new Failing()], disableAutoResolve: true);

        Assert.Equal("no network", Assert.Throws<InvalidOperationException>(() => Run(start)).Message);
        Assert.Equal(["exception Failing failed to initialize."], Reports);
        Assert.Empty(steps);
        Assert.False(ServiceManager.IsAppInitialized);
    }

    [Fact]
    public void An_installer_that_fails_ends_the_start()
    {
        var start = Start(new MoxarisActionInstaller(0, _ => throw new InvalidOperationException("no settings")), Installer(1));

        var failure = Assert.Throws<InvalidOperationException>(() => Run(start));
        // The failure of an installer arrives wrapped, with the cause as inner exception, whereas
        // that of an initializer comes through as it is.
        Assert.Equal("no settings", failure.InnerException?.Message);
        Assert.Empty(steps);
    }

    [Fact]
    public void A_start_that_a_reload_overtakes_goes_no_further()
    {
        var start = Start(new CoreInstaller(), Installer(0));
        // The core group still waits for its frames here, so Dispose meets a start that is under
        // way. The start must end as cancelled and not install group 0.
        ServiceManager.Dispose();

        Assert.ThrowsAny<OperationCanceledException>(() => Run(start));
        Assert.DoesNotContain("install 0", steps);
    }

    [Fact]
    public void Ready_objects_registered_late_reach_the_next_scope_and_harm_no_earlier_one()
    {
        var navigation = new Navigation();
        ServiceManager.RegisterSelf(navigation);
        Run(Start(new CoreInstaller(), new MoxarisActionInstaller(0, builder => builder.Register<Shop>())));
        var config = new FeatureConfig();
        // The app's container is already built. The late object is found by a direct lookup and by
        // scopes built from now on, but the app's own Shop keeps null for it, as the last
        // assertion shows.
        ServiceManager.RegisterSelf(config);
        Assert.Same(config, ServiceManager.GetService<FeatureConfig>(this));

        var owner = new Node("owner");
        var member = new Node("member", owner);
        // The scope belongs to owner, and member finds it because it lies below that node.
        Run(ServiceManager.CreateScopeAsync(owner, [new MoxarisActionInstaller(0, builder => builder.Register<Shop>())]));

        Assert.Same(config, ServiceManager.Need<Shop>(member).Optional);
        // Near the owner its own scope answers; once that is gone, the app's does.
        owner.DestroyImmediate();
        Assert.Same(navigation, ServiceManager.Need<Shop>(this).Navigation);
        Assert.Null(ServiceManager.Need<Shop>(this).Optional);
    }

    [Fact]
    public void What_somebody_sets_in_the_context_replaces_a_running_service_until_it_is_taken_back()
    {
        var (own, other, context) = (new HubspotService(AppSettings.Helpdesk), new HubspotService(AppSettings.Helpdesk), new MoxarisContext());
        Run(Start(new MoxarisActionInstaller(0, builder => builder.RegisterInstance(own))));
        Assert.Same(own, context.HubspotService);
        context.RegisterHubspotService(other);
        Assert.Same(other, context.HubspotService);
        // The replacement holds for lookups through ServiceManager too, not just for the context.
        // Setting null takes it back and uncovers the registered service.
        Assert.Same(other, ServiceManager.Need<HubspotService>());
        context.HubspotService = null;
        Assert.Same(own, context.HubspotService);
    }

    [Fact]
    public void Of_two_implementations_of_one_contract_the_first_is_found()
    {
        Run(Start(new MoxarisActionInstaller(0, builder =>
        {
            // The order of these two lines decides the result, since a lookup for a single service
            // takes the first registration.
            builder.Register<OtherStore>().As<IStore>();
            builder.Register<Store>().As<IStore>();
        })));

        Assert.IsType<OtherStore>(ServiceManager.GetService<IStore>(this));
    }

    [Fact]
    public void Ids_find_only_what_was_registered_with_them()
    {
        string first = "first", second = "second", plain = "plain";
        ServiceManager.RegisterSelf(first, "1");
        ServiceManager.RegisterSelf(second, "2").As<IComparable>();
        // No string without an id is registered yet, so the first one that has an id answers. Once
        // plain is registered, it is preferred.
        Assert.Same(first, ServiceManager.Get<string>());
        ServiceManager.RegisterSelf(plain);

        Assert.Same(second, ServiceManager.Get<IComparable>(id: "2"));
        // An unknown id gives null and does not fall back to a service with another id or none.
        Assert.Null(ServiceManager.Get<string>(id: "3"));
        // The collection holds the strings with ids in the order of registration, and plain is not
        // among them.
        Assert.Equal([first, second], ServiceManager.GetCollection<string>());
        Assert.Same(plain, ServiceManager.Get<string>(context: this));
    }

    [Fact]
    public void A_ready_object_is_found_under_each_of_its_types()
    {
        var store = new Store();
        store.RegisterAs<Store, IStore, IDisposable>();
        Assert.All([typeof(Store), typeof(IStore), typeof(IDisposable)], type => Assert.Same(store, this.GetService(type)));
    }

    [Fact]
    public void A_lazy_service_is_found_once_it_is_there()
    {
        var lazy = ServiceManager.GetLazy<Navigation>(this);
        Assert.Null(lazy.Instance);
        var soon = lazy.GetInstanceAsync(5);
        // The two steps below use up this limit of 2 before the service exists, so it times out
        // even though the service comes later. The limit of 5 is not yet reached.
        var never = lazy.GetInstanceAsync(2);
        Step(2);
        ServiceManager.RegisterSelf(new Navigation());

        Assert.Same(ServiceManager.Get<Navigation>(), Run(soon));
        Assert.Throws<TimeoutException>(() => Run(never));
    }

    [Fact]
    public void Those_who_ask_are_not_kept_in_memory()
    {
        ServiceManager.RegisterSelf(new Navigation());
        var asker = Ask();
        GC.Collect();
        Assert.False(asker.IsAlive);

        // The object is made in a method of its own so that no local variable of the test can keep
        // it alive during the collection. Only a reference held by ServiceManager could then do
        // so.
        static WeakReference Ask()
        {
            var asker = new object();
            Assert.NotNull(ServiceManager.GetService<Navigation>(asker));
            return new(asker);
        }
    }
}
