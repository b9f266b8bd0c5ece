using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Newtonsoft.Json;

namespace Moxaris.Characters;

/// <summary>How a kind of surface is drawn. Its name holds the identifier of the material slot that it shows.</summary>
public sealed class PackageMaterial : EngineObject
{
    public required Material Template { get; init; }

    /// <summary>The texture properties that overlays fill, in their order.</summary>
    public required string[] TextureProperties { get; init; }

    /// <summary>Characters show the template itself, which stays its owner's, and see its changes at once. Of others they show copies.</summary>
    public bool IsShownItself { get; init; }
}

/// <summary>A mesh that can be put on, or the mere name of one that has none.</summary>
public sealed class SlotDataAsset : EngineObject
{
    public MeshData? MeshData { get; init; }

    public required PackageMaterial Material { get; set; }
}

/// <summary>The textures of a slot: one for each texture property of the material, or null.</summary>
public sealed class OverlayDataAsset : EngineObject
{
    public required PackageMaterial Material { get; set; }

    public required Texture?[] Textures { get; init; }

    public Color? Tint { get; init; }
}

public sealed record PoseBone(string Name, string? Parent, Vector3 Position, Quaternion Rotation, Vector3 Scale);

/// <summary>The skeleton at rest, parents before their children.</summary>
public sealed class TPose : EngineObject
{
    public required PoseBone[] Bones { get; init; }

    public required HumanDescription Human { get; init; }
}

public sealed record RecipeEntry(string Slot, string[] Overlays);

/// <summary>The triangles of a body slot that a garment covers.</summary>
public sealed record HiddenTriangles(string Slot, IReadOnlySet<int> Triangles)
{
    [JsonConstructor]
    private HiddenTriangles(string slot, int[] triangles) : this(slot, triangles.ToHashSet())
    {
    }
}

/// <summary>The meshes of a bare body.</summary>
public sealed class BaseRaceRecipe : EngineObject
{
    public required RecipeEntry[] Entries { get; init; }
}

/// <summary>The meshes of something worn, and where it goes.</summary>
public sealed class WardrobeRecipe : EngineObject
{
    public required string WardrobeSlot { get; init; }

    public required RecipeEntry[] Entries { get; init; }

    /// <summary>What is worn there stays in its place and is not shown.</summary>
    public string[] SuppressedSlots { get; init; } = [];

    public HiddenTriangles[] Hides { get; set; } = [];
}

public sealed class Race : EngineObject
{
    public required TPose TPose { get; init; }

    public required BaseRaceRecipe BaseRecipe { get; init; }
}

/// <summary>What a DNA value does at its full amount, which runs from -1 to 1 around the neutral value.</summary>
public abstract record DnaEffect;

public sealed record ShapeEffect(string BlendShape, float Amount = 1) : DnaEffect;

public sealed record BoneEffect(string Bone, Vector3 Scale, Vector3 Offset) : DnaEffect;

public sealed record DnaEntry(string Name, DnaEffect[] Effects, float Neutral = 0.5f);

public sealed class DnaAsset : EngineObject
{
    public required DnaEntry[] Entries { get; init; }
}
