using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Moxaris.Engine.Assets;

/// <summary>One asset of a catalogue.</summary>
public sealed record CatalogEntry
{
    /// <summary>The asset's name among all catalogues.</summary>
    public required string Address { get; init; }

    /// <summary>What <see cref="AssetReference"/>s in settings hold.</summary>
    public string? Id { get; init; }

    /// <summary>Further keys, which many assets may share.</summary>
    public string[] Labels { get; init; } = [];

    /// <summary>A name that <see cref="AssetTypes"/> knows.</summary>
    public required string Type { get; init; }

    /// <summary>The asset's file; "{BaseUrl}" stands for the place that the catalogue's content came from.</summary>
    public required string Path { get; init; }

    /// <summary>The addresses of the assets that this one uses. They are loaded before it.</summary>
    public string[] Deps { get; init; } = [];

    /// <summary>False when the file had nothing where something must be.</summary>
    internal bool IsWhole => (object?)Address != null && (object?)Type != null && (object?)Path != null && !Labels.Contains(null!) && !Deps.Contains(null!);
}

/// <summary>A catalogue as the content builder writes it.</summary>
public sealed record CatalogFile
{
    private static readonly JsonSerializerSettings format = new()
    {
        ContractResolver = new CamelCasePropertyNamesContractResolver(),
        NullValueHandling = NullValueHandling.Ignore,
    };

    public required IReadOnlyList<CatalogEntry> Entries { get; init; }

    public string ToJson() => JsonConvert.SerializeObject(this, format);

    /// <exception cref="JsonException">The text is no catalogue.</exception>
    public static CatalogFile Parse(string json) =>
        JsonConvert.DeserializeObject<CatalogFile>(json, format) is { Entries: not null } catalog ? catalog
            : throw new JsonSerializationException("The catalogue is empty.");
}
