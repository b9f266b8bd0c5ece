using Moxaris.Engine.Video;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>Hands the video of a post to other programs, once it is there as a whole.</summary>
internal static class FeedVideoSharing
{
    /// <summary>The feed's videos leave room for its buttons below people. Whoever gets one sees them in the middle.</summary>
    private static readonly VideoPart people = new(Size: 0.7f, Above: 0.055f);

    private static bool isBusy;

    static FeedVideoSharing() => ProcessStatics.OnReset(() => isBusy = false);

    /// <summary>A second call while one runs does nothing. Whoever goes on to another post, or leaves the feed, no longer waits for this one.</summary>
    public static async Task DownloadAndShare(FeedCard card, FeedElement post)
    {
        if (isBusy || post.Url == null) return;
        var feed = card.Node.GetAbove<FeedScroller>()!;
        using var end = CancellationTokenSource.CreateLinkedTokenSource(ServiceManager.TryGet<IScreenService>()?.Visit ?? default, feed.Lifetime);
        isBusy = true;
        try
        {
            var (wait, video) = (card.AddWait(), GetVideo(post.Url, end.Token));
            wait.Show();
            await Waits.Until(() => video.IsCompleted || !IsInView());
            if (IsInView()) await wait.HideAsync();
            wait.OrNull()?.Node.Destroy();
            if (!IsInView()) return;
            if (await video is { } file)
                await ServiceManager.Need<ISharingService>().ExportVideoWithNativeShare(file, ShareSubject.TitleOf(post.Username, post.FeedData?.Created));
            else PassingNotice.ShowError("This video could not be loaded.");

            bool IsInView() => !end.IsCancellationRequested && feed.CurrentFeedElement == post;
        }
        finally
        {
            end.Cancel();
            isBusy = false;
        }
    }

    /// <summary>Null when it can't be had now. It lies with the feed's own videos, in the place of the one that was shared before.</summary>
    private static Task<string?> GetVideo(string url, CancellationToken stop) => Reported.OrDefault(async () =>
    {
        if (await VideoFiles.Get(url) is not { } whole || stop.IsCancellationRequested) return null;
        var shared = Path.Combine(Path.GetDirectoryName(whole)!, "Shared.mp4");
        try
        {
            await people.Save(whole, shared, stop);
            return shared;
        }
        catch (OperationCanceledException)
        {
            return null;
        }
    });
}
