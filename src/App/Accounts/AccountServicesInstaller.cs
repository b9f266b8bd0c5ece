using Moxaris.Accounts;
using Moxaris.Assets;
using Moxaris.Services.Api;
using Moxaris.Services.Configs;
using Moxaris.Social;

namespace Moxaris.Components.Accounts.Service;

/// <summary>Registers the account services where the app's own installer doesn't. Without settings it does nothing.</summary>
[AutoResolve(15)]
public sealed class AccountServicesInstaller : IMoxarisInstaller
{
    internal const int Order = -1;

    public AccountServiceConfig? accountServiceConfig;
    public IAuthEncryptionParams? authEncryptionParams;

    public int OperationOrder => Order;

    public void Install(MoxarisContainerBuilder builder)
    {
        if (!accountServiceConfig.IsAlive()) return;
        builder.RegisterInstance(accountServiceConfig).As<IAccountServiceConfig>();
        Register(builder, authEncryptionParams);
    }

    internal static void Register(MoxarisContainerBuilder builder, IAuthEncryptionParams? encryption)
    {
        Log.Info("Resolving Account Services");
        if (encryption != null) builder.RegisterInstance(encryption).As<IAuthEncryptionParams>();
        builder.Register(() => new ImageApi()).As<IImageApi>();
        // The experiment service may lead the app to another back end.
        static string? RemoteText(string config, string key) => ServiceManager.Get<IABTestingService>()?.GetFromConfig(config, key, "");
        builder.Register<AccountService>().As<IAccountService>().AsSelf()
            .WithParameter<IApiClientPathResolver>(new DefaultTavrelApiPathResolver(RemoteText)).WithParameter(BackendEnvironment.Prod);
        builder.Register<SocialApiConfiguration>();
        builder.Register<MoxarisS3Service>().As<IMoxarisS3Service>().WithParameter(DiskCacheOptions.Default)
            .WithParameter<MoxarisS3Service.GetAccountUserId>(async () => AccountServiceProvider.Instance is { } account ? await account.GetUserId() : null);
    }
}
