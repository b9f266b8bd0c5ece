using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

public static partial class Head
{
    /// <summary>The border of the lips as seen from the front, from the middle of the upper one to that of the lower one.</summary>
    private static readonly Lazy<Vector2[]> LipBorder = new(ReadLipBorder);

    /// <summary>How far inside the lips a point lies, in metres; outside it is negative. Takes the right side.</summary>
    public static float InsideLips(Vector2 point)
    {
        var (lipBorder, isInside, nearest) = (LipBorder.Value, false, float.MaxValue);
        for (var i = 0; i < lipBorder.Length - 1; i++)
        {
            var (from, to) = (lipBorder[i], lipBorder[i + 1]);
            if (from.Y > point.Y != to.Y > point.Y && point.X < (to.X - from.X) * (point.Y - from.Y) / (to.Y - from.Y) + from.X) isInside = !isInside;
            var way = to - from;
            var share = Math.Clamp(Vector2.Dot(point - from, way) / way.LengthSquared(), 0, 1);
            nearest = MathF.Min(nearest, Vector2.Distance(from + way * share, point));
        }
        return isInside ? nearest : -nearest;
    }

    private static Vector2[] ReadLipBorder() => [.. Points(LipRows[0]).Select(point => new Vector2(point.X, point.Y))];

    /// <summary>The measured face is blank. This lifts the corners of its mouth a little, and the skin around them.</summary>
    private static Vector3 Smile(Vector3 point)
    {
        var away = new Vector2(point.X - 0.027f, point.Y - 1.547f) / new Vector2(0.013f, 0.015f);
        return point.Z < 0.1f ? point : point + new Vector3(0.0014f * MathF.Min(1, point.X / 0.01f), 0.0034f, -0.0008f) * MathF.Exp(-away.LengthSquared());
    }
}
