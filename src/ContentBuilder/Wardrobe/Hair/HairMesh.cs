using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Joins all that a hairstyle is made of.</summary>
public sealed class HairMesh
{
    private const float CapLift = 0.0013f;

    private readonly List<Vector3> places = [], normals = [];
    private readonly List<Vector2> uv = [];
    private readonly List<int> triangles = [];

    /// <summary>Short hair on the skin, so thick inside the hairline.</summary>
    public void Add(Cloth cap, Pattern pattern, float thickness)
    {
        var first = places.Count;
        foreach (var (corner, flat) in pattern.Corners.Zip(pattern.Flat))
        {
            var point = cap.Points[corner.Point];
            Add(point.Place + point.Normal * (CapLift + thickness * Soft.Step(0.002f, 0.04f, Scalp.Edge(point.Place))), point.Normal, HairPainter.OnScalp(flat));
        }
        triangles.AddRange(pattern.Triangles.Select(corner => first + corner));
    }

    public void Add(Lock strand)
    {
        var (first, across) = (places.Count, strand.Across);
        for (var i = 0; i < strand.Way.Length; i++)
        {
            var along = Vector3.Normalize(strand.Way[Math.Min(i + 1, strand.Way.Length - 1)] - strand.Way[Math.Max(i - 1, 0)]);
            var side = Vector3.Normalize(Vector3.Cross(strand.Out[i], along));
            for (var j = 0; j <= across; j++)
            {
                var share = (float)j / across;
                var (sin, cos) = MathF.SinCos(strand.IsCord ? MathF.Tau * share : MathF.PI * (share - 0.5f) * 0.8f);
                var (offset, normal) = strand.IsCord
                    ? ((side * sin + strand.Out[i] * cos) * strand.Width[i], side * sin + strand.Out[i] * cos)
                    : (side * ((share * 2 - 1) * strand.Width[i]) + strand.Out[i] * ((cos - 1) * strand.Bulge * strand.Width[i]), strand.Out[i] * cos + side * (sin * 0.6f));
                Add(strand.Way[i] + offset, Vector3.Normalize(normal), HairPainter.OnStrip(strand.Strip, strand.IsCord ? 0.25f + 0.5f * share : share, float.Lerp(strand.Span.X, strand.Span.Y, i / (strand.Way.Length - 1f))));
                if (i > 0 && j > 0) AddSquare(first + (i - 1) * (across + 1) + j - 1, across + 1);
            }
        }
    }

    /// <summary>Hair that lies along ways side by side: a closed sheet, and locks on it that end at different lengths.</summary>
    public void AddMass(Comb comb, Vector3[][] ways, int count, float width, int parts, float tip, float ragged)
    {
        AddSheet([.. ways.Select(way => Comb.Even(way, parts, 0, 0.97f))]);
        for (var i = 0; i < count; i++)
        {
            float Random(int kind) => Noise.Hash(i, kind, 4);
            var way = (Vector3[])ways[(int)((i + 0.25f + 0.5f * Random(1)) / count * ways.Length)].Clone();
            var (outwards, lift) = (comb.Outwards(way), 0.005f + 0.004f * Random(3));
            for (var j = 0; j < way.Length; j++) way[j] += outwards[j] * (lift * Soft.Step(-0.1f, 0.15f, j / (way.Length - 1f)));
            Add(comb.Lay(Comb.Even(way, parts + 2, 0, 1 - Random(5) * ragged), width * (0.8f + 0.4f * Random(4)), i, 0.8f, tip) with { Across = 4, Bulge = 0.18f });
        }
    }

    /// <summary>A closed sheet between ways that lie side by side. It is open where neighbours part.</summary>
    private void AddSheet(Vector3[][] ways)
    {
        const float Gap = 0.045f;
        const int Repeat = 3;
        var (first, columns, last) = (places.Count, ways.Length, ways[0].Length - 1);
        for (var row = 0; row <= last; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var (left, right) = (ways[Math.Max(column - 1, 0)][row], ways[Math.Min(column + 1, columns - 1)][row]);
                var along = ways[column][Math.Min(row + 1, last)] - ways[column][Math.Max(row - 1, 0)];
                // The texture goes to and fro, so that it has no seams.
                var across = MathF.Abs((float)column / Repeat % 2 - 1);
                Add(ways[column][row], Vector3.Normalize(Vector3.Cross(along, right - left)), HairPainter.OnStrip(0, 0.25f + 0.5f * across, (float)row / last));
                if (column > 0 && row > 0 && Vector3.Distance(ways[column][row], ways[column - 1][row]) < Gap) AddSquare(first + (row - 1) * columns + column - 1, columns);
            }
        }
    }

    public Mesh Finish()
    {
        var mesh = new Mesh { Positions = [.. places], Normals = [.. normals], Uv = [.. uv], Submeshes = { triangles.ToArray() } };
        mesh.RecalculateTangents();
        return mesh;
    }

    private void Add(Vector3 place, Vector3 normal, Vector2 at)
    {
        places.Add(place);
        normals.Add(normal);
        uv.Add(at);
    }

    /// <summary>Between a vertex, the next one, and both of the next line.</summary>
    private void AddSquare(int corner, int line) => triangles.AddRange([corner, corner + line + 1, corner + 1, corner, corner + line, corner + line + 1]);
}
