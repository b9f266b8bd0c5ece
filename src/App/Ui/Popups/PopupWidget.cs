using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>
/// Base of all dialogs: a panel that grows over a dimmed background and goes again, by request, after a time, or by a
/// tap beside it. One progress from 0 to 1 drives everything that moves.
/// </summary>
public class PopupWidget : Component
{
    [Authored] public Graphic? shadowImage;
    [Authored] public Graphic? backgroundBlocker;
    [Authored] public RectTransform? panelRectTransform;
    [Authored] public CanvasGroup? fadeGroup;
    [Authored] public CanvasGroup? contentGroup;
    [Authored] public float showAnimTime = 0.2f;
    [Authored] public float hideAnimTime = 0.2f;
    [Authored] public float scaleFactor = 0.8f;
    [Authored] public Curve showCurve = Curve.EaseInOut;
    [Authored] public Curve hideCurve = Curve.EaseInOut;
    [Authored] public bool ResetOnShow;
    [Authored] public bool AllowTapToDismiss;
    [Authored] public Color shadowColor = new(0, 0, 0, 0.2f);
    [Authored] public Color clearColor = Color.Clear;
    [Authored] public RectTransform? rectTransform;

    // Those on a layer of their own that can be seen, the topmost last.
    private static readonly List<Canvas> layers = [];

    private Completion? hidden;

    // Anything is to be seen, from Show on until the hide animation has ended.
    private bool isUp;

    /// <summary>What was asked for last.</summary>
    protected bool shown;

    /// <summary>0 is fully hidden, 1 fully shown.</summary>
    protected float animTime;

    protected float shownTime;
    protected float hideAfterSeconds;

    private IEnumerable<Node> Parts => new Node?[] { contentGroup?.Node, shadowImage?.Node, panelRectTransform?.Node, backgroundBlocker?.Node }.OfType<Node>();

    /// <summary>With a time given, it hides itself after so many seconds.</summary>
    public virtual void Show(float seconds = 0)
    {
        // Shown again, it won't be hidden soon: whoever waits for that goes on now.
        CompleteHiding();
        Raise();
        Node.IsActive = true;
        SetPartsActive(true);
        (isUp, shown, shownTime, hideAfterSeconds) = (true, true, Clock.Now, seconds);
        if (ResetOnShow) animTime = 0;
        ApplyProgress();
    }

    public void Hide() => shown = false;

    /// <summary>Ends when nothing is to be seen any more.</summary>
    public async Task HideAsync()
    {
        shown = false;
        if (!isUp) return;
        await (hidden ??= new());
    }

    protected override void OnEnabled()
    {
        rectTransform ??= Node.Rect;
        SetPartsActive(shown);
    }

    /// <summary>Taken away in the middle of an animation, it is hidden at once, and whoever waits for that goes on.</summary>
    protected override void OnDisabled()
    {
        var wasUp = isUp;
        (isUp, shown, animTime) = (false, false, 0);
        if (wasUp) OnHidden();
        CompleteHiding();
    }

    protected override void OnUpdate()
    {
        if (shown && animTime < 1)
        {
            animTime = Math.Min(1, animTime + Clock.Delta / Math.Max(showAnimTime, 0.0001f));
            if (animTime >= 1) OnShown();
            ApplyProgress();
        }
        else if (!shown && isUp)
        {
            animTime = Math.Max(0, animTime - Clock.Delta / Math.Max(hideAnimTime, 0.0001f));
            isUp = animTime > 0;
            if (!isUp) OnHidden();
            ApplyProgress();
            if (!isUp) CompleteHiding();
        }
        HandleTapDismiss();
        if (hideAfterSeconds != 0 && Clock.Now - shownTime > hideAfterSeconds) shown = false;
    }

    protected virtual void OnShown() { }

    protected virtual void OnHidden() => SetPartsActive(false);

    protected virtual void HandleTapDismiss()
    {
        if (!AllowTapToDismiss || animTime < 1 || panelRectTransform == null || !Mouse.IsDown()) return;
        if (!panelRectTransform.Rect.Contains(panelRectTransform.Node.ToLocalPoint(Mouse.Position.WithZ()).Xy())) shown = false;
    }

    private void ApplyProgress()
    {
        try
        {
            var eased = (shown ? showCurve : hideCurve).At(animTime);
            if (rectTransform != null) rectTransform.Node.LocalScale = new Vector3(scaleFactor + eased * (1 - scaleFactor));
            if (shadowImage != null) shadowImage.Color = Color.Lerp(clearColor, shadowColor, animTime);
            if (fadeGroup != null) fadeGroup.Alpha = animTime;
            if (contentGroup != null) contentGroup.Alpha = Math.Clamp((animTime - 0.5f) * 2, 0, 1);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
    }

    private void SetPartsActive(bool value)
    {
        foreach (var part in Parts) part.IsActive = value;
    }

    /// <summary>What is asked while another question is open lies above it, wherever they stand in the tree.</summary>
    private void Raise()
    {
        if (Get<Canvas>() is not { OverridesSorting: true } layer) return;
        layer.SortingOrder = layers.Count == 0 ? 0 : layers[^1].SortingOrder + 1;
        layers.Add(layer);
    }

    private void CompleteHiding()
    {
        layers.RemoveAll(layer => layer.Node == Node);
        var waiting = hidden;
        hidden = null;
        waiting?.TrySetResult();
    }
}
