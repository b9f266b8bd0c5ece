using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Windowing;

/// <summary>The program's window with its graphics context. It is seen once it is opened; a hidden one needs no display.</summary>
public sealed unsafe class Window : IDisposable
{
    // What the system draws around it, at most.
    private const int FrameHeight = 40;

    // As the Wayland desktop tells them, if there is one.
    private static List<Screen> waylandScreens = [];

    private const SDL_WindowFlags unseen = SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_OCCLUDED;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;
    private readonly X11Window server;
    private WaylandWindow? surface;

    // Sizes are given as for a display of 100 %, and X11 counts real pixels.
    private readonly float scale = 1;

    private SDL_Cursor* textCursor;

    // Never seen. Some systems give a context only to who has a window.
    private SDL_Window* helperWindow;
    private SDL_GLContextState* helperContext;

    /// <summary>On a display with less room it begins smaller, in the same shape.</summary>
    /// <exception cref="WindowException">There is no display, or its graphics are too old.</exception>
    public Window(string title, int width, int height, bool isHidden = false)
    {
        Text.FirstText.Prepare();
        if (!Prepare(isHidden))
            throw new WindowException($"There is no display to open a window on ({SDL_GetError()}). \"./run drive FILE\" works without one.");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        if (!isHidden) (scale, width, height) = FitDisplay(width, height);
        window = SDL_CreateWindow(title, width, height, flags);
        context = window == null ? null : SDL_GL_CreateContext(window);
        if (context == null)
        {
            var reason = SDL_GetError();
            SDL_Quit();
            throw new WindowException($"This machine's graphics can't do OpenGL 3.3, which the app needs ({reason}).");
        }
        server = new(window);
        Gpu.Start(name => SDL_GL_GetProcAddress(name), StartHelper);
        IsVsynced = true;
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        if (mode != null && mode->refresh_rate >= 1) Loop.Clock.RefreshRate = (int)MathF.Round(mode->refresh_rate);
    }

    /// <summary>Does what takes time before any window can be opened. One that can't be will say why.</summary>
    public static bool Prepare(bool isHidden = false)
    {
        if (!isHidden && SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) == 0) AskWayland();
        // Only X11 lets a window come forward by itself. Whoever sets the variable of that name decides instead.
        SDL_SetHint("SDL_VIDEO_DRIVER"u8, isHidden ? "offscreen"u8 : "x11,wayland"u8);
        SDL_SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH"u8, "1"u8);
        // What an input method composes stands in the field; what it offers for that, it shows itself.
        SDL_SetHint("SDL_IME_IMPLEMENTED_UI"u8, "composition"u8);
        // Fingers are read as such, and pens as a mouse alone.
        SDL_SetHint("SDL_TOUCH_MOUSE_EVENTS"u8, "0"u8);
        SDL_SetHint("SDL_PEN_TOUCH_EVENTS"u8, "0"u8);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) return false;
        if (!ListScreens().Exists(screen => waylandScreens.Exists(screen.IsBlurred))) return true;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_SetHint("SDL_VIDEO_DRIVER"u8, "wayland"u8);
        return SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>Receives every event of the window and its devices.</summary>
    public event Action<SDL_Event>? Event;

    /// <summary>The user asked to close the window.</summary>
    public event Action? Closing;

    /// <summary>In real pixels.</summary>
    public (int Width, int Height) PixelSize
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(window, &width, &height);
            return (width, height);
        }
    }

    /// <summary>Real pixels for each unit of mouse positions.</summary>
    public float PixelDensity => SDL_GetWindowPixelDensity(window);

    /// <summary>It can't be made smaller, unless it began so on a display with less room.</summary>
    public (int Width, int Height) SmallestSize
    {
        set
        {
            int width, height;
            SDL_GetWindowSize(window, &width, &height);
            SDL_SetWindowMinimumSize(window, Math.Min((int)(value.Width * scale), width), Math.Min((int)(value.Height * scale), height));
        }
    }

    /// <summary>What the system shows for the program.</summary>
    public Texture Icon
    {
        set
        {
            var pixels = (byte[])value.Pixels.Clone();
            ImageCodec.FlipRows(pixels, value.Width, value.Height);
            fixed (byte* start = pixels)
            {
                var surface = SDL_CreateSurfaceFrom(value.Width, value.Height, SDL_PIXELFORMAT_RGBA32, (nint)start, value.Width * 4);
                SDL_SetWindowIcon(window, surface);
                SDL_DestroySurface(surface);
            }
        }
    }

    /// <summary>Whether the calling thread draws. Only one can at a time; without one, frames run and nothing is drawn.</summary>
    public bool IsCurrent { set => Gpu.IsAvailable = SDL_GL_MakeCurrent(window, value ? context : null) && value; }

    /// <summary>The pointer is the one for text; else the usual one.</summary>
    public bool HasTextPointer
    {
        set
        {
            if (value && textCursor == null) textCursor = SDL_CreateSystemCursor(SDL_SystemCursor.SDL_SYSTEM_CURSOR_TEXT);
            SDL_SetCursor(value ? textCursor : SDL_GetDefaultCursor());
        }
    }

    /// <summary>Off while it is minimised or lies behind others.</summary>
    public bool IsSeen => (SDL_GetWindowFlags(window) & unseen) == 0 && !server.IsCovered && surface?.IsOverlooked != true;

    public bool IsVsynced { set => SDL_GL_SetSwapInterval(value ? 1 : 0); }

    /// <summary>Shows it in one colour, until something is drawn.</summary>
    public void Open(Color ground)
    {
        server.SetGround(ground);
        Fill();
        SDL_ShowWindow(window);
        surface = new(window);
        // What was drawn before may be lost.
        Fill();

        void Fill()
        {
            Display.Fill(ground);
            Swap();
        }
    }

    /// <summary>Brings it before all others, also when it is minimised.</summary>
    public void Raise()
    {
        if ((SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0) SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
        server.Raise();
    }

    /// <summary>No button is held any more, whatever the system last told.</summary>
    public void ReleaseButtons() => server.ReleaseButtons();

    public void PumpEvents()
    {
        SDL_Event e;
        var closes = false;
        while (SDL_PollEvent(&e))
        {
            closes |= e.Type is SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED;
            Event?.Invoke(e);
        }
        // One press tells of both.
        if (closes) Closing?.Invoke();
    }

    /// <summary>Returns when something happened to the window, somebody woke it, or the time is over.</summary>
    public static void WaitForEvent(TimeSpan atMost) => SDL_WaitEventTimeout(null, (int)atMost.TotalMilliseconds);

    /// <summary>More exact than a thread's sleep.</summary>
    public static void Sleep(TimeSpan time) => SDL_DelayNS((ulong)time.Ticks * TimeSpan.NanosecondsPerTick);

    /// <summary>Ends a wait for events. Any thread may call.</summary>
    public static void Wake()
    {
        var e = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_USER };
        SDL_PushEvent(&e);
    }

    public void Swap()
    {
        surface?.FollowPicture();
        SDL_GL_SwapWindow(window);
    }

    /// <summary>Begins or ends text input; beside the area the system shows what it offers.</summary>
    public void SetTextInput(bool isOn, Vector2 position = default, Vector2 size = default)
    {
        if (isOn)
        {
            var area = new SDL_Rect { x = (int)position.X, y = (int)position.Y, w = (int)size.X, h = (int)size.Y };
            SDL_SetTextInputArea(window, &area, 0);
            SDL_StartTextInput(window);
        }
        else
        {
            SDL_StopTextInput(window);
        }
    }

    /// <summary>Where X11 is part of a Wayland desktop, it may not know the scale.</summary>
    private static void AskWayland()
    {
        SDL_SetHint("SDL_VIDEO_DRIVER"u8, "wayland"u8);
        // Title bars take long to load, and no window is opened here.
        SDL_SetHint("SDL_VIDEO_WAYLAND_ALLOW_LIBDECOR"u8, "0"u8);
        var isThere = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_ResetHint("SDL_VIDEO_WAYLAND_ALLOW_LIBDECOR"u8);
        if (!isThere) return;
        if (SDL_GetCurrentVideoDriver() == "wayland") waylandScreens = ListScreens();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    private static List<Screen> ListScreens()
    {
        var screens = new List<Screen>();
        using var displays = SDL_GetDisplays();
        for (var i = 0; i < displays?.Count; i++)
        {
            SDL_Rect place;
            var mode = SDL_GetDesktopDisplayMode(displays[i]);
            if (mode != null && SDL_GetDisplayBounds(displays[i], &place)) screens.Add(new(place.x, place.y, place.w, mode->pixel_density));
        }
        return screens;
    }

    private static (float Scale, int Width, int Height) FitDisplay(int width, int height)
    {
        var display = SDL_GetPrimaryDisplay();
        var scale = SDL_GetDisplayContentScale(display);
        if (ListScreens() is [var first, ..] && waylandScreens.Find(first.IsSame) is { Width: > 0 } same) scale = first.Width / (float)same.Width;
        SDL_Rect room;
        if (scale == 0 || !SDL_GetDisplayUsableBounds(display, &room)) return (1, width, height);
        var fitting = Math.Min(scale, Math.Min(room.w / (float)width, (room.h - FrameHeight * scale) / height));
        return (scale, (int)(width * fitting), (int)(height * fitting));
    }

    private GpuHelper? StartHelper()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
        helperWindow = SDL_CreateWindow("", 1, 1, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        helperContext = helperWindow == null ? null : SDL_GL_CreateContext(helperWindow);
        SDL_GL_MakeCurrent(window, context);
        return helperContext == null ? null : new(() => SDL_GL_MakeCurrent(helperWindow, helperContext), () => SDL_GL_MakeCurrent(helperWindow, null));
    }

    public void Dispose()
    {
        Gpu.Stop();
        server.Dispose();
        surface?.Dispose();
        if (helperContext != null) SDL_GL_DestroyContext(helperContext);
        if (helperWindow != null) SDL_DestroyWindow(helperWindow);
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    /// <summary>Where it begins and how wide it is, in units of the desktop, and how many real pixels make one.</summary>
    private readonly record struct Screen(int X, int Y, int Width, float Density)
    {
        public bool IsSame(Screen other) => (X, Y) == (other.X, other.Y);

        /// <summary>Where Wayland has more pixels for the same units, the desktop stretches what comes through X11.</summary>
        public bool IsBlurred(Screen wayland) => IsSame(wayland) && Width == wayland.Width && Density < wayland.Density;
    }
}

/// <summary>Says in plain words why no window could be opened.</summary>
public sealed class WindowException(string message) : Exception(message);
