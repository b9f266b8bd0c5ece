/*
 * Adds liking to the common card: the like button takes its state and count from the post, and
 * both a press on it and a double tap on the look go to the like handler from SetActions.
 */
using Moxaris.Social;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>A card on which looks are liked.</summary>
public sealed class FeedScrollerItem : FeedCard
{
    [Authored] public LikeButton _likeButton = null!;

    public override Task SetFeedElement(FeedElement feedElement, FeedScroller feedScroller, bool createThumbnail)
    {
        _likeButton.SetLikedState(feedElement.IsLiked);
        _likeButton.SetLikesCount(feedElement.LikesCount);
        return base.SetFeedElement(feedElement, feedScroller, createThumbnail);
    }

    public override void SetActions(
        Action<FeedElement, Action?> onFeedReported, Action<FeedElement> onFeedLikeButtonClick,
        Action<FeedElement> onFeedFollowButtonClick, Action<FeedElement> onFeedSelected)
    {
        // Must come first: it clears double taps too, so one subscribed before it would be lost.
        base.SetActions(onFeedReported, onFeedLikeButtonClick, onFeedFollowButtonClick, onFeedSelected);
        _inputArea.SubscribeEvent(DetectorType.DoubleTap, () =>
        {
            // The double tap doesn't go through the button, so the animation is started by hand.
            _likeButton.ApplyClickAnimation();
            Do(OnFeedLikeButtonClick);
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _likeButton.onClick.Add(() => Do(OnFeedLikeButtonClick));
    }
}
