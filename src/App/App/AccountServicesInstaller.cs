/*
 * Registers the account services and the automatic sign-in in the group that the component itself
 * names, and afterwards, when services can be resolved, subscribes the app state's ForgetUser to
 * the account service's UserChanged event.
 */
using Moxaris.Accounts;
using AccountServices = Moxaris.Components.Accounts.Service.AccountServicesInstaller;

namespace Moxaris.Apps;

/// <summary>The account services with the app's own parameters. The entry has registered their settings.</summary>
public sealed class AccountServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public int OperationOrder => AccountServices.Order;

    public void Install(MoxarisContainerBuilder builder)
    {
        AccountServices.Register(builder, TavrelAuthEncryptionParams.Default);
        builder.Register<AutoLoginService>();
    }

    public Task Initialize()
    {
        ServiceManager.Get<AccountService>()!.UserChanged += ServiceManager.Get<MoxarisAppStateManager>()!.ForgetUser;
        return Task.CompletedTask;
    }
}
