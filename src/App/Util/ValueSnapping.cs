namespace Moxaris.Utils;

/// <summary>Snaps numbers to powers of two or to their multiples.</summary>
public static class ValueSnapping
{
    public enum Method
    {
        None, NearestPowerOfTwo, LowerPowerOfTwo, HigherPowerOfTwo,
        MultipleOf2, MultipleOf4, MultipleOf8, MultipleOf16, MultipleOf32, MultipleOf64, MultipleOf128, MultipleOf256, MultipleOf512,
    }

    public static float SnapTo(float value, Method method) => method switch
    {
        Method.None => value,
        Method.NearestPowerOfTwo => SnapToNearestPowerOfTwo(value),
        Method.LowerPowerOfTwo => SnapToLowerPowerOfTwo(value),
        Method.HigherPowerOfTwo => SnapToHigherPowerOfTwo(value),
        >= Method.MultipleOf2 and <= Method.MultipleOf512 => SnapToMultipleOf(value, 2 << (method - Method.MultipleOf2)),
        _ => throw new ArgumentOutOfRangeException(nameof(method), method, null),
    };

    /// <summary>The nearest power of two from 1 on; a value half-way goes up.</summary>
    public static float SnapToNearestPowerOfTwo(float value)
    {
        var higher = SnapToHigherPowerOfTwo(value);
        return higher - value <= value - higher / 2 ? higher : higher / 2;
    }

    /// <summary>The largest power of two strictly below the value, and 1 at least.</summary>
    public static float SnapToLowerPowerOfTwo(float value) => value <= 2 ? 1 : SnapToHigherPowerOfTwo(value) / 2;

    /// <summary>The smallest power of two that is at least the value, and 2 at least.</summary>
    public static float SnapToHigherPowerOfTwo(float value)
    {
        var power = 2f;
        while (power < value) power *= 2;
        return power;
    }

    public static float SnapToMultipleOf(float value, float divisor) =>
        MathF.Round(value / divisor, MidpointRounding.ToEven) * divisor;
}

/// <summary>How many pixels of a texture a surface gets for its size.</summary>
public record struct SurfacePixelDensity
{
    /// <summary>Square pixels for each square metre.</summary>
    public float targetDensity;
    public int minPixelArea;
    public int maxPixelArea;
    public ValueSnapping.Method snappingMethod;

    public readonly int CalculateTexturePixelArea(float squareMetersPerSquareUVs)
    {
        var area = (int)MathF.Round(ValueSnapping.SnapTo(targetDensity * squareMetersPerSquareUVs, snappingMethod), MidpointRounding.ToEven);
        return area < minPixelArea ? minPixelArea : Math.Min(area, maxPixelArea);
    }
}
