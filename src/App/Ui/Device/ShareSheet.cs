using Moxaris.Engine.Device;
using Moxaris.Engine.Files;
using Moxaris.Engine.Video;
using Moxaris.UI.Widgets;

namespace Moxaris.Utils;

public enum ShareResult { Unknown = 0, Shared = 1, NotShared = 2 }

/// <summary>Hands files of the app to others.</summary>
public interface IShareSheet
{
    /// <summary>Ends when the user has decided. The target is what they chose, or empty.</summary>
    /// <param name="title">What others see as the name of the files; without one, their own.</param>
    Task<(ShareResult Result, string Target)> Share(IReadOnlyList<string> files, string? title = null);
}

/// <summary>
/// The share sheet of a computer: the files go to another program or into a folder. Where the desktop has neither, they go to the
/// user's pictures.
/// </summary>
public sealed class ShareSheet : IShareSheet
{
    private const int PreviewHeight = 260;

    // Other programs may read for a while what they were given.
    private static readonly TimeSpan shelfLife = TimeSpan.FromDays(1);

    public static IShareSheet Current { get; set; } = new ShareSheet();

    private static string Album => Path.Combine(Folders.Pictures, MobileGalleryManager.Album);

    public async Task<(ShareResult Result, string Target)> Share(IReadOnlyList<string> files, string? title = null)
    {
        var what = files.Count == 1 ? "it" : "them";
        var choice = await SystemDialog.Ask("ShareSheet", "Share", "", [$"Open {what} in another app", $"Save {what} to a folder"],
            panel => AddPreview(panel, files));
        if (choice < 0 || files.Count == 0) return (ShareResult.NotShared, "");
        try
        {
            if (choice == 0 && await Open(files, title)) return (ShareResult.Shared, "Other app");
            if ((choice == 0 ? Album : await PickFolder($"Save {title ?? what} to a folder")) is { } folder)
            {
                await Copy(files, folder, title);
                PassingNotice.ShowSuccess((choice == 0 ? "No app here opens that. " : "")
                    + (folder == Album ? $"Saved to the folder {MobileGalleryManager.Album} among your pictures." : $"Saved to {Path.GetFileName(folder)}."));
                return (ShareResult.Shared, "Folder");
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            CrashReporter.LogHandledException(exception);
            PassingNotice.ShowError("That could not be saved. Is there space left, and may Moxaris write there?");
        }
        return (ShareResult.NotShared, "");
    }

    private static void AddPreview(Area panel, IReadOnlyList<string> files)
    {
        if (files.FirstOrDefault(File.Exists) is not { } file) return;
        var preview = panel.Free("Preview").Sized(-1, PreviewHeight).Node.Add<RawImage>();
        (preview.Fit, preview.CornerRadius) = (PictureFit.Whole, StyleSheet.CardCorner);
        panel.Gap(StyleSheet.Gap);
        if (ImageCodec.DecodeNow(File.ReadAllBytes(file)) is { } picture)
        {
            preview.Texture = picture;
            preview.Lifetime.Register(picture.Destroy);
            return;
        }
        preview.Color = Engine.Maths.Color.Clear;
        var player = preview.Node.Add<VideoPlayer>();
        (player.Address, player.IsLooping) = (file, true);
        player.FrameReady += () => (preview.Texture, preview.Color) = (player.Texture, Engine.Maths.Color.White);
        PlayOnceShown(player).Forget();
    }

    /// <summary>The panel is switched off until it is whole, and players with it.</summary>
    private static async Task PlayOnceShown(VideoPlayer player)
    {
        await Waits.Until(() => player.IsActiveAndEnabled, player.Lifetime);
        player.Play();
    }

    /// <summary>False when no program takes them.</summary>
    private static async Task<bool> Open(IReadOnlyList<string> files, string? title)
    {
        var folder = Directory.CreateDirectory(LocalCopies.ForOtherPrograms);
        foreach (var file in folder.EnumerateFiles())
            if (DateTime.UtcNow - file.LastWriteTimeUtc > shelfLife) file.Delete();
        foreach (var file in title == null ? files : await Copy(files, folder.FullName, title))
            if (!await Browser.OpenFileAsync(file)) return false;
        return true;
    }

    /// <summary>Null when the user chose none.</summary>
    private static async Task<string?> PickFolder(string title)
    {
        try
        {
            return await FileDialogs.PickFolder(title);
        }
        catch (NotSupportedException exception)
        {
            Log.Info(exception.Message);
            return Album;
        }
    }

    private static async Task<List<string>> Copy(IReadOnlyList<string> files, string folder, string? title)
    {
        var copies = new List<string>();
        foreach (var file in files)
        {
            var name = title == null ? Path.GetFileName(file) : FileSystemUtils.RemoveInvalidFileNameChars(title) + Path.GetExtension(file);
            await using var source = File.OpenRead(file);
            copies.Add(SafeFile.Unused(Path.Combine(folder, name)));
            await SafeFile.WriteAsync(copies[^1], source.CopyToAsync);
        }
        return copies;
    }
}
