using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>The lids: loops from the edge of the eye socket to the ball, which they touch all around.</summary>
public static class Eyelids
{
    public const float Radius = .0195f;

    /// <summary>Corners and heights of the opening in mm, as seen from the front, from the middle of the ball.</summary>
    private static readonly Vector2 InnerCorner = new(-17.0f, -3.6f), OuterCorner = new(17.4f, -0.2f);

    private const float UpperHeight = 10.2f, LowerHeight = 7.0f;

    /// <summary>Points of the loops; the corners of the eye are the last one and this one.</summary>
    private const int Count = 16, Outer = 6;

    public static Vector3 Eye => Skeleton.Joint("RightEye");

    /// <summary>Adds the lids of the right eye. Returns the loops along their edge: the outer one, from which the lashes grow, and the one at the ball.</summary>
    public static (int[] Outer, int[] Inner) Build(Cage cage, int[] socket, EyeShape shape)
    {
        int[][] loops = new int[4][];
        var last = socket;
        var mix = BoneMix.Of("Head");
        for (var loop = 0; loop < 4; loop++)
        {
            var next = new int[Count];
            for (var i = 0; i < Count; i++)
            {
                var (edge, upper) = Edge(i, shape);
                var (relaxed, _) = Edge(i, shape with { Closed = 0 });
                // how far from the corners: there the folds run out
                var open = 1 - MathF.Pow(MathF.Abs(Along(i) * 2 - 1), 3);
                var outward = Vector2.Normalize(relaxed - new Vector2(0, -1)) * (upper ? new Vector2(0.55f, 1) : new Vector2(0.6f, 1));
                var fold = OnBall(edge + outward * (upper ? 5.2f : 4.6f), upper ? float.Lerp(2.2f, 1.3f, open) : 2.4f);
                var point = loop switch
                {
                    0 => Vector3.Lerp(cage.Points[socket[i]], fold, 0.52f) + new Vector3(0, 0, upper ? .0012f * open : 0),
                    1 => fold,
                    2 => OnBall(edge + outward * 0.9f, 2.0f),
                    _ => OnBall(edge, -0.5f),
                };
                next[i] = cage.Add(point, mix);
            }
            cage.Join(Chart.Head, last, next, Place(last), Place(next), closed: true);
            loops[loop] = last = next;
        }
        return (loops[2], loops[3]);

        Func<int, Vector2> Place(int[] loop) => i => Head.Place(cage.Points[loop[i % Count]]);
    }

    /// <summary>0 at the inner corner, 1 at the outer one.</summary>
    private static float Along(int i) => i == Count - 1 ? 0 : i <= Outer ? (i + 1) / (Outer + 1f) : 1 - (i - Outer) / (Count - 1f - Outer);

    /// <summary>A point of the opening as seen from the front, and whether it belongs to the upper lid.</summary>
    private static (Vector2 Point, bool Upper) Edge(int i, EyeShape shape)
    {
        var along = Along(i);
        var upper = i > Outer && i < Count - 1;
        // points gather at the corners, where the line bends most
        var share = along - MathF.Sin(along * MathF.Tau) * 0.045f;
        var corners = Vector2.Lerp(InnerCorner + shape.Inner, OuterCorner + shape.Outer, share);
        float High() => (UpperHeight + shape.Upper) * (1 - MathF.Pow(MathF.Abs(MathF.Pow(share, 0.86f) * 2 - 1), 2.3f));
        float Low() => (LowerHeight + shape.Lower) * (MathF.Pow(MathF.Abs(MathF.Pow(share, 1.14f) * 2 - 1), 2.2f) - 1);
        return (corners + new Vector2(0, upper ? float.Lerp(High(), Low() + 0.4f, shape.Closed) : Low()), upper);
    }

    /// <summary>The place on the ball behind a point seen from the front, raised by some mm.</summary>
    private static Vector3 OnBall(Vector2 seen, float above)
    {
        var flat = seen / 1000;
        var out2 = flat.Length();
        // beyond the ball's edge the skin goes on along its tangent
        var limit = Radius * 0.93f;
        var depth = out2 < limit ? MathF.Sqrt(Radius * Radius - out2 * out2) : MathF.Sqrt(Radius * Radius - limit * limit) - (out2 - limit) * 1.2f;
        var point = new Vector3(flat, depth);
        return Eye + point + Vector3.Normalize(point) * above / 1000;
    }
}
