using System.Numerics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Input;

/// <summary>What happened to one pointer. Positions are virtual pixels from the lower left corner.</summary>
public sealed class PointerEvent
{
    public int PointerId { get; set; }

    public Vector2 Position { get; set; }

    /// <summary>The whole movement of this frame.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>How fast the hand moves, in virtual pixels a second: as of its last moment, and zero if it rested before it let go.</summary>
    public Vector2 Velocity { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>The camera that draws what was pressed; null on overlays.</summary>
    public ICanvasCamera? PressCamera { get; set; }

    /// <summary>Notches of the wheel.</summary>
    public Vector2 ScrollDelta { get; set; }

    public bool IsDragging { get; set; }

    /// <summary>Set with the press by what follows every movement. All else waits for <see cref="Pointers.DragThreshold"/>.</summary>
    public bool DragsAtOnce { get; set; }

    /// <summary>The object under the pointer.</summary>
    public Node? Hit { get; set; }

    /// <summary>The object that took the press.</summary>
    public Node? Pressed { get; set; }

    /// <summary>The object that receives the drag.</summary>
    public Node? Dragged { get; set; }

    /// <summary>What is clicked if the pointer lets go there.</summary>
    internal Node? ClickTarget { get; set; }

    /// <summary>Whatever is held now, letting go of it is no click.</summary>
    public void DropClick() => ClickTarget = null;
}

// Enter and exit go to every object above the hit one; the others to the nearest that handles them.

public interface IPointerEnter { void OnPointerEnter(PointerEvent e); }

public interface IPointerExit { void OnPointerExit(PointerEvent e); }

public interface IPointerDown { void OnPointerDown(PointerEvent e); }

public interface IPointerUp { void OnPointerUp(PointerEvent e); }

public interface IPointerClick { void OnPointerClick(PointerEvent e); }

/// <summary>Comes with the press, before it is known whether a drag follows.</summary>
public interface IPotentialDrag { void OnPotentialDrag(PointerEvent e); }

public interface IBeginDrag { void OnBeginDrag(PointerEvent e); }

public interface IDrag { void OnDrag(PointerEvent e); }

public interface IEndDrag { void OnEndDrag(PointerEvent e); }

public interface IScroll { void OnScroll(PointerEvent e); }

/// <summary>On the same node as <see cref="IDrag"/>: once two fingers of the screen are on it, neither drags or presses anything.</summary>
public interface IPinch
{
    /// <param name="middle">Between the fingers.</param>
    /// <param name="spread">So many times as far apart as before they are now.</param>
    void OnPinch(Vector2 middle, float spread);
}

public interface ISelect { void OnSelect(); }

public interface IDeselect { void OnDeselect(); }
