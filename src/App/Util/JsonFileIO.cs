/*
 * Stores a value as indented JSON, replacing what the file held, and reads it back; text that
 * isn't valid JSON throws.
 */
using Newtonsoft.Json;

namespace Moxaris.Utils;

public static class JsonFileIO
{
    public static void WriteToFile<T>(string filePath, T data) =>
        File.WriteAllText(filePath, JsonConvert.SerializeObject(data, Formatting.Indented));

    /// <summary>Nothing when there is no such file.</summary>
    public static T? ReadFromFile<T>(string filePath) =>
        File.Exists(filePath) ? JsonConvert.DeserializeObject<T>(File.ReadAllText(filePath)) : default;
}
