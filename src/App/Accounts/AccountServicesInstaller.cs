using Moxaris.Accounts;
using Moxaris.Api.Graph;
using Moxaris.Api.Helpdesk;
using Moxaris.Assets;
using Moxaris.Services.Api;
using Moxaris.Services.Configs;
using Moxaris.Social;

namespace Moxaris.Apps;

/// <summary>Who is signed in or about to be, what they agreed to, and where their files lie.</summary>
[AutoResolve(15)]
public sealed class AccountServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public int OperationOrder => -1;

    public void Install(MoxarisContainerBuilder builder)
    {
        builder.RegisterInstance(TavrelAuthEncryptionParams.Default).As<IAuthEncryptionParams>();
        builder.Register(() => new ImageApi()).As<IImageApi>();
        // The experiment service may lead the app to another back end.
        static string? RemoteText(string config, string key) => ServiceManager.TryGet<IABTestingService>()?.GetFromConfig(config, key, "");
        builder.Register<AccountService>().As<IAccountService>().AsSelf()
            .WithParameter<IApiClientPathResolver>(new DefaultTavrelApiPathResolver(RemoteText)).WithParameter(BackendEnvironment.Prod);
        builder.Register<SocialApiConfiguration>();
        builder.Register<MoxarisS3Service>().As<IMoxarisS3Service>().WithParameter(DiskCacheOptions.Default)
            .WithParameter<MoxarisS3Service.GetAccountUserId>(
                async () => ServiceManager.TryGet<IAccountService>() is { } account ? await account.GetUserId() : null);
        builder.Register<AutoLoginService>();
        builder.Register(() => new ConsumerGQLService(OperationFileImporter.FromAssembly(), ServiceManager.Need<IAccountService>())).As<IConsumerGQLService>();
        builder.Register(() => new HubspotService(AppSettings.Helpdesk));
        builder.Register(() => MoxarisSceneContext.Context.UserAccountModel);
        builder.Register(() => MoxarisSceneContext.Context.ClickwrapService);
    }

    public Task Initialize()
    {
        var account = ServiceManager.Need<AccountService>();
        account.UserChanged += ServiceManager.Need<MoxarisAppStateManager>().ForgetUser;
        account.UserChanged += AnalyticsReporter.ForgetIdentity;
        // The start finds out the same, and leads to the sign-in. What isn't saved waits for whoever signs in again.
        account.SignInRevoked += MoxarisAppManager.ReloadApp;
        return Task.CompletedTask;
    }
}
