/*
 * Registers the experiment service and the feature manager in the core group, then starts the
 * experiment service with the client key from the registered configuration. Without a
 * configuration the start goes on, with a report in place of experiments.
 */
using Moxaris.Developer.Tools;
using Moxaris.UI.Widgets;

namespace Moxaris.Apps;

/// <summary>Experiments and feature flags, on which every other service may rely.</summary>
public sealed class CoreServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public int OperationOrder => DefaultInstallationGroups.CoreServices;

    public void Install(MoxarisContainerBuilder builder)
    {
        // One registration under two interfaces: Initialize below needs the typed one, whose call
        // takes the model.
        builder.Register<StatsigABTestingService>().As<IABTestingService<StatsigABTestingModel>>().As<IABTestingService>();
        builder.Register<FeatureManager>();
    }

    public async Task Initialize()
    {
        if (ServiceManager.TryGet<StatsigABTestingConfig>(this) is { } config)
        {
            Log.Info("Initializing AB Testing");
            // Measuring is optional: without the stats the service starts just the same.
            var stats = ServiceManager.TryGet<AppPerformanceStats>();
            stats?.StartMeasurement(AppPerformanceStats.AbTestingServiceInitialization);
            var model = new StatsigABTestingModel(config.clientApiKey, StatsigEnvironmentTier.Production, Guid.NewGuid().ToString());
            await ServiceManager.Need<IABTestingService<StatsigABTestingModel>>(this).Initialize(model);
            stats?.StopMeasurement(AppPerformanceStats.AbTestingServiceInitialization);
        }
        else
        {
            CrashReporter.LogHandledException(new InvalidOperationException("Missing Statsig Configuration"));
        }
        AppLoadingProgress.MarkTaskFinished();
    }
}
