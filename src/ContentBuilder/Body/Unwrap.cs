using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// Where the charts lie on the texture. Make-up needs the head alone in the lower left square; tattoos need certain places of
/// torso, arms and legs at fixed points.
/// </summary>
public static class Unwrap
{
    /// <summary>The head's square; nothing else lies in it.</summary>
    public const float HeadSize = 0.45f;

    public static Vector2 Uv(Chart chart, Vector2 place, bool isLeft)
    {
        var (x, y) = (place.X, place.Y);
        switch (chart)
        {
            case Chart.Head:
                return new(0.225f + (isLeft ? x : -x) * 0.98f, 0.262f + y * 1.3f);
            // the cut of the torso runs down the right side of the body
            case Chart.Front:
                return new(0.18f + (isLeft ? x : -x) * 0.76f, Torso(y));
            case Chart.Back:
                return new(0.53f + (isLeft ? -1 : 1) * (0.46f - x) * 0.76f, Torso(y));
            case Chart.Leg:
                var column = x / 0.027f - 7;
                return isLeft ? new(0.85f + column * 0.015f, Leg(y)) : new(0.59f - column * 0.015f, Leg(y));
        }
        // arms, hands and toes: the left ones on the right, mirrored to the right ones
        var (offset, scale) = chart switch
        {
            Chart.Arm => (new Vector2(-0.063f, 1.019f), new Vector2(0.48f, -0.48f)),
            Chart.HandBack => (new(-0.035f, 1.019f), new(0.40f, -0.48f)),
            Chart.Palm => (new(0.030f, 1.019f), new(0.40f, -0.48f)),
            Chart.Thumb => (new(-0.062f, 0.590f), new(0.48f, -0.48f)),
            Chart.ToesTop => (new(-0.054f, 0.625f), new(0.42f, 0.42f)),
            Chart.ToesBottom => (new(-0.012f, 0.625f), new(0.42f, 0.42f)),
            Chart.Ear => (new(-0.36f, 0.49f), new(1.1f, 1.1f)),
            _ => throw new ArgumentOutOfRangeException(nameof(chart)),
        };
        var u = offset.X + x * scale.X;
        return chart == Chart.Ear
            ? new(isLeft ? 0.05f + x * scale.X : 0.13f - x * scale.X, offset.Y + y * scale.Y)
            : new(isLeft ? 0.91f + u : 0.778f - u, offset.Y + y * scale.Y);
    }

    /// <summary>The belly is a little finer than the shoulders.</summary>
    private static float Torso(float along)
    {
        var share = along / (0.038f * 17);
        return 0.535f + 0.589f * share - 0.129f * share * share;
    }

    private static float Leg(float height) => 0.062f + height / 1.8f;
}
