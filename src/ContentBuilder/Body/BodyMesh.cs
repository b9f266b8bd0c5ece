using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>How a shape moves the points and normals of a part.</summary>
public sealed record Shape(string Name, Vector3[] Points, Vector3[] Normals);

/// <summary>A part of the body as the app draws it.</summary>
public sealed record BodyPart(string Name, Vector3[] Points, Vector3[] Normals, Vector2[] Uvs, int[] Triangles, (int Bone, float Weight)[][] Bones)
{
    public List<Shape> Shapes { get; } = [];

    /// <summary>The same part in another shape; the difference becomes a blend shape.</summary>
    public void AddShape(string name, BodyPart other) => Shapes.Add(new(name,
        [.. other.Points.Zip(Points, (to, from) => to - from)], [.. other.Normals.Zip(Normals, (to, from) => to - from)]));
}

/// <summary>The parts of a body: head, body, eyes, lashes and brows.</summary>
public sealed class BodyMesh
{
    /// <summary>The points of the skin, each once for every place that it has on the texture.</summary>
    private readonly record struct Corner(int Point, Vector2 Uv);

    private readonly Skin source = Skin.Build(new());
    private readonly List<(string Name, Corner[] Corners, int[] Triangles)> skins = [];
    private readonly BoneMix[] bones;
    private readonly Brows brows;

    private BodyMesh()
    {
        bones = source.Bones();
        brows = new(source);
        skins.Add(Cut("headOnly_geo", face => face.Chart is Chart.Head or Chart.Ear));
        skins.Add(Cut("body_geo", face => face.Chart is not (Chart.Head or Chart.Ear)));
    }

    /// <summary>The parts with all their shapes.</summary>
    public static BodyPart[] Build()
    {
        var mesh = new BodyMesh();
        var parts = mesh.Parts(mesh.source);
        var shapes = Variations.All.AsParallel().AsOrdered().Select(variation => (variation, Parts: mesh.Parts(Skin.Build(variation.Shape)))).ToArray();
        foreach (var (variation, shaped) in shapes)
            foreach (var name in variation.On)
                parts.Single(part => part.Name == name).AddShape(variation.NameOn(name), shaped.Single(part => part.Name == name));
        foreach (var eye in parts.Where(part => part.Name is Eyes.Left or Eyes.Right)) Eyes.AddLooks(eye);
        return parts;
    }

    private BodyPart[] Parts(Skin skin) =>
    [
        .. skins.Select(part => new BodyPart(part.Name,
            [.. part.Corners.Select(corner => skin.Points[corner.Point])], [.. part.Corners.Select(corner => skin.Normals[corner.Point])],
            [.. part.Corners.Select(corner => corner.Uv)], part.Triangles, [.. part.Corners.Select(corner => bones[corner.Point].Strongest())])),
        Eyes.Build(Eyes.Left), Eyes.Build(Eyes.Right), Lashes.Build(skin), brows.Build(skin),
    ];

    private (string, Corner[], int[]) Cut(string name, Func<Face, bool> belongs)
    {
        var (corners, indices, triangles) = (new List<Corner>(), new Dictionary<(int, int, int), int>(), new List<int>());
        int Index(int point, Vector2 uv)
        {
            var key = (point, (int)MathF.Round(uv.X * 8192), (int)MathF.Round(uv.Y * 8192));
            if (indices.TryGetValue(key, out var index)) return index;
            corners.Add(new(point, uv));
            return indices[key] = corners.Count - 1;
        }
        foreach (var face in source.Faces.Where(belongs))
        {
            int[] four = [.. face.Corners.Select((point, i) => Index(point, Unwrap.Uv(face.Chart, face.Places[i], face.Mirrored)))];
            triangles.AddRange([four[0], four[1], four[2], four[0], four[2], four[3]]);
        }
        return (name, [.. corners], [.. triangles]);
    }
}
