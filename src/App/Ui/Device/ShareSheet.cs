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
    Task<(ShareResult Result, string Target)> Share(IReadOnlyList<string> files);
}

/// <summary>The share sheet of a computer: the files go to another program or into a folder.</summary>
public sealed class ShareSheet : IShareSheet
{
    private const int PreviewHeight = 260;

    public static IShareSheet Current { get; set; } = new ShareSheet();

    public async Task<(ShareResult Result, string Target)> Share(IReadOnlyList<string> files)
    {
        var what = files.Count == 1 ? "it" : "them";
        var choice = await SystemDialog.Ask("ShareSheet", "Share", "", [$"Open {what} in another app", $"Save {what} to a folder"],
            panel => AddPreview(panel, files));
        return choice switch
        {
            0 when files.Count > 0 && files.All(Browser.OpenFile) => (ShareResult.Shared, "Other app"),
            1 when await SaveTo(await FileDialogs.PickFolder(), files) => (ShareResult.Shared, "Folder"),
            _ => (ShareResult.NotShared, ""),
        };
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

    private static async Task<bool> SaveTo(string? folder, IReadOnlyList<string> files)
    {
        if (folder == null) return false;
        try
        {
            foreach (var file in files)
            {
                await using var source = File.OpenRead(file);
                await SafeFile.WriteAsync(SafeFile.Unused(Path.Combine(folder, Path.GetFileName(file))), source.CopyToAsync);
            }
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            CrashReporter.LogHandledException(exception);
            PassingNotice.ShowError("Nothing could be saved in that folder.");
            return false;
        }
    }
}
