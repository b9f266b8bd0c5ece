namespace Moxaris.Content.Airtable;

/// <summary>A query for the rows of one table.</summary>
/// <param name="FilterByFormula">Null for all.</param>
public sealed record AirtableCmsFetchRequestParameters(string TableId, string? FilterByFormula, params IReadOnlyList<SortObject> Sort)
    : ICmsFetchRequestParameters
{
    /// <summary>What the tables list as active, in the order that people gave it.</summary>
    public static AirtableCmsFetchRequestParameters Active(string tableId, string status = "Status", string thenBy = "Asset Address") =>
        new(tableId, $"{{{status}}} = 'Active'", new("Order", SortDirection.Asc), new(thenBy, SortDirection.Asc));

    public int GetHashKey() => HashingUtils.GetCombinedHashCode(TableId, FilterByFormula, HashingUtils.GetCombinedHashCode(Sort));
}

/// <summary>The content tables that people edit, for those who have no account.</summary>
public sealed class AirtableApiCmsDataSource(string apiKey, string baseId) : ICmsDataSource
{
    private readonly AirtableBase tables = new(apiKey, baseId, useToken: false);

    public async Task<List<T>> FetchRecordsAsync<T>(ICmsFetchRequestParameters requestParams)
    {
        var (table, formula, sort) = (AirtableCmsFetchRequestParameters)requestParams;
        return (await tables.GetRecords<T>(table, viewName: null, formula, sort)).ConvertAll(record => record.fields);
    }
}

public static class AirtableCmsKeys
{
    /// <summary>The content is the same everywhere.</summary>
    public static string CmsBaseId(bool production) => "appMoxarisContent";
}
