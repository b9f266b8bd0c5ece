using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Windowing;

/// <summary>
/// Gives what hands do the time at which it happened, as X11 tells it. The window library takes the time at which it reads of it, which is
/// up to a frame later.
/// </summary>
internal static unsafe class X11Times
{
    // An event of hands has its kind, and where the rest of it is; that has the time, in milliseconds. Counted in bytes.
    private const int OfHands = 35, Rest = 48, Time = 40;

    private static ulong time;

    public static void Use()
    {
        SDL_SetX11EventHook(&Read, 0);
        SDL_SetEventFilter(&Stamp, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Read(nint _, nint x11Event)
    {
        if (*(int*)x11Event == OfHands && *(nint*)(x11Event + Rest) is not 0 and var rest) time = *(ulong*)(rest + Time) * 1_000_000;
        return true;
    }

    // The library makes its own event of it right after that.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Stamp(nint _, SDL_Event* e)
    {
        if (e->Type is >= SDL_EventType.SDL_EVENT_MOUSE_MOTION and <= SDL_EventType.SDL_EVENT_FINGER_CANCELED && time != 0) e->common.timestamp = time;
        return true;
    }
}
