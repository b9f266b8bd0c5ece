/*
 * Builds a mesh and a renderer from a slot's data that need no skeleton to be shown. BuildMesh
 * fills a new mesh and has HangingArms turn the sleeves, and ToMeshRenderer puts it on a node of
 * its own. The caller owns the returned reference.
 */
using Moxaris.Characters;

namespace Moxaris.BodyKit.BuildTools;

/// <summary>Makes things that stand by themselves of what characters wear. They don't move.</summary>
public static class BodyMeshBuilder
{
    public static Ref<Mesh> BuildMesh(SlotDataAsset slot)
    {
        var data = slot.MeshData!;
        var mesh = new Mesh
        {
            Name = "generated-from-" + slot.Name,
            Positions = data.Vertices,
            Normals = data.Normals,
            Tangents = data.Tangents,
            Uv = data.Uv0,
            Colors = data.Colors,
            BindPoses = [.. data.Bones.Select(bone => bone.BindPose)],
        };
        mesh.Submeshes.AddRange(data.Submeshes);
        // This comes after the mesh is filled, because it replaces positions, normals and tangents
        // with turned ones.
        HangingArms.Lower(mesh, data);
        return CreateRef.FromEngineObject(mesh);
    }

    /// <param name="material">For all of it; null for the one that it was made for.</param>
    public static Ref<MeshRenderer> ToMeshRenderer(SlotDataAsset slot, Material? material = null)
    {
        var node = new Node("GeneratedMeshRenderer");
        var mesh = BuildMesh(slot);
        // Node and mesh hang on the renderer's reference, so disposing of that one is enough.
        return CreateRef.FromDependentResource(MakeRenderer(node, slot, mesh, material ?? slot.Material.Template), CreateRef.FromEngineObject(node), mesh);
    }

    internal static MeshRenderer MakeRenderer(Node node, SlotDataAsset slot, Ref<Mesh> mesh, Material material) => node.Add<MeshRenderer>(renderer =>
    {
        renderer.SetMesh(mesh.Item);
        // Each submesh needs an entry: three submeshes get the same material three times.
        renderer.SharedMaterials = [.. slot.MeshData!.Submeshes.Select(_ => material)];
    });
}
