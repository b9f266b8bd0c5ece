using Moxaris.Accounts;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.Shaders;
using Moxaris.Services.Model;

namespace Moxaris.Components.Avatars;

/// <summary>Skin colours that people mixed, kept in the cloud.</summary>
public sealed class CustomSkinServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(() => new CloudFeatureSaveService<SkinColorData>(
            GameFeature.GameFeatureTypeEnum.UgcCustomSkin, CurrentUser.Id, new CustomSkinCloudSaveJsonSerializer(), (data, id) => data.Id = id, data => data.Id))
            .As<IDataRepository<SkinColorData>>();
        builder.Register<SkinColorService>();
    }
}

/// <summary>Hair colours that people mixed, kept in the cloud.</summary>
public sealed class CustomHairColorServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        if (MoxarisShaders.PluroHair is not { } shader) return;
        builder.Register(() => new CloudFeatureSaveService<CustomHairColorData>(
            GameFeature.GameFeatureTypeEnum.UgcCustomHair, CurrentUser.Id, new CustomHairCloudSaveJsonSerializer(), (data, id) => data.Id = id, data => data.Id))
            .As<IDataRepository<CustomHairColorData>>();
        builder.Register<HairColorService>().WithParameter(shader);
    }
}
