using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Input;

/// <summary>Finds what the pointer is on and tells it what happens there, before the updates of the frame.</summary>
public static class Pointers
{
    private static readonly PointerEvent pointer = new();
    private static readonly List<Node> hovered = [];
    private static Node? selected;
    private static Node? clickTarget;

    /// <summary>What is held, whoever handles it.</summary>
    private static Node? held;

    /// <summary>The last one that did something: where and when it was pressed.</summary>
    private static (Node? Node, Vector2 Position, float Time) lastClick;

    private static float pressedAt;

    /// <summary>Two clicks within this time are meant as one, in seconds. Whoever clicks on from card to card is slower.</summary>
    public const float DoubleClick = 0.35f;

    /// <summary>How far a press must move to be a drag, in pixels.</summary>
    public static int DragThreshold { get; set; } = 10;

    /// <summary>A press there goes on with writing, or begins it.</summary>
    public static bool IsOverText => FindHandler<IPointerClick>(pointer.Hit)?.Get<InputField>() is { IsInteractable: true };

    /// <summary>What has the focus: what was pressed last, or chosen by keys.</summary>
    public static Node? Selected
    {
        get => selected.OrNull();
        set
        {
            if (selected == value) return;
            var before = selected;
            selected = value;
            Send<IDeselect>(before, pointer, static (handler, _) => handler.OnDeselect());
            if (selected == value) Send<ISelect>(value, pointer, static (handler, _) => handler.OnSelect());
        }
    }

    /// <summary>The topmost graphic on the screen that catches a pointer there. Its alpha does not matter.</summary>
    public static Graphic? HitTest(Vector2 pixel)
    {
        if (!new Rect(Vector2.Zero, VirtualScreen.Size).Contains(pixel)) return HitBeside(pixel);
        var layers = DrawingOrder.Layers;
        for (var l = layers.Count - 1; l >= 0; l--)
        {
            var (items, camera) = (layers[l].Items, layers[l].Camera);
            for (var i = items.Count - 1; i >= 0; i--)
            {
                var (kind, graphic, scope) = items[i];
                if (kind != DrawKind.MaskEnd && graphic.IsHitTarget && scope.TakesHits
                    && graphic.IsHitAt(pixel, camera) && scope.Shows(pixel)) return graphic;
            }
        }
        return null;
    }

    /// <summary>
    /// Whether a click there would be the second of two that are meant as one: neither does it press what the first one brought there,
    /// nor take back what that did.
    /// </summary>
    public static bool IsSecondOfTwo(Vector2 pixel)
    {
        var (node, position, time) = lastClick;
        if (node == null || Clock.RealTime - time >= DoubleClick || Vector2.Distance(pixel, position) >= DragThreshold) return false;
        var target = FindHandler<IPointerClick>(HitTest(pixel)?.Node);
        return target != node || target.Get<Control>() is Toggle or Button { CountsEachClick: false };
    }

    private static Graphic? HitBeside(Vector2 pixel)
    {
        if (pixel.Y < 0 || pixel.Y >= VirtualScreen.Height) return null;
        var edge = pixel with { X = pixel.X < 0 ? 0 : VirtualScreen.Width - 1 };
        return HitTest(edge) is { IsHitBeside: true } hit ? hit : null;
    }

    /// <summary>Whatever is held now, letting go of it is no click.</summary>
    public static void DropClick() => clickTarget = null;

    /// <summary>Tells every active handler of that kind on the node. False when there is none.</summary>
    public static bool Send<T>(Node? node, PointerEvent e, Action<T, PointerEvent> call) where T : class
    {
        if (!node.IsAlive() || !node.IsActiveInHierarchy) return false;
        var isHandled = false;
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is not T handler || !node.Components[i].IsActiveAndEnabled) continue;
            isHandled = true;
            try
            {
                call(handler, e);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
        return isHandled;
    }

    /// <summary>Tells the nearest node, here or above, that handles events of that kind, and gives that node.</summary>
    public static Node? SendUp<T>(Node? from, PointerEvent e, Action<T, PointerEvent> call) where T : class
    {
        var handler = FindHandler<T>(from);
        Send(handler, e, call);
        return handler;
    }

    /// <summary>The nearest node, here or above, with an active handler of that kind.</summary>
    public static Node? FindHandler<T>(Node? from) where T : class
    {
        for (var node = from; node != null; node = node.Parent)
            for (var i = 0; i < node.Components.Count; i++)
                if (node.Components[i] is T && node.Components[i].IsActiveAndEnabled) return node;
        return null;
    }

    public static bool IsAtOrAbove(Node node, Node? below)
    {
        for (; below != null; below = below.Parent)
            if (below == node) return true;
        return false;
    }

    internal static void ReadFrame()
    {
        (pointer.Position, pointer.Delta, pointer.ScrollDelta) = (Mouse.Position, Mouse.Delta, Mouse.Wheel);
        Hover(HitTest(Mouse.Position)?.Node);
        if (Mouse.Wheel != Vector2.Zero) Scroll();
        if (Mouse.IsDown() && IsSecondOfTwo(Mouse.Position)) HoldWhatIsBelow();
        else if (Mouse.IsDown()) Press();
        else if (pointer.Dragged == null && held != null && !(held.IsAlive() && held.IsActiveInHierarchy)) HoldWhatIsBelow();
        if (pointer.Dragged != null && Mouse.Delta != Vector2.Zero && !Mouse.IsDown()) Drag();
        if (Mouse.IsUp()) Release();
    }

    internal static void Reset()
    {
        hovered.Clear();
        lastClick = default;
        (selected, clickTarget, held, DragThreshold) = (null, null, null, 10);
        (pointer.Hit, pointer.Pressed, pointer.Dragged, pointer.IsDragging) = (null, null, null, false);
    }

    // The pointer is on everything above the hit node too: only what changes in that chain is told.
    private static void Hover(Node? hit)
    {
        pointer.Hit = hit;
        if (hovered.Count > 0 ? hovered[0] == hit : hit == null) return;
        for (var i = 0; i < hovered.Count; i++)
        {
            if (IsAtOrAbove(hovered[i], hit)) continue;
            var left = hovered[i];
            hovered.RemoveAt(i--);
            Send<IPointerExit>(left, pointer, static (handler, e) => handler.OnPointerExit(e));
        }
        var known = hovered.Count;
        for (var node = hit; node != null && (known == 0 || node != hovered[^known]); node = node.Parent)
            hovered.Insert(hovered.Count - known, node);
        for (var i = hovered.Count - known - 1; i >= 0; i--)
            Send<IPointerEnter>(hovered[i], pointer, static (handler, e) => handler.OnPointerEnter(e));
    }

    /// <summary>Turned beside the phone, the mouse wheel is as in the middle of it, at the same height.</summary>
    private static void Scroll()
    {
        if (Mouse.Position.X < 0 || Mouse.Position.X >= VirtualScreen.Width) pointer.Position = Mouse.Position with { X = VirtualScreen.Width / 2f };
        SendUp<IScroll>(HitTest(pointer.Position)?.Node, pointer, static (handler, e) => handler.OnScroll(e));
        pointer.Position = Mouse.Position;
    }

    private static void Press()
    {
        var hit = held = pointer.Hit;
        (pointer.PressPosition, pointer.PressCamera) = (pointer.Position, hit?.GetAbove<Canvas>()?.Camera);
        pressedAt = Clock.RealTime;
        if (Takes(hit)) Selected = FindHandler<ISelect>(hit);
        clickTarget = FindHandler<IPointerClick>(hit);
        pointer.Pressed = FindHandler<IPointerDown>(hit) ?? clickTarget;
        (pointer.Dragged, pointer.DragsAtOnce) = (FindHandler<IDrag>(hit), false);
        Send<IPointerDown>(pointer.Pressed, pointer, static (handler, e) => handler.OnPointerDown(e));
        Send<IPotentialDrag>(pointer.Dragged, pointer, static (handler, e) => handler.OnPotentialDrag(e));
    }

    /// <summary>Whoever swipes while a dialog closes means the list below it. A click there would be a mistake.</summary>
    private static void HoldWhatIsBelow()
    {
        held = pointer.Hit;
        (pointer.PressPosition, pointer.PressCamera) = (pointer.Position, held?.GetAbove<Canvas>()?.Camera);
        pointer.Dragged = FindHandler<IDrag>(held);
        Send<IPotentialDrag>(pointer.Dragged, pointer, static (handler, e) => handler.OnPotentialDrag(e));
        // Whoever only taps twice means no slider either, however little the finger moves.
        pointer.DragsAtOnce = false;
    }

    // Whoever presses on nothing, or on what is switched off, goes on where they were writing.
    private static bool Takes(Node? hit) =>
        (FindHandler<ISelect>(hit) ?? FindHandler<IPointerClick>(hit) ?? FindHandler<IPointerDown>(hit)) is { } handler
            && handler.Get<Control>() is not { IsInteractable: false };

    private static void Drag()
    {
        if (!pointer.IsDragging)
        {
            if (!pointer.DragsAtOnce && Vector2.Distance(pointer.Position, pointer.PressPosition) < DragThreshold) return;
            pointer.IsDragging = true;
            Send<IBeginDrag>(pointer.Dragged, pointer, static (handler, e) => handler.OnBeginDrag(e));
        }
        // What was pressed inside a list lets go when the list begins to move.
        if (pointer.Pressed != pointer.Dragged && pointer.Pressed != null)
        {
            Send<IPointerUp>(pointer.Pressed, pointer, static (handler, e) => handler.OnPointerUp(e));
            (pointer.Pressed, clickTarget) = (null, null);
        }
        Send<IDrag>(pointer.Dragged, pointer, static (handler, e) => handler.OnDrag(e));
    }

    private static void Release()
    {
        Send<IPointerUp>(pointer.Pressed, pointer, static (handler, e) => handler.OnPointerUp(e));
        if (clickTarget != null && FindHandler<IPointerClick>(pointer.Hit) == clickTarget)
        {
            if (Takes(clickTarget)) lastClick = (clickTarget, pointer.PressPosition, pressedAt);
            Send<IPointerClick>(clickTarget, pointer, static (handler, e) => handler.OnPointerClick(e));
        }
        if (pointer.IsDragging) Send<IEndDrag>(pointer.Dragged, pointer, static (handler, e) => handler.OnEndDrag(e));
        (pointer.Pressed, pointer.Dragged, pointer.IsDragging) = (null, null, false);
        (clickTarget, held) = (null, null);
    }
}
