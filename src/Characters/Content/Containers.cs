using System.Numerics;
using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.Engine;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Models;

/// <summary>Settings that pickers list in their order.</summary>
public abstract class OrderedDataAsset : DataAsset
{
    public int Order { get; set; }
}

public enum CollisionType { open = 0, closed = 1 }

public enum CollisionMode { none = 0, blend = 1, simulated = 2 }

public enum HatHairBehavior { none = 0, blendshape = 1, fallback = 2 }

/// <summary>How a wearable meets others: higher layers lie over lower ones, and closed ones hide them.</summary>
public sealed class CollisionData
{
    public CollisionType Type { get; set; }

    public int Layer { get; set; }

    public CollisionMode Mode { get; set; }

    public HatHairBehavior HatMode { get; set; }
}

/// <summary>One wearable of the catalogue.</summary>
public sealed class AssetContainer : DataAsset, IShaderlessAsset
{
    public string AssetId { get; set; } = "";

    public WardrobeRecipe? Recipe { get; set; }

    public List<OverlayDataAsset> Overlays { get; set; } = [];

    public List<SlotDataAsset> Slots { get; set; } = [];

    public string? Subcategory { get; set; }

    public CollisionData? CollisionData { get; set; }

    /// <summary>Whatever else travels with it, such as makers of avatar components, or a <see cref="BonusComponentManager"/>.</summary>
    public List<EngineObject> Extras { get; set; } = [];

    public ShaderlessMaterials ShaderlessMaterials { get; set; } = new();

    public string? Slot => Recipe?.WardrobeSlot;

    public WardrobeSlot GetSlot() => WardrobeSlotExtensions.FromString(Slot);

    public static AssetContainer From(CharacterPackage package) => new()
    {
        Name = package.Name,
        AssetId = package.Name,
        Recipe = package.Recipe,
        Overlays = [.. package.Overlays],
        Slots = [.. package.Slots],
        Subcategory = package.Facts.GetValueOrDefault("subcategory"),
        CollisionData = new()
        {
            Layer = int.TryParse(package.Facts.GetValueOrDefault("layer"), out var layer) ? layer : 0,
            Type = Fact<CollisionType>(package, "type"),
            Mode = Fact<CollisionMode>(package, "mode"),
            HatMode = Fact<HatHairBehavior>(package, "hatHairMode"),
        },
        Extras = [.. package.Extras],
        ShaderlessMaterials = ShaderlessMaterials.Of(package.Materials.Select(material => material.Template)),
    };

    private static T Fact<T>(CharacterPackage package, string name) where T : struct, Enum =>
        Enum.TryParse<T>(package.Facts.GetValueOrDefault(name), ignoreCase: true, out var value) ? value : default;
}

/// <summary>One kind of body.</summary>
public sealed class BodyTypeContainer : DataAsset
{
    public Race? Race { get; set; }

    /// <summary>How the body stands while nothing else is asked of it.</summary>
    public AnimatorController? IdleAnimator { get; set; }

    public DnaAsset? DnaAsset { get; set; }

    public List<OverlayDataAsset> Overlays { get; set; } = [];

    public List<SlotDataAsset> SlotDataAssets { get; set; } = [];

    /// <inheritdoc cref="AssetContainer.Extras"/>
    public List<EngineObject> Extras { get; set; } = [];

    public static BodyTypeContainer From(CharacterPackage package) => new()
    {
        Name = package.Name,
        Race = package.Race,
        IdleAnimator = package.IdleAnimator,
        DnaAsset = package.Dna,
        Overlays = [.. package.Overlays],
        SlotDataAssets = [.. package.Slots],
        Extras = [.. package.Extras],
    };
}

/// <summary>A whole avatar that somebody made in the editor.</summary>
public sealed class CustomMoxariContainer : DataAsset
{
    public WardrobeRecipe? Recipe { get; set; }

    public string? Subcategory { get; set; }

    public DnaAsset? DnaController { get; set; }

    public List<OverlayDataAsset> Overlays { get; set; } = [];

    public List<SlotDataAsset> Slots { get; set; } = [];
}

public enum UtilMeshName { bodysuit = 0, dress = 1, outerwear = 2, pants = 3, scalp = 4, shirt = 5, shoes = 6, skirt = 7, none = 8 }

public enum Region
{
    wholeTarget = 0, biceps = 1, calves = 2, chest = 3, forearms = 4, hands = 5, head = 6, hips = 7, neck = 8, shoulders = 9, thighs = 10, waist = 11,
}

/// <summary>Points on the skin of one body, by which clothes are fitted to it.</summary>
public sealed class UtilityVectorContainer : DataAsset
{
    public string? VectorName { get; set; }

    public string? Version { get; set; }

    public List<UtilMesh> UtilMeshes { get; set; } = [];

    /// <summary>The part of the body that carries each kind of asset; none where it fits every body as it is.</summary>
    public static IReadOnlyDictionary<string, UtilMeshName> UtilMeshFromAssetCategory { get; } = WearableKind.All
        .Select(kind => KeyValuePair.Create(kind.Name.ToString(), kind.Body))
        // Stored assets may also have these, whether or not they are a kind of their own.
        .UnionBy(
        [
            new("underwear", UtilMeshName.bodysuit), new("hairAccessory", UtilMeshName.scalp), new("necklace", UtilMeshName.shirt),
            .. ((string[])["eyes", "genericMoxari", "eyeColor", "lips", "customMoxari", "faceMask", "ring", "jaw", "gloves", "nose", "teeth", "ears"])
                .Select(category => KeyValuePair.Create(category, UtilMeshName.none)),
        ], entry => entry.Key)
        .ToDictionary();

    public static UtilMeshName GetUtilityMeshFromAssetCategory(string assetCategory)
    {
        if (UtilMeshFromAssetCategory.TryGetValue(assetCategory, out var mesh)) return mesh;
        Log.Warning("No utility mesh mapping found for category " + assetCategory);
        return UtilMeshName.none;
    }

    /// <summary>Its name begins with the category, such as "shirt-0001-tee".</summary>
    public static UtilMeshName GetUtilityMeshFromBodyRecipe(WardrobeRecipe recipe)
    {
        Log.Info("Recipe name: " + recipe.Name);
        var category = recipe.Name.Split('-')[0];
        Log.Info("Wardrobe slot: " + category);
        return GetUtilityMeshFromAssetCategory(category);
    }

    /// <summary>Recipes of bodies name the build before the category: "m_shirt-0001-tee".</summary>
    public static UtilMeshName GetUtilityMeshFromBodyRecipe(BaseRaceRecipe recipe) => GetUtilityMeshFromAssetCategory(recipe.Name.Split('_')[1].Split('-')[0]);

    /// <summary>The points by which the wearable is fitted; null when it fits every body, or the container has none for it.</summary>
    public static Vector3[]? GetUtilityVectorPoints(WardrobeRecipe recipe, UtilityVectorContainer vectorContainer, Region reg)
    {
        var name = GetUtilityMeshFromBodyRecipe(recipe);
        if (name != UtilMeshName.none)
            return vectorContainer.UtilMeshes.Find(mesh => mesh.UtilityMesh == name)?.UMeshRegions.Find(region => region.Region == reg)?.UniquePoints;
        Log.Warning("Asset is not refittable. Aborting.");
        return null;
    }

    /// <summary>The places of the vertices, each once, with the first vertex that lies there.</summary>
    public static void GetUniquePoints(Mesh src, out List<Vector3> uniquePts, out List<int> uniqueIndices)
    {
        var unique = src.Positions.Select((place, index) => (place, index)).DistinctBy(vertex => vertex.place).ToList();
        (uniquePts, uniqueIndices) = (unique.ConvertAll(vertex => vertex.place), unique.ConvertAll(vertex => vertex.index));
    }
}

public sealed class UtilMesh
{
    public UtilMeshName UtilityMesh { get; set; }

    public List<UtilMeshRegion> UMeshRegions { get; set; } = [];
}

public sealed class UtilMeshRegion
{
    public Region Region { get; set; }

    public Vector3[] UniquePoints { get; set; } = [];
}
