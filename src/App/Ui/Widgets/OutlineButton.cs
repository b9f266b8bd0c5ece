using System.Collections;
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>One look of an <see cref="OutlineButton"/>.</summary>
[AuthoredRecord]
public sealed class OutlineButtonState
{
    public Color ButtonColor;
    public Color OutlineColor;
    public Color TextColor;
    public Vector2 ButtonOffset;
    public Vector2 OutlineOffset;
    public float scaleFactor = 1;
}

/// <summary>
/// The button for the one thing to do. A press pushes it in and lets it spring back, and only then is it clicked, so
/// that the feeling comes before whatever follows. Whoever has second thoughts moves the finger away before lifting it.
/// </summary>
public class OutlineButton : Button
{
    [Authored] public RectTransform RectTransform = null!;
    [Authored] public Graphic OutlineImage = null!;
    [Authored] public RectTransform OutlineRectTransform = null!;
    [Authored] public Graphic ButtonImage = null!;
    [Authored] public RectTransform ButtonRectTransform = null!;
    [Authored] public Text ButtonText = null!;
    [Authored] public bool startEnabled;
    [Authored] public float AnimationTime;
    [Authored] public OutlineButtonState DefaultState = new();
    [Authored] public OutlineButtonState PressedState = new();
    [Authored] public OutlineButtonState DisabledState = new();

    private Routine? playingAnimation;
    private bool isPressed, isHeld, isMeant;

    public Listeners onClick => Clicked;

    public bool isEnabled { get => Interactable; set => Interactable = value; }

    public bool isAnimating => playingAnimation != null;

    /// <summary>Pressed while it is off: its screen may say why.</summary>
    [Authored] public Listeners PressedInVain { get; private set; } = new();

    public override void OnPointerDown(PointerEvent e)
    {
        if (isEnabled) isHeld = PushIn();
        else PressedInVain.Invoke();
    }

    public override void OnPointerUp(PointerEvent e) => isHeld = false;

    /// <summary>The finger was lifted on it.</summary>
    public override void OnPointerClick(PointerEvent e) => isMeant = isPressed && IsInteractable;

    public void PressButton()
    {
        if (PushIn()) isMeant = true;
    }

    /// <summary>Fades to the other look. A press that is under way ends without its click.</summary>
    public void SetButtonEnabled(bool enable)
    {
        if (isAnimating)
        {
            StopAnimating();
            SetButtonState(LookOf(enable));
        }
        isEnabled = enable;
    }

    public void SetButtonEnabledImmediate(bool enable)
    {
        if (isEnabled == enable) return;
        isEnabled = enable;
        StopAnimating();
        SetButtonState(LookOf(enable));
    }

    public void SetButtonState(OutlineButtonState state) => Blend(state, state, 1);

    public void StopAnimating()
    {
        playingAnimation?.Stop();
        (playingAnimation, isPressed, isHeld, isMeant) = (null, false, false, false);
    }

    protected override void OnCreated()
    {
        isEnabled = startEnabled;
        SetButtonState(LookOf(startEnabled));
        InteractableChanged.Add(FadeTo);
    }

    /// <summary>Taken away in the middle of an animation, it is ready again when it comes back.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (!isAnimating) return;
        StopAnimating();
        SetButtonState(LookOf(isEnabled));
    }

    private OutlineButtonState LookOf(bool enabled) => enabled ? DefaultState : DisabledState;

    private bool PushIn()
    {
        if (!IsInteractable) return false;
        if (isPressed) return true;
        // Whoever presses before it has quite come to life means it all the same.
        StopAnimating();
        isPressed = true;
        Play(Press());
        if (playingAnimation != null) KeyFocus.WaitFor(playingAnimation);
        return true;
    }

    private void FadeTo(bool enabled)
    {
        StopAnimating();
        if (Node.IsActiveInHierarchy) Play(Change(LookOf(!enabled), LookOf(enabled)));
        else SetButtonState(LookOf(enabled));
    }

    private void Play(IEnumerator steps)
    {
        var routine = StartRoutine(steps);
        playingAnimation = routine.IsRunning ? routine : null;
    }

    private IEnumerator Press()
    {
        foreach (var wait in Blending(DefaultState, PressedState, AnimationTime / 2, Ease.OutSine)) yield return wait;
        foreach (var wait in Blending(PressedState, DefaultState, AnimationTime / 2, Ease.InOutSine)) yield return wait;
        while (isHeld) yield return null;
        KeyFocus.WaitFor(null);
        try
        {
            if (isMeant) Clicked.Invoke();
        }
        finally
        {
            (playingAnimation, isPressed, isMeant) = (null, false, false);
        }
    }

    private IEnumerator Change(OutlineButtonState from, OutlineButtonState to)
    {
        foreach (var wait in Blending(from, to, AnimationTime / 2, Ease.InOutSine)) yield return wait;
        playingAnimation = null;
    }

    private IEnumerable Blending(OutlineButtonState from, OutlineButtonState to, float duration, Ease ease)
    {
        for (var t = 0f; t < 1;)
        {
            t = duration > 0 ? Math.Min(1, t + Clock.Delta / duration) : 1;
            Blend(from, to, ease.At(t));
            yield return null;
        }
    }

    private void Blend(OutlineButtonState from, OutlineButtonState to, float part)
    {
        part = Math.Clamp(part, 0, 1);
        ButtonImage.Color = Color.Lerp(from.ButtonColor, to.ButtonColor, part);
        OutlineImage.Color = Color.Lerp(from.OutlineColor, to.OutlineColor, part);
        ButtonText.Color = Color.Lerp(from.TextColor, to.TextColor, part);
        var scale = from.scaleFactor + (to.scaleFactor - from.scaleFactor) * part;
        RectTransform.Node.LocalScale = new(scale);
        StayHitAt(scale);
        ButtonRectTransform.AnchoredPosition = Vector2.Lerp(from.ButtonOffset, to.ButtonOffset, part);
        OutlineRectTransform.AnchoredPosition = Vector2.Lerp(from.OutlineOffset, to.OutlineOffset, part);
    }
}
