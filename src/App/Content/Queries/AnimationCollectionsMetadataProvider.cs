/*
 * Offers the animation collections, as a list and by name. Both ways go through one fetch from
 * CmsApiService, which also fills the dictionary; a lookup by name starts that fetch only if none
 * has succeeded yet. No filters are passed to the base class, so collections aren't checked
 * against the catalogues.
 */
using Moxaris.Components.Animations.Model;
using Moxaris.Content;

namespace Moxaris.CMS.Service.Animation;

public interface IAnimationCollectionMetadataProvider
{
    /// <summary>By the names of the collections. Null until they were loaded.</summary>
    IReadOnlyDictionary<string, AnimationCollectionMetadata>? MetadataById { get; }

    Task<List<AnimationCollectionMetadata>> GetAllAvailableAnimationAssetsMetadataAsync();

    /// <summary>Null for one that is unknown.</summary>
    Task<AnimationCollectionMetadata?> GetAnimationMetadata(string collectionId);
}

/// <param name="all">The rows, where they don't come from the back end.</param>
public sealed class AnimationCollectionsMetadataProvider(CmsApiService cmsApiService, ICmsFetchRequestParameters? all = null)
    : CmsMetadataProviderBase<AnimationCollectionMetadata>(cmsApiService), IAnimationCollectionMetadataProvider
{
    /// <summary>
    /// The query has to be of the type that the data source behind cmsApiService casts to, or the
    /// fetch fails with an InvalidCastException.
    /// </summary>
    private readonly ICmsFetchRequestParameters allCollections = all
        ?? new CmsMoxarisApiFetchRequestParameters(
            "SELECT * FROM airtable.animation_collections_cms WHERE final_usage = 'Active' ORDER BY order_, collection ASC");

    public IReadOnlyDictionary<string, AnimationCollectionMetadata>? MetadataById { get; private set; }

    public async Task<List<AnimationCollectionMetadata>> GetAllAvailableAnimationAssetsMetadataAsync()
    {
        var records = await FetchRecordsAsync(allCollections,
            onRecordsFetched: records => CrashReporter.LeaveBreadcrumb($"Loaded {records.Count} Animation Collections from CMS"));
        // Comes after the fetch, so a failed one leaves the property as it was, and the next
        // lookup can try again. A row without a name gets the key "", as a dictionary takes no
        // null key.
        MetadataById = records.ToDictionaryGraceful(record => record.Collection ?? "", record => record);
        return records;
    }

    public async Task<AnimationCollectionMetadata?> GetAnimationMetadata(string collectionId)
    {
        if (MetadataById == null) await GetAllAvailableAnimationAssetsMetadataAsync();
        // Can't be null here: the load above has either set it or thrown.
        return MetadataById!.GetValueOrDefault(collectionId);
    }
}

[AutoResolve(26)]
public sealed class AnimationCmsInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) =>
        builder.Register<AnimationCollectionsMetadataProvider>().As<IAnimationCollectionMetadataProvider>();
}
