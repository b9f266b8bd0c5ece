using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>The ear: loops from its root at the head over the back and the rim into the hollow.</summary>
public static class Ear
{
    /// <summary>The outline in mm (sideways, height, depth), from the front of the lobe over the back to the front.</summary>
    private static readonly Vector3[] Outline =
    [
        new(83, 1563, 53), new(87, 1564, 43), new(94, 1579, 31), new(99.5f, 1601, 23), new(101, 1619, 29), new(96.5f, 1627, 44),
        new(87.5f, 1619, 55), new(83, 1609, 58.5f), new(82.5f, 1600, 58), new(83.5f, 1592, 56.5f), new(84.5f, 1584, 55), new(83, 1574, 55),
    ];

    private static readonly Vector3 Middle = new(90, 1596, 44);

    /// <summary>From the rim inwards: how much of the outline is left, and how far the loop stands out of the ear's plane, in mm.</summary>
    private static readonly (float Size, float Height)[] Loops = [(1, 0), (0.94f, 2.6f), (0.80f, 1.2f), (0.66f, 1.6f), (0.46f, -1.5f), (0.30f, -8)];

    public static void Build(Cage cage, int[] root)
    {
        var last = root;
        var mix = BoneMix.Of("Head");
        var normal = Vector3.Normalize(new Vector3(0.86f, 0, 0.5f));
        for (var loop = 0; loop < Loops.Length; loop++)
        {
            var (size, height) = Loops[loop];
            int[] next = [.. Outline.Select(point => cage.Add((Middle + (point - Middle) * size + normal * height) / 1000, mix))];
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
        return new Vector2(cos, sin) * float.Lerp(0.030f, 0.004f, loop / 6f);
    }
}
