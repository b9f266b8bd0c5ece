using System.Text;

namespace Moxaris.Services.Client;

/// <summary>What came back over the wire. Status 0 means that nothing did; the message then says why.</summary>
public sealed record ApiReply(int StatusCode, IReadOnlyDictionary<string, string> Headers, byte[] RawBytes, string ErrorMessage = "")
{
    public string Content => Encoding.UTF8.GetString(RawBytes);

    internal static ApiReply Failed(string message) => new(0, new Dictionary<string, string>(), [], message);
}

/// <summary>A typed reply.</summary>
public sealed class ApiResponse<T>(int statusCode, IReadOnlyDictionary<string, string> headers, T? data)
{
    public int StatusCode { get; } = statusCode;

    public IReadOnlyDictionary<string, string> Headers { get; } = headers;

    public T? Data { get; } = data;
}
