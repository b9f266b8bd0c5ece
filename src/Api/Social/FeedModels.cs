using System.Runtime.Serialization;
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

/// <summary>One post.</summary>
public class Feed(
    string? feedId = null, decimal? created = null, string? creatorId = null, string? creatorPreferredUsername = null,
    decimal? countOfLikes = null, bool? likedByUser = null, List<string>? taggedByUser = null, Look? look = null,
    List<FeedTag>? tags = null, decimal? outfitCount = null, List<Wearable>? thriftables = null) : ApiModel<Feed>
{
    public string? FeedId { get; set; } = feedId;
    public decimal? Created { get; set; } = created;
    public string? CreatorId { get; set; } = creatorId;
    public string? CreatorPreferredUsername { get; set; } = creatorPreferredUsername;
    public decimal? CountOfLikes { get; set; } = countOfLikes;
    public bool? LikedByUser { get; set; } = likedByUser;
    /// <summary>The tag types that the signed-in user has given the post.</summary>
    public List<string>? TaggedByUser { get; set; } = taggedByUser;
    public Look? Look { get; set; } = look;
    public List<FeedTag>? Tags { get; set; } = tags;
    public decimal? OutfitCount { get; set; } = outfitCount;
    public List<Wearable>? Thriftables { get; set; } = thriftables;
}

public class FeedCreate(
    string? lookId = null, string? animationId = null, string? dollDefinition = null, string? sceneId = null,
    string? avatarDefinition = null, string? thumbnail = null, string? videoClip = null) : ApiModel<FeedCreate>
{
    public string? LookId { get; set; } = lookId;
    public string? AnimationId { get; set; } = animationId;
    public string? DollDefinition { get; set; } = dollDefinition;
    public string? SceneId { get; set; } = sceneId;
    public string? AvatarDefinition { get; set; } = avatarDefinition;
    public string? Thumbnail { get; set; } = thumbnail;
    public string? VideoClip { get; set; } = videoClip;
}

public class FeedCreateResponse(string? feedId = null) : ApiModel<FeedCreateResponse>
{
    public string? FeedId { get; set; } = feedId;
}

public class FeedLike(
    string? feedId = null, string? senderId = null, string? receiverId = null, decimal? created = null) : ApiModel<FeedLike>
{
    public string? FeedId { get; set; } = feedId;
    public string? SenderId { get; set; } = senderId;
    public string? ReceiverId { get; set; } = receiverId;
    public decimal? Created { get; set; } = created;
}

public class FeedLikeResponse(
    string? feedId = null, string? senderId = null, string? receiverId = null, string? senderUsername = null, decimal? created = null)
    : ApiModel<FeedLikeResponse>
{
    public string? FeedId { get; set; } = feedId;
    public string? SenderId { get; set; } = senderId;
    public string? ReceiverId { get; set; } = receiverId;
    public string? SenderUsername { get; set; } = senderUsername;
    public decimal? Created { get; set; } = created;
}

public class FeedSaveResponse(
    string? feedId = null, string? senderId = null, string? receiverId = null, string? senderUsername = null, decimal? created = null)
    : ApiModel<FeedSaveResponse>
{
    public string? FeedId { get; set; } = feedId;
    public string? SenderId { get; set; } = senderId;
    public string? ReceiverId { get; set; } = receiverId;
    public string? SenderUsername { get; set; } = senderUsername;
    public decimal? Created { get; set; } = created;
}

public class FeedTagResponse(
    string? tagType = null, string? feedId = null, string? senderId = null, string? receiverId = null, decimal? created = null) : ApiModel<FeedTagResponse>
{
    public string? TagType { get; set; } = tagType;
    public string? FeedId { get; set; } = feedId;
    public string? SenderId { get; set; } = senderId;
    public string? ReceiverId { get; set; } = receiverId;
    public decimal? Created { get; set; } = created;
}

public class FeedLikeData(
    string? type = null, string? feedId = null, string? senderId = null, string? senderUsername = null, decimal? created = null) : ApiModel<FeedLikeData>
{
    public string? Type { get; set; } = type;
    public string? FeedId { get; set; } = feedId;
    public string? SenderId { get; set; } = senderId;
    public string? SenderUsername { get; set; } = senderUsername;
    public decimal? Created { get; set; } = created;
}

public class FeedSaveData(
    string? type = null, string? feedId = null, string? senderId = null, string? senderUsername = null, decimal? created = null) : ApiModel<FeedSaveData>
{
    public string? Type { get; set; } = type;
    public string? FeedId { get; set; } = feedId;
    public string? SenderId { get; set; } = senderId;
    public string? SenderUsername { get; set; } = senderUsername;
    public decimal? Created { get; set; } = created;
}

public class FeedTag(string? tagType = null, decimal? count = null) : ApiModel<FeedTag>
{
    public string? TagType { get; set; } = tagType;
    public decimal? Count { get; set; } = count;
}

public class FeedListResponse(List<Feed>? data = null, string? nextCursor = null) : ApiModel<FeedListResponse>
{
    public List<Feed>? Data { get; set; } = data;
    public string? NextCursor { get; set; } = nextCursor;
}

public class FeedLikeDataResponse(List<FeedLikeData>? likes = null, string? nextCursor = null) : ApiModel<FeedLikeDataResponse>
{
    public List<FeedLikeData> Likes { get; set; } = Required(likes);
    public string? NextCursor { get; set; } = nextCursor;
}

public class FeedSaveDataResponse(List<FeedSaveData>? likes = null, string? nextCursor = null) : ApiModel<FeedSaveDataResponse>
{
    public List<FeedSaveData>? Likes { get; set; } = likes;
    public string? NextCursor { get; set; } = nextCursor;
}

public class FeedLook(
    string? lookId = null, string? animationId = null, string? dollDefinition = null, string? sceneId = null,
    string? avatarDefinition = null, string? thumbnail = null, string? videoClip = null, FeedLook.StatusEnum? status = null) : ApiModel<FeedLook>
{
    public string? LookId { get; set; } = lookId;
    public string? AnimationId { get; set; } = animationId;
    public string? DollDefinition { get; set; } = dollDefinition;
    public string? SceneId { get; set; } = sceneId;
    public string? AvatarDefinition { get; set; } = avatarDefinition;
    public string? Thumbnail { get; set; } = thumbnail;
    public string? VideoClip { get; set; } = videoClip;
    public StatusEnum? Status { get; set; } = status ?? StatusEnum.Draft;

    public enum StatusEnum
    {
        [EnumMember(Value = "draft")] Draft = 1,
        [EnumMember(Value = "published")] Published,
    }
}
