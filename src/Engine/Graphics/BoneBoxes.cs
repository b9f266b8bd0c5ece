using System.Numerics;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// A box for each bone around the vertices that it moves. Together they hold a skinned mesh in any pose, without
/// looking at its vertices again.
/// </summary>
internal sealed class BoneBoxes
{
    // Blend shapes move vertices beyond the mesh's own.
    private const float Margin = 0.04f;

    private readonly Mesh mesh;
    private readonly int version;
    private readonly Bounds?[] boxes;

    private BoneBoxes(Mesh mesh)
    {
        (this.mesh, version) = (mesh, mesh.Version);
        boxes = new Bounds?[mesh.BindPoses.Length];
        for (var i = 0; i < mesh.Weights.Length; i++)
        {
            var weight = mesh.Weights[i];
            Grow(weight.Bone0, weight.Weights.X, i);
            Grow(weight.Bone1, weight.Weights.Y, i);
            Grow(weight.Bone2, weight.Weights.Z, i);
            Grow(weight.Bone3, weight.Weights.W, i);
        }
    }

    public static BoneBoxes Of(Mesh mesh, BoneBoxes? known) =>
        known != null && known.mesh == mesh && known.version == mesh.Version ? known : new(mesh);

    /// <summary>The box around the pose that the bones' matrices make, from the mesh to the world.</summary>
    public Bounds Around(Matrix4x4[] matrices)
    {
        Bounds? result = null;
        for (var i = 0; i < boxes.Length; i++)
        {
            if (boxes[i] is not { } box) continue;
            var turned = new Bounds(box.Min - new Vector3(Margin), box.Max + new Vector3(Margin)).Transform(matrices[i]);
            result = result?.Union(turned) ?? turned;
        }
        return result ?? mesh.Bounds.Transform(matrices[0]);
    }

    private void Grow(int bone, float weight, int vertex)
    {
        if (weight <= 0) return;
        var point = mesh.Positions[vertex];
        var around = new Bounds(point, point);
        boxes[bone] = boxes[bone]?.Union(around) ?? around;
    }
}
