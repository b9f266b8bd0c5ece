/*
 * Unfolds a hint beside its button, keeps it open for a time and folds it back. Enabling starts a
 * routine that measures the text at the end of the frame and then opens; pressing the button opens
 * the hint again later. While openedAt is set, OnUpdate watches the clock and closes the hint when
 * its time is up. Opening and closing each stop the running tweens first, so one can interrupt the
 * other.
 */
using System.Collections;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A hint that unfolds sideways from its button, stays to be read, and folds back.</summary>
public sealed class TooltipWidget : Component
{
    private const float HintClosedBgOpenPosX = -18;
    private const float HintClosedPosX = 18;
    private const float TextMargins = 36;

    [Authored] public MoxarisButton OpenWidgetButton = null!;
    [Authored] public RectTransform HintParent = null!;
    [Authored] public RectTransform HintBg = null!;
    [Authored] public RectTransform BgMidPartRT = null!;
    [Authored] public CanvasGroup BgCanvasGroup = null!;
    [Authored] public Graphic WidgetClosedIcon = null!;

    /// <summary>Of the hint's text, which stands on the same node.</summary>
    [Authored] public CanvasGroup? Text;
    [Authored] public string HintText = "";
    [Authored] public float DurationWhileHintOpened = 5;
    [Authored] public float AnimationDuration = 0.25f;
    [Authored] public float ClosedMidPartLength = 1.25f;
    [Authored] public float ClosedWidgetLength = 35;

    private float openMidPartLength, hintBgOpenPosX;
    private float? openedAt;

    public void Initialize() => Initialize(HintText, isOpen: true);

    public void Initialize(string hintText, bool isOpen)
    {
        if (Text?.Node.Get<Text>() is { } text) text.Content = hintText;
        StartRoutine(MeasureAndOpen(isOpen));
    }

    public void OnOpenWidget()
    {
        StopTweens();
        HintParent.TweenAnchoredX(0, AnimationDuration);
        TweenWidth(HintParent, openMidPartLength);
        TweenWidth(BgMidPartRT, openMidPartLength);
        HintBg.TweenAnchoredX(hintBgOpenPosX, AnimationDuration).OnCompleted(() => Text?.TweenAlpha(1, AnimationDuration));
        BgCanvasGroup.Alpha = 1;
        WidgetClosedIcon.Node.IsActive = false;
        openedAt = Clock.Now;
        OpenWidgetButton.SetButtonEnabled(false);
    }

    public void OnCloseWidget()
    {
        StopTweens();
        // Without this, OnUpdate would call OnCloseWidget again on the next frame and keep
        // restarting the fade.
        openedAt = null;
        if (Text == null) Fold();
        else Text.TweenAlpha(0, AnimationDuration).OnCompleted(Fold);
    }

    protected override void OnCreated() => OpenWidgetButton.onClick.Add(OnOpenWidget);

    /// <summary>
    /// Puts HintText back each time, so a text given to the other overload lasts until the next
    /// enabling.
    /// </summary>
    protected override void OnEnabled() => Initialize();

    protected override void OnDisabled() => openedAt = null;

    protected override void OnUpdate()
    {
        // Whole seconds count: with 5, it closes when 6 have passed.
        if (openedAt is { } since && MathF.Floor(Clock.Now - since) > DurationWhileHintOpened) OnCloseWidget();
    }

    private IEnumerator MeasureAndOpen(bool isOpen)
    {
        yield return EndOfFrame.Instance;
        // A text 100 wide gives a length of 136 and a background position of -68. Without a text
        // the length is the margins alone, 36, and the position -18, the same as when closed.
        openMidPartLength = (Text?.Node.Rect!.Size.X ?? 0) + TextMargins;
        hintBgOpenPosX = -openMidPartLength / 2;
        if (isOpen) OnOpenWidget();
    }

    private void Fold()
    {
        HintParent.TweenAnchoredX(HintClosedPosX, AnimationDuration);
        TweenWidth(HintParent, ClosedWidgetLength);
        TweenWidth(BgMidPartRT, ClosedMidPartLength);
        HintBg.TweenAnchoredX(HintClosedBgOpenPosX, AnimationDuration).OnCompleted(() =>
        {
            WidgetClosedIcon.Node.IsActive = true;
            // The button was disabled on opening and comes back only here, when the background has
            // finished folding, so it can't be pressed halfway.
            OpenWidgetButton.SetButtonEnabled(true);
            BgCanvasGroup.Alpha = 0;
        });
    }

    private void StopTweens()
    {
        foreach (var part in (EngineObject?[])[HintParent, BgMidPartRT, HintBg, Text]) part?.KillTweens();
    }

    private void TweenWidth(RectTransform rect, float width) => rect.TweenSize(rect.SizeDelta with { X = width }, AnimationDuration);
}
