using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// Where the charts lie on the texture. Make-up needs the head alone in the lower left square; tattoos need certain places of
/// torso, arms and legs at fixed points. Seen from outside, pictures are never mirrored.
/// </summary>
public static class Unwrap
{
    /// <summary>The head's square; nothing else lies in it.</summary>
    public const float HeadSize = 0.45f;

    /// <summary>
    /// Charts that the right side has as a mirror image of the left one: where the left one starts, where its x and its y lead, and
    /// the line between both, doubled.
    /// </summary>
    private static readonly Dictionary<Chart, (Vector2 Start, Vector2 X, Vector2 Y, float Mirror)> Pairs = new()
    {
        [Chart.Arm] = (new(0.973f, 1.019f), new(-0.48f, 0), new(0, -0.48f), 1.688f),
        [Chart.Palm] = (new(0.910f, 1.027f), new(-0.50f, 0), new(0, -0.50f), 1.688f),
        [Chart.HandBack] = (new(-0.072f, 0.494f), new(0, 0.60f), new(0.59f, 0), 0.626f),
        [Chart.Thumb] = (new(0.881f, 0.580f), new(-0.48f, 0), new(0, -0.48f), 1.688f),
        [Chart.ToesTop] = (new(0.856f, 0.613f), new(0.42f, 0), new(0, 0.42f), 1.688f),
        [Chart.ToesBottom] = (new(0.991f, 0.613f), new(-0.42f, 0), new(0, 0.42f), 1.688f),
        [Chart.Ear] = (new(0.050f, 0.490f), new(1.1f, 0), new(0, 1.1f), 0.180f),
    };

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
                return new(isLeft ? 0.85f + column * 0.015f : 0.59f - column * 0.015f, 0.062f + y / 1.8f);
            default:
                var (start, right, up, mirror) = Pairs[chart];
                var uv = start + right * x + up * y;
                return isLeft ? uv : uv with { X = mirror - uv.X };
        }
    }

    /// <summary>The belly is a little finer than the shoulders.</summary>
    private static float Torso(float along)
    {
        var share = along / (0.038f * 17);
        return 0.535f + 0.589f * share - 0.129f * share * share;
    }
}
