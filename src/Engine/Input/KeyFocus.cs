using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Input;

/// <summary>
/// The keyboard on every screen. Tab goes from one thing to the next, arrows move in lists, change what has the focus,
/// turn slides or scroll; Enter presses what has the focus or else the main button, Escape leaves; letters search.
/// </summary>
public static class KeyFocus
{
    /// <summary>Letters that follow each other faster than this belong together.</summary>
    private const float SearchPause = 1;

    private const int NotchesOfAPage = 5, NotchesToTheEnd = 100_000;

    private static readonly PointerEvent press = new();
    private static (Node Node, Key Key)? pressed;

    /// <summary>What Enter pressed last, and when. Null once keys have chosen something else.</summary>
    private static (Node Node, float Time)? entered;
    private static string letters = "";
    private static float lastLetter;
    private static Routine? slowClick;
    private static Func<bool>? isChanging;
    private static bool isEscapeDue;

    /// <summary>Waits for the focus until something in it can be pressed.</summary>
    private static Node? opened;

    /// <summary>Had the focus before a dialog or a menu came over it, and gets it back when that has gone.</summary>
    private static Node? covered;

    /// <summary>What has the focus is marked while keys are used, until the pointer presses something.</summary>
    public static bool IsMarked { get; private set; }

    /// <summary>Somebody pressed a button that is clicked only at the end of its animation. No way out overtakes it.</summary>
    public static bool IsClickDue => slowClick is { IsRunning: true };

    private static bool IsEscapeEarly => IsClickDue || isChanging?.Invoke() == true;

    private static Node? Focus => Pointers.Selected is { } node && KeyStops.IsPressable(node) ? node : null;

    private static bool IsWriting => Pointers.Selected?.Get<InputField>() is { IsFocused: true };

    /// <summary>Presses the main button of what lies on top, as Enter does.</summary>
    public static void PressMain()
    {
        if (KeyStops.FindShortcut(Key.Enter) is { } main) Press(main, Key.Enter);
    }

    /// <param name="click">Null once it comes.</param>
    /// <inheritdoc cref="IsClickDue"/>
    public static void WaitFor(Routine? click) => slowClick = click;

    /// <summary>While everything changes, Escape waits, and leads back from what comes.</summary>
    public static void WaitWhile(Func<bool> isChanging) => KeyFocus.isChanging = isChanging;

    /// <summary>Whoever opens a menu with keys goes on in it.</summary>
    public static void Enter(Node menu)
    {
        if (IsMarked) opened = menu;
    }

    internal static void ReadFrame()
    {
        if (Mouse.IsDown()) (IsMarked, opened, covered) = (false, null, null);
        if (opened != null) EnterOpened();
        if (covered != null) ReturnToCovered();
        if (pressed is { } held && Keyboard.IsUp(held.Key)) Release();
        if (isEscapeDue && !IsEscapeEarly) EscapeLate();
        for (var i = 0; i < Keyboard.Events.Count; i++) React(Keyboard.Events[i]);
    }

    internal static void Reset()
    {
        (pressed, entered, letters, IsMarked) = (null, null, "", false);
        (slowClick, isChanging, isEscapeDue) = (null, null, false);
        (opened, covered) = (null, null);
        FocusRing.Reset();
    }

    private static void EnterOpened()
    {
        if (!opened.IsAlive() || !opened.IsActiveInHierarchy) opened = null;
        else if (KeyStops.All().Find(stop => Pointers.IsAtOrAbove(opened, stop.Node)).Node is { } first)
        {
            opened = null;
            Mark(first);
        }
    }

    private static void ReturnToCovered()
    {
        if (!covered.IsAlive() || !covered.IsActiveInHierarchy) covered = null;
        else if (Focus == null && KeyStops.IsPressable(covered)) (Pointers.Selected, covered) = (covered, null);
    }

    private static void React(in KeyboardEvent e)
    {
        if (e.Text is { } text)
        {
            if (!e.IsComposition && !IsWriting) Search(text);
            return;
        }
        var held = e.Modifiers & ~KeyModifiers.Shift;
        if (held is KeyModifiers.Control or KeyModifiers.Command && e.Key is >= Key.A and <= Key.Z && !IsWriting) PressTool(e);
        if (held != 0) return;
        switch (e.Key)
        {
            case Key.Tab: Move(e.Modifiers == KeyModifiers.Shift ? -1 : 1); break;
            case Key.Escape when !e.IsRepeat && IsEscapeEarly: isEscapeDue = true; break;
            case Key.Escape when !e.IsRepeat && KeyStops.FindShortcut(Key.Escape) is { } wayOut: Press(wayOut, e.Key); break;
            // A field decides itself what comes of its text.
            case var _ when IsWriting: break;
            case Key.Enter when !e.IsRepeat:
                if (IsMarked && Focus is { } chosen && Pointers.FindHandler<IPointerClick>(chosen) == chosen) Press(chosen, e.Key);
                else PressMain();
                break;
            case Key.Space when !e.IsRepeat && IsMarked && !IsSearching && Focus is { } focus: Press(focus, e.Key); break;
            case Key.Left: Go(-Vector2.UnitX); break;
            case Key.Right: Go(Vector2.UnitX); break;
            case Key.Up: Go(Vector2.UnitY); break;
            case Key.Down: Go(-Vector2.UnitY); break;
            case Key.PageUp: Scroll(Vector2.UnitY * NotchesOfAPage); break;
            case Key.PageDown: Scroll(-Vector2.UnitY * NotchesOfAPage); break;
            case Key.Home: Scroll(Vector2.UnitY * NotchesToTheEnd); break;
            case Key.End: Scroll(-Vector2.UnitY * NotchesToTheEnd); break;
        }
    }

    // The key may have been let go long ago.
    private static void EscapeLate()
    {
        isEscapeDue = false;
        if (KeyStops.FindShortcut(Key.Escape) is not { } wayOut) return;
        Press(wayOut, Key.Escape);
        Release();
    }

    // Two ways to redo are common.
    private static void PressTool(in KeyboardEvent e)
    {
        if (KeyStops.FindShortcut(e is { Key: Key.Z, Modifiers: var held } && held.HasFlag(KeyModifiers.Shift) ? Key.Y : e.Key) is { } tool) Press(tool, e.Key);
    }

    private static void Move(int step)
    {
        var stops = KeyStops.All();
        if (stops.Count == 0) return;
        var at = stops.FindIndex(stop => stop.Node == Pointers.Selected);
        var list = at < 0 ? null : stops[at].List;
        var next = at < 0 ? step > 0 ? 0 : stops.Count - 1 : at;
        // A list is one stop, however long it is.
        if (at >= 0)
            do next = (next + step + stops.Count) % stops.Count;
            while (list != null && stops[next].List == list && next != at);
        if (stops[next].List is { } entered && entered != list)
            next = stops.FindIndex(stop => stop.List == entered && entered.IsEntrance(stop.Node)) is >= 0 and var entrance ? entrance
                : stops.FindIndex(stop => stop.List == entered && stop.IsInSight) is >= 0 and var seen ? seen : next;
        Mark(stops[next].Node);
    }

    private static void Mark(Node node)
    {
        (IsMarked, entered) = (true, null);
        if (Pointers.Selected is { IsActiveInHierarchy: true } before && !KeyStops.IsPressable(before)) covered = before;
        Pointers.Selected = node;
        for (var view = node.GetAbove<IReveals>(); view is Component component; view = component.Node.Parent?.GetAbove<IReveals>()) view.Reveal(node);
    }

    private static void Go(Vector2 way)
    {
        if (Focus is { } focus)
        {
            if (focus.Get<IArrowKeys>()?.OnArrow(way) == true) return;
            if (way.Y != 0 && focus.Get<IScroll>() != null)
            {
                Scroll(way);
                return;
            }
            // In a wheel they go on from its middle, whoever turned it there.
            if ((IsMarked || focus.GetAbove<IKeyList>()?.IsEntrance(focus) == true) && FindNext(focus, way) is { } next)
            {
                Mark(next);
                return;
            }
        }
        if (FindAround<IArrowKeys>(turned => turned.OnArrow(way))) return;
        Scroll(way);
    }

    // In a list, left and right go through all of it, and in a wheel up and down, too. Everywhere else it is the nearest
    // thing that lies in that direction.
    private static Node? FindNext(Node focus, Vector2 way)
    {
        var stops = KeyStops.All();
        var at = stops.FindIndex(stop => stop.Node == focus);
        if (at < 0) return null;
        var from = stops[at];
        if (from.List is { } list)
        {
            stops = stops.FindAll(stop => stop.List == list);
            if (way.X != 0 || list.PlaceOf(focus) != null) return stops.ElementAtOrDefault(stops.IndexOf(from) + (int)(way.X - way.Y)).Node;
        }
        return stops.Where(stop => Vector2.Dot(stop.Area.Center - from.Area.Center, way) > 1 && IsBeyond(stop.Area, from.Area, way))
            .OrderBy(stop => Distance(stop.Area.Center - from.Area.Center, way)).FirstOrDefault().Node;

        static bool IsBeyond(Rect area, Rect from, Vector2 way) => way.X != 0
            ? area.Min.Y < from.Max.Y && area.Max.Y > from.Min.Y
            : (area.Center.Y - from.Center.Y) * way.Y > Math.Min(area.Height, from.Height) / 2;

        // What lies beside the way is further than it looks.
        static float Distance(Vector2 between, Vector2 way) => MathF.Abs(Vector2.Dot(between, way)) + 2 * MathF.Abs(between.X * way.Y + between.Y * way.X);
    }

    // Around what has the focus, or else around what lies on top.
    private static bool FindAround<T>(Func<T, bool> isDone) where T : class
    {
        for (var node = Focus ?? KeyStops.All().LastOrDefault().Node; node != null; node = node.Parent)
            if (node.Get<T>() is { } found && isDone(found)) return true;
        return false;
    }

    private static Node? Middle => Pointers.HitTest(VirtualScreen.Size / 2)?.Node;

    private static void Scroll(Vector2 notches)
    {
        press.ScrollDelta = notches;
        Pointers.SendUp<IScroll>(FindScrolled(notches), press, static (handler, e) => handler.OnScroll(e));
    }

    // What was pressed may stand beside the list, as tabs do, or in a row that goes only sideways.
    private static Node? FindScrolled(Vector2 notches)
    {
        if (Pointers.FindHandler<IScroll>(Focus) is not { } around) return Middle;
        if (notches.Y == 0 || around.Get<ScrollView>() is not { IsVertical: false }) return around;
        return FindList(around) ?? FindList(Middle) ?? around;

        static Node? FindList(Node? from)
        {
            for (var node = from; node != null; node = node.Parent)
                if (node.Get<ScrollView>() is { IsVertical: true, IsActiveAndEnabled: true }) return node;
            return null;
        }
    }

    private static bool IsSearching => letters.Length > 0 && Clock.RealTime - lastLetter < SearchPause;

    private static void Search(string text)
    {
        if (!IsSearching) letters = "";
        if (letters.Length == 0 && string.IsNullOrWhiteSpace(text)) return;
        (letters, lastLetter) = (letters + text, Clock.RealTime);
        if (FindAround<ITypedSearch>(search => search.Find(letters))) return;
        var found = KeyStops.All().Find(stop => stop.List != null && stop.Node.GetAllBelow<Graphic>().Exists(
            graphic => graphic.ReadableText?.StartsWith(letters, StringComparison.CurrentCultureIgnoreCase) == true));
        if (found.Node != null) Mark(found.Node);
    }

    // Held and let go like under a finger, so that buttons answer, and those that want a long press get it.
    private static void Press(Node node, Key key)
    {
        if (pressed != null) Release();
        if (key == Key.Enter)
        {
            if (entered is var (first, time) && Clock.RealTime - time < Pointers.DoubleClick && Pointers.AreMeantAsOne(first, node)) return;
            entered = (node, Clock.RealTime);
        }
        pressed = (node, key);
        var middle = node.ToWorldPoint(node.Rect!.Rect.Center.WithZ());
        (press.Position, press.PressPosition, press.Hit, press.Pressed) = (middle.Xy(), middle.Xy(), node, node);
        Pointers.Send<IPointerEnter>(node, press, static (handler, e) => handler.OnPointerEnter(e));
        Pointers.Send<IPointerDown>(node, press, static (handler, e) => handler.OnPointerDown(e));
    }

    private static void Release()
    {
        var node = pressed!.Value.Node;
        pressed = null;
        Pointers.Send<IPointerUp>(node, press, static (handler, e) => handler.OnPointerUp(e));
        Pointers.Send<IPointerClick>(node, press, static (handler, e) => handler.OnPointerClick(e));
        Pointers.Send<IPointerExit>(node, press, static (handler, e) => handler.OnPointerExit(e));
    }
}
