/*
 * Darkens vertices by casting 96 fixed directions into a tree of triangles and weighing how far
 * the rays get. Find and Of each join their blockers into one mesh for the tree, then let Shade
 * work through the meshes. The result has one array per mesh, in the order given, with one packed
 * grey per vertex. In Of the meshes block each other; Find takes the blockers separately.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Physics;

namespace Moxaris.ContentBuilder.Surfaces;

/// <summary>Finds how much open space each vertex sees, so that folds and hollows are darker than what stands free.</summary>
public static class Occlusion
{
    private const int Rays = 96;
    private const float Reach = 0.25f, Lift = 0.0015f;

    private static readonly Vector3[] directions = [.. Enumerable.Range(0, Rays).Select(i =>
    {
        // Evenly over the sphere.
        var y = 1 - 2 * (i + 0.5f) / Rays;
        // Turning by about 137.5 degrees, the golden angle, keeps successive points from lining up
        // in columns.
        var (sin, cos) = MathF.SinCos(i * 2.39996f);
        return new Vector3(cos * MathF.Sqrt(1 - y * y), y, sin * MathF.Sqrt(1 - y * y));
    })];

    /// <summary>The colours of the vertices, with the whole group of meshes in the way of each other.</summary>
    public static uint[][] Find(IReadOnlyList<MeshData> meshes, IReadOnlyList<MeshData> blockers, float strength = 0.75f)
    {
        var tree = new TriangleTree(Join(blockers.Select(mesh => (mesh.Vertices, mesh.Submeshes.AsEnumerable()))));
        return [.. meshes.Select(mesh => Shade(mesh.Vertices, mesh.Normals, tree, strength, Reach))];
    }

    /// <summary>The same for whole rooms, where things darken each other over a greater distance.</summary>
    public static uint[][] Of(IReadOnlyList<Mesh> meshes, float strength, float reach)
    {
        var tree = new TriangleTree(Join(meshes.Select(mesh => (mesh.Positions, mesh.Submeshes.AsEnumerable()))));
        return [.. meshes.Select(mesh => Shade(mesh.Positions, mesh.Normals, tree, strength, reach))];
    }

    private static uint[] Shade(Vector3[] vertices, Vector3[] normals, TriangleTree tree, float strength, float reach)
    {
        var colors = new uint[vertices.Length];
        Parallel.For(0, colors.Length, i =>
        {
            var (open, all) = (0f, 0f);
            // Starts just off the surface, so that a ray doesn't hit the triangles around its own
            // vertex.
            var origin = vertices[i] + normals[i] * Lift;
            foreach (var direction in directions)
            {
                var weight = Vector3.Dot(direction, normals[i]);
                // Leaves out directions behind the surface or almost along it; the others count by
                // their cosine.
                if (weight <= 0.02f) continue;
                all += weight;
                // Cast shortens this at a hit. Left at reach, the ray counts as fully open; a hit
                // at half the reach still counts 0.66.
                var distance = reach;
                tree.Cast(origin, direction, ref distance, out _);
                open += weight * MathF.Pow(distance / reach, 0.6f);
            }
            // With a strength of 0.75, a vertex that is half open gets 255 * 0.625, cut to 159.
            var value = (uint)Math.Clamp(255 * (1 - strength * (1 - open / all)), 0, 255);
            colors[i] = value | value << 8 | value << 16 | 0xFF000000;
        });
        return colors;
    }

    private static Mesh Join(IEnumerable<(Vector3[] Vertices, IEnumerable<int[]> Submeshes)> meshes)
    {
        var (positions, triangles) = (new List<Vector3>(), new List<int>());
        foreach (var (vertices, submeshes) in meshes)
        {
            // Corners count from the start of their own mesh, so they are moved up by the
            // positions already joined. This must come before the mesh's own vertices are added.
            triangles.AddRange(submeshes.SelectMany(list => list).Select(corner => corner + positions.Count));
            positions.AddRange(vertices);
        }
        var joined = new Mesh { Positions = [.. positions] };
        joined.Submeshes.Add([.. triangles]);
        return joined;
    }
}
