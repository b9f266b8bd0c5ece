using Moxaris.Components.Social.Model;

namespace Moxaris.Social.SocialUtils;

/// <summary>The post that the screen of other users' looks is to show. Whoever opens that screen says so here before.</summary>
public static class CurrentFeed
{
    static CurrentFeed() => ProcessStatics.OnReset(() => (FeedElement, FeedData) = (null, null));

    public static FeedElement? FeedElement { get; set; }

    public static FeedData? FeedData { get; set; }

    public static void SetFeedElement(FeedElement? feedElement) => FeedElement = feedElement;

    public static void SetFeedData(FeedData feedData) => FeedData = feedData;
}
