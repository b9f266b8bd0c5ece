using System.Runtime.InteropServices;
using Moxaris.Engine.Loop;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Windowing;

/// <summary>
/// Wayland doesn't say whether a window is seen. But it says when it has shown a picture, and shows none of a window that is minimised
/// or covered. On other systems this does nothing.
/// </summary>
internal sealed unsafe partial class WaylandWindow : IDisposable
{
    private const string Library = "libwayland-client.so.0";

    // The request of a surface for a message once its next picture was shown.
    private const uint TellWhenShown = 3;

    // A busy desktop takes its time.
    private static readonly TimeSpan longestWay = TimeSpan.FromSeconds(0.5);

    private readonly nint surface, kindOfMessage;

    // The system's library holds both without the runtime knowing.
    private readonly Listener arrive;
    private readonly nint[] listeners = GC.AllocateArray<nint>(1, pinned: true);

    // The one that is awaited.
    private nint message;
    private TimeSpan sent;

    public WaylandWindow(SDL_Window* window)
    {
        arrive = (_, _, _) => Dispose();
        surface = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WAYLAND_SURFACE_POINTER, 0);
        if (surface == 0) return;
        kindOfMessage = NativeLibrary.GetExport(NativeLibrary.Load(Library), "wl_callback_interface");
        listeners[0] = Marshal.GetFunctionPointerForDelegate(arrive);
    }

    private delegate void Listener(nint data, nint message, uint time);

    /// <summary>A picture has been waiting to be shown for longer than that takes.</summary>
    public bool IsOverlooked => message != 0 && Clock.Elapsed - sent > longestWay;

    /// <summary>Before the window gets a picture.</summary>
    public void FollowPicture()
    {
        if (surface == 0 || message != 0) return;
        nint newOne = 0;
        (message, sent) = (wl_proxy_marshal_array_constructor(surface, TellWhenShown, &newOne, kindOfMessage), Clock.Elapsed);
        fixed (nint* first = listeners) _ = wl_proxy_add_listener(message, first, 0);
    }

    /// <summary>Awaits no message any more.</summary>
    public void Dispose()
    {
        if (message != 0) wl_proxy_destroy(message);
        message = 0;
    }

    [LibraryImport(Library)] private static partial nint wl_proxy_marshal_array_constructor(nint proxy, uint request, nint* arguments, nint kind);

    [LibraryImport(Library)] private static partial int wl_proxy_add_listener(nint proxy, nint* listeners, nint data);

    [LibraryImport(Library)] private static partial void wl_proxy_destroy(nint proxy);
}
