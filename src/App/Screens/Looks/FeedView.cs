using Moxaris.Social;
using Moxaris.SocialFeeds;

namespace Moxaris.Screens;

/// <summary>One post by itself, on the card that it has in the feed.</summary>
public sealed class FeedView : Component
{
    [Authored] public FeedScroller Card = null!;

    public static FeedView Make(Area page, string name)
    {
        var card = page.FeedPager(name);
        return card.Node.Add<FeedView>(view => view.Card = card);
    }

    public void SetData(FeedElement post, CancellationToken token)
    {
        Card.FeedProvider = new OnePost(post);
        Card.PreloadFeeds(resetScroller: true, token).Forget();
    }

    /// <summary>Does nothing when somebody else's post is shown by now.</summary>
    public void SetUser(string? username, string name)
    {
        if (Card.CurrentFeedElement?.Username == username) Card.Node.GetBelow<FeedCard>()?.ShowFullName(name);
    }

    public void Clear() => Card.Clear(clearCache: false);

    /// <summary>A feed of this post alone.</summary>
    private sealed class OnePost(FeedElement post) : IFeedProvider
    {
        public string LastCursorPosition => "";

        public bool HasFailed => false;

        public Task<List<FeedElement>> GetFeedElements(int pageOffset, int poolSize, bool getNewestFeedsForTheFirstPage, string type) =>
            Task.FromResult<List<FeedElement>>(pageOffset == 0 && !getNewestFeedsForTheFirstPage ? [post] : []);

        public void ClearCache() { }
    }
}
