using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.ContentBuilder.Wardrobe.Accessories;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>A way to wear hair. Its colour comes from the avatar.</summary>
public sealed record Hairstyle
{
    /// <summary>Hair that reaches the shoulders makes room for what they wear.</summary>
    private const float Shoulders = 1.46f;

    private const string BelowHat = "hair_geo_blendShape.hide", OnPack = "refitting.over.bag1";

    public required string Style { get; init; }

    public required string Name { get; init; }

    /// <summary>What grows out of the scalp, inner things first.</summary>
    public Action<Comb, HairMesh> Grow { get; init; } = (_, _) => { };

    /// <summary>The same tied below a hat, if it is tied where a hat sits.</summary>
    public Action<Comb, HairMesh>? UnderHat { get; init; }

    /// <summary>The direction in which hair lies on the skin.</summary>
    public Func<Vector3, Vector3> Lie { get; init; } = place => Vector3.Normalize(place - Scalp.Crown);

    /// <summary>How far short hair stands up from the skin, from 0 to 1. What is combed flat shines as the locks do.</summary>
    public float Stand { get; init; } = 0.5f;

    /// <summary>How much of the skin short hair covers, from 0 to 1.</summary>
    public float Density { get; init; } = 1;

    /// <summary>Whether short hair shows before the ears. Beside long locks it would look shaved.</summary>
    public bool HasSideburns { get; init; } = true;

    /// <summary>The share of short hair that is left at a place, where a parting shows the skin.</summary>
    public Func<Vector3, float> Parting { get; init; } = _ => 1;

    /// <summary>How long short hair is, in metres.</summary>
    public float Length { get; init; } = 0.004f;

    /// <summary>How far short hair stands off the skin, as a woolly mass below curls.</summary>
    public Func<Vector3, float> Thickness { get; init; } = _ => 0;

    /// <summary>Metres from the hairline to where hair grows densely.</summary>
    public float Fade { get; init; } = 0.016f;

    /// <summary>What its locks look like. They are dark at a parting; what is combed back begins as light as it goes on.</summary>
    public IHairPicture Picture { get; init; } = HairPainter.Straight(rootShade: 0.55f);

    /// <summary>How loose hair swings; none for hair that doesn't, or that hangs in one piece.</summary>
    public Curtain? Curtain { get; init; }

    public CharacterPackage Make(BodySurface body)
    {
        var cap = Scalp.Cap(body);
        var pattern = Pattern.Of(cap, Scalp.Piece, hasCentreSeam: false);
        var room = new HatRoom(body, isTied: UnderHat != null);
        var (mesh, belowHat, tail) = On("common", Grow);
        var lowTail = tail;
        if (UnderHat != null) (_, belowHat, lowTail) = On("common", UnderHat);
        var loose = Curtain ?? (ILoose?)tail;
        var strands = loose == null ? null : new StrandBones(Style, loose.Strands(mesh), loose.Swing);
        var data = Sew(mesh, belowHat, body, loose, strands);
        if (mesh.Positions.Min(place => place.Y) < Shoulders)
            data.BlendShapes.AddRange(((string[])["male", "female", "collar", "hood"])
                .AsParallel()
                .AsOrdered()
                .SelectMany(Refitted));
        // Short hair fits every build as it is. Without the shapes the app would see to that.
        else data.BlendShapes.AddRange([new("refitting.male", [], []), new("refitting.female", [], [])]);
        if (tail is { IsBehind: true })
        {
            var onPack = tail.MovesBehind(Bags.Top, Bags.Back, mesh.Positions);
            data.BlendShapes.Add(BlendShape.FromAll(OnPack, onPack));
            // Tied below a hat, it hangs nearer to the neck.
            data.BlendShapes.Add(BlendShape.FromAll(ShapeVariants.Name(OnPack, BelowHat),
                [.. lowTail!.MovesBehind(Bags.Top, Bags.Back, belowHat).Zip(onPack, (to, from) => to - from)]));
        }
        return Pack(data, HairPainter.Paint(Style, Picture, new ShortHairs(cap, pattern, Picture, Length, Cover, Lie, Stand)), strands?.Recipe);

        // The same hair where something else is below it, and how it lies there under a hat.
        BlendShape[] Refitted(string name)
        {
            var (other, hat, _) = On(name, Grow);
            if (UnderHat != null) hat = On(name, UnderHat).BelowHat;
            var (moves, plainHat) = (Moves(other.Positions, mesh.Positions), Moves(belowHat, mesh.Positions));
            return
            [
                BlendShape.FromAll("refitting." + name, moves, Moves(other.Normals, mesh.Normals)),
                BlendShape.FromAll(ShapeVariants.Name("refitting." + name, BelowHat), Moves(Moves(Moves(hat, mesh.Positions), moves), plainHat)),
            ];
        }

        (Mesh Mesh, Vector3[] BelowHat, Tail? Tail) On(string ground, Action<Comb, HairMesh> grow)
        {
            var hair = new HairMesh(room);
            hair.Add(cap, pattern, Thickness);
            grow(new(Collars.Below(body, ground)), hair);
            return (hair.Finish(), hair.BelowHat, hair.Tail);
        }
    }

    private static Vector3[] Moves(Vector3[] to, Vector3[] from) => [.. to.Zip(from, (end, begin) => end - begin)];

    private float Cover(Vector3 place) =>
        Density * Parting(place) * MathF.Min(Soft.Step(0, Fade, Scalp.Line(place)), Soft.Step(0, 0.4f * Fade, Scalp.AroundEar(place)))
            * (HasSideburns ? 1 : 1 - Soft.Step(1.660f, 1.635f, place.Y) * Soft.Step(0.045f, 0.065f, place.Z));

    private static MeshData Sew(Mesh mesh, Vector3[] belowHat, BodySurface body, ILoose? loose, StrandBones? strands)
    {
        var triangles = mesh.Submeshes[0];
        var data = new MeshData
        {
            Vertices = mesh.Positions,
            Normals = mesh.Normals,
            Tangents = mesh.Tangents,
            Uv0 = mesh.Uv,
            Submeshes = [.. mesh.Submeshes],
            Bones = [.. Skeleton.MeshBones, .. strands?.Bones ?? []],
            Weights = [.. mesh.Positions.AsParallel().AsOrdered().Select((place, i) =>
                strands == null ? Follow(body, place) : strands.Follow(Follow(body, loose!.Around(i, place)), Held(loose.Hold(i, place), loose, body, place)))],
            BlendShapes = [BlendShape.FromAll(BelowHat, [.. belowHat.Zip(mesh.Positions, (to, from) => to - from)])],
        };
        // Locks are seen from both sides, so they shade from both sides too.
        var blocker = new MeshData
        {
            Vertices = [.. data.Vertices, .. body.Points], Normals = [], Tangents = [], Uv0 = [], Bones = [], Weights = [],
            Submeshes = [[
                .. triangles,
                .. triangles.Select((_, i) => triangles[i / 3 * 3 + 2 - i % 3]),
                .. body.Triangles.Select(corner => corner + data.Vertices.Length),
            ]],
        };
        var shades = Occlusion.Find([data], [blocker], 0.6f)[0];
        // Single hairs at the hairline are as light as the skin around them, though locks begin right above: else they look like stitches.
        Parallel.For(0, shades.Length, i =>
        {
            if (Scalp.Edge(data.Vertices[i]) < 0.02f && body.Distance.At(data.Vertices[i], out _) < 0.003f) shades[i] = uint.MaxValue;
        });
        return data.With(shades);
    }

    /// <summary>Short hair swings towards the head, too. What lies on the skin would go through it, so it stays, and the hair above it swings.</summary>
    private static IEnumerable<Hold> Held(IEnumerable<Hold> holds, ILoose loose, BodySurface body, Vector3 place)
    {
        if (loose.Swing.Weight > 0) return holds;
        var free = Soft.Step(0, 0.028f, body.Distance.At(place, out _));
        return holds.Select(hold => hold with { Share = hold.Share * free });
    }

    /// <summary>Hair on the head follows the head; what hangs lower lies on neck and back. Shoulders that rise take with them what lies on them.</summary>
    private static BoneWeight Follow(BodySurface body, params Vector3[] places) =>
        places.Aggregate(new BoneMix(), (mix, place) => mix.Add(Mix(body, place), 1f / places.Length)).Strongest();

    private static BoneMix Mix(BodySurface body, Vector3 place)
    {
        var low = MathF.Max(Soft.Step(1.53f, 1.40f, place.Y), Soft.Step(1.54f, 1.46f, place.Y) * Soft.Step(0.090f, 0.020f, body.Distance.At(place, out _)));
        return low <= 0 ? BoneMix.Of("Head") : BoneMix.Lerp(BoneMix.Of("Head"), Around(body, place), low);
    }

    /// <summary>The bones of the skin around a place: loose hair bends less than a joint below it.</summary>
    private static BoneMix Around(BodySurface body, Vector3 place)
    {
        const float Reach = 0.035f;
        Vector3[] ways = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];
        return ways.Aggregate(new BoneMix(), (mix, way) => mix.Add(body.Bones[body.Nearest(place + way * Reach)], 1f / ways.Length));
    }

    private CharacterPackage Pack(MeshData mesh, (Texture Control, Texture Flow, Texture Normals) textures, DataAsset? recipe)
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
            Extras = recipe == null ? [] : [recipe],
            Facts = new() { ["subcategory"] = "hair" },
        };
    }
}
