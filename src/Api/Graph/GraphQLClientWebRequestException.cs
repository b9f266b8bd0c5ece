using Moxaris.Api.Web;

namespace Moxaris.Api.Graph;

/// <summary>Describes a failed transfer. It is reported, never thrown.</summary>
public sealed class GraphQLClientWebRequestException(WebRequest webRequest, Exception? innerException = null) : Exception(null, innerException)
{
    public WebRequest WebRequest => webRequest;

    public WebRequestResult Result { get; } = webRequest.Result;

    public string Error { get; } = webRequest.Error;

    /// <summary>What the server said, if it said anything.</summary>
    public string? Text { get; } = webRequest.Bytes.Length > 0 ? webRequest.Text : null;

    public long ResponseCode { get; } = webRequest.ResponseCode;

    public Dictionary<string, string> ResponseHeaders { get; } = webRequest.ResponseHeaders;

    public override string Message => Text == null ? Error : Error + Environment.NewLine + Text;
}
