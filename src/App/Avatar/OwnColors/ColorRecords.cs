using Moxaris.Components.Api.CloudSave;
using Moxaris.Engine.Json;
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>A skin colour of the user's own, or one that comes with the app.</summary>
public sealed class SkinColorData
{
    public string? Id;
    [JsonConverter(typeof(JsonColorConverter))] public Color BaseColor;
}

/// <summary>A hair colour of the user's own: of the hair as a whole, and of three kinds of strands.</summary>
public sealed class CustomHairColorData
{
    private static readonly Color black = new(0, 0, 0);

    public string? Id;
    [JsonConverter(typeof(JsonColorConverter))] public Color ColorBase = black;
    [JsonConverter(typeof(JsonColorConverter))] public Color ColorR = black;
    [JsonConverter(typeof(JsonColorConverter))] public Color ColorG = black;
    [JsonConverter(typeof(JsonColorConverter))] public Color ColorB = black;
}

/// <summary>Colours as they lie in the cloud.</summary>
public abstract class ColorJsonSerializer<T> : ICloudSaveJsonSerializer<T>
{
    public string ToJson(T data) => JsonConvert.SerializeObject(data);

    public T FromJson(string json) => JsonConvert.DeserializeObject<T>(json)!;

    public bool IsValidJson(string json)
    {
        try
        {
            return FromJson(json) != null;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return false;
        }
    }
}

public sealed class CustomSkinCloudSaveJsonSerializer : ColorJsonSerializer<SkinColorData>;

public sealed class CustomHairCloudSaveJsonSerializer : ColorJsonSerializer<CustomHairColorData>;
