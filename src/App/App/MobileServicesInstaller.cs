using Moxaris.Screens;

namespace Moxaris.Apps;

/// <summary>Services of the screens as a whole.</summary>
public sealed class MobileServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<UIFlowService>().As<IUIFlowService>();
        builder.Register<SignedInRoute>();
    }
}
