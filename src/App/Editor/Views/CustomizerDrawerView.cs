using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Stage;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework;

/// <summary>
/// An editor in a drawer below the avatar. Where a step shows items, the drawer can be pulled up until they fill a
/// gallery; at its full height the avatar moves to the small window.
/// </summary>
public sealed class CustomizerDrawerView : CustomizerViewBase
{
    /// <summary>The sizes that the drawer rests at: below the screen, put away, as high as the step needs, half and whole gallery.</summary>
    private const int ExitedState = 0, HiddenState = 1, DefaultState = 2, GalleryFullScreenState = 4;

    [Authored] public float _panelExitedHeight = -100;
    [Authored] public float _panelHiddenHeight = 60;
    [Authored] public float _panelMinHeight = 118;
    [Authored] public float _panelMaxHeight = 768;
    [Authored] public ExpandablePanel _panel = null!;
    [Authored] public Node _panelHandle = null!;

    /// <summary>All that lies in the drawer.</summary>
    [Authored] public RectTransform _content = null!;
    [Authored] public CanvasGroup _contentCanvas = null!;

    /// <summary>As high as the step needs.</summary>
    [Authored] public RectTransform _customizationEditorContent = null!;
    [Authored] public CanvasGroup _customizationEditorCanvas = null!;
    [Authored] public GalleryItemPicker _galleryItemPicker = null!;
    [Authored] public float _galleryTop;
    [Authored] public CanvasGroup _actionBarCanvas = null!;
    [Authored] public CanvasGroup _secondaryItemPickerCanvas = null!;
    [Authored] public CanvasGroup _galleryItemPickerCanvas = null!;
    [Authored] public CanvasGroup _primaryItemPickerCanvas = null!;

    /// <summary>Behind the drawer while it hides the avatar.</summary>
    [Authored] public Graphic _backdrop = null!;

    /// <summary>Above the drawer, up to its half height.</summary>
    [Authored] public RectTransform _previewArea = null!;

    private float editorHeight;

    // Up to here the step's own strip shows. A drawer that was higher sinks to its new height first.
    private float stripHeight;
    private bool coversStage;

    private float DefaultHeight => _panelMinHeight + editorHeight;

    private float HalfHeight => _panelMaxHeight / 2;

    public override async Task AnimateOut(bool immediate, Color? backgroundColor)
    {
        var newer = BeginTransition();
        ShownParts = CustomizerViewFlags.None;
        _panelHandle.IsActive = false;
        _panel.Unlock();
        _panel.enableInput = false;
        EditOrDeleteController.DeactivateButtonsImmediately();
        _panel.SetState(ExitedState, smoothTransition: !immediate);
        await Task.WhenAll(PanelAtRest(), Move(actionBarViewComponents, false, 0, immediate, newer),
            Move(fullscreenCustomizationEditorViewComponents, false, immediate, newer),
            Move(secondaryItemPickerViewComponents, false, immediate, newer), AnimateBackgroundColors(backgroundColor, immediate));
        if (newer.IsCancellationRequested) return;
        // On a screen that was switched off meanwhile, it is still on its way.
        _panel.SetState(ExitedState, smoothTransition: false);
        _panel.Node.IsActive = false;
    }

    public override Task GetNodeTransitionAnimation(CustomizerViewFlags viewFlags, float customizationEditorHeight, bool navOptionsChanged,
        bool isGoingBack, bool immediate, Color? backgroundColor)
    {
        var (before, newer) = (ShownParts, BeginTransition());
        ShownParts = viewFlags;
        var (hasNavBar, hasActionBar) = (viewFlags.HasFlagFast(CustomizerViewFlags.NavBar), viewFlags.HasFlagFast(CustomizerViewFlags.ActionBar));
        var hasEditor = viewFlags.HasFlagFast(CustomizerViewFlags.CustomizationEditor);
        var (bar, editor) = (navBarViewComponents, customizationEditorViewComponents);
        // On the way on everything moves up, on the way back down.
        var swapsBar = hasNavBar && before.HasFlagFast(CustomizerViewFlags.NavBar) && navOptionsChanged && !immediate;
        var moves = new List<Task>
        {
            PanelAtRest(),
            !swapsBar ? Move(bar, hasNavBar, immediate, newer)
                : Swap(bar, true, isGoingBack ? bar.outTopYPivot : bar.outBottomYPivot,
                    isGoingBack ? bar.outBottomYPivot : bar.outTopYPivot, isGoingBack, newer),
            Move(actionBarViewComponents, hasActionBar, hasActionBar ? 1 : 0, immediate, newer),
            AnimateBackgroundColors(backgroundColor, immediate),
        };
        foreach (var part in new[] { editor, secondaryItemPickerViewComponents, fullscreenCustomizationEditorViewComponents })
            moves.Add(immediate ? Move(part, hasEditor, true, newer) : Swap(part, hasEditor, part.outTopYPivot, part.outBottomYPivot, isGoingBack, newer));
        // The pictures of the old content have the old height.
        editorHeight = hasEditor ? Math.Max(customizationEditorHeight, 0) : 0;
        if (hasEditor) _customizationEditorContent.SetSize(1, customizationEditorHeight);
        return Task.WhenAll(moves);
    }

    public override void ConfigureNavigationBar(INavigationNode targetNode)
    {
        base.ConfigureNavigationBar(targetNode);
        var own = targetNode.Config?.GetCustomNavBarOptions();
        if (own == null && Customizer.IsLeafNode(targetNode)) return;
        var hasIcons = own?.Any(option => option.icon.IsAlive()) == true
            || targetNode.Children.Exists(child => child.Config?.CustomizerViewConfig.icon.IsAlive() == true);
        NavBar.SetIsFlat(!hasIcons && targetNode.Config?.CustomizerViewConfig.showNavBarCreateNewItemCta != true);
    }

    protected override void OnInitialized()
    {
        _panel.enableInput = true;
        _backButton.Clicked.Add(() => Customizer.GoBack(1));
        _galleryItemPicker.CollapseButton?.onClick.Add(Collapse);
    }

    protected override void OnDispose()
    {
        _backButton.Clicked.RemoveAll();
        _galleryItemPicker.CollapseButton?.onClick.Remove(Collapse);
    }

    protected override void OnConfigureView(INavigationNode resolvedNode, INavigationNode requestedNode)
    {
        var hasOptions = !Customizer.IsLeafNode(resolvedNode) || resolvedNode.Config?.GetCustomNavBarOptions() is { Count: > 0 };
        _backButton.Node.IsActive = Customizer.CanGoBack() && (!resolvedNode.IsStackable || hasOptions)
            && ShownParts.HasFlagFast(CustomizerViewFlags.Breadcrumbs);
        _panel.Node.IsActive = true;
        MoveDrawer();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        var size = _panel.Size;
        stripHeight = Math.Max(DefaultHeight, Math.Min(stripHeight, size));
        var (raised, whole) = (Part(stripHeight, HalfHeight), Part(HalfHeight, _panelMaxHeight));
        _content.SetSize(1, Math.Max(size, _panelMinHeight));
        // Nothing shows its upper edge alone, or can be pressed there.
        _contentCanvas.Alpha = Part(_panelHiddenHeight, _panelMinHeight);
        _contentCanvas.IsInteractable = _contentCanvas.BlocksHits = _contentCanvas.Alpha > 0;
        _customizationEditorCanvas.Alpha = editorHeight > 0 ? MathF.Pow(Part(_panelMinHeight, DefaultHeight), 3) : 1;
        _previewArea.OffsetMin = _previewArea.OffsetMin with { Y = Math.Clamp(size, 0, HalfHeight) };
        ShowGallery(raised > 0 && _primaryItemPicker.Source != null);
        Show(_galleryItemPickerCanvas, raised);
        Show(_primaryItemPickerCanvas, 1 - raised);
        Show(_secondaryItemPickerCanvas, 1 - 2 * whole);
        // They belong to a color in the second picker.
        if (whole > 0) EditOrDeleteController.DeactivateButtonsImmediately();
        Show(_actionBarCanvas, 1 - 2 * whole);
        _backdrop.Color = _backdrop.Color.WithAlpha(whole);
        _backdrop.Node.IsActive = whole > 0;
        var isWhole = whole == 1 && !_panel.IsTransitioning;
        if (_galleryItemPicker.CollapseButton is { } collapse) collapse.Node.IsActive = isWhole;
        CoverStage(isWhole);

        float Part(float from, float to) => to > from ? Math.Clamp((size - from) / (to - from), 0, 1) : 0;
    }

    // With its screen.
    protected override void OnDisabled() => CoverStage(false);

    /// <summary>Only what is fully there takes touches.</summary>
    private static void Show(CanvasGroup part, float alpha)
    {
        part.Alpha = Math.Clamp(alpha, 0, 1);
        part.IsInteractable = part.BlocksHits = part.Alpha > 0.99f;
    }

    private void MoveDrawer()
    {
        var isOpen = ShownParts.HasFlagFast(CustomizerViewFlags.CustomizationEditor) || ShownParts.HasFlagFast(CustomizerViewFlags.NavBar);
        var hasItems = isOpen && _primaryItemPicker.Source != null;
        var goal = !isOpen ? ExitedState : hasItems && _panel.State > DefaultState ? _panel.State : DefaultState;
        float[] sizes = [_panelExitedHeight, _panelHiddenHeight, DefaultHeight];
        _panel.States = hasItems ? [.. sizes, HalfHeight, _panelMaxHeight] : sizes;
        _panelHandle.IsActive = hasItems;
        stripHeight = goal <= DefaultState ? HalfHeight : 0;
        _panel.Unlock();
        _panel.Lock(hasItems ? HiddenState : goal, hasItems ? GalleryFullScreenState : goal);
        _panel.SetState(goal);
    }

    private void Collapse() => _panel.SetState(DefaultState);

    // A drawer on a screen that is switched off stays where it is.
    private Task PanelAtRest() => Waits.Until(() => !_panel.IsTransitioning || !_panel.IsActiveAndEnabled, Lifetime);

    private void ShowGallery(bool isShown)
    {
        if (_galleryItemPicker.IsShowing == isShown) return;
        if (!isShown)
        {
            _galleryItemPicker.Hide();
            return;
        }
        var (place, above) = (_galleryItemPicker.Node.Rect!, _primaryItemPicker.Source!.GetLayoutConfig()?.gridLayoutConfig.roomAbove ?? 0);
        place.OffsetMax = place.OffsetMax with { Y = -_galleryTop - above };
        _galleryItemPicker.ShowListOf(_primaryItemPicker);
    }

    // The window may be missing where an editor is tried out.
    private void CoverStage(bool isCovered)
    {
        var window = ServiceManager.TryGet<PictureInPictureController>();
        // Others close it when they are done with it.
        if (coversStage == isCovered && (!isCovered || window is not { IsEnabled: false })) return;
        coversStage = isCovered;
        if (isCovered) window?.Enable();
        // Somebody else may need it.
        else if (window is { canBeDisabled: true }) window.Disable();
    }
}
