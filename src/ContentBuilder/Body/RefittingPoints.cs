using System.Numerics;
using Moxaris.Characters;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// Points of the skin by which clothes follow a body: the same ones in every vector, once on the source body and once on each
/// variation.
/// </summary>
public sealed record RefittingPoints(string Vector, (string Mesh, Vector3[] Points)[] Meshes)
{
    /// <summary>Raise this when the points change: solved fits are kept under it.</summary>
    public const string Version = "5";

    private const int Count = 500;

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
        var chosen = Regions.AsParallel().AsOrdered().Select(region =>
        {
            int[] candidates = [.. Enumerable.Range(0, bodies[0].Skin.Points.Length).Where(i => region.Covers(bodies[0].Skin.Points[i]))];
            var places = bodies.Select(body => candidates.Select(i => body.Skin.Points[i]).ToArray()).ToArray();
            return (region.Mesh, Indices: Pick(places[0], places[1..]).ToArray(), Places: places);
        }).ToArray();
        return [.. bodies.Select((body, i) => new RefittingPoints(body.Name,
            [.. chosen.Select(region => (region.Mesh, region.Indices.Select(point => region.Places[i][point]).ToArray()))]))];
    }

    /// <summary>Each next point is far from all before, and where clothes that are fitted by those would miss the skin most.</summary>
    private static List<int> Pick(Vector3[] source, Vector3[][] variations)
    {
        const int Round = 50;
        var distances = Enumerable.Repeat(float.MaxValue, source.Length).ToArray();
        var misses = Enumerable.Repeat(1f, source.Length).ToArray();
        var chosen = new List<int> { 0 };
        while (chosen.Count < Count)
        {
            if (chosen.Count >= 2 * Round && chosen.Count % Round == 0) misses = Misses(source, variations, chosen);
            var (last, next) = (source[chosen[^1]], 0);
            for (var i = 0; i < source.Length; i++)
            {
                distances[i] = MathF.Min(distances[i], Vector3.Distance(source[i], last));
                if (distances[i] * misses[i] > distances[next] * misses[next]) next = i;
            }
            chosen.Add(next);
        }
        return chosen;
    }

    /// <summary>How far from its place each point would end, squared, on the body where that is worst.</summary>
    private static float[] Misses(Vector3[] source, Vector3[][] variations, List<int> chosen)
    {
        Vector3[] points = [.. chosen.Select(i => source[i])];
        var misses = new float[source.Length];
        foreach (var places in variations)
        {
            var moves = new RbfInterpolation(points, RbfInterpolation.Solve(points, [.. chosen.Select(i => places[i])])).Move(source);
            for (var i = 0; i < misses.Length; i++) misses[i] = MathF.Max(misses[i], Vector3.DistanceSquared(source[i] + moves[i], places[i]));
        }
        return misses;
    }
}
