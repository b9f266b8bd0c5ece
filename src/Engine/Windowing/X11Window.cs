using System.Runtime.InteropServices;
using Moxaris.Engine.Maths;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Windowing;

/// <summary>
/// What X11 does for a window beyond what is reported of it: it paints it before the program can, says when others cover it, and
/// passes messages on. This has a connection of its own. On other systems it does nothing.
/// </summary>
internal sealed unsafe partial class X11Window : IDisposable
{
    private const string Library = "libX11.so.6";
    private const nint VisibilityChanges = 1 << 16;
    private const int VisibilityChanged = 15, FullyCovered = 2;

    // A message to the window manager, from somebody who acts for the user.
    private const nint ToManager = 1 << 19 | 1 << 20;
    private const int Message = 33, OfNumbers = 32, ForTheUser = 2;

    private const int ButtonReleased = 5, Buttons = 3;

    // Where an event has its kind, and a change of visibility its new state, counted in numbers of 32 bits.
    private const int Kind = 0, State = 10, LongestEvent = 48;

    private readonly nint connection, window;
    private bool isCovered;

    public X11Window(SDL_Window* window)
    {
        this.window = (nint)SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        if (this.window == 0 || !NativeLibrary.TryLoad(Library, out _)) return;
        connection = XOpenDisplay(0);
        if (connection == 0) return;
        _ = XSelectInput(connection, this.window, VisibilityChanges);
        X11Times.Use();
    }

    public bool IsCovered
    {
        get
        {
            var change = stackalloc int[LongestEvent];
            while (connection != 0 && XPending(connection) > 0)
            {
                _ = XNextEvent(connection, change);
                if (change[Kind] == VisibilityChanged) isCovered = change[State] == FullyCovered;
            }
            return isCovered;
        }
    }

    /// <summary>What the window shows wherever the program has not drawn yet.</summary>
    public void SetGround(Color color)
    {
        if (connection == 0) return;
        var (red, green, blue) = ((nint)MathF.Round(color.R * 255), (nint)MathF.Round(color.G * 255), (nint)MathF.Round(color.B * 255));
        _ = XSetWindowBackground(connection, window, red << 16 | green << 8 | blue);
        _ = XSync(connection, 0);
    }

    /// <summary>Many a window manager lets programs come forward by themselves only while people use them.</summary>
    public void Raise()
    {
        if (connection == 0) return;
        var activate = XInternAtom(connection, "_NET_ACTIVE_WINDOW", 0);
        Send(XDefaultRootWindow(connection), ToManager, [Message, 0, 0, 0, window, activate, OfNumbers, ForTheUser]);
    }

    /// <summary>
    /// Tells the program that no button is held. It never hears of one that is let go over another window, and would take the next press
    /// for none.
    /// </summary>
    public void ReleaseButtons()
    {
        if (connection == 0) return;
        for (nint button = 1; button <= Buttons; button++) Send(window, 0, [ButtonReleased, 0, 0, 0, window, 0, 0, 0, 0, 0, button << 32]);
    }

    public void Dispose()
    {
        if (connection != 0) _ = XCloseDisplay(connection);
    }

    private void Send(nint to, nint listeners, ReadOnlySpan<nint> start)
    {
        var message = new nint[LongestEvent / 2];
        start.CopyTo(message);
        fixed (nint* first = message) _ = XSendEvent(connection, to, 0, listeners, first);
        _ = XSync(connection, 0);
    }

    [LibraryImport(Library)] private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library)] private static partial int XCloseDisplay(nint connection);

    [LibraryImport(Library)] private static partial int XSelectInput(nint connection, nint window, nint mask);

    [LibraryImport(Library)] private static partial int XSetWindowBackground(nint connection, nint window, nint pixel);

    [LibraryImport(Library)] private static partial int XSync(nint connection, int discards);

    [LibraryImport(Library)] private static partial nint XDefaultRootWindow(nint connection);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)] private static partial nint XInternAtom(nint connection, string name, int exists);

    [LibraryImport(Library)] private static partial int XSendEvent(nint connection, nint to, int goesUp, nint mask, nint* message);

    [LibraryImport(Library)] private static partial int XPending(nint connection);

    [LibraryImport(Library)] private static partial int XNextEvent(nint connection, int* change);
}
