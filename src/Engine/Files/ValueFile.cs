using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Engine.Files;

/// <summary>Small values by key in one file of the data folder, written at every change.</summary>
internal sealed class ValueFile(string fileName, bool isPrivate)
{
    private JObject values = [];
    private string? loadedFrom;
    private bool isSaved = true;

    public bool Has(string key) => Values.ContainsKey(key);

    /// <summary>Null when there is no value of that kind under the key.</summary>
    public JToken? Get(string key, JTokenType type) => Values[key] is { } value && value.Type == type ? value : null;

    public void Set(string key, JToken value)
    {
        if (isSaved && JToken.DeepEquals(Values[key], value)) return;
        Values[key] = value;
        Save();
    }

    public void Delete(string key)
    {
        if (Values[key] is not { } value) return;
        values.Remove(key);
        try
        {
            // A full disk has room for an end, too.
            if (values.Count == 0) File.Delete(FilePath);
            else Save();
        }
        catch
        {
            // The next start will find it, so it isn't gone.
            values[key] = value;
            throw;
        }
    }

    private string FilePath => Path.Combine(Folders.Data, fileName);

    private JObject Values
    {
        get
        {
            // A file that can't be opened is tried again: taken for empty, it would be written over.
            if (loadedFrom != FilePath) (values, loadedFrom) = (Load(FilePath), FilePath);
            return values;
        }
    }

    private static JObject Load(string path)
    {
        if (!File.Exists(path)) return [];
        try
        {
            using var reader = new JsonTextReader(File.OpenText(path)) { DateParseHandling = DateParseHandling.None };
            return JObject.Load(reader);
        }
        catch (JsonException)
        {
            // The exception would quote the content, which may be a secret.
            Log.Error($"{path} can't be read. It is kept as {SafeFile.SetAside(path)}.");
            return [];
        }
    }

    private void Save()
    {
        isSaved = false;
        SafeFile.Write(FilePath, values.ToString(Formatting.Indented), isPrivate);
        isSaved = true;
    }
}
