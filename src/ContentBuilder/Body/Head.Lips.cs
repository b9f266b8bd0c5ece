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

    /// <summary>The measured face is blank. This draws the corners of its mouth up and apart, and the cheeks with them.</summary>
    private static Vector3 Smile(Vector3 point)
    {
        if (point.Z < 0.08f) return point;
        float Near(float x, float y, float reachX, float reachY) =>
            MathF.Exp(-(new Vector2(point.X - x, point.Y - y) / new Vector2(reachX, reachY)).LengthSquared());
        var (corner, cheek) = (Near(0.027f, 1.547f, 0.014f, 0.015f), Near(0.048f, 1.580f, 0.020f, 0.018f));
        var change = new Vector3(0.0012f, 0.0014f, -0.0008f) * corner + new Vector3(0.0004f, 0.0014f, 0.0016f) * cheek;
        return point + change with { X = change.X * MathF.Min(1, point.X / 0.01f) };
    }
}
