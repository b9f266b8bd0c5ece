using System.Buffers;
using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace Moxaris.Api.Web;

public enum WebRequestResult
{
    InProgress = 0,
    Success = 1,

    /// <summary>No answer came, or only a part of it.</summary>
    ConnectionError = 2,

    /// <summary>The server answered with an error status.</summary>
    ProtocolError = 3,

    /// <summary>The answer is damaged.</summary>
    DataProcessingError = 4,
}

/// <summary>
/// One request to an address of the web, or to a file:// address. It doesn't throw for what the other side does: ask
/// for <see cref="Result"/>. The answer stays readable for as long as the object is held.
/// </summary>
public sealed class WebRequest(string url, string method = "GET", byte[]? body = null)
{
    private const string FileScheme = "file://";
    private const int Piece = 1 << 16, LargestExpected = 1 << 24;

    private readonly Dictionary<string, string> headers = new(StringComparer.OrdinalIgnoreCase);
    private readonly CancellationTokenSource aborted = new();

    public string Url => url;

    public string Method { get; set; } = method;

    public byte[]? Body { get; set; } = body;

    /// <summary>A longer answer counts as damaged, packed as it may be.</summary>
    public long MostBytes { get; init; } = int.MaxValue;

    /// <summary>Takes the answer in place of <see cref="Bytes"/>.</summary>
    public Stream? Target { get; init; }

    public WebRequestResult Result { get; private set; }

    public bool IsDone => Result != WebRequestResult.InProgress;

    /// <summary>The status of the answer; 0 when none came.</summary>
    public long ResponseCode { get; private set; }

    /// <summary>Empty after a success.</summary>
    public string Error { get; private set; } = "";

    public Dictionary<string, string> ResponseHeaders { get; } = new(StringComparer.OrdinalIgnoreCase);

    public byte[] Bytes { get; private set; } = [];

    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>Gets a picture or the like.</summary>
    public static async Task<WebRequest> GetAsync(string url, long mostBytes = int.MaxValue, CancellationToken stop = default)
    {
        var request = new WebRequest(url) { MostBytes = mostBytes };
        await request.Send(stop);
        return request;
    }

    /// <summary>Replaces a header of the same name. Without a content type, the body is sent without one.</summary>
    public void SetHeader(string name, string value) => headers[name] = value;

    /// <summary>Ends the request as a connection error.</summary>
    public void Abort() => aborted.Cancel();

    /// <exception cref="OperationCanceledException">The caller's token fired.</exception>
    public async Task<WebRequestResult> Send(CancellationToken stop = default)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop, aborted.Token);
        try
        {
            return Result = await Transfer(end.Token);
        }
        catch (OperationCanceledException) when (!stop.IsCancellationRequested)
        {
            Error = "The request was aborted.";
        }
        catch (InvalidDataException exception)
        {
            Error = exception.Message;
            return Result = WebRequestResult.DataProcessingError;
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException or UnauthorizedAccessException)
        {
            Error = exception.Message;
        }
        return Result = WebRequestResult.ConnectionError;
    }

    private async Task<WebRequestResult> Transfer(CancellationToken stop)
    {
        stop.ThrowIfCancellationRequested();
        if (url.StartsWith(FileScheme, StringComparison.OrdinalIgnoreCase))
        {
            // Paths come as they are, or encoded like any address.
            var path = url[FileScheme.Length..];
            Bytes = await File.ReadAllBytesAsync(File.Exists(path) ? path : new Uri(url).LocalPath, stop).ConfigureAwait(false);
            return WebRequestResult.Success;
        }
        using var request = new HttpRequestMessage(new(Method), ExactUri.Create(Escaped(url)));
        if (Body != null) request.Content = new ByteArrayContent(Body);
        foreach (var (name, value) in headers)
            if (!request.Headers.TryAddWithoutValidation(name, value))
                (request.Content ??= new ByteArrayContent([])).Headers.TryAddWithoutValidation(name, value);

        using var response = await Http.Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, stop).ConfigureAwait(false);
        ResponseCode = (long)response.StatusCode;
        Remember(response.Headers);
        Remember(response.Content.Headers);
        await Read(response.Content, stop).ConfigureAwait(false);
        if (ResponseCode < 400) return WebRequestResult.Success;
        // Newer protocols send no words with the number.
        var words = string.IsNullOrEmpty(response.ReasonPhrase) ? response.StatusCode.ToString() : response.ReasonPhrase;
        Error = $"HTTP {ResponseCode} {words}";
        return WebRequestResult.ProtocolError;
    }

    private async Task Read(HttpContent content, CancellationToken stop)
    {
        // What is said of the length may be wrong.
        var kept = new MemoryStream(Target != null ? 0 : (int)Math.Min(content.Headers.ContentLength ?? 0, Math.Min(MostBytes, LargestExpected)));
        using var source = await content.ReadAsStreamAsync(stop).ConfigureAwait(false);
        // New memory for each answer would soon have to be tidied up, which halts the whole program.
        var piece = ArrayPool<byte>.Shared.Rent(Piece);
        var all = 0L;
        for (int length; (length = await source.ReadAsync(piece, stop).ConfigureAwait(false)) > 0;)
        {
            if ((all += length) > MostBytes) throw new InvalidDataException($"The answer has more than {MostBytes} bytes.");
            await (Target ?? kept).WriteAsync(piece.AsMemory(0, length), stop).ConfigureAwait(false);
        }
        // After a failure somebody may still write to it.
        ArrayPool<byte>.Shared.Return(piece);
        Bytes = kept.Length == kept.Capacity ? kept.GetBuffer() : kept.ToArray();
    }

    private void Remember(HttpHeaders answered)
    {
        foreach (var (name, values) in answered) ResponseHeaders[name] = string.Join(", ", values);
    }

    /// <summary>Encodes what may not stand in an address, and leaves everything else as the caller wrote it.</summary>
    private static string Escaped(string address)
    {
        var result = new StringBuilder(address.Length);
        for (var i = 0; i < address.Length; i++)
        {
            var letter = address[i];
            if (letter == '%' && !(i + 2 < address.Length && char.IsAsciiHexDigit(address[i + 1]) && char.IsAsciiHexDigit(address[i + 2])))
                result.Append("%25");
            else if (char.IsAsciiLetterOrDigit(letter) || "-._~:/?#[]@!$&'()*+,;=%".Contains(letter)) result.Append(letter);
            else if (char.IsSurrogatePair(address, i)) result.Append(Uri.EscapeDataString(address.Substring(i++, 2)));
            else result.Append(Uri.EscapeDataString(letter.ToString()));
        }
        return result.ToString();
    }
}
