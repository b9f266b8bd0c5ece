using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Input;

/// <summary>Finds what the mouse and each finger are on and tells it what happens there, before the updates of the frame.</summary>
public static class Pointers
{
    private static readonly List<Pointer> fingers = [];
    private static Pointer mouse = new(Mouse.PointerId);
    private static Node? selected;

    /// <summary>Fingers were used last: the mouse is nowhere until it moves.</summary>
    private static bool isMouseAway;

    /// <summary>Two clicks within this time are meant as one, in seconds. Whoever clicks on from card to card is slower.</summary>
    public const float DoubleClick = 0.35f;

    /// <summary>The last one that did something: where and when it was pressed.</summary>
    internal static (Node? Node, Vector2 Position, float Time) LastClick { get; set; }

    /// <summary>How far a press must move to be a drag, in pixels.</summary>
    public static int DragThreshold { get; set; } = 10;

    /// <summary>Where a press goes on with writing, or begins it.</summary>
    public static InputField? FieldBelow => FindHandler<IPointerClick>(mouse.Event.Hit)?.Get<InputField>() is { IsInteractable: true } found ? found : null;

    /// <summary>What has the focus: what was pressed last, or chosen by keys.</summary>
    public static Node? Selected
    {
        get => selected.OrNull();
        set
        {
            if (selected == value) return;
            var before = selected;
            selected = value;
            Send<IDeselect>(before, mouse.Event, static (handler, _) => handler.OnDeselect());
            if (selected == value) Send<ISelect>(value, mouse.Event, static (handler, _) => handler.OnSelect());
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
        var (node, position, time) = LastClick;
        if (node == null || Clock.RealTime - time >= DoubleClick || Vector2.Distance(pixel, position) >= DragThreshold) return false;
        return AreMeantAsOne(node, FindHandler<IPointerClick>(HitTest(pixel)?.Node));
    }

    /// <summary>Of two quick presses, the second one counts only on what counts each.</summary>
    internal static bool AreMeantAsOne(Node first, Node? second) =>
        first != second || second.Get<Control>() is Toggle or Button { CountsEachClick: false };

    private static Graphic? HitBeside(Vector2 pixel)
    {
        if (pixel.Y < 0 || pixel.Y >= VirtualScreen.Height) return null;
        var edge = pixel with { X = pixel.X < 0 ? 0 : VirtualScreen.Width - 1 };
        return HitTest(edge) is { IsHitBeside: true } hit ? hit : null;
    }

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

    /// <summary>How fast that pointer moves, see <see cref="PointerEvent.Velocity"/>.</summary>
    public static Vector2 VelocityOf(int pointerId) => (fingers.Find(finger => finger.Event.PointerId == pointerId) ?? mouse).Event.Velocity;

    internal static IEnumerable<Pointer> Others(Pointer pointer) => fingers.Where(finger => finger != pointer);

    // Whoever presses on nothing, or on what is switched off, goes on where they were writing.
    internal static bool Takes(Node? hit) =>
        (FindHandler<ISelect>(hit) ?? FindHandler<IPointerClick>(hit) ?? FindHandler<IPointerDown>(hit)) is { } handler
            && handler.Get<Control>() is not { IsInteractable: false };

    internal static void ReadFrame()
    {
        if (Mouse.Wheel != Vector2.Zero) Scroll();
        if (Touches.OnScreen.Count > 0) ReadFingers();
        else ReadMouse();
    }

    internal static void Reset()
    {
        fingers.Clear();
        (mouse, isMouseAway) = (new(Mouse.PointerId), false);
        (selected, LastClick, DragThreshold) = (null, default, 10);
    }

    private static void ReadFingers()
    {
        if (!isMouseAway) mouse.Hover(null);
        isMouseAway = true;
        foreach (var touch in Touches.OnScreen)
        {
            var finger = fingers.Find(finger => finger.Event.PointerId == touch.Id);
            if (finger == null) fingers.Add(finger = new(touch.Id));
            finger.Read(touch.Position, touch.Delta, touch.Phase);
            if (!touch.IsOver) continue;
            finger.Hover(null);
            fingers.Remove(finger);
        }
    }

    private static void ReadMouse()
    {
        isMouseAway &= Mouse.Delta == Vector2.Zero && !Mouse.IsDown();
        if (isMouseAway) return;
        mouse.Read(Mouse.Position, Mouse.Delta, Mouse.IsDown() ? TouchPhase.Began
            : Mouse.IsGivenUp ? TouchPhase.Cancelled
            : Mouse.IsUp() ? TouchPhase.Ended
            : TouchPhase.Moved);
    }

    /// <summary>Turned beside the phone, the mouse wheel is as in the middle of it, at the same height.</summary>
    private static void Scroll()
    {
        var e = mouse.Event;
        (e.Position, e.ScrollDelta) = (Mouse.Position, Mouse.Wheel);
        if (Mouse.Position.X < 0 || Mouse.Position.X >= VirtualScreen.Width) e.Position = Mouse.Position with { X = VirtualScreen.Width / 2f };
        SendUp<IScroll>(HitTest(e.Position)?.Node, e, static (handler, e) => handler.OnScroll(e));
    }
}
