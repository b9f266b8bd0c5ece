/*
 * Builds an HTTP request from the parts of an operation, sends it and turns the answer into an
 * ApiReply. CallApi blocks on CallApiAsync, which has PrepareRequest make the message: Address
 * fills path and query, Body picks the content, then headers and time limit are added. Reply
 * copies status and headers out before the response is disposed. Base address and configuration
 * can be set and are read anew for each request, so a change applies to later requests of this
 * client.
 */
using System.Net.Http.Headers;
using System.Text;
using Moxaris.Api.Web;

namespace Moxaris.Services.Client;

/// <summary>Sends requests to one base address and reads their replies. Knows nothing of operations.</summary>
public partial class ApiClient
{
    public ApiClient() : this(new Configuration().BasePath)
    {
    }

    public ApiClient(Configuration? configuration) : this((configuration ?? Client.Configuration.Default).BasePath) =>
        Configuration = configuration ?? Client.Configuration.Default;

    public ApiClient(string basePath) => BaseAddress = ParseBasePath(basePath);

    /// <summary>
    /// Setting it leaves BaseAddress as it is: the base path is read from a configuration only in
    /// the constructors.
    /// </summary>
    public IReadableConfiguration Configuration { get; set; } = Client.Configuration.Default;

    public Uri BaseAddress { get; set; }

    /// <summary>Blocks for the whole exchange.</summary>
    /// <inheritdoc cref="CallApiAsync"/>
    public ApiReply CallApi(
        string path, HttpMethod method, IReadOnlyList<KeyValuePair<string, string>> queryParams, object? postBody,
        IDictionary<string, string> headerParams, IDictionary<string, string> formParams, IDictionary<string, FileParameter> fileParams,
        IDictionary<string, string> pathParams, string contentType) =>
        CallApiAsync(path, method, queryParams, postBody, headerParams, formParams, fileParams, pathParams, contentType).GetAwaiter().GetResult();

    /// <summary>Sends a request once. Answers with status 0 when no reply came. The task ends on a pool thread.</summary>
    /// <inheritdoc cref="PrepareRequest"/>
    public async Task<ApiReply> CallApiAsync(
        string path, HttpMethod method, IReadOnlyList<KeyValuePair<string, string>> queryParams, object? postBody,
        IDictionary<string, string> headerParams, IDictionary<string, string> formParams, IDictionary<string, FileParameter> fileParams,
        IDictionary<string, string> pathParams, string contentType)
    {
        // Stands outside the try: a refused path value or a malformed address reaches the caller
        // as an exception, not as status 0.
        using var request = PrepareRequest(path, method, queryParams, postBody, headerParams, formParams, fileParams, pathParams, contentType);
        try
        {
            // Without ConfigureAwait(false) the rest could wait for the very thread that CallApi
            // blocks, and neither would go on.
            using var response = await Http.Client.SendAsync(request).ConfigureAwait(false);
            return Reply(response, await response.Content.ReadAsByteArrayAsync().ConfigureAwait(false));
        }
        // Data are invalid when they can't be unpacked.
        catch (Exception error) when (error is HttpRequestException or InvalidDataException)
        {
            return ApiReply.Failed(error.Message);
        }
    }

    /// <param name="path">Relative to the base address; names in braces stand for path values.</param>
    /// <param name="postBody">Text or raw bytes, or nothing.</param>
    public HttpRequestMessage PrepareRequest(
        string path, HttpMethod method, IReadOnlyList<KeyValuePair<string, string>> queryParams, object? postBody,
        IDictionary<string, string> headerParams, IDictionary<string, string> formParams, IDictionary<string, FileParameter> fileParams,
        IDictionary<string, string> pathParams, string contentType)
    {
        var request = new HttpRequestMessage(method, Address(path, pathParams, queryParams)) { Content = Body(postBody, formParams, fileParams, contentType) };
        // The request's own headers refuse those that describe a body, such as Content-Language;
        // these go to the content, or nowhere when there is no body.
        foreach (var (name, value) in headerParams)
            if (!request.Headers.TryAddWithoutValidation(name, value)) request.Content?.Headers.TryAddWithoutValidation(name, value);
        // Comes after the caller's headers, so that a User-Agent among them wins.
        if (!request.Headers.Contains("User-Agent")) request.Headers.TryAddWithoutValidation("User-Agent", Configuration.UserAgent);
        // The limit travels with the request, in milliseconds. A Configuration whose HasTimeout is
        // false gets none even if Timeout is positive; another IReadableConfiguration needs only
        // the positive value.
        if (Configuration.Timeout > 0 && Configuration is not Client.Configuration { HasTimeout: false })
            request.Options.Set(Http.Limit, TimeSpan.FromMilliseconds(Configuration.Timeout));
        return request;
    }

    internal static Uri ParseBasePath(string basePath) =>
        string.IsNullOrEmpty(basePath) ? throw new ArgumentException("basePath cannot be empty") : new Uri(basePath, UriKind.Absolute);

    /// <summary>Joined as text: resolving a relative address would drop the base's own path.</summary>
    private Uri Address(string path, IDictionary<string, string> pathParams, IReadOnlyList<KeyValuePair<string, string>> queryParams)
    {
        var address = new StringBuilder(BaseAddress.OriginalString.TrimEnd('/')).Append('/').Append(path.TrimStart('/'));
        foreach (var (name, value) in pathParams)
        {
            // Even escaped, dots alone would be resolved and lead to another operation.
            if (value is "." or "..") throw Failure(400, $"'{value}' cannot be the value of '{name}'.");
            // Escaping keeps a value in its segment, "a/b" being "a%2Fb", and turns its braces
            // into codes, so that a later round can't take them for a placeholder.
            address.Replace($"{{{name}}}", UrlEncode(value));
        }
        var separator = BaseAddress.Query == "" ? '?' : '&';
        foreach (var (name, value) in queryParams)
        {
            address.Append(separator).Append(UrlEncode(name)).Append('=').Append(UrlEncode(value));
            separator = '&';
        }
        return ExactUri.Create(address.ToString());
    }

    /// <summary>
    /// Files come first, then form values, then postBody, and what ranks lower is dropped, except
    /// that form values travel along with files. The contentType applies only to postBody, since
    /// the other two kinds set their own.
    /// </summary>
    private static HttpContent? Body(
        object? postBody, IDictionary<string, string> formParams, IDictionary<string, FileParameter> fileParams, string contentType)
    {
        if (fileParams.Count > 0)
        {
            var parts = new MultipartFormDataContent();
            foreach (var (name, value) in formParams) parts.Add(new StringContent(value), name);
            foreach (var file in fileParams.Values)
            {
                var part = new ByteArrayContent(file.Content);
                if (file.ContentType != null) part.Headers.ContentType = MediaTypeHeaderValue.Parse(file.ContentType);
                parts.Add(part, file.Name, file.FileName);
            }
            return parts;
        }
        if (formParams.Count > 0) return new FormUrlEncodedContent(formParams);
        if (postBody == null) return null;
        // Any object but a string or a byte array fails on the cast, so models go through
        // Serialize first.
        var body = new ByteArrayContent(postBody as byte[] ?? Encoding.UTF8.GetBytes((string)postBody));
        body.Headers.TryAddWithoutValidation("Content-Type", contentType);
        return body;
    }

    private static ApiReply Reply(HttpResponseMessage response, byte[] body)
    {
        // Names are matched without regard to case, and the content's headers are included because
        // ReadStream looks for Content-Disposition, which is one of them.
        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var (name, values) in response.Headers.NonValidated.Concat(response.Content.Headers.NonValidated))
            headers[name] = values.ToString();
        return new ApiReply((int)response.StatusCode, headers, body);
    }
}
