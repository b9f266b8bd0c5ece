/*
 * Holds the data of these objects in three levels that are searched from the top down: GetSplits
 * finds a split in a template, GetSkin a skin in a split, and GetMap a texture in a skin. A search
 * that matches nothing yields null, so callers check after each step. Setting the id of a split or
 * skin also sets the name cut out of it.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Physics;

namespace Moxaris.Models;

// Objects that nobody wears: a template has splits to choose from, and each of those its skins.

public enum ThingsCategory { none = 0, gnrlthing = 1 }

public sealed class ThingsTemplate : OrderedDataAsset
{
    public string? AssetId { get; set; }

    public ThingsSplitContainer[] Splits { get; set; } = [];

    public ThingsCategory Category { get; set; }

    public ShaderlessMaterials ShaderlessMaterials { get; set; } = new();

    public ThingsSplitContainer? GetSplits(string id) => Array.Find(Splits, split => split.AssetId == id);
}

public sealed class ThingsSplitContainer : OrderedDataAsset
{
    /// <summary>"table_leg" names the leg of a table.</summary>
    public string? AssetId
    {
        get;
        // Overwrites AssetName, so a different name must be set after the id. "table" has no
        // second piece and gives null.
        set => (field, AssetName) = (value, value?.Split('_').ElementAtOrDefault(1));
    }

    public string? AssetName { get; set; }

    /// <summary>As it was modelled.</summary>
    public Template? Fbx { get; set; }

    public ThingsSkinContainer[] Skins { get; set; } = [];

    public ThingsCategory Category { get; set; }

    public ThingsSkinContainer? GetSkin(string id) => Array.Find(Skins, skin => skin.AssetId == id);
}

public sealed class ThingsSkinContainer : OrderedDataAsset
{
    /// <summary>
    /// Stands in for a mask that is absent or whose name ends in no digit; "mask3" gives 3 instead.
    /// </summary>
    private const int MostRegions = 4;

    /// <summary>"table_leg_oak" names its oak.</summary>
    public string? AssetId
    {
        get;
        // Only the third piece counts: "table_leg" gives null, and "table_leg_oak_dark" still
        // gives "oak".
        set => (field, AssetName) = (value, value?.Split('_').ElementAtOrDefault(2));
    }

    public string? AssetName { get; set; }

    public Template? ObjectTemplate { get; set; }

    /// <inheritdoc cref="ThingsSplitContainer.Fbx"/>
    public Template? Fbx { get; set; }

    public Texture? Icon { get; set; }

    public Material? Mat { get; set; }

    public List<TextureMap> Maps { get; set; } = [];

    public ThingsCategory Category { get; set; }

    public string[]? Tags { get; set; }

    public MeshCollider? Collider { get; set; }

    public ShaderlessMaterials ShaderlessMaterials { get; set; } = new();

    /// <summary>How many regions can be coloured apart.</summary>
    public int AvailableRegions => ParseAvailableRegionsOrDefault(GetMap(TextureMapType.RgbaMask));

    public static List<TextureMapType> GetAllMapTypes() => [.. Enum.GetValues<TextureMapType>()];

    /// <summary>The name of a mask ends in their number.</summary>
    public static int ParseAvailableRegionsOrDefault(EngineObject? rgbMask) =>
        rgbMask?.Name is [.., var last] && char.IsAsciiDigit(last) ? last - '0' : MostRegions;

    /// <summary>
    /// Null means either no entry of this type or an entry without a texture.
    /// </summary>
    public Texture? GetMap(TextureMapType textureMapType) => Maps.Find(map => map.Type == textureMapType)?.Texture;

    public void SetMap(TextureMapType textureMapType, Texture? map)
    {
        // GetMap takes the first match, so an old entry left here would hide the new one.
        Maps.RemoveAll(known => known.Type == textureMapType);
        Maps.Add(new() { Type = textureMapType, Texture = map });
    }
}
