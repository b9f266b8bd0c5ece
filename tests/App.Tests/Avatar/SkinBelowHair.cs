using System.Numerics;
using Moxaris.Engine.Graphics;

namespace Moxaris.App.Tests.Avatar;

/// <summary>Some points of the hair that swings, and the skin that it could get into. Only these are posed, which is quick.</summary>
internal sealed class SkinBelowHair
{
    private readonly SkinnedRenderer renderer;
    private readonly Matrix4x4[] bones;
    private readonly Point[] skin, hair;

    /// <param name="renderer">Of the person.</param>
    /// <param name="step">Looks at one of so many points of the hair.</param>
    public SkinBelowHair(SkinnedRenderer renderer, int step = 8)
    {
        this.renderer = renderer;
        bones = new Matrix4x4[renderer.Bones.Length];
        FindBones();
        var (posed, weights) = (renderer.Bake(), renderer.SharedMesh!.Weights);
        var body = Of("_Body_");
        // Clothes hide skin, which is there all the same.
        skin = [.. Enumerable.Range(body.Min(), body.Max() - body.Min() + 1)
            .Where(i => BoneOf(i) is "Head" or "Cheeks" or "NeckFlesh" or "ChestFlesh" or "LeftShoulder" or "RightShoulder")
            .Where(i => BoneOf(i) != "Head" || !IsCrease(AtRest(i)))
            .Select(AtRest)];
        hair = [.. Of("_Hair_").Distinct().Where(Swings).Where((_, count) => count % step == 0).Select(AtRest)];
        posed.Destroy();

        int[] Of(string material) =>
            [.. posed.Submeshes.Where((_, i) => renderer.SharedMaterials[i]!.Name.Contains(material, StringComparison.Ordinal)).SelectMany(corners => corners)];

        // Where ears grow out of the head, the skin doesn't look outwards, and says nothing of what is before it.
        bool IsCrease(Point point) =>
            point.Place - new Vector3(0, 1.65f, 0.03f) is var outwards && Vector3.Dot(point.Normal, outwards) < 0.2f * outwards.Length();

        string BoneOf(int vertex) => renderer.Bones[weights[vertex].Bone0].Name;

        bool Swings(int vertex) => weights[vertex] is var weight &&
            Share(weight.Bone0, weight.Weights.X) + Share(weight.Bone1, weight.Weights.Y)
                + Share(weight.Bone2, weight.Weights.Z) + Share(weight.Bone3, weight.Weights.W) > 0.1f;

        float Share(int bone, float weight) => renderer.Bones[bone].Name.Contains("strand", StringComparison.Ordinal) ? weight : 0;

        // With the shape of this body.
        Point AtRest(int vertex)
        {
            Assert.True(Matrix4x4.Invert(Blend(weights[vertex]) * renderer.Node.InverseWorldMatrix, out var back));
            return new(Vector3.Transform(posed.Positions[vertex], back), Vector3.TransformNormal(posed.Normals[vertex], back), weights[vertex]);
        }
    }

    /// <summary>How deep in the skin the deepest point of the hair is.</summary>
    public float Depth()
    {
        FindBones();
        var (below, above) = (Pose(skin), Pose(hair));
        return above.AsParallel().Max(point =>
        {
            var (nearest, least) = (below[0], float.MaxValue);
            foreach (ref readonly var known in below.AsSpan())
                if (Vector3.DistanceSquared(known.Place, point.Place) is var distance && distance < least) (nearest, least) = (known, distance);
            var way = nearest.Place - point.Place;
            // Beside an edge the nearest point says nothing.
            return Vector3.Dot(way, nearest.Normal) is var deep && deep > 0.3f * way.Length() ? deep : 0;
        });
    }

    private void FindBones()
    {
        for (var i = 0; i < bones.Length; i++) bones[i] = renderer.SharedMesh!.BindPoses[i] * renderer.Bones[i].WorldMatrix;
    }

    private Matrix4x4 Blend(BoneWeight weight) =>
        bones[weight.Bone0] * weight.Weights.X + bones[weight.Bone1] * weight.Weights.Y
            + bones[weight.Bone2] * weight.Weights.Z + bones[weight.Bone3] * weight.Weights.W;

    private Point[] Pose(Point[] points) => Array.ConvertAll(points, point =>
        Blend(point.Weight) is var turn
            ? new Point(Vector3.Transform(point.Place, turn), Vector3.Normalize(Vector3.TransformNormal(point.Normal, turn)), point.Weight) : point);

    private readonly record struct Point(Vector3 Place, Vector3 Normal, BoneWeight Weight);
}
