using System.Net.Http.Headers;
using System.Text;
using Moxaris.Api.Web;

namespace Moxaris.Services.Client;

/// <summary>One request, before it is put together.</summary>
/// <param name="Path">Relative to the base address; names in braces stand for path values.</param>
/// <param name="PostBody">Text or raw bytes, or nothing.</param>
public sealed record ApiRequest(
    string Path, HttpMethod Method, IReadOnlyList<KeyValuePair<string, string>> QueryParams, object? PostBody,
    IDictionary<string, string> HeaderParams, IDictionary<string, string> FormParams, IDictionary<string, FileParameter> FileParams,
    IDictionary<string, string> PathParams, string ContentType)
{
    /// <inheritdoc cref="Operation.IsBrief"/>
    public bool IsBrief { get; init; }
}

/// <summary>Sends requests to one base address and reads their replies. Knows nothing of operations.</summary>
public partial class ApiClient
{
    /// <summary>How long a request may stand still. Somebody waits for nearly all of them.</summary>
    private const int UsualPatience = 15000, BriefPatience = 8000;

    public ApiClient() : this(new Configuration().BasePath)
    {
    }

    public ApiClient(Configuration? configuration) : this((configuration ?? Client.Configuration.Default).BasePath) =>
        Configuration = configuration ?? Client.Configuration.Default;

    public ApiClient(string basePath) => BaseAddress = ParseBasePath(basePath);

    public IReadableConfiguration Configuration { get; set; } = Client.Configuration.Default;

    public Uri BaseAddress { get; set; }

    /// <summary>Blocks for the whole exchange. Answers with status 0 when no reply came.</summary>
    public ApiReply CallApi(ApiRequest call)
    {
        using var request = PrepareRequest(call);
        var limit = Limit(call);
        using var patience = new CancellationTokenSource(TimeSpan.FromMilliseconds(limit), Http.Clock);
        try
        {
            using var response = Http.Client.Send(request, patience.Token);
            using var body = new MemoryStream();
            response.Content.CopyTo(body, null, patience.Token);
            return Reply(response, body.ToArray());
        }
        catch (Exception error) when (IsTransportFailure(error))
        {
            return ApiReply.Failed(Reason(error, limit));
        }
    }

    /// <summary>The same without blocking; the task ends on a pool thread.</summary>
    public async Task<ApiReply> CallApiAsync(ApiRequest call)
    {
        using var request = PrepareRequest(call);
        var limit = Limit(call);
        using var patience = new CancellationTokenSource(TimeSpan.FromMilliseconds(limit), Http.Clock);
        void Moved() => patience.CancelAfter(limit);
        if (request.Content is PiecewiseContent sent) sent.Moved = Moved;
        try
        {
            using var response = await Http.Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, patience.Token).ConfigureAwait(false);
            Moved();
            using var body = new MemoryStream();
            await PiecewiseContent.Read(response.Content, body, _ => Moved(), patience.Token).ConfigureAwait(false);
            return Reply(response, body.ToArray());
        }
        catch (Exception error) when (IsTransportFailure(error))
        {
            return ApiReply.Failed(Reason(error, limit));
        }
    }

    public HttpRequestMessage PrepareRequest(ApiRequest call)
    {
        var request = new HttpRequestMessage(call.Method, Address(call)) { Content = Body(call) };
        foreach (var (name, value) in call.HeaderParams)
            if (!request.Headers.TryAddWithoutValidation(name, value)) request.Content?.Headers.TryAddWithoutValidation(name, value);
        if (!request.Headers.Contains("User-Agent")) request.Headers.TryAddWithoutValidation("User-Agent", Configuration.UserAgent);
        return request;
    }

    internal static Uri ParseBasePath(string basePath) =>
        string.IsNullOrEmpty(basePath) ? throw new ArgumentException("basePath cannot be empty") : new Uri(basePath, UriKind.Absolute);

    /// <summary>Joined as text: resolving a relative address would drop the base's own path.</summary>
    private Uri Address(ApiRequest call)
    {
        var address = new StringBuilder(BaseAddress.OriginalString.TrimEnd('/')).Append('/').Append(call.Path.TrimStart('/'));
        foreach (var (name, value) in call.PathParams)
        {
            // Even escaped, dots alone would be resolved and lead to another operation.
            if (value is "." or "..") throw Failure(400, $"'{value}' cannot be the value of '{name}'.");
            address.Replace($"{{{name}}}", UrlEncode(value));
        }
        var separator = BaseAddress.Query == "" ? '?' : '&';
        foreach (var (name, value) in call.QueryParams)
        {
            address.Append(separator).Append(UrlEncode(name)).Append('=').Append(UrlEncode(value));
            separator = '&';
        }
        return ExactUri.Create(address.ToString());
    }

    private static HttpContent? Body(ApiRequest call)
    {
        if (call.FileParams.Count > 0)
        {
            var parts = new MultipartFormDataContent();
            foreach (var (name, value) in call.FormParams) parts.Add(new StringContent(value), name);
            foreach (var file in call.FileParams.Values)
            {
                var part = new ByteArrayContent(file.Content);
                if (file.ContentType != null) part.Headers.ContentType = MediaTypeHeaderValue.Parse(file.ContentType);
                parts.Add(part, file.Name, file.FileName);
            }
            return parts;
        }
        if (call.FormParams.Count > 0) return new FormUrlEncodedContent(call.FormParams);
        if (call.PostBody == null) return null;
        var body = new PiecewiseContent(call.PostBody as byte[] ?? Encoding.UTF8.GetBytes((string)call.PostBody));
        body.Headers.TryAddWithoutValidation("Content-Type", call.ContentType);
        return body;
    }

    private int Limit(ApiRequest call)
    {
        var patience = call.IsBrief && !Patience.IsLong ? BriefPatience : UsualPatience;
        return Configuration.Timeout > 0 ? Math.Min(Configuration.Timeout, patience) : patience;
    }

    private static ApiReply Reply(HttpResponseMessage response, byte[] body)
    {
        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var (name, values) in response.Headers.NonValidated.Concat(response.Content.Headers.NonValidated))
            headers[name] = values.ToString();
        return new ApiReply((int)response.StatusCode, headers, body);
    }

    /// <summary>Data are invalid when they can't be unpacked.</summary>
    private static bool IsTransportFailure(Exception error) =>
        error is HttpRequestException or IOException or InvalidDataException or OperationCanceledException;

    private static string Reason(Exception error, int limit) =>
        error is OperationCanceledException ? $"No reply within {limit} ms." : error.Message;
}
