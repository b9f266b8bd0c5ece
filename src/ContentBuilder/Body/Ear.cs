using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>The ear: loops from its root at the head over the back and the rim into the hollow.</summary>
public static class Ear
{
    /// <summary>
    /// The outline in mm (sideways, height, depth), from the front of the lobe over the back to the front, and how much of the rim
    /// and of the hollow there is: both run out where the ear lies flat against the cheek.
    /// </summary>
    private static readonly (Vector3 Place, float Rim, float Hollow)[] Outline =
    [
        (new(80.5f, 1566, 52), .4f, .7f), (new(86, 1566, 43.5f), .7f, .9f), (new(93.5f, 1580, 32.5f), 1, 1), (new(99, 1601, 25), 1, 1),
        (new(101, 1617.5f, 30), 1, 1), (new(97.5f, 1624.5f, 42.5f), 1, .9f), (new(93.5f, 1618.5f, 53.5f), .85f, .75f), (new(90.5f, 1610, 57), .6f, .6f),
        (new(87.5f, 1601.5f, 57), .4f, .75f), (new(87.5f, 1593.5f, 54.5f), .6f, .9f), (new(86, 1586, 53.5f), .6f, 1), (new(82.5f, 1576, 53.5f), .3f, .8f),
    ];

    private static readonly Vector3 Middle = new(91, 1595.5f, 44);

    /// <summary>A little smaller and higher than measured, below large eyes and above a short jaw.</summary>
    private static readonly Vector3 Up = new(-0.8f, 3.5f, 0);
    private const float Scale = 0.9f;

    /// <summary>From the rim inwards: how much of the outline is left, and how far the loop stands out of the ear's plane, in mm.</summary>
    private static readonly (float Size, float Height)[] Loops =
    [
        (1, 0), (0.95f, 2.8f), (0.84f, 1.6f), (0.76f, -0.6f), (0.60f, 1.6f), (0.44f, -2.5f), (0.28f, -6.5f),
    ];

    public static void Build(Cage cage, int[] root)
    {
        var last = root;
        var mix = BoneMix.Of("Head");
        var normal = Vector3.Normalize(new Vector3(0.86f, 0, 0.5f));
        for (var loop = 0; loop < Loops.Length; loop++)
        {
            var (size, height) = Loops[loop];
            int[] next = [.. Outline.Select(point =>
                cage.Add((Middle + Up + (point.Place - Middle) * (size * Scale) + normal * height * (height > 0 ? point.Rim : point.Hollow)) / 1000, mix))];
            var from = loop;
            cage.Join(Chart.Ear, last, next, i => Place(from, i), i => Place(from + 1, i), closed: true);
            last = next;
        }
        cage.Add(Chart.Ear, last, [.. Enumerable.Range(0, last.Length).Select(i => Place(Loops.Length, i))]);
    }

    /// <summary>A disc: the root is its edge, the hollow its middle.</summary>
    private static Vector2 Place(int loop, int column)
    {
        var (sin, cos) = MathF.SinCos(column * MathF.Tau / 12);
        return new Vector2(cos, sin) * float.Lerp(0.030f, 0.004f, loop / 7f);
    }
}
