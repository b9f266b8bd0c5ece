namespace Moxaris.Core;

/// <summary>Registers the feature flags where the app's own installers don't. Without settings it does nothing.</summary>
[AutoResolve(27)]
public sealed class FeatureManagerInstaller : IMoxarisInstaller
{
    public FeatureConfig? featureManagerConfig;

    public int OperationOrder => DefaultInstallationGroups.CoreServices;

    public void Install(MoxarisContainerBuilder builder)
    {
        if (!featureManagerConfig.IsAlive()) return;
        builder.RegisterInstance(featureManagerConfig);
        builder.Register<FeatureManager>();
    }
}
