/*
 * Checks hairstyles against the body and against a jacket: how many vertices there are, how many
 * lie under the skin, and whether a collar pokes out through long hair. The body comes from
 * WardrobeTests, so it is built once for these classes.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.ContentBuilder.Wardrobe.Hair;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Physics;

namespace Moxaris.ContentBuilder.Tests.Wardrobe;

public class HairTests
{
    private static BodySurface Body => WardrobeTests.Body;

    /// <summary>But for the roots of some locks.</summary>
    [Theory]
    [InlineData("hair-0002-waves")]
    [InlineData("hair-0003-ponytail")]
    [InlineData("hair-0012-curls")]
    [InlineData("hair-0056-tikTok")]
    public void Hair_lies_on_the_skin_and_is_light_enough(string style)
    {
        var mesh = Hair(style);
        Assert.InRange(mesh.Vertices.Length, 500, 5000);
        // A negative distance is inside the body; up to 3 in 100 vertices may be there.
        Assert.InRange(mesh.Vertices.Count(place => Body.Common.Distance.At(place, out _) < 0) / (double)mesh.Vertices.Length, 0, 0.03);
    }

    /// <summary>A collar comes through where hair is between it and the neck, but none outside.</summary>
    [Fact]
    public void Long_hair_falls_over_collars()
    {
        var hair = Hair("hair-0002-waves");
        // A copy, so that moving the places leaves the mesh as it was made.
        var places = (Vector3[])hair.Vertices.Clone();
        var shape = hair.BlendShapes.Single(shape => shape.Name == "refitting.collar");
        for (var i = 0; i < shape.Vertices.Length; i++) places[shape.Vertices[i]] += shape.Positions[i];
        // Reversing the whole list of indices turns each triangle round: 0 1 2 3 4 5 becomes 5 4 3
        // 2 1 0. With both versions in the tree, a ray can meet the hair from either side.
        var tree = new TriangleTree(new() { Positions = places, Submeshes = { hair.Submeshes[0], hair.Submeshes[0].Reverse().ToArray() } });
        var jacket = WardrobeContent.Garments.Single(garment => garment.Style == "jacket-0001-biker").Make(Body)[0].Slots[0].MeshData!;
        var collar = jacket.Vertices.Where(place => place.Y > 1.42f && MathF.Abs(place.X) < 0.12f).ToArray();
        // The direction leads level outwards from an axis in the neck. A collar point counts when
        // hair lies within 5 cm on its inner side and none on its outer side; with hair on both
        // sides it is covered.
        var through = collar.Count(place => Vector3.Normalize(new(place.X, 0, place.Z - 0.01f)) is var way && Meets(place, -way) && !Meets(place, way));
        Assert.InRange(through / (double)collar.Length, 0, 0.01);

        bool Meets(Vector3 from, Vector3 way)
        {
            // Cast takes the reach by reference, so each call starts with its own.
            var reach = 0.05f;
            return tree.Cast(from, way, ref reach, out _) >= 0;
        }
    }

    private static MeshData Hair(string style) => Hairstyles.All.Single(hair => hair.Style == style).Make(Body).Slots[0].MeshData!;
}
