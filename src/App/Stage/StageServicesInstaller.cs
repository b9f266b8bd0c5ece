/*
 * Binds the interfaces for scene metadata, scene runtime data and movements to the classes that
 * supply them.
 */
using Moxaris.CMS.Service.Animation;
using Moxaris.CMS.Service.Scenes;

namespace Moxaris.Stage;

/// <summary>Which scenes and movements there are for looks.</summary>
public sealed class StageServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<SceneMetaDataProviderFromApi>().As<ISceneMetaDataProvider>();
        builder.Register<AnimationCollectionsMetadataProvider>().As<IAnimationCollectionMetadataProvider>();
        builder.Register<AddressablesAnimationLoader>().As<IAnimationLoader>();
        builder.Register<LookAnimationController>().As<IAnimationController>();
        // SceneTemplateController and WearablePerformer don't go through this: each hands its
        // SceneController a SceneTemplateRepository that it makes itself.
        builder.Register<SceneRuntimeDataProviderFromCms>().As<ISceneRuntimeDataProvider>();
    }
}
