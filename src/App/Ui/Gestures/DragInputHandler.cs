using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.UI.Gestures;

/// <summary>
/// The pointer on this rectangle as a state that others read in their updates. Everything that holds for one frame is
/// cleared after the updates of that frame.
/// </summary>
public class DragInputHandler : Component, IPointerDown, IPointerUp, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>Gets all events of this one, which then keeps no state of its own.</summary>
    [Authored] public DragInputHandler? MasterHandler;

    // A drag may also begin with a press that another object took.
    private bool registeredDown;

    public int PointerId { get; private set; }

    /// <summary>Went down in this frame.</summary>
    public bool PointerPressed { get; private set; }

    /// <summary>Is held.</summary>
    public bool PointerDown { get; private set; }

    /// <summary>Was let go in this frame.</summary>
    public bool PointerReleased { get; private set; }

    /// <summary>In the coordinates of this rectangle, as are the other positions and steps.</summary>
    public Vector2 PointerPos { get; private set; }

    public Vector2 PointerDownPos { get; private set; }

    /// <summary>The step of this frame.</summary>
    public Vector2 DragDelta { get; private set; }

    /// <summary>How fast the last drag was let go, in a second.</summary>
    public Vector2 ReleaseVelocity { get; private set; }

    /// <summary>Notches of the wheel in this frame.</summary>
    public Vector2 ScrollDelta { get; private set; }

    public RectTransform RectTransform => Node.Rect!;

    void IPointerDown.OnPointerDown(PointerEvent e) => Receiver.OnPointerDown(this, e);

    void IPointerUp.OnPointerUp(PointerEvent e) => Receiver.OnPointerUp(this, e);

    void IBeginDrag.OnBeginDrag(PointerEvent e) => Receiver.OnBeginDrag(this, e);

    void IDrag.OnDrag(PointerEvent e) => Receiver.OnDrag(this, e);

    void IEndDrag.OnEndDrag(PointerEvent e) => Receiver.OnEndDrag(this, e);

    void IScroll.OnScroll(PointerEvent e) => Receiver.OnScroll(this, e);

    // What comes from this handler, or from one that has it as its master.

    protected internal virtual void OnPointerDown(DragInputHandler sender, PointerEvent e) => OnPointerDown(e.PointerId, e.Position);

    protected internal virtual void OnPointerUp(DragInputHandler sender, PointerEvent e) => OnPointerUp(e.PointerId, e.Position);

    protected internal virtual void OnBeginDrag(DragInputHandler sender, PointerEvent e) => OnBeginDrag(e.PointerId, e.Position, e.Delta);

    protected internal virtual void OnDrag(DragInputHandler sender, PointerEvent e) => OnDrag(e.PointerId, e.Position, e.Delta);

    protected internal virtual void OnEndDrag(DragInputHandler sender, PointerEvent e) => OnEndDrag(e.PointerId, e.Position);

    protected internal virtual void OnScroll(DragInputHandler sender, PointerEvent e) => OnScroll(e.ScrollDelta);

    protected internal virtual void OnPointerDown(int pointerId, Vector2 position)
    {
        // The first finger keeps the handler.
        if (PointerDown) return;
        Press(pointerId, position);
        registeredDown = true;
    }

    protected internal virtual void OnPointerUp(int pointerId, Vector2 position)
    {
        if (pointerId != PointerId) return;
        PointerPos = ToLocal(position);
        (PointerDown, PointerReleased, registeredDown) = (false, true, false);
    }

    protected internal virtual void OnBeginDrag(int pointerId, Vector2 position, Vector2 delta)
    {
        // Whoever drags takes it over from a finger that only rests there.
        if (!registeredDown || pointerId != PointerId) Press(pointerId, position);
        Move(position, delta);
    }

    protected internal virtual void OnDrag(int pointerId, Vector2 position, Vector2 delta)
    {
        if (pointerId == PointerId) Move(position, delta);
    }

    protected internal virtual void OnEndDrag(int pointerId, Vector2 position)
    {
        if (pointerId == PointerId) ReleaseVelocity = ToLocalVector(Pointers.VelocityOf(pointerId));
        OnPointerUp(pointerId, position);
    }

    protected internal virtual void OnScroll(Vector2 scrollDelta) => ScrollDelta = scrollDelta;

    /// <summary>Runs after all updates of the frame.</summary>
    protected override void OnLateUpdate()
    {
        (PointerPressed, PointerReleased) = (false, false);
        (DragDelta, ScrollDelta) = (Vector2.Zero, Vector2.Zero);
    }

    // Nobody tells an inactive object that the finger left.
    protected override void OnDisabled() => PointerDown = registeredDown = false;

    private DragInputHandler Receiver => MasterHandler.OrNull() ?? this;

    private void Press(int pointerId, Vector2 position)
    {
        (PointerId, ReleaseVelocity) = (pointerId, Vector2.Zero);
        PointerPos = PointerDownPos = ToLocal(position);
        PointerPressed = PointerDown = true;
    }

    private void Move(Vector2 position, Vector2 delta)
    {
        PointerPos = ToLocal(position);
        DragDelta = ToLocalVector(delta);
    }

    private Vector2 ToLocal(Vector2 position) => Node.ToLocalPoint(position.WithZ()).Xy();

    private Vector2 ToLocalVector(Vector2 way) => Node.ToLocalVector(way.WithZ()).Xy();
}
