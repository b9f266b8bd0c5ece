/*
 * Turns records into JSON and back with Newtonsoft.Json's default settings, and tests text by
 * parsing it.
 */
using Newtonsoft.Json;

namespace Moxaris.Components.Api.CloudSave;

/// <summary>Records that lie in the cloud as their JSON.</summary>
public abstract class CloudJsonSerializer<T> : ICloudSaveJsonSerializer<T>
{
    public string ToJson(T data) => JsonConvert.SerializeObject(data);

    public T FromJson(string json) => JsonConvert.DeserializeObject<T>(json)!;

    public bool IsValidJson(string json)
    {
        try
        {
            // The whole text is parsed, so a valid record is parsed twice when read. The word null
            // parses but counts as invalid.
            return FromJson(json) != null;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return false;
        }
    }
}
