using System.Numerics;
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>How a button scales and fades when something happens to it.</summary>
[AuthoredRecord]
public sealed class ButtonAnimation
{
    public bool IsOn;
    public float time = 0.66f;
    public Vector2 scaleRange = new(0, 1);
    public Vector2 AlphaRange = new(0, 1);
    public Curve ScaleCurve = Curve.EaseInOut;
    public Curve AlphaCurve = Curve.EaseInOut;

    /// <summary>Goes one frame on and gives the new progress. Curves may take the scale beyond its range, never the opacity.</summary>
    public float Step(float t, RectTransform? scaled, CanvasGroup? faded)
    {
        t = Math.Clamp(t + Clock.Delta / Math.Max(time, 0.0001f), 0, 1);
        if (scaled != null) scaled.Node.LocalScale = new(scaleRange.X + (scaleRange.Y - scaleRange.X) * ScaleCurve.At(t));
        if (faded != null) faded.Alpha = AlphaRange.X + (AlphaRange.Y - AlphaRange.X) * Math.Clamp(AlphaCurve.At(t), 0, 1);
        return t;
    }
}
