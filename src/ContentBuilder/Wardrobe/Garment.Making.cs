using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How garments are made: cut from the body's skin, hung on it, sewn, and painted.</summary>
public sealed partial record Garment
{
    /// <summary>What ends above this height lies on the hips, and bones alone carry it well.</summary>
    private const float Hips = 0.8f;

    /// <summary>How far hems stay from socks and shoes.</summary>
    private const float OverSocks = 0.003f, OverShoes = 0.006f;

    /// <summary>The room that a top below needs on a lap.</summary>
    private const float OverTops = 0.004f;

    /// <summary>One package a colour. They share mesh, normals and gloss.</summary>
    public CharacterPackage[] Make(BodySurface body)
    {
        var (cloth, pattern, mesh) = Sewn(body);
        var hides = Hides(body, cloth);
        var painter = new GarmentPainter(cloth, pattern, TextureSize);
        if (Fit.Hangs)
        {
            var (finer, halves) = cloth.Divided();
            painter.Crease(cloth, pattern, Drape.Crease(cloth, finer, body.Common, Fit), halves, Fit.Worn, !HasCentreSeam);
        }
        return [.. painter.Paint(Style, [.. Colors.Select(color => Palette.Of(color.Rgb))], Paint)
            .Select((textures, color) => Wearable.Pack(Style, color, Collision, mesh, hides, textures))];
    }

    /// <summary>The mesh, without its paint, and what it hides of the body and of these others.</summary>
    internal (MeshData Mesh, HiddenTriangles[] Hides) Worn(BodySurface body, string[] styles)
    {
        var (cloth, _, mesh) = Sewn(body);
        return (mesh, (this with { Covers = [.. Covers.Where(other => styles.Contains(other.Style))] }).Hides(body, cloth));
    }

    /// <summary>The cloth as it hangs, of which templates for custom wearables are made too.</summary>
    internal Cloth Hung(BodySurface body) => Sewn(body).Cloth;

    /// <summary>What nobody sees of the body and of other clothes below this cloth.</summary>
    internal HiddenTriangles[] Hides(BodySurface body, Cloth cloth) =>
    [
        .. body.Hide(Covering.Find(cloth, body.Points, body.Normals, body.Triangles, Margin, Fit.Hangs ? Moments(body, cloth) : [])),
        .. Covers.Select(other => other.Hide(body, cloth, isStiff: !Fit.Hangs, isOpen: !Collision.IsClosed)).Where(hide => hide.Triangles.Count > 0),
    ];

    private static IEnumerable<Covering.Moment> Moments(BodySurface body, Cloth cloth) =>
        from stance in Stance.Revealing from skin in body.In(stance) select new Covering.Moment(cloth.In(stance, skin.IsMan), skin.Places, skin.Normals);

    /// <summary>What of this garment lies unseen under the cloth of another.</summary>
    private HiddenTriangles Hide(BodySurface body, Cloth above, bool isStiff, bool isOpen)
    {
        var (cloth, _, mesh) = Sewn(body);
        var triangles = mesh.Submeshes[0];
        // Legs pull what they wear out from under hems, skirts most, but not out of shoes.
        var margin = isStiff ? 0.012f : cloth.Points.Any(Drape.IsSkirt) ? 0.12f : 0.06f;
        // Folded hems look anywhere, but are covered from outside like the cloth around them.
        var places = (Vector3[])mesh.Vertices.Clone();
        foreach (var drawnIn in mesh.BlendShapes.Where(shape => shape.Name == Tailor.Below))
            for (var i = 0; i < drawnIn.Vertices.Length; i++) places[drawnIn.Vertices[i]] += drawnIn.Positions[i];
        Vector3[] outwards = [.. places.Select(body.Common.Away)];
        // Between the thighs of who sits, one looks under tops.
        var moments = from stance in Stance.OfLegs
                      where stance.IsSeated && cloth.Points.Max(point => point.Place.Y) < Drape.Waist
                      from build in (string[])[Tailor.Men, Tailor.Women]
                      select new Covering.Moment(above.In(stance, build == Tailor.Men), stance.Of(mesh, build),
                          [.. outwards.Zip(mesh.Weights, (way, weight) => Vector3.Normalize(Vector3.TransformNormal(way, stance.Of(BoneMix.Of(weight)))))]);
        var covered = Covering.Find(above, places, outwards, triangles, margin, moments);
        // One looks far in behind lapels, and beside the neck as far as straps, and sees the outside of what is there.
        for (var i = 0; isOpen && i < covered.Length; i++)
            if (places[i] is { X: > -0.1f and < 0.1f, Y: > 1.2f, Z: > 0.06f } or { X: > -0.09f and < 0.09f, Y: > 1.385f }
                && Vector3.Dot(mesh.Normals[i], outwards[i]) > 0) covered[i] = false;
        return new(Wearable.SlotName(Style), Enumerable.Range(0, triangles.Length / 3)
            .Where(i => covered[triangles[i * 3]] && covered[triangles[i * 3 + 1]] && covered[triangles[i * 3 + 2]])
            .ToHashSet());
    }

    private (Cloth Cloth, Pattern Pattern, MeshData Mesh) Sewn(BodySurface body) => body.Sewn.GetOrAdd(Style, _ => new(() =>
    {
        var half = Cut(body);
        if (LiesOnLap(half)) half.SpanThighs(body);
        if (half.Points.Any(Drape.IsSkirt)) half.SpanLegs(body);
        var cloth = half.Mirror();
        cloth.BlendBones(BoneBlending, point => point.IsExtension);
        if (Fit.Hangs) Hang(cloth, body);
        var pattern = Pattern.Of(cloth, Pieces, HasCentreSeam);
        return (cloth, pattern, Tailor.Sew(cloth, pattern, body, Thickness, Hem, Fit, place => IsLined(place) || HasCollar && Necks.IsSeenInside(place)));
    })).Value;

    /// <summary>Tops that reach down to the hips do when people sit.</summary>
    private static bool LiesOnLap(Cloth cloth) =>
        cloth.Points.Min(point => point.Place.Y) is > Hips and < Drape.Waist && cloth.Points.Max(point => point.Place.Y) > Drape.Waist;

    private void Hang(Cloth cloth, BodySurface body)
    {
        Vector3[] places = [], onMan = [], onWoman = [], overShoes = [], overBoots = [];
        Parallel.Invoke(
            () => places = Drape.Hang(cloth, body.Common, Fit, Below(body, body.Common)),
            () => onMan = Drape.Hang(cloth, body.Man, Fit, Below(body, body.Man)),
            () => onWoman = Drape.Hang(cloth, body.Woman, Fit, Below(body, body.Woman)));
        if (Fit.GoesOverShoes)
        {
            var socks = Shoes.Socks[^1].Hung(body);
            Parallel.Invoke(
                () => places = Drape.ClearFeet(cloth, places, socks, point => point.Position, OverSocks),
                () => onMan = Drape.ClearFeet(cloth, onMan, socks, point => point.OnMan, OverSocks),
                () => onWoman = Drape.ClearFeet(cloth, onWoman, socks, point => point.OnWoman, OverSocks));
            Parallel.Invoke(
                () => overShoes = Drape.ClearFeet(cloth, places, Shoes.Sneakers.Hung(body), point => point.Position, OverShoes),
                () => overBoots = Fit.GoesIntoBoots
                    ? Drape.PressOntoLegs(places, body.Common, Shoes.BootHeight)
                    : Drape.ClearFeet(cloth, places, Shoes.Boots.Hung(body), point => point.Position, OverShoes));
        }
        for (var i = 0; i < places.Length; i++)
        {
            var point = cloth.Points[i];
            (point.Position, point.OnMan, point.OnWoman) = (places[i], onMan[i], onWoman[i]);
            if (Fit.GoesOverShoes) (point.OverShoes, point.OverBoots) = (overShoes[i], overBoots[i]);
        }
        cloth.FollowWaist();
        var normals = cloth.Surface().Normals;
        foreach (var (i, point) in cloth.Points.Index())
            if (!point.IsExtension) point.DrawnIn = DrawnIn(point.Place, normals[i]);
        var liesOnLap = LiesOnLap(cloth);
        if (!liesOnLap && cloth.Points.Min(point => point.Place.Y) > Hips) return;
        BodyForm[] builds = [body.Man, body.Woman];
        var onLap = Fit with { HipLift = Fit.HipLift + (Over.Any(other => other.Collision.Layer > 0) ? OverTops : 0) };
        var inStances = (from stance in cloth.Points.Any(Drape.IsSkirt) ? Stance.OfSkirts : Stance.OfLegs from build in builds select (stance, build)).ToArray()
            .AsParallel()
            .AsOrdered()
            .Select(one => liesOnLap
                ? Drape.LieOnLap(cloth, body, one.build, one.stance, onLap, Below(body, one.build, one.stance))
                : Drape.Follow(cloth, body, one.build, one.stance, Fit))
            .ToArray();
        for (var i = 0; i < places.Length; i++) cloth.Points[i].InStances = [.. inStances.Chunk(builds.Length).Select(stance => (stance[0][i], stance[1][i]))];
    }

    private Vector3 DrawnIn(Vector3 place, Vector3 normal)
    {
        var (way, along) = (Fit.DrawnIn(place), Cuts.IsSleeve(place) ? Vector3.UnitX * -MathF.Sign(place.X) : Vector3.UnitY);
        // A snug collar lies so close already that the skin of a broad chest would come through.
        var closer = MathF.Max(way.X - Fit.SnugAt(place), MathF.Min(way.X, 0));
        return (along - normal * Vector3.Dot(along, normal)) * way.Y - normal * closer;
    }

    private DistanceField[] Below(BodySurface body, BodyForm form) => [.. Over.Select(other => other.Form(body, form, Stance.Upright, isBelow: true))];

    /// <summary>The tops below it on the hips of somebody who sits.</summary>
    private DistanceField[] Below(BodySurface body, BodyForm build, Stance stance) =>
        !stance.IsSeated ? [] : [.. Covers.Select(other => other.Sewn(body).Cloth).Where(LiesOnLap).Select(cloth =>
        {
            var mesh = new Mesh { Positions = cloth.In(stance, build == body.Man) };
            mesh.Submeshes.Add([.. cloth.Corners
                .Chunk(3)
                .Where(corners => corners.All(corner => cloth.Points[corner].Place is { X: > -0.22f and < 0.22f, Y: < Drape.Waist }))
                .SelectMany(corners => corners)]);
            mesh.RecalculateNormals();
            return new DistanceField(mesh.Positions, mesh.Normals, mesh.Submeshes[0]);
        })];

    /// <summary>The room that it takes on a build of the body in a stance, by itself or below something open.</summary>
    internal DistanceField Form(BodySurface body, BodyForm form, Stance stance, bool isBelow) =>
        form.Dressed.GetOrAdd($"{Style} {stance.Shape} {isBelow}", _ => new(() =>
        {
            var cloth = Sewn(body).Cloth;
            var led = Array.IndexOf(Stance.OfSkirts, stance) is var index && index < cloth.Points[0].InStances.Length ? index : -1;
            var surface = cloth.Surface(point => led < 0 ? Vector3.Transform(form.Hung(point) + (isBelow ? point.DrawnIn : default), stance.Of(point.Bones))
                : form == body.Man ? point.InStances[led].OnMan
                : point.InStances[led].OnWoman);
            // What lies above finds its own place around collars and cuffs.
            int[] triangles = [.. cloth.Corners
                .Chunk(3)
                .Where(corners => !corners.Any(corner => cloth.Points[corner] is { IsExtension: true, Place.Y: > 1.3f } or { Place.X: > 0.6f or < -0.6f }))
                .SelectMany(corners => corners)];
            return new(surface.Positions, surface.Normals, triangles, 0.048f);
        })).Value;
}
