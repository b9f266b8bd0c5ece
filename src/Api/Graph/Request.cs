using System.Text;
using Newtonsoft.Json;

namespace Moxaris.Api.Graph;

/// <summary>One operation on its way. The order of the members is that on the wire.</summary>
public sealed class Request
{
    [JsonProperty("query")]
    public string? Query { get; set; }

    [JsonProperty("operationName")]
    public string? OperationName { get; set; }

    [JsonProperty("variables")]
    public object? Variables { get; set; }

    public override string ToString() => "GraphQL Request:\n" + this.ToJson(prettyPrint: true);
}

public sealed class Response<T>
{
    public T? Data { get; set; }

    public Error[]? Errors { get; set; }
}

public sealed class Error
{
    public string? Message { get; set; }

    public Location[]? Locations { get; set; }

    public Extensions? Extensions { get; set; }

    public object[]? Path { get; set; }
}

public sealed class Location
{
    public int Line { get; set; }

    public int Column { get; set; }
}

public sealed class Extensions
{
    public string? Code { get; set; }

    [JsonProperty("private_error")]
    public string? PrivateError { get; set; }

    [JsonProperty("status_code")]
    public int StatusCode { get; set; }

    [JsonProperty("status_error")]
    public string? StatusError { get; set; }

    [JsonProperty("status_message")]
    public string? StatusMessage { get; set; }
}

public static class RequestExtensions
{
    private static readonly JsonSerializerSettings defaultSerializerSettings = new() { NullValueHandling = NullValueHandling.Ignore };

    public static string ToJson(this Request request, bool prettyPrint = false, JsonSerializerSettings? serializerSettings = null) =>
        JsonConvert.SerializeObject(request, prettyPrint ? Formatting.Indented : Formatting.None, serializerSettings ?? defaultSerializerSettings);

    public static byte[] ToBytes(this Request request, JsonSerializerSettings? serializerSettings = null) =>
        Encoding.UTF8.GetBytes(request.ToJson(serializerSettings: serializerSettings));
}

public static class QueryExtensions
{
    public static Request ToRequest(this Query query, object? variables = null) =>
        new() { Query = query.Source, OperationName = query.OperationName, Variables = variables };
}
