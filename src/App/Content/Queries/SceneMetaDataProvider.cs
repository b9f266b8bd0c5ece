/*
 * Reads the scenes marked active through the shared fetching of the base class, and registers that
 * reader in the container under its interface.
 */
using Moxaris.Content;
using Moxaris.Models;

namespace Moxaris.CMS.Service.Scenes;

public interface ISceneMetaDataProvider
{
    Task<List<SceneCmsMetaData>> GetAllSceneMetadata();
}

/// <param name="all">The rows, where they don't come from the back end.</param>
public sealed class SceneMetaDataProviderFromApi(CmsApiService cmsApiService, ICmsFetchRequestParameters? all = null)
    : CmsMetadataProviderBase<SceneCmsMetaData>(cmsApiService), ISceneMetaDataProvider
{
    /// <summary>
    /// Unless the caller supplies other parameters, the query does both filtering and sorting:
    /// order_ decides first, and collection settles ties.
    /// </summary>
    private readonly ICmsFetchRequestParameters allSceneCmsMetaDataRequestParameters = all
        ?? new CmsMoxarisApiFetchRequestParameters("SELECT * FROM airtable.scenes_cms WHERE final_usage = 'Active' ORDER BY order_, collection ASC");

    public Task<List<SceneCmsMetaData>> GetAllSceneMetadata() => FetchRecordsAsync(allSceneCmsMetaDataRequestParameters);
}

[AutoResolve(28)]
public sealed class SceneCmsInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<SceneMetaDataProviderFromApi>().As<ISceneMetaDataProvider>();
}
