using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>A garment as its designer sees it: how it is cut, how it hangs, and what it is made of in each colour.</summary>
public sealed record Garment
{
    public required string Style { get; init; }

    public required Func<BodySurface, Cloth> Cut { get; init; }

    public required Piece[] Pieces { get; init; }

    /// <summary>Whether left and right are sewn together in the middle.</summary>
    public bool HasCentreSeam { get; init; }

    public Fit Fit { get; init; } = new();

    /// <summary>Rounds of evening out how bones pull what was sewn on.</summary>
    public int BoneBlending { get; init; } = 4;

    /// <summary>What may be worn below it and must not come through.</summary>
    public Garment? Over { get; init; }

    /// <summary>Where open garments show their inside.</summary>
    public Func<Vector3, bool> IsLined { get; init; } = _ => false;

    public float Thickness { get; init; } = 0.0022f;

    public float Hem { get; init; } = 0.012f;

    /// <summary>How far from the hems the skin below is hidden. What swings needs more.</summary>
    public float Margin { get; init; } = 0.03f;

    public int TextureSize { get; init; } = 1024;

    public Collision Collision { get; init; } = new();

    /// <summary>The colours that it comes in; the first one is "skin0000".</summary>
    public required Vector3[] Colors { get; init; }

    public required Func<Spot, Vector3, Ink> Paint { get; init; }

    /// <summary>One package a colour. They share mesh, normals and gloss.</summary>
    public CharacterPackage[] Make(BodySurface body)
    {
        var cloth = Cut(body).Mirror();
        cloth.BlendBones(BoneBlending);
        if (Fit.Hangs) Hang(cloth, body);
        var pattern = new Pattern(cloth, Pieces, HasCentreSeam);
        var mesh = Tailor.Sew(cloth, pattern, body, Thickness, Hem, Fit, IsLined);
        var hides = body.Hide(Tailor.Covered(mesh, body, Margin));
        var painter = new GarmentPainter(cloth, pattern, TextureSize);
        if (Fit.Hangs)
        {
            var (finer, halves) = cloth.Divided();
            painter.Crease(cloth, pattern, Drape.Crease(cloth, finer, body.Common, Fit), halves);
        }
        return [.. painter.Paint(Style, Colors, Paint).Select((textures, color) => Wearable.Pack(Style, color, Collision, mesh, hides, textures))];
    }

    private void Hang(Cloth cloth, BodySurface body)
    {
        Vector3[] places = [], onMan = [], onWoman = [], shod = [];
        Parallel.Invoke(
            () => places = Drape.Hang(cloth, body.Common, Fit, Over?.Form(body, body.Common)),
            () => onMan = Drape.Hang(cloth, body.Man, Fit, Over?.Form(body, body.Man)),
            () => onWoman = Drape.Hang(cloth, body.Woman, Fit, Over?.Form(body, body.Woman)),
            () => shod = Fit.GoesOverShoes ? Drape.Hang(cloth, body.Common, Fit, Shoes.Form(body)) : []);
        for (var i = 0; i < places.Length; i++)
        {
            var point = cloth.Points[i];
            (point.Position, point.OnMan, point.OnWoman) = (places[i], onMan[i], onWoman[i]);
            if (Fit.GoesOverShoes) point.OverShoes = Vector3.Lerp(places[i], shod[i], Soft.Step(0.36f, 0.24f, places[i].Y));
        }
    }

    /// <summary>The room that it takes on a build of the body.</summary>
    private DistanceField Form(BodySurface body, BodyForm form) => form.Dressed.GetOrAdd(Style, _ => new(() =>
    {
        var cloth = Cut(body).Mirror();
        var places = Drape.Hang(cloth, form, Fit, Over?.Form(body, form));
        for (var i = 0; i < places.Length; i++) cloth.Points[i].Position = places[i];
        var surface = cloth.Surface();
        return new(surface.Positions, surface.Normals, surface.Submeshes[0], 0.048f);
    })).Value;
}
