using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Wardrobe;

namespace Moxaris.ContentBuilder.Templates;

/// <summary>Designs are cut from garments: what hides a part of such a garment hides the same cloth of the designs.</summary>
internal sealed class DesignsBelow
{
    /// <summary>So near each other, two triangles are the same cloth.</summary>
    private const float Same = 0.004f;

    /// <summary>For each garment's slot the slots of its designs, with the garment's triangle for each of theirs, or -1.</summary>
    private readonly ILookup<string, (string Slot, int[] Triangles)> designs;

    private readonly Dictionary<HiddenTriangles[], HiddenTriangles[]> known = [];

    public DesignsBelow(CharacterPackage[] wardrobe, IEnumerable<(Garment Garment, SlotDataAsset Element)> elements)
    {
        var garments = wardrobe.SelectMany(package => package.Slots).DistinctBy(slot => slot.Name).ToDictionary(slot => slot.Name, slot => slot.MeshData!);
        designs = elements.AsParallel().AsOrdered()
            .Select(one => (Garment: Wearable.SlotName(one.Garment.Style), one.Element))
            .Where(one => garments.ContainsKey(one.Garment))
            .Select(one => (one.Garment, one.Element.Name, Triangles: Match(one.Element.MeshData!, garments[one.Garment])))
            .ToLookup(one => one.Garment, one => (one.Name, one.Triangles));
    }

    /// <summary>These, and what they mean for designs.</summary>
    public HiddenTriangles[] Add(HiddenTriangles[] hides) => known.TryGetValue(hides, out var all) ? all : known[hides] =
    [
        .. hides,
        .. from hide in hides
           from design in designs[hide.Slot]
           select new HiddenTriangles(design.Slot,
               Enumerable.Range(0, design.Triangles.Length).Where(i => hide.Triangles.Contains(design.Triangles[i])).ToHashSet()),
    ];

    private static int[] Match(MeshData element, MeshData garment)
    {
        var cells = Middles(garment).Select((middle, i) => (middle, i)).ToLookup(one => Cell(one.middle));
        return [.. Middles(element).Select(middle =>
        {
            var (nearest, distance) = (-1, Same);
            for (var corner = 0; corner < 27; corner++)
                foreach (var (other, i) in cells[Cell(middle) + new Vector3(corner % 3 - 1, corner / 3 % 3 - 1, corner / 9 - 1)])
                    if (Vector3.Distance(middle, other) is var away && away < distance) (nearest, distance) = (i, away);
            return nearest;
        })];

        static Vector3 Cell(Vector3 place) => Vector3.Round(place / Same);
    }

    private static IEnumerable<Vector3> Middles(MeshData mesh) =>
        mesh.Submeshes[0].Chunk(3).Select(corners => corners.Aggregate(Vector3.Zero, (sum, corner) => sum + mesh.Vertices[corner]) / 3);
}
