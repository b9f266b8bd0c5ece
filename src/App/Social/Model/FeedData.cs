using Moxaris.Looks;
using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.Components.Social.Model;

/// <summary>How many users gave a post or a user that kind of tag.</summary>
public record struct Tag(string? TagType, decimal? Count);

/// <summary>
/// One post as the screens use it. What the user did to it always shows in its counts, also when the back end hasn't
/// counted it yet.
/// </summary>
public sealed class FeedData
{
    [JsonConstructor]
    public FeedData(
        string? feedId, decimal? created, string? creatorId, string? creatorPreferredUsername, decimal? countOfLikes, bool? likedByUser, LookData look,
        List<FeedTag>? tags, List<string> taggedByUser, List<Wearable>? thriftableWearables)
    {
        (FeedId, Created, CreatorId, CreatorPreferredUsername) = (feedId, created, creatorId, creatorPreferredUsername);
        (CountOfLikes, LikedByUser, Look) = (countOfLikes, likedByUser, look);
        Tags = tags?.Select(tag => new Tag(tag.TagType, tag.Count)).ToList();
        (TaggedByUser, ThriftableWearables) = (taggedByUser, thriftableWearables);

        if (LikedByUser == true && CountOfLikes == 0) CountOfLikes = 1;
        foreach (var type in TaggedByUser)
            if (Tags!.All(tag => tag.TagType != type)) Tags!.Add(new(type, 1));
    }

    public string? FeedId;
    public decimal? Created;
    public string? CreatorId;
    public string? CreatorPreferredUsername;
    public decimal? CountOfLikes;
    public bool? LikedByUser;
    public LookData Look;
    public List<Tag>? Tags;

    /// <summary>The kinds of tags that the user gave it.</summary>
    public List<string> TaggedByUser;

    /// <summary>What others may take from it.</summary>
    [JsonProperty("Thriftable")] public List<Wearable>? ThriftableWearables;

    /// <exception cref="InvalidDataException">The post has no look, or doesn't say what the user did to it.</exception>
    public static explicit operator FeedData(Feed feed) => new(
        feed.FeedId, feed.Created, feed.CreatorId, feed.CreatorPreferredUsername, feed.CountOfLikes, feed.LikedByUser,
        (LookData)(feed.Look ?? throw new InvalidDataException($"Post {feed.FeedId} has no look.")), feed.Tags,
        feed.TaggedByUser ?? throw new InvalidDataException($"Post {feed.FeedId} doesn't say which tags the user gave it."), feed.Thriftables);
}

/// <summary>What is sent to publish a saved look.</summary>
public sealed record FeedCreationData(string? LookId, string? AnimationId, string? DollDefinition, string? SceneId, string? AvatarDefinition)
{
    public static explicit operator FeedCreate(FeedCreationData data) =>
        new(data.LookId, data.AnimationId, data.DollDefinition, data.SceneId, data.AvatarDefinition);

    public static explicit operator FeedCreationData(FeedCreate data) =>
        new(data.LookId, data.AnimationId, data.DollDefinition, data.SceneId, data.AvatarDefinition);
}

/// <summary>Who liked whose post, and when.</summary>
public sealed record LikeFeedResult(string? FeedId, string? SenderId, string? ReceiverId, decimal? Created)
{
    public static explicit operator LikeFeedResult(FeedLikeResponse like) => new(like.FeedId, like.SenderId, like.ReceiverId, like.Created);
}
