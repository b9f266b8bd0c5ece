/*
 * Pushes hand-made SDL events into SDL's queue and checks what the engine's input classes make of
 * them. Window.PumpEvents takes the queued events in, and the following Step starts the frame in
 * which Touches, Mouse, Keyboard or a Button's click shows them, so the tests keep the order push,
 * pump, step. The input classes are static, so a test reads them right after its own step.
 * Timestamps are nanoseconds, and some tests set them by hand because the outcome depends on the
 * time between two events.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Tests.Graphics;
using Moxaris.Engine.Ui;
using Moxaris.Engine.Windowing;
using SDL;

namespace Moxaris.Engine.Tests.Input;

public class WindowInputTests : PictureTest
{
    // All tests share the window, and each reader would report what happens once more.
    static WindowInputTests() => Window.ReadInput();

    [Fact]
    public unsafe void Events_of_the_window_arrive_in_pixels_of_the_phone()
    {
        // The window is square: the phone's picture stands in its middle, as high as the window.
        var side = Window.PixelSize.Width / Window.PixelDensity;
        Push(new() { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = side / 2, y = side / 4, timestamp = SDL3.SDL_GetTicksNS() } });
        Push(new()
        {
            button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, button = (byte)SDLButton.SDL_BUTTON_RIGHT, x = side / 2, y = side / 4 },
        });
        // SDL gives a finger's place as fractions of the window, counted from the top left. At
        // 0.75 of the way down, a quarter of the height is left below, and so the touch is
        // expected at VirtualScreen.Height / 4, counted from the bottom. The middle of the window
        // is also the middle of the picture, whatever the picture's width.
        Push(new() { tfinger = new() { type = SDL_EventType.SDL_EVENT_FINGER_DOWN, fingerID = (SDL_FingerID)3, x = 0.5f, y = 0.75f } });
        Push(new() { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = SDL_Keycode.SDLK_C, mod = SDL_Keymod.SDL_KMOD_LCTRL } });
        // Of this one the system tells no text, since no field takes any.
        Push(new() { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = SDL_Keycode.SDLK_B } });
        // The event carries only a pointer. It still holds when PumpEvents reads it after this
        // statement, because a u8 literal is constant data of the program and ends in a zero byte.
        fixed (byte* text = "é"u8) Push(new() { text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = text } });
        Window.PumpEvents();
        Step();
        Assert.Equal(new Touch(3, TouchPhase.Began, new(VirtualScreen.Width / 2, VirtualScreen.Height / 4), default), Touches.All[0]);
        Assert.True(Mouse.IsDown(MouseButton.Right));
        // Control+C gives a key without text. B gives its key and then a "b" made from the key
        // press, as no text event follows it. The "é" comes from a text event alone and has no
        // key.
        Assert.Equal([new(Key.C, KeyModifiers.Control), new(Key.B), new(Text: "b"), new(Text: "é")], Keyboard.Events);
    }

    [Theory]
    [InlineData(SDL_Scancode.SDL_SCANCODE_KP_4, SDL_Keymod.SDL_KMOD_NONE, Key.Left)]
    [InlineData(SDL_Scancode.SDL_SCANCODE_KP_4, SDL_Keymod.SDL_KMOD_NUM, Key.None)]
    // This one types a digit, too.
    [InlineData(SDL_Scancode.SDL_SCANCODE_KP_4, SDL_Keymod.SDL_KMOD_LSHIFT, Key.None)]
    [InlineData(SDL_Scancode.SDL_SCANCODE_KP_PERIOD, SDL_Keymod.SDL_KMOD_NONE, Key.Delete)]
    public void The_keypad_moves_where_it_types_nothing(SDL_Scancode place, SDL_Keymod held, Key key)
    {
        // The key code stays unset, so only the place of the key and the held modifiers can decide
        // the result.
        Push(new() { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = place, mod = held } });
        Window.PumpEvents();
        Step();
        // Assert.Single also fails if the key is reported once as a move and once more as typing.
        Assert.Equal(key, Assert.Single(Keyboard.Events).Key);
    }

    [Fact]
    public unsafe void What_a_field_took_from_an_input_method_is_not_typed_once_more()
    {
        // With an area set, a field is taking text, which is the state in which compositions are
        // shown.
        TextEntry.Area = new(Vector2.Zero, Vector2.One);
        fixed (byte* text = "𠮷ほ"u8)
        {
            Push(new() { edit = new() { type = SDL_EventType.SDL_EVENT_TEXT_EDITING, text = text, start = 0, length = 1 } });
            Window.PumpEvents();
            // The field closes between the two pumps, with the composition still open. Of the two
            // equal text events that follow, the first is the input method handing over what the
            // field already took, and only the second counts as typing.
            TextEntry.Area = null;
            for (var i = 0; i < 2; i++) Push(new() { text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = text } });
            Window.PumpEvents();
        }
        Step();
        // SDL counts the caret in characters, the engine in UTF-16 units: start 0 and length 1 lie
        // behind "𠮷", which is two units long, so the caret is expected at 2.
        Assert.Equal([new(Text: "𠮷ほ", IsComposition: true, Caret: "𠮷".Length), new(Text: "𠮷ほ")], Keyboard.Events);
    }

    [Theory]
    [InlineData(1, "한")]
    // Whoever deleted it and presses the key later doesn't want it back.
    [InlineData(300, null)]
    public unsafe void What_Control_ends_while_it_is_composed_is_typed(ulong milliseconds, string? typed)
    {
        TextEntry.Area = new(Vector2.Zero, Vector2.One);
        fixed (byte* text = "한"u8, nothing = ""u8)
        {
            Push(new() { edit = new() { type = SDL_EventType.SDL_EVENT_TEXT_EDITING, text = text, start = 0, length = 1, timestamp = 1 } });
            // The emptied composition looks the same whether the user deleted it or Control broke
            // it off. Only the time until the key tells them apart: 1 ms later the text is typed
            // after all, 300 ms later it stays gone.
            Push(new() { edit = new() { type = SDL_EventType.SDL_EVENT_TEXT_EDITING, text = nothing, timestamp = 2 } });
            Push(new()
            {
                key = new()
                {
                    type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = SDL_Keycode.SDLK_LCTRL, mod = SDL_Keymod.SDL_KMOD_LCTRL,
                    timestamp = milliseconds * 1_000_000,
                },
            });
            Window.PumpEvents();
        }
        Step();
        TextEntry.Area = null;
        // Without a match this is the default event, whose Text is null, as the 300 ms case
        // expects. A text that is typed twice makes SingleOrDefault throw.
        Assert.Equal(typed, Keyboard.Events.SingleOrDefault(e => e.Text != null && !e.IsComposition).Text);
        // The rescued text has to come before the key that ended it, so Control is last.
        Assert.Equal(Key.Control, Keyboard.Events[^1].Key);
    }

    [Fact]
    public void A_short_press_that_is_told_twice_counts_once()
    {
        var now = SDL3.SDL_GetTicksNS();
        // Both rounds carry the same two timestamps, 5 ms apart, and differ only in the click
        // count.
        for (byte clicks = 1; clicks <= 2; clicks++)
            foreach (var (type, passed) in (ReadOnlySpan<(SDL_EventType, ulong)>)
                [(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 0), (SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 5_000_000)])
                Push(new() { button = new() { type = type, button = (byte)SDLButton.SDL_BUTTON_LEFT, clicks = clicks, timestamp = now + passed } });
        Window.PumpEvents();
        var presses = 0;
        // Several frames are counted, so that a second press would also be noticed if it came out
        // later than the first.
        for (var i = 0; i < 5; i++)
        {
            Step();
            if (Mouse.IsDown()) presses++;
        }
        Assert.Equal(1, presses);
    }

    [Fact]
    public void A_button_is_let_go_when_the_keyboard_goes_to_another_window()
    {
        var (clicks, side) = (0, Window.PixelSize.Width / Window.PixelDensity);
        var button = new Node("button", Canvas.Make("app").Node).Add<Image>();
        button.Rect.Fill();
        button.Node.Add<Button>().Clicked.Add(() => clicks++);
        Step();
        Press();
        Assert.True(Mouse.IsDown());
        // Losing the focus releases the button without a click: IsUp is true although no button-up
        // event was pushed, and the counter stays at 0.
        Push(new() { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } });
        Window.PumpEvents();
        Step();
        Assert.True(Mouse.IsUp());
        Assert.Equal(0, clicks);

        // What was let go just before still counts.
        Press();
        Push(new() { button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, button = (byte)SDLButton.SDL_BUTTON_LEFT } });
        // Release and loss of focus arrive in the same pump. The release comes first and completes
        // the click, so the counter goes from 0 to 1.
        Push(new() { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } });
        Window.PumpEvents();
        Step();
        Assert.Equal(1, clicks);

        // Presses in the middle of the window, which the filled button covers, and runs a frame,
        // so that whatever is pushed next belongs to a later one.
        void Press()
        {
            Push(new()
            {
                button = new()
                {
                    type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, button = (byte)SDLButton.SDL_BUTTON_LEFT, clicks = 1, x = side / 2, y = side / 2,
                },
            });
            Window.PumpEvents();
            Step();
        }
    }

    /// <summary>
    /// SDL copies the event into its queue, so the address of the parameter is enough. A text that
    /// the event points to is not copied along.
    /// </summary>
    private static unsafe void Push(SDL_Event e) => SDL3.SDL_PushEvent(&e);
}
