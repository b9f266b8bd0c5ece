/*
 * Reduces a fine ball to fewer triangles and checks that the result is still closed, round, turned
 * outwards and untorn in its texture. The reduced triangles index the ball's own vertices, so
 * positions and texture coordinates are looked up there.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;

namespace Moxaris.Engine.Tests.Graphics;

public sealed class RoughMeshTests
{
    private const float Tolerance = 0.002f;

    [Fact]
    public void Fewer_triangles_have_the_same_shape_without_holes_or_torn_textures()
    {
        var ball = Mesh.CreateSphere(96);
        // Its texture ends where it begins, but for a rounding.
        ball.Positions = [.. ball.Positions.Select(position => new Vector3(MathF.Round(position.X, 5), MathF.Round(position.Y, 5), MathF.Round(position.Z, 5)) + Vector3.Zero)];
        var rough = RoughMesh.Reduce(ball.Positions, ball.Submeshes, Tolerance)[0];
        Assert.InRange(rough.Length, 100, ball.Submeshes[0].Length / 3);

        var edges = new HashSet<(Vector3, Vector3)>();
        for (var i = 0; i < rough.Length; i += 3)
        {
            var (a, b, c) = (ball.Positions[rough[i]], ball.Positions[rough[i + 1]], ball.Positions[rough[i + 2]]);
            var middle = (a + b + c) / 3;
            // A flat triangle's middle lies a little inside the ball: at least 0.5 − 0.012 = 0.488
            // from its centre.
            Assert.InRange(middle.Length(), 0.5f - 6 * Tolerance, 0.5f);
            Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), middle) * Turn(ball) > 0, "turned over");
            Assert.All([(a, b), (b, c), (c, a)], edge => Assert.True(edges.Add(edge), "twice"));
            // The texture begins and ends along one line.
            var across = new[] { rough[i], rough[i + 1], rough[i + 2] }.Select(corner => ball.Uv[corner].X).ToArray();
            if (MathF.Abs(middle.Y) < 0.45f) Assert.True(across.Max() - across.Min() < 0.5f, "torn");
        }
        // Each directed edge occurs once and its reverse must occur too, so two triangles meet at
        // every edge and no hole is left. Comparing places, not indices, joins the vertices
        // doubled along the texture's seam.
        Assert.All(edges, edge => Assert.Contains((edge.Item2, edge.Item1), edges));
    }

    private static float Turn(Mesh mesh)
    {
        // The ball is centred at zero, so a corner also points outwards; the sign tells how the
        // mesh winds its triangles.
        var corners = mesh.Submeshes[0][600..603].Select(corner => mesh.Positions[corner]).ToArray();
        return Vector3.Dot(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]), corners[0]);
    }
}
