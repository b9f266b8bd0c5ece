using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Graphics;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Templates;

/// <summary>
/// Finds where one looks first on the regions of an element: the largest upright square of cloth that is seen as a whole, and the same on
/// the other side of the body when it isn't in the middle.
/// </summary>
internal sealed class Fronts
{
    /// <summary>Metres between the places that are tried.</summary>
    private const float Step = 0.005f;

    /// <summary>Half the side of the smallest square in which one recognises a picture.</summary>
    private const float Least = 0.025f;

    /// <summary>The cosine between the view and cloth that is still seen well.</summary>
    private const float Facing = 0.5f;

    /// <summary>A square in the middle of the body may be so small, as a share of the largest one.</summary>
    private const float Central = 0.6f;

    /// <summary>How far down eyes go first, as a share of what they see: to the chest, and to the thighs.</summary>
    private const float EyeLevel = 0.33f;

    /// <summary>From in front, else from the side, and from behind.</summary>
    private static readonly Vector3[] views = [Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitZ];

    private readonly Cell[] cells;
    private readonly int count;

    /// <param name="Up">The way on the flat cloth that leads upwards where it is worn.</param>
    private readonly record struct Cell(int Region, int Piece, Vector3 Place, Vector3 Normal, Vector2 Up, float Height);

    public Fronts(Pattern pattern, Piece[] pieces, MeshData mesh, Texture mask)
    {
        count = (int)(pattern.Size / Step);
        cells = new Cell[count * count];
        for (var t = 0; t < pattern.Triangles.Count; t += 3)
        {
            var (a, b, c) = (pattern.Triangles[t], pattern.Triangles[t + 1], pattern.Triangles[t + 2]);
            var corner = pattern.Corners[a];
            var rise = pieces[corner.Piece].Up * new Vector3(corner.IsLeft ? -1 : 1, 1, 1);
            var (from, right, left) = (mesh.Uv0[a] * count, (mesh.Uv0[b] - mesh.Uv0[a]) * count, (mesh.Uv0[c] - mesh.Uv0[a]) * count);
            var area = right.X * left.Y - right.Y * left.X;
            if (MathF.Abs(area) < 1e-6f) continue;
            var (heightB, heightC) = (Vector3.Dot(mesh.Vertices[b] - mesh.Vertices[a], rise), Vector3.Dot(mesh.Vertices[c] - mesh.Vertices[a], rise));
            var up = new Vector2(heightB * left.Y - heightC * right.Y, heightC * right.X - heightB * left.X) / area;
            var (min, max) = (Vector2.Min(from, from + Vector2.Min(right, left)), Vector2.Max(from, from + Vector2.Max(right, left)));
            for (var y = (int)min.Y; y <= Math.Min(count - 1, (int)max.Y); y++)
            {
                for (var x = (int)min.X; x <= Math.Min(count - 1, (int)max.X); x++)
                {
                    var way = new Vector2(x + 0.5f, y + 0.5f) - from;
                    var (v, w) = ((way.X * left.Y - way.Y * left.X) / area, (right.X * way.Y - right.Y * way.X) / area);
                    if (v < -0.001f || w < -0.001f || v + w > 1.001f) continue;
                    var place = mesh.Vertices[a] * (1 - v - w) + mesh.Vertices[b] * v + mesh.Vertices[c] * w;
                    var normal = Vector3.Normalize(mesh.Normals[a] * (1 - v - w) + mesh.Normals[b] * v + mesh.Normals[c] * w);
                    // Hoods lie on the back, where one sees them first.
                    if (pieces[corner.Piece].Extends > 0) normal.Z = -normal.Z;
                    cells[y * count + x] = new(RegionOf(mask, (x + 0.5f) / count, (y + 0.5f) / count), corner.Piece, place, normal,
                        Vector2.Normalize(up), Vector3.Dot(place, rise));
                }
            }
        }
    }

    public RegionFront Of(int region) => views.Select(view => Find(region, view)).FirstOrDefault(found => found != default);

    private RegionFront Find(int region, Vector3 view)
    {
        bool[] isSeen = [.. cells.Select(cell => cell.Region == region
            && Vector3.Dot(cell.Normal, view with { X = cell.Place.X < 0 ? -view.X : view.X }) > Facing)];
        var found = Enumerable.Range(0, cells.Length).Where(i => isSeen[i] && cells[i].Place.X > -Step).AsParallel().AsOrdered()
            .Select(i => (At: i, Room: Room(isSeen, i))).Where(one => one.Room >= Least).ToArray();
        if (found.Length == 0) return default;
        var largest = found.Max(one => one.Room);
        var middle = found.Where(one => MathF.Abs(cells[one.At].Place.X) < Step && one.Room > largest * Central).ToArray();
        var high = found.Max(one => cells[one.At].Height);
        var length = MathF.Max(high - found.Min(one => cells[one.At].Height), Step);
        var (at, room) = (middle.Length > 0 ? middle : found)
            .MaxBy(one => one.Room / largest - 1.5f * MathF.Abs((high - cells[one.At].Height) / length - EyeLevel));
        var mirrored = cells[at].Place with { X = -cells[at].Place.X };
        var other = Enumerable.Range(0, cells.Length).Where(i => isSeen[i]).MinBy(i => Vector3.DistanceSquared(cells[i].Place, mirrored));
        var (right, left) = (SquareAt(at, room), SquareAt(other, room));
        return middle.Length > 0 ? new((right + left) / 2, (right + left) / 2) : new(right, left);
    }

    private Vector4 SquareAt(int cell, float room) =>
        new(new Vector2(cell % count + 0.5f, cell / count + 0.5f) / count, cells[cell].Up.X * room / Step / count, cells[cell].Up.Y * room / Step / count);

    /// <summary>Half the side of the largest upright square around a cell.</summary>
    private float Room(bool[] isSeen, int cell)
    {
        var (middle, up) = (new Vector2(cell % count + 0.5f, cell / count + 0.5f), cells[cell].Up);
        var right = new Vector2(up.Y, -up.X);
        for (var half = 1; ; half++)
        {
            for (var i = -half; i <= half; i++)
            {
                if (!Holds(right * i + up * half) || !Holds(right * i - up * half) || !Holds(right * half + up * i) || !Holds(up * i - right * half))
                    return (half - 1) * Step;
            }
        }

        bool Holds(Vector2 way)
        {
            var at = middle + way;
            return at.X >= 0 && at.Y >= 0 && at.X < count && at.Y < count && (int)at.Y * count + (int)at.X is var i
                && isSeen[i] && cells[i].Piece == cells[cell].Piece;
        }
    }

    private static int RegionOf(Texture mask, float x, float y)
    {
        var shares = mask.GetPixel((int)(x * mask.Width), (int)(y * mask.Height)).ToVector4();
        for (var i = 0; i < 4; i++)
            if (shares[i] > 0.4f) return i + 1;
        return 0;
    }
}
