/*
 * Registers the content for an app without an account. Install first lets the shared
 * ContentServicesInstaller do its part, then adds the tables and at last the providers through
 * which the pickers read them. Each table of avatar content ties a record type to the class that
 * reads it and to the interface under which others ask for it.
 */
using Moxaris.CMS.Service.Animation;
using Moxaris.CMS.Service.Scenes;
using Moxaris.Content;
using Moxaris.Content.Airtable;
using Moxaris.Models;
using Moxaris.UiDataProviders.Install;
using static Moxaris.Content.AvatarCmsInstaller;

namespace Moxaris.Apps.WithoutSignIn;

/// <summary>What there is to choose: the tables that list it, and what the pickers show of these.</summary>
public sealed class NoAuthContentServicesInstaller : IMoxarisInstaller
{
    public int OperationOrder => 0;

    public void Install(MoxarisContainerBuilder builder)
    {
        new ContentServicesInstaller().Install(builder);
        InstallTables(builder);
        // Nobody has earned any, but the pickers ask for them.
        UiDataProvidersInstaller.InstallProviders(builder, hasRewards: true);
    }

    private static void InstallTables(MoxarisContainerBuilder builder)
    {
        // The two values are matched by name, so "apiKey" and "baseId" have to stay the names of
        // the constructor's parameters. The production base is used in every build.
        builder.Register<AirtableApiCmsDataSource>().As<ICmsDataSource>()
            .WithParameter("apiKey", AppSettings.TablesKey).WithParameter("baseId", AirtableCmsKeys.CmsBaseId(production: true));
        builder.Register<CmsApiService>();
        // AddMetadata comes from AvatarCmsInstaller through the static using. NoAuthAppInstaller
        // switches that installer itself off, so these tables have to be registered here.
        AddMetadata<AvatarUgcWearableTemplateMetadata, AvatarUgcWearableTemplateMetadataFromAirtable, IAvatarUgcWearableTemplateMetadataProvider>(builder,
            record => record.AssetAddress);
        AddMetadata<AvatarPresetWearableMetadata, AvatarPresetWearableMetadataFromAirtable, IAvatarPresetWearableMetadataProvider>(builder,
            record => record.AssetAddress);
        AddMetadata<AvatarDnaAssetMetadata, AvatarDnaAssetMetadataFromAirtable, IAvatarDnaAssetMetadataProvider>(builder, record => record.AssetAddress);
        // Pictures of the library go by their display name, while the other tables here go by the
        // address of the asset.
        AddMetadata<AvatarImageLibraryAssetMetadata, AvatarImageLibraryAssetMetadataFromAirtable, IAvatarImageLibraryAssetMetadataProvider>(builder,
            record => record.DisplayName);
        AddMetadata<AvatarMakeupAssetMetadata, AvatarMakeupAssetMetadataFromAirtable, IAvatarMakeupAssetMetadataProvider>(builder,
            record => record.AssetAddress);
        AddMetadata<AvatarTattooAssetMetadata, AvatarTattooAssetMetadataFromAirtable, IAvatarTattooAssetMetadataProvider>(builder,
            record => record.AssetAddress);
        AddMetadata<AvatarMaterialAssetMetadata, AvatarMaterialAssetMetadataFromAirtable, IAvatarMaterialAssetMetadataProvider>(builder,
            record => record.AssetAddress);
        builder.Register<AnimationCollectionsMetadataProvider>().As<IAnimationCollectionMetadataProvider>().WithParameter(Active("animation_collections_cms"));
        builder.Register<SceneMetaDataProviderFromApi>().As<ISceneMetaDataProvider>().WithParameter(Active("scenes_cms"));
    }

    /// <summary>
    /// Animations and scenes differ only in the table; both use the columns "final_usage" and
    /// "collection". The return type is the interface, so WithParameter gets the value as that type
    /// and not as the concrete class.
    /// </summary>
    private static ICmsFetchRequestParameters Active(string table) => AirtableCmsFetchRequestParameters.Active(table, "final_usage", "collection");
}
