/*
 * Moves a full-screen editor from one layout to the next while its preview grows or shrinks to the
 * room between the parts. Leaving and stepping to a node both end in Show, which cancels the
 * transition before it, starts the moves of the parts, the preview and the background together,
 * and returns one task for them all. ShownParts carries the last layout into the next call, so
 * that Show can tell content that is replaced from content that arrives. OnConfigureView then sets
 * the back button and the breadcrumbs for the node.
 */
using System.Numerics;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Engine.Motion;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework;

/// <summary>
/// An editor that takes the whole screen: its parts lie above and below a preview, which has the room that they leave.
/// </summary>
public sealed class CustomizerFullScreenView : CustomizerViewBase
{
    [Authored] public Breadcrumbs _breadCrumbs = null!;
    [Authored] public RectTransform _previewAreaTransform = null!;

    /// <summary>Where the preview is when no part takes room.</summary>
    [Authored] public RectTransform _previewAreaFullScreen = null!;
    [Authored] public CustomizerViewComponents breadCrumbsViewComponents = null!;

    /// <summary>
    /// Leaving is a transition to a layout without parts: each one goes out and the preview returns
    /// to its full area.
    /// </summary>
    public override Task AnimateOut(bool immediate, Color? backgroundColor) =>
        Show(CustomizerViewFlags.None, 0, navOptionsChanged: false, isGoingBack: false, immediate, backgroundColor);

    public override Task GetNodeTransitionAnimation(CustomizerViewFlags viewFlags, float customizationEditorHeight, bool navOptionsChanged,
        bool isGoingBack, bool immediate, Color? backgroundColor) =>
        Show(viewFlags, customizationEditorHeight, navOptionsChanged, isGoingBack, immediate, backgroundColor);

    protected override void OnInitialized() => _backButton.Clicked.Add(() => Customizer.GoBack(1));

    /// <summary>
    /// The view may be initialised again after this; a handler left behind would make one press go
    /// back twice.
    /// </summary>
    protected override void OnDispose() => _backButton.Clicked.RemoveAll();

    protected override void OnConfigureView(INavigationNode resolvedNode, INavigationNode requestedNode)
    {
        _backButton.Interactable = Customizer.CanGoBack();
        // For other nodes, or one without a config, the breadcrumbs keep their last content.
        if (requestedNode.IsStackable && requestedNode.Config?.CustomizerViewConfig.customizerViewFlags.HasFlagFast(CustomizerViewFlags.Breadcrumbs) == true)
            ShowBreadcrumbs();
    }

    private void ShowBreadcrumbs()
    {
        _breadCrumbs.ClearBreadcrumbs(shouldRebuildUi: false);
        // Of four breadcrumbs, the one at index 1 goes back 4 - 1 - 1 = 2 steps and the last goes
        // back 0. The count is read at the press, not here.
        foreach (var (at, name) in Customizer.GetBreadCrumbs().Index())
            _breadCrumbs.SetBreadcrumb(new SimpleBreadcrumb(name, name, () => Customizer.GoBack(Customizer.GetBreadCrumbCount() - 1 - at)));
        _breadCrumbs.RebuildUI();
    }

    private Task Show(CustomizerViewFlags parts, float editorHeight, bool navOptionsChanged, bool isGoingBack, bool immediate, Color? backgroundColor)
    {
        // The old flags must be read before the next line replaces them. Once a later transition
        // cancels the token, Move no longer switches its part on or off at the end.
        var (before, newer) = (ShownParts, BeginTransition());
        ShownParts = parts;
        var (hasNavBar, hasActionBar) = (parts.HasFlagFast(CustomizerViewFlags.NavBar), parts.HasFlagFast(CustomizerViewFlags.ActionBar));
        var (hasBreadcrumbs, hasEditor) = (parts.HasFlagFast(CustomizerViewFlags.Breadcrumbs), parts.HasFlagFast(CustomizerViewFlags.CustomizationEditor));
        // Breadcrumbs of 40, a bar of 60 and an editor of 200 lift the lower edge of the preview
        // by 300.
        var below = (hasBreadcrumbs ? breadCrumbsViewComponents.Height : 0) + (hasNavBar ? navBarViewComponents.Height : 0) + (hasEditor ? editorHeight : 0);
        var swapsNavBar = hasNavBar && before.HasFlagFast(CustomizerViewFlags.NavBar) && navOptionsChanged && !immediate;
        var swapsEditor = hasEditor && before.HasFlagFast(CustomizerViewFlags.CustomizationEditor) && !immediate;
        var (navBar, actionBar) = (navBarViewComponents, actionBarViewComponents);
        var moves = new List<Task>
        {
            swapsNavBar ? Swap(navBar, true, navBar.outTopYPivot, isGoingBack ? navBar.inYPivot : navBar.outBottomYPivot, isGoingBack, newer)
                : Move(navBar, hasNavBar, immediate, newer),
            Move(actionBar, hasActionBar, hasActionBar ? 1 : 0, immediate, newer),
            Move(breadCrumbsViewComponents, hasBreadcrumbs, breadCrumbsViewComponents.Rect.Pivot.Y, immediate, newer),
            AnimatePreviewAreaTask(below, hasActionBar ? -actionBar.Height : 0, immediate),
            AnimateBackgroundColors(backgroundColor, immediate),
        };
        // The editor flag decides for all three parts. Swap runs up to its first await when
        // called, so its picture is taken before the size changes below.
        foreach (var part in new[] { customizationEditorViewComponents, fullscreenCustomizationEditorViewComponents, secondaryItemPickerViewComponents })
            moves.Add(swapsEditor ? Swap(part, true, part.outTopYPivot, part.outTopYPivot, isGoingBack, newer) : Move(part, hasEditor, immediate, newer));
        // The picture of the old content has the old height.
        if (hasEditor) customizationEditorViewComponents.Rect.SetSize(1, editorHeight);
        return Task.WhenAll(moves);
    }

    private async Task AnimatePreviewAreaTask(float below, float above, bool immediate)
    {
        var (area, whole) = (_previewAreaTransform, _previewAreaFullScreen);
        var (min, max) = (whole.OffsetMin + new Vector2(0, below), whole.OffsetMax + new Vector2(0, above));
        // Needed in the immediate case too, or a running tween would overwrite the offsets set
        // here.
        area.KillTweens();
        if (immediate)
        {
            (area.OffsetMin, area.OffsetMax) = (min, max);
            return;
        }
        // Starting from the present offsets lets an interrupted transition go on without a jump.
        var (fromMin, fromMax) = (area.OffsetMin, area.OffsetMax);
        await Tweens.Value(() => 0, part => (area.OffsetMin, area.OffsetMax) = (Vector2.Lerp(fromMin, min, part), Vector2.Lerp(fromMax, max, part)),
            1, _animationDuration, area);
    }
}
