using Moxaris.Api.Helpdesk;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Looks;
using Moxaris.Social;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>
/// What can be done about a post on its card: like it, follow who made it, report it. All shows at once, and goes back when the
/// answer is no.
/// </summary>
public sealed class PostActions(IAccountService account, HubspotService helpdesk, MoxarisAppStateManager states)
{
    private FeedScroller feed = null!;
    private Func<Task> thank = null!;

    public event Action? Liked;

    /// <param name="thankForReport">Ends when the person has read it.</param>
    public void Connect(FeedScroller feed, Func<Task> thankForReport)
    {
        (this.feed, thank) = (feed, thankForReport);
        feed.OnFeedReported += (post, done) => HandleFeedReport(post, done).Forget();
        feed.OnFeedLikeButtonClick += HandleFeedLikeButton;
        feed.OnFeedFollowButtonClick += HandleFeedFollowButton;
    }

    private void HandleFeedLikeButton(FeedElement post)
    {
        Liking.Toggle(post);
        if (post.IsLiked) Liked?.Invoke();
    }

    private void HandleFeedFollowButton(FeedElement post)
    {
        if (post.UserId != null) Following.Set(new(post.Username, post.UserId), !post.IsFollowingCreator);
    }

    private async Task HandleFeedReport(FeedElement post, Action? cover)
    {
        // People may be elsewhere before the answer, and don't want to meet it there.
        SetReported(post, true);
        var isSent = await PassingNotice.UnlessDone("Your report didn't arrive. Please try again.", async () => await helpdesk.CreateFeedFlagTicketAsync(
            post.Id, post.Url, await account.GetUserId(), await account.GetUsername(), post.UserId, post.Username));
        if (!isSent)
        {
            SetReported(post, false);
            MoxarisSceneContext.Context.HomeFeed.ShowAgain(post);
            return;
        }
        AnalyticsUtils.LogReportedFeedAnalytics(post.Id, post.Url);
        // The dialog speaks of the look behind it.
        if (feed.IsAlive() && feed.CurrentFeedElement?.Id == post.Id) await thank();
        else PassingNotice.ShowSuccess("Your report has arrived.");
        cover?.Invoke();
    }

    private void SetReported(FeedElement post, bool isReported)
    {
        var reported = states.GetState<HashSet<string>>(StateNames.BlockedFeeds) ?? [];
        if (isReported ? reported.Add(post.Id!) : reported.Remove(post.Id!)) states.SetPermanentState(StateNames.BlockedFeeds, reported);
    }
}
