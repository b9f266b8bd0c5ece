/*
 * Hands pointer events on to handlers further up the tree, so that a control inside a scrolling
 * list doesn't keep the drags and scrolls the list needs. Each event goes through Pass, and the
 * start and end of a drag also switch EventTrigger off and on through SetDragging.
 */
using Moxaris.Engine.Input;

namespace Moxaris.UI.Scroller;

/// <summary>Passes what happens on a control up to whoever scrolls it.</summary>
public sealed class UIScrollRectEventBubbling : Component, IPointerDown, IPointerUp, IPointerClick, IBeginDrag, IDrag, IEndDrag, IScroll
{
    [Authored] public bool Bubble = true;
    [Authored] public bool DisableEventTriggerWhileDragging = true;

    /// <summary>What must not react while the list is dragged by it.</summary>
    [Authored] public Component? EventTrigger;

    private bool isDragging;

    public void OnPointerDown(PointerEvent e) => Pass<IPointerDown>(e, static (handler, e) => handler.OnPointerDown(e));

    public void OnPointerUp(PointerEvent e) => Pass<IPointerUp>(e, static (handler, e) => handler.OnPointerUp(e));

    public void OnPointerClick(PointerEvent e) => Pass<IPointerClick>(e, static (handler, e) => handler.OnPointerClick(e));

    public void OnBeginDrag(PointerEvent e)
    {
        Pass<IBeginDrag>(e, static (handler, e) => handler.OnBeginDrag(e));
        SetDragging(true);
    }

    public void OnDrag(PointerEvent e) => Pass<IDrag>(e, static (handler, e) => handler.OnDrag(e));

    public void OnEndDrag(PointerEvent e)
    {
        Pass<IEndDrag>(e, static (handler, e) => handler.OnEndDrag(e));
        SetDragging(false);
    }

    public void OnScroll(PointerEvent e) => Pass<IScroll>(e, static (handler, e) => handler.OnScroll(e));

    protected override void OnDisabled()
    {
        // If this is disabled in the middle of a drag, the end may not arrive here, and
        // EventTrigger would stay switched off.
        if (isDragging) SetDragging(false);
    }

    private void Pass<T>(PointerEvent e, Action<T, PointerEvent> call) where T : class
    {
        // Starts at the parent, because this component handles the same events and would otherwise
        // be sent its own event again.
        if (Bubble && Node.Parent is { } parent) Pointers.SendUp(parent, e, call);
    }

    private void SetDragging(bool value)
    {
        isDragging = value;
        if (DisableEventTriggerWhileDragging && EventTrigger.IsAlive()) EventTrigger.Enabled = !value;
    }
}
