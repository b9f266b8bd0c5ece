using Moxaris.Social;

namespace Moxaris.SocialFeeds;

/// <summary>The posts of a feed as numbered pages. Page 0 is the newest.</summary>
public interface IFeedProvider
{
    /// <summary>Where the next page begins; empty for the newest post.</summary>
    string LastCursorPosition { get; }

    /// <summary>An empty page came because the posts could not be loaded, and not because there are none.</summary>
    bool HasFailed { get; }

    /// <param name="poolSize">How many posts make a page.</param>
    /// <param name="getNewestFeedsForTheFirstPage">Puts what is new in front of the known pages and gives that; empty when there is nothing.</param>
    /// <param name="type">One of <see cref="FeedTypes"/>.</param>
    Task<List<FeedElement>> GetFeedElements(int pageOffset, int poolSize, bool getNewestFeedsForTheFirstPage, string type);

    void ClearCache();
}
