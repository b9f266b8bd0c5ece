/*
 * Picks a JSON file by the table name in the query and parses it anew for each fetch, or fails
 * while IsOutOfReach is set.
 */
using Moxaris.Content;
using Newtonsoft.Json.Linq;

namespace Moxaris.App.Tests.Stage;

/// <summary>Answers queries for scenes and movements with the rows of the built content.</summary>
internal sealed class RowFiles : ICmsDataSource
{
    public bool IsOutOfReach { get; set; }

    public Task<List<T>> FetchRecordsAsync<T>(ICmsFetchRequestParameters requestParams)
    {
        if (IsOutOfReach) return Task.FromException<List<T>>(new HttpRequestException("silence"));
        // Any query that doesn't mention scenes_cms gets the movement rows.
        var table = ((CmsMoxarisApiFetchRequestParameters)requestParams).SqlQuery.Contains("scenes_cms") ? "scenes_cms" : "animation_collections_cms";
        return Task.FromResult(JArray.Parse(File.ReadAllText(Path.Combine(ContentTree.Folder, "rows", table + ".json"))).ToObject<List<T>>()!);
    }
}
