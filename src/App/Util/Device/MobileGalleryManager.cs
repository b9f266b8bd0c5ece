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

    /// <summary>Saves it under the texture's name. Without permission nothing happens, and nobody is asked for it.</summary>
    public static async Task<bool> SaveImageToGallery(Texture image, ScreenshotSavedDelegate? screenshotSavedDelegate = null)
    {
        if (!CheckPermissions()) return false;
        var png = await ImageCodec.EncodePngAsync(image);
        var path = await PhotoGallery.Current.Save(Album, FileNameOf(image), stream => stream.WriteAsync(png).AsTask());
        screenshotSavedDelegate?.Invoke(path != null, path, image);
        return path != null;
    }

    /// <summary>One after the other, until one fails.</summary>
    public static async Task<bool> SaveImagesToGallery(IEnumerable<Texture> images)
    {
        foreach (var image in images)
            if (!await SaveImageToGallery(image)) return false;
        return true;
    }

    /// <summary>Asks for permission where it must.</summary>
    public static async Task<bool> CheckUserPermissionAndSaveImages(IEnumerable<Texture> images) => RequestIfNeeded() && await SaveImagesToGallery(images);

    /// <summary>Puts a copy of the file there, and asks for permission where it must. False when that failed.</summary>
    public static async Task<bool> SaveFileToGallery(string path, string name) =>
        RequestIfNeeded() && CheckPermissions() && await PhotoGallery.Current.Save(Album, name, async copy =>
        {
            await using var file = File.OpenRead(path);
            await file.CopyToAsync(copy);
        }) != null;

    public static void SaveTextureToStreamingAssets(Texture texture) =>
        SafeFile.Write(Path.Combine(Folders.StreamingAssets, FileNameOf(texture)), ImageCodec.EncodePng(texture));

    public static void SaveTexturesToStreamingAssets(IEnumerable<Texture> textures)
    {
        foreach (var texture in textures) SaveTextureToStreamingAssets(texture);
    }

    private static bool RequestIfNeeded() => !CanRequestPermission() || RequestPermission();

    private static string FileNameOf(Texture texture) =>
        (FileSystemUtils.RemoveInvalidFileNameChars(texture.Name) is { Length: > 0 } name ? name : Album) + ".png";
}
