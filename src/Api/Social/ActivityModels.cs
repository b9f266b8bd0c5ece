using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Newtonsoft.Json;

namespace Moxaris.Services.Model;

/// <summary>One of the six items below.</summary>
[JsonConverter(typeof(UserV2Api.ActivityConverter))]
public interface AnyOfActivityResponseV2ActivityItems;

/// <summary>Items of a kind that this version does not know are empty.</summary>
public class ActivityResponseV2(
    List<AnyOfActivityResponseV2ActivityItems?>? activity = null, string? nextCursor = null) : ApiModel<ActivityResponseV2>
{
    public List<AnyOfActivityResponseV2ActivityItems?>? Activity { get; set; } = activity;
    public string? NextCursor { get; set; } = nextCursor;
}

public class FeedTagActivityResponse(
    FeedTagActivityResponse.TypeEnum? type = null, string? tagType = null, string? feedId = null, string? senderId = null,
    string? senderUsername = null, decimal? created = null) : ApiModel<FeedTagActivityResponse>, AnyOfActivityResponseV2ActivityItems
{
    public TypeEnum? Type { get; set; } = type;
    public string? TagType { get; set; } = tagType;
    public string? FeedId { get; set; } = feedId;
    public string? SenderId { get; set; } = senderId;
    public string? SenderUsername { get; set; } = senderUsername;
    public decimal? Created { get; set; } = created;

    public enum TypeEnum
    {
        TAG = 1,
    }
}

public class FeedThriftActivity(
    FeedThriftActivity.TypeEnum? type = null, string? senderId = null, string? senderUsername = null, string? feedId = null,
    string? feedThumbnail = null, decimal? created = null) : ApiModel<FeedThriftActivity>, AnyOfActivityResponseV2ActivityItems
{
    public TypeEnum? Type { get; set; } = type;
    public string? SenderId { get; set; } = senderId;
    public string? SenderUsername { get; set; } = senderUsername;
    public string? FeedId { get; set; } = feedId;
    public string? FeedThumbnail { get; set; } = feedThumbnail;
    public decimal? Created { get; set; } = created;

    public enum TypeEnum
    {
        THRIFTINGFEED = 1,
    }
}

public class FollowActivityResponseV2(
    FollowActivityResponseV2.TypeEnum? type = null, string? followeeId = null, string? followerId = null, decimal? created = null,
    string? followerUsername = null) : ApiModel<FollowActivityResponseV2>, AnyOfActivityResponseV2ActivityItems
{
    public TypeEnum? Type { get; set; } = type;
    public string? FolloweeId { get; set; } = followeeId;
    public string? FollowerId { get; set; } = followerId;
    public decimal? Created { get; set; } = created;
    public string? FollowerUsername { get; set; } = followerUsername;

    public enum TypeEnum
    {
        FOLLOW = 1,
    }
}

public class ThriftActivity(
    ThriftActivity.TypeEnum? type = null, string? senderId = null, string? senderUsername = null, string? wearableIconUrl = null,
    decimal? created = null) : ApiModel<ThriftActivity>, AnyOfActivityResponseV2ActivityItems
{
    public TypeEnum? Type { get; set; } = type;
    public string? SenderId { get; set; } = senderId;
    public string? SenderUsername { get; set; } = senderUsername;
    public string? WearableIconUrl { get; set; } = wearableIconUrl;
    public decimal? Created { get; set; } = created;

    public enum TypeEnum
    {
        THRIFTING = 1,
    }
}

public class RewardActivity(
    RewardActivity.TypeEnum? type = null, string? rewardType = null, string? rewardId = null, string? rewardItemId = null,
    decimal? created = null) : ApiModel<RewardActivity>, AnyOfActivityResponseV2ActivityItems
{
    public TypeEnum? Type { get; set; } = type;
    public string? RewardType { get; set; } = rewardType;
    public string? RewardId { get; set; } = rewardId;
    public string? RewardItemId { get; set; } = rewardItemId;
    public decimal? Created { get; set; } = created;

    public enum TypeEnum
    {
        REWARD = 1,
    }
}

public class LeaderboardActivity(
    LeaderboardActivity.TypeEnum? type = null, string? tagType = null, decimal? rank = null, decimal? outfitCount = null,
    decimal? created = null) : ApiModel<LeaderboardActivity>, AnyOfActivityResponseV2ActivityItems
{
    public TypeEnum? Type { get; set; } = type;
    public string? TagType { get; set; } = tagType;
    public decimal? Rank { get; set; } = rank;
    public decimal? OutfitCount { get; set; } = outfitCount;
    public decimal? Created { get; set; } = created;

    public enum TypeEnum
    {
        LEADERBOARD = 1,
    }
}

public class ActivityResponse(
    List<AllOfActivityResponseActivityItems>? activity = null, List<AllOfActivityResponseFollowingActivityItems>? followingActivity = null,
    string? nextCursor = null) : ApiModel<ActivityResponse>
{
    public List<AllOfActivityResponseActivityItems>? Activity { get; set; } = activity;
    public List<AllOfActivityResponseFollowingActivityItems>? FollowingActivity { get; set; } = followingActivity;
    public string? NextCursor { get; set; } = nextCursor;
}

public class FollowActivityResponse(
    string? followeeId = null, string? followerId = null, decimal? created = null, string? followerUsername = null) : ApiModel<FollowActivityResponse>
{
    public string? FolloweeId { get; set; } = followeeId;
    public string? FollowerId { get; set; } = followerId;
    public decimal? Created { get; set; } = created;
    public string? FollowerUsername { get; set; } = followerUsername;
}

/// <summary>A like of one of the user's posts.</summary>
public class AllOfActivityResponseActivityItems(
    string? feedId = null, string? senderId = null, string? receiverId = null, string? senderUsername = null, decimal? created = null)
    : FeedLikeResponse(feedId, senderId, receiverId, senderUsername, created)
{
    public override string ToString() => Enclose(nameof(AllOfActivityResponseActivityItems), base.ToString());
}

/// <summary>Somebody followed the user.</summary>
public class AllOfActivityResponseFollowingActivityItems(
    string? followeeId = null, string? followerId = null, decimal? created = null, string? followerUsername = null)
    : FollowActivityResponse(followeeId, followerId, created, followerUsername)
{
    public override string ToString() => Enclose(nameof(AllOfActivityResponseFollowingActivityItems), base.ToString());
}
