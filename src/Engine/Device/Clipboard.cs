using static SDL.SDL3;

namespace Moxaris.Engine.Device;

/// <summary>The system's clipboard; without a window the process keeps one of its own.</summary>
public static class Clipboard
{
    private static string own = "";

    public static string Text
    {
        get => HasWindow ? SDL_GetClipboardText() ?? "" : own;
        set
        {
            own = value;
            if (HasWindow) SDL_SetClipboardText(value);
        }
    }

    private static bool HasWindow => SDL_WasInit(SDL.SDL_InitFlags.SDL_INIT_VIDEO) != 0;
}
