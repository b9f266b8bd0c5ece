/*
 * Builds the skin at rest, cuts it into head and body, and adds eyes, lashes, brows and teeth.
 * Each variation is built as a whole skin of its own and read through the same corner lists, so a
 * vertex number means the same spot in both, and the difference becomes a blend shape. The cuts
 * must come first, as later steps read the lists they leave.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>The body at rest: head, body, eyes, lashes and brows with all their shapes, and what clothes are fitted by.</summary>
public sealed class BodyMesh
{
    /// <summary>A point of the skin, once for every place that it has on the texture.</summary>
    private readonly record struct Corner(int Point, Vector2 Uv);

    private readonly Skin source = Skin.Build(new());
    private readonly List<(string Name, Corner[] Corners, int[] Triangles, BoneWeight[] Weights)> skins = [];
    private readonly Brows brows;

    private BodyMesh()
    {
        brows = new(source);
        BoneWeight[] bones = [.. source.Bones().Select(mix => mix.Strongest())];
        // The order counts: the head becomes skins[0] and the body skins[1], as the seam below
        // expects.
        Cut("headOnly_geo", bones, face => face.Chart is Chart.Head or Chart.Ear);
        Cut("body_geo", bones, face => face.Chart is not (Chart.Head or Chart.Ear));
        Parts = Shaped(source);

        // Workers only read the cut lists; parts change in the loop below, one by one. AsOrdered
        // keeps the blend shapes in the order of the variations.
        var shapes = Variations.All.AsParallel().AsOrdered().Select(variation =>
        {
            var skin = Skin.Build(variation.Shape);
            return (variation, Skin: skin, Parts: Shaped(skin));
        }).ToArray();
        var neck = skins[1].Corners.Select(corner => corner.Point).ToHashSet();
        // Positions in the head's corner list, not skin points: a point with two places on the
        // texture gives two.
        var seam = skins[0].Corners.Index().Where(corner => neck.Contains(corner.Item.Point)).Select(corner => corner.Index).ToHashSet();
        foreach (var (variation, _, shaped) in shapes)
        {
            // If the body has the shape too, both sides of the neck move together and nothing
            // needs holding.
            var still = variation.On.Contains(skins[1].Name) ? null : seam;
            foreach (var name in variation.On)
                Part(name).AddShape(variation.NameOn(name), shaped.Single(part => part.Name == name), name == skins[0].Name ? still : null);
        }
        Eyes.AddLooks(Part(Eyes.Left));
        Eyes.AddLooks(Part(Eyes.Right));
        Refitting = RefittingPoints.Choose([
            ("source", source),
            .. shapes.Where(shape => shape.variation.Name is "male" or "female").Select(shape => (shape.variation.Name, shape.Skin)),
        ]);
    }

    public BodyPart[] Parts { get; }

    public RefittingPoints[] Refitting { get; }

    public BodyPart Part(string name) => Parts.Single(part => part.Name == name);

    public static BodyMesh Build() => new();

    private BodyPart[] Shaped(Skin skin) =>
    [
        .. skins.Select(part => BodyPart.Create(part.Name, [.. part.Corners.Select(corner => skin.Points[corner.Point])],
            [.. part.Corners.Select(corner => skin.Normals[corner.Point])], [.. part.Corners.Select(corner => corner.Uv)], part.Triangles, part.Weights)),
        Eyes.Build(Eyes.Left), Eyes.Build(Eyes.Right), Lashes.Build(skin), brows.Build(skin), Teeth.Build(skin),
    ];

    private void Cut(string name, BoneWeight[] bones, Func<Face, bool> belongs)
    {
        var (corners, indices, triangles) = (new List<Corner>(), new Dictionary<(int, int, int), int>(), new List<int>());
        int Index(int point, Vector2 uv)
        {
            // Places that round to the same 1/8192 share a vertex: 0.25 and 0.25003 both give
            // 2048.
            var key = (point, (int)MathF.Round(uv.X * 8192), (int)MathF.Round(uv.Y * 8192));
            if (indices.TryGetValue(key, out var index)) return index;
            corners.Add(new(point, uv));
            return indices[key] = corners.Count - 1;
        }
        foreach (var face in source.Faces.Where(belongs))
        {
            int[] four = [.. face.Corners.Select((point, i) => Index(point, Unwrap.Uv(face.Chart, face.Places[i], face.Mirrored)))];
            // Cuts the quad from its first to its third corner; both halves keep its winding.
            triangles.AddRange([four[0], four[1], four[2], four[0], four[2], four[3]]);
        }
        // Weights go by skin point, so copies along a texture seam bend alike.
        skins.Add((name, [.. corners], [.. triangles], [.. corners.Select(corner => bones[corner.Point])]));
    }
}
