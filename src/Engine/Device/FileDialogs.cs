using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Moxaris.Engine.Files;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Device;

/// <summary>The system's dialogs in which the user chooses a file or a folder. They begin in the user's pictures.</summary>
public static class FileDialogs
{
    private static readonly unsafe SDL_DialogFileFilter* kinds =
        Kinds(("Pictures", "png;jpg;jpeg;heic;heif;avif;webp;gif;bmp"), ("All files", "*"));

    // A hidden window has nobody who could choose.
    private static bool HasUser => SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) != 0 && SDL_GetCurrentVideoDriver() != "offscreen";

    /// <summary>Hears that somebody wants to choose a picture where the system has no dialog for it.</summary>
    public static Action? Missing { get; set; }

    /// <summary>Null when the user chooses none.</summary>
    /// <param name="title">Says what it is for.</param>
    public static async Task<string?> PickImage(string title)
    {
        try
        {
            return await Pick(SDL_FileDialogType.SDL_FILEDIALOG_OPENFILE, title);
        }
        catch (NotSupportedException)
        {
            Missing?.Invoke();
            return null;
        }
    }

    /// <inheritdoc cref="PickImage"/>
    /// <exception cref="NotSupportedException">The system has no such dialog.</exception>
    public static Task<string?> PickFolder(string title) => Pick(SDL_FileDialogType.SDL_FILEDIALOG_OPENFOLDER, title);

    private static async Task<string?> Pick(SDL_FileDialogType type, string title) =>
        HasUser ? await DialogAnswers.Await(call => Show(type, title, call)) : null;

    private static unsafe void Show(SDL_FileDialogType type, string title, nint call)
    {
        var settings = SDL_CreateProperties();
        SDL_SetStringProperty(settings, SDL_PROP_FILE_DIALOG_TITLE_STRING, title);
        // Without the last character, some dialogs begin beside the folder, with its name chosen.
        if (Directory.Exists(Folders.Pictures))
            SDL_SetStringProperty(settings, SDL_PROP_FILE_DIALOG_LOCATION_STRING, Folders.Pictures + Path.DirectorySeparatorChar);
        // The window that is drawn to keeps the dialog above it.
        SDL_SetPointerProperty(settings, SDL_PROP_FILE_DIALOG_WINDOW_POINTER, (nint)SDL_GL_GetCurrentWindow());
        if (type == SDL_FileDialogType.SDL_FILEDIALOG_OPENFILE)
        {
            SDL_SetPointerProperty(settings, SDL_PROP_FILE_DIALOG_FILTERS_POINTER, (nint)kinds);
            SDL_SetNumberProperty(settings, SDL_PROP_FILE_DIALOG_NFILTERS_NUMBER, 2);
        }
        SDL_ShowFileDialogWithProperties(type, &Picked, call, settings);
        SDL_DestroyProperties(settings);
    }

    // The system may call from any thread.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void Picked(nint call, byte** files, int chosenFilter)
    {
        if (files != null) DialogAnswers.Take(call, Marshal.PtrToStringUTF8((nint)files[0]));
        else DialogAnswers.Fail(call, SDL_GetError() ?? "");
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
