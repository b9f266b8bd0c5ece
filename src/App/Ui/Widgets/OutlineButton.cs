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
/// that the feeling comes before whatever follows.
/// </summary>
public class OutlineButton : Component, IPointerDown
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
    private bool isPressed;

    [Authored] public Listeners onClick { get; private set; } = new();

    public bool isEnabled { get; set; }

    public bool isAnimating => playingAnimation != null;

    public void OnPointerDown(PointerEvent eventData) => PressButton();

    public void PressButton()
    {
        if (!isEnabled || isPressed || !CanvasGroup.AllowsInteraction(Node)) return;
        // Whoever presses before it has quite come to life means it all the same.
        StopAnimating();
        isPressed = true;
        Play(Press());
    }

    /// <summary>Fades to the other look. A press that is under way ends without its click.</summary>
    public void SetButtonEnabled(bool enable)
    {
        if (isAnimating)
        {
            StopAnimating();
            SetButtonState(LookOf(enable));
        }
        if (isEnabled == enable) return;
        isEnabled = enable;
        if (Node.IsActiveInHierarchy) Play(Change(LookOf(!enable), LookOf(enable)));
        else SetButtonState(LookOf(enable));
    }

    public void SetButtonEnabledImmediate(bool enable)
    {
        if (isEnabled == enable) return;
        StopAnimating();
        isEnabled = enable;
        SetButtonState(LookOf(enable));
    }

    public void SetButtonState(OutlineButtonState state) => Blend(state, state, 1);

    public void StopAnimating()
    {
        playingAnimation?.Stop();
        (playingAnimation, isPressed) = (null, false);
    }

    protected override void OnCreated()
    {
        isEnabled = startEnabled;
        SetButtonState(LookOf(startEnabled));
    }

    /// <summary>Taken away in the middle of an animation, it is ready again when it comes back.</summary>
    protected override void OnDisabled()
    {
        if (!isAnimating) return;
        StopAnimating();
        SetButtonState(LookOf(isEnabled));
    }

    private OutlineButtonState LookOf(bool enabled) => enabled ? DefaultState : DisabledState;

    private void Play(IEnumerator steps)
    {
        var routine = StartRoutine(steps);
        playingAnimation = routine.IsRunning ? routine : null;
    }

    private IEnumerator Press()
    {
        foreach (var wait in Blending(DefaultState, PressedState, AnimationTime / 2, Ease.OutSine)) yield return wait;
        foreach (var wait in Blending(PressedState, DefaultState, AnimationTime / 2, Ease.InOutSine)) yield return wait;
        try
        {
            onClick.Invoke();
        }
        finally
        {
            (playingAnimation, isPressed) = (null, false);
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
        RectTransform.Node.LocalScale = new(from.scaleFactor + (to.scaleFactor - from.scaleFactor) * part);
        ButtonRectTransform.AnchoredPosition = Vector2.Lerp(from.ButtonOffset, to.ButtonOffset, part);
        OutlineRectTransform.AnchoredPosition = Vector2.Lerp(from.OutlineOffset, to.OutlineOffset, part);
    }
}
