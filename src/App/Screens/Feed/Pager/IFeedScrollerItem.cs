using Moxaris.Social;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.SocialFeeds;

/// <summary>A card of the feed, which shows one post after the other.</summary>
public interface IFeedScrollerItem
{
    FeedElement? FeedElement { get; }

    RectTransform RectTransform { get; }

    /// <summary>What the pager moves.</summary>
    Node RootObject { get; }

    void GoToUserProfile();

    void HideFilteredOverlay();

    void PlayVideo();

    void StopVideo();

    /// <param name="onFeedReported">Gets what is to be done once the report has gone out.</param>
    void SetActions(Action<FeedElement, Action?> onFeedReported, Action<FeedElement> onFeedLikeButtonClick,
        Action<FeedElement> onFeedFollowButtonClick, Action<FeedElement> onFeedSelected);

    /// <param name="createThumbnail">Shows the first picture of the video before it plays.</param>
    Task SetFeedElement(FeedElement feedElement, FeedScroller feedScroller, bool createThumbnail);

    void SetProfilePictureService(IProfilePictureThumbService? profilePictureService);

    /// <summary>Takes the card back when it is disposed. Without one it is destroyed.</summary>
    void SetDisposeHandler(ItemViewDisposeHandler? disposeHandler);

    /// <summary>Covers a reported post.</summary>
    void ShowFilteredOveraly();

    void Dispose();
}
