using Newtonsoft.Json;

namespace Moxaris.Engine.Assets;

/// <summary>Says where an asset is found. Looking it up loads nothing.</summary>
public interface IResourceLocation
{
    /// <summary>The asset's own name, unlike the labels that it may share with others.</summary>
    string PrimaryKey { get; }

    /// <summary>Null when only loading would tell.</summary>
    Type? ResourceType { get; }
}

/// <summary>What counts when assets are looked up by several keys.</summary>
public enum MergingMode
{
    /// <summary>What the first key finds, even if that is nothing.</summary>
    UseFirst = 0,
    None = UseFirst,

    /// <summary>What any key finds, each once.</summary>
    Union = 1,

    /// <summary>What every key finds.</summary>
    Intersection = 2,
}

public static class MergingModeExtensions
{
    /// <param name="found">What each key finds, in the order of the keys.</param>
    public static IReadOnlyList<IResourceLocation> Merge(this MergingMode mode, IEnumerable<IReadOnlyList<IResourceLocation>> found) => mode switch
    {
        MergingMode.UseFirst => found.FirstOrDefault([]),
        MergingMode.Union => [.. found.SelectMany(locations => locations).Distinct()],
        MergingMode.Intersection =>
            found.Aggregate((IReadOnlyList<IResourceLocation>?)null, (common, locations) => [.. common?.Intersect(locations) ?? locations]) ?? [],
        _ => throw new ArgumentOutOfRangeException(nameof(mode), mode, null),
    };
}

/// <summary>Names a catalogue asset inside settings, without loading it. The id outlives a change of the address.</summary>
[JsonConverter(typeof(Converter))]
public sealed record AssetReference(string Id)
{
    public override string ToString() => Id;

    private sealed class Converter : JsonConverter<AssetReference>
    {
        public override AssetReference? ReadJson(JsonReader reader, Type type, AssetReference? existing, bool hasExisting, JsonSerializer serializer) =>
            reader.Value is string id ? new(id) : null;

        public override void WriteJson(JsonWriter writer, AssetReference? value, JsonSerializer serializer) => writer.WriteValue(value?.Id);
    }
}
