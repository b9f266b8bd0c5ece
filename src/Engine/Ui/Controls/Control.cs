using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Something to press. It shrinks a little under the finger and springs back.</summary>
public abstract class Control : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect, IDeselect
{
    public const float UsualPressedScale = 0.96f;

    [Authored] private bool isInteractable = true;
    private Vector3? restingScale;
    private Tween? scaling;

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
    [Authored] public float PressedScale { get; set; } = UsualPressedScale;

    public bool IsPressed { get; private set; }

    /// <summary>Whether it reacts now: itself, its node and all groups above agree.</summary>
    public virtual bool IsInteractable => isInteractable && IsActiveAndEnabled && CanvasGroup.AllowsInteraction(Node);

    public virtual void OnPointerEnter(PointerEvent e)
    {
        if (IsPressed) Shrink();
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        if (IsPressed) SpringBack();
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (!IsInteractable) return;
        IsPressed = true;
        Shrink();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        if (!IsPressed) return;
        IsPressed = false;
        SpringBack();
    }

    public virtual void OnSelect() { }

    public virtual void OnDeselect() { }

    protected internal override void OnDisabled()
    {
        IsPressed = false;
        scaling?.Kill();
        if (restingScale is { } scale) Node.LocalScale = scale;
        Rest();
    }

    /// <summary>While it is smaller, it is hit wherever it was before.</summary>
    protected void StayHitAt(float scale)
    {
        foreach (var graphic in Node.GetAll<Graphic>()) graphic.HitScale = scale;
    }

    private void Shrink()
    {
        if (PressedScale == 1) return;
        restingScale ??= Node.LocalScale;
        StayHitAt(PressedScale);
        scaling?.Kill();
        scaling = Node.TweenScale(restingScale.Value * PressedScale, 0.08f);
    }

    private void SpringBack()
    {
        if (restingScale is not { } scale) return;
        scaling?.Kill();
        scaling = Node.TweenScale(scale, 0.35f).With(Spring).OnCompleted(Rest);
    }

    private void Rest()
    {
        (scaling, restingScale) = (null, null);
        StayHitAt(1);
    }

    // Goes a little beyond and comes back.
    private static float Spring(float t) => 1 - MathF.Exp(-6 * t) * MathF.Cos(9 * t) * (1 - t);
}
