using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>How a bar comes and goes.</summary>
public interface IShowHideAnimation
{
    RectTransform RectTransform { get; set; }

    void Show();

    void Hide();
}

/// <summary>Slides a panel in from beyond the edge at which it stands, and back. Gone, it is inactive.</summary>
public sealed class VerticalShowHideAnimation : Component, IShowHideAnimation
{
    [Authored] public float AnimationDuration = 0.17f;
    [Authored] public bool IsBottomAnchor = true;

    private float initialPosY;

    public RectTransform RectTransform { get; set; } = null!;

    private float HiddenPosY => initialPosY + (IsBottomAnchor ? -RectTransform.Size.Y : RectTransform.Size.Y);

    /// <summary>Whoever calls it has activated the node.</summary>
    public void Show() => MoveTo(initialPosY);

    public void Hide() => MoveTo(HiddenPosY).OnCompleted(() => Node.IsActive = false);

    protected override void OnCreated()
    {
        RectTransform = Node.Rect!;
        initialPosY = RectTransform.AnchoredPosition.Y;
        RectTransform.AnchoredPosition = RectTransform.AnchoredPosition with { Y = HiddenPosY };
    }

    private Tween MoveTo(float y)
    {
        RectTransform.KillTweens();
        return RectTransform.TweenAnchoredY(y, AnimationDuration);
    }
}
