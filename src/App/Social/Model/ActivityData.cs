/*
 * Brings the different activity answers of the back end into one shape that can be sorted,
 * filtered and listed together. Each kind fills the seven fields of ActivityData as far as it can,
 * and three derived records add what only their kind has. The factory keeps no state and doesn't
 * check that the given type fits the item, so its caller, a social user repository, must pair them
 * rightly. The repositories then sort by Created, and SocialUserService compares it with the time
 * of the last look to find what is new.
 */
using Moxaris.Services.Model;

namespace Moxaris.Components.Social.Model;

/// <summary>Something that happened around the user's looks, designs or account.</summary>
public interface IActivityData
{
    public enum ActivityItemType
    {
        /// <summary>Where one is asked for: any.</summary>
        None = 0,
        NewAppUser = 1,
        NewUserFollow = 2,
        NewUserLike = 3,
        NewUserTag = 4,
        NewUnlockableTag = 5,
        NewTopLeaderboardTag = 6,
        NewThrift = 7,
        /// <summary>
        /// Unlike NewThrift, which is made without a post, this one carries the id of the post that
        /// was taken from.
        /// </summary>
        ThriftingFeed = 8,
    }
}

/// <inheritdoc/>
/// <remarks>Times are seconds since 1970. What a kind doesn't have is empty.</remarks>
public record ActivityData(
    IActivityData.ActivityItemType ActivityType, string? FeedId, string? SenderId,
    string? SenderUsername, string? ReceiverId, decimal? Created, string? TagType)
    : IActivityData
{
    /// <summary>
    /// Leaves all but the type null, while the factory writes "" for what a kind lacks. Whoever
    /// reads these fields can meet either.
    /// </summary>
    public ActivityData() : this(IActivityData.ActivityItemType.None, null, null, null, null, null, null) { }

    /// <summary>
    /// Declared by hand because a positional record would make it init-only. The initializer is
    /// what carries the constructor's value over. Setting it later also changes equality and hash
    /// code, as records compare by value.
    /// </summary>
    public IActivityData.ActivityItemType ActivityType { get; set; } = ActivityType;

    public string? FeedId { get; set; } = FeedId;

    public string? SenderId { get; set; } = SenderId;

    public string? SenderUsername { get; set; } = SenderUsername;

    public string? ReceiverId { get; set; } = ReceiverId;

    /// <summary>
    /// An entry without a time sorts last and is never fresh, since comparing null with the last
    /// view gives false.
    /// </summary>
    public decimal? Created { get; set; } = Created;

    public string? TagType { get; set; } = TagType;
}

/// <summary>The user reached a place among those with most tags of a kind.</summary>
public sealed record LeaderboardActivityData(
    IActivityData.ActivityItemType ActivityType, string? FeedId, string? SenderId, string? SenderUsername, string? ReceiverId, decimal? Created,
    string? TagType, decimal? Rank) : ActivityData(ActivityType, FeedId, SenderId, SenderUsername, ReceiverId, Created, TagType);

/// <summary>Somebody took one of the user's designs.</summary>
/// <param name="WearableIconUrl">The design, or the post that it was taken from.</param>
public sealed record ThriftActivityData(
    IActivityData.ActivityItemType ActivityType, string? FeedId, string? SenderId, string? SenderUsername, string? ReceiverId, decimal? Created,
    string? TagType, string? WearableIconUrl) : ActivityData(ActivityType, FeedId, SenderId, SenderUsername, ReceiverId, Created, TagType);

/// <summary>The user earned a reward.</summary>
public sealed record UnlockableActivityData(
    IActivityData.ActivityItemType ActivityType, string? FeedId, string? SenderId, string? SenderUsername, string? ReceiverId, decimal? Created,
    string? TagType, string? RewardId, string? RewardItemId, string? RewardType)
    : ActivityData(ActivityType, FeedId, SenderId, SenderUsername, ReceiverId, Created, TagType);

/// <summary>Makes the app's records of what the back end tells.</summary>
public sealed class ActivityDataFactory
{
    public ActivityData CreateActivityLike(IActivityData.ActivityItemType type, AllOfActivityResponseActivityItems item) =>
        new(type, item.FeedId, item.SenderId, item.SenderUsername, item.ReceiverId, item.Created, "");

    /// <summary>
    /// The follower becomes the sender and the followed one the receiver: when A follows B,
    /// SenderId is A and ReceiverId is B.
    /// </summary>
    public ActivityData CreateActivityFollow(IActivityData.ActivityItemType type, AllOfActivityResponseFollowingActivityItems item) =>
        new(type, "", item.FollowerId, item.FollowerUsername, item.FolloweeId, item.Created, "");

    public ActivityData CreateActivityFollowV2(IActivityData.ActivityItemType type, FollowActivityResponseV2 item) =>
        new(type, "", item.FollowerId, item.FollowerUsername, item.FolloweeId, item.Created, "");

    public ActivityData CreateActivityTag(IActivityData.ActivityItemType type, FeedTagActivityResponse item) =>
        new(type, item.FeedId, item.SenderId, item.SenderUsername, "", item.Created, item.TagType);

    public UnlockableActivityData CreateActivityUnlockable(IActivityData.ActivityItemType type, RewardActivity item) =>
        new(type, "", "", "", "", item.Created, "", item.RewardId, item.RewardItemId, item.RewardType);

    /// <summary>
    /// TagType is taken as it comes; SocialUserDataRepository.Record has by then dropped places
    /// without a type of their own.
    /// </summary>
    public LeaderboardActivityData CreateActivityTopLeaderboard(IActivityData.ActivityItemType type, LeaderboardActivity item) =>
        new(type, "", "", "", "", item.Created, item.TagType, item.Rank);

    public ThriftActivityData CreateActivityThrift(IActivityData.ActivityItemType type, ThriftActivity item) =>
        new(type, "", item.SenderId, item.SenderUsername, "", item.Created, "", item.WearableIconUrl);

    /// <summary>
    /// The post's thumbnail stands in for the design's icon, so screens can read WearableIconUrl
    /// for both kinds of thrift.
    /// </summary>
    public ThriftActivityData CreateActivityThriftingFeed(IActivityData.ActivityItemType type, FeedThriftActivity item) =>
        new(type, item.FeedId, item.SenderId, item.SenderUsername, "", item.Created, "", item.FeedThumbnail);
}
