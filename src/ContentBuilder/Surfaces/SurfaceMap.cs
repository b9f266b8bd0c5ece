/*
 * Draws meshes flat by their texture coordinates and keeps the body position and normal under each
 * pixel. The arrays share one index, y * Size + x. The public Draw splits the rows into bands that
 * run in parallel, the private one fills a single triangle within a band, and Spread then widens
 * the result by up to six pixels. Where IsUsed stays false, position and normal are still zero.
 */
using System.Numerics;
using Moxaris.Characters;

namespace Moxaris.ContentBuilder.Surfaces;

/// <summary>Where each pixel of a texture lies on the body: what is painted by place can't miss it.</summary>
public sealed class SurfaceMap
{
    private SurfaceMap(int size) => (Size, Positions, Normals, IsUsed) = (size, new Vector3[size * size], new Vector3[size * size], new bool[size * size]);

    public int Size { get; }

    public Vector3[] Positions { get; }

    public Vector3[] Normals { get; }

    public bool[] IsUsed { get; }

    public static SurfaceMap Draw(int size, params MeshData[] meshes) => Draw(size, 1, meshes);

    /// <summary>Only the square in the texture's lower left corner, of the given side.</summary>
    public static SurfaceMap Draw(int size, float side, params MeshData[] meshes)
    {
        var map = new SurfaceMap(size);
        // Triangles share the pixels of their edges, so their order must stay the same within each band.
        const int Bands = 32;
        // Each band writes only its own rows, so threads never share a pixel. With a size of 2048,
        // band 0 has rows 0 to 63.
        Parallel.For(0, Bands, band =>
        {
            foreach (var mesh in meshes)
                foreach (var triangles in mesh.Submeshes)
                    for (var i = 0; i < triangles.Length; i += 3)
                        map.Draw(mesh, size / side, triangles[i], triangles[i + 1], triangles[i + 2], size * band / Bands, size * (band + 1) / Bands - 1);
        });
        // Filtering reaches over the edges of the charts.
        for (var round = 0; round < 6; round++) map.Spread();
        return map;
    }

    private void Draw(MeshData mesh, float scale, int a, int b, int c, int low, int high)
    {
        // From here on coordinates are in pixels. With a size of 1024 and a side of 0.5, the
        // coordinate 0.5 lands on 1024, and anything beyond is cut off by the loops.
        var (ua, ub, uc) = (mesh.Uv0[a] * scale, mesh.Uv0[b] * scale, mesh.Uv0[c] * scale);
        var area = Cross(ub - ua, uc - ua);
        // Twice the area, negative for triangles wound the other way. Dividing by it below makes
        // both windings work, but flat triangles would divide by zero.
        if (MathF.Abs(area) < 1e-9f) return;
        var (min, max) = (Vector2.Min(ua, Vector2.Min(ub, uc)), Vector2.Max(ua, Vector2.Max(ub, uc)));
        for (var y = Math.Max(low, (int)min.Y - 1); y <= Math.Min(high, (int)max.Y + 1); y++)
        {
            for (var x = Math.Max(0, (int)min.X - 1); x <= Math.Min(Size - 1, (int)max.X + 1); x++)
            {
                var point = new Vector2(x + 0.5f, y + 0.5f);
                var (v, w) = (Cross(point - ua, uc - ua) / area, Cross(ub - ua, point - ua) / area);
                // The small tolerance lets a pixel centre on a shared edge fall into both
                // triangles rather than into neither.
                if (v < -0.001f || w < -0.001f || v + w > 1.001f) continue;
                var at = y * Size + x;
                Positions[at] = mesh.Vertices[a] * (1 - v - w) + mesh.Vertices[b] * v + mesh.Vertices[c] * w;
                Normals[at] = Vector3.Normalize(mesh.Normals[a] * (1 - v - w) + mesh.Normals[b] * v + mesh.Normals[c] * w);
                IsUsed[at] = true;
            }
        }

        static float Cross(Vector2 p, Vector2 q) => p.X * q.Y - p.Y * q.X;
    }

    private void Spread()
    {
        // Reading from a copy makes each round grow by exactly one pixel, whatever the order of
        // the threads.
        var before = (bool[])IsUsed.Clone();
        // Leaves out the outermost pixels, so that all four neighbours lie within the arrays.
        Parallel.For(1, Size - 1, y =>
        {
            for (var x = 1; x < Size - 1; x++)
            {
                var at = y * Size + x;
                if (before[at]) continue;
                foreach (var near in (ReadOnlySpan<int>)[at - 1, at + 1, at - Size, at + Size])
                {
                    if (!before[near]) continue;
                    (Positions[at], Normals[at], IsUsed[at]) = (Positions[near], Normals[near], true);
                    break;
                }
            }
        });
    }
}
