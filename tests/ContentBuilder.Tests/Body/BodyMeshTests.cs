/*
 * Checks the built body as pure geometry, without drawing it: its size, the seam between head and
 * body, the layout of the texture, and which places blend shapes leave alone. The tests read one
 * shared mesh and must not change it. Delta turns the sparse blend shapes into a movement for one
 * vertex, and Hit turns a point of the texture into a place on the skin.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Tests.Body;

public class BodyMeshTests
{
    /// <summary>
    /// Static, because xUnit makes a new instance of the class for each test and the body would
    /// otherwise be built each time.
    /// </summary>
    private static readonly BodyMesh Mesh = BodyMesh.Build();

    private static readonly MeshData[] Parts = [.. Mesh.Parts.Select(part => part.Mesh)];

    private static MeshData Part(string name) => Mesh.Part(name).Mesh;

    [Fact]
    public void Fits_the_limits_of_a_body()
    {
        Assert.InRange(Parts.Sum(part => part.Vertices.Length), 10_000, 15_000);
        Assert.InRange(Skeleton.TPose("unified").Human.Bones.Count, 50, 80);
        var heights = Parts.SelectMany(part => part.Vertices).Select(point => point.Y).ToArray();
        Assert.InRange(heights.Max() - heights.Min(), 1.74f, 1.76f);
        // The dot product with One adds up the four weights of a vertex. They must make 1, or the
        // vertex would be scaled as bones move it.
        Assert.All(Parts, part => Assert.All(part.Weights, weight => Assert.Equal(1, Vector4.Dot(weight.Weights, Vector4.One), 0.001f)));
    }

    [Fact]
    public void Each_bone_is_the_opposite_of_its_opposite() =>
        Assert.All(Enumerable.Range(0, Skeleton.Bones.Length), bone => Assert.Equal(bone, Skeleton.Opposite(Skeleton.Opposite(bone))));

    [Fact]
    public void Head_and_body_meet_without_a_seam()
    {
        var body = Part("body_geo");
        // Groups the body's vertices by exact position, so a head vertex counts as shared only if
        // its coordinates are equal to the last bit.
        var points = body.Vertices.Select((point, i) => (point, i)).ToLookup(pair => pair.point, pair => pair.i);
        var head = Part("headOnly_geo");
        var shared = Enumerable.Range(0, head.Vertices.Length).Where(i => points.Contains(head.Vertices[i])).ToArray();
        Assert.InRange(shared.Length, 40, 80);
        foreach (var i in shared)
        {
            // Several body vertices can lie at one place; the first stands for them.
            var other = points[head.Vertices[i]].First();
            Assert.Equal(body.Normals[other], head.Normals[i]);
            Assert.Equal(body.Weights[other], head.Weights[i]);
            // If the body lacks a shape that the head has, Find gives null and Delta zero, so the
            // head's shape must then leave the seam where it is.
            foreach (var shape in head.BlendShapes) Assert.Equal(Delta(body.BlendShapes.Find(s => s.Name == shape.Name), other), Delta(shape, i));
        }
    }

    /// <summary>Pictures of tattoos are placed by these points of the texture; what lies there is given in metres.</summary>
    [Theory]
    [InlineData("left forearm", .91f, .75f, -.64f, 1.36f, -.60f, -.48f, 1.46f, .10f)]
    [InlineData("left outer arm", .91f, .87f, -.40f, 1.38f, -.06f, -.22f, 1.46f, .08f)]
    [InlineData("right outer thigh", .59f, .44f, .13f, .60f, -.06f, .20f, .80f, .08f)]
    [InlineData("above the right knee", .61f, .39f, .10f, .53f, -.02f, .19f, .66f, .12f)]
    [InlineData("left calf", .89f, .28f, -.18f, .30f, -.12f, -.09f, .46f, .0f)]
    [InlineData("below the left knee", .80f, .24f, -.16f, .26f, -.04f, -.06f, .44f, .08f)]
    [InlineData("lower back", .53f, .72f, -.05f, .96f, -.10f, .05f, 1.12f, .0f)]
    [InlineData("lower stomach", .18f, .70f, -.05f, .96f, .08f, .05f, 1.08f, .18f)]
    public void Tattoos_land_where_they_belong(string place, float u, float v, float x0, float y0, float z0, float x1, float y1, float z1)
    {
        var body = Part("body_geo");
        // Hit gives null for triangles that don't contain the point, and OfType drops these.
        // Single then demands one place on the skin: if two parts of the body shared this bit of
        // the texture, a tattoo would show up twice.
        var hits = body.Submeshes[0].Chunk(3).Select(corners => Hit(body, corners, new(u, v))).OfType<Vector3>().Distinct();
        var hit = Assert.Single(hits);
        Assert.True(hit.X >= x0 && hit.X <= x1 && hit.Y >= y0 && hit.Y <= y1 && hit.Z >= z0 && hit.Z <= z1, $"{place} is at {hit}");
    }

    [Fact]
    public void Hats_glasses_and_earrings_fit_every_shape()
    {
        var head = Part("headOnly_geo");
        foreach (var shape in head.BlendShapes)
        {
            for (var i = 0; i < head.Vertices.Length; i++)
            {
                var point = head.Vertices[i];
                // Three regions must stay put: above 1.70 m, more than 8.5 cm to either side, and
                // a strip on the midline between 1.612 and 1.63 m. A vertex at X 0.005 and Y 1.62
                // is fixed, while one at X 0.02 and the same height may move.
                var isFixed = point.Y > 1.70f || MathF.Abs(point.X) > .085f || (MathF.Abs(point.X) < .008f && point.Y is > 1.612f and < 1.63f);
                if (isFixed) Assert.True(Delta(shape, i).Length() < .001f, $"{shape.Name} moves {point} by {Delta(shape, i)}");
            }
        }
    }

    [Fact]
    public void Clothes_find_the_same_points_on_every_body()
    {
        var bodies = Mesh.Refitting;
        Assert.Equal(["source", "male", "female"], bodies.Select(body => body.Vector));
        for (var mesh = 0; mesh < 7; mesh++)
        {
            var (name, points) = bodies[0].Meshes[mesh];
            Assert.InRange(points.Length, 150, 500);
            Assert.Equal(points.Length, points.Distinct().Count());
            foreach (var body in bodies.Skip(1))
            {
                Assert.Equal(name, body.Meshes[mesh].Mesh);
                // Points are paired by index, so the order must be the same for each body. Paired
                // points may lie less than 5 cm apart.
                Assert.All(points.Zip(body.Meshes[mesh].Points), pair => Assert.True(Vector3.Distance(pair.First, pair.Second) < .05f));
            }
        }
    }

    /// <summary>
    /// A shape lists only the vertices it moves. The binary search needs that list in ascending
    /// order; a vertex that isn't in it, or a missing shape, gives zero.
    /// </summary>
    private static Vector3 Delta(BlendShape? shape, int vertex) =>
        shape != null && Array.BinarySearch(shape.Vertices, vertex) is >= 0 and var i ? shape.Positions[i] : Vector3.Zero;

    /// <summary>
    /// Finds the weights of the three corners from signed areas in the texture. With corners (0,0),
    /// (1,0), (0,1) and the point (0.25, 0.5), area is 1, second 0.25 and third 0.5, which leaves
    /// 0.25 for the first corner. The same weights then blend the corners' places on the body.
    /// </summary>
    private static Vector3? Hit(MeshData part, int[] corners, Vector2 uv)
    {
        var (a, b, c) = (part.Uv0[corners[0]], part.Uv0[corners[1]], part.Uv0[corners[2]]);
        var area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        var second = ((uv.X - a.X) * (c.Y - a.Y) - (uv.Y - a.Y) * (c.X - a.X)) / area;
        var third = ((b.X - a.X) * (uv.Y - a.Y) - (b.Y - a.Y) * (uv.X - a.X)) / area;
        // Written as a negation so that NaN, which comes from a triangle without area in the
        // texture, is turned down too.
        if (!(second >= 0 && third >= 0 && second + third < 1)) return null;
        return part.Vertices[corners[0]] * (1 - second - third) + part.Vertices[corners[1]] * second + part.Vertices[corners[2]] * third;
    }
}
