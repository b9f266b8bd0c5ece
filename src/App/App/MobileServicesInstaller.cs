using Moxaris.Notifications;
using Moxaris.Screens;
using Moxaris.Stage;
using Moxaris.UI.Behaviours;

namespace Moxaris.Apps;

/// <summary>Services of the screens as a whole.</summary>
public sealed class MobileServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<UIFlowService>().As<IUIFlowService>();
        // Anew with each start, as its behaviour has services of this one.
        UIFlowDefinitions.Flows[FlowType.SocialLoop] = new(() => new SocialLoopFlow());
        builder.Register<SignedInRoute>();
        builder.Register<NewNftAvailabilityService>();
        builder.Register<InAppNotificationService>().As<IInAppNotificationService>();
        builder.Register<SharingService>().As<ISharingService>();
    }

    public Task Initialize()
    {
        ServiceManager.Need<IInAppNotificationService>().LoadCache();
        return Task.CompletedTask;
    }
}
