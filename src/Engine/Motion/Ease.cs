namespace Moxaris.Engine.Motion;

/// <summary>How a movement spreads over its time.</summary>
public enum Ease
{
    Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InExpo, OutExpo, InOutExpo,
}

public static class Easing
{
    /// <summary>The part of the way that is done when that part of the time has passed.</summary>
    public static float At(this Ease ease, float t) => ease switch
    {
        Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
        Ease.OutSine => MathF.Sin(t * MathF.PI / 2),
        Ease.InOutSine => (1 - MathF.Cos(t * MathF.PI)) / 2,
        Ease.InQuad => t * t,
        Ease.OutQuad => t * (2 - t),
        Ease.InOutQuad => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t),
        Ease.InExpo => t <= 0 ? 0 : t >= 1 ? 1 : MathF.Pow(2, 10 * (t - 1)),
        Ease.OutExpo => t <= 0 ? 0 : t >= 1 ? 1 : 1 - MathF.Pow(2, -10 * t),
        Ease.InOutExpo => t < 0.5f ? Ease.InExpo.At(2 * t) / 2 : 1 - Ease.InExpo.At(2 - 2 * t) / 2,
        _ => t,
    };
}
