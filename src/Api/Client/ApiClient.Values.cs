/*
 * Converts both ways between values and what travels over HTTP. For a request it makes parameters
 * into texts, escapes them, serializes bodies, chooses the content and accept types and wraps
 * files; for a reply, Deserialize picks a reading by the type asked for. Both JSON directions
 * share ModelContracts.Settings, and their exceptions come out through Failure as ApiException.
 * Only a reply read as a stream can be written to disk, in the configured temporary folder.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Newtonsoft.Json;

namespace Moxaris.Services.Client;

/// <summary>A file of a request.</summary>
public sealed record FileParameter(string Name, byte[] Content, string FileName, string? ContentType = null);

/// <summary>How values become texts of a request, and replies become values.</summary>
public partial class ApiClient
{
    private const int LongestEscape = 32766;
    private const string UnnamedFile = "no_file_name_provided";

    private static readonly JsonSerializer Json = JsonSerializer.Create(ModelContracts.Settings);

    /// <summary>Reads a reply as bytes, a stream, a text as it stands, or JSON.</summary>
    public object? Deserialize(ApiReply reply, Type type)
    {
        if (type == typeof(byte[])) return reply.RawBytes;
        if (type == typeof(Stream)) return ReadStream(reply);
        if (type == typeof(string)) return reply.Content;
        // An empty body gives null here, before the JSON reader sees it; bytes, streams and texts
        // have returned above.
        if (reply.RawBytes.Length == 0) return null;
        try
        {
            using var reader = new JsonTextReader(new StreamReader(new MemoryStream(reply.RawBytes), Encoding.UTF8));
            return Json.Deserialize(reader, type);
        }
        catch (Exception error)
        {
            // Code 500 comes from here even when the server answered with success: it means the
            // body couldn't be read as the type.
            throw Failure(500, error.Message);
        }
    }

    public string? Serialize(object? value)
    {
        try
        {
            return value == null ? null : JsonConvert.SerializeObject(value, ModelContracts.Settings);
        }
        catch (Exception error)
        {
            throw Failure(500, error.Message);
        }
    }

    /// <summary>
    /// The first JSON type wins, else the first type: text/plain and application/problem+json give
    /// the latter.
    /// </summary>
    public string SelectHeaderContentType(IReadOnlyList<string> contentTypes) =>
        contentTypes.Count == 0 ? "application/json" : contentTypes.FirstOrDefault(type => IsJsonMime(type.ToLowerInvariant())) ?? contentTypes[0];

    public string? SelectHeaderAccept(IReadOnlyList<string> accepts) => accepts.Count == 0 ? null
        : accepts.Contains("application/json", StringComparer.OrdinalIgnoreCase) ? "application/json"
        : string.Join(",", accepts);

    public bool IsJsonMime(string? mime) => mime != null && (mime == "application/json-patch+json" || JsonMime().IsMatch(mime));

    /// <summary>
    /// Lists call back into this method, so dates inside them get the same format and inner lists
    /// are flattened: 1, null and 3 become "1,,3". The invariant culture keeps 1.5 from turning
    /// into "1,5" on some machines.
    /// </summary>
    public string ParameterToString(object? value) => value switch
    {
        DateTime time => time.ToString(Configuration.DateTimeFormat, CultureInfo.InvariantCulture),
        DateTimeOffset time => time.ToString(Configuration.DateTimeFormat, CultureInfo.InvariantCulture),
        IList list => string.Join(",", list.Cast<object?>().Select(ParameterToString)),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
    };

    /// <summary>One pair for each element under the format "multi", else one pair in all.</summary>
    public IEnumerable<KeyValuePair<string, string>> ParameterToKeyValuePairs(string collectionFormat, string name, object? value) =>
        collectionFormat == "multi" && IsCollection(value)
            ? ((IEnumerable)value!).Cast<object?>().Select(element => KeyValuePair.Create(name, ParameterToString(element)))
            : [KeyValuePair.Create(name, ParameterToString(value))];

    /// <summary>
    /// A string is enumerable but no ICollection, so it stays one value and isn't split into
    /// characters.
    /// </summary>
    public static bool IsCollection(object? value) => value is IList or ICollection;

    public string EscapeString(string input) => UrlEncode(input);

    public static string UrlEncode(string input)
    {
        ArgumentNullException.ThrowIfNull(input);
        if (input.Length <= LongestEscape) return Uri.EscapeDataString(input);
        var escaped = new StringBuilder(input.Length * 2);
        for (var start = 0; start < input.Length;)
        {
            // With 32767 characters and the first half of a pair at index 32765, the first piece
            // has 32765 characters and the second holds the pair.
            var length = Math.Min(LongestEscape, input.Length - start);
            // Both halves of a character outside the basic plane are escaped together.
            if (start + length < input.Length && char.IsHighSurrogate(input[start + length - 1])) length--;
            escaped.Append(Uri.EscapeDataString(input.AsSpan(start, length)));
            start += length;
        }
        return escaped.ToString();
    }

    /// <summary>
    /// Reads from the stream's present position to its end and leaves it open, for the caller to
    /// dispose.
    /// </summary>
    public FileParameter ParameterToFile(string name, Stream stream) =>
        new(name, ReadAsBytes(stream), stream is FileStream file ? Path.GetFileName(file.Name) : UnnamedFile);

    public FileParameter ParameterToFile(string name, byte[] content) => new(name, content, UnnamedFile);

    public static byte[] ReadAsBytes(Stream stream)
    {
        using var buffer = new MemoryStream();
        stream.CopyTo(buffer, 16384);
        return buffer.ToArray();
    }

    /// <summary>The name without the folders before it.</summary>
    public static string SanitizeFilename(string filename) => filename[(filename.LastIndexOfAny(['/', '\\']) + 1)..];

    public static string Base64Encode(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));

    public static object? ConvertType(object? value, Type type) => Convert.ChangeType(value, type, CultureInfo.InvariantCulture);

    /// <summary>
    /// A reply whose headers name a file is written to the temporary folder, over any file of that
    /// name, and comes back as an open stream on it; others stay in memory. The caller disposes the
    /// stream.
    /// </summary>
    private Stream ReadStream(ApiReply reply)
    {
        foreach (var (name, value) in reply.Headers)
        {
            // Name and value are joined so that one pattern tests both:
            // 'Content-Disposition=attachment; filename="a.png"' gives a.png.
            var match = AttachedFile().Match($"{name}={value}");
            if (!match.Success) continue;
            var path = Path.Combine(Configuration.TempFolderPath, SanitizeFilename(match.Groups[1].Value));
            File.WriteAllBytes(path, reply.RawBytes);
            return new FileStream(path, FileMode.Open);
        }
        return new MemoryStream(reply.RawBytes);
    }

    private ApiException Failure(int code, string message) =>
        Configuration is Configuration configuration ? configuration.Failure(code, message) : new ApiException(code, message);

    /// <summary>
    /// Takes "application/json; charset=utf-8" and "application/problem+json", in capitals too, but
    /// not "text/json".
    /// </summary>
    [GeneratedRegex(@"(?i)^(application/json|[^;/ \t]+/[^;/ \t]+[+]json)[ \t]*(;.*)?$")]
    private static partial Regex JsonMime();

    [GeneratedRegex("""Content-Disposition=.*filename=['"]?([^'"\s]+)['"]?$""")]
    private static partial Regex AttachedFile();
}
