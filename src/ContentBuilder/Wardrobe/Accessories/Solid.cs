using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe.Accessories;

/// <summary>A hard thing in the making: tubes, plates and balls, each in one of its materials.</summary>
public sealed class Solid
{
    /// <summary>Materials lie beside each other on the texture.</summary>
    public const int Materials = 8;

    private readonly List<Vector3> points = [];
    private readonly List<Vector3> normals = [];
    private readonly List<Vector2> uvs = [];
    private readonly List<int> triangles = [];
    private readonly List<BoneMix> bones = [];

    /// <summary>What moves each point.</summary>
    public IEnumerable<BoneWeight> Bones => bones.Select(mix => mix.Strongest());

    /// <summary>
    /// A tube along a way. The shape gives both half widths: away from the body, and along it. What is beside the middle may bend with the
    /// ground.
    /// </summary>
    public Solid Tube(IReadOnlyList<Vector3> way, int material, Func<float, Vector2> shape, Func<Vector3, Vector3> outwards,
        bool isClosed = false, int across = 8, Func<Vector3, Vector3, Vector3>? beside = null)
    {
        var (first, count) = (points.Count, way.Count);
        for (var i = 0; i < count; i++)
        {
            var along =
                Vector3.Normalize(isClosed ? way[(i + 1) % count] - way[(i + count - 1) % count] : way[Math.Min(i + 1, count - 1)] - way[Math.Max(i - 1, 0)]);
            var away = outwards(way[i]);
            away = Vector3.Normalize(away - along * Vector3.Dot(away, along));
            var side = Vector3.Cross(away, along);
            var size = shape((float)i / (count - 1));
            for (var j = 0; j < across; j++)
            {
                var (sin, cos) = MathF.SinCos(j * MathF.Tau / across);
                var middle = way[i] + side * (sin * size.Y);
                Add((beside?.Invoke(way[i], middle) ?? middle) + away * (cos * size.X),
                    Vector3.Normalize(away * (cos / MathF.Max(size.X, 1e-4f)) + side * (sin / MathF.Max(size.Y, 1e-4f))), material);
            }
        }
        for (var i = 0; i < (isClosed ? count : count - 1); i++)
            for (var j = 0; j < across; j++)
            {
                var (a, b, c, d) = (first + i * across + j, first + i * across + (j + 1) % across,
                    first + (i + 1) % count * across + (j + 1) % across, first + (i + 1) % count * across + j);
                triangles.AddRange([a, c, b, a, d, c]);
            }
        return this;
    }

    public Solid Tube(IReadOnlyList<Vector3> way, int material, float radius, Func<Vector3, Vector3> outwards, bool isClosed = false) =>
        Tube(way, material, _ => new(radius), outwards, isClosed);

    public Solid Ball(Vector3 centre, Vector3 size, int material, int parts = 8)
    {
        var first = points.Count;
        for (var i = 0; i <= parts; i++)
            for (var j = 0; j <= parts * 2; j++)
            {
                var ((sin, cos), (s, c)) = (MathF.SinCos(i * MathF.PI / parts), MathF.SinCos(j * MathF.PI / parts));
                var way = new Vector3(sin * c, cos, sin * s);
                Add(centre + way * size, Vector3.Normalize(way / size), material);
            }
        for (var i = 0; i < parts; i++)
            for (var j = 0; j < parts * 2; j++)
            {
                var (a, b) = (first + i * (parts * 2 + 1) + j, first + (i + 1) * (parts * 2 + 1) + j);
                triangles.AddRange([a, a + 1, b + 1, a, b + 1, b]);
            }
        return this;
    }

    /// <summary>A block with soft edges, as of a filled bag: half its sides are given.</summary>
    public Solid Block(Vector3 centre, Vector3 half, int material)
    {
        const int Parts = 14;
        var first = points.Count;
        Ball(centre, half, material, Parts);
        for (var i = first; i < points.Count; i++)
        {
            // From a ball towards a box: a high power fills the corners.
            var way = (points[i] - centre) / half;
            var power = Vector3.Abs(way) * Vector3.Abs(way);
            power *= power;
            var full = MathF.Pow(power.X * Vector3.Abs(way).X + power.Y * Vector3.Abs(way).Y + power.Z * Vector3.Abs(way).Z, -0.2f);
            var at = way * full;
            points[i] = centre + at * half;
            var slope = Vector3.Abs(at) * Vector3.Abs(at);
            normals[i] = Vector3.Normalize(slope * at * Vector3.Abs(at) / half);
        }
        return this;
    }

    /// <summary>A flat or slightly curved plate inside an outline, seen from both sides.</summary>
    public Solid Plate(IReadOnlyList<Vector3> outline, Vector3 normal, int material, float bulge = 0)
    {
        var middle = outline.Aggregate(Vector3.Zero, (sum, point) => sum + point) / outline.Count;
        // As on a shallow bowl, so that light shines on a part of it only.
        var lean = 2 * bulge / outline.Average(point => Vector3.DistanceSquared(point, middle));
        foreach (var side in (float[])[1, -1])
        {
            var first = points.Count;
            Add(middle + normal * bulge, normal * side, material);
            foreach (var point in outline) Add(point, Vector3.Normalize(normal + (point - middle) * lean) * side, material);
            for (var i = 0; i < outline.Count; i++)
            {
                var (a, b) = (first + 1 + i, first + 1 + (i + 1) % outline.Count);
                var isFront = Vector3.Dot(Vector3.Cross(points[a] - points[first], points[b] - points[first]), normal * side) > 0;
                triangles.AddRange(isFront ? [first, a, b] : [first, b, a]);
            }
        }
        return this;
    }

    /// <summary>Adds the same on the other side of the body.</summary>
    public Solid Mirror()
    {
        var count = points.Count;
        for (var i = 0; i < count; i++)
        {
            points.Add(points[i] with { X = -points[i].X });
            normals.Add(normals[i] with { X = -normals[i].X });
            uvs.Add(uvs[i]);
        }
        foreach (var corners in triangles.ToArray().Chunk(3)) triangles.AddRange([corners[0] + count, corners[2] + count, corners[1] + count]);
        return this;
    }

    /// <summary>Moves all to the other side.</summary>
    public Solid Flip()
    {
        for (var i = 0; i < points.Count; i++) (points[i], normals[i]) = (points[i] with { X = -points[i].X }, normals[i] with { X = -normals[i].X });
        for (var i = 0; i < triangles.Count; i += 3) (triangles[i + 1], triangles[i + 2]) = (triangles[i + 2], triangles[i + 1]);
        return this;
    }

    /// <summary>Says which bones move what was added since the last time.</summary>
    public Solid Hold(Func<Vector3, BoneMix> bonesAt)
    {
        bones.AddRange(points.Skip(bones.Count).Select(bonesAt).ToArray());
        return this;
    }

    /// <summary>Leads each point to another place.</summary>
    public Solid Move(Matrix4x4[] ways)
    {
        for (var i = 0; i < points.Count; i++)
            (points[i], normals[i]) = (Vector3.Transform(points[i], ways[i]), Vector3.Normalize(Vector3.TransformNormal(normals[i], ways[i])));
        return this;
    }

    /// <summary>The shape that turns this into the same thing in another form.</summary>
    public BlendShape Into(Solid other, string name) =>
        BlendShape.FromAll(name, [.. other.points.Zip(points, (to, from) => to - from)], [.. other.normals.Zip(normals, (to, from) => to - from)]);

    /// <summary>Follows the body as a whole where it is held; without such a place, each point follows the skin below it.</summary>
    public MeshData Finish(BodySurface body, Vector3? heldAt)
    {
        ClothPoint[] followed = heldAt is { } place ? [.. Enumerable.Repeat(body.Follow(place), points.Count)] : [.. points.Select(body.Follow)];
        bones.AddRange(followed.Select(point => point.Bones));
        return Finish([
            BlendShape.FromAll(Tailor.Men, [.. followed.Select(point => point.Male)]),
            BlendShape.FromAll(Tailor.Women, [.. followed.Select(point => point.Female)]),
        ]);
    }

    public MeshData Finish(List<BlendShape> shapes)
    {
        var mesh = new Mesh { Positions = [.. points], Normals = [.. normals], Uv = [.. uvs] };
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateTangents();
        var data = new MeshData
        {
            Vertices = mesh.Positions, Normals = mesh.Normals, Tangents = mesh.Tangents, Uv0 = mesh.Uv, Submeshes = [.. mesh.Submeshes],
            Bones = Skeleton.MeshBones, Weights = [.. Bones], BlendShapes = shapes,
        };
        return data.With(Occlusion.Find([data], [data], 0.5f)[0]);
    }

    private void Add(Vector3 point, Vector3 normal, int material)
    {
        points.Add(point);
        normals.Add(normal);
        uvs.Add(new((material + 0.5f) / Materials, 0.5f));
    }
}
