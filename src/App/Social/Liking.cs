using Moxaris.Apps;
using Moxaris.Social;
using Moxaris.UI.Widgets;

namespace Moxaris.Social;

/// <summary>Likes posts, or no longer. It counts at once, also in the feed, and goes back when the answer is no.</summary>
internal static class Liking
{
    /// <summary>What the names of likes and ratings begin with, before the post's id, as <see cref="TappedSwitches"/> has them.</summary>
    public const string Thing = "opinion ";

    /// <summary>Ends when the server has answered to all likes and ratings.</summary>
    public static Task AllArrived => TappedSwitches.Answered(Thing);

    /// <summary>Ends when the server has answered to what was tapped of a post.</summary>
    public static Task Arrived(string? postId) => TappedSwitches.Answered(Thing + postId);

    /// <param name="show">Shows the post again when the answer is no, where that is no card of the feed. Until then, the button counts by itself.</param>
    public static void Toggle(FeedElement post, Action? show = null)
    {
        var (isLiked, home, feeds) = (!post.IsLiked, MoxarisSceneContext.Context.HomeFeed, ServiceManager.Need<IFeedService>());
        Set(post, isLiked);
        TappedSwitches.Tapped(Thing + post.Id, isLiked, "Your like didn't arrive. Please try again.",
            async () => isLiked ? await feeds.LikeFeedAsync(post.Id) != null : await feeds.UnlikeFeedAsync(post.Id), () =>
            {
                Set(post, !isLiked);
                show?.Invoke();
                home.ShowAgain(post);
            }, () => home.Provider.Changed(post.Id, held =>
        {
            if (held.IsLiked == isLiked) return;
            Set(held, isLiked);
            home.ShowAgain(held);
        })).Forget();
    }

    private static void Set(FeedElement post, bool isLiked)
    {
        (post.IsLiked, post.LikesCount) = (isLiked, post.LikesCount + (isLiked ? 1 : -1));
        // Screens that come back make their post out of it.
        if (post.FeedData is { } data) (data.LikedByUser, data.CountOfLikes) = (isLiked, post.LikesCount);
    }
}
