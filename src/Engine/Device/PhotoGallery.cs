using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Moxaris.Engine.Files;
using Moxaris.Engine.Loop;
using SDL;
using static SDL.SDL3;

namespace Moxaris.Engine.Device;

public enum GalleryPermission { Denied, Granted, ShouldAsk }

/// <summary>The user's own pictures and videos.</summary>
public interface IPhotoGallery
{
    GalleryPermission Permission { get; }

    GalleryPermission RequestPermission();

    /// <summary>Opens the page on which the user grants permissions, if the system has one.</summary>
    void OpenSettings();

    /// <summary>Puts a file into the album and gives its path there; never over another one. Null when it failed.</summary>
    Task<string?> Save(string album, string fileName, Func<Stream, Task> write);

    /// <summary>Lets the user choose an image. Null when they don't.</summary>
    Task<string?> PickImage(string title);
}

/// <summary>The gallery of a computer: an album is a folder among the pictures, and choosing opens a file dialog.</summary>
public sealed class PhotoGallery : IPhotoGallery
{
    private static readonly unsafe SDL_DialogFileFilter* filter = Filter();
    private static Completion<string?>? picking;

    public static IPhotoGallery Current { get; set; } = new PhotoGallery();

    public GalleryPermission Permission => GalleryPermission.Granted;

    public GalleryPermission RequestPermission() => Permission;

    public void OpenSettings() => Log.Info("This system asks for no permissions.");

    public async Task<string?> Save(string album, string fileName, Func<Stream, Task> write)
    {
        try
        {
            var folder = Path.Combine(Folders.Pictures, album);
            var (name, extension) = (Path.GetFileNameWithoutExtension(fileName), Path.GetExtension(fileName));
            var path = Path.Combine(folder, fileName);
            for (var number = 2; File.Exists(path); number++) path = Path.Combine(folder, $"{name} {number}{extension}");
            await SafeFile.WriteAsync(path, write);
            return path;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Exception(exception);
            return null;
        }
    }

    public async Task<string?> PickImage(string title)
    {
        // A hidden window has nobody who could choose.
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) == 0 || SDL_GetCurrentVideoDriver() == "offscreen") return null;
        picking?.TrySetResult(null);
        var picked = picking = new Completion<string?>();
        Show();
        return await picked;
    }

    private static unsafe void Show() => SDL_ShowOpenFileDialog(&Picked, 0, null, filter, 1, (byte*)null, false);

    // The system may call from any thread; the completion comes back to the main one.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void Picked(nint data, byte** files, int chosenFilter)
    {
        if (files == null) Log.Error($"The file dialog failed: {SDL_GetError()}");
        picking?.TrySetResult(files == null ? null : Marshal.PtrToStringUTF8((nint)files[0]));
    }

    // The system reads it while the dialog is open, so it is never freed.
    private static unsafe SDL_DialogFileFilter* Filter()
    {
        var filter = (SDL_DialogFileFilter*)NativeMemory.Alloc((nuint)sizeof(SDL_DialogFileFilter));
        filter->name = (byte*)Marshal.StringToCoTaskMemUTF8("Images");
        filter->pattern = (byte*)Marshal.StringToCoTaskMemUTF8("png;jpg;jpeg");
        return filter;
    }
}
