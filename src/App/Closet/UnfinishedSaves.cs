using Moxaris.Engine.Files;
using Newtonsoft.Json;

namespace Moxaris.Closet;

/// <summary>
/// Designs that are being stored, kept on this device until there is an answer. What is left was cut off by the end of the program, or by
/// another user, when nobody could be told.
/// </summary>
internal sealed class UnfinishedSaves
{
    private readonly string folder = Path.Combine(Folders.Data, "UnfinishedDesigns");

    /// <param name="WearableId">Something new without one gets it here.</param>
    public sealed record Entry(string? UserId, string TemplateId, string? WearableId, string Definition, byte[] Icon, bool IsThriftable)
    {
        public string WearableId { get; } = string.IsNullOrEmpty(WearableId) ? Guid.NewGuid().ToString() : WearableId;
    }

    public UnfinishedSaves() => Left = Read();

    /// <summary>By their files.</summary>
    public Dictionary<string, Entry> Left { get; }

    /// <returns>Its file.</returns>
    public string Keep(Entry entry)
    {
        // What is left of the same design would come back over it.
        foreach (var older in Left.Where(left => left.Value.WearableId == entry.WearableId).ToArray())
            CrashReporter.Guard(() => Finish(older.Key));
        var file = Path.Combine(folder, Guid.NewGuid() + ".json");
        // A full disk is no reason not to store it where it belongs.
        CrashReporter.Guard(() => SafeFile.Write(file, JsonConvert.SerializeObject(entry), isPrivate: true));
        return file;
    }

    public void Finish(string file)
    {
        Left.Remove(file);
        File.Delete(file);
    }

    private Dictionary<string, Entry> Read()
    {
        var found = new Dictionary<string, Entry>();
        if (!Directory.Exists(folder)) return found;
        foreach (var file in Directory.GetFiles(folder, "*.json"))
        {
            try
            {
                if (JsonConvert.DeserializeObject<Entry>(File.ReadAllText(file)) is { Definition: not null, Icon: not null } entry) found[file] = entry;
            }
            catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
            {
                CrashReporter.LogHandledException(exception);
            }
        }
        return found;
    }
}
