using Moxaris.Engine.Files;

namespace Moxaris.Engine.Device;

public enum GalleryPermission { Denied, Granted, ShouldAsk }

/// <summary>The user's own pictures and videos.</summary>
public interface IPhotoGallery
{
    GalleryPermission Permission { get; }

    GalleryPermission RequestPermission();

    /// <summary>Whether the system has a page on which the user grants permissions.</summary>
    bool HasSettings => true;

    /// <summary>Opens that page.</summary>
    void OpenSettings();

    /// <summary>Puts a file into the album and gives its path there; never over another one. Null when it failed.</summary>
    Task<string?> Save(string album, string fileName, Func<Stream, Task> write);

    /// <summary>Lets the user choose an image. Null when they don't.</summary>
    /// <param name="title">Says what it is for.</param>
    Task<string?> PickImage(string title);
}

/// <summary>The gallery of a computer: an album is a folder among the pictures, and choosing opens a file dialog.</summary>
public sealed class PhotoGallery : IPhotoGallery
{
    public static IPhotoGallery Current { get; set; } = new PhotoGallery();

    public GalleryPermission Permission => GalleryPermission.Granted;

    public bool HasSettings => false;

    public GalleryPermission RequestPermission() => Permission;

    public void OpenSettings() => Log.Info("This system asks for no permissions.");

    public async Task<string?> Save(string album, string fileName, Func<Stream, Task> write)
    {
        try
        {
            var path = SafeFile.Unused(Path.Combine(Folders.Pictures, album, fileName));
            await SafeFile.WriteAsync(path, write);
            return path;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Exception(exception);
            return null;
        }
    }

    public Task<string?> PickImage(string title) => FileDialogs.PickImage(title);
}
