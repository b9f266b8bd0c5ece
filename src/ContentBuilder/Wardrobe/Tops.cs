using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe;

public static class Tops
{
    public static Garment[] All { get; } =
    [
        new()
        {
            Style = "shirt-0001-tee",
            Cut = body => new Cloth(body, place => place.Y is > 0.8f and < 1.5f && MathF.Abs(place.X) < 0.45f)
                .Keep(place => place.Y - 0.885f)
                .Keep(place => 0.345f - place.X)
                .Keep(Cuts.Neckline(0.085f, 1.402f, 1.442f))
                .SewTop(),
            Pieces = Cuts.Top,
            Fit = new()
            {
                Lift = 0.006f,
                HipLift = 0.013f,
                Ease = place => Cuts.Armhole(place) > 0 ? new(1.22f, 1) : new(1.05f + 0.08f * Soft.Step(1.25f, 1.12f, place.Y) - 0.07f * Soft.Step(1.06f, 0.96f, place.Y), 1.0f),
                Hold = place => Soft.Step(1.40f, 1.44f, place.Y) * Soft.Step(0.16f, 0.10f, MathF.Abs(place.X)),
            },
            Collision = new(1),
            Colors = [Palette.Of(0xE7E2D8), Palette.Of(0x2F3B52), Palette.Of(0xD9485F), Palette.Of(0x8FB39A)],
            Paint = (spot, color) => spot.Hem < 0.018f && spot.Place.Y > 1.36f && spot.Piece < 2
                ? Fabrics.Rib(spot, color * 0.97f, 0.004f).Seamed(MathF.Abs(spot.Hem - 0.0175f), 0.002f)
                : Fabrics.Jersey(spot, color).Seamed(spot.Seam).Hemmed(spot.Hem, 0.02f).Stitch(spot.Hem, 0.018f, spot.Along, color * 0.86f).Stitch(spot.Hem, 0.0145f, spot.Along, color * 0.86f),
        },
    ];
}
