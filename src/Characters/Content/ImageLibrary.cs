/*
 * Keeps the textures of a library picture in one list, each tagged with the role it plays in a
 * material. The four texture properties go through GetMap, which searches Maps again at each call,
 * so a changed list shows at once. DecalTemplate and PatchTemplate add no members and differ by
 * their type alone.
 */
using Moxaris.Engine.Graphics;

namespace Moxaris.Models;

public enum ImageLibraryAssetType { decal = 0, patch = 1, pattern = 2, tattoo = 3, none = 4 }

public enum ImageLibraryCategory
{
    none = 0, gnrldecal = 1, distress = 2, gnrltat = 3, colorBurst = 4, creator = 5, floral = 6, funky = 7,
    graphic = 8, grid = 9, grunge = 10, kaleid = 11, lace = 12, minimal = 13, print = 14, wavy = 15,
}

public enum TextureMapType { AlbedoTransparency = 0, Normal = 1, MetallicSmoothness = 2, RgbaMask = 3 }

public sealed class TextureMap
{
    /// <summary>
    /// An entry that leaves this unset counts as AlbedoTransparency, as that is 0.
    /// </summary>
    public TextureMapType Type { get; set; }

    public Texture? Texture { get; set; }
}

/// <summary>A picture that people put on what they design.</summary>
public class LibraryAssetTemplate : OrderedDataAsset
{
    public string? AssetId { get; set; }

    /// <summary>The name of an <see cref="ImageLibraryAssetType"/>.</summary>
    public string? AssetType { get; set; }

    /// <summary>The name of an <see cref="ImageLibraryCategory"/>.</summary>
    public string? Category { get; set; }

    public List<TextureMap> Maps { get; set; } = [];

    public Texture? AlbedoTransparency => GetMap(TextureMapType.AlbedoTransparency);

    public Texture? Normal => GetMap(TextureMapType.Normal);

    public Texture? MetallicSmoothness => GetMap(TextureMapType.MetallicSmoothness);

    public Texture? RgbaMask => GetMap(TextureMapType.RgbaMask);

    /// <summary>
    /// The first entry of the type wins, so a second Normal map further down is ignored. Null comes
    /// back both when no entry has the type and when the entry has no texture.
    /// </summary>
    public Texture? GetMap(TextureMapType mapType) => Maps.Find(map => map.Type == mapType)?.Texture;
}

public sealed class DecalTemplate : LibraryAssetTemplate;

public sealed class PatchTemplate : LibraryAssetTemplate;
