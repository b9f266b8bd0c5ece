using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>The lids: loops from the edge of the eye socket to the ball, which they touch all around.</summary>
public static class Eyelids
{
    public const float Radius = .0262f;

    /// <summary>Points of the loops. The first ones follow the lower lid from the inner corner, which is the last point.</summary>
    public const int Count = 16;

    /// <summary>Its place among the points.</summary>
    public const int OuterCorner = 6;

    /// <summary>Corners and heights of the opening in mm, as seen from the front, from the middle of the ball.</summary>
    private static readonly Vector2 Inner = new(-21.6f, -3.2f), Outer = new(22.8f, 2.4f);

    /// <summary>The opening of the measured eye, whose surroundings are drawn along.</summary>
    private static readonly EyeShape measured = new() { Inner = new(0.5f, -0.4f), Outer = new(-3.5f, -1.0f), Upper = -3.3f, Lower = -2.8f };

    private const float UpperHeight = 13.7f, LowerHeight = 10.2f;

    /// <summary>Closed lids meet on wide eyes too, whose shape is added to that of closing.</summary>
    private const float Overlap = 0.9f;

    /// <summary>How much of its height the lower lid comes up to meet the upper one.</summary>
    private const float Meeting = 0.6f;

    private static readonly Vector2[] opening = [.. Enumerable.Range(0, Count + 1).Select(i => Edge(i % Count, new()))];

    public static Vector3 Eye => Skeleton.Joint("RightEye");

    /// <summary>
    /// Adds the lids of the right eye: the outer loops as measured, the inner ones on the ball. Returns the loops: the
    /// skin around the eye, the folds, the outer edge, from which the lashes grow, and the one at the ball.
    /// </summary>
    public static (int[] Orbit, int[] Fold, int[] Outer, int[] Inner) Build(Cage cage, int[] socket, Vector3[] orbit, Vector3[] fold, EyeShape shape)
    {
        var last = socket;
        var mix = BoneMix.Of("Head");
        int[][] loops = new int[5][];
        for (var loop = 0; loop < loops.Length; loop++)
        {
            var next = new int[Count];
            for (var i = 0; i < Count; i++)
            {
                var edge = Edge(i, shape);
                var relaxed = Edge(i, measured);
                var corner = MathF.Pow(MathF.Abs(Along(i) * 2 - 1), 4);
                var thick = float.Lerp(2.1f, Along(i) > 0.5f ? 1.6f : 4.6f, corner);
                // Closed lids overlap on small eyes and above smiling cheeks: the upper one lies on top.
                thick += shape.Closed * (1 - corner) * (IsUpper(i) ? 1.2f : -thick);
                next[i] = cage.Add(loop switch
                {
                    0 => orbit[i] + Follow(0.15f),
                    1 => fold[i] + Follow(0.45f),
                    2 => OnBall(edge + Outward(i) * 1.5f, thick + 0.2f),
                    3 => OnBall(edge + Outward(i) * 0.35f, thick * 0.75f),
                    _ => OnBall(edge, -0.5f),
                }, mix);

                // the skin around the lids is drawn along, over the ball
                Vector3 Follow(float share)
                {
                    var shift = (edge - relaxed) * share;
                    return new(shift.X / 1000, shift.Y / 1000, OnBall(relaxed + shift, 0).Z - OnBall(relaxed, 0).Z);
                }
            }
            cage.Join(Chart.Head, last, next, Place(last), Place(next), closed: true);
            loops[loop] = last = next;
        }
        return (loops[0], loops[1], loops[3], loops[4]);

        Func<int, Vector2> Place(int[] loop) => i => Head.Place(cage.Points[loop[i % Count]]);
    }

    /// <summary>0 at the inner corner, 1 at the outer one.</summary>
    private static float Along(int i) =>
        i == Count - 1 ? 0 : i <= OuterCorner ? (i + 1) / (OuterCorner + 1f) : 1 - (i - OuterCorner) / (Count - 1f - OuterCorner);

    private static bool IsUpper(int i) => i is > OuterCorner and < Count - 1;

    /// <summary>A point of the opening as seen from the front, in mm from the middle of the ball.</summary>
    public static Vector2 Edge(int i, EyeShape shape)
    {
        var along = Along(i);
        // points gather at the corners, where the line bends most
        var share = along - MathF.Sin(along * MathF.Tau) * 0.05f;
        var corners = Vector2.Lerp(Inner + shape.Inner, Outer + shape.Outer, share);
        // the upper lid is highest towards the nose, the lower one lowest towards the temple
        float High() => (UpperHeight + shape.Upper) * (1 - MathF.Pow(MathF.Abs(MathF.Pow(share, 0.88f) * 2 - 1), 2.2f));
        float Low() => (LowerHeight + shape.Lower) * (1 - Meeting * shape.Closed) * (MathF.Pow(MathF.Abs(MathF.Pow(share, 1.22f) * 2 - 1), 2.1f) - 1);
        return corners + new Vector2(0, IsUpper(i) ? float.Lerp(High(), Low() - Overlap, shape.Closed) : Low());
    }

    /// <summary>How far a place is from the edge of the open eye, in mm as seen from the front and from the middle of the ball.</summary>
    public static float FromOpening(Vector2 seen) => Head.Distance(opening, seen);

    /// <summary>The direction away from the opening, across the lid.</summary>
    public static Vector2 Outward(int i)
    {
        var (before, after) = (Edge((i + Count - 1) % Count, new()), Edge((i + 1) % Count, new()));
        var line = Vector2.Normalize(after - before);
        return new(line.Y, -line.X);
    }

    /// <summary>The place on the ball behind a point seen from the front, raised by some mm.</summary>
    private static Vector3 OnBall(Vector2 seen, float above)
    {
        var flat = seen / 1000;
        var away = flat.Length();
        // beyond the ball's edge the skin goes on along its tangent
        const float limit = Radius * 0.93f;
        var depth = MathF.Sqrt(Radius * Radius - MathF.Min(away, limit) * MathF.Min(away, limit)) - MathF.Max(0, away - limit) * 1.2f;
        var point = new Vector3(flat, depth);
        return Eye + point + Vector3.Normalize(point) * above / 1000;
    }
}
