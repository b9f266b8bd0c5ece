using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.WebUtilities;

namespace Moxaris.LocalServices.Http;

/// <summary>A whole answer, for handlers that need more than a JSON value with status 200.</summary>
internal abstract record Answer(int Status)
{
    /// <summary>Bytes of JSON that wait in memory until they are sent. Longer ones wait in a file, as many of them would take all there is.</summary>
    private const int MostInMemory = 1 << 20;

    public static Answer Empty(int status = 200) => new Bytes(status, null, []);
    public static Answer Text(string text, int status = 200) => new Bytes(status, "text/plain; charset=utf-8", Encoding.UTF8.GetBytes(text));
    public static Answer Html(string html) => new Bytes(200, "text/html; charset=utf-8", Encoding.UTF8.GetBytes(html));

    public static Answer Json(object? value, int status = 200, JsonSerializerOptions? options = null)
    {
        var content = new FileBufferingWriteStream(MostInMemory);
        JsonSerializer.Serialize(content, value, options ?? Http.Json.Options);
        return new Written(status, content);
    }

    /// <summary>A file that is part of the program.</summary>
    public static Answer Embedded(string name, string type)
    {
        using var stream = typeof(Answer).Assembly.GetManifestResourceStream(name) ?? throw Refusal.Unknown("file");
        var content = new byte[stream.Length];
        stream.ReadExactly(content);
        return new Bytes(200, type, content);
    }

    public sealed record Bytes(int Status, string? Type, byte[] Content) : Answer(Status);

    /// <summary>JSON, to be sent once.</summary>
    public sealed record Written(int Status, FileBufferingWriteStream Content) : Answer(Status);

    /// <summary>A file, whole or the range that was asked for.</summary>
    /// <param name="Type">What its name says when this says nothing.</param>
    public sealed record File(string Path, string? Type = null) : Answer(200);
}

/// <summary>Ends a request with an error; nothing that it wrote is kept.</summary>
internal sealed class Refusal(int status, string message, string? kind = null) : Exception(message)
{
    public int Status { get; } = status;

    /// <summary>The error's type, for services whose clients tell errors apart by a name.</summary>
    public string? Kind { get; } = kind;

    public static Refusal Unreadable(string why) => new(400, why);
    public static Refusal Unknown(string what) => new(404, $"Unknown {what}");
    public static Refusal Foreign() => new(403, "This belongs to another user");

    public static void UnlessKnown(string? text, string[] known)
    {
        if (text is not null && !known.Contains(text)) throw Unreadable($"'{text}' is none of {string.Join(", ", known)}");
    }
}
