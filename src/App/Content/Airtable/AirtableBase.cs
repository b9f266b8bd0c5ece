using Moxaris.Api.Web;
using Moxaris.Apps;
using Newtonsoft.Json;
using static Moxaris.Content.Airtable.WebRequestExtension;

namespace Moxaris.Content.Airtable;

public enum SortDirection { Asc = 0, Desc = 1 }

/// <param name="Field">The column's name as people see it.</param>
public sealed record SortObject(string Field, SortDirection Direction);

/// <summary>Reads and writes the tables in which people edit the content. Those who have no account read the content there.</summary>
/// <param name="useToken">Sends the key as a header rather than in the address.</param>
public sealed class AirtableBase(string apiTokenKey, string baseId, bool useToken)
{
    public const string ApiVersion = "v0";

    private const int RowsInARequest = 10;

    public static string AirtableEndPoint => AppSettings.Tables;

    /// <summary>All rows, page by page.</summary>
    /// <param name="filterByFormula">As people write it; null for all.</param>
    /// <exception cref="HttpRequestException">A page couldn't be had. There is no list then, rather than a short one.</exception>
    public async Task<List<BaseRecord<T>>> GetRecords<T>(string tableName, string? viewName, string? filterByFormula, IEnumerable<SortObject>? sort)
    {
        var question = Parameter("view", viewName) + Parameter("filterByFormula", filterByFormula)
            + (sort == null ? "" : "&" + QueryParamsHelper.FlattenSortParam(sort));
        var records = new List<BaseRecord<T>>();
        var offset = "";
        do
        {
            var response = await Send(Method.GET, AddressOf(tableName) + Parameter("offset", offset) + question, null);
            if (!response.Success || response.GetAirtableData<T>() is not { } page)
                throw new HttpRequestException($"The table {tableName} can't be read. {response.Message}");
            records.AddRange(page.records ?? []);
            offset = page.offset;
        }
        while (!string.IsNullOrEmpty(offset));
        return records;
    }

    /// <returns>What the service has made of them. Rows that it refused are missing.</returns>
    public Task<List<BaseRecord<T>>> CreateRecords<T>(string tableName, List<T> newRecords) =>
        Write<T, object>(Method.POST, tableName, newRecords.Select(fields => new { fields }), null);

    /// <param name="shouldPatch">Leaves the columns that aren't given as they are.</param>
    /// <param name="onRequestFail">Hears of each request that was refused.</param>
    /// <inheritdoc cref="CreateRecords"/>
    public Task<List<BaseRecord<T>>> UpdateRecords<T>(string tableName, List<BaseRecord<T>> updatedRecords, bool shouldPatch, Action<string>? onRequestFail) =>
        Write<T, object>(shouldPatch ? Method.PATCH : Method.PUT, tableName, updatedRecords.Select(record => new { record.id, record.fields }), onRequestFail);

    private static string Parameter(string name, string? value) => string.IsNullOrEmpty(value) ? "" : $"&{name}={Uri.EscapeDataString(value)}";

    private string AddressOf(string tableName) =>
        $"{AirtableEndPoint}/{ApiVersion}/{baseId}/{Uri.EscapeDataString(tableName)}/?" + (useToken ? "" : "api_key=" + Uri.EscapeDataString(apiTokenKey));

    private async Task<List<BaseRecord<T>>> Write<T, TRow>(Method method, string tableName, IEnumerable<TRow> rows, Action<string>? onRequestFail)
    {
        var written = new List<BaseRecord<T>>();
        foreach (var records in rows.Chunk(RowsInARequest))
        {
            var response = await Send(method, AddressOf(tableName), JsonConvert.SerializeObject(new { records, typecast = true }));
            if (response.Success) written.AddRange(response.GetAirtableData<T>()?.records ?? []);
            else onRequestFail?.Invoke(response.Message);
        }
        return written;
    }

    private async Task<Response> Send(Method method, string address, string? data)
    {
        // Logs never see the key.
        var shown = address.Replace(Uri.EscapeDataString(apiTokenKey), "***", StringComparison.Ordinal);
        var request = new WebRequest(address);
        request.SetRequestMethod(method);
        request.SetUploadHandler(data);
        var headers = new Dictionary<string, string> { ["Content-Type"] = "application/json;charset=utf-8" };
        if (useToken) headers["Authorization"] = "Bearer " + apiTokenKey;
        request.SetRequestHeaders(headers);
        Log.Info($"[UnitWebRequest]\nUrl: {shown}\nMethod: {method}\nUploadHandler: {data}");
        await request.Send();
        return Response.Of(request, shown);
    }
}

public static class QueryParamsHelper
{
    public static string FlattenSortParam(IEnumerable<SortObject> sort) => string.Join('&', sort.Select((column, i) =>
        $"sort[{i}][field]={Uri.EscapeDataString(column.Field)}&sort[{i}][direction]={(column.Direction == SortDirection.Asc ? "asc" : "desc")}"));
}
