using Moxaris.Models;

namespace Moxaris.Content;

/// <summary>What there is to wear and to choose, of what the catalogues have.</summary>
public sealed class AvatarCmsInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => InstallMetadataProviders(builder);

    public static void InstallMetadataProviders(MoxarisContainerBuilder builder)
    {
        builder.Register<CmsMoxarisApiDataSource>().As<ICmsDataSource>();
        builder.Register<CmsApiService>();
        // Each record type has one filter; the container gives it to the provider.
        Add<AvatarUgcWearableTemplateMetadata, AvatarUgcWearableTemplateMetadataFromApi, IAvatarUgcWearableTemplateMetadataProvider>(record => record.AssetAddress);
        Add<AvatarPresetWearableMetadata, AvatarPresetWearableMetadataFromApi, IAvatarPresetWearableMetadataProvider>(record => record.AssetAddress);
        Add<AvatarDnaAssetMetadata, AvatarDnaAssetMetadataFromApi, IAvatarDnaAssetMetadataProvider>(record => record.AssetAddress);
        Add<AvatarImageLibraryAssetMetadata, AvatarImageLibraryAssetMetadataFromApi, IAvatarImageLibraryAssetMetadataProvider>(record => record.DisplayName);
        Add<AvatarMakeupAssetMetadata, AvatarMakeupAssetMetadataFromApi, IAvatarMakeupAssetMetadataProvider>(record => record.AssetAddress);
        Add<AvatarTattooAssetMetadata, AvatarTattooAssetMetadataFromApi, IAvatarTattooAssetMetadataProvider>(record => record.AssetAddress);
        Add<AvatarMaterialAssetMetadata, AvatarMaterialAssetMetadataFromApi, IAvatarMaterialAssetMetadataProvider>(record => record.AssetAddress);

        void Add<TRecord, TProvider, TContract>(Func<TRecord, string?> key) where TProvider : class, TContract
        {
            builder.RegisterInstance(new CmsRecordsFilterByAddressables<TRecord>(key)).As<CmsRecordsFilter<TRecord>>();
            builder.Register<TProvider>().As<TContract>();
        }
    }
}
