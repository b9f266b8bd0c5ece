using System.Collections;
using Moxaris.Engine.Input;

namespace Moxaris.UI.Widgets;

/// <summary>
/// The app's button: click and long press, a selected state, and animations for all that can happen to it. While most
/// of them run it takes no clicks.
/// </summary>
public class MoxarisButton : Button
{
    [Authored] public CanvasGroup? canvasGroup;
    [Authored] public RectTransform? buttonGroupRT;

    /// <summary>Filled while the button is selected.</summary>
    [Authored] public Icon? SelectionIcon;

    /// <summary>Raises the click at once instead of after its animation.</summary>
    [Authored] public bool RushAnimateClickEvent;

    /// <summary>Holding it raises <see cref="onLongPress"/>, but only while it is selected: after a click, or <see cref="SetButtonSelected"/>.</summary>
    [Authored] public bool enableLongPress;
    [Authored] public float holdDuration = 1;

    // Those that are under way.
    private readonly List<ButtonAnimation> moving = [];

    private Routine? holdRoutine;
    private bool hasLongPressed, isPointerInsideButton;

    public Listeners onClick => Clicked;

    [Authored] public Listeners onLongPress { get; private set; } = new();

    [Authored] public ButtonAnimation OnEnableAnimation { get; private set; } = new();

    [Authored] public ButtonAnimation OnDisableAnimation { get; private set; } = new();

    [Authored] public ButtonAnimation OnClickAnimation { get; private set; } = new();

    [Authored] public ButtonAnimation OnSelectionAnimation { get; private set; } = new() { AlphaRange = new(0.5f, 1) };

    [Authored] public ButtonAnimation OnDeselectionAnimation { get; private set; } = new() { AlphaRange = new(1, 0.5f) };

    /// <summary>Not while it moves. But whoever has just left it may want to go back.</summary>
    public override bool IsInteractable => base.IsInteractable && !moving.Exists(animation => animation != OnDeselectionAnimation);

    protected bool IsButtonSelected { get; private set; }

    /// <summary>Otherwise it moves by itself.</summary>
    protected virtual bool IsClickSeenBySelection => OnSelectionAnimation.IsOn;

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        hasLongPressed = false;
        if (CanLongPress()) holdRoutine = StartRoutine(HoldRoutine());
    }

    /// <summary>Comes also when the list around the button begins to move, which is no long press.</summary>
    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        StopHoldRoutine();
    }

    public override void OnPointerEnter(PointerEvent e)
    {
        base.OnPointerEnter(e);
        isPointerInsideButton = true;
    }

    public override void OnPointerExit(PointerEvent e)
    {
        base.OnPointerExit(e);
        isPointerInsideButton = false;
        StopHoldRoutine();
    }

    public override void OnPointerClick(PointerEvent e)
    {
        if (!IsInteractable) return;
        if (hasLongPressed)
        {
            hasLongPressed = false;
            return;
        }
        if (OnClickAnimation.IsOn)
        {
            if (RushAnimateClickEvent) onClick.Invoke();
            if (Node.IsActiveInHierarchy) StartRoutine(DoingClickAnimation());
        }
        else
        {
            onClick.Invoke();
        }
        SetButtonSelected(true);
    }

    /// <summary>Only a button that is selected already.</summary>
    public virtual bool CanLongPress() => IsInteractable && enableLongPress && isPointerInsideButton && IsButtonSelected;

    public virtual void SetButtonEnabled(bool isEnabled, bool disableAnimation = false)
    {
        Interactable = isEnabled;
        if (disableAnimation || !Node.IsActiveInHierarchy) return;
        if (isEnabled && OnEnableAnimation.IsOn) StartRoutine(DoingOnEnableAnimation());
        else if (!isEnabled && OnDisableAnimation.IsOn) StartRoutine(DoingOnDisableAnimation());
    }

    /// <summary>Ends with the animation.</summary>
    public virtual async Task SetButtonEnabledAsync(bool isEnabled, bool disableAnimation = false)
    {
        Interactable = isEnabled;
        if (disableAnimation || !Node.IsActiveInHierarchy) return;
        if (isEnabled && OnEnableAnimation.IsOn) await Finished(DoingOnEnableAnimation());
        else if (!isEnabled && OnDisableAnimation.IsOn) await Finished(DoingOnDisableAnimation());
    }

    public virtual void SetButtonSelected(bool isSelected)
    {
        IsButtonSelected = isSelected;
        if (SelectionIcon != null) SelectionIcon.IsFilled = isSelected;
        if (!Node.IsActiveInHierarchy) return;
        if (isSelected && OnSelectionAnimation.IsOn) StartRoutine(DoingOnSelectedAnimation());
        else if (!isSelected && OnDeselectionAnimation.IsOn) StartRoutine(DoingOnDeselectedAnimation());
    }

    protected override void OnEnabled()
    {
        if (OnEnableAnimation.IsOn) StartRoutine(DoingOnEnableAnimation());
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        StopHoldRoutine();
        // Taken away in the middle of a movement, it comes back as it looks at the end.
        foreach (var animation in moving)
        {
            if (animation == OnClickAnimation) DoClickAnimation(1);
            else animation.Step(1, buttonGroupRT, canvasGroup);
        }
        moving.Clear();
    }

    protected virtual IEnumerator DoingOnEnableAnimation() => Move(OnEnableAnimation);

    protected virtual IEnumerator DoingOnDisableAnimation() => Move(OnDisableAnimation);

    protected virtual IEnumerator DoingOnSelectedAnimation() => Move(OnSelectionAnimation);

    protected virtual IEnumerator DoingOnDeselectedAnimation() => Move(OnDeselectionAnimation);

    protected virtual IEnumerator DoingClickAnimation() => DoingButtonClickAnimation();

    /// <summary>The click of every button, whatever a kind of its own does before.</summary>
    protected IEnumerator DoingButtonClickAnimation()
    {
        if (IsClickSeenBySelection) SetButtonSelected(true);
        else
        {
            moving.Add(OnClickAnimation);
            for (var t = 0f; (t = DoClickAnimation(t)) < 1;) yield return null;
            moving.Remove(OnClickAnimation);
        }
        Pointers.Selected = Node;
        if (!RushAnimateClickEvent) onClick.Invoke();
    }

    protected virtual float DoClickAnimation(float t) => OnClickAnimation.Step(t, buttonGroupRT, null);

    private IEnumerator Move(ButtonAnimation animation)
    {
        moving.Add(animation);
        for (var t = 0f; (t = animation.Step(t, buttonGroupRT, canvasGroup)) < 1;) yield return null;
        moving.Remove(animation);
    }

    private async Task Finished(IEnumerator steps)
    {
        var routine = StartRoutine(steps);
        while (routine.IsRunning) await Waits.NextFrame();
    }

    private IEnumerator HoldRoutine()
    {
        for (var held = 0f; held < holdDuration; held += Clock.Delta) yield return null;
        hasLongPressed = true;
        onLongPress.Invoke();
    }

    private void StopHoldRoutine()
    {
        holdRoutine?.Stop();
        holdRoutine = null;
    }
}

public interface ISelectable
{
    bool IsSelected { get; set; }
}

/// <summary>A round button over the content, with a mark that shows it is chosen.</summary>
public class FloatingButton : MoxarisButton, ISelectable
{
    [Authored] public Graphic _selector = null!;
    [Authored] public CanvasGroup? _innerIconCG;

    public bool IsSelected
    {
        get => _selector.Node.IsActive;
        set => _selector.Node.IsActive = value;
    }

    public override void SetButtonEnabled(bool isEnabled, bool disableAnimation = false)
    {
        if (_innerIconCG != null) _innerIconCG.Alpha = isEnabled ? 1 : 0.5f;
        base.SetButtonEnabled(isEnabled, disableAnimation);
    }

    protected override IEnumerator DoingClickAnimation()
    {
        IsSelected = true;
        return base.DoingClickAnimation();
    }
}
