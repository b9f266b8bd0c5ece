using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>A strip of skin above each eye that carries the brow's picture. It sticks to the head and follows all its shapes.</summary>
public sealed class Brows
{
    public const string Name = "eyebrows_geo";

    private const int Columns = 11, Rows = 5;

    /// <summary>The middle line in mm as seen from the front, from the nose to the temple, and half the height of the strip.</summary>
    private static readonly (Vector2 Place, float Half)[] Line =
        [
            (new(12, 1650.0f), 5.8f), (new(22, 1653.0f), 7.0f), (new(33, 1655.2f), 7.2f), (new(44, 1656.0f), 6.8f),
            (new(55, 1654.0f), 5.8f), (new(65, 1648.4f), 4.6f),
        ];

    private const float Above = .0006f;

    private readonly Skin source;

    /// <param name="source">The skin at rest, which tells where on the skins of others the same hairs grow.</param>
    public Brows(Skin source) => this.source = source;

    public BodyPart Build(Skin skin)
    {
        // a man's are thicker
        var roots = Roots(skin.Shape.Brow, (1.02f + 0.14f * skin.Shape.Man) * skin.Shape.Brow.Size);
        Vector3 Mix(Vector3[] values, (int A, int B, int C, Vector3 Shares, Vector2 Uv) root) =>
            values[root.A] * root.Shares.X + values[root.B] * root.Shares.Y + values[root.C] * root.Shares.Z;
        Vector3[] normals = [.. roots.Select(root => Vector3.Normalize(Mix(skin.Normals, root)))];
        var triangles = new List<int>();
        for (var side = 0; side < 2; side++)
        {
            for (var column = 0; column < Columns - 1; column++)
            {
                for (var row = 0; row < Rows - 1; row++)
                {
                    var a = side * Columns * Rows + column * Rows + row;
                    int[] corners = [a, a + Rows, a + Rows + 1, a + 1];
                    if (side == 0) Array.Reverse(corners);
                    triangles.AddRange([corners[0], corners[1], corners[2], corners[0], corners[2], corners[3]]);
                }
            }
        }
        return BodyPart.Create(Name, [.. roots.Select((root, i) => Mix(skin.Points, root) + normals[i] * Above)], normals, [.. roots.Select(root => root.Uv)],
            [.. triangles], Skeleton.All("Head", roots.Length));
    }

    private (int A, int B, int C, Vector3 Shares, Vector2 Uv)[] Roots(BrowShape shape, float size)
    {
        var places = from side in (int[])[-1, 1]
                     from column in Enumerable.Range(0, Columns)
                     from row in Enumerable.Range(0, Rows)
                     select (side, share: column / (Columns - 1f), row);
        return [.. places.Select(place =>
        {
            var (side, share, row) = place;
            var (line, half) = At(share * (Line.Length - 1));
            var rise = shape.Inner * (1 - share) * (1 - share) + shape.Middle * 4 * share * (1 - share) + shape.Outer * share * share + side * shape.Cocked / 2;
            return Find(source, new Vector2(line.X * side, line.Y + rise + (row * 2 / (Rows - 1f) - 1) * half * size) / 1000, new(share, row / (Rows - 1f)));
        })];
    }

    private static (Vector2 Place, float Half) At(float along)
    {
        var i = Math.Min((int)along, Line.Length - 2);
        var (a, b) = (Line[i], Line[i + 1]);
        // a soft bend through the points on both sides
        var (before, after) = (Line[Math.Max(0, i - 1)].Place, Line[Math.Min(Line.Length - 1, i + 2)].Place);
        var t = along - i;
        var place = 0.5f * (2 * a.Place + (b.Place - before) * t + (2 * before - 5 * a.Place + 4 * b.Place - after) * t * t
            + (3 * a.Place - before - 3 * b.Place + after) * t * t * t);
        return (place, float.Lerp(a.Half, b.Half, t));
    }

    private static (int, int, int, Vector3, Vector2) Find(Skin skin, Vector2 seen, Vector2 uv) =>
        Foremost(skin, seen) is var (i, shares, _) ? (skin.Triangles[i], skin.Triangles[i + 1], skin.Triangles[i + 2], shares, uv)
            : throw new InvalidOperationException($"No skin for the brow at {seen}.");

    /// <summary>The foremost triangle of the face behind a point seen from the front, and how far to the front it is there.</summary>
    internal static (int Triangle, Vector3 Shares, float Depth)? Foremost(Skin skin, Vector2 seen)
    {
        (int, Vector3, float Depth)? best = null;
        for (var i = 0; i < skin.Triangles.Length; i += 3)
        {
            var (ia, ib, ic) = (skin.Triangles[i], skin.Triangles[i + 1], skin.Triangles[i + 2]);
            var (a, b, c) = (skin.Points[ia], skin.Points[ib], skin.Points[ic]);
            if (a.Y < 1.6f || a.Z < 0.05f) continue;
            var area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
            var second = ((seen.X - a.X) * (c.Y - a.Y) - (seen.Y - a.Y) * (c.X - a.X)) / area;
            var third = ((b.X - a.X) * (seen.Y - a.Y) - (b.Y - a.Y) * (seen.X - a.X)) / area;
            const float edge = -0.0001f;
            if (!(second >= edge && third >= edge && second + third <= 1 - edge)) continue;
            var z = a.Z * (1 - second - third) + b.Z * second + c.Z * third;
            if (z > (best?.Depth ?? float.MinValue)) best = (i, new(1 - second - third, second, third), z);
        }
        return best;
    }
}
