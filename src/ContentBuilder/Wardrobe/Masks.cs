using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

public static class Masks
{
    private static readonly Vector3 eye = new(0.0355f, 1.619f, 0.14f);

    private static Piece[] Pieces { get; } = [new(_ => true, new(0, 1.57f, 0.03f), Vector3.UnitY, Vector3.UnitZ)];

    public static Garment[] All { get; } =
    [
        new()
        {
            Style = "mask-0001-cloth",
            // Over nose and chin, and narrowing to a band that runs behind the ears.
            Cut = body => new Cloth(body, place => place.Y is > 1.47f and < 1.64f && place.Z > 0.0f)
                .Keep(place => place.Z - 0.040f)
                .Keep(place => float.Lerp(0.0045f, 0.052f, Soft.Step(0.075f, 0.145f, place.Z)) - MathF.Abs(place.Y - float.Lerp(1.600f, 1.543f, Soft.Step(0.04f, 0.15f, place.Z)))),
            Pieces = Pieces,
            Fit = new() { Lift = 0.0045f, Ease = _ => new(0.86f, 0.86f), Hold = place => 0.015f + Soft.Step(0.08f, 0.055f, place.Z), Stiffness = 0.9f, Crease = _ => Vector2.One },
            Thickness = 0.002f,
            Hem = 0.006f,
            TextureSize = 512,
            Colors = [Palette.Of(0x2B3040), Palette.Of(0x9DB9DA), Palette.Of(0xE9E4DA)],
            Paint = (spot, color) =>
            {
                var ink = Fabrics.Canvas(spot, color).Hemmed(spot.Hem, 0.006f).Stitch(spot.Hem, 0.005f, spot.Along, color * 0.8f);
                var fold = (spot.Place.Y - 1.505f) / 0.016f;
                return spot.Place.Z > 0.105f && fold is > 0 and < 4 ? ink.Seamed((fold - MathF.Floor(fold)) * 0.016f, 0.004f) : ink;
            },
        },
        new()
        {
            Style = "mask-0002-party",
            Cut = body => new Cloth(body, place => place.Y is > 1.56f and < 1.70f && place.Z > 0.0f)
                .Keep(place => place.Z - 0.066f)
                .Keep(place => 1.648f + 0.30f * MathF.Max(0, place.X - 0.045f) - place.Y)
                .Keep(place => place.Y - 1.597f + 0.12f * MathF.Max(0, 0.02f - place.X) - 0.25f * MathF.Max(0, place.X - 0.055f))
                .Keep(place => (new Vector2((place.X - eye.X) / 0.0215f, (place.Y - eye.Y) / 0.0135f).Length() - 1) * 0.0135f),
            Pieces = Pieces,
            Fit = new() { Lift = 0.0045f, Hold = _ => 0.3f, Stiffness = 0.9f, Crease = _ => Vector2.One },
            Thickness = 0.0025f,
            Hem = 0.004f,
            TextureSize = 512,
            Colors = [Palette.Of(0x1E1B28), Palette.Of(0xB5892F)],
            Paint = (spot, color) => spot.Hem < 0.0032f ? new(Palette.Of(0xE3B65C), 1.2f, 0.75f, 1) : Fabrics.Satin(spot, color),
        },
    ];
}
