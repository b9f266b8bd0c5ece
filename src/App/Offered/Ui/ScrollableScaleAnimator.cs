using Moxaris.Engine.Motion;

namespace Moxaris.UI.Scroller;

/// <summary>Makes a cell larger or smaller on its way through the view.</summary>
public sealed class ScrollableScaleAnimator : Component, IScrollableAnimator
{
    [Authored] public Curve Curve = new(new CurveKey(0, 1));

    public void Animate(float normalizedValue) => Node.LocalScale = new(Curve.At(normalizedValue));
}
