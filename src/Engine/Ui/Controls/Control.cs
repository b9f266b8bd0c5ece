using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Something to press. It shrinks a little under the finger and springs back.</summary>
public abstract class Control : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect, IDeselect
{
    [Authored] private bool isInteractable = true;

    /// <summary>The control's own switch. What it shows when it is off is up to its <see cref="InteractableChanged"/>.</summary>
    public bool Interactable
    {
        get => isInteractable;
        set
        {
            if (isInteractable == value) return;
            isInteractable = value;
            InteractableChanged.Invoke(value);
        }
    }

    [Authored] public Listeners<bool> InteractableChanged { get; private set; } = new();

    /// <summary>How small it gets while it is pressed; 1 stays as it is.</summary>
    [Authored] public float PressedScale { get; set; } = 0.96f;

    public bool IsPressed { get; private set; }

    /// <summary>Whether it reacts now: itself, its node and all groups above agree.</summary>
    public virtual bool IsInteractable => isInteractable && IsActiveAndEnabled && CanvasGroup.AllowsInteraction(Node);

    public virtual void OnPointerEnter(PointerEvent e) { }

    public virtual void OnPointerExit(PointerEvent e) { }

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (!IsInteractable) return;
        IsPressed = true;
        Scale(PressedScale, 0.08f, Ease.OutQuad);
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (!IsPressed) return;
        IsPressed = false;
        Scale(1, 0.35f, null);
    }

    public virtual void OnSelect() { }

    public virtual void OnDeselect() { }

    protected internal override void OnDisabled()
    {
        if (!IsPressed) return;
        IsPressed = false;
        Node.KillTweens();
        Node.LocalScale = System.Numerics.Vector3.One;
    }

    private void Scale(float goal, float seconds, Ease? ease)
    {
        if (PressedScale == 1) return;
        Node.KillTweens();
        var tween = Node.TweenScale(goal, seconds);
        if (ease is { } eased) tween.With(eased);
        else tween.With(Spring);
    }

    // Goes a little beyond and comes back.
    private static float Spring(float t) => 1 - MathF.Exp(-6 * t) * MathF.Cos(9 * t) * (1 - t);
}
