using Moxaris.Engine.Motion;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>A picker that shows many items at once, in a grid as wide as itself.</summary>
public class GalleryItemPicker : ScrollingItemPicker
{
    [Authored] public AdjustGridLayoutCellSize adjustGridLayoutCellSize = null!;

    /// <summary>For whoever can make the gallery smaller.</summary>
    [Authored] public MoxarisButton? CollapseButton;

    public new virtual void Show(IItemPickerDataSource? dataSource)
    {
        if (dataSource == null) Hide();
        else base.Show(dataSource);
    }

    public new virtual void Hide() => base.Hide();

    protected override void ConfigureLayout()
    {
        base.ConfigureLayout();
        if (Source?.GetLayoutConfig()?.gridLayoutConfig is not { cellSize: var size }) return;
        adjustGridLayoutCellSize.SetSize(size.X, size.Y);
        _notice?._placeholders.Get<AdjustGridLayoutCellSize>()?.SetSize(size.X, size.Y);
    }
}

/// <summary>The sizes of a gallery that slides up over the screen.</summary>
public enum GalleryItemPickerPanelState { Hidden = 0, QuarterSize = 1, HalfSize = 2, FullSize = 3 }

/// <summary>A gallery on a panel over the dimmed screen. It goes when it is pulled down, or by a press beside it.</summary>
public sealed class ExpandableGalleryItemPicker : GalleryItemPicker
{
    private const float FadeTime = 0.3f;

    [Authored] public ExpandablePanel _panel = null!;

    /// <summary>The screen outside the panel.</summary>
    [Authored] public Button _overlayButton = null!;
    [Authored] public Graphic overlay = null!;
    [Authored] public float overlayAlphaIn = 0.5f;

    private Tween? fading;

    /// <summary>The panel has gone.</summary>
    public new event Action? Hidden;

    public bool IsTransitioning => _panel.IsTransitioning;

    public override void Show(IItemPickerDataSource? dataSource)
    {
        base.Show(dataSource);
        if (dataSource != null) _panel.SetState((int)GalleryItemPickerPanelState.HalfSize);
    }

    /// <summary>The items stay until the panel has gone.</summary>
    public override void Hide()
    {
        if (_panel.State != (int)GalleryItemPickerPanelState.Hidden || _panel.IsTransitioning) _panel.SetState((int)GalleryItemPickerPanelState.Hidden);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _overlayButton.Clicked.Add(Hide);
        _panel.TransitionStarted += FadeOverlay;
        _panel.TransitionEnded += OnTransitionEnded;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _overlayButton.Clicked.Remove(Hide);
        _panel.TransitionStarted -= FadeOverlay;
        _panel.TransitionEnded -= OnTransitionEnded;
    }

    // The panel tells between which two sizes it is: below the quarter it is on its way out.
    private void FadeOverlay(int fromState, int toState)
    {
        var isLeaving = fromState <= (int)GalleryItemPickerPanelState.Hidden;
        overlay.IsHitTarget = !isLeaving;
        fading?.Kill();
        fading = overlay.TweenAlpha(isLeaving ? 0 : overlayAlphaIn, FadeTime);
    }

    private void OnTransitionEnded(int state)
    {
        if (state != (int)GalleryItemPickerPanelState.Hidden || !IsShowing) return;
        Hidden?.Invoke();
        ((ScrollingItemPicker)this).Hide();
    }
}
