using Moxaris.Api.Web;
using Moxaris.Services.Client;
using Newtonsoft.Json;

namespace Moxaris.Api.Graph;

/// <summary>Carries operations: each query and mutation by a request of its own, all subscriptions by one websocket.</summary>
public static partial class HttpUtils
{
    /// <summary>Gives the answer, or the empty text when there is none. That has been reported then.</summary>
    public static async Task<string> PostRequest(
        string url, Request request, JsonSerializerSettings? serializerSettings = null, IReadOnlyDictionary<string, string>? headers = null)
    {
        var post = new WebRequest(new Uri(url).OriginalString, "POST", request.ToBytes(serializerSettings));
        post.SetHeader("Content-Type", "application/json");
        foreach (var (name, value) in headers ?? new Dictionary<string, string>())
        {
            ArgumentException.ThrowIfNullOrEmpty(name, nameof(headers));
            ArgumentNullException.ThrowIfNull(value, name);
            post.SetHeader(name, value);
        }

        switch (await post.Send())
        {
            case WebRequestResult.Success: return post.Text;
            // Being without a network is nothing that somebody has to look into.
            case WebRequestResult.ConnectionError: ApiLog.Warning(new GraphQLClientWebRequestException(post).ToString()); return "";
            default: ApiLog.Failure(new GraphQLClientWebRequestException(post)); return "";
        }
    }
}
