using Moxaris.Engine.Files;
using Moxaris.UI.Widgets;

namespace Moxaris.Stage;

/// <summary>Hands videos to others. The answer tells what became of it, and who got it.</summary>
public interface IVideoSharingService
{
    /// <param name="title">What others see as its name.</param>
    Task<(ShareResult Result, string Target)> ExportVideoWithNativeShare(string? videoPath, string? title = null);
}

/// <summary>Hands pictures to others, and puts them into the user's gallery. Shared ones may be destroyed right after the call.</summary>
public interface IImageSharingService
{
    /// <inheritdoc cref="IVideoSharingService.ExportVideoWithNativeShare"/>
    Task<(ShareResult Result, string Target)> ExportRenderWithNativeShare(Texture? render, string? title = null);

    /// <inheritdoc cref="IVideoSharingService.ExportVideoWithNativeShare"/>
    Task<(ShareResult Result, string Target)> ExportRendersWithNativeShare(IReadOnlyList<Texture>? renders, string? title = null);

    /// <summary>Asks for permission where it must. False when that is refused, or one of them could not be saved.</summary>
    /// <param name="title">What they are called there.</param>
    Task<bool> SaveToGallery(ProfileExports renderedImages, string? title = null);
}

public interface ISharingService : IVideoSharingService, IImageSharingService;

/// <inheritdoc cref="ISharingService"/>
public sealed class SharingService : ISharingService
{
    public Task<(ShareResult Result, string Target)> ExportVideoWithNativeShare(string? videoPath, string? title = null) =>
        string.IsNullOrEmpty(videoPath) ? Refuse("video is not found!") : ShareSheet.Current.Share([videoPath], title);

    public Task<(ShareResult Result, string Target)> ExportRenderWithNativeShare(Texture? render, string? title = null) =>
        render.IsAlive() ? ExportRendersWithNativeShare([render], title) : Refuse("render is null!");

    public Task<(ShareResult Result, string Target)> ExportRendersWithNativeShare(IReadOnlyList<Texture>? renders, string? title = null) =>
        renders == null ? Refuse("renders is null!") : Share([.. renders.Select(ImageCodec.EncodePngAsync)], title);

    public Task<bool> SaveToGallery(ProfileExports renderedImages, string? title = null) =>
        MobileGalleryManager.CheckUserPermissionAndSaveImages(renderedImages.ToTexture2DList(), title);

    private static Task<(ShareResult Result, string Target)> Refuse(string why)
    {
        CrashReporter.LogError(why);
        return Task.FromResult((ShareResult.NotShared, ""));
    }

    private static async Task<(ShareResult Result, string Target)> Share(Task<byte[]>[] pictures, string? title)
    {
        try
        {
            var folder = Directory.CreateDirectory(LocalCopies.SharedPictures).FullName;
            string[] files = [.. pictures.Select((_, i) => Path.Combine(folder, i == 0 ? "Image.png" : $"Image-{i + 1}.png"))];
            for (var i = 0; i < files.Length; i++) await File.WriteAllBytesAsync(files[i], await pictures[i]);
            return await ShareSheet.Current.Share(files, title);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            CrashReporter.LogHandledException(exception);
            PassingNotice.ShowError("This could not be shared. There may be no space left.");
            return (ShareResult.NotShared, "");
        }
    }
}
