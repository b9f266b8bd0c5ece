using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Windowing;

/// <summary>
/// Tells whether others cover a window wholly, where the X server says so. It listens on a connection of its own, as the
/// window's reports only what the window asked for. Elsewhere the window's own flags say it.
/// </summary>
internal sealed unsafe partial class CoveredWindow : IDisposable
{
    private const string Library = "libX11.so.6";
    private const nint VisibilityChanges = 1 << 16;
    private const int VisibilityChanged = 15, FullyCovered = 2;

    // Where an event has its kind, and a change of visibility its new state, counted in numbers of 32 bits.
    private const int Kind = 0, State = 10, LongestEvent = 48;

    private readonly nint connection;
    private bool isCovered;

    public CoveredWindow(SDL_Window* window)
    {
        var id = SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        if (id == 0 || !NativeLibrary.TryLoad(Library, out _)) return;
        connection = XOpenDisplay(0);
        if (connection == 0) return;
        _ = XSelectInput(connection, (nint)id, VisibilityChanges);
        _ = XFlush(connection);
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

    public void Dispose()
    {
        if (connection != 0) _ = XCloseDisplay(connection);
    }

    [LibraryImport(Library)] private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library)] private static partial int XCloseDisplay(nint connection);

    [LibraryImport(Library)] private static partial int XSelectInput(nint connection, nint window, nint mask);

    [LibraryImport(Library)] private static partial int XFlush(nint connection);

    [LibraryImport(Library)] private static partial int XPending(nint connection);

    [LibraryImport(Library)] private static partial int XNextEvent(nint connection, int* change);
}
