using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.ContentBuilder.Wardrobe.Accessories;
using Moxaris.ContentBuilder.Wardrobe.Hair;
using Moxaris.Engine.Physics;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Fitting;

/// <summary>What somebody sees who should not: a layer through one above it, or nothing at all where hidden things would be.</summary>
/// <param name="Area">In square metres, from where most of it is seen.</param>
/// <param name="Depth">How far it stands out, in metres.</param>
/// <param name="From">Where it is seen from, in degrees from the front to the person's left.</param>
internal readonly record struct Fault(string What, string Bone, float Area, float Depth, int From);

/// <summary>Somebody dressed, to be looked at from all around.</summary>
internal sealed class Outfit
{
    /// <summary>How deep in the body cloth is still taken for that which should lie over the place.</summary>
    private const float Reach = 0.035f;

    /// <summary>What stands out less is not seen.</summary>
    private const float Least = 0.001f;

    /// <summary>So far, hands and arms may press into the cloth that they lie on.</summary>
    private const float Contact = 0.012f;

    private const float Far = 3;

    /// <summary>What lies over everything.</summary>
    private static readonly int carried = WearableKind.All.Max(kind => kind.Layer);

    private const int Around = 12;

    private static readonly string[] skin = ["headOnly_geo", "body_geo"];

    private static readonly Vector3[] views = [.. Enumerable.Range(0, 2 * Around)
        .Select(i => MathF.SinCos(i * MathF.Tau / Around) is var (sin, cos) ? Vector3.Normalize(new(-sin, i < Around ? 0 : 0.3f, cos)) : default)];

    private static readonly Vector3[] spots = [new(2 / 3f, 1 / 6f, 1 / 6f), new(1 / 6f, 2 / 3f, 1 / 6f), new(1 / 6f, 1 / 6f, 2 / 3f)];

    private readonly Layer[] layers;

    /// <param name="build">"male" or "female".</param>
    public Outfit(BodyMesh body, BodySurface surface, string build, string[] styles)
    {
        var worn = styles.Select(style => (Style: style, Thing: Thing(surface, style, styles))).ToArray();
        var hides = worn.SelectMany(one => one.Thing.Hides).ToLookup(hide => hide.Slot, hide => hide.Triangles);
        var shapes = new Dictionary<string, float>
        {
            [build] = 1, ["refitting." + build] = 1,
            ["refitting.hood"] = Has("hoodie"),
            ["refitting.collar"] = Has("jacket") - Has("jacket") * Has("hoodie"),
            ["refitting.over.bag1"] = Has("bag-0001") * (1 - Has("hoodie")),
            [Tailor.Below] = MathF.Max(Has("hoodie"), Has("jacket")),
            ["pants_geo_blendShape.pants_geo_over"] = Has("shoes"),
            ["hair_geo_blendShape.hide"] = Has("hat"),
        };
        foreach (var shoes in Shoes.All.Where(shoes => styles.Contains(shoes.Style))) shapes[$"refitting.over.shoes{shoes.Collision.Layer}"] = 1;
        if (Ground.Of(styles) is { } ground) shapes[ground] = 1;
        layers =
        [
            .. skin.Select(part => Layer(part, 0, body.Part(part).Mesh)),
            .. worn.Select(one => Layer(one.Style, LayerOf(one.Style, styles), one.Thing.Mesh)),
        ];

        float Has(string kind) => styles.Any(style => style.StartsWith(kind, StringComparison.Ordinal)) ? 1 : 0;

        Layer Layer(string name, int height, MeshData mesh) =>
            new(name, height, mesh, hides[height == 0 ? name : Wearable.SlotName(name)].SelectMany(triangles => triangles).ToHashSet(), shapes);
    }

    /// <summary>All faults that can be seen at a moment, joined by what they are and where.</summary>
    public IEnumerable<Fault> At(Still still)
    {
        var posed = layers.Select(layer => layer.In(still)).ToArray();
        var body = posed.Where(one => one.Layer.Height == 0).SelectMany(one => new[] { one.Shown, one.Hidden }).ToArray();
        var found = new Dictionary<(string What, string Bone), (float[] Areas, float Depth)>();
        foreach (var lower in posed)
        {
            var isSkin = lower.Layer.Height == 0;
            foreach (var upper in posed.Where(other => other.Layer.Height > lower.Layer.Height))
                foreach (var (place, normal, area, vertex) in Spots(lower.Shown, spots))
                {
                    var depth = Reach;
                    if (upper.Shown.Cast(place, -normal, ref depth, out _) is var hit && hit < 0 || depth < Least) continue;
                    // Hoods and collars fall over straps.
                    if (upper.Layer.Height == carried && Meets([lower.Shown], place - normal * (depth + Least), -normal, Reach)) continue;
                    // Cloth beyond the limb, or on the next one, is where it should be, and so is what lies behind the inside of a collar.
                    if (isSkin ? Meets(body, place - normal * depth, normal, depth) : Meets(body, place, -normal, depth) || Meets(body, place, normal, Reach))
                        continue;
                    if (isSkin && Arm(lower.Layer.BoneOf(vertex)) is { } arm && arm != Arm(upper.Layer.BoneOf(upper.Shown.Corners[hit * 3]))
                        && Meets(body, place - normal * (depth + Contact), normal, Contact)) continue;
                    Add($"{(isSkin ? "skin" : lower.Layer.Name)} through {upper.Layer.Name}", lower.Layer.BoneOf(vertex), depth,
                        view => Vector3.Dot(view, normal) > 0.1f && !Meets(posed.Select(one => one.Shown), place + view * Far, -view, Far - Least)
                            ? area * Vector3.Dot(view, normal)
                            : 0);
                }
            foreach (var (place, normal, area, vertex) in Spots(lower.Hidden, [new(1 / 3f)]))
                Add($"hole in {(isSkin ? "skin" : lower.Layer.Name)}", lower.Layer.BoneOf(vertex), 0,
                    view => Vector3.Dot(view, normal) > 0.5f && IsOpen(place, view) && IsOpen(place + new Vector3(0.0007f, 0.0005f, 0.0006f), view)
                        ? area * Vector3.Dot(view, normal)
                        : 0);
        }
        return found.Select(entry => entry.Value.Areas.Index().MaxBy(area => area.Item) is var (view, area)
            ? new Fault(entry.Key.What, entry.Key.Bone, area, entry.Value.Depth, view % Around * 360 / Around)
            : default);

        // One ray alone may slip through between two triangles.
        bool IsOpen(Vector3 place, Vector3 view) => !Meets(posed.Select(one => one.Shown), place + view * Far, -view, Far + Reach) && LooksInside(place, -view);

        // Beside the outline there is nothing to be missed.
        bool LooksInside(Vector3 place, Vector3 way)
        {
            var next = Far;
            foreach (var one in posed) one.Shown.Cast(place, way, ref next, out _);
            return Meets(posed.Select(one => one.Shown), place + way * next, -way, next);
        }

        void Add(string what, int bone, float depth, Func<Vector3, float> seen)
        {
            float[] areas = [.. views.Select(seen)];
            if (areas.Max() == 0) return;
            var name = Skeleton.Bones[bone].Name;
            // Fingers go with their hand.
            if (char.IsDigit(name[^1])) name = name.StartsWith("Left", StringComparison.Ordinal) ? "LeftHand" : "RightHand";
            var known = found.TryGetValue((what, name), out var value) ? value : (Areas: new float[views.Length], Depth: 0);
            found[(what, name)] = ([.. known.Areas.Zip(areas, (a, b) => a + b)], MathF.Max(known.Depth, depth));
        }
    }

    /// <summary>Boots close around the cuffs of some trousers.</summary>
    private static int LayerOf(string style, string[] others) =>
        others.Contains(Shoes.Boots.Style) && WardrobeContent.Garments.Any(garment => garment.Style == style && garment.Fit.GoesIntoBoots)
            ? Shoes.Boots.Kind.Layer - 1
            : WearableKind.Of(style).Layer;

    /// <summary>The side of the arm that a bone belongs to, if it does.</summary>
    private static string? Arm(int bone)
    {
        var name = Skeleton.Bones[bone].Name;
        return Skeleton.Bones[bone].Position.X is > 0.15f or < -0.15f ? name[..4] : null;
    }

    private static bool Meets(IEnumerable<TriangleTree> trees, Vector3 from, Vector3 way, float distance)
    {
        foreach (var tree in trees)
        {
            var left = distance;
            if (tree.Cast(from, way, ref left, out _) >= 0) return true;
        }
        return false;
    }

    private static IEnumerable<(Vector3 Place, Vector3 Normal, float Area, int Vertex)> Spots(TriangleTree tree, Vector3[] shares)
    {
        for (var i = 0; i < tree.Corners.Length; i += 3)
        {
            var (a, b, c) = (tree.Positions[tree.Corners[i]], tree.Positions[tree.Corners[i + 1]], tree.Positions[tree.Corners[i + 2]]);
            var cross = Vector3.Cross(b - a, c - a);
            var area = cross.Length() / 2;
            if (area < 1e-9f) continue;
            foreach (var share in shares) yield return (a * share.X + b * share.Y + c * share.Z, cross / (2 * area), area / shares.Length, tree.Corners[i]);
        }
    }

    private static (MeshData Mesh, HiddenTriangles[] Hides) Thing(BodySurface body, string style, string[] others)
    {
        if (WardrobeContent.Garments.FirstOrDefault(garment => garment.Style == style) is { } garment) return garment.Worn(body, others);
        if (Trinkets.All.Concat(Bags.All).FirstOrDefault(accessory => accessory.Style == style) is { } accessory) return (accessory.Build(body), []);
        return (Hairstyles.All.Single(hair => hair.Style == style).Make(body).Slots[0].MeshData!, []);
    }
}
