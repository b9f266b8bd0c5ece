using System.Numerics;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>
/// A tape around the body: from the middle to where a straight band would touch the skin, at a height or anywhere between it
/// and the waist.
/// </summary>
public sealed class Girth(BodySurface body, Vector3 middle, float waist)
{
    private const int Directions = 48;

    private readonly Dictionary<float, float[]> bands = [];

    public float At(float height, Vector3 way)
    {
        if (!bands.TryGetValue(height, out var band)) bands[height] = band = Measure(height);
        // The band's straight parts lie on the lines that touch the skin: the nearest one counts.
        var reach = float.MaxValue;
        for (var i = 0; i < Directions; i++)
            if (Vector3.Dot(Direction(i), way) is > 0.1f and var share) reach = MathF.Min(reach, band[i] / share);
        return reach;
    }

    private float[] Measure(float height)
    {
        var points = body.Points.Where(point => point.Y > height - 0.01f && point.Y < MathF.Max(waist, height) + 0.01f && MathF.Abs(point.X) < 0.3f).ToArray();
        return [.. Enumerable.Range(0, Directions).Select(i => points.Max(point => Vector3.Dot(point - middle, Direction(i))))];
    }

    private static Vector3 Direction(int i) => MathF.SinCos(i * MathF.Tau / Directions) is var (sin, cos) ? new(sin, 0, cos) : default;
}
