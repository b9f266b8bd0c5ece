using Moxaris.Engine.Motion;

namespace Moxaris.Customization.Framework;

/// <summary>
/// What both views have, and how it moves. Each transition takes every part from where it is to where it belongs, so that
/// one which interrupts another leaves nothing half way.
/// </summary>
public abstract partial class CustomizerViewBase
{
    [Authored] public Button _backButton = null!;
    [Authored] public CustomizerBackgroundElement[] _backgrounds = [];
    [Authored] public SwappableCustomizerViewComponent navBarViewComponents = null!;
    [Authored] public CustomizerViewComponents actionBarViewComponents = null!;
    [Authored] public SwappableCustomizerViewComponent fullscreenCustomizationEditorViewComponents = null!;
    [Authored] public SwappableCustomizerViewComponent customizationEditorViewComponents = null!;
    [Authored] public SwappableCustomizerViewComponent secondaryItemPickerViewComponents = null!;
    [Authored] public Color _backgroundDefaultColor;
    [Authored] public Ease _animationEase = Ease.InOutSine;
    [Authored] public float _animationDuration = 0.25f;

    [Authored] public RectTransform _moxariEditingRect = null!;

    private CancellationTokenSource transition = new();

    /// <summary>What the editor leaves of the screen, for the stage's camera to fill.</summary>
    public RectTransform MoxariEditingRect => _moxariEditingRect;

    /// <summary>A step has put something onto the right corner of the drawer.</summary>
    public bool HasCornerButton => _layers[CustomizerViewLayer.DrawerTopRight].Node.Children.Any(button => button.IsActive);

    /// <summary>What the last transition shows.</summary>
    protected CustomizerViewFlags ShownParts { get; set; }

    protected override void OnLateUpdate()
    {
        // The second picker stands in the preview. The avatar makes room for it without a jump.
        var (room, goal) = (_moxariEditingRect.OffsetMin.Y, _secondaryItemPicker.IsShowing ? secondaryItemPickerViewComponents.Height : 0);
        if (room != goal) _moxariEditingRect.OffsetMin = new(0, MathF.Abs(goal - room) < 0.5f ? goal : goal + (room - goal) * MathF.Exp(-Clock.Delta / 0.08f));
    }

    /// <summary>Ends the one before.</summary>
    protected CancellationToken BeginTransition()
    {
        transition.Cancel();
        transition = new();
        return transition.Token;
    }

    protected Task AnimateBackgroundColors(Color? targetColor, bool immediate) => Task.WhenAll(_backgrounds.Select(background =>
        background.AnimateColor(targetColor ?? _backgroundDefaultColor, _animationDuration, _animationEase, immediate)));

    /// <summary>Slides and fades a part into view or out of it. A part that is there already stays.</summary>
    protected async Task Move(CustomizerViewComponents part, bool isShown, float pivot, bool immediate, CancellationToken newer)
    {
        part.KillTweens();
        if (isShown) part.Node.IsActive = true;
        await Task.WhenAll(TweenRectYPivotTask(part.Rect, pivot, immediate), TweenAlphaTask(part.Group, isShown ? 1 : 0, immediate));
        if (!newer.IsCancellationRequested) part.Node.IsActive = isShown;
    }

    protected Task Move(SwappableCustomizerViewComponent part, bool isShown, bool immediate, CancellationToken newer) =>
        Move(part, isShown, isShown ? part.inYPivot : part.outTopYPivot, immediate, newer);

    /// <summary>The old content leaves as a picture while the new one comes, if there is one.</summary>
    /// <param name="from">The pivot from which the new content comes.</param>
    /// <param name="to">The one to which the old content goes.</param>
    protected async Task Swap(SwappableCustomizerViewComponent part, bool isShown, float from, float to, bool isGoingBack, CancellationToken newer)
    {
        var leaving = part.Node.IsActiveInHierarchy ? Leave(part, to, isGoingBack) : Task.CompletedTask;
        part.KillTweens();
        part.Group.Alpha = 0;
        SetPivot(part.Rect, from);
        await Task.WhenAll(leaving, Move(part, isShown, isShown ? part.inYPivot : from, immediate: false, newer));
    }

    private async Task Leave(SwappableCustomizerViewComponent part, float to, bool isGoingBack)
    {
        using var old = new PartPicture(part, isGoingBack ? part.backSwapLayer : part.frontSwapLayer);
        await Task.WhenAll(TweenRectYPivotTask(old.Node.Rect!, to, immediate: false), TweenAlphaTask(old.Node.Get<CanvasGroup>()!, 0, immediate: false));
    }

    protected async Task TweenAlphaTask(CanvasGroup group, float alphaTarget, bool immediate)
    {
        if (immediate) group.Alpha = alphaTarget;
        else if (group.Alpha != alphaTarget) await group.TweenAlpha(alphaTarget, _animationDuration).With(_animationEase);
    }

    protected async Task TweenRectYPivotTask(RectTransform rect, float yPivot, bool immediate)
    {
        if (immediate) SetPivot(rect, yPivot);
        else if (rect.Pivot.Y != yPivot) await rect.TweenPivot(rect.Pivot with { Y = yPivot }, _animationDuration).With(_animationEase);
    }

    private static void SetPivot(RectTransform rect, float y) => rect.Pivot = rect.Pivot with { Y = y };
}
