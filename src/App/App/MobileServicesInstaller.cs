using Moxaris.Notifications;
using Moxaris.Screens;

namespace Moxaris.Apps;

/// <summary>Services of the screens as a whole.</summary>
public sealed class MobileServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<UIFlowService>().As<IUIFlowService>();
        builder.Register<SignedInRoute>();
        builder.Register<InAppNotificationService>().As<IInAppNotificationService>();
    }

    public Task Initialize()
    {
        ServiceManager.Get<IInAppNotificationService>()!.LoadCache();
        return Task.CompletedTask;
    }
}
