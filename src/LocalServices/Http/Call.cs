using System.Globalization;
using System.Text.Json;
using System.Text.Unicode;
using Microsoft.Data.Sqlite;

namespace Moxaris.LocalServices.Http;

/// <summary>One request, as its handler sees it.</summary>
internal sealed class Call(HttpContext http, Backend backend, Dictionary<string, string> values)
{
    /// <summary>What one names can be large. The app asks for fifty.</summary>
    private const int MostIds = 100;

    public HttpContext Http { get; } = http;
    public Backend Backend { get; } = backend;
    public byte[] Body { get; set; } = [];
    public long Now { get; } = backend.Options.Now().ToUnixTimeSeconds();

    /// <summary>The transaction that this request runs in.</summary>
    public SqliteConnection Db { get; set; } = null!;

    /// <summary>Whom the token belongs to.</summary>
    public string Me { get; set; } = "";

    /// <summary>A value from the path.</summary>
    public string this[string name] => values[name];

    /// <summary>A list from the path, in which each id counts once.</summary>
    public string[] Ids(string name)
    {
        var ids = values[name].Split(',').Distinct().ToArray();
        return ids.Length <= MostIds ? ids : throw Refusal.Unreadable($"One request has {MostIds} ids at most");
    }

    public string? Query(string name) => Http.Request.Query.TryGetValue(name, out var value) ? value.ToString() : null;

    public long? Number(string name)
    {
        if (Query(name) is not { Length: > 0 } text) return null;
        return decimal.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) && Math.Abs(number) < 1e15m
            ? (long)number
            : throw Refusal.Unreadable($"'{name}' is no number");
    }

    public T Read<T>() where T : class => Read<T>(Body);

    public static T Read<T>(byte[] json) where T : class
    {
        CheckTexts(json);
        try
        {
            return JsonSerializer.Deserialize<T>(json, Json.Reading) ?? throw Refusal.Unreadable("The body is empty");
        }
        catch (ArgumentException)
        {
            throw Refusal.Unreadable("A name comes twice");
        }
    }

    /// <summary>For data that only its owner may see or change.</summary>
    public string Own(string? userId) => userId == Me ? Me : throw Refusal.Foreign();

    /// <summary>Nodes read their texts only when somebody asks for them, who can't expect half a letter there.</summary>
    private static void CheckTexts(ReadOnlySpan<byte> json)
    {
        if (!Utf8.IsValid(json)) throw Refusal.Unreadable("The body is no text");
        var reader = new Utf8JsonReader(json);
        var name = "";
        try
        {
            while (reader.Read())
            {
                if (reader.TokenType == JsonTokenType.PropertyName) name = reader.GetString()!;
                else if (reader.TokenType == JsonTokenType.String) TextLimits.Check(name, reader.GetString()!);
            }
        }
        catch (InvalidOperationException)
        {
            throw Refusal.Unreadable("A text ends within a letter");
        }
    }
}
