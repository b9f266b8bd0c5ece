using System.Collections.Concurrent;
using Moxaris.Services.Client;
using Newtonsoft.Json;

namespace Moxaris.Api.Graph;

/// <summary>Sends operations to one endpoint, and knows those that the app brings along.</summary>
public sealed partial class GraphQLClient(GraphQLConfig configuration, OperationFileImporter fileImporter)
{
    /// <summary>Texts that look like dates stay texts.</summary>
    private static readonly JsonSerializerSettings reading = new() { DateParseHandling = DateParseHandling.None };

    private readonly string endpoint = configuration.Endpoint;
    private readonly ConcurrentDictionary<string, string> customHeaders = configuration.DefaultHeader;
    private readonly Query[] searchableQueries = [.. fileImporter.OperationFiles.SelectMany(file => file.Queries)];

    public Query? FindQuery(string fileName) => Array.Find(searchableQueries, query => query.FileName == fileName);

    public Query? FindQueryByOperation(string operationName) => Array.Find(searchableQueries, query => query.OperationName == operationName);

    public Query? FindQuery(string fileName, string operationName) =>
        Array.Find(searchableQueries, query => query.FileName == fileName && query.OperationName == operationName);

    public Query? FindQuery(string operationName, OperationType operationType) =>
        Array.Find(searchableQueries, query => query.OperationName == operationName && query.OperationType == operationType);

    public Query? FindQuery(string fileName, string operationName, OperationType operationType) => Array.Find(
        searchableQueries, query => query.FileName == fileName && query.OperationName == operationName && query.OperationType == operationType);

    /// <summary>Gives the answer as it came, or the empty text when none did. That has been reported then.</summary>
    /// <exception cref="ArgumentException">One of the headers is a default one, too.</exception>
    public Task<string> Send(
        Request request, JsonSerializerSettings? serializerSettings = null, IReadOnlyDictionary<string, string>? headers = null) =>
        HttpUtils.PostRequest(endpoint, request, serializerSettings, WithDefaults(headers));

    /// <summary>Gives nothing when no answer came. Errors of the operation itself stand in the response.</summary>
    public async Task<Response<TResponse>?> Send<TResponse>(
        Request request, JsonSerializerSettings? serializerSettings = null, IReadOnlyDictionary<string, string>? headers = null)
    {
        var answer = await Send(request, serializerSettings, headers);
        ApiLog.Breadcrumb("[GQL] Received Response for: " + request.OperationName);
        return JsonConvert.DeserializeObject<Response<TResponse>>(answer, reading);
    }

    private Dictionary<string, string> WithDefaults(IReadOnlyDictionary<string, string>? headers)
    {
        var all = new Dictionary<string, string>(headers ?? new Dictionary<string, string>());
        foreach (var (name, value) in customHeaders) all.Add(name, value);
        return all;
    }
}
