/*
 * Holds the geometry that renderers draw, with the boxes around it and the shapes that deform it.
 * The vertex arrays of a mesh run in parallel: one index means the same vertex in each, and the
 * submeshes' triangles refer to vertices by that index. Whoever changes the arrays calls Apply
 * afterwards, which drops the cached bounds and raises the version by which others notice the
 * change. Normals come before tangents, since RecalculateTangents reads them along with the first
 * texture channel. CreateCube and CreateSphere follow that order to build complete meshes of their
 * own.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Graphics;

/// <summary>The four bones that move a vertex. The weights add up to 1.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct BoneWeight(ushort Bone0, ushort Bone1, ushort Bone2, ushort Bone3, Vector4 Weights);

/// <summary>
/// Moves some vertices, named by their numbers in rising order, by its deltas times its weight. Normals may be absent.
/// </summary>
public sealed record BlendShape(string Name, int[] Vertices, Vector3[] Positions, Vector3[]? Normals = null)
{
    /// <summary>Takes the deltas of all vertices and keeps those that move anything.</summary>
    public static BlendShape FromAll(string name, Vector3[] positions, Vector3[]? normals = null)
    {
        // The limits apply to squared lengths, so a position has to move by more than 1e-7 or a
        // normal by more than 1e-5. The range counts upwards, which gives the rising order that
        // Vertices promises.
        var moved = Enumerable.Range(0, positions.Length)
            .Where(i => positions[i].LengthSquared() > 1e-14f || (normals != null && normals[i].LengthSquared() > 1e-10f)).ToArray();
        return new(name, moved, [.. moved.Select(i => positions[i])], normals == null ? null : [.. moved.Select(i => normals[i])]);
    }
}

public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public Vector3 Center => (Min + Max) / 2;

    public Vector3 Size => Max - Min;

    public static Bounds Of(ReadOnlySpan<Vector3> points)
    {
        // Without points the box is a single point at the origin. Otherwise the search starts from
        // the first point and not from zero, which would pull the origin into every box.
        if (points.IsEmpty) return default;
        var (min, max) = (points[0], points[0]);
        foreach (var point in points) (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        return new(min, max);
    }

    /// <param name="i">Its three lowest bits say which one.</param>
    public Vector3 Corner(int i) => new((i & 1) == 0 ? Min.X : Max.X, (i & 2) == 0 ? Min.Y : Max.Y, (i & 4) == 0 ? Min.Z : Max.Z);

    /// <summary>
    /// A default box is no neutral start for a series of unions: it counts as a point at the origin
    /// and is taken in.
    /// </summary>
    public Bounds Union(Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>The box around the turned box.</summary>
    public Bounds Transform(in Matrix4x4 matrix)
    {
        // After a turn any corner can be the outermost, so all eight are moved and measured again.
        // The result lies along the axes and may be larger than the box itself: a square with
        // sides of 2, turned by 45 degrees, gives one of about 2.83.
        Span<Vector3> corners = stackalloc Vector3[8];
        for (var i = 0; i < 8; i++)
            corners[i] = Vector3.Transform(Corner(i), matrix);
        return Of(corners);
    }
}

/// <summary>Triangles, clockwise from their front, in one list per material.</summary>
public sealed class Mesh : EngineObject
{
    /// <summary>
    /// Null until someone asks for the bounds or sets them. Apply clears a box that was set by hand
    /// too, so such a box has to be set again after it.
    /// </summary>
    private Bounds? bounds;

    public Vector3[] Positions { get; set; } = [];

    public Vector3[] Normals { get; set; } = [];

    /// <summary>Direction of the texture's u axis; w is the sign of v's.</summary>
    public Vector4[] Tangents { get; set; } = [];

    /// <summary>Up to four channels of texture coordinates.</summary>
    public Vector2[][] Uvs { get; } = [[], [], [], []];

    public uint[] Colors { get; set; } = [];

    public List<int[]> Submeshes { get; } = [];

    public BoneWeight[] Weights { get; set; } = [];

    /// <summary>Brings a vertex from the mesh into the bone's space of the rest pose.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    public List<BlendShape> BlendShapes { get; } = [];

    /// <summary>What people look at first. Set it before the mesh is drawn.</summary>
    public Face? Face { get; set; }

    public Vector2[] Uv { get => Uvs[0]; set => Uvs[0] = value; }

    public Bounds Bounds
    {
        get => bounds ??= Bounds.Of(Positions);
        set => bounds = value;
    }

    /// <summary>
    /// Grows with each Apply. PictureChanges mixes it into its number for the scene, as the mesh
    /// object stays the same when its arrays change.
    /// </summary>
    internal int Version { get; private set; }

    internal GpuMesh? Gpu { get; set; }

    /// <summary>Draws the changed arrays from now on.</summary>
    public void Apply()
    {
        bounds = null;
        Version++;
    }

    /// <summary>
    /// The index of the first shape with exactly this name, or -1.
    /// </summary>
    public int FindBlendShape(string name) => BlendShapes.FindIndex(shape => shape.Name == name);

    public Mesh Copy()
    {
        // Arrays are cloned so that changes to one mesh leave the other alone, while the blend
        // shapes themselves are shared. The copy has no Gpu yet, starts at version 0 and measures
        // its bounds from its own positions.
        var copy = new Mesh
        {
            Name = Name,
            Positions = [.. Positions],
            Normals = [.. Normals],
            Tangents = [.. Tangents],
            Colors = [.. Colors],
            Weights = [.. Weights],
            BindPoses = [.. BindPoses],
        };
        for (var channel = 0; channel < 4; channel++) copy.Uvs[channel] = [.. Uvs[channel]];
        copy.Submeshes.AddRange(Submeshes.Select(triangles => (int[])triangles.Clone()));
        copy.BlendShapes.AddRange(BlendShapes);
        return copy;
    }

    /// <summary>Smooth normals: each triangle counts by its area.</summary>
    public void RecalculateNormals()
    {
        var normals = new Vector3[Positions.Length];
        foreach (var triangles in Submeshes)
        {
            for (var i = 0; i < triangles.Length; i += 3)
            {
                var (a, b, c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
                // The cross product is twice as long as the triangle's area is large, so adding it
                // without normalizing gives the weight by area. Only triangles that share an index
                // are smoothed together; separate vertices at one place keep a hard edge.
                var normal = Vector3.Cross(Positions[b] - Positions[a], Positions[c] - Positions[a]);
                normals[a] += normal;
                normals[b] += normal;
                normals[c] += normal;
            }
        }
        // A vertex that no triangle uses, or whose normals cancel out, points up, because
        // normalizing zero would give NaN.
        for (var i = 0; i < normals.Length; i++) normals[i] = normals[i] == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(normals[i]);
        Normals = normals;
    }

    /// <summary>
    /// Needs a normal and a first texture coordinate for each position.
    /// </summary>
    public void RecalculateTangents()
    {
        var (u, v) = (new Vector3[Positions.Length], new Vector3[Positions.Length]);
        foreach (var triangles in Submeshes)
        {
            for (var i = 0; i < triangles.Length; i += 3)
            {
                var (a, b, c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
                var (edge1, edge2) = (Positions[b] - Positions[a], Positions[c] - Positions[a]);
                var (uv1, uv2) = (Uv[b] - Uv[a], Uv[c] - Uv[a]);
                // Twice the signed area of the triangle on the texture. Near zero, the texture has
                // no direction there and the divisions below would blow up, so the triangle adds
                // nothing.
                var area = uv1.X * uv2.Y - uv2.X * uv1.Y;
                if (MathF.Abs(area) < 1e-12f) continue;
                // Solves edge = along * uv.X + up * uv.Y for both edges. With uv1 = (1, 0) and uv2
                // = (0, 1) the area is 1, along is edge1 and up is edge2.
                var along = (edge1 * uv2.Y - edge2 * uv1.Y) / area;
                var up = (edge2 * uv1.X - edge1 * uv2.X) / area;
                foreach (var corner in (ReadOnlySpan<int>)[a, b, c])
                {
                    u[corner] += along;
                    v[corner] += up;
                }
            }
        }
        Tangents = new Vector4[Positions.Length];
        for (var i = 0; i < Tangents.Length; i++)
        {
            var normal = Normals[i];
            // Taking away the part that runs along the normal makes the tangent perpendicular to
            // it, also where several triangles were added up.
            var tangent = (u[i] - normal * Vector3.Dot(normal, u[i])).Normalized();
            // Without a usable direction any perpendicular one will do. The axis is chosen by the
            // normal, as the cross product with a parallel axis would be zero.
            if (tangent == Vector3.Zero) tangent = Vector3.Cross(normal, MathF.Abs(normal.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX).Normalized();
            // The sign is -1 where the texture is mirrored, so that v's direction can be had from
            // normal, tangent and w alone.
            Tangents[i] = new(tangent, Vector3.Dot(Vector3.Cross(normal, tangent), v[i]) < 0 ? -1 : 1);
        }
    }

    protected override void OnDestroying()
    {
        Gpu?.Release();
        Gpu = null;
    }

    /// <summary>
    /// A cube with sides of 1 around the origin. Each face has four vertices of its own, 24 in all,
    /// since corners shared between faces could not have different normals and texture coordinates.
    /// </summary>
    public static Mesh CreateCube()
    {
        var mesh = new Mesh { Name = "Cube" };
        var (positions, normals, uv, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<Vector2>(), new List<int>());
        foreach (var normal in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            // On the top and bottom faces Y is parallel to the normal and would leave no direction
            // for right, so Z stands in.
            var up = MathF.Abs(normal.Y) > 0.5f ? Vector3.UnitZ : Vector3.UnitY;
            // Seen from outside, so that the corners run clockwise.
            var right = Vector3.Cross(up, -normal);
            var first = positions.Count;
            foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(-1, -1), (-1, 1), (1, 1), (1, -1)])
            {
                positions.Add((normal + right * x + up * y) / 2);
                normals.Add(normal);
                uv.Add(new((x + 1) / 2f, (y + 1) / 2f));
            }
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        (mesh.Positions, mesh.Normals, mesh.Uv) = ([.. positions], [.. normals], [.. uv]);
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateTangents();
        return mesh;
    }

    /// <summary>
    /// A sphere of diameter 1, built in rings from the bottom pole to the top. With 2 or 3 segments
    /// there is a single band whose two rims both lie on the poles, so it takes at least 4 to
    /// enclose any space.
    /// </summary>
    public static Mesh CreateSphere(int segments = 32)
    {
        var mesh = new Mesh { Name = "Sphere" };
        var rings = segments / 2;
        var (positions, uv, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        for (var ring = 0; ring <= rings; ring++)
        {
            // Runs one step past the last segment: the seam has two vertices at each height, one
            // with u = 0 and one with u = 1, or the last column would squeeze the whole texture in
            // backwards.
            for (var segment = 0; segment <= segments; segment++)
            {
                var (sinRing, cosRing) = MathF.SinCos(MathF.PI * ring / rings);
                var (sin, cos) = MathF.SinCos(2 * MathF.PI * segment / segments);
                positions.Add(new Vector3(cos * sinRing, -cosRing, sin * sinRing) / 2);
                uv.Add(new((float)segment / segments, (float)ring / rings));
                // The last ring and the last column only close the quads that begin before them.
                if (ring == rings || segment == segments) continue;
                // A ring has segments + 1 vertices. With 32 segments, ring 1 and segment 0 give
                // low = 33 and high = 66.
                var (low, high) = (ring * (segments + 1) + segment, (ring + 1) * (segments + 1) + segment);
                triangles.AddRange([low, high, high + 1, low, high + 1, low + 1]);
            }
        }
        (mesh.Positions, mesh.Uv) = ([.. positions], [.. uv]);
        // Around the origin each position is also the direction of its normal. This keeps the seam
        // smooth, where RecalculateNormals would treat its doubled vertices apart.
        mesh.Normals = [.. positions.Select(Vector3.Normalize)];
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateTangents();
        return mesh;
    }
}
