using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Moxaris.Engine.Loop;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Device;

/// <summary>The system's dialogs in which the user chooses a file or a folder. One is open at a time.</summary>
public static class FileDialogs
{
    private static readonly unsafe SDL_DialogFileFilter* kinds = Kinds(("Pictures", "png;jpg;jpeg;webp;gif;bmp"), ("All files", "*"));
    private static Completion<string?>? picking;

    // A hidden window has nobody who could choose.
    private static bool HasUser => SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) != 0 && SDL_GetCurrentVideoDriver() != "offscreen";

    /// <summary>Hears that somebody wants to choose a picture where the system has no dialog for it.</summary>
    public static Action? Missing { get; set; }

    /// <summary>Null when the user chooses none.</summary>
    public static async Task<string?> PickImage()
    {
        try
        {
            return await Pick(ShowImages);
        }
        catch (NotSupportedException)
        {
            Missing?.Invoke();
            return null;
        }
    }

    /// <summary>Null when the user chooses none.</summary>
    /// <exception cref="NotSupportedException">The system has no such dialog.</exception>
    public static Task<string?> PickFolder() => Pick(ShowFolders);

    private static async Task<string?> Pick(Action show)
    {
        if (!HasUser) return null;
        picking?.TrySetResult(null);
        var picked = picking = new();
        show();
        return await picked;
    }

    private static unsafe void ShowImages() => SDL_ShowOpenFileDialog(&Picked, 0, null, kinds, 2, (byte*)null, false);

    private static unsafe void ShowFolders() => SDL_ShowOpenFolderDialog(&Picked, 0, null, (byte*)null, false);

    // The system may call from any thread; the completion comes back to the main one.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void Picked(nint data, byte** files, int chosenFilter)
    {
        // Some dialogs answer with an empty name when the user chooses none.
        if (files != null) picking?.TrySetResult(Marshal.PtrToStringUTF8((nint)files[0]) is { Length: > 0 } chosen ? chosen : null);
        else picking?.TrySetException(new NotSupportedException($"The file dialog failed: {SDL_GetError()}"));
    }

    // The system reads them while the dialog is open, so they are never freed.
    private static unsafe SDL_DialogFileFilter* Kinds(params (string Name, string Endings)[] kinds)
    {
        var filters = (SDL_DialogFileFilter*)NativeMemory.Alloc((nuint)(kinds.Length * sizeof(SDL_DialogFileFilter)));
        for (var i = 0; i < kinds.Length; i++)
        {
            filters[i].name = (byte*)Marshal.StringToCoTaskMemUTF8(kinds[i].Name);
            filters[i].pattern = (byte*)Marshal.StringToCoTaskMemUTF8(kinds[i].Endings);
        }
        return filters;
    }
}
