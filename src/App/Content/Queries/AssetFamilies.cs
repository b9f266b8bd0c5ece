/*
 * Declares what the app asks for avatar assets, and answers it from the back end's tables. A call
 * goes to OfKind, which takes one group from the kept groups; Group builds them by fetching the
 * whole table through the filters, letting Distinct drop repeated rows and grouping the rest.
 * Subclasses supply the query and the function for the kind, and may override Distinct.
 */
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.Content;

public interface IAvatarDnaAssetMetadataProvider
{
    Task<List<AvatarDnaAssetMetadata>> GetDnaAssetsForTypeAsync(AvatarDnaAssetType assetType);
}

public interface IAvatarImageLibraryAssetMetadataProvider
{
    Task<List<AvatarImageLibraryAssetMetadata>> GetImageLibraryAssetsForAssetType(ImageLibraryAssetType assetType);
}

public interface IAvatarMakeupAssetMetadataProvider
{
    Task<List<AvatarMakeupAssetMetadata>> GetMakeupAssetsForTypeAsync(AvatarMakeupAssetType assetType);
}

public interface IAvatarMaterialAssetMetadataProvider
{
    Task<List<AvatarMaterialAssetMetadata>> GetAllMaterialAssetsAsync();
}

public interface IAvatarTattooAssetMetadataProvider
{
    Task<List<AvatarTattooAssetMetadata>> GetTattooAssetsForTypeAsync(AvatarTattooAssetType assetType);
}

/// <summary>
/// One table of things to choose, grouped by kind, in the order that people see. What the catalogues lack is left out, and
/// comes as soon as they have it.
/// </summary>
public abstract class AssetFamily<TRecord, TKind>(
    CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<TRecord>> filters, ICmsFetchRequestParameters all, Func<TRecord, TKind> kindOf)
    : CmsMetadataProviderBase<TRecord>(cmsApiService, filters) where TKind : notnull
{
    /// <summary>
    /// The filters depend on the loaded catalogues, so groups made for one version can lack rows
    /// that a later one has. Grouping again needs no new request: CmsApiService keeps the full
    /// answer, and the filters only remove rows from a copy.
    /// </summary>
    private readonly KeptAnswer<Dictionary<TKind, List<TRecord>>> groups = new(version: () => AssetCatalogs.Version);

    /// <summary>Callers share the list, and don't change it.</summary>
    /// <param name="kind">Without a name where there is only one.</param>
    protected async Task<List<TRecord>> OfKind(TKind kind)
    {
        // A kind without rows has no entry, and gives an empty list rather than null.
        var records = (await groups.Get(Group)).GetValueOrDefault(kind) ?? [];
        // With 12 records and the kind "", the text before TrimEnd is "Loaded 12 " with a space at
        // its end. Trimming it leaves "Loaded 12 from CMS", without a double space.
        CrashReporter.LeaveBreadcrumb($"Loaded {records.Count} {kind}".TrimEnd() + " from CMS");
        return records;
    }

    /// <summary>
    /// Runs on the filtered rows of the whole table, before they are grouped. An override has to
    /// keep their order, which is the order within the groups.
    /// </summary>
    protected virtual IEnumerable<TRecord> Distinct(List<TRecord> records) => records;

    /// <summary>
    /// GroupBy keeps the rows of a group in the order of the query, so nothing is sorted here. It
    /// gives each key once, so ToDictionary meets no duplicates.
    /// </summary>
    private async Task<Dictionary<TKind, List<TRecord>>> Group() =>
        Distinct(await FetchRecordsAsync(all)).GroupBy(kindOf).ToDictionary(group => group.Key, group => group.ToList());
}

public sealed class AvatarDnaAssetMetadataFromApi(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<AvatarDnaAssetMetadata>> filters)
    : AssetFamily<AvatarDnaAssetMetadata, AvatarDnaAssetType>(cmsApiService, filters, ActiveRows.Of("avatar_dna_assets_cms"), record => record.AssetType),
        IAvatarDnaAssetMetadataProvider
{
    public Task<List<AvatarDnaAssetMetadata>> GetDnaAssetsForTypeAsync(AvatarDnaAssetType assetType) => OfKind(assetType);

    /// <summary>
    /// Keeps the first row for each address, which is the one with the lowest order_. If rows with
    /// order_ 1 and 5 share an address, the second is dropped, even when it names another type.
    /// </summary>
    protected override IEnumerable<AvatarDnaAssetMetadata> Distinct(List<AvatarDnaAssetMetadata> records) => records.DistinctBy(record => record.AssetAddress);
}

public sealed class AvatarImageLibraryAssetMetadataFromApi(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<AvatarImageLibraryAssetMetadata>> filters)
    : AssetFamily<AvatarImageLibraryAssetMetadata, ImageLibraryAssetType>(cmsApiService,
        filters, ActiveRows.Of("image_library_cms"), record => record.AssetType),
        IAvatarImageLibraryAssetMetadataProvider
{
    public Task<List<AvatarImageLibraryAssetMetadata>> GetImageLibraryAssetsForAssetType(ImageLibraryAssetType assetType) => OfKind(assetType);
}

public sealed class AvatarMakeupAssetMetadataFromApi(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<AvatarMakeupAssetMetadata>> filters)
    : AssetFamily<AvatarMakeupAssetMetadata, AvatarMakeupAssetType>(cmsApiService,
        filters, ActiveRows.Of("avatar_makeup_assets_cms"), record => record.AssetType),
        IAvatarMakeupAssetMetadataProvider
{
    public Task<List<AvatarMakeupAssetMetadata>> GetMakeupAssetsForTypeAsync(AvatarMakeupAssetType assetType) => OfKind(assetType);
}

public sealed class AvatarMaterialAssetMetadataFromApi(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<AvatarMaterialAssetMetadata>> filters)
    : AssetFamily<AvatarMaterialAssetMetadata, string>(cmsApiService, filters,
        ActiveRows.Of("avatar_material_assets_cms"), _ => ""), IAvatarMaterialAssetMetadataProvider
{
    /// <summary>
    /// The key matches the one that the class gives to each row.
    /// </summary>
    public Task<List<AvatarMaterialAssetMetadata>> GetAllMaterialAssetsAsync() => OfKind("");
}

public sealed class AvatarTattooAssetMetadataFromApi(CmsApiService cmsApiService, IEnumerable<CmsRecordsFilter<AvatarTattooAssetMetadata>> filters)
    : AssetFamily<AvatarTattooAssetMetadata, AvatarTattooAssetType>(cmsApiService,
        filters, ActiveRows.Of("avatar_tattoo_assets_cms"), record => record.AssetType),
        IAvatarTattooAssetMetadataProvider
{
    public Task<List<AvatarTattooAssetMetadata>> GetTattooAssetsForTypeAsync(AvatarTattooAssetType assetType) => OfKind(assetType);
}

internal static class ActiveRows
{
    /// <summary>
    /// The text of the query makes the key in CmsApiService, so equal calls share one answer. Read
    /// a table as one record type only: a second type with the same text would get an empty list.
    /// </summary>
    public static CmsMoxarisApiFetchRequestParameters Of(string tableId) =>
        new($"SELECT * FROM airtable.{tableId} WHERE status = 'Active' ORDER BY order_, asset_address ASC");
}
