/*
 * Decides once, as a drag begins, whether it runs across the list, and if so locks the list and
 * passes the whole drag to Receiver. Release gives the list its directions back.
 */
using Moxaris.Engine.Input;

namespace Moxaris.UI.Scroller;

/// <summary>Leaves the drags that go across a list to somebody else. Stands beside the scroll view.</summary>
public sealed class CrosswiseDrag : Component, IBeginDrag, IDrag, IEndDrag
{
    [Authored] public Node Receiver = null!;

    private bool isAcross, isHorizontal, isVertical;

    public void OnBeginDrag(PointerEvent e)
    {
        var scroll = Get<ScrollView>()!;
        var way = e.Position - e.PressPosition;
        // In a vertical list a way of (30, 10) is across, since 10 > 30 is false and IsVertical is
        // true; (10, 30) stays with the list.
        isAcross = scroll.IsVertical != MathF.Abs(way.Y) > MathF.Abs(way.X);
        if (!isAcross) return;
        // The list holds still meanwhile.
        (isHorizontal, isVertical) = (scroll.IsHorizontal, scroll.IsVertical);
        (scroll.IsHorizontal, scroll.IsVertical) = (false, false);
        Pointers.Send<IBeginDrag>(Receiver, e, static (handler, e) => handler.OnBeginDrag(e));
    }

    public void OnDrag(PointerEvent e)
    {
        if (isAcross) Pointers.Send<IDrag>(Receiver, e, static (handler, e) => handler.OnDrag(e));
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (!isAcross) return;
        Release();
        Pointers.Send<IEndDrag>(Receiver, e, static (handler, e) => handler.OnEndDrag(e));
    }

    protected override void OnDisabled()
    {
        // The end of the drag may not come any more, and the list would stay locked.
        if (isAcross) Release();
    }

    private void Release()
    {
        var scroll = Get<ScrollView>()!;
        (scroll.IsHorizontal, scroll.IsVertical, isAcross) = (isHorizontal, isVertical, false);
    }
}
