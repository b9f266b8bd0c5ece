using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// Points of the skin by which clothes follow a body: the same ones in every vector, once on the source body and once on each
/// variation.
/// </summary>
public sealed record RefittingPoints(string Vector, (string Mesh, Vector3[] Points)[] Meshes)
{
    /// <summary>Raise this when the points change: solved fits are kept under it.</summary>
    public const string Version = "4";

    private const int Count = 280;

    /// <summary>Which part of the body carries each kind of clothing.</summary>
    private static readonly (string Mesh, Func<Vector3, bool> Covers)[] Regions =
    [
        ("bodysuit", point => point.Y is > .42f and < 1.47f && MathF.Abs(point.X) < .67f),
        ("outerwear", point => point.Y is > .76f and < 1.48f && MathF.Abs(point.X) < .69f),
        ("pants", point => point.Y is > .05f and < 1.12f),
        ("scalp", point => point.Y > 1.50f && point.Z < (point.Y > 1.66f ? .17f : .085f)),
        ("shirt", point => point.Y is > .84f and < 1.47f && MathF.Abs(point.X) < .69f),
        ("shoes", point => point.Y < .24f),
        ("skirt", point => point.Y is > .42f and < 1.12f),
    ];

    public static RefittingPoints[] Choose((string Name, Skin Skin)[] bodies)
    {
        var source = bodies[0].Skin.Points;
        var chosen = Regions.AsParallel().AsOrdered().Select(region => (region.Mesh, Indices: Spread(source, [.. Enumerable.Range(0, source.Length).Where(i => region.Covers(source[i]))]))).ToArray();
        return [.. bodies.Select(body => new RefittingPoints(body.Name, [.. chosen.Select(region => (region.Mesh, region.Indices.Select(i => body.Skin.Points[i]).ToArray()))]))];
    }

    /// <summary>Picks points evenly: each next one is the farthest from all before.</summary>
    private static int[] Spread(Vector3[] points, int[] candidates)
    {
        var distances = Enumerable.Repeat(float.MaxValue, candidates.Length).ToArray();
        var chosen = new List<int> { candidates[0] };
        while (chosen.Count < Count)
        {
            var (last, farthest) = (points[chosen[^1]], 0);
            for (var i = 0; i < candidates.Length; i++)
            {
                distances[i] = MathF.Min(distances[i], Vector3.DistanceSquared(points[candidates[i]], last));
                if (distances[i] > distances[farthest]) farthest = i;
            }
            chosen.Add(candidates[farthest]);
        }
        return [.. chosen];
    }
}
