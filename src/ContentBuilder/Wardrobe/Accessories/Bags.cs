using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe.Accessories;

/// <summary>Bags lie on the back or at the hip, over everything else that is worn.</summary>
public static class Bags
{
    /// <summary>The height at which a backpack ends.</summary>
    public const float Top = 1.402f;

    /// <summary>How far back it reaches there.</summary>
    public const float Back = -0.195f;

    /// <summary>Half the thickness of a strap, and how far its middle stays from what it lies on.</summary>
    private const float Strap = 0.0025f, StrapLift = 0.0035f;

    private static readonly (string Name, Finish[] Parts)[] colors =
    [
        ("navy", [new(0x2D3A52, 0.25f), new(0xC98F4E, 0.4f), Finish.Silver]),
        ("tangerine", [new(0xD65F3C, 0.25f), new(0x2A2B31, 0.35f), Finish.Steel]),
        ("olive", [new(0x55694F, 0.25f), new(0x8A5A36, 0.4f), Finish.Gold]),
        ("lilac", [new(0xB7A2F2, 0.3f), new(0x6A4BC4, 0.45f), Finish.Gold]),
    ];

    public static Accessory[] All { get; } =
    [
        new("bag-0001-backpack", "Backpack", body => Ground.Lay(body, Backpack), colors) { Collision = new(Layer: 1) },
        new("bag-0002-beltBag", "Belt bag", body => Ground.Lay(body, BeltBag), colors[..2]),
    ];

    private static Solid Backpack(Ground ground)
    {
        // It lies on the shoulder blades. Hoods hang above it.
        var drop = ground.HasHood ? 0.09f : 0;
        var back = -(from x in (float[])[0, 0.05f, 0.1f]
                     from y in (float[])[1.10f, 1.15f, 1.20f, 1.25f, 1.30f, 1.35f]
                     select ground.Out(new(x, y - drop, 0), -Vector3.UnitZ)).Max() - 0.002f;
        var solid = new Solid();
        solid.Block(new(0, 1.225f - drop, back - 0.055f), new(0.130f, 0.175f, 0.055f), 0);
        solid.Block(new(0, 1.150f - drop, back - 0.122f), new(0.095f, 0.070f, 0.020f), 0);
        // Flap, buckles and handle.
        solid.Block(new(0, Top - 0.050f - drop, back - 0.058f), new(0.133f, 0.050f, 0.060f), 1);
        foreach (var side in (float[])[-1, 1]) solid.Block(new(0.05f * side, 1.285f - drop, back - 0.1155f), new(0.010f, 0.035f, 0.004f), 2);
        solid.Tube([.. Enumerable.Range(0, 9)
            .Select(i => MathF.SinCos(i * MathF.PI / 8))
            .Select(turn => new Vector3(turn.Cos * 0.028f, 1.398f - drop + turn.Sin * 0.022f, back - 0.03f))],
            1, _ => new(0.003f, 0.007f), _ => -Vector3.UnitZ);
        var holder = ground.Holder(new(0, 1.3f, -0.06f));
        solid.Hold(_ => holder);
        // A strap over each shoulder and back under the arm.
        Vector3[] places =
        [
            new(0.088f, 1.455f, -0.02f), new(0.094f, 1.450f, 0.045f), new(0.104f, 1.37f, 0.11f), new(0.118f, 1.29f, 0.125f),
            new(0.142f, 1.215f, 0.10f), new(0.160f, 1.165f, 0.04f), new(0.150f, 1.130f, -0.02f),
        ];
        Vector3[] way =
        [
            new(0.070f, 1.375f - drop, back - 0.01f),
            .. places.Select(place => ground.On(place, StrapLift)),
            new(0.12f, 1.105f - drop, back - 0.02f),
            new(0.09f, 1.095f - drop, back - 0.04f),
        ];
        foreach (var side in (float[])[-1, 1])
            solid.Tube(ground.Strap([.. way.Select(place => place with { X = place.X * side })], 60, StrapLift),
                1, _ => new(Strap, 0.017f), ground.Away, beside: ground.Beside);
        // Its ends stay in the bag.
        return solid.Hold(place => BoneMix.Lerp(ground.Bones(place), holder, Soft.Step(back + 0.03f, back, place.Z)));
    }

    private static Solid BeltBag(Ground ground)
    {
        // Below it is room for folded hands, and for the lap of those who sit.
        const float Height = 1.105f;
        Vector3 middle = new(0, Height, 0.03f);
        Vector3[] belt = [.. Enumerable.Range(0, 60)
            .Select(i => MathF.SinCos(i * MathF.Tau / 60))
            .Select(turn => new Vector3(turn.Sin, 0, turn.Cos))
            .Select(way => middle + way * (ground.Out(middle, way) + StrapLift))];
        belt = ground.Tighten(belt, StrapLift, true);
        var solid = new Solid()
            .Tube(belt, 1, _ => new(Strap, 0.014f), place => Vector3.Normalize((place - middle) with { Y = 0 }), true, beside: ground.Beside)
            .Hold(ground.Bones);
        var front = belt[0].Z + 0.019f;
        solid.Block(new(0, Height - 0.012f, front), new(0.080f, 0.046f, 0.023f), 0);
        solid.Block(new(0, Height - 0.026f, front + 0.021f), new(0.061f, 0.026f, 0.007f), 0);
        solid.Tube([new(-0.057f, Height + 0.014f, front + 0.0225f), new(0.057f, Height + 0.014f, front + 0.0225f)], 2, 0.0016f, _ => Vector3.UnitZ);
        return solid.Hold(_ => ground.Holder(new(0, 1.05f, 0.13f)));
    }
}
