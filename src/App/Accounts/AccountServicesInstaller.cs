using Moxaris.Assets;
using Moxaris.Engine;
using Moxaris.Services.Api;
using Moxaris.Services.Configs;

namespace Moxaris.Components.Accounts;

/// <summary>The app's name towards the identity provider, and the key that its requests for codes are signed with.</summary>
public sealed class TavrelAuthEncryptionParams : IAuthEncryptionParams
{
    public static TavrelAuthEncryptionParams Default { get; } = new();

    public string ClientName { get; set; } = "quill_forge";

    /// <summary>Comes with the build's settings.</summary>
    public string PrivateSigningKey { get; set; } = "";

    public IReadOnlyDictionary<string, string>? ExtraClientMetadata { get; set; }
}

public sealed class AccountServicesInstaller : IMoxarisInstaller
{
    public int OperationOrder => -1;

    public void Install(MoxarisContainerBuilder builder)
    {
        Log.Info("Resolving Account Services");
        builder.RegisterInstance(TavrelAuthEncryptionParams.Default).As<IAuthEncryptionParams>();
        builder.Register(() => new ImageApi()).As<IImageApi>();
        builder.Register<AccountService>().As<IAccountService>().AsSelf()
            .WithParameter<IApiClientPathResolver>(new DefaultTavrelApiPathResolver()).WithParameter(BackendEnvironment.Prod);
        builder.Register<MoxarisS3Service>().As<IMoxarisS3Service>().WithParameter(DiskCacheOptions.Default)
            .WithParameter<MoxarisS3Service.GetAccountUserId>(async () => AccountServiceProvider.Instance is { } account ? await account.GetUserId() : null);
        builder.Register<AutoLoginService>();
    }
}
