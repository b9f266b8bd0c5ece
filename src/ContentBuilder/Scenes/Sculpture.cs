using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Scenes;

/// <summary>Simple shapes that are put together into one mesh. Each is made with a colour, which becomes a place in the scene's paint box.</summary>
internal sealed class Sculpture(PaintBox paints)
{
    private const int CornerSteps = 3;

    private readonly List<Vector3> positions = [], normals = [];
    private readonly List<Vector2> uvs = [];
    private readonly List<int> triangles = [];

    /// <summary>Where and how turned what is added next stands, sizes included.</summary>
    public Matrix4x4 Place { get; set; } = Matrix4x4.Identity;

    /// <summary>A box with rounded edges, standing on its place.</summary>
    public void Box(Vector3 foot, Vector3 size, int color, float round = 0.012f)
    {
        round = MathF.Min(round, MathF.Min(size.X, MathF.Min(size.Y, size.Z)) * 0.499f);
        var (middle, inner, uv) = (foot + new Vector3(0, size.Y / 2, 0), size / 2 - new Vector3(round), paints.Of(color));
        const int Samples = CornerSteps + 1, Columns = 4 * Samples, Rows = 2 * Samples;
        var first = positions.Count;
        for (var row = 0; row < Rows; row++)
        {
            var (up, height) = MathF.SinCos((row % Samples * 90f / CornerSteps - (row < Samples ? 90 : 0)) * VectorMath.DegreesToRadians);
            for (var column = 0; column < Columns; column++)
            {
                var quarter = column / Samples;
                var (z, x) = MathF.SinCos((quarter * 90 + column % Samples * 90f / CornerSteps) * VectorMath.DegreesToRadians);
                var normal = new Vector3(x * height, up, z * height);
                var corner = new Vector3(quarter is 0 or 3 ? 1 : -1, row < Samples ? -1 : 1, quarter < 2 ? 1 : -1);
                Add(middle + inner * corner + normal * round, normal, uv);
            }
        }
        for (var row = 0; row < Rows - 1; row++)
            for (var column = 0; column < Columns; column++)
                Quad(first + row * Columns + column, first + row * Columns + (column + 1) % Columns,
                    first + (row + 1) * Columns + column, first + (row + 1) * Columns + (column + 1) % Columns);
        foreach (var row in (ReadOnlySpan<int>)[0, Rows - 1])
        {
            var start = first + row * Columns;
            Quad(start, start + Samples, start + 3 * Samples, start + 2 * Samples);
        }
    }

    public void Ball(Vector3 middle, Vector3 radii, int color, int sides = 20) => Sheet(sides, sides / 2, color, (u, v) =>
    {
        var ((sin, cos), (up, out1)) = (MathF.SinCos(MathF.Tau * u), MathF.SinCos(MathF.PI * (v - 0.5f)));
        return middle + radii * new Vector3(cos * out1, up, sin * out1);
    });

    /// <summary>Turned on a lathe: radius and height, from the bottom up along the outside. Corners that turn more than 40 degrees stay sharp.</summary>
    public void Turned(Vector3 foot, int color, int sides, params ReadOnlySpan<Vector2> profile)
    {
        var uv = paints.Of(color);
        for (var i = 1; i < profile.Length; i++)
        {
            var before = i > 1 ? profile[i - 1] - profile[i - 2] : Vector2.Zero;
            var after = i < profile.Length - 1 ? profile[i + 1] - profile[i] : Vector2.Zero;
            var way = profile[i] - profile[i - 1];
            var first = positions.Count;
            AddRing(profile[i - 1], Blend(way, before));
            AddRing(profile[i], Blend(way, after));
            for (var side = 0; side < sides; side++) Quad(first + side, first + side + 1, first + sides + 1 + side, first + sides + 2 + side);
        }

        void AddRing(Vector2 point, Vector2 way)
        {
            for (var side = 0; side <= sides; side++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
                Add(foot + new Vector3(point.X * cos, point.Y, point.X * sin), new Vector3(way.Y * cos, -way.X, way.Y * sin).Normalized(), uv);
            }
        }

        static Vector2 Blend(Vector2 way, Vector2 next)
        {
            way = way.Normalized();
            next = next.Normalized();
            return Vector2.Dot(way, next) > 0.766f ? way + next : way;
        }
    }

    /// <summary>A string, stem or pipe along the points, as thick as the radius says at each part of the way.</summary>
    public void Tube(int color, Func<float, float> radius, int sides, params Vector3[] path)
    {
        var along = new Vector3[path.Length];
        for (var i = 0; i < path.Length; i++) along[i] = (path[Math.Min(i + 1, path.Length - 1)] - path[Math.Max(i - 1, 0)]).Normalized();
        // One that the path hardly follows anywhere: measured from another, the pipe would twist there.
        var across = ((Vector3[])[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ]).MinBy(axis => along.Max(way => MathF.Abs(Vector3.Dot(way, axis))));
        Sheet(sides, path.Length - 1, color, (u, v) =>
        {
            var at = Math.Clamp(v, 0, 1) * (path.Length - 1);
            var i = Math.Min((int)at, path.Length - 2);
            var (middle, way) = (Vector3.Lerp(path[i], path[i + 1], at - i), Vector3.Lerp(along[i], along[i + 1], at - i));
            var side = Vector3.Cross(way, across).Normalized();
            var (sin, cos) = MathF.SinCos(-MathF.Tau * u);
            return middle + (side * cos + Vector3.Cross(way, side).Normalized() * sin) * radius(v);
        });
    }

    public void Tube(int color, float radius, params Vector3[] path) => Tube(color, _ => radius, 8, path);

    /// <inheritdoc cref="Sheet(int, int, Func{float, float, Vector3}, Func{float, float, Vector2})"/>
    public void Sheet(int columns, int rows, int color, Func<float, float, Vector3> place)
    {
        var uv = paints.Of(color);
        Sheet(columns, rows, place, (_, _) => uv);
    }

    /// <summary>A surface over u and v from 0 to 1. Its front is where, seen so, u leads to the right and v up.</summary>
    public void Sheet(int columns, int rows, Func<float, float, Vector3> place, Func<float, float, Vector2> paint)
    {
        const float Step = 0.002f;
        var first = positions.Count;
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column <= columns; column++)
            {
                var (u, v) = ((float)column / columns, (float)row / rows);
                // At a pole the direction comes from just beside it.
                var (a, b) = (u, Math.Clamp(v, 2 * Step, 1 - 2 * Step));
                var normal = Vector3.Cross(place(a, b + Step) - place(a, b - Step), place(a + Step, b) - place(a - Step, b));
                Add(place(u, v), normal / MathF.Max(normal.Length(), 1e-20f), paint(u, v));
            }
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
                Quad(first + row * (columns + 1) + column, first + row * (columns + 1) + column + 1,
                    first + (row + 1) * (columns + 1) + column, first + (row + 1) * (columns + 1) + column + 1);
    }

    /// <param name="origin">Where the mesh's own middle is.</param>
    public Mesh ToMesh(string name, uint[] colors, Vector3 origin = default)
    {
        var mesh = new Mesh
        {
            Name = name,
            Positions = [.. positions.Select(position => position - origin)],
            Normals = [.. normals],
            Uv = [.. uvs],
            Colors = colors,
        };
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateTangents();
        return mesh;
    }

    private void Add(Vector3 position, Vector3 normal, Vector2 uv)
    {
        positions.Add(Vector3.Transform(position, Place));
        normals.Add(Vector3.TransformNormal(normal, Place).Normalized());
        uvs.Add(uv);
    }

    private void Quad(int a, int b, int c, int d)
    {
        Triangle(a, c, b);
        Triangle(b, c, d);
    }

    // Whichever way round it came, it faces where its corners do.
    private void Triangle(int a, int b, int c)
    {
        var way = Vector3.Cross(positions[b] - positions[a], positions[c] - positions[a]);
        if (way.LengthSquared() < 1e-16f) return;
        triangles.AddRange(Vector3.Dot(way, normals[a] + normals[b] + normals[c]) >= 0 ? [a, b, c] : [a, c, b]);
    }
}

/// <summary>The plain colours of a scene, side by side in one texture, so that all that has them is one material.</summary>
internal sealed class PaintBox
{
    private const int Cells = 8, CellSize = 8;

    private readonly List<int> colors = [];

    /// <summary>The middle of the colour's cell.</summary>
    public Vector2 Of(int rgb)
    {
        var at = colors.IndexOf(rgb);
        if (at < 0)
        {
            if (colors.Count == Cells * Cells) throw new InvalidOperationException("The paint box is full.");
            at = colors.Count;
            colors.Add(rgb);
        }
        return new((at % Cells + 0.5f) / Cells, (at / Cells + 0.5f) / Cells);
    }

    public Texture ToTexture(string name) => Surfaces.TexturePainter.Paint(name, Cells * CellSize, Cells * CellSize, (x, y) =>
        y / CellSize * Cells + x / CellSize is var at && at < colors.Count ? Color.FromRgb(colors[at]) : Color.White);
}
