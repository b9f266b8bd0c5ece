using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Physics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>Finds what nobody sees under a garment. Being left out, it can't come through either.</summary>
public static class Covering
{
    /// <summary>How far above a surface its cover may be, and how far below: it may press into what it covers.</summary>
    private const float Reach = 0.09f, Sunk = 0.025f;

    /// <summary>Who stands around a skirt sees nothing above its hem, wherever the legs are.</summary>
    private static readonly Vector3[] around = [.. Enumerable.Range(0, 8)
        .Select(i => MathF.SinCos(i * MathF.PI / 4) is var (sin, cos) ? new Vector3(sin, 0, cos) : default)];

    /// <summary>From where people are looked at.</summary>
    private static readonly Vector3[] cameras = [.. around, .. around.Select(way => Vector3.Normalize(way with { Y = 0.35f }))];

    /// <summary>Where both surfaces are when people move.</summary>
    public readonly record struct Moment(Vector3[] Cover, Vector3[] Places, Vector3[] Normals);

    /// <summary>The points of a surface that are covered at all moments, and so far from hems that nobody looks into an empty sleeve.</summary>
    public static bool[] Find(Cloth cover, Vector3[] points, Vector3[] normals, int[] triangles, float margin, IEnumerable<Moment> moments)
    {
        const float Far = 2, Deep = 0.07f, Edge = 0.008f, Slant = 0.4f;
        var covered = Enumerable.Repeat(true, points.Length).ToArray();
        Leave([.. cover.Points.Select(point => point.Position)],
            (tree, i) => IsHidden(tree, points[i], normals[i], Reach, Sunk) || around.All(way => IsHidden(tree, points[i], way, 0.5f, Sunk)), margin);
        // What has cloth just beneath it came through, as skin does in the hollow of a bent knee, and isn't there to be seen.
        foreach (var (places, now, outwards) in moments)
            Leave(places, (tree, i) => !covered[i] || IsHidden(tree, now[i], outwards[i], 0, Sunk)
                || cameras.All(way => Vector3.Dot(way, outwards[i]) < Slant || IsHidden(tree, now[i], way, Far, Deep)), Edge);
        return covered;

        void Leave(Vector3[] places, Func<TriangleTree, int, bool> isHidden, float margin)
        {
            var mesh = new Mesh { Positions = places };
            mesh.Submeshes.Add([.. cover.Corners]);
            var tree = new TriangleTree(mesh);
            var open = new float[points.Length];
            Parallel.For(0, open.Length, i => open[i] = isHidden(tree, i) ? float.MaxValue : 0);
            FindWays(open, points, triangles);
            for (var i = 0; i < open.Length; i++) covered[i] &= open[i] > margin;
        }

        static bool IsHidden(TriangleTree tree, Vector3 place, Vector3 way, float reach, float sunk)
        {
            var distance = reach + sunk;
            return tree.Cast(place + way * reach, -way, ref distance, out _) >= 0;
        }
    }

    /// <summary>Finds the way along the surface from each point to the nearest open place, which has 0. Points at one place are one.</summary>
    private static void FindWays(float[] open, Vector3[] points, int[] triangles)
    {
        var same = new Dictionary<Vector3, int>();
        var first = points.Select((point, i) => same.TryAdd(point, i) ? i : same[point]).ToArray();
        for (var i = 0; i < open.Length; i++) open[first[i]] = MathF.Min(open[first[i]], open[i]);
        for (var isChanging = true; isChanging;)
        {
            isChanging = false;
            for (var i = 0; i < triangles.Length; i++)
            {
                var (a, b) = (first[triangles[i]], first[triangles[i % 3 == 2 ? i - 2 : i + 1]]);
                var length = Vector3.Distance(points[a], points[b]);
                if (open[a] > open[b] + length) (open[a], isChanging) = (open[b] + length, true);
                if (open[b] > open[a] + length) (open[b], isChanging) = (open[a] + length, true);
            }
        }
        for (var i = 0; i < open.Length; i++) open[i] = open[first[i]];
    }
}
