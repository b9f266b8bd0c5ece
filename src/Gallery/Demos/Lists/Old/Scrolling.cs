namespace Moxaris.UI.ViewableCollections;

/// <summary>How the older lists move. They keep their place when their length changes.</summary>
public sealed class Scrolling : ScrollBehaviour
{
    public event Action? LoopsBackChanged;

    public new bool LoopsBack
    {
        get => base.LoopsBack;
        set
        {
            if (base.LoopsBack == value) return;
            base.LoopsBack = value;
            LoopsBackChanged?.Invoke();
        }
    }

    public new void SetScrollingRange(float startPosition, float endPosition)
    {
        var scroll = Scroll;
        base.SetScrollingRange(startPosition, endPosition);
        SetScrollNoTransition(scroll);
    }

    public override void Update(bool pointerPressed, bool pointerDown, bool pointerReleased, float dragDelta, float scrollDelta, float deltaTime)
    {
        // Without any elasticity it doesn't follow beyond its ends at all, but inside it is as free as ever.
        if (Elasticity == 0) Elasticity = float.Epsilon;
        base.Update(pointerPressed, pointerDown, pointerReleased, dragDelta, scrollDelta, deltaTime);
    }

    protected override void ClampPosition()
    {
        base.ClampPosition();
        if (!LoopsBack && (Position == MinPosition || Position == MaxPosition)) Speed = 0;
    }

    protected override void TransitionTo(float position, float smoothTime)
    {
        base.TransitionTo(position, smoothTime);
        // It is there already, and rests.
        if (position == Position) Speed = 0;
    }
}
