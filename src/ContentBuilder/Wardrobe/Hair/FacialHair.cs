using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>
/// Beards are layers of painted hairs over the lower face. The cover tells how far inside the beard a place is, in metres;
/// places are on the right side.
/// </summary>
public sealed record FacialHair(string Style, string Name, int Layers, float Density, Func<Vector3, float> Cover)
{
    private const int Width = 1024, Height = Width / 2;
    private const float Gap = 0.003f, Low = 1.47f, High = 1.64f;

    public static FacialHair[] All { get; } =
    [
        new("facialHair-0001-stubble", "Stubble", 1, 0.45f, place => MathF.Max(Jaw(place), Moustache(place))),
        new("facialHair-0002-fullBeard", "Full beard", 3, 0.95f, place => MathF.Max(Jaw(place), Moustache(place))),
        new("facialHair-0003-moustache", "Moustache", 3, 0.95f, Moustache),
        new("facialHair-0004-goatee", "Goatee", 3, 0.95f, place => MathF.Max(Chin(place), Moustache(place))),
        new("facialHair-0005-chinStrap", "Chin strap", 2, 0.95f, place => Jaw(place, lower: 0.026f)),
    ];

    public CharacterPackage Make(BodyMesh body)
    {
        var head = body.Part("headOnly_geo").Mesh;
        var all = head.Submeshes[0];
        // Ears have a place of their own on the texture.
        int[] faces = [.. Enumerable.Range(0, all.Length / 3)
            .Where(t => Enumerable.Range(t * 3, 3).Any(i => Inside(head.Vertices[all[i]]) > -0.0005f) && head.Uv0[all[t * 3]].Y <= Unwrap.HeadSize)
            .Where(t => IsOutside(head.Vertices[all[t * 3]], head.Vertices[all[t * 3 + 1]], head.Vertices[all[t * 3 + 2]]))];
        int[] used = [.. faces.SelectMany(t => all[(t * 3)..(t * 3 + 3)]).Distinct().Order()];
        var places = used.Select((old, now) => (old, now)).ToDictionary(pair => pair.old, pair => pair.now);
        int[] triangles = [.. faces.SelectMany(t => all[(t * 3)..(t * 3 + 3)]).Select(corner => places[corner])];

        // Full at the chin. Where hairs stand apart they lie on the skin, or one would look through between them beside the face.
        float Depth(int vertex) => 0.1f + 1.2f * Soft.Step(0.006f, 0.016f, Inside(head.Vertices[vertex]));
        T[] Repeat<T>(Func<int, int, T> at) => [.. Enumerable.Range(0, Layers).SelectMany(layer => used.Select(vertex => at(vertex, layer)))];
        var mesh = new Mesh
        {
            Positions = Repeat((vertex, layer) => head.Vertices[vertex]
                + head.Normals[vertex] * (0.0006f + layer * Gap * Depth(vertex)) - new Vector3(0, layer * layer * 0.0004f * Depth(vertex), 0)),
            Normals = Repeat((vertex, _) => head.Normals[vertex]),
            Uv = Repeat((vertex, _) => Flat(head.Vertices[vertex])),
        };
        mesh.Submeshes.Add([.. Enumerable.Range(0, Layers).SelectMany(layer => triangles.Select(corner => corner + layer * used.Length))]);
        mesh.RecalculateTangents();
        var data = new MeshData
        {
            Vertices = mesh.Positions, Normals = mesh.Normals, Tangents = mesh.Tangents, Uv0 = mesh.Uv, Submeshes = [.. mesh.Submeshes],
            Bones = Skeleton.MeshBones, Weights = Repeat((vertex, _) => head.Weights[vertex]),
            // A beard moves with the jaw and the lips under it, by the same names.
            BlendShapes = [
                .. head.BlendShapes
                    .Where(shape => shape.Name is "male" or "female" || shape.Name.Contains("_blendShape.mouth", StringComparison.Ordinal)
                        || shape.Name.StartsWith("jaw_", StringComparison.Ordinal) || shape.Name.StartsWith("lips_", StringComparison.Ordinal))
                    .Select(shape => shape.Vertices.Zip(shape.Positions).ToDictionary(pair => pair.First, pair => pair.Second) is var moves
                        ? BlendShape.FromAll(shape.Name, Repeat((vertex, _) => moves.GetValueOrDefault(vertex))) : shape)],
        };
        return Pack(data, Paint(new()
        {
            Vertices = [.. used.Select(vertex => head.Vertices[vertex])], Normals = [.. used.Select(vertex => head.Normals[vertex])],
            Uv0 = [.. used.Select(vertex => Flat(head.Vertices[vertex]) * new Vector2(1, (float)Height / Width))],
            Submeshes = [triangles], Tangents = [], Bones = [], Weights = [],
        }));
    }

    private float Inside(Vector3 place) => place is { Y: < High - 0.01f and > Low, Z: > 0 } ? Cover(place with { X = MathF.Abs(place.X) }) : -1;

    /// <summary>Around the head, with the chin in the middle, and up.</summary>
    private static Vector2 Flat(Vector3 place) => new(0.5f + MathF.Atan2(place.X, place.Z - 0.03f) / 4.4f, (place.Y - Low) / (High - Low));

    /// <summary>Whether one sees a triangle from before the face. Behind the corners of the mouth, hairs would grow through those outside.</summary>
    private static bool IsOutside(Vector3 a, Vector3 b, Vector3 c)
    {
        var (across, up) = (Flat(b) - Flat(a), Flat(c) - Flat(a));
        return across.X * up.Y > across.Y * up.X;
    }

    /// <param name="skin">The face below, laid flat as the picture is, in the lower half of a square.</param>
    private (Texture, Texture, Texture) Paint(MeshData skin)
    {
        var map = SurfaceMap.Draw(Width, skin);
        float[] cover = [.. map.Positions.Select((place, i) => map.IsUsed[i] ? Inside(place) : -1)];
        // A single layer is of hairs too short to lie in strands. Several hide what is behind them, where they hang below the chin.
        var (wide, tall, solid) = Layers == 1 ? (1.15f, 0.38f, 0.85f) : (0.6f, 0.09f, 2.5f);
        float Strand(int x, int y) => Noise.Layered(new(x * wide + 8 * Noise.At(new(x * 0.02f, y * 0.02f, 4)), y * tall, 2), 2);
        return (
            TexturePainter.Paint(Style + "_albedo", Width, Height, (x, y) =>
            {
                var (strand, edge) = (Strand(x, y), Soft.Step(0, 0.007f, cover[y * Width + x]));
                var bright = 0.42f + 0.75f * strand * strand;
                var thick = Math.Clamp((strand - 0.62f + 0.62f * Density * edge) * 5, 0, 1);
                // Between hairs that are just growing lie finer ones that nobody tells apart, and none is lighter than the others.
                if (Layers == 1) (bright, thick) = (0.5f, 0.32f * edge + 0.4f * thick);
                return new(bright, bright, bright, MathF.Min(1, thick * solid * MathF.Min(1, edge * 1.5f)));
            }),
            TexturePainter.Paint(Style + "_gloss", 8, 8, (_, _) => new(0, 0, 0, 0.5f), isLinear: true),
            TexturePainter.Paint(Style + "_normalAO", Width, Height,
                (x, y) => new(0.5f + (Strand(x - 1, y) - Strand(x + 1, y)) * 0.6f, 0.5f, 0.7f + 0.3f * Strand(x, y)), isLinear: true));
    }

    private CharacterPackage Pack(MeshData mesh, (Texture Albedo, Texture Gloss, Texture Normals) textures)
    {
        var id = Style + "_skin0000";
        var material = new PackageMaterial
        {
            // The name tells the app that the beard's colour goes here.
            Name = Style + "_FacialHair",
            Template = new(Shader.Get("Custom/FacialHair")) { Name = Style + "_FacialHair" },
            TextureProperties = ["_AlbedoTransparency", "_MetallicSmoothness", "_NormalAO"],
        };
        var overlay = new OverlayDataAsset { Name = id + "_overlay", Material = material, Textures = [textures.Albedo, textures.Gloss, textures.Normals] };
        var slot = new SlotDataAsset { Name = Style + "_slot", Material = material, MeshData = mesh };
        return new()
        {
            Name = id, Materials = [material], Overlays = [overlay], Slots = [slot],
            Recipe = new() { Name = id + "_Recipe", WardrobeSlot = "facialHair", Entries = [new(slot.Name, [overlay.Name])] },
            Facts = new() { ["subcategory"] = "facialHair" },
        };
    }

    /// <summary>Below a bow from the sideburns to the corners of the mouth, above the throat, and never on the lips.</summary>
    /// <param name="lower">How far below that bow it ends.</param>
    private static float Jaw(Vector3 place, float lower = 0)
    {
        var cheek = 1.564f + 0.16f * MathF.Max(0, 0.145f - place.Z) + 0.052f * Soft.Step(0.112f, 0.066f, place.Z) - lower - place.Y;
        // It thins out slowly on the cheeks.
        return MathF.Min(MathF.Min(Lips(place), place.Z - 0.048f), MathF.Min(0.45f * cheek, place.Y - 1.490f - 0.50f * MathF.Max(0, 0.115f - place.Z)));
    }

    /// <summary>
    /// Its ends hang down to the beard, and are as thin as that is beside the mouth. There is little room above the lip, so hair is dense from
    /// its edge on.
    /// </summary>
    private static float Moustache(Vector3 place) =>
        (1 + 1.5f * Soft.Step(0.034f, 0.020f, place.X)) * MathF.Min(Lips(place), MathF.Min(1.5745f - 15 * place.X * place.X - place.Y, place.Y - 1.5455f));

    private static float Chin(Vector3 place)
    {
        var round = (1 - new Vector2(place.X / 0.043f, (place.Y - 1.536f) / 0.04f).Length()) * 0.04f;
        return MathF.Min(MathF.Min(Lips(place), place.Z - 0.12f), MathF.Min(1.563f - place.Y, round));
    }

    private static float Lips(Vector3 place) => place.Z < 0.11f ? 1 : 0.0022f - Head.InsideLips(new(place.X, place.Y));
}
