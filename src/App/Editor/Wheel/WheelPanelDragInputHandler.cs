using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.UI.Gestures;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>Leads each drag on the wheel to the list on which it began, or moves the whole panel with it.</summary>
public sealed class WheelPanelDragInputHandler : DragInputHandler
{
    [Authored] public WheelPanel WheelPanel = null!;
    [Authored] public DragInputHandler HeaderInput = null!;
    [Authored] public DragInputHandler CarouselInput = null!;
    [Authored] public DragInputHandler GridInput = null!;

    /// <summary>So much steeper than level may a drag be that still counts as one to the side.</summary>
    [Authored] public float HorizontalDragRatio = 2;

    private DragInputHandler? currentInput;

    protected override void OnCreated()
    {
        base.OnCreated();
        HeaderInput.MasterHandler = CarouselInput.MasterHandler = GridInput.MasterHandler = this;
    }

    // A press on a header is a press on a button.
    protected internal override void OnPointerDown(DragInputHandler sender, PointerEvent e)
    {
        if (sender != HeaderInput) sender.OnPointerDown(e.PointerId, e.Position);
    }

    protected internal override void OnPointerUp(DragInputHandler sender, PointerEvent e)
    {
        if (sender != HeaderInput) sender.OnPointerUp(e.PointerId, e.Position);
    }

    protected internal override void OnBeginDrag(DragInputHandler sender, PointerEvent e)
    {
        currentInput = ReceiverOf(sender, e.Delta);
        currentInput?.OnBeginDrag(e.PointerId, e.Position, e.Delta);
    }

    protected internal override void OnDrag(DragInputHandler sender, PointerEvent e) => currentInput?.OnDrag(e.PointerId, e.Position, e.Delta);

    protected internal override void OnEndDrag(DragInputHandler sender, PointerEvent e) => currentInput?.OnEndDrag(e.PointerId, e.Position);

    protected internal override void OnScroll(DragInputHandler sender, PointerEvent e) => sender.OnScroll(e.ScrollDelta);

    private DragInputHandler? ReceiverOf(DragInputHandler sender, Vector2 delta)
    {
        var state = WheelPanel.PanelState;
        if (!WheelPanel.Panel.IsTransitioning)
        {
            if (MathF.Abs(delta.X) * HorizontalDragRatio > MathF.Abs(delta.Y))
            {
                if (state == WheelPanel.State.Categories || sender == HeaderInput) return HeaderInput;
                if (state == WheelPanel.State.Carousel && sender == CarouselInput) return CarouselInput;
            }
            if (state >= WheelPanel.State.Grid && sender == GridInput) return GridInput;
        }
        // While another category is on its way, the panel waits for it.
        return HeadersView is { ScrollBehaviour.Speed: not 0 } ? null : this;
    }

    private IScrollHandler? HeadersView => WheelPanel.HeadersView.ScrollHandler;
}
