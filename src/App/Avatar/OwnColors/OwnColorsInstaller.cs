/*
 * Registers, for skin and for hair, the cloud repository of the colours that people mixed and the
 * service that works on it. Each installer hands its MakeRepository to the container as a factory,
 * and the account service is looked up when that factory runs. The two lambdas are how a
 * repository writes and reads the Id of a record.
 */
using Moxaris.Accounts;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.Shaders;
using Moxaris.Services.Model;

namespace Moxaris.Components.Avatars;

/// <summary>Skin colours that people mixed, kept in the cloud.</summary>
[AutoResolve(5)]
public sealed class CustomSkinServiceInstaller : IMoxarisInstaller
{
    public static IDataRepository<SkinColorData> MakeRepository() => new CloudFeatureSaveService<SkinColorData>(
        GameFeature.GameFeatureTypeEnum.UgcCustomSkin, ServiceManager.Need<IAccountService>(),
        new CustomSkinCloudSaveJsonSerializer(), (data, id) => data.Id = id, data => data.Id);

    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(MakeRepository);
        builder.Register<SkinColorService>();
    }
}

/// <summary>Hair colours that people mixed, kept in the cloud.</summary>
[AutoResolve(6)]
public sealed class CustomHairColorServiceInstaller : IMoxarisInstaller
{
    public static IDataRepository<CustomHairColorData> MakeRepository() => new CloudFeatureSaveService<CustomHairColorData>(
        GameFeature.GameFeatureTypeEnum.UgcCustomHair, ServiceManager.Need<IAccountService>(),
        new CustomHairCloudSaveJsonSerializer(), (data, id) => data.Id = id, data => data.Id);

    public void Install(MoxarisContainerBuilder builder)
    {
        // The shader is a parameter of HairColorService, so it is looked up first. Without it
        // neither the repository nor the service is registered.
        if (MoxarisShaders.PluroHair is not { } shader) return;
        builder.Register(MakeRepository);
        builder.Register<HairColorService>().WithParameter(shader);
    }
}
