using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Files;
using Moxaris.UiDataProviders.Drafts;

namespace Moxaris.UiDataProviders;

/// <summary>Where things and their pictures are.</summary>
internal static class Thumbnails
{
    /// <summary>Without it there is nothing to show; whoever asks later may have more luck.</summary>
    /// <exception cref="InvalidDataException">It can't be had.</exception>
    public static async Task<Ref<T>> LoadItemAsync<T>(this IAssetsService assets, string id) where T : class
    {
        var loaded = await assets.LoadAssetAsync<T>(id);
        return loaded.IsAlive ? loaded : throw new InvalidDataException($"The {typeof(T).Name} {id} can't be loaded.");
    }

    /// <summary>Those of clothes and their parts have the thing's id as a label.</summary>
    /// <exception cref="ThumbnailLoadException">There is none.</exception>
    public static async Task<Ref<Sprite>> LoadThumbnailAsync(this IAssetsService assets, string id)
    {
        var found = await assets.LoadResourceLocationsAsync<Sprite>([id, "thumbnail", "unified"], MergingMode.Intersection);
        if (found.Count > 1)
            CrashReporter.LogHandledException(new ThumbnailLoadException($"More than one thumbnail was found for {id}, using the first one..."));
        var thumbnail = found.Count > 0 ? await assets.LoadAssetAsync<Sprite>(found[0]) : default;
        return thumbnail.IsAlive ? thumbnail : throw new ThumbnailLoadException("Could not find the thumbnail for " + id);
    }

    /// <summary>
    /// Pictures of what the user made are on the web, or among the app's own files. No address leads to other files, and without
    /// one there is no picture.
    /// </summary>
    public static Task<Ref<Sprite>> LoadOwnPictureAsync(this ImageLoader images, string? address) =>
        string.IsNullOrEmpty(address) ? Task.FromResult(default(Ref<Sprite>))
        : IsOwnFile(address) ? images.LoadFileAsSpriteAsync(address)
        : images.LoadImageAsSpriteAsync(ApiUtils.FormatUrlToHttps(address));

    /// <summary>For an item, which is kept with its picture: until anybody answers there is none, and whoever asks later may have more luck.</summary>
    /// <exception cref="InvalidDataException">Nobody answered.</exception>
    public static async Task<Ref<Sprite>> LoadItemPictureAsync(this ImageLoader images, string? address)
    {
        var picture = await images.LoadLookPictureAsync(address);
        var canComeLater = !picture.IsAlive && !string.IsNullOrEmpty(address) && !IsOwnFile(address) && images.IsSilent(ApiUtils.FormatUrlToHttps(address));
        return canComeLater ? throw new InvalidDataException($"Nobody answered for {address}.") : picture;
    }

    /// <summary>That of a look, from this device if there is a copy.</summary>
    public static Task<Ref<Sprite>> LoadLookPictureAsync(this ImageLoader images, string? address) =>
        !string.IsNullOrEmpty(address) && DraftUiDataProvider.FindLocalLookThumbnail(address) is { Length: > 0 } copy
            ? images.LoadFileAsSpriteAsync(copy) : images.LoadOwnPictureAsync(address);

    private static bool IsOwnFile(string address) =>
        address.StartsWith(Folders.Data + Path.DirectorySeparatorChar, StringComparison.Ordinal) && !address.Contains("..", StringComparison.Ordinal);
}

/// <summary>A picture of something to choose isn't there, or isn't the only one.</summary>
public sealed class ThumbnailLoadException(string message) : Exception(message);
