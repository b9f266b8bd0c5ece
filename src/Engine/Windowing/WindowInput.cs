using System.Numerics;
using System.Text;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Windowing;

/// <summary>Reports what happens in a window to the input of the frame, in pixels of the phone that it shows.</summary>
public static class WindowInput
{
    private static readonly Vector2 nowhere = new(-1000);

    // X11 tells of a short press twice when the window manager looks at it first. Nobody presses again so soon.
    private const long Echo = 30_000_000;

    private static ulong released;

    // A field that is left takes what was being composed there. Some input methods send that themselves as well, a moment later.
    private static string composed = "", taken = "";

    // A key with Control or Alt ends what is being composed. Through X11 its text doesn't come then: all that is told is that nothing is composed any
    // more, and at once the key.
    private const ulong AtOnce = 50_000_000;

    private static string ended = "";
    private static ulong endedAt;

    private static readonly Dictionary<SDL_Keycode, Key> keys = new()
    {
        [SDL_Keycode.SDLK_BACKSPACE] = Key.Backspace, [SDL_Keycode.SDLK_DELETE] = Key.Delete, [SDL_Keycode.SDLK_INSERT] = Key.Insert,
        [SDL_Keycode.SDLK_RETURN] = Key.Enter, [SDL_Keycode.SDLK_KP_ENTER] = Key.Enter,
        [SDL_Keycode.SDLK_ESCAPE] = Key.Escape, [SDL_Keycode.SDLK_TAB] = Key.Tab, [SDL_Keycode.SDLK_SPACE] = Key.Space,
        [SDL_Keycode.SDLK_LEFT] = Key.Left, [SDL_Keycode.SDLK_RIGHT] = Key.Right,
        [SDL_Keycode.SDLK_UP] = Key.Up, [SDL_Keycode.SDLK_DOWN] = Key.Down,
        [SDL_Keycode.SDLK_HOME] = Key.Home, [SDL_Keycode.SDLK_END] = Key.End,
        [SDL_Keycode.SDLK_PAGEUP] = Key.PageUp, [SDL_Keycode.SDLK_PAGEDOWN] = Key.PageDown,
        [SDL_Keycode.SDLK_LSHIFT] = Key.Shift, [SDL_Keycode.SDLK_RSHIFT] = Key.Shift,
        [SDL_Keycode.SDLK_LCTRL] = Key.Control, [SDL_Keycode.SDLK_RCTRL] = Key.Control,
        [SDL_Keycode.SDLK_LALT] = Key.Alt, [SDL_Keycode.SDLK_RALT] = Key.Alt,
    };

    /// <summary>What the keypad does where it types no digits.</summary>
    private static readonly Dictionary<SDL_Scancode, Key> keypad = new()
    {
        [SDL_Scancode.SDL_SCANCODE_KP_7] = Key.Home, [SDL_Scancode.SDL_SCANCODE_KP_8] = Key.Up, [SDL_Scancode.SDL_SCANCODE_KP_9] = Key.PageUp,
        [SDL_Scancode.SDL_SCANCODE_KP_4] = Key.Left, [SDL_Scancode.SDL_SCANCODE_KP_6] = Key.Right,
        [SDL_Scancode.SDL_SCANCODE_KP_1] = Key.End, [SDL_Scancode.SDL_SCANCODE_KP_2] = Key.Down, [SDL_Scancode.SDL_SCANCODE_KP_3] = Key.PageDown,
        [SDL_Scancode.SDL_SCANCODE_KP_0] = Key.Insert, [SDL_Scancode.SDL_SCANCODE_KP_PERIOD] = Key.Delete,
    };

    /// <summary>From now on the events of this window are the user's input.</summary>
    public static void ReadInput(this Window window)
    {
        window.Event += e => Report(window, e);
        TextEntry.HasScreenKeyboard = SDL_HasScreenKeyboardSupport();
        TextEntry.Changed += area => ShowTextArea(window, area);
        FrameLoop.Add(FrameStep.Input, () => window.HasTextPointer = Pointers.FieldBelow != null, int.MaxValue);
    }

    private static void ShowTextArea(Window window, Rect? area)
    {
        if (area is not { } place)
        {
            window.SetTextInput(false);
            if (composed.Length > 0) (taken, composed) = (composed, "");
            return;
        }
        var windowSize = new Vector2(window.PixelSize.Width, window.PixelSize.Height) / window.PixelDensity;
        var picture = VirtualScreen.Fit(windowSize);
        var scale = picture.Width / VirtualScreen.Width;
        var corner = picture.Min + place.Min * scale;
        window.SetTextInput(true, new(corner.X, windowSize.Y - corner.Y - place.Height * scale), place.Size * scale);
    }

    private static void Report(Window window, SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                InputQueue.Move(ToPhone(window, e.motion.x, e.motion.y), Seconds(e.motion.timestamp));
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                InputQueue.Move(nowhere);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.clicks > 1 && (long)(e.button.timestamp - released) < Echo:
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when ToButton(e.button.Button) is { } button:
                InputQueue.Move(ToPhone(window, e.button.x, e.button.y), Seconds(e.button.timestamp));
                InputQueue.Press(button, Seconds(e.button.timestamp));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when ToButton(e.button.Button) is { } button:
                InputQueue.Release(button, Seconds(e.button.timestamp));
                released = e.button.timestamp;
                break;
            // Whoever lets go in another window is not heard here.
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                window.ReleaseButtons();
                InputQueue.GiveUp();
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                Touch(TouchPhase.Began);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                Touch(TouchPhase.Moved);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                Touch(TouchPhase.Ended);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                Touch(TouchPhase.Cancelled);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // A finger may have been elsewhere since it moved.
                InputQueue.Move(ToPhone(window, e.wheel.mouse_x, e.wheel.mouse_y));
                InputQueue.Scroll(new(e.wheel.x, e.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                taken = "";
                if (ended.Length > 0 && (ToModifiers(e.key.mod) & (KeyModifiers.Control | KeyModifiers.Alt)) != 0 && e.key.timestamp < endedAt + AtOnce)
                    InputQueue.Type(taken = ended);
                ended = "";
                InputQueue.KeyDown(ToKey(e.key), ToModifiers(e.key.mod), e.key.repeat);
                // The system makes texts of keys only for fields. Elsewhere letters search.
                if (TextEntry.Area == null && ToLetter(e.key) is { } letter) InputQueue.Type(letter);
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                InputQueue.KeyUp(ToKey(e.key));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT when e.text.GetText() is { Length: > 0 } text:
                if (text != taken) InputQueue.Type(text);
                taken = ended = "";
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                if (composed.Length > 0) (ended, endedAt) = (composed, e.edit.timestamp);
                composed = e.edit.GetText() ?? "";
                if (composed.Length > 0) taken = ended = "";
                InputQueue.Compose(composed, CaretIn(composed, e.edit.start, e.edit.length));
                break;
        }

        // Its place is a share of the window.
        void Touch(TouchPhase phase)
        {
            var size = new Vector2(window.PixelSize.Width, window.PixelSize.Height) / window.PixelDensity;
            InputQueue.Touch((int)e.tfinger.fingerID, phase, ToPhone(window, e.tfinger.x * size.X, e.tfinger.y * size.Y), Seconds(e.tfinger.timestamp));
        }
    }

    /// <summary>Behind the part that is being chosen, which is counted in whole characters; at the end where none is told.</summary>
    private static int CaretIn(string text, int start, int length) =>
        start < 0 ? text.Length : text.EnumerateRunes().Take(start + Math.Max(length, 0)).Sum(character => character.Utf16SequenceLength);

    private static double Seconds(ulong timestamp) => timestamp / 1e9;

    private static Vector2 ToPhone(Window window, float x, float y) =>
        VirtualScreen.FromWindow(new(x, y), new Vector2(window.PixelSize.Width, window.PixelSize.Height) / window.PixelDensity);

    private static MouseButton? ToButton(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => MouseButton.Left,
        SDLButton.SDL_BUTTON_RIGHT => MouseButton.Right,
        SDLButton.SDL_BUTTON_MIDDLE => MouseButton.Middle,
        _ => null,
    };

    private static Key ToKey(SDL_KeyboardEvent e)
    {
        if (keys.TryGetValue(e.key, out var key)) return key;
        // Shift does there what Num Lock does, or undoes it.
        var typesDigits = e.mod.HasFlag(SDL_Keymod.SDL_KMOD_NUM) != ToModifiers(e.mod).HasFlag(KeyModifiers.Shift);
        if (keypad.TryGetValue(e.scancode, out key)) return typesDigits ? Key.None : key;
        if (e.key is >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z) return Key.A + (int)(e.key - SDL_Keycode.SDLK_A);
        if (e.key is >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12) return Key.F1 + (int)(e.key - SDL_Keycode.SDLK_F1);
        // The row of digits gives other characters in some countries.
        if (e.scancode is >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_9) return Key.Digit1 + (e.scancode - SDL_Scancode.SDL_SCANCODE_1);
        return e.scancode == SDL_Scancode.SDL_SCANCODE_0 ? Key.Digit0 : Key.None;
    }

    // Keys that stand for a character have its number.
    private static string? ToLetter(SDL_KeyboardEvent e) =>
        (ToModifiers(e.mod) & ~KeyModifiers.Shift) == 0 && Rune.TryCreate((uint)e.key, out var letter) && !Rune.IsControl(letter) ? letter.ToString() : null;

    private static KeyModifiers ToModifiers(SDL_Keymod mod) =>
        (mod.HasFlag(SDL_Keymod.SDL_KMOD_LSHIFT) || mod.HasFlag(SDL_Keymod.SDL_KMOD_RSHIFT) ? KeyModifiers.Shift : 0)
        | (mod.HasFlag(SDL_Keymod.SDL_KMOD_LCTRL) || mod.HasFlag(SDL_Keymod.SDL_KMOD_RCTRL) ? KeyModifiers.Control : 0)
        | (mod.HasFlag(SDL_Keymod.SDL_KMOD_LALT) || mod.HasFlag(SDL_Keymod.SDL_KMOD_RALT) ? KeyModifiers.Alt : 0)
        | (mod.HasFlag(SDL_Keymod.SDL_KMOD_LGUI) || mod.HasFlag(SDL_Keymod.SDL_KMOD_RGUI) ? KeyModifiers.Command : 0);
}
