/*
 * Reads five tables of avatar assets from the tables that people edit. Each class only picks a
 * table, the query for its active rows and the function that gives a row's kind; AssetFamily
 * fetches, filters, groups and keeps the rows, and the public method asks it for one group. The
 * CmsApiService given here has to stand on AirtableApiCmsDataSource, because that source casts the
 * query to AirtableCmsFetchRequestParameters.
 */
using Moxaris.Models;

namespace Moxaris.Content.Airtable;

// The same families as for those who are signed in.

public sealed class AvatarDnaAssetMetadataFromAirtable(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<AvatarDnaAssetMetadata>> filters)
    : AssetFamily<AvatarDnaAssetMetadata, AvatarDnaAssetType>(
        cmsApiService, filters, AirtableCmsFetchRequestParameters.Active("avatar_dna_assets_cms"), record => record.AssetType), IAvatarDnaAssetMetadataProvider
{
    public Task<List<AvatarDnaAssetMetadata>> GetDnaAssetsForTypeAsync(AvatarDnaAssetType assetType) => OfKind(assetType);
}

/// <summary>
/// The defaults of Active apply here too: rows whose Status is 'Active', by Order and then by Asset
/// Address. A table with another status column or second sort column has to pass their names.
/// </summary>
public sealed class AvatarImageLibraryAssetMetadataFromAirtable(CmsApiService cmsApiService,
    IEnumerable<CmsRecordsFilter<AvatarImageLibraryAssetMetadata>> filters)
    : AssetFamily<AvatarImageLibraryAssetMetadata, ImageLibraryAssetType>(
        cmsApiService, filters, AirtableCmsFetchRequestParameters.Active("image_library_cms"),
        record => record.AssetType), IAvatarImageLibraryAssetMetadataProvider
{
    public Task<List<AvatarImageLibraryAssetMetadata>> GetImageLibraryAssetsForAssetType(ImageLibraryAssetType assetType) => OfKind(assetType);
}

public sealed class AvatarMakeupAssetMetadataFromAirtable(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<AvatarMakeupAssetMetadata>> filters)
    : AssetFamily<AvatarMakeupAssetMetadata, AvatarMakeupAssetType>(
        cmsApiService, filters, AirtableCmsFetchRequestParameters.Active("avatar_makeup_assets_cms"),
        record => record.AssetType), IAvatarMakeupAssetMetadataProvider
{
    public Task<List<AvatarMakeupAssetMetadata>> GetMakeupAssetsForTypeAsync(AvatarMakeupAssetType assetType) => OfKind(assetType);
}

/// <summary>
/// Materials have no kinds. The function gives the key "" for each row, so a single group holds the
/// whole table.
/// </summary>
public sealed class AvatarMaterialAssetMetadataFromAirtable(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<AvatarMaterialAssetMetadata>> filters)
    : AssetFamily<AvatarMaterialAssetMetadata, string>(
        cmsApiService, filters, AirtableCmsFetchRequestParameters.Active("avatar_material_assets_cms"), _ => ""), IAvatarMaterialAssetMetadataProvider
{
    /// <summary>
    /// Has to ask with the key that the class gives to its rows; another string would find no group
    /// and give an empty list.
    /// </summary>
    public Task<List<AvatarMaterialAssetMetadata>> GetAllMaterialAssetsAsync() => OfKind("");
}

public sealed class AvatarTattooAssetMetadataFromAirtable(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<AvatarTattooAssetMetadata>> filters)
    : AssetFamily<AvatarTattooAssetMetadata, AvatarTattooAssetType>(
        cmsApiService, filters, AirtableCmsFetchRequestParameters.Active("avatar_tattoo_assets_cms"),
        record => record.AssetType), IAvatarTattooAssetMetadataProvider
{
    public Task<List<AvatarTattooAssetMetadata>> GetTattooAssetsForTypeAsync(AvatarTattooAssetType assetType) => OfKind(assetType);
}
