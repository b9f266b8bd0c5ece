namespace Moxaris.Engine.Input;

public enum Key
{
    None, Backspace, Delete, Insert, Enter, Escape, Tab, Space, Left, Right, Up, Down, Home, End, PageUp, PageDown, Shift, Control, Alt,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
}

[Flags]
public enum KeyModifiers
{
    None = 0, Shift = 1, Control = 2, Alt = 4, Command = 8,
}

/// <summary>One thing that happened on the keyboard: a key went down, or text came in.</summary>
/// <param name="Caret">Where the caret stands in composed text.</param>
public readonly record struct KeyboardEvent(
    Key Key = Key.None, KeyModifiers Modifiers = 0, bool IsRepeat = false, string? Text = null, bool IsComposition = false, int Caret = 0);

/// <summary>The keys as this frame sees them.</summary>
public static class Keyboard
{
    private static readonly HashSet<Key> held = [], switched = [];
    private static readonly List<KeyboardEvent> events = [];

    /// <summary>What happened in this frame, in order, for fields that edit text.</summary>
    public static IReadOnlyList<KeyboardEvent> Events => events;

    public static bool IsHeld(Key key) => held.Contains(key);

    /// <summary>Pressed in this frame.</summary>
    public static bool IsDown(Key key) => switched.Contains(key) && held.Contains(key);

    /// <summary>Released in this frame.</summary>
    public static bool IsUp(Key key) => switched.Contains(key) && !held.Contains(key);

    internal static void BeginFrame()
    {
        switched.Clear();
        events.Clear();
    }

    /// <summary>Tab leads from one field to the next: what was typed before and after it belongs to different frames.</summary>
    internal static bool MovedFocus => events.Count > 0 && events[^1].Key == Key.Tab;

    internal static bool TryPress(Key key, KeyModifiers modifiers, bool isRepeat)
    {
        if (MovedFocus || key == Key.Tab && events.Count > 0) return false;
        if (!held.Contains(key))
        {
            if (switched.Contains(key)) return false;
            held.Add(key);
            switched.Add(key);
        }
        events.Add(new(key, modifiers, isRepeat));
        return true;
    }

    internal static bool TryRelease(Key key)
    {
        if (!held.Contains(key)) return true;
        if (!switched.Add(key)) return false;
        held.Remove(key);
        return true;
    }

    internal static void Add(KeyboardEvent e) => events.Add(e);

    internal static void Reset()
    {
        held.Clear();
        BeginFrame();
    }
}
