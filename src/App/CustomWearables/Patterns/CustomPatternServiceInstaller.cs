using Moxaris.Accounts;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Model;
using Moxaris.Services.Model;

namespace Moxaris.Components.Ugc.CustomPattern;

public sealed class CustomPatternServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(() => new CloudFeatureSaveService<Pattern>(
            GameFeature.GameFeatureTypeEnum.UgcCustomPatterns, CurrentUser.Id, new PatternCloudSaveJsonSerializer(), (pattern, id) => pattern.TextureId = id, pattern => pattern.TextureId))
            .As<ICloudFeatureSaveService<Pattern>>();
        builder.Register<CustomPatternRemoteLoaderService>().As<ICustomPatternService>();
    }
}
