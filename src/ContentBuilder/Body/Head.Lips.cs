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

    /// <summary>Where the lips end.</summary>
    public static Vector2 MouthCorner => MouthLine.Value[^1];

    private static float Distance(Vector2[] line, Vector2 point)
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
        (new(27, 1547), new(14, 15), new(2.4f, 2.9f, 0.4f)),  // corners of the mouth go up and apart
        (new(0, 1545), new(17, 14), new(0, 0.4f, -2.4f)),     // lips don't pout
        (new(48, 1580), new(20, 18), new(0.4f, 1.4f, 1.6f)),  // cheeks smile with them
        (new(0, 1580), new(20, 13), new(0, 2.6f, -2.6f)),     // a short nose
        (new(14, 1628), new(8, 14), new(0, 0, 2.2f)),         // shallow hollows beside its root
        (new(36, 1637), new(20, 6), new(0, 0, 1.4f)),
    ];

    private static Vector3 Befriend(Vector3 point)
    {
        if (point.Z < 0.08f) return point;
        var change = Vector3.Zero;
        foreach (var (place, reach, shift) in Charm)
            change += shift / 1000 * MathF.Exp(-((new Vector2(point.X, point.Y) * 1000 - place) / reach).LengthSquared());
        return point + change with { X = change.X * MathF.Min(1, point.X / 0.01f) };
    }
}
