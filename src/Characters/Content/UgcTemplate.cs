using System.Numerics;
using Moxaris.Characters;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Models;

/// <summary>
/// What custom wearables are designed on: a garment in splits, each of which offers some elements. The elements are assets of their own.
/// </summary>
public sealed class UgcTemplate : DataAsset, IShaderlessAsset
{
    /// <summary>Ends the id of an element that is always worn.</summary>
    public const string BasicElementIdSuffix = "_lock01";

    private const string AddressEnding = "_template";

    /// <summary>Without the ending of its address.</summary>
    public string? AssetId { get; set; }

    public string? Slot { get; set; }

    public string? Subcategory { get; set; }

    public Texture? Icon { get; set; }

    public string[]? Tags { get; set; }

    /// <summary>Its first split has one element, which is always worn.</summary>
    public bool IsLockAvailable { get; set; }

    public List<int> ElementsPerSplit { get; set; } = [];

    /// <summary>What of the body nobody sees below it, whichever elements are worn.</summary>
    public List<HiddenTriangles> MeshHideAssets { get; set; } = [];

    public CollisionData? CollisionData { get; set; }

    public ShaderlessMaterials ShaderlessMaterials { get; set; } = new();

    /// <inheritdoc cref="AssetContainer.Extras"/>
    public List<EngineObject> Extras { get; set; } = [];

    /// <summary>Where a template lies, given its id with or without the ending.</summary>
    public static string AddressOf(string id) => id.EndsWith(AddressEnding, StringComparison.Ordinal) ? id : id + AddressEnding;

    /// <summary>The other way round.</summary>
    public static string IdOf(string address) => address.EndsWith(AddressEnding, StringComparison.Ordinal) ? address[..^AddressEnding.Length] : address;

    /// <summary>The ids of the elements of a split, which is counted from 0.</summary>
    public static IEnumerable<string> ElementIdsOf(string assetId, int split, int count, bool isLocked) =>
        isLocked && split == 0 ? [assetId + BasicElementIdSuffix]
            : Enumerable.Range(1, Math.Max(count, 0)).Select(element => $"{assetId}_s{split + 1:00}e{element:00}");

    /// <inheritdoc cref="ElementIdsOf"/>
    public IEnumerable<string> GetElementIdsForSplit(int split) => ElementIdsOf(AssetId!, split, ElementsPerSplit[split], IsLockAvailable);

    public WardrobeSlot GetSlot() => WardrobeSlotExtensions.FromString(Slot);

    /// <summary>Nothing can be chosen but colours and prints.</summary>
    public bool IsBasic() => IsLockAvailable && ElementsPerSplit.Count == 1;
}

/// <summary>
/// Where one looks first on a region, on both sides of the body: the middle of a square on the texture, and the way from there to its upper
/// edge. What is in the middle of the body has the same place twice, and nothing where no picture fits.
/// </summary>
public readonly record struct RegionFront(Vector4 Right, Vector4 Left);

/// <summary>A part of a garment that can be worn in one split of a template, with regions to colour.</summary>
public sealed class ElementContainer : DataAsset, IShaderlessAsset, IHasLatePictures
{
    /// <summary>The facts of a package that say how many regions it has, what these are called, and what it is called itself.</summary>
    public const string Regions = "regions", Names = "regionNames", Piece = "pieceName";

    public string? ElementId { get; set; }

    public List<SlotDataAsset> SlotDataAssets { get; set; } = [];

    public Texture? AlbedoTransparency { get; set; }

    public Texture? MetallicSmoothness { get; set; }

    public Texture? Normal { get; set; }

    /// <summary>How much each place belongs to the regions 1 to 4, in red, green, blue and alpha.</summary>
    public Texture? RgbaMask { get; set; }

    public int AvailableRegions { get; set; }

    /// <summary>What people call its regions, as far as that is known.</summary>
    public string[] RegionNames { get; set; } = [];

    /// <summary>What people call this part of the garment.</summary>
    public string? PieceName { get; set; }

    public RegionFront[] Fronts { get; set; } = [];

    public IEnumerable<Texture?> LatePictures => [AlbedoTransparency, MetallicSmoothness, Normal, RgbaMask];

    /// <inheritdoc cref="AssetContainer.Extras"/>
    public List<EngineObject> Extras { get; set; } = [];

    public ShaderlessMaterials ShaderlessMaterials { get; set; } = new();

    /// <summary>The four textures in the order above, an absent one as null. The list stays as it was first read.</summary>
    public List<Texture?>? CurrentTextureList
    {
        get => field ??= [AlbedoTransparency, MetallicSmoothness, Normal, RgbaMask];
        set;
    }

    public static ElementContainer From(CharacterPackage package)
    {
        var material = package.Materials[0].Template;
        var regions = int.Parse(package.Facts[Regions], System.Globalization.CultureInfo.InvariantCulture);
        return new()
        {
            Name = package.Name,
            ElementId = package.Name,
            SlotDataAssets = [.. package.Slots],
            AlbedoTransparency = material.GetTexture("_AlbedoTransparency"),
            MetallicSmoothness = material.GetTexture("_MetallicSmoothness"),
            Normal = material.GetTexture("_Normal"),
            RgbaMask = material.GetTexture("_RGBAMask"),
            Extras = [.. package.Extras],
            AvailableRegions = regions,
            Fronts = [.. Enumerable.Range(1, regions).Select(region =>
                new RegionFront(material.GetVector($"_Area{region}PatternFrontRight"), material.GetVector($"_Area{region}PatternFrontLeft")))],
            RegionNames = package.Facts.GetValueOrDefault(Names)?.Split(',') ?? [],
            PieceName = package.Facts.GetValueOrDefault(Piece),
            ShaderlessMaterials = ShaderlessMaterials.Of(package.Materials.Select(found => found.Template)),
        };
    }
}
