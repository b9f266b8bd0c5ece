using Moxaris.Components.Social.Model;

namespace Moxaris.Social.SocialUtils;

/// <summary>The post that the screen of other users' looks is to show.</summary>
public static class CurrentFeed
{
    static CurrentFeed() => ProcessStatics.OnReset(() => FeedData = null);

    public static FeedData? FeedData { get; set; }

    public static void SetFeedData(FeedData feedData) => FeedData = feedData;
}
