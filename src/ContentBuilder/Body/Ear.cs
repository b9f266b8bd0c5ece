using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>The ear: loops from its root at the head over the back and the rim into the hollow.</summary>
public static class Ear
{
    /// <summary>The outline in mm (sideways, height, depth), from the front of the lobe over the back to the front.</summary>
    private static readonly (Vector3 Place, float Rim)[] Outline =
    [
        (new(80.5f, 1566, 52), .4f), (new(86, 1566, 43.5f), .7f), (new(93.5f, 1580, 32.5f), 1), (new(99, 1601, 25), 1), (new(101, 1617.5f, 30), 1), (new(97, 1624.5f, 43), 1),
        (new(90, 1617.5f, 54), .7f), (new(87, 1609, 57), .2f), (new(85.5f, 1601, 56.5f), 0), (new(86.5f, 1593.5f, 54), .5f), (new(85.5f, 1586, 53), .5f), (new(82, 1576, 53), .2f),
    ];

    private static readonly Vector3 Middle = new(91, 1595.5f, 44);

    /// <summary>From the rim inwards: how much of the outline is left, and how far the loop stands out of the ear's plane, in mm.</summary>
    private static readonly (float Size, float Height)[] Loops = [(1, 0), (0.95f, 2.8f), (0.84f, 1.6f), (0.76f, -0.6f), (0.60f, 1.6f), (0.44f, -3), (0.28f, -9)];

    public static void Build(Cage cage, int[] root)
    {
        var last = root;
        var mix = BoneMix.Of("Head");
        var normal = Vector3.Normalize(new Vector3(0.86f, 0, 0.5f));
        for (var loop = 0; loop < Loops.Length; loop++)
        {
            var (size, height) = Loops[loop];
            // the rim runs out at the front, where the ear lies flat against the cheek
            int[] next = [.. Outline.Select(point => cage.Add((Middle + (point.Place - Middle) * size + normal * (height > 0 ? height * point.Rim : height)) / 1000, mix))];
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
