using System.Net.Sockets;
using static SDL.SDL3;

namespace Moxaris.Engine.Windowing;

/// <summary>
/// The desktop of a program whose window came through Wayland. Once it is gone, the window's thread may wait for it for ever. Where
/// windows come through X11, the system ends the program.
/// </summary>
public static class WaylandDesktop
{
    /// <summary>Ends with that desktop, and never without one.</summary>
    public static async Task Ended()
    {
        if (SDL_GetCurrentVideoDriver() != "wayland") await Task.Delay(Timeout.Infinite).ConfigureAwait(false);
        var (folder, name) = (Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR"), Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));
        using var connection = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        await connection.ConnectAsync(new UnixDomainSocketEndPoint(Path.Combine(folder ?? "", name ?? "wayland-0"))).ConfigureAwait(false);
        // Nobody says anything here.
        await connection.ReceiveAsync(new byte[1]).ConfigureAwait(false);
    }
}
