namespace Moxaris.Engine.Motion;

/// <summary>A point of a curve with its slopes on both sides. An infinite slope holds the value up to the next key.</summary>
public readonly record struct CurveKey(float Time, float Value, float InSlope = 0, float OutSlope = 0);

/// <summary>A smooth curve through keys. Before the first and after the last key it keeps their values.</summary>
public sealed class Curve
{
    private readonly CurveKey[] keys;

    public Curve(params IEnumerable<CurveKey> keys) => this.keys = [.. keys.OrderBy(key => key.Time)];

    public static Curve Linear { get; } = Line(0, 0, 1, 1);

    /// <summary>Starts and ends at rest.</summary>
    public static Curve EaseInOut { get; } = new(new CurveKey(0, 0), new CurveKey(1, 1));

    public IReadOnlyList<CurveKey> Keys => keys;

    public static Curve Line(float startTime, float startValue, float endTime, float endValue)
    {
        var slope = (endValue - startValue) / (endTime - startTime);
        return new(new CurveKey(startTime, startValue, slope, slope), new CurveKey(endTime, endValue, slope, slope));
    }

    public float At(float time)
    {
        if (keys.Length == 0) return 0;
        if (!(time > keys[0].Time)) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;
        int low = 0, high = keys.Length - 1;
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (keys[middle].Time <= time) low = middle;
            else high = middle;
        }
        var (from, to) = (keys[low], keys[high]);
        if (float.IsInfinity(from.OutSlope) || float.IsInfinity(to.InSlope)) return from.Value;
        var span = to.Time - from.Time;
        var t = (time - from.Time) / span;
        var (square, cube) = (t * t, t * t * t);
        return (2 * cube - 3 * square + 1) * from.Value + (cube - 2 * square + t) * span * from.OutSlope
            + (3 * square - 2 * cube) * to.Value + (cube - square) * span * to.InSlope;
    }
}
