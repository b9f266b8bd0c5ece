using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

public static class Hairstyles
{
    private static readonly IHairPicture combedBack = HairPainter.Straight(rootShade: 0);

    private static readonly LooseHair bob = new();

    private static readonly LooseHair curtains = new()
    {
        Front = new(0, 1.709f, 0.146f),
        Back = new(0, 1.753f, 0.03f),
        Volume = 0.016f,
        Rise = 0.022f,
        Locks = new(26, 0.005f) { Tip = 0.5f, Ragged = 0.08f, Parts = 32, Fringe = 0.08f },
        // From the cheekbones up over the ears, and down again to the nape.
        End = place => 1.626f - 0.072f * Soft.Step(0.040f, 0.100f, place.Z) - 0.096f * Soft.Step(0.035f, -0.03f, place.Z),
        Tuck = 0,
        Curtain = 0.070f,
        IsTapered = true,
    };

    private static readonly LooseHair waves = new()
    {
        Front = new(-0.026f, 1.709f, 0.144f),
        Back = new(-0.010f, 1.752f, 0.015f),
        Volume = 0.017f,
        Rise = 0.013f,
        Locks = new(24) { Ragged = 0.08f, Parts = 41, Wave = (0.010f, 0.17f) },
        End = place => place.Z > 0.03f ? 1.20f : 1.21f,
        Tuck = 0,
    };

    private static readonly LooseHair shag = new()
    {
        Front = new(0.035f, 1.708f, 0.142f),
        Back = new(0.015f, 1.753f, 0.02f),
        Volume = 0.020f,
        Rise = 0.015f,
        Locks = new(28) { Ragged = 0.15f, Parts = 32, Wave = (0.006f, 0.08f) },
        End = place => float.Lerp(1.50f, 1.575f, Soft.Step(-0.03f, 0.08f, place.Z)),
        Tuck = 1.2f,
        Curtain = 0.069f,
    };

    public static Hairstyle[] All { get; } =
    [
        new() { Style = "hair-0026-buzz", Name = "Buzz cut", Stand = 0.95f, Density = 0.97f, Fade = 0.024f, Length = 0.002f },
        new()
        {
            Style = "hair-0001-bob",
            Name = "Bob",
            Grow = bob.Grow,
            Lie = bob.Lie,
            Parting = bob.Parting,
            Curtain = new("Head", 1.60f, 1.50f, 1, 45, 80, 115, 150, 180, 210, 245, 280, 315),
        },
        new()
        {
            Style = "hair-0056-tikTok",
            Name = "Curtain cut",
            Grow = curtains.Grow,
            Lie = curtains.Lie,
            Parting = curtains.Parting,
            HasSideburns = false,
            Fade = 0.022f,
            Curtain = new("Head", 1.64f, 1.57f, 1, 55, 95, 140, 180, 220, 265, 305),
        },
        new()
        {
            Style = "hair-0007-braid",
            Name = "Braid",
            Grow = Braid,
            Lie = TiedHair.Back,
            Stand = 0.16f,
            Fade = 0.022f,
            // Its hair is twice as long as that of a bun, and begins as close to the hairline.
            Picture = HairPainter.Straight(rootShade: 0, apart: 0.033f),
            HasSideburns = false,
        },
        new()
        {
            Style = "hair-0002-waves",
            Name = "Long waves",
            Grow = waves.Grow,
            Lie = waves.Lie,
            Parting = waves.Parting,
            // Above, it lies on the shoulders. In a leap, what hangs before them would fly behind them if it could bend further.
            Curtain = new("Chest", 1.42f, 1.25f, 3, 40, 130, 165, 195, 230, 320) { Swing = Swing.Long with { Limit = 0.85f } },
        },
        new()
        {
            Style = "hair-0003-ponytail",
            Name = "Ponytail",
            Grow = (comb, mesh) => Ponytail(comb, mesh, 1.700f),
            UnderHat = (comb, mesh) => Ponytail(comb, mesh, 1.598f),
            Lie = TiedHair.Back,
            Stand = 0.16f,
            Fade = 0.022f,
            Picture = combedBack,
            HasSideburns = false,
        },
        new()
        {
            Style = "hair-0004-bun",
            Name = "Bun",
            Grow = Bun,
            Lie = TiedHair.Back,
            Stand = 0.16f,
            Fade = 0.022f,
            Picture = combedBack,
            HasSideburns = false,
        },
        new()
        {
            Style = "hair-0006-shag",
            Name = "Shag",
            Grow = shag.Grow,
            Lie = shag.Lie,
            Parting = shag.Parting,
            Curtain = new("Head", 1.62f, 1.53f, 1, 75, 110, 145, 180, 215, 250, 285),
        },
        new()
        {
            Style = "hair-0011-quiff",
            Name = "Quiff",
            Grow = Quiff,
            // Back at the sides, and down along the nape.
            Lie = place => Vector3.Normalize(new(0, -1, float.Lerp(-1, 0.4f, Soft.Step(0.03f, -0.05f, place.Z)))),
            Density = 0.95f,
            Fade = 0.035f,
            Picture = HairPainter.Straight(rootShade: 0.2f),
            Thickness = place => 0.005f * Soft.Step(0.012f, 0.045f, Scalp.Edge(place)),
            Length = 0.010f,
        },
        new() { Style = "hair-0012-curls", Name = "Curls", Grow = Curls.Grow, Picture = new Ringlets(), Thickness = Curls.Thickness },
    ];

    /// <summary>Combed back to the nape, and from there as a braid over one shoulder.</summary>
    private static void Braid(Comb comb, HairMesh mesh)
    {
        var tie = comb.On(new(0.010f, 1.538f, -0.060f), 0.012f);
        TiedHair.PullBack(comb, mesh, tie, 0.006f);
        var way = comb.Drape([
            tie, new(0.055f, 1.485f, -0.055f), new(0.088f, 1.462f, 0.01f), new(0.098f, 1.41f, 0.085f),
            new(0.094f, 1.33f, 0.135f), new(0.093f, 1.25f, 0.165f), new(0.092f, 1.18f, 0.17f),
        ], 0.030f);
        var end = comb.Fall(way[^1], -Vector3.UnitY, 0.075f, 0.014f);
        // It lies on the shoulder, and swings where it hangs before the chest.
        mesh.Hang(first => new("Chest", [.. way, .. end[1..]], 0.59f, 4, first));
        mesh.Add([TiedHair.Band((way[0] + way[1]) / 2, way[2] - way[0], 0.010f)]);
        mesh.Add(TiedHair.Braid(comb, way, 0.019f));
        mesh.Add([TiedHair.Band(way[^1], -Vector3.UnitY, 0.011f)]);
        mesh.Add(TiedHair.Tail(comb, end, 0.014f, 8, 0.009f, parts: 8));
    }

    private static void Ponytail(Comb comb, HairMesh mesh, float height)
    {
        var tie = comb.On(new(0, height, -0.070f), 0.008f);
        TiedHair.PullBack(comb, mesh, tie, 0.007f);
        mesh.Add([TiedHair.Band(tie + new Vector3(0, 0.002f, -0.004f), new Vector3(0, 0.25f, -1), 0.017f)]);
        // Up and out of the band, in a bow down to the neck, and out again at the tips.
        Vector3[] way =
        [
            new(0, 0.002f, -0.005f), new(0, 0.017f, -0.030f), new(0.002f, 0.012f, -0.058f), new(0.006f, -0.030f, -0.084f),
            new(0.010f, -0.110f, -0.083f), new(0.010f, -0.200f, -0.062f), new(0.004f, -0.290f, -0.066f), new(-0.004f, -0.350f, -0.088f),
        ];
        var middle = comb.Through([.. way.Select(place => tie + place)], share => 0.004f + 0.028f * Soft.Step(0.12f, 0.5f, share), 60);
        mesh.Hang(first => new("Head", middle, 0.25f, 5, first));
        mesh.Add(TiedHair.Tail(comb, middle, 0.034f, 24, 0.0145f, parts: 17, wave: 0.005f));
    }

    private static void Bun(Comb comb, HairMesh mesh)
    {
        var tie = comb.On(new(0, 1.735f, -0.030f), 0.012f);
        TiedHair.PullBack(comb, mesh, tie, 0.008f);
        mesh.Add(TiedHair.Coil(comb, tie + new Vector3(0, 0.008f, -0.003f), Vector3.Normalize(new(0, 1, -0.45f)), 0.036f));
    }

    /// <summary>Long on top, up from the forehead and back over the crown, a little to one side; close at the sides.</summary>
    private static void Quiff(Comb comb, HairMesh mesh)
    {
        const int Columns = 28;
        const float Length = 0.4f;
        mesh.Add(new Mass([.. Enumerable.Range(0, Columns).Select(column =>
        {
            var across = 1 - 2f * column / (Columns - 1);
            var side = across * across;
            // Neighbours rise in tufts, and no two roots are in line.
            var rise = 0.034f * (1 - side) * (0.7f + 0.6f * Noise.Hash(column / 4, 1, 11));
            var root = new Vector3(0.082f * across, 1.705f - 0.020f * side + 0.008f * (Noise.Hash(column, 2, 11) - 0.5f), 0.143f - 0.038f * side);
            var end = float.Lerp(1.635f, 1.665f, side) + 0.02f * Noise.Hash(column, 3, 11);
            return Comb.Even(comb.Draw(root, Length, Wish, Lift, at => at.Z < 0.09f && at.Y < end), 40);

            // Up, over to one side, and back; at the temples it sweeps down over the short hair.
            Vector3 Wish(Vector3 at, float travelled) => new(
                0.2f * across - 0.6f * (1 - side) * Soft.Step(0.02f, 0.07f, travelled) * Soft.Step(0.18f, 0.10f, travelled),
                1 - 16 * travelled - 0.8f * side * Soft.Step(0.02f, 0.06f, travelled),
                (-0.5f - 8 * travelled) * Soft.Step(0.30f, 0.18f, travelled));

            // It stays just above the short hair, into which its tips sink.
            float Lift(Vector3 at, float travelled) => (at.Z < 0.09f ? 0.003f - 0.012f * Soft.Step(end + 0.04f, end, at.Y) : 0.003f)
                + 0.0045f * Soft.Step(0.01f, 0.05f, travelled) * (at.Z < 0.09f ? Soft.Step(end - 0.01f, end + 0.04f, at.Y) : 1)
                + rise * Soft.Step(0, 0.045f, travelled) * Soft.Step(0.22f, 0.04f, travelled);
        })]), new(20, 0.006f) { Tip = 0.6f, Ragged = 0.12f, Root = 0, Fringe = 0.22f, Wave = (0.003f, 0.12f) });
    }
}
