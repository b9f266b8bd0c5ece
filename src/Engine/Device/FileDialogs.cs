using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Moxaris.Engine.Loop;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Device;

/// <summary>The system's dialogs in which the user chooses a file or a folder. One is open at a time.</summary>
public static class FileDialogs
{
    private static readonly unsafe SDL_DialogFileFilter* images = ImageFilter();
    private static Completion<string?>? picking;

    // A hidden window has nobody who could choose.
    private static bool HasUser => SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) != 0 && SDL_GetCurrentVideoDriver() != "offscreen";

    /// <summary>Null when the user chooses none.</summary>
    public static Task<string?> PickImage() => Pick(ShowImages);

    /// <inheritdoc cref="PickImage"/>
    public static Task<string?> PickFolder() => Pick(ShowFolders);

    private static async Task<string?> Pick(Action show)
    {
        if (!HasUser) return null;
        picking?.TrySetResult(null);
        var picked = picking = new();
        show();
        return await picked;
    }

    private static unsafe void ShowImages() => SDL_ShowOpenFileDialog(&Picked, 0, null, images, 1, (byte*)null, false);

    private static unsafe void ShowFolders() => SDL_ShowOpenFolderDialog(&Picked, 0, null, (byte*)null, false);

    // The system may call from any thread; the completion comes back to the main one.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void Picked(nint data, byte** files, int chosenFilter)
    {
        if (files == null) Log.Error($"The file dialog failed: {SDL_GetError()}");
        picking?.TrySetResult(files == null ? null : Marshal.PtrToStringUTF8((nint)files[0]));
    }

    // The system reads it while the dialog is open, so it is never freed.
    private static unsafe SDL_DialogFileFilter* ImageFilter()
    {
        var filter = (SDL_DialogFileFilter*)NativeMemory.Alloc((nuint)sizeof(SDL_DialogFileFilter));
        filter->name = (byte*)Marshal.StringToCoTaskMemUTF8("Images");
        filter->pattern = (byte*)Marshal.StringToCoTaskMemUTF8("png;jpg;jpeg");
        return filter;
    }
}
