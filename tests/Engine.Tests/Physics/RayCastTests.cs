/*
 * Checks ray casts against mesh colliders, first with two cubes whose distances are easy to work
 * out, then with random rays at a turned and stretched ball. The second test goes through every
 * triangle itself and demands the same hit or miss, distance and texture coordinates from
 * RayCasts.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Physics;

namespace Moxaris.Engine.Tests.Physics;

public class RayCastTests : EngineTest
{
    [Fact]
    public void The_nearest_front_on_the_layers_is_hit()
    {
        // A cube of side 1 at scale 2 reaches 1 to each side, so its front is at z = 2. The other
        // cube stands behind it.
        var near = new Node("Near") { LocalPosition = new(0, 0, 3), LocalScale = new(2), Layer = Layers.Avatar };
        var box = near.Add<MeshCollider>(set => set.Mesh = Mesh.CreateCube());
        var far = new Node("Far") { LocalPosition = new(0, 0, 10) }.Add<MeshCollider>(set => set.Mesh = Mesh.CreateCube());

        // The direction is 5 long, yet the distance is 2: it is measured in units of the world,
        // not in lengths of the direction.
        Assert.True(RayCasts.Cast(new(0.5f, 0, 0), Vector3.UnitZ * 5, out var hit));
        Assert.Equal((box.Id, 2f), (hit.ColliderId, hit.Distance));
        Assert.True(hit.Normal.IsNear(-Vector3.UnitZ) && hit.Point.IsNear(new(0.5f, 0, 2)));

        // From inside only the other's front counts; other layers and short rays miss.
        Assert.True(RayCasts.Cast(new(0, 0, 3), Vector3.UnitZ, out hit));
        Assert.Equal(far.Id, hit.ColliderId);
        Assert.False(RayCasts.Cast(Vector3.Zero, Vector3.UnitZ, out _, layerMask: 1 << Layers.Watermark));
        Assert.False(RayCasts.Cast(Vector3.Zero, Vector3.UnitZ, out _, maxDistance: 1.9f));
        near.LocalScale = Vector3.One;
        // At scale 1 the front moves back to 3 - 0.5 = 2.5, so the collider has to follow a change
        // of its node.
        Assert.True(RayCasts.Cast(Vector3.Zero, Vector3.UnitZ, out hit));
        Assert.Equal(2.5f, hit.Distance);
    }

    [Fact]
    public void Every_ray_finds_the_same_triangle_as_a_search_through_all()
    {
        var mesh = Mesh.CreateSphere(24);
        var collider = new Node("Ball") { LocalPosition = new(1, 2, 3), LocalEuler = new(20, 40, 60), LocalScale = new(2, 1, 1) }.Add<MeshCollider>();
        collider.Mesh = mesh;
        var (toWorld, triangles) = (collider.Node.WorldMatrix, mesh.Submeshes[0]);
        // The fixed seed gives the same rays on every run.
        var random = new Random(7);
        var hits = 0;
        for (var i = 0; i < 300; i++)
        {
            var origin = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 6;
            // Aims near the ball's centre at (1, 2, 3), up to half a unit off in x and y, so that
            // there are both hits and near misses. The length of 1 makes the distances below world
            // units.
            var direction = (new Vector3(1, 2, 3) + new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, 0) - origin).Normalized();
            var expected = float.PositiveInfinity;
            for (var t = 0; t < triangles.Length; t += 3)
            {
                Vector3 Corner(int corner) => Vector3.Transform(mesh.Positions[triangles[t + corner]], toWorld);
                var (a, b, c) = (Corner(0), Corner(1), Corner(2));
                var normal = Vector3.Cross(b - a, c - a);
                // The order of the corners gives the side a triangle faces. One that faces along
                // the ray or lies edge-on is no front, and skipping it also avoids a division by
                // zero below.
                if (Vector3.Dot(normal, direction) >= 0) continue;
                // The distance along the ray to the plane of the triangle. The point there is
                // inside if it lies on the inner side of all three edges.
                var distance = Vector3.Dot(a - origin, normal) / Vector3.Dot(direction, normal);
                var point = origin + direction * distance;
                bool IsInside(Vector3 from, Vector3 to) => Vector3.Dot(Vector3.Cross(to - from, point - from), normal) >= 0;
                if (distance >= 0 && IsInside(a, b) && IsInside(b, c) && IsInside(c, a)) expected = Math.Min(expected, distance);
            }
            var found = RayCasts.Cast(origin, direction, out var hit);
            // The expected distance stays infinite if no triangle was hit, which must agree with a
            // miss.
            Assert.Equal(float.IsFinite(expected), found);
            if (!found) continue;
            hits++;
            Assert.Equal(expected, hit.Distance, 0.001);
            // Triangle counts whole triangles, so its corners start at three times that index.
            // Blending their coordinates with the weights in Corners also proves that the weights
            // are in the order of the corners.
            var (x, y, z) = (triangles[hit.Triangle * 3], triangles[hit.Triangle * 3 + 1], triangles[hit.Triangle * 3 + 2]);
            var uv = mesh.Uv[x] * hit.Corners.X + mesh.Uv[y] * hit.Corners.Y + mesh.Uv[z] * hit.Corners.Z;
            Assert.True((uv - hit.Uv).Length() < 0.0001f);
        }
        // Without enough hits the comparisons above would prove little.
        Assert.True(hits > 50);
    }
}
