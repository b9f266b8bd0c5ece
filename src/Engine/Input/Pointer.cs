using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Input;

/// <summary>The mouse or a finger: tells what it is on and what it holds about it.</summary>
internal sealed class Pointer(int id)
{
    /// <summary>So many seconds tell how fast a hand is: single steps of it differ.</summary>
    private const double Moment = 0.12;

    /// <summary>In virtual pixels.</summary>
    private const float EdgeWidth = 30;

    private readonly List<Node> hovered = [];

    /// <summary>Where the hand went in its last moment, or since it was pressed.</summary>
    private readonly List<HandStep> trail = [];

    /// <summary>What is held, whoever handles it.</summary>
    private Node? held;

    private float pressedAt, movedAt;

    /// <summary>Another finger is on what this one would drag, and both of them do only what two fingers do there.</summary>
    private bool isOneOfTwo;

    /// <summary>People hold a screen at its edge, and mean nothing by that.</summary>
    private bool HoldsTheScreen => Event.PressPosition.X is var x && (x < EdgeWidth || x > VirtualScreen.Width - EdgeWidth);

    public PointerEvent Event { get; } = new() { PointerId = id };

    public void Read(Vector2 position, Vector2 delta, TouchPhase phase)
    {
        (Event.Position, Event.Delta) = (position, delta);
        Hover(Pointers.HitTest(position)?.Node);
        var isDown = phase == TouchPhase.Began;
        MeasureSpeed(isDown);
        if (isDown && Pointers.IsSecondOfTwo(position)) HoldWhatIsBelow(isDown);
        else if (isDown) Press();
        else if (Event.Dragged == null && held != null && !(held.IsAlive() && held.IsActiveInHierarchy)) HoldWhatIsBelow(isDown);
        if (Event.Dragged != null && delta != Vector2.Zero && !isDown)
        {
            if (isOneOfTwo) Pinch();
            else Drag();
        }
        if (phase == TouchPhase.Cancelled) Event.DropClick();
        if (phase is TouchPhase.Ended or TouchPhase.Cancelled) Release();
    }

    // The pointer is on everything above the hit node too: only what changes in that chain is told.
    public void Hover(Node? hit)
    {
        Event.Hit = hit;
        if (hovered.Count > 0 ? hovered[0] == hit : hit == null) return;
        for (var i = 0; i < hovered.Count; i++)
        {
            if (Pointers.IsAtOrAbove(hovered[i], hit)) continue;
            var left = hovered[i];
            hovered.RemoveAt(i--);
            Pointers.Send<IPointerExit>(left, Event, static (handler, e) => handler.OnPointerExit(e));
        }
        var known = hovered.Count;
        for (var node = hit; node != null && (known == 0 || node != hovered[^known]); node = node.Parent)
            hovered.Insert(hovered.Count - known, node);
        for (var i = hovered.Count - known - 1; i >= 0; i--)
            Pointers.Send<IPointerEnter>(hovered[i], Event, static (handler, e) => handler.OnPointerEnter(e));
    }

    // Frames come at other times than the hand's steps, which alone tell how fast it is.
    private void MeasureSpeed(bool isDown)
    {
        var known = trail.Count;
        foreach (var step in InputQueue.Steps)
            if (step.PointerId == Event.PointerId) trail.Add(step);
        if (trail.Count > known) movedAt = Clock.RealTime;
        else if (Clock.RealTime - movedAt > Moment) trail.Clear();
        while (trail.Count > 1 && (isDown || trail[^1].Time - trail[0].Time > Moment)) trail.RemoveAt(0);
        Event.Velocity = FitSpeed();
    }

    // Some desktops pass on several steps at once: the line that lies nearest to all of them evens that out.
    private Vector2 FitSpeed()
    {
        if (trail.Count == 0) return Vector2.Zero;
        var (middle, sum, spread) = (trail.Average(step => step.Time), Vector2.Zero, 0f);
        foreach (var step in trail)
        {
            var time = (float)(step.Time - middle);
            (sum, spread) = (sum + step.Position * time, spread + time * time);
        }
        return spread > 0 ? sum / spread : Vector2.Zero;
    }

    private void Press()
    {
        var hit = Event.Hit;
        Hold(hit, isDown: true);
        pressedAt = Clock.RealTime;
        if (isOneOfTwo) return;
        if (Pointers.Takes(hit)) Pointers.Selected = Pointers.FindHandler<ISelect>(hit);
        Event.ClickTarget = Pointers.FindHandler<IPointerClick>(hit);
        Event.Pressed = Pointers.FindHandler<IPointerDown>(hit) ?? Event.ClickTarget;
        // What one finger rests on, another one takes over.
        if (Event.Pressed != null) Pointers.Others(this).FirstOrDefault(other => other.Event.Pressed == Event.Pressed)?.LetGo();
        Pointers.Send<IPointerDown>(Event.Pressed, Event, static (handler, e) => handler.OnPointerDown(e));
        Pointers.Send<IPotentialDrag>(Event.Dragged, Event, static (handler, e) => handler.OnPotentialDrag(e));
    }

    /// <summary>Whoever swipes while a dialog closes means the list below it. A click there would be a mistake.</summary>
    private void HoldWhatIsBelow(bool isDown)
    {
        Hold(Event.Hit, isDown);
        if (!isOneOfTwo) Pointers.Send<IPotentialDrag>(Event.Dragged, Event, static (handler, e) => handler.OnPotentialDrag(e));
        // Whoever only taps twice means no slider either, however little the finger moves.
        Event.DragsAtOnce = false;
    }

    private void Hold(Node? hit, bool isDown)
    {
        held = hit;
        (Event.PressPosition, Event.PressCamera) = (Event.Position, hit?.GetAbove<Canvas>()?.Camera);
        (Event.Dragged, Event.DragsAtOnce) = (Pointers.FindHandler<IDrag>(hit), false);
        if (Event.Dragged == null || FindOther() is not { } before) return;
        // A list follows the finger that came last, also when another one rests on it, where rows come and go.
        if (!isDown)
        {
            Event.Dragged = null;
            return;
        }
        isOneOfTwo = before.isOneOfTwo = Pointers.FindHandler<IPinch>(Event.Dragged) == Event.Dragged && !before.HoldsTheScreen;
        before.EndDrag();
        if (isOneOfTwo) before.LetGo();
        else before.Event.Dragged = null;
    }

    private void Drag()
    {
        if (!Event.IsDragging)
        {
            if (!Event.DragsAtOnce && Vector2.Distance(Event.Position, Event.PressPosition) < Pointers.DragThreshold) return;
            Event.IsDragging = true;
            Pointers.Send<IBeginDrag>(Event.Dragged, Event, static (handler, e) => handler.OnBeginDrag(e));
            foreach (var other in Pointers.Others(this))
                if (Pointers.FindHandler<IDrag>(other.Event.Pressed) == Event.Dragged) other.LetGo();
        }
        // What was pressed inside a list, by whichever finger, lets go when the list begins to move.
        if (Event.Pressed != Event.Dragged && Event.Pressed != null) LetGo();
        Pointers.Send<IDrag>(Event.Dragged, Event, static (handler, e) => handler.OnDrag(e));
    }

    private void Pinch()
    {
        if (FindOther() is not { } other) return;
        var way = Event.Position - other.Event.Position;
        var (middle, spread) = (Event.Position - way / 2, way.Length() / Math.Max((way - Event.Delta).Length(), 1));
        Pointers.Send<IPinch>(Event.Dragged, Event, (handler, _) => handler.OnPinch(middle, spread));
    }

    private Pointer? FindOther() => Pointers.Others(this).FirstOrDefault(other => other.Event.Dragged == Event.Dragged);

    private void Release()
    {
        Pointers.Send<IPointerUp>(Event.Pressed, Event, static (handler, e) => handler.OnPointerUp(e));
        if (Event.ClickTarget is { } target && Pointers.FindHandler<IPointerClick>(Event.Hit) == target)
        {
            if (Pointers.Takes(target)) Pointers.LastClick = (target, Event.PressPosition, pressedAt);
            Pointers.Send<IPointerClick>(target, Event, static (handler, e) => handler.OnPointerClick(e));
        }
        EndDrag();
        (Event.Pressed, Event.ClickTarget, Event.Dragged) = (null, null, null);
        (held, isOneOfTwo) = (null, false);
    }

    private void LetGo()
    {
        Pointers.Send<IPointerUp>(Event.Pressed, Event, static (handler, e) => handler.OnPointerUp(e));
        (Event.Pressed, Event.ClickTarget) = (null, null);
    }

    private void EndDrag()
    {
        if (Event.IsDragging) Pointers.Send<IEndDrag>(Event.Dragged, Event, static (handler, e) => handler.OnEndDrag(e));
        Event.IsDragging = false;
    }
}
