/*
 * Registers the back end's data source, the service that remembers its answers, and a provider
 * with its filter for each kind of avatar record. When a provider fetches, its rows come through
 * CmsApiService and then lose those whose key the catalogues don't know.
 */
using Moxaris.Models;

namespace Moxaris.Content;

/// <summary>What there is to wear and to choose, of what the catalogues have.</summary>
[AutoResolve(14)]
public sealed class AvatarCmsInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => InstallMetadataProviders(builder);

    public static void InstallMetadataProviders(MoxarisContainerBuilder builder)
    {
        // Has to fit the providers below: they pass SQL queries, and this source casts what it
        // gets to CmsMoxarisApiFetchRequestParameters.
        builder.Register<CmsMoxarisApiDataSource>().As<ICmsDataSource>();
        builder.Register<CmsApiService>();
        AddMetadata<AvatarUgcWearableTemplateMetadata, AvatarUgcWearableTemplateMetadataFromApi, IAvatarUgcWearableTemplateMetadataProvider>(builder,
            record => record.AssetAddress);
        AddMetadata<AvatarPresetWearableMetadata, AvatarPresetWearableMetadataFromApi, IAvatarPresetWearableMetadataProvider>(builder,
            record => record.AssetAddress);
        AddMetadata<AvatarDnaAssetMetadata, AvatarDnaAssetMetadataFromApi, IAvatarDnaAssetMetadataProvider>(builder, record => record.AssetAddress);
        // Images are looked up in the catalogues by their display name, not by an address as the
        // others are. An image whose name has no match there is left out.
        AddMetadata<AvatarImageLibraryAssetMetadata, AvatarImageLibraryAssetMetadataFromApi, IAvatarImageLibraryAssetMetadataProvider>(builder,
            record => record.DisplayName);
        AddMetadata<AvatarMakeupAssetMetadata, AvatarMakeupAssetMetadataFromApi, IAvatarMakeupAssetMetadataProvider>(builder, record => record.AssetAddress);
        AddMetadata<AvatarTattooAssetMetadata, AvatarTattooAssetMetadataFromApi, IAvatarTattooAssetMetadataProvider>(builder, record => record.AssetAddress);
        AddMetadata<AvatarMaterialAssetMetadata, AvatarMaterialAssetMetadataFromApi, IAvatarMaterialAssetMetadataProvider>(builder,
            record => record.AssetAddress);
    }

    /// <summary>A provider of records with the one filter of these, which the container gives to it.</summary>
    /// <param name="key">By which the catalogues know the asset of a record.</param>
    internal static void AddMetadata<TRecord, TProvider, TContract>(MoxarisContainerBuilder builder, Func<TRecord, string?> key)
        where TProvider : class, TContract
    {
        // The filter is registered for its record type, so it reaches only providers of that type.
        // A record whose key is null is removed like one that the catalogues lack.
        builder.RegisterInstance(new CmsRecordsFilterByAddressables<TRecord>(key)).As<CmsRecordsFilter<TRecord>>();
        builder.Register<TProvider>().As<TContract>();
    }
}
