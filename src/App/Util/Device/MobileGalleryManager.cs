using Moxaris.Engine.Device;
using Moxaris.Engine.Files;

namespace Moxaris.Utils;

/// <summary>Puts pictures of the app into the user's gallery.</summary>
public static class MobileGalleryManager
{
    /// <summary>Where in the gallery they are.</summary>
    public const string Album = "Moxaris";

    /// <summary>Hears how a save went.</summary>
    public delegate void ScreenshotSavedDelegate(bool success, string? path, Texture texture);

    public static bool CheckPermissions() => GetPermissions() == GalleryPermission.Granted;

    public static GalleryPermission GetPermissions() => PhotoGallery.Current.Permission;

    public static bool CanRequestPermission() => GetPermissions() == GalleryPermission.ShouldAsk;

    /// <summary>False only when the user refused; true also while they haven't decided.</summary>
    public static bool RequestPermission() => PhotoGallery.Current.RequestPermission() != GalleryPermission.Denied;

    public static void OpenSettings() => PhotoGallery.Current.OpenSettings();

    /// <summary>Without permission nothing happens, and nobody is asked for it.</summary>
    /// <param name="title">What it is called there; without one, as the texture.</param>
    public static async Task<bool> SaveImageToGallery(Texture image, ScreenshotSavedDelegate? screenshotSavedDelegate = null, string? title = null)
    {
        if (!CheckPermissions()) return false;
        var path = await Save(title ?? image.Name, ImageCodec.EncodePngAsync(image));
        screenshotSavedDelegate?.Invoke(path != null, path, image);
        return path != null;
    }

    /// <summary>One after the other, until one fails. They may be destroyed right after the call.</summary>
    public static async Task<bool> SaveImagesToGallery(IEnumerable<Texture> images, string? title = null)
    {
        if (!CheckPermissions()) return false;
        (string Name, Task<byte[]> Png)[] pictures = [.. images.Select(image => (title ?? image.Name, ImageCodec.EncodePngAsync(image)))];
        foreach (var (name, png) in pictures)
            if (await Save(name, png) == null) return false;
        return true;
    }

    /// <summary>Asks for permission where it must.</summary>
    public static async Task<bool> CheckUserPermissionAndSaveImages(IEnumerable<Texture> images, string? title = null) =>
        RequestIfNeeded() && await SaveImagesToGallery(images, title);

    /// <summary>Puts a copy of the file there, and asks for permission where it must. False when that failed.</summary>
    public static async Task<bool> SaveFileToGallery(string path, string name) =>
        RequestIfNeeded() && CheckPermissions() && await PhotoGallery.Current.Save(Album, name, async copy =>
        {
            await using var file = File.OpenRead(path);
            await file.CopyToAsync(copy);
        }) != null;

    public static void SaveTextureToStreamingAssets(Texture texture) =>
        SafeFile.Write(Path.Combine(Folders.StreamingAssets, FileNameOf(texture.Name)), ImageCodec.EncodePng(texture));

    public static void SaveTexturesToStreamingAssets(IEnumerable<Texture> textures)
    {
        foreach (var texture in textures) SaveTextureToStreamingAssets(texture);
    }

    private static async Task<string?> Save(string name, Task<byte[]> png)
    {
        var bytes = await png;
        return await PhotoGallery.Current.Save(Album, FileNameOf(name), stream => stream.WriteAsync(bytes).AsTask());
    }

    private static bool RequestIfNeeded() => !CanRequestPermission() || RequestPermission();

    private static string FileNameOf(string title) =>
        (FileSystemUtils.RemoveInvalidFileNameChars(title) is { Length: > 0 } name ? name : Album) + ".png";
}
