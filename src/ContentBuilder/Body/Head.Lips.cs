using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

public static partial class Head
{
    /// <summary>The border of the lips as seen from the front, from the middle of the upper one to that of the lower one.</summary>
    private static readonly Lazy<Vector2[]> LipBorder = new(ReadLipBorder);

    /// <summary>Where the lips meet, from the middle to the corner.</summary>
    private static readonly Lazy<Vector2[]> MouthLine = new(ReadMouthLine);

    /// <summary>The right half of the lips' border, in metres as seen from the front.</summary>
    public static IReadOnlyList<Vector2> LipOutline => LipBorder.Value;

    /// <summary>How far inside the lips a point lies, in metres; outside it is negative. Takes the right side.</summary>
    public static float InsideLips(Vector2 point)
    {
        var (border, isInside) = (LipBorder.Value, false);
        for (var i = 0; i < border.Length - 1; i++)
        {
            var (from, to) = (border[i], border[i + 1]);
            if (from.Y > point.Y != to.Y > point.Y && point.X < (to.X - from.X) * (point.Y - from.Y) / (to.Y - from.Y) + from.X) isInside = !isInside;
        }
        var distance = Distance(border, point);
        return isInside ? distance : -distance;
    }

    /// <summary>How far a point of the right side is from the line where the lips meet.</summary>
    public static float FromMouthLine(Vector2 point) => Distance(MouthLine.Value, point);

    /// <summary>How high the lips meet, so far from the middle.</summary>
    public static float MouthHeight(float aside)
    {
        var line = MouthLine.Value;
        var next = Array.FindIndex(line, place => place.X > aside);
        return next <= 0 ? (next == 0 ? line[0] : line[^1]).Y
            : float.Lerp(line[next - 1].Y, line[next].Y, (aside - line[next - 1].X) / (line[next].X - line[next - 1].X));
    }

    /// <summary>Where the lips end.</summary>
    public static Vector2 MouthCorner => MouthLine.Value[^1];

    /// <summary>Where a point goes in a smile: the lips bend to one round bow and stay as full as they are, and their corners sink into the cheeks.</summary>
    internal static Vector3 Smiling(Vector3 point, float rise)
    {
        if (point.Z < 0.09f) return point;
        var (aside, above) = (MathF.Abs(point.X) / MouthCorner.X, point.Y - MouthCorner.Y);
        var near = Soft.Step(0.036f, 0.004f, MathF.Abs(above)) * Soft.Step(2.5f, 1, aside);
        var wide = MathF.Min(aside, 1.1f);
        return point + new Vector3(0.56f * wide * MathF.Sign(point.X), wide * wide, -0.1f - 0.6f * wide * wide * Soft.Step(0.022f, 0, above)) * (rise * near);
    }

    /// <summary>Where a point goes when the mouth opens: the upper lip straightens, the lower one sinks in a round bow, and takes the chin along.</summary>
    internal static Vector3 Opened(Vector3 point, bool isLower, float open)
    {
        if (point.Z < 0.09f) return point;
        var x = MathF.Abs(point.X);
        var below = MouthHeight(x) - point.Y;
        var wide = MathF.Pow(MathF.Max(0, 1 - MathF.Pow(x / MouthCorner.X, 2)), 0.72f);
        if (!isLower && below < 0.0002f) return point + new Vector3(0, 0.32f * open * wide * Soft.Step(0.024f, 0.003f, -below), 0);
        var lip = wide * Soft.Step(0.034f, 0.002f, below);
        var chin = 0.35f * Soft.Step(0.060f, 0.005f, x) * Soft.Step(0.004f, 0.022f, below) * Soft.Step(0.050f, 0.034f, below);
        return point - new Vector3(0, 0.68f, 0.15f) * (open * MathF.Max(lip, chin));
    }

    internal static float Distance(Vector2[] line, Vector2 point)
    {
        var nearest = float.MaxValue;
        for (var i = 0; i < line.Length - 1; i++)
        {
            var way = line[i + 1] - line[i];
            var share = Math.Clamp(Vector2.Dot(point - line[i], way) / way.LengthSquared(), 0, 1);
            nearest = MathF.Min(nearest, Vector2.Distance(line[i] + way * share, point));
        }
        return nearest;
    }

    private static Vector2[] ReadLipBorder() => Seen(LipRows[0]);

    private static Vector2[] ReadMouthLine() => Seen(LipRows[^1]);

    private static Vector2[] Seen(short[] row) => [.. Points(row).Select(point => new Vector2(point.X, point.Y))];

    /// <summary>
    /// The measured face is blank. These pulls make it friendly: places as seen from the front, how far they reach, and where they
    /// move, in mm.
    /// </summary>
    private static readonly (Vector2 Place, Vector2 Reach, Vector3 Shift)[] Charm =
    [
        (new(27, 1547), new(15, 15), new(4.4f, 2.0f, -0.8f)), // corners of the mouth go up and apart
        (new(0, 1545), new(17, 14), new(0, 0.4f, -0.6f)),     // lips don't pout
        (new(46, 1580), new(24, 22), new(1.0f, 1.0f, 3.6f)),  // cheeks smile with them
        (new(0, 1503), new(30, 14), new(0, 0.2f, -2.4f)),     // a chin that doesn't jut
        (new(0, 1580), new(20, 13), new(0, 4.0f, -2.4f)),     // a short nose
        (new(0, 1584), new(15, 12), new(0, 0, 3.8f)),         // that ends in a soft ball
        (new(0, 1606), new(11, 13), new(0, 0, -1.6f)),        // and a low bridge
        (new(14, 1628), new(8, 14), new(0, 0, 2.2f)),         // shallow hollows beside its root
        (new(40, 1640), new(24, 6), new(0, 0.4f, -2.0f)),     // no ridge over the eyes
    ];

    private static Vector3 Befriend(Vector3 point)
    {
        if (point.Z < 0.08f) return Stylise(point);
        var change = Vector3.Zero;
        foreach (var (place, reach, shift) in Charm)
            change += shift / 1000 * MathF.Exp(-((new Vector2(point.X, point.Y) * 1000 - place) / reach).LengthSquared());
        return Stylise(point + change with { X = change.X * MathF.Min(1, point.X / 0.01f) });
    }

    /// <summary>Larger eyes in a shorter face, whose cheeks run down to the chin in one round line.</summary>
    private static Vector3 Stylise(Vector3 point)
    {
        var away = point - Eyelids.Eye;
        var eye = away * (0.19f * Soft.Step(0.062f, 0.026f, away.Length()));
        point += eye with { X = eye.X * MathF.Min(1, point.X / 0.012f) };
        var face = Soft.Step(1.470f, 1.505f, point.Y) * Soft.Step(0.02f, 0.09f, point.Z);
        var low = Soft.Step(1.585f, 1.512f, point.Y) * face;
        var cheeks = MathF.Exp(-MathF.Pow((point.Y - 1.535f) / 0.040f, 2)) * Soft.Step(0.025f, 0.055f, point.X) * Soft.Step(0.06f, 0.11f, point.Z);
        return point with { X = point.X * (1 + (0.075f * cheeks - 0.025f * Soft.Step(1.64f, 1.59f, point.Y)) * face), Y = point.Y + 0.008f * low };
    }
}
