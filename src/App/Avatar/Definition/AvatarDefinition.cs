using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>
/// The one persistent description of an avatar. It is stored with users and looks, so names, order and forms of its
/// members are fixed; maps keep the order in which their entries came. It may come from strangers: what has nothing where something must be
/// can't be read.
/// </summary>
public sealed class AvatarDefinition : IEquatable<AvatarDefinition>
{
    [JsonProperty(Required = Required.Always)]
    public string JsonVersion { get; set; } = "1-0-0";

    [JsonProperty(Required = Required.Always)]
    public string Species { get; set; } = null!;

    /// <summary>
    /// The first list is what is worn. While some of that can't be had, a second one names those of it that were put on since: they stay on when
    /// the others come.
    /// </summary>
    public string[][]? Outfits
    {
        get;
        set =>
            field = value?.Any(outfit => outfit == null || outfit.Contains(null!)) == true ? throw new ArgumentException("An outfit lacks something.") : value;
    }

    /// <summary>Body variation, face shapes and skeleton modifiers, each with its weight.</summary>
    public Dictionary<string, float>? DNA
    {
        get;
        set => field = value?.Values.All(float.IsFinite) == false ? throw new ArgumentException("A weight is no number.") : value;
    }

    public string? HairMaterial { get; set; }

    public string? SkinMaterial { get; set; }

    public string? EyeMaterial { get; set; }

    public string? EyebrowMaterial { get; set; }

    public string? FacialhairMaterial { get; set; }

    /// <summary>A document of its own for each feature, as text. Stored as null, there are none.</summary>
    public Dictionary<string, string> AvatarFeatures { get; set => field = value ?? []; } = [];

    public bool Equals(AvatarDefinition? other)
    {
        if (ReferenceEquals(this, other)) return true;
        return other is { DNA: not null, Outfits: not null } && DNA != null && Outfits != null
            && JsonVersion == other.JsonVersion && Species == other.Species
            && Outfits.Length == other.Outfits.Length && Outfits.Zip(other.Outfits).All(pair => pair.First.SequenceEqual(pair.Second))
            && DNA.Count == other.DNA.Count && DNA.All(entry => other.DNA.TryGetValue(entry.Key, out var weight) && weight == entry.Value)
            && Materials(this).SequenceEqual(Materials(other));
    }

    public override bool Equals(object? obj) => Equals(obj as AvatarDefinition);

    public override int GetHashCode()
    {
        var hash = new HashCode();
        hash.Add(JsonVersion);
        hash.Add(Species);
        foreach (var id in Outfits?.SelectMany(outfit => outfit) ?? []) hash.Add(id);
        // The order of the weights doesn't count.
        hash.Add(DNA?.Aggregate(0, (sum, entry) => sum + HashCode.Combine(entry.Key, entry.Value)) ?? 0);
        foreach (var material in Materials(this)) hash.Add(material);
        return hash.ToHashCode();
    }

    private static string?[] Materials(AvatarDefinition of) =>
        [of.HairMaterial, of.SkinMaterial, of.EyeMaterial, of.EyebrowMaterial, of.FacialhairMaterial];
}

public static class AvatarFeatureType
{
    public const string DecoratedSkin = "DecoratedSkin";
}

/// <summary>The document of one feature.</summary>
public abstract record AvatarFeatureDefinition
{
    [JsonProperty(Required = Required.Always)]
    public string JsonVersion => GetDefinitionVersion();

    [JsonProperty(Required = Required.Always)]
    public string FeatureKey => GetFeatureKey();

    public abstract string GetFeatureKey();

    public abstract string GetDefinitionVersion();
}
