/*
 * Gives tests a species and clothes that are built in memory. The loader answers "unified" with a
 * race of three bones, a base recipe, some DNA and the slot data of the body, while Wearable puts
 * an outfit asset around a mesh of the same shape. An entry of a recipe and its slot data go by
 * the same name. The two materials are shared by whatever is made here.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.Components.Avatars;

namespace Moxaris.App.Tests.Avatar;

/// <summary>The species "unified" with a body of one triangle, and things to wear that are no larger.</summary>
internal sealed class SmallBody : IAssetLoader<SpeciesAsset>
{
    private static readonly PackageMaterial skin = Surface("test_Body_Translucency"), cloth = Surface("test_Cloth");

    public static OutfitAsset Wearable(string id, string slot, params IMoxariComponentCreator[] components) => new("mid", new(null, null) { Id = id },
        new() { Name = id, WardrobeSlot = slot, Entries = [new(id, [])] }, [Slot(id, cloth)], [], components);

    public async Task<Ref<SpeciesAsset>> LoadAsync(string? assetId, string lod)
    {
        // Keeps the load from completing within the call, so that callers really have to wait.
        await Task.Yield();
        if (assetId != "unified") return default;
        var race = new Race
        {
            Name = "race",
            TPose = new() { Name = "pose", Bones = [Bone("Position", null), Bone("Arm", "Position"), Bone("Hand", "Arm")], Human = new([]) },
            BaseRecipe = new() { Name = "base", Entries = [new("body", [])] },
        };
        // The effect of "tall" names the blend shape that Slot puts into the mesh, so rename both
        // together. The other two have no effects.
        var dna = new DnaAsset { Name = "dna", Entries = [new("tall", [new ShapeEffect("body_blendShape.tall")]), new("male", []), new("female", [])] };
        return CreateRef.FromDisposable(new SpeciesAsset(assetId, lod, race, dna, [Slot("body", skin)], [], [], UnifiedMaterialSlot.MappedBodyIdentifiers));

        static PoseBone Bone(string name, string? parent) => new(name, parent, Vector3.Zero, Quaternion.Identity, Vector3.One);
    }

    private static PackageMaterial Surface(string name) =>
        new() { Name = name, Template = new(Shader.Get("Engine/Lit")), TextureProperties = ["_MainTex"] };

    /// <summary>
    /// The corners hang wholly on the bone Position. The shape moves just the first of them, from
    /// (0, 0, 0) to (0, 1, 0).
    /// </summary>
    private static SlotDataAsset Slot(string name, PackageMaterial material) => new()
    {
        Name = name,
        Material = material,
        MeshData = new()
        {
            Vertices = [Vector3.Zero, Vector3.UnitY * 2, Vector3.UnitX - Vector3.UnitY],
            Normals = new Vector3[3],
            Tangents = new Vector4[3],
            Uv0 = new Vector2[3],
            Submeshes = [[0, 1, 2]],
            Bones = [new("Position", null, Vector3.Zero, Quaternion.Identity, Vector3.One, Matrix4x4.Identity)],
            Weights = [.. Enumerable.Repeat(new BoneWeight(0, 0, 0, 0, new(1, 0, 0, 0)), 3)],
            BlendShapes = [new("body_blendShape.tall", [0], [Vector3.UnitY])],
        },
    };
}
