/*
 * Watches drags on a strip and opens the gallery with the strip's source when one ends as a quick
 * upward swipe. Each movement judges the whole way since the press anew, and the end of the drag
 * acts on the last verdict. The two pickers are also tied together: hiding the strip hides the
 * gallery, and a choice in the gallery refreshes the strip.
 */
using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>Opens what a strip offers as a gallery, by a quick swipe up on the strip. Stands beside its scroll view.</summary>
public sealed class ItemPickerLayoutSwapper : Component, IBeginDrag, IDrag, IEndDrag
{
    [Authored] public ScrollingItemPicker horizontalItemPicker = null!;
    [Authored] public ExpandableGalleryItemPicker galleryItemPicker = null!;

    /// <summary>In pixels of the phone.</summary>
    [Authored] public float swipePixelThreshold = 40 * VirtualScreen.Width / 414f;
    /// <summary>
    /// Measured on Clock.RealTime, from the beginning of the drag to its latest movement.
    /// </summary>
    [Authored] public float swipeTimeThreshold = 0.3f;

    private Vector2 dragStartPos, dragEndPos;
    private float dragStartTime = -1;
    private bool dragStarted, didSwipe;

    public void Refresh() => horizontalItemPicker.RefreshData().Forget();

    public void Hide() => galleryItemPicker.Hide();

    public void OnBeginDrag(PointerEvent e) => (dragStarted, didSwipe, dragStartPos, dragStartTime) = (true, false, e.PressPosition, Clock.RealTime);

    public void OnDrag(PointerEvent e)
    {
        if (!dragStarted) return;
        dragEndPos = e.Position;
        var way = dragEndPos - dragStartPos;
        // Up has to count at least as much as sideways. With a threshold of 40, a way of (30, 35)
        // is about 46 long and passes, while (40, 35) is longer but goes more sideways and fails.
        // Going on slowly after a quick start takes the verdict back, because the time is checked
        // again too.
        didSwipe = way.Y > 0 && way.Y >= MathF.Abs(way.X) && way.Length() > swipePixelThreshold && Clock.RealTime - dragStartTime <= swipeTimeThreshold;
    }

    public void OnEndDrag(PointerEvent e)
    {
        // The gallery needs a source whose count is already known, and must not be in the middle
        // of opening or closing. Otherwise the swipe is dropped, not kept for later.
        if (didSwipe && dragStarted && !galleryItemPicker.IsTransitioning && horizontalItemPicker is { Source: { } source, IsInitializingCount: false })
            galleryItemPicker.Show(source);
        dragStartPos = default;
        dragEndPos = default;
        dragStartTime = -1;
        dragStarted = false;
        // Cleared whether or not the gallery opened, so that no verdict carries over into another
        // drag.
        didSwipe = false;
    }

    protected override void OnCreated()
    {
        horizontalItemPicker.Hidden += Hide;
        galleryItemPicker.SelectionChanged += Refresh;
    }

    protected override void OnDestroyed()
    {
        // Takes back both handlers, so that the pickers don't call into this component once it is
        // gone.
        horizontalItemPicker.Hidden -= Hide;
        galleryItemPicker.SelectionChanged -= Refresh;
    }
}
