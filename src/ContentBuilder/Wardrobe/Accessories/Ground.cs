using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe.Hair;
using Moxaris.Engine.Graphics;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Wardrobe.Accessories;

/// <summary>
/// What bags lie on: somebody who stands or sits, and all tops of a kind. The same bag on other ground gives a blend shape, which the
/// app switches on for those who wear such a top.
/// </summary>
public sealed class Ground(BodySurface body, BodyForm build, Stance stance, params Garment[] tops)
{
    /// <summary>Below this, distances are exact.</summary>
    private const float Reach = 0.046f;

    /// <summary>Nobody wears less than underwear, and no other is as thick.</summary>
    private static readonly Garment[] least = [Underwear.All.Single(garment => garment.Style == "underwearTop-0002-tankTop")];

    private readonly DistanceField skin = build.In(stance);
    private readonly DistanceField[] clothes =
        [.. (tops.Length == 0 ? least : tops).Select(top => top.Form(body, build, stance, isBelow: tops.Any(other => other.Over.Contains(top))))];

    /// <summary>The tops that are worn outermost, by the shapes that they ask for.</summary>
    private static ILookup<string, Garment> Kinds { get; } =
        Tops.All
            .Concat(Outerwear.All)
            .Concat(Skirts.All)
            .Where(garment => garment.Collision.Layer > 0)
            .ToLookup(garment => $"refitting.over.{garment.Kind.Name}{garment.Collision.Layer}");

    /// <summary>The shape that bags have for those who wear these; null for the skin and underwear.</summary>
    public static string? Of(string[] styles) =>
        Kinds.Where(kind => kind.Any(top => styles.Contains(top.Style))).MaxBy(kind => kind.First().Collision.Layer)?.Key;

    public bool HasHood => tops.Any(top => top is { HasCollar: true, Kind.Name: WardrobeSubcategory.hoodie });

    /// <summary>A bag with the shapes that lay it on every build and over every kind of top.</summary>
    public static MeshData Lay(BodySurface body, Func<Ground, Solid> make)
    {
        var bag = make(new(body, body.Common, Stance.ArmsAside));
        BoneMix[] bones = [.. bag.Bones.Select(BoneMix.Of)];
        bag.Move(Back(Stance.ArmsAside));
        var shapes = new List<BlendShape>();
        foreach (var (name, build) in new[] { (Tailor.Men, body.Man), (Tailor.Women, body.Woman) })
        {
            var bare = On(build, Stance.ArmsAside);
            shapes.Add(bag.Into(bare, name));
            shapes.AddRange(Kinds.AsParallel()
                .AsOrdered()
                .Select(kind => bare.Into(On(build, Stance.ArmsAside, [.. kind, .. kind.SelectMany(top => top.Over).Where(top => top.Collision.Layer > 0)]),
                    ShapeVariants.Name(name, kind.Key))));
            var upright = On(build, Stance.ArmsAside, Tops.Tee);
            shapes.AddRange(Stance.OfLegs
                .Where(stance => stance.IsSeated)
                .Select(stance => upright.Into(On(build, stance, Tops.Tee), ShapeVariants.Name(name, stance.Shape))));
        }
        return bag.Finish(shapes);

        Solid On(BodyForm build, Stance stance, params Garment[] tops) => make(new(body, build, stance, tops)).Move(Back(stance));

        Matrix4x4[] Back(Stance stance) => [.. bones.Select(mix => Matrix4x4.Invert(stance.Of(mix), out var back) ? back : default)];
    }

    /// <summary>
    /// The distance from the outermost layer, and the way that leads off it. Hems lead aside, which would kink straps: there it is the way
    /// off the skin.
    /// </summary>
    public float At(Vector3 place, out Vector3 away)
    {
        var nearest = skin.At(place, out var offSkin);
        var isNearSkin = nearest < Reach;
        away = offSkin;
        foreach (var layer in clothes)
            if (layer.At(place, out var way) is var distance && distance < nearest)
                (nearest, away) = (distance, isNearSkin && Vector3.Dot(way, offSkin) < 0.85f ? offSkin : way);
        return nearest;
    }

    /// <summary>How far a way leads out of the body and all that it wears.</summary>
    public float Out(Vector3 from, Vector3 way)
    {
        var far = 0.05f;
        while (At(from + way * far, out _) < 0) far += 0.001f;
        return far;
    }

    /// <summary>A place near the skin of the common build, on the ground above it.</summary>
    public Vector3 On(Vector3 place, float lift)
    {
        place += build.Move(body.Follow(place));
        for (var round = 0; round < 4; round++) place -= skin.At(place, out var down) * down;
        skin.At(place, out var away);
        for (var i = 0; i < 80 && At(place, out _) < lift; i++) place += away * 0.001f;
        return place;
    }

    /// <summary>A strap through places, drawn tight.</summary>
    public Vector3[] Strap(Vector3[] places, int parts, float lift) => Tighten(Comb.Even(new Comb(skin).Through(places, _ => float.MinValue), parts), lift);

    /// <summary>Draws a strap tight: it spans hollows, and keeps to its course once that is smooth.</summary>
    public Vector3[] Tighten(Vector3[] way, float lift, bool isClosed = false)
    {
        const int Rounds = 200, Smooth = 20;
        var now = (Vector3[])way.Clone();
        for (var round = 0; round < Rounds; round++)
            for (var i = isClosed ? 0 : 1; i < (isClosed ? now.Length : now.Length - 1); i++)
            {
                var pull = (now[(i + now.Length - 1) % now.Length] + now[(i + 1) % now.Length]) / 2 - now[i];
                var distance = At(now[i], out var away);
                now[i] += distance < Reach && round > Smooth ? away * Vector3.Dot(pull, away) : pull;
                if (At(now[i], out away) is var left && left < lift) now[i] += away * (lift - left);
            }
        return now;
    }

    public Vector3 Away(Vector3 place)
    {
        At(place, out var away);
        return away;
    }

    /// <summary>Lets what lies beside a strap's middle bend with the ground.</summary>
    public Vector3 Beside(Vector3 middle, Vector3 place)
    {
        var (wanted, distance) = (At(middle, out _), At(place, out var away));
        return wanted < Reach && distance < Reach ? place + away * Math.Clamp(wanted - distance, -0.008f, 0.008f) : place;
    }

    /// <summary>What moves the cloth at a place.</summary>
    public BoneMix Bones(Vector3 place)
    {
        const float Near = 0.02f;
        var (mix, sum) = (new BoneMix(), 0f);
        foreach (var point in Tops.Tee.Hung(body).Points)
        {
            var share = MathF.Exp(-Vector3.DistanceSquared(Vector3.Transform(point.Position, Stance.ArmsAside.Of(point.Bones)), place) / (Near * Near));
            if (share > 1e-6f) (mix, sum) = (mix.Add(point.Bones, share), sum + share);
        }
        return sum > 0 ? new BoneMix().Add(mix, 1 / sum) : body.Follow(place).Bones;
    }

    /// <summary>What moves the skin at a place.</summary>
    public BoneMix Holder(Vector3 place) => body.Follow(place).Bones;
}
