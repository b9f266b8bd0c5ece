using static SDL.SDL3;

namespace Moxaris.Engine.Device;

/// <summary>The system's clipboard; without a window the process keeps one of its own.</summary>
public static class Clipboard
{
    private static string own = "", ownMarked = "";

    public static string Text
    {
        get => HasWindow ? SDL_GetClipboardText() ?? "" : own;
        set
        {
            own = value;
            if (HasWindow) SDL_SetClipboardText(value);
        }
    }

    /// <summary>What was marked last, here or in another program. The middle button pastes it.</summary>
    public static string Marked
    {
        get => HasWindow ? SDL_GetPrimarySelectionText() ?? "" : ownMarked;
        set
        {
            ownMarked = value;
            if (HasWindow) SDL_SetPrimarySelectionText(value);
        }
    }

    private static bool HasWindow => SDL_WasInit(SDL.SDL_InitFlags.SDL_INIT_VIDEO) != 0;
}
