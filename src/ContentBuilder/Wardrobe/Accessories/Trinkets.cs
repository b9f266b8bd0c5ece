/*
 * Builds small accessories as meshes: each entry of All turns a BodySurface into a Solid and then
 * finishes it. Glasses and earrings are made at positive X, doubled by Mirror and held at one
 * place on the head, so they move as a whole without bending. Things for the wrist are also made
 * at positive X, but Flip carries them across and each point then follows the skin nearest to it.
 * Mirror or Flip must therefore come after all parts are added and before Finish.
 */
using System.Numerics;

namespace Moxaris.ContentBuilder.Wardrobe.Accessories;

/// <summary>Glasses, earrings, and what goes around the left wrist.</summary>
public static class Trinkets
{
    /// <summary>
    /// The head place only picks the skin point that glasses and earrings follow. The wrist is the
    /// centre that Around and FromWrist measure from.
    /// </summary>
    private static readonly Vector3 head = new(0, 1.66f, 0.06f), wrist = new(0.671f, 1.385f, 0.012f);

    /// <summary>
    /// Finishes stand in the order of the material numbers that the builders pass: a watch has
    /// strap 0, case 1, dial 2 and hands 3.
    /// </summary>
    public static Accessory[] All { get; } =
    [
        new("glasses-0001-round", "Round glasses", body => Glasses(body, 2, 0.0018f, 0.0290f, false).Finish(body, head),
        [
            // From afar, wires that mirror as much as other metal break into bright and dark dots.
            ("gold", [Finish.Gold with { Gloss = 0.55f, Metal = 0.5f }]),
            ("black", [new(0x2A2326, 0.6f)]),
            ("silver", [Finish.Silver]),
        ]),
        new("glasses-0002-shades", "Sunglasses", body => Glasses(body, 3.2f, 0.0028f, 0.0295f, true).Finish(body, head),
        [
            ("black", [new(0x1C1B1F, 0.65f), new(0x17161C, 0.7f)]),
            ("tortoiseshell", [new(0x6B4226, 0.6f), new(0x3B2A20, 0.7f)]),
            ("rose gold", [new(0xE9A58F, 0.78f, 1), new(0xE0568A, 0.7f)]),
        ]),
        new("earrings-0001-hoops", "Hoop earrings", body => Hoops(body, 0.017f, 0.0014f).Finish(body, head),
        [
            ("gold", [Finish.Gold]),
            ("silver", [Finish.Silver]),
        ])
        { Hangs = body => Lobe(body) + new Vector3(0.0015f, 0.004f, 0) is var top ? [top, top - new Vector3(0, 0.034f, 0)] : [] },
        new("earrings-0002-pearls", "Pearl earrings", body => Pearls(body).Finish(body, head),
        [
            ("white", [Finish.Gold, new(0xF3EEE6, 0.72f)]),
            ("black", [Finish.Silver, new(0x2B2A33, 0.75f)]),
            ("jade", [Finish.Gold, new(0x3E9C84, 0.8f)]),
        ])
        { Hangs = body => Lobe(body) + new Vector3(0.003f, 0.004f, 0.001f) is var top ? [top, top - new Vector3(0, 0.016f, 0)] : [] },
        new("bracelet-0001-bangle", "Bangle", body => Bangle(body).Finish(body, null),
        [
            ("gold", [Finish.Gold]),
            ("silver", [Finish.Silver]),
        ]),
        new("bracelet-0002-beads", "Bead bracelet", body => Beads(body).Finish(body, null),
        [
            ("wood", [new(0x7A4B32, 0.5f), new(0xD9C7A0, 0.5f)]),
            ("violet", [new(0x24252C, 0.6f), new(0x6C3BFF, 0.6f)]),
            ("jade", [new(0x4C8C7E, 0.6f), new(0xF0E6D2, 0.6f)]),
        ]),
        new("watch-0001-classic", "Leather watch", body => Watch(body).Finish(body, null),
        [
            ("brown", [new(0x5A3524, 0.45f), Finish.Gold, new(0xF5F2EA, 0.85f), new(0x24242A)]),
            ("black", [new(0x232329, 0.45f), Finish.Steel, new(0x1D2330, 0.85f), new(0xE9E6DF)]),
        ]),
        new("watch-0002-sport", "Sport watch", body => Watch(body).Finish(body, null),
        [
            ("pine", [new(0x2C6E63, 0.3f), new(0x2A2B31, 0.5f), new(0x0E0F14, 0.9f), new(0x7BE0B6)]),
            ("orange", [new(0xE4572E, 0.3f), new(0x2A2B31, 0.5f), new(0x0E0F14, 0.9f), new(0xF2F2F2)]),
            ("white", [new(0xE8E4DC, 0.3f), Finish.Silver, new(0x0E0F14, 0.9f), new(0xFF9F43)]),
        ]),
    ];

    /// <summary>
    /// Lifted 3.5 mm with a half thickness of 1.8 mm, the band leaves about 1.7 mm between itself
    /// and the skin.
    /// </summary>
    private static Solid Bangle(BodySurface body) =>
        new Solid().Tube(Around(body, 0, 0.0035f, 40), 0, _ => new(0.0018f, 0.0045f), FromWrist, true).Flip();

    private static Solid Glasses(BodySurface body, float square, float thick, float radius, bool hasLenses)
    {
        // From round to square: a curve whose power decides how full its corners are.
        Vector3[] rim = [.. Enumerable.Range(0, 36).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 36);
            // A power of 2 gives 1 all around, a circle; 3.2 gives about 1.14 at 45 degrees, so
            // corners reach 14% further while the sides stay put.
            var full = MathF.Pow(MathF.Pow(MathF.Abs(sin), square) + MathF.Pow(MathF.Abs(cos), square), -1 / square);
            var (x, y) = ((hasLenses ? 0.0385f : 0.0370f) + cos * full * radius * 1.07f, 1.6185f + sin * full * radius * (hasLenses ? 0.84f : 0.92f));
            // Bends the rim back towards the temple: flat up to x = 0.012, and about 22 mm further
            // back at the outer edge of the sunglasses.
            return new Vector3(x, y, 0.1690f - 1.6f * MathF.Pow(MathF.Max(x - 0.012f, 0), 2) * 4);
        })];
        // The hinge is the outermost rim point, drawn slightly upwards; the ear is the highest
        // skin point within these bounds. MaxBy throws if no point lies there, so they must fit
        // the body mesh.
        var (hinge, ear) = (rim.MaxBy(point => point.X + 0.2f * point.Y),
            body.Points.Where(point => point is { X: > 0.09f, Z: < 0.04f, Y: > 1.6f }).MaxBy(point => point.Y));
        // Only the eight middle points are pushed off the skin, so that the arm clears the temple;
        // the last two drop behind the ear.
        Vector3[] arm = [hinge, hinge + new Vector3(0.006f, 0.002f, -0.010f),
            .. Enumerable.Range(1, 8)
                .Select(i => body.Common.Off(Vector3.Lerp(hinge + new Vector3(0.008f, 0.002f, -0.012f), ear + new Vector3(-0.012f, 0.002f, 0), i / 8f),
                    0.003f)),
            ear + new Vector3(-0.012f, -0.006f, -0.010f), ear + new Vector3(-0.014f, -0.024f, -0.012f)];
        var solid = new Solid()
            .Tube(rim, 0, thick, point => Vector3.UnitZ, true)
            .Tube(arm, 0, _ => new(thick * 0.7f, thick * 1.3f), point => Vector3.UnitX);
        if (hasLenses) solid.Plate(rim, Vector3.Normalize(new(0.12f, 0, 1)), 1, 0.005f);
        var inner = rim.MinBy(point => point.X - 0.3f * point.Y);
        // The share runs to 6 / 5.7, about 1.05, so the open end passes X = 0 and overlaps its
        // mirrored half instead of leaving a gap. The rise peaks at share 1, which keeps the
        // bridge level in the middle.
        return solid.Tube([.. Enumerable.Range(0, 7)
            .Select(i => i / 5.7f)
            .Select(share => Vector3.Lerp(inner, inner with { X = 0 }, share) + new Vector3(0, 0.004f * share * (2 - share), 0.003f * share))],
            0, thick * 0.9f, _ => Vector3.UnitZ)
            .Mirror();
    }

    /// <summary>The lowest point of the right ear.</summary>
    private static Vector3 Lobe(BodySurface body) =>
        body.Points.Where(point => point is { X: > 0.0905f, Y: > 1.56f and < 1.62f, Z: > -0.02f and < 0.06f }).MinBy(point => point.Y - 0.8f * point.Z);

    private static Solid Hoops(BodySurface body, float radius, float thick)
    {
        // With the 0.0005 added below, this is the top that Hangs repeats in All, and its drop of
        // 0.034 is twice the radius; change them together.
        var top = Lobe(body) + new Vector3(0.001f, 0.004f, 0);
        return new Solid()
            .Tube([.. Enumerable.Range(0, 28)
                .Select(i => MathF.SinCos(i * MathF.Tau / 28))
                .Select(turn => top + new Vector3(0.0005f, -radius + turn.Cos * radius, turn.Sin * radius))], 0, thick, point => Vector3.UnitX, true)
            .Mirror();
    }

    private static Solid Pearls(BodySurface body)
    {
        var lobe = Lobe(body) + new Vector3(0.003f, 0.004f, 0.001f);
        // The pearl's top is 5.5 mm below the lobe and the wire is 6 mm long, so its open end is
        // hidden inside.
        return new Solid().Ball(lobe, new(0.002f), 0).Ball(lobe - new Vector3(0, 0.011f, 0), new(0.0055f), 1)
            .Tube([lobe, lobe - new Vector3(0, 0.006f, 0)], 0, 0.0007f, _ => Vector3.UnitX).Mirror();
    }

    /// <summary>A loop around the wrist, so far up the arm from its place and off the skin.</summary>
    private static Vector3[] Around(BodySurface body, float up, float lift, int count) => [.. Enumerable.Range(0, count).Select(i =>
    {
        var (sin, cos) = MathF.SinCos(i * MathF.Tau / count);
        var at = wrist + new Vector3(-up, cos * 0.05f, sin * 0.05f);
        // Steps along the spoke by what is missing or too much, so the point keeps its angle and
        // its place along the arm. The spoke is seldom the shortest way to the skin, hence several
        // rounds.
        for (var round = 0; round < 6; round++) at -= new Vector3(0, cos, sin) * (body.Distance.At(at, out _) - lift);
        return at;
    })];

    /// <summary>
    /// Without X this points straight off the arm's axis, wherever along the arm the loop lies.
    /// </summary>
    private static Vector3 FromWrist(Vector3 place) => Vector3.Normalize((place - wrist) with { X = 0 });

    private static Solid Beads(BodySurface body)
    {
        var (solid, i) = (new Solid(), 0);
        // Beads 0, 6, 12 and 18 get the second material.
        foreach (var place in Around(body, 0, 0.0055f, 24)) solid.Ball(place, new(0.0052f), i++ % 6 == 0 ? 1 : 0, 6);
        return solid.Flip();
    }

    private static Solid Watch(BodySurface body)
    {
        var strap = Around(body, 0.004f, 0.0025f, 40);
        // Around starts at angle 0, which is straight up, so the first strap point is where the
        // case sits.
        var top = strap[0] + new Vector3(0, 0.0035f, 0);
        Vector3[] Disc(float radius, float height) => [.. Enumerable.Range(0, 28)
            .Select(i => MathF.SinCos(i * MathF.Tau / 28))
            .Select(turn => top + new Vector3(turn.Sin * radius, height, turn.Cos * radius))];
        // The pattern always matches; it only names sine and cosine.
        Solid Hand(Solid solid, float angle, float length) => MathF.SinCos(angle) is var (sin, cos)
            ? solid.Tube([top + new Vector3(0, 0.0052f, 0), top + new Vector3(sin * length, 0.0052f, cos * length)], 3, 0.0006f, _ => Vector3.UnitY) : solid;
        // Heights above top are layered: the dial peaks at 4.2 mm and the hands begin at 4.6 mm,
        // so they don't cut into it. The dial's edge at 16 mm is buried in the case ring, which
        // reaches in to 14.3 mm.
        var watch = new Solid().Tube(strap, 0, _ => new(0.0013f, 0.0085f), FromWrist, true)
            .Tube(Disc(0.0165f, 0.0015f), 1, _ => new(0.0035f, 0.0022f), _ => Vector3.UnitY, true)
            .Plate(Disc(0.0160f, 0.0038f), Vector3.UnitY, 2, 0.0004f)
            .Ball(top + new Vector3(0.019f, 0.001f, 0), new(0.0022f), 1, 5);
        return Hand(Hand(watch, 0.9f, 0.008f), 5.2f, 0.012f).Flip();
    }
}
