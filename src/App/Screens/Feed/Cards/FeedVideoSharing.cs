using Moxaris.Engine.Files;
using Moxaris.Social;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>Hands the video of a post to other programs, once it is there as a whole.</summary>
internal static class FeedVideoSharing
{
    private const string FileName = "tmp.mp4";

    private static bool isBusy;

    static FeedVideoSharing() => ProcessStatics.OnReset(() => isBusy = false);

    /// <summary>A second call while one runs does nothing. Whoever goes on to another post no longer waits for this one.</summary>
    public static async Task Share(FeedCard card, FeedElement post)
    {
        if (isBusy || post.Url == null) return;
        isBusy = true;
        try
        {
            var (feed, wait, video) = (card.Node.GetAbove<FeedScroller>()!, card.AddWait(), VideoFiles.Get(post.Url));
            wait.Show();
            await Waits.Until(() => video.IsCompleted || !IsInView());
            if (IsInView()) await wait.HideAsync();
            wait.OrNull()?.Node.Destroy();
            if (!IsInView()) return;
            var copy = Path.Combine(Folders.Data, "Share", FileName);
            if (await video is not { } file) PassingNotice.ShowError("This video could not be loaded.");
            else if (await CrashReporter.GuardAsync(() => Task.Run(() => Copy(file, copy))))
                await ServiceManager.Need<ISharingService>().ExportVideoWithNativeShare(copy);
            else PassingNotice.ShowError(SharingService.Failure);

            bool IsInView() => feed.IsAlive() && feed.CurrentFeedElement == post;
        }
        finally
        {
            isBusy = false;
        }
    }

    // What others get has a plain name, and stays when the app needs room.
    private static void Copy(string video, string copy)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
        File.Copy(video, copy, overwrite: true);
    }
}
