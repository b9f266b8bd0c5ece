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

    public required string Style { get; init; }

    /// <summary>What grows out of the scalp, inner things first.</summary>
    public Action<Comb, HairMesh> Grow { get; init; } = (_, _) => { };

    /// <summary>Metres to where skin shows between the hair.</summary>
    public Func<Vector3, float> Parting { get; init; } = _ => 1;

    /// <summary>The direction in which hair lies on the skin.</summary>
    public Func<Vector3, Vector3> Lie { get; init; } = place => Vector3.Normalize(place - Scalp.Crown);

    /// <summary>How much of the skin short hair covers, from 0 to 1.</summary>
    public float Density { get; init; } = 1;

    /// <summary>How far short hair stands off the skin, as a woolly mass below curls.</summary>
    public float Thickness { get; init; }

    /// <summary>Metres from the hairline to where hair grows densely.</summary>
    public float Fade { get; init; } = 0.012f;

    public CharacterPackage Make(BodySurface body)
    {
        var cap = Scalp.Cap(body);
        var pattern = new Pattern(cap, Scalp.Piece, false);
        var mesh = new HairMesh();
        mesh.Add(cap, pattern, Thickness);
        Grow(new(body), mesh);
        var textures = HairPainter.Paint(Style, new(cap, pattern, Cover, Lie));
        return Pack(Sew(mesh.Finish(), body), textures);
    }

    private float Cover(Vector3 place)
    {
        // Both sides of the scalp share a picture: a parting on one side is on the other too, below the hair.
        var parting = MathF.Min(Parting(place), Parting(place with { X = -place.X }));
        return MathF.Min(Density * Soft.Step(0, Fade, Scalp.Edge(place)), float.Lerp(0.45f, 1, Soft.Step(0.001f, 0.005f, parting)));
    }

    private static MeshData Sew(Mesh mesh, BodySurface body)
    {
        var triangles = mesh.Submeshes[0];
        var data = new MeshData
        {
            Vertices = mesh.Positions,
            Normals = mesh.Normals,
            Tangents = mesh.Tangents,
            Uv0 = mesh.Uv,
            Submeshes = [.. mesh.Submeshes],
            Bones = Skeleton.MeshBones,
            Weights = [.. mesh.Positions.AsParallel().AsOrdered().Select(place => Follow(body, place))],
            BlendShapes = [BlendShape.FromAll("hair_geo_blendShape.hide", [.. mesh.Positions.Select(place => Flattened(body, place) - place)])],
        };
        // Locks are seen from both sides, so they shade from both sides too.
        var blocker = new MeshData
        {
            Vertices = [.. data.Vertices, .. body.Points], Normals = [], Tangents = [], Uv0 = [], Bones = [], Weights = [],
            Submeshes = [[.. triangles, .. triangles.Select((_, i) => triangles[i / 3 * 3 + 2 - i % 3]), .. body.Triangles.Select(corner => corner + data.Vertices.Length)]],
        };
        return data.With(Occlusion.Find([data], [blocker], 0.6f)[0]);
    }

    /// <summary>Hair on the head follows the head; what hangs lower lies on neck and back.</summary>
    private static BoneWeight Follow(BodySurface body, Vector3 place)
    {
        var low = Soft.Step(1.53f, 1.40f, place.Y);
        return (low <= 0 ? BoneMix.Of("Head") : BoneMix.Lerp(BoneMix.Of("Head"), body.Bones[body.Nearest(place)], low)).Strongest();
    }

    private static Vector3 Flattened(BodySurface body, Vector3 place)
    {
        var share = Soft.Step(HatLine - 0.08f, HatLine + 0.005f, place.Y);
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
