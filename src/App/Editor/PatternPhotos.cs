using Moxaris.Components.Avatars.Context;
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework;

/// <summary>Photos that become patterns, and what is said about them.</summary>
internal static class PatternPhotos
{
    /// <summary>Has the user choose one. It keeps its shape, so that its tiles join on cloth.</summary>
    /// <param name="unusable">Shown when the photo can't be used.</param>
    /// <param name="forbidden">Shown when there is no way to the photos.</param>
    /// <returns>Null when there is none, also when the user left it.</returns>
    public static async Task<Texture?> ChoosePatternPhotoAsync(this IImageImportingService photos, OkCancelPopupWidget unusable, OkCancelPopupWidget forbidden)
    {
        var status = await photos.LoadImageFromGallery(preserveAspect: true, PatternFiles.Size, "Choose an image for a pattern", isSquare: false);
        switch (status)
        {
            case ImageImportingStatus.Success: return photos.LastLoadedImage;
            case ImageImportingStatus.EmptyPath: break;
            case ImageImportingStatus.Denied or ImageImportingStatus.RequiresPermission:
                forbidden.Show();
                break;
            default:
                unusable.Node.Find("Text")!.Get<Text>()!.Content = status.Reason();
                unusable.Show();
                break;
        }
        return null;
    }

    /// <summary>What becomes of a photo.</summary>
    public static OkCancelPopupWidget PatternPhotoQuestion(this Area screen, string name) =>
        screen.Question(name, "Turn an image into a pattern", "It appears whole. Make it small to repeat it.", "Choose an image");

    public static OkCancelPopupWidget UnusablePhotoNotice(this Area screen, string name) =>
        screen.Question(name, "This image can't be used", " ", "OK", cancel: null);

    public static OkCancelPopupWidget ForbiddenPhotosQuestion(this Area screen, string name) =>
        screen.Question(name, "We can't see your images", "You can allow it in the settings.", "Open the settings", "Not now");
}
