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

    private static Vector2[] ReadLipBorder() => [.. LipRows[0].Chunk(3).Select(place => new Vector2(place[0], place[1] + 15000) / 10000)];
}
