using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>A way to wear hair. Its colour comes from the avatar.</summary>
public sealed record Hairstyle
{
    /// <summary>Under a hat, all hair above this height lies close to the head.</summary>
    private const float HatLine = 1.665f;

    private const float CapLift = 0.001f;

    public required string Style { get; init; }

    public Func<Comb, IEnumerable<Lock>> Locks { get; init; } = _ => [];

    /// <summary>Metres to where skin shows between the hair.</summary>
    public Func<Vector3, float> Parting { get; init; } = _ => 1;

    /// <summary>The direction in which hair lies on the skin.</summary>
    public Func<Vector3, Vector3> Lie { get; init; } = place => Vector3.Normalize(place - Scalp.Crown);

    /// <summary>How much of the skin short hair covers, from 0 to 1.</summary>
    public float Density { get; init; } = 1;

    /// <summary>Metres from the hairline to where hair grows densely.</summary>
    public float Fade { get; init; } = 0.012f;

    private sealed record Vertex(Vector3 Position, Vector3 Normal, Vector2 Uv);

    public CharacterPackage Make(BodySurface body)
    {
        var cap = Scalp.Cap(body);
        var pattern = new Pattern(cap, Scalp.Piece, false);
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        AddCap(cap, pattern, vertices, triangles);
        foreach (var lockOfHair in Locks(new(body))) Add(lockOfHair, vertices, triangles);
        var textures = HairPainter.Paint(Style, new(cap, pattern, Cover, Lie, 0.004f));
        return Pack(Sew(vertices, triangles, body), textures);
    }

    private float Cover(Vector3 place) => MathF.Min(Density * Soft.Step(0, Fade, Scalp.Edge(place)), Soft.Step(0, 0.003f, Parting(place)));

    private static void AddCap(Cloth cap, Pattern pattern, List<Vertex> vertices, List<int> triangles)
    {
        foreach (var (corner, flat) in pattern.Corners.Zip(pattern.Flat))
        {
            var point = cap.Points[corner.Point];
            vertices.Add(new(point.Place + point.Normal * CapLift, point.Normal, HairPainter.OnScalp(flat)));
        }
        triangles.AddRange(pattern.Triangles);
    }

    private static void Add(Lock strand, List<Vertex> vertices, List<int> triangles)
    {
        var first = vertices.Count;
        var across = strand.Across;
        for (var i = 0; i < strand.Way.Length; i++)
        {
            var along = Vector3.Normalize(strand.Way[Math.Min(i + 1, strand.Way.Length - 1)] - strand.Way[Math.Max(i - 1, 0)]);
            var side = Vector3.Normalize(Vector3.Cross(strand.Out[i], along));
            for (var j = 0; j <= across; j++)
            {
                var share = (float)j / across;
                var (sin, cos) = MathF.SinCos(strand.IsCord ? MathF.Tau * share : MathF.PI * (share - 0.5f) * 0.8f);
                var (offset, normal) = strand.IsCord
                    ? ((side * sin + strand.Out[i] * cos) * strand.Width[i], side * sin + strand.Out[i] * cos)
                    : (side * ((share * 2 - 1) * strand.Width[i]) + strand.Out[i] * ((cos - 1) * strand.Bulge * strand.Width[i]), strand.Out[i] * cos + side * (sin * 0.6f));
                vertices.Add(new(strand.Way[i] + offset, Vector3.Normalize(normal), HairPainter.OnStrip(strand.Strip, strand.IsCord ? 0.25f + 0.5f * share : share, float.Lerp(strand.Span.X, strand.Span.Y, i / (strand.Way.Length - 1f)))));
                if (i == 0 || j == 0) continue;
                var (a, b) = (first + (i - 1) * (across + 1) + j - 1, first + i * (across + 1) + j - 1);
                triangles.AddRange([a, b + 1, a + 1, a, b, b + 1]);
            }
        }
    }

    private static MeshData Sew(List<Vertex> vertices, List<int> triangles, BodySurface body)
    {
        var mesh = new Mesh { Positions = [.. vertices.Select(vertex => vertex.Position)], Normals = [.. vertices.Select(vertex => vertex.Normal)], Uv = [.. vertices.Select(vertex => vertex.Uv)] };
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateTangents();
        var data = new MeshData
        {
            Vertices = mesh.Positions,
            Normals = mesh.Normals,
            Tangents = mesh.Tangents,
            Uv0 = mesh.Uv,
            Submeshes = [.. mesh.Submeshes],
            Bones = Skeleton.MeshBones,
            Weights = [.. vertices.AsParallel().AsOrdered().Select(vertex => Follow(body, vertex.Position))],
            BlendShapes = [BlendShape.FromAll("hair_geo_blendShape.hide", [.. mesh.Positions.Select(place => Flattened(body, place) - place)])],
        };
        // Locks are seen from both sides, so they shade from both sides too.
        var blocker = new MeshData
        {
            Vertices = [.. data.Vertices, .. body.Points], Normals = [], Tangents = [], Uv0 = [], Bones = [], Weights = [],
            Submeshes = [[.. triangles, .. triangles.Select((_, i) => triangles[i / 3 * 3 + 2 - i % 3]), .. body.Triangles.Select(corner => corner + data.Vertices.Length)]],
        };
        return data.With(Occlusion.Find([data], [blocker], 0.85f)[0]);
    }

    /// <summary>Hair on the head follows the head; what hangs lower lies on neck and back.</summary>
    private static BoneWeight Follow(BodySurface body, Vector3 place)
    {
        var low = Soft.Step(1.53f, 1.40f, place.Y);
        return (low <= 0 ? BoneMix.Of("Head") : BoneMix.Lerp(BoneMix.Of("Head"), body.Bones[body.Nearest(place)], low)).Strongest();
    }

    private static Vector3 Flattened(BodySurface body, Vector3 place)
    {
        var share = Soft.Step(HatLine - 0.02f, HatLine + 0.01f, place.Y);
        if (share <= 0) return place;
        var (at, middle) = (place, new Vector3(0, 1.65f, 0.04f));
        for (var i = 0; i < 60 && body.Distance.At(at, out _) > 0.004f; i++) at += Vector3.Normalize(middle - at) * 0.002f;
        return Vector3.Lerp(place, at, share);
    }

    private CharacterPackage Pack(MeshData mesh, (Texture Control, Texture Flow, Texture Normals) textures)
    {
        var id = Style + "_skin0000";
        var material = new PackageMaterial
        {
            // The name tells the app that the avatar's hair colour goes here.
            Name = Style + "_Hair_Tiger",
            Template = new(Shader.Get("Custom/Hair")) { Name = Style + "_Hair_Tiger" },
            TextureProperties = ["_AlbedoControlTexture", "_FlowMapTexture", "_NormalMapTexture"],
        };
        var overlay = new OverlayDataAsset { Name = id + "_overlay", Material = material, Textures = [textures.Control, textures.Flow, textures.Normals] };
        var slot = new SlotDataAsset { Name = Style + "_slot", Material = material, MeshData = mesh };
        return new()
        {
            Name = id,
            Materials = [material],
            Overlays = [overlay],
            Slots = [slot],
            Recipe = new() { Name = id + "_Recipe", WardrobeSlot = "hair", Entries = [new(slot.Name, [overlay.Name])] },
            Facts = new() { ["subcategory"] = "hair" },
        };
    }
}
