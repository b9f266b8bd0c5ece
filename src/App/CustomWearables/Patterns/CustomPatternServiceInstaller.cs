/*
 * Registers the store for pattern records and the cloud-backed service, which is what anyone
 * asking for ICustomPatternService gets.
 */
using Moxaris.Accounts;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Model;
using Moxaris.Services.Model;

namespace Moxaris.Components.Ugc.CustomPattern;

[AutoResolve(4)]
public sealed class CustomPatternServiceInstaller : IMoxarisInstaller
{
    /// <summary>
    /// The two delegates make TextureId the key of a record, so Save has to fill it in before it
    /// writes.
    /// </summary>
    public static ICloudFeatureSaveService<Pattern> MakeRepository() => new CloudFeatureSaveService<Pattern>(
        GameFeature.GameFeatureTypeEnum.UgcCustomPatterns, ServiceManager.Need<IAccountService>(),
        new PatternCloudSaveJsonSerializer(), (pattern, id) => pattern.TextureId = id, pattern => pattern.TextureId);

    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(MakeRepository);
        builder.Register<CustomPatternRemoteLoaderService>().As<ICustomPatternService>();
    }
}
