using Moxaris.Engine.Json;
using Newtonsoft.Json;

namespace Moxaris.CustomWearables.Randomizer;

/// <summary>What random designs are made of.</summary>
public sealed class WearableRandomizerData
{
    private static readonly JsonSerializerSettings form = new() { Formatting = Formatting.Indented, Converters = [new PreciseColorConverter()] };

    [JsonProperty("basicMaterialIds")] public List<string> BasicMaterialIds { get; set; } = [];

    /// <summary>For the one region that stands out.</summary>
    [JsonProperty("accentMaterialIds")] public List<string> AccentMaterialIds { get; set; } = [];

    [JsonProperty("patterns")] public List<Pattern> Patterns { get; set; } = [];

    /// <param name="DominantColors">With the cloth that shows through. By these it is chosen for a region.</param>
    public record struct Pattern(string Id, Color[] DominantColors);

    /// <summary>Null, and a word in the log, when it can't be written.</summary>
    public static string? Serialize(WearableRandomizerData data)
    {
        try
        {
            return JsonConvert.SerializeObject(data, form);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"Failed to serialize {nameof(WearableRandomizerData)}.\n{exception.Message}");
            return null;
        }
    }

    /// <summary>Null, and a word in the log, when it can't be read.</summary>
    public static WearableRandomizerData? Deserialize(string json)
    {
        try
        {
            return JsonConvert.DeserializeObject<WearableRandomizerData>(json, form);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"Failed to deserialize {nameof(WearableRandomizerData)}.\n{exception.Message}");
            return null;
        }
    }
}
