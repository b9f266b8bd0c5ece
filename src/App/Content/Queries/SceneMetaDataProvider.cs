using Moxaris.Content;
using Moxaris.Models;

namespace Moxaris.CMS.Service.Scenes;

public interface ISceneMetaDataProvider
{
    Task<List<SceneCmsMetaData>> GetAllSceneMetadata();
}

public sealed class SceneMetaDataProviderFromApi(CmsApiService cmsApiService) : CmsMetadataProviderBase<SceneCmsMetaData>(cmsApiService), ISceneMetaDataProvider
{
    private static readonly CmsMoxarisApiFetchRequestParameters allSceneCmsMetaDataRequestParameters =
        new("SELECT * FROM airtable.scenes_cms WHERE final_usage = 'Active' ORDER BY order_, collection ASC");

    public Task<List<SceneCmsMetaData>> GetAllSceneMetadata() => FetchRecordsAsync(allSceneCmsMetaDataRequestParameters);
}
