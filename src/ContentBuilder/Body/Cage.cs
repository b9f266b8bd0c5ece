using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>A part of the skin that is unrolled in one piece.</summary>
public enum Chart { Front, Back, Head, Ear, Arm, HandBack, Palm, Thumb, Leg, ToesTop, ToesBottom }

/// <summary>A face of the cage: three or more corners, clockwise from outside, each with its place on the chart in metres.</summary>
public sealed record Face(int[] Corners, Vector2[] Places, Chart Chart, bool Mirrored = false);

/// <summary>
/// The coarse surface that all of the skin grows from. Parts add their points and faces to the right half (x above 0);
/// <see cref="Mirror"/> completes it, and <see cref="Subdivision"/> makes it smooth.
/// </summary>
public sealed class Cage
{
    public List<Vector3> Points { get; } = [];

    public List<BoneMix> Bones { get; } = [];

    public List<Face> Faces { get; } = [];

    /// <summary>Points whose place on the smooth surface may differ from the given one, such as the bottom of a crease.</summary>
    public HashSet<int> Loose { get; } = [];

    /// <summary>Points that lie on the line between the lips, or behind it, and belong to the lower one.</summary>
    public HashSet<int> LowerLip { get; } = [];

    public int Add(Vector3 point, BoneMix bones)
    {
        Points.Add(point);
        Bones.Add(bones);
        return Points.Count - 1;
    }

    public void Add(Chart chart, int[] corners, params Vector2[] places) => Faces.Add(new(corners, places, chart));

    /// <summary>Joins two lines of equal length by faces. Seen from outside, the second one lies above or further out.</summary>
    public void Join(Chart chart, ReadOnlySpan<int> lower, ReadOnlySpan<int> upper,
        Func<int, Vector2> lowerPlace, Func<int, Vector2> upperPlace, bool closed = false)
    {
        var count = closed ? lower.Length : lower.Length - 1;
        for (var i = 0; i < count; i++)
        {
            var next = (i + 1) % lower.Length;
            Add(chart, [lower[i], lower[next], upper[next], upper[i]], lowerPlace(i), lowerPlace(i + 1), upperPlace(i + 1), upperPlace(i));
        }
    }

    /// <summary>Where parts meet that were measured apart, their points settle between their neighbours.</summary>
    public void Settle(IReadOnlyCollection<int> points, int rounds)
    {
        var around = Neighbours(points);
        for (var round = 0; round < rounds; round++) Pull(around, 0.5f);
    }

    /// <summary>Takes small bumps away and keeps the form: every pull inwards is followed by a push outwards.</summary>
    public void Polish(IReadOnlyCollection<int> points, int rounds)
    {
        var around = Neighbours(points);
        for (var round = 0; round < rounds; round++)
        {
            Pull(around, 0.5f);
            Pull(around, -0.53f);
        }
    }

    /// <summary>Lets the pull of the bones run softly from point to point, so that joints bend without folds.</summary>
    public void Soften(IReadOnlyCollection<int> points, int rounds)
    {
        var around = Neighbours(points);
        for (var round = 0; round < rounds; round++)
        {
            var mixes = around.Select(pair =>
            {
                var beside = pair.Value.Aggregate(new BoneMix(), (mix, other) => mix.Add(Bones[other], 1f / pair.Value.Count));
                return (pair.Key, BoneMix.Lerp(Bones[pair.Key], beside, 0.5f));
            }).ToArray();
            foreach (var (point, mix) in mixes) Bones[point] = mix;
        }
    }

    private Dictionary<int, HashSet<int>> Neighbours(IReadOnlyCollection<int> points)
    {
        var around = points.ToDictionary(point => point, _ => new HashSet<int>());
        foreach (var face in Faces)
        {
            for (var i = 0; i < face.Corners.Length; i++)
            {
                var (a, b) = (face.Corners[i], face.Corners[(i + 1) % face.Corners.Length]);
                if (around.TryGetValue(a, out var beside)) beside.Add(b);
                if (around.TryGetValue(b, out beside)) beside.Add(a);
            }
        }
        return around;
    }

    private void Pull(Dictionary<int, HashSet<int>> around, float share)
    {
        var places = around.Select(pair =>
        {
            var (point, beside) = pair;
            // on the middle line, the other half pulls as well
            var isMiddle = Points[point].X == 0;
            var (sum, count) = (Vector3.Zero, 0);
            foreach (var other in beside)
            {
                var twice = isMiddle && Points[other].X != 0 ? 2 : 1;
                sum += Points[other] * twice;
                count += twice;
            }
            var place = Vector3.Lerp(Points[point], sum / count, share);
            return (point, isMiddle ? place with { X = 0 } : place);
        }).ToArray();
        foreach (var (point, place) in places) Points[point] = place;
    }

    /// <summary>Adds the left half, and returns the left point of every right one. Points on the middle line are shared.</summary>
    public int[] Mirror()
    {
        var count = Points.Count;
        var other = new int[count];
        for (var i = 0; i < count; i++)
        {
            if (MathF.Abs(Points[i].X) < 1e-5f)
            {
                Points[i] = Points[i] with { X = 0 };
                Bones[i] = Bones[i].Centred();
                other[i] = i;
                continue;
            }
            other[i] = Add(Points[i] with { X = -Points[i].X }, Bones[i].Mirrored());
            if (Loose.Contains(i)) Loose.Add(other[i]);
            if (LowerLip.Contains(i)) LowerLip.Add(other[i]);
        }
        foreach (var face in Faces.ToArray())
            Faces.Add(new([.. face.Corners.Reverse().Select(corner => other[corner])], [.. face.Places.Reverse()], face.Chart, true));
        return other;
    }
}
