using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.UI.Gestures;

namespace Moxaris.UI;

/// <summary>Turns input into the place to which a list is scrolled.</summary>
public interface IScrollHandler
{
    ScrollBehaviour ScrollBehaviour { get; }

    /// <summary>The position on the axis on which the list scrolls, and zero on the other. Set, it holds at once.</summary>
    Vector2 ScrollOffset { get; set; }

    /// <summary>Somebody drags it or turns the mouse wheel, in this frame.</summary>
    bool IsTurned { get; }

    bool ScrollingInputEnabled { get; set; }

    bool IsVerticalScrolling { get; set; }

    float PageSize { get; set; }

    /// <summary>0 at the start, 1 at the end.</summary>
    float Scroll { get; set; }

    /// <summary>How many pages have passed.</summary>
    float Page { get; set; }

    float ScrollPerPage { get; }

    /// <summary>How many pages can pass, which leaves out the one that is in sight at the start.</summary>
    float TotalPages { get; }

    event Action? ScrollChanged;

    void SetScrollingConfig(float startPosition, float endPosition, float pageSize, bool loopsBack, ScrollBehaviour.PositionSnapper? snapPosition);
}

/// <summary>Needs a <see cref="DragInputHandler"/> on its node.</summary>
public sealed class ScrollHandler : Component, IScrollHandler, IPotentialDrag
{
    [Authored] private bool scrollingInputEnabled = true, isVerticalScrolling = true;
    [Authored] private float startPosition, endPosition, pageSize;
    private DragInputHandler inputHandler = null!;
    private float previousScrollingPosition = float.NaN;

    /// <summary>Fires once in a frame in which the position changed, and in the first one.</summary>
    public event Action? ScrollChanged;

    [Authored] public ScrollBehaviour ScrollBehaviour { get; private set; } = new();

    public Vector2 ScrollOffset
    {
        get => isVerticalScrolling ? new(0, ScrollBehaviour.Position) : new(ScrollBehaviour.Position, 0);
        set => ScrollBehaviour.SetPosition(isVerticalScrolling ? value.Y : value.X, smoothTransition: false);
    }

    public bool IsTurned { get; private set; }

    /// <summary>Off, the list still glides to its rest.</summary>
    public bool ScrollingInputEnabled { get => scrollingInputEnabled; set => scrollingInputEnabled = value; }

    public bool IsVerticalScrolling { get => isVerticalScrolling; set => isVerticalScrolling = value; }

    public float PageSize { get => pageSize; set => pageSize = value; }

    public float Scroll { get => ScrollBehaviour.Scroll; set => ScrollBehaviour.Scroll = value; }

    public float Page { get => ScrollPerPage == 0 ? 0 : Scroll / ScrollPerPage; set => ScrollBehaviour.Scroll = ScrollPerPage * value; }

    public float ScrollPerPage => ScrollBehaviour.ContentSize == 0 ? 0 : pageSize / ScrollBehaviour.ContentSize;

    public float TotalPages => ScrollPerPage == 0 ? 0 : 1 / ScrollPerPage;

    public void SetScrollingConfig(float startPosition, float endPosition, float pageSize, bool loopsBack, ScrollBehaviour.PositionSnapper? snapPosition)
    {
        (this.startPosition, this.endPosition, this.pageSize) = (startPosition, endPosition, pageSize);
        ScrollBehaviour.SetScrollingRange(startPosition, endPosition);
        (ScrollBehaviour.SnapPosition, ScrollBehaviour.LoopsBack) = (snapPosition, loopsBack);
    }

    // A press on a button in the list is no press for the input handler, but stops the list all the same.
    void IPotentialDrag.OnPotentialDrag(PointerEvent e)
    {
        if (ScrollBehaviour.IsGliding) e.DropClick();
        if (!ScrollBehaviour.IsTransitioning) ScrollBehaviour.Speed = 0;
    }

    protected override void OnCreated()
    {
        inputHandler = Get<DragInputHandler>()!;
        ScrollBehaviour.SetScrollingRange(startPosition, endPosition);
    }

    protected override void OnUpdate()
    {
        var axis = isVerticalScrolling ? 1 : 0;
        var (step, notches) = (inputHandler.DragDelta[axis], Notches(inputHandler.ScrollDelta));
        IsTurned = scrollingInputEnabled && (step != 0 || notches != 0);
        if (scrollingInputEnabled)
        {
            // The hand's own speed: the last frame alone may have seen little of it.
            if (inputHandler.PointerReleased) ScrollBehaviour.Speed = inputHandler.ReleaseVelocity[axis];
            ScrollBehaviour.Update(inputHandler.PointerPressed, inputHandler.PointerDown, inputHandler.PointerReleased, step, notches, Clock.Delta);
        }
        else ScrollBehaviour.UpdateWithoutInput(Clock.Delta);
        if (ScrollBehaviour.Position == previousScrollingPosition) return;
        ScrollChanged?.Invoke();
        previousScrollingPosition = ScrollBehaviour.Position;
    }

    // Most mice have one wheel, so it moves lists of both directions.
    private float Notches(Vector2 wheel) => isVerticalScrolling ? wheel.Y : wheel.X != 0 ? wheel.X : -wheel.Y;
}
