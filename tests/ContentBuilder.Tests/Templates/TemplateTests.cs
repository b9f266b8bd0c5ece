/*
 * Checks that the interchangeable lower parts of a skirt template join its waist exactly, at rest
 * and in each blend shape of the waist, and that no part of the texture is used on both the left
 * and the right.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Templates;
using Moxaris.ContentBuilder.Tests.Wardrobe;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Tests.Templates;

public class TemplateTests
{
    [Fact]
    public void Whatever_is_chosen_meets_without_a_gap_and_shows_prints_the_right_way_round()
    {
        var (splits, hides) = TemplateContent.All.Single(template => template.AssetId == "skirt-0001").Make(WardrobeTests.Body);
        var waist = splits[0][0].Slots[0].MeshData!;
        foreach (var mesh in splits[1].Select(element => element.Slots[0].MeshData!))
        {
            // Intersect needs equal coordinates, so a seam that is off by a rounding error shares
            // no points and fails the range.
            var seam = mesh.Vertices.Intersect(waist.Vertices).ToArray();
            Assert.InRange(seam.Length, 30, 300);
            // Also on men, on women and on those who sit.
            foreach (var shape in waist.BlendShapes) Assert.Equal(Moves(waist, shape.Name, seam), Moves(mesh, shape.Name, seam));
            // Groups vertices by their point in the texture and notes on which side of the body
            // they are. A point used on both sides would show a print mirrored on one of them.
            // Vertices within 1 cm of the middle are left out.
            var sides = mesh.Vertices.Zip(mesh.Uv0).Where(vertex => MathF.Abs(vertex.First.X) > 0.01f)
                .ToLookup(vertex => vertex.Second, vertex => vertex.First.X > 0);
            Assert.All(sides, place => Assert.Single(place.Distinct()));
        }
        Assert.Contains(hides, hide => hide.Slot == "body_geo");
    }

    /// <summary>
    /// Gives the movements in the order of the places, so that two meshes with different numbering
    /// can be compared. Places that the shape doesn't move give zero.
    /// </summary>
    private static Vector3[] Moves(MeshData mesh, string shape, Vector3[] places)
    {
        var found = mesh.BlendShapes.Single(known => known.Name == shape);
        var moves = found.Vertices.Zip(found.Positions).ToDictionary(move => move.First, move => move.Second);
        return [.. places.Select(place => moves.GetValueOrDefault(Array.IndexOf(mesh.Vertices, place)))];
    }
}
