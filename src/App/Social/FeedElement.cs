using Moxaris.Components.Social.Model;
using Moxaris.Services.Model;
using Tag = Moxaris.Components.Social.Model.Tag;

namespace Moxaris.Social;

/// <summary>
/// One post as the feed's screens share it. Cards and screens change likes, follow marks and tags in place, and whoever
/// holds it sees that. Two are equal when post, creator and video are.
/// </summary>
public sealed class FeedElement
{
    private const string ProtocolPrefix = "https://";

    public FeedElement() { }

    public FeedElement(FeedData data)
    {
        (Id, UserId, Username, Url) = (data.FeedId, data.CreatorId, data.CreatorPreferredUsername, ProtocolPrefix + data.Look.VideoUrl);
        (LikesCount, IsLiked, FeedData) = (data.CountOfLikes ?? 0, data.LikedByUser ?? false, data);
        (Tags, TaggedByUser, ThriftableWearables) = (data.Tags, data.TaggedByUser, data.ThriftableWearables);
    }

    public string? Id;
    public string? UserId;
    public string? Username;

    /// <summary>Where the video is.</summary>
    public string? Url;

    public decimal LikesCount;
    public bool IsLiked;
    public bool IsFollowingCreator;
    public FeedData? FeedData;
    public List<Tag>? Tags;
    public List<string>? TaggedByUser;
    public List<Wearable>? ThriftableWearables;

    public bool HasThriftableWearables => ThriftableWearables?.Count > 0;

    public override bool Equals(object? other) =>
        other is FeedElement element && (Id, UserId, Username, Url) == (element.Id, element.UserId, element.Username, element.Url);

    public override int GetHashCode() => HashCode.Combine(Id, UserId, Username, Url);
}
