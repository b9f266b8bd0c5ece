using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>A value on a track. The track is the slider's own rectangle; fill and handle follow the value.</summary>
public sealed class Slider : Control, IDrag, IPotentialDrag, IArrowKeys
{
    [Authored] private float value, min, max = 1;

    [Authored] public RectTransform? Fill { get; set; }

    [Authored] public RectTransform? Handle { get; set; }

    /// <summary>How far the handle's middle stays away from both ends, so that the handle doesn't reach past them.</summary>
    [Authored] public float Inset { get; set; }

    [Authored] public bool HasWholeNumbers { get; set; }

    /// <summary>The greatest value is at the left end.</summary>
    [Authored] public bool IsReversed { get; set; }

    /// <summary>The same way along the track changes the value by the same factor. Its range lies above 0.</summary>
    [Authored] public bool IsGeometric { get; set; }

    /// <summary>Fires only when the value really changed.</summary>
    [Authored] public Listeners<float> Changed { get; private set; } = new();

    public float Min
    {
        get => min;
        set
        {
            min = value;
            SetSilently(this.value);
        }
    }

    public float Max
    {
        get => max;
        set
        {
            max = value;
            SetSilently(this.value);
        }
    }

    public float Value
    {
        get => value;
        set
        {
            var before = this.value;
            SetSilently(value);
            if (this.value != before) Changed.Invoke(this.value);
        }
    }

    /// <summary>0 at the left end, 1 at the right one.</summary>
    public float Share
    {
        get
        {
            if (max <= min || IsGeometric && min <= 0) return 0;
            var share = IsGeometric ? MathF.Log(value / min) / MathF.Log(max / min) : (value - min) / (max - min);
            return IsReversed ? 1 - share : share;
        }
    }

    public void SetSilently(float newValue)
    {
        value = Math.Clamp(HasWholeNumbers ? MathF.Round(newValue) : newValue, min, Math.Max(min, max));
        Show();
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        Follow(e);
    }

    // Takes the drag, so that a list around it does not scroll.
    public void OnPotentialDrag(PointerEvent e) => e.DragsAtOnce = true;

    public void OnDrag(PointerEvent e) => Follow(e);

    /// <summary>A whole number further, or a twentieth of the way.</summary>
    public bool OnArrow(Vector2 way)
    {
        if (way.X == 0) return false;
        if (HasWholeNumbers) Value += IsReversed ? -way.X : way.X;
        else Value = At(Share + way.X / 20);
        return true;
    }

    protected internal override void OnEnabled() => Show();

    private void Follow(PointerEvent e)
    {
        if (!IsInteractable) return;
        var local = Node.ToLocalPoint(e.Position.WithZ());
        var rect = Node.Rect!.Rect;
        Value = At((local.X - rect.Min.X - Inset) / Math.Max(rect.Width - 2 * Inset, 0.001f));
    }

    private float At(float share)
    {
        share = Math.Clamp(IsReversed ? 1 - share : share, 0, 1);
        return IsGeometric ? min * MathF.Pow(max / min, share) : float.Lerp(min, max, share);
    }

    private void Show()
    {
        if (Fill != null) (Fill.AnchorMin, Fill.AnchorMax) = (new(0, Fill.AnchorMin.Y), new(Share, Fill.AnchorMax.Y));
        if (Handle == null) return;
        (Handle.AnchorMin, Handle.AnchorMax) = (new(Share, Handle.AnchorMin.Y), new(Share, Handle.AnchorMax.Y));
        Handle.AnchoredPosition = new((1 - 2 * Share) * Inset, Handle.AnchoredPosition.Y);
    }
}
