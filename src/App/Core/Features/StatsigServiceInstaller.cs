/*
 * With a live config, Install registers the experiment service under both its interfaces, and
 * Initialize later resolves it through the service manager and starts it with the config's key.
 */
namespace Moxaris.Core;

/// <summary>Starts the service where the app's own installers don't. Without settings it does nothing.</summary>
[AutoResolve(25)]
public sealed class StatsigServiceInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    /// <summary>
    /// Stays null on an instance that AutoResolver creates itself; one supplied as ResolverInstance
    /// can carry it.
    /// </summary>
    public StatsigABTestingConfig? config;

    public int OperationOrder => DefaultInstallationGroups.CoreServices;

    public void Install(MoxarisContainerBuilder builder)
    {
        if (config.IsAlive()) builder.Register<StatsigABTestingService>().As<IABTestingService<StatsigABTestingModel>>().As<IABTestingService>();
    }

    public async Task Initialize()
    {
        if (!config.IsAlive()) return;
        Log.Info("Initializing AB Testing");
        var model = new StatsigABTestingModel(config.clientApiKey, StatsigEnvironmentTier.Production, Guid.NewGuid().ToString());
        await ServiceManager.GetService<IABTestingService<StatsigABTestingModel>>(this)!.Initialize(model);
    }
}
