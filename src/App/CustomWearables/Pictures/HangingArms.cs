/*
 * Turns the sleeves of a mesh down by giving each bone a turn and each vertex the weighted mix of
 * its four bones' turns. It reads from the mesh data and writes the results to the mesh. Clothes
 * without upper arm bones are left as they are.
 */
using System.Numerics;
using Moxaris.Characters;

namespace Moxaris.BodyKit.BuildTools;

/// <summary>Clothes are made with straight arms. Where nobody wears them, their sleeves hang as in all other pictures.</summary>
internal static class HangingArms
{
    private const string UpperArm = "UpperArm";
    /// <summary>
    /// In degrees.
    /// </summary>
    private const float Lowered = 62;

    public static void Lower(Mesh mesh, MeshData data)
    {
        Matrix4x4[] turns = [.. data.Bones.Select(bone => TurnOf(bone, data.Bones))];
        if (Array.TrueForAll(turns, turn => turn.IsIdentity)) return;
        Matrix4x4[] ways = [.. data.Weights.Select(weight => Mix(weight, turns))];
        mesh.Positions = [.. data.Vertices.Zip(ways, Vector3.Transform)];
        mesh.Normals = [.. data.Normals.Zip(ways, (normal, way) => Vector3.Normalize(Vector3.TransformNormal(normal, way)))];
        mesh.Tangents = [.. data.Tangents.Zip(ways, (tangent, way) => new Vector4(Vector3.TransformNormal(tangent.AsVector3(), way), tangent.W))];
    }

    /// <summary>What is below an upper arm turns around its joint.</summary>
    private static Matrix4x4 TurnOf(MeshBone? bone, MeshBone[] bones)
    {
        while (bone != null && !bone.Name.EndsWith(UpperArm, StringComparison.Ordinal)) bone = Array.Find(bones, other => other.Name == bone.Parent);
        // The inverse of the bind pose gives the joint's place at rest. A joint at X = 0.2 turns
        // by -62 degrees, one at -0.2 by 62, so both arms go down.
        if (bone == null || !Matrix4x4.Invert(bone.BindPose, out var rest)) return Matrix4x4.Identity;
        return Matrix4x4.CreateRotationZ(float.DegreesToRadians(rest.Translation.X > 0 ? -Lowered : Lowered), rest.Translation);
    }

    /// <summary>
    /// Half an unturned bone and half a turned one put a vertex midway, which smooths the shoulder.
    /// Such a mix changes lengths, hence the normalizing of normals above.
    /// </summary>
    private static Matrix4x4 Mix(BoneWeight weight, Matrix4x4[] turns) =>
        turns[weight.Bone0] * weight.Weights.X + turns[weight.Bone1] * weight.Weights.Y
            + turns[weight.Bone2] * weight.Weights.Z + turns[weight.Bone3] * weight.Weights.W;
}
