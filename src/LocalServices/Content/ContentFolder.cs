using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Content;

/// <summary>The content builder's output, read only: catalogues with their assets, and rows/{table}.json.</summary>
internal sealed class ContentFolder(string folder)
{
    private readonly ConcurrentDictionary<string, (DateTime Written, byte[] Bytes)> rows = new();

    public bool HasRows(string table) => File.Exists(FileOf(table));

    /// <summary>The rows of a table as they stand in its file.</summary>
    public byte[] Rows(string table)
    {
        var file = new FileInfo(FileOf(table));
        // The app keeps an empty list for its whole run, so it must never get one in place of content still to come.
        if (!file.Exists) throw new Refusal(503, "The content is not ready yet");
        if (rows.TryGetValue(table, out var known) && known.Written == file.LastWriteTimeUtc) return known.Bytes;
        var bytes = File.ReadAllBytes(file.FullName);
        rows[table] = (file.LastWriteTimeUtc, bytes);
        return bytes;
    }

    public IEnumerable<JsonObject> RowObjects(string table) => JsonNode.Parse(Rows(table))!.AsArray().Select(row => row!.AsObject());

    public string? Find(params string[] segments)
    {
        if (segments.SelectMany(segment => segment.Split('/')).Any(segment => segment is "" or "." or ".." || segment.Contains('\\'))) return null;
        var path = Path.Combine([folder, .. segments]);
        return File.Exists(path) ? path : null;
    }

    private string FileOf(string table) => Path.Combine(folder, "rows", table + ".json");
}
