/*
 * Registers the movement player and the clip loader under their interfaces, so that consumers
 * needn't name either class.
 */
namespace Moxaris.Stage;

[AutoResolve(19)]
public sealed class AnimationServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<LookAnimationController>().As<IAnimationController>();
        builder.Register<AddressablesAnimationLoader>().As<IAnimationLoader>();
    }
}
