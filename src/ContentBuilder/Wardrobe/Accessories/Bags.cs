using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe.Accessories;

/// <summary>Bags lie on the back or at the hip, over everything else that is worn.</summary>
public static class Bags
{
    private static readonly Finish[][] finishes = [[new(0x2D3A52, 0.25f), new(0xC98F4E, 0.4f), Finish.Silver], [new(0xD65F3C, 0.25f), new(0x2A2B31, 0.35f), Finish.Steel], [new(0x55694F, 0.25f), new(0x8A5A36, 0.4f), Finish.Gold]];

    public static Accessory[] All { get; } =
    [
        new("bag-0001-backpack", Backpack, finishes) { HeldAt = new(0, 1.3f, -0.06f) },
        new("bag-0002-beltBag", BeltBag, finishes[..2]) { HeldAt = new(0, 1.05f, 0.13f) },
    ];

    private static Solid Backpack(BodySurface body)
    {
        var back = body.Points.Where(point => MathF.Abs(point.X) < 0.05f && point.Y is > 1.2f and < 1.35f).Min(point => point.Z) - 0.028f;
        var solid = new Solid();
        solid.Block(new(0, 1.225f, back - 0.055f), new(0.130f, 0.175f, 0.055f), 0);
        solid.Block(new(0, 1.150f, back - 0.122f), new(0.095f, 0.070f, 0.020f), 0);
        // Flap, buckles and handle.
        solid.Block(new(0, 1.352f, back - 0.058f), new(0.133f, 0.050f, 0.060f), 1);
        foreach (var side in (float[])[-1, 1]) solid.Block(new(0.05f * side, 1.285f, back - 0.1155f), new(0.010f, 0.035f, 0.004f), 2);
        solid.Tube([.. Enumerable.Range(0, 9).Select(i => MathF.SinCos(i * MathF.PI / 8)).Select(turn => new Vector3(turn.Cos * 0.028f, 1.398f + turn.Sin * 0.022f, back - 0.03f))], 1, _ => new(0.003f, 0.007f), _ => -Vector3.UnitZ);
        // A strap over each shoulder and back under the arm.
        Vector3[] places =
        [
            new(0.070f, 1.375f, back), new(0.088f, 1.455f, -0.02f), new(0.094f, 1.450f, 0.045f), new(0.104f, 1.37f, 0.11f), new(0.118f, 1.29f, 0.125f), new(0.142f, 1.215f, 0.10f),
            new(0.160f, 1.165f, 0.04f), new(0.150f, 1.130f, -0.02f), new(0.115f, 1.105f, back + 0.005f), new(0.09f, 1.095f, back - 0.03f),
        ];
        for (var side = 0; side < 2; side++)
        {
            var strap = new Hair.Comb(body.Distance).Through([.. places.Select(place => side == 0 ? place : place with { X = -place.X })], _ => 0.032f);
            solid.Tube(Hair.Comb.Even(strap, 44), 1, _ => new(0.003f, 0.017f), place => body.Distance.At(place, out var away) < 0.045f ? away : Vector3.Normalize((place - new Vector3(0, 0, 0.03f)) with { Y = 0 }));
        }
        return solid;
    }

    private static Solid BeltBag(BodySurface body)
    {
        const float Height = 1.035f;
        Vector3[] belt = [.. Enumerable.Range(0, 60).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 60);
            var at = new Vector3(sin * 0.19f, Height, 0.03f + cos * 0.16f);
            for (var round = 0; round < 12; round++) at -= new Vector3(sin, 0, cos) * MathF.Max(-0.02f, MathF.Min(0.02f, body.Distance.At(at, out _) - 0.024f));
            return at;
        })];
        var solid = new Solid().Tube(belt, 1, _ => new(0.002f, 0.014f), place => Vector3.Normalize((place - new Vector3(0, Height, 0.03f)) with { Y = 0 }), true);
        var front = belt[0].Z + 0.022f;
        solid.Block(new(0, Height - 0.012f, front), new(0.092f, 0.050f, 0.026f), 0);
        solid.Block(new(0, Height - 0.026f, front + 0.024f), new(0.070f, 0.028f, 0.008f), 0);
        return solid.Tube([new(-0.066f, Height + 0.016f, front + 0.0255f), new(0.066f, Height + 0.016f, front + 0.0255f)], 2, 0.0016f, _ => Vector3.UnitZ);
    }
}
