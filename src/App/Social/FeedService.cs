using Moxaris.Components.Social.Model;
using Moxaris.Services.Model;

namespace Moxaris.Social;

/// <summary>The kinds of feeds.</summary>
public static class FeedTypes
{
    public const string Recent = "recent";
    public const string Following = "following";
    public const string Trending = "trending";
}

/// <summary>
/// Posts and their likes. What fails is reported and gives null or false; an empty page is an empty list. The cursor of a
/// page is empty when there is no further one.
/// </summary>
public interface IFeedService
{
    /// <summary>The new post's id.</summary>
    Task<string?> CreateFeedAsync(FeedCreationData data);

    Task<bool> DeleteFeedAsync(string? feedId);

    /// <param name="type">One of <see cref="FeedTypes"/>.</param>
    Task<(List<FeedData>? Feeds, string? NextCursor)> GetFeedsAsync(string? type, decimal? limit, string? nextCursor, string? requestorId);

    Task<(List<FeedData>? Feeds, string? NextCursor)> GetUserFeedsAsync(string? userId, decimal? limit, string? nextCursor);

    Task<LikeFeedResult?> LikeFeedAsync(string? feedId);

    Task<bool> UnlikeFeedAsync(string? feedId);

    Task<bool> IsFeedLiked(string? feedId);

    Task<(List<FeedLikeData>? Likes, string? NextCursor)> GetFeedLikeDataAsync(string? feedId, string? nextCursor, int limit);
}

/// <summary>Where the posts come from. Its failures reach the caller.</summary>
public interface IFeedDataRepository
{
    Task<string?> CreateFeedAsync(FeedCreationData body);

    Task<bool> DeleteFeedAsync(string? feedId);

    Task<(List<FeedData>? Feeds, string? NextCursor)> GetFeedsAsync(string? type, decimal? limit, string? nextCursor, string? requestorId);

    Task<(List<FeedData>? Feeds, string? NextCursor)> GetUserFeedsAsync(string? userId, decimal? limit, string? nextCursor);

    Task<bool> IsFeedLiked(string? feedId);

    Task<LikeFeedResult?> LikeFeedAsync(string? feedId);

    Task<bool> UnlikeFeedAsync(string? feedId);

    Task<(List<FeedLikeData>? Likes, string? NextCursor)> GetFeedLikeDataAsync(string? feedId, string? nextCursor, int limit);
}

/// <summary>Says that posts can't be had, for repositories that know nothing more of it.</summary>
public sealed class FeedServiceException : Exception;

public sealed class FeedService(IFeedDataRepository dataRepository) : IFeedService
{
    public Task<string?> CreateFeedAsync(FeedCreationData data) => Reported.OrDefault(() => dataRepository.CreateFeedAsync(data));

    public Task<bool> DeleteFeedAsync(string? feedId) => Reported.OrDefault(() => dataRepository.DeleteFeedAsync(feedId));

    public Task<(List<FeedData>? Feeds, string? NextCursor)> GetFeedsAsync(string? type, decimal? limit, string? nextCursor, string? requestorId) =>
        Reported.OrDefault(() => dataRepository.GetFeedsAsync(type, limit, nextCursor, requestorId));

    public Task<(List<FeedData>? Feeds, string? NextCursor)> GetUserFeedsAsync(string? userId, decimal? limit, string? nextCursor) =>
        Reported.OrDefault(() => dataRepository.GetUserFeedsAsync(userId, limit, nextCursor));

    public Task<LikeFeedResult?> LikeFeedAsync(string? feedId) => Reported.OrDefault(() => dataRepository.LikeFeedAsync(feedId));

    public Task<bool> UnlikeFeedAsync(string? feedId) => Reported.OrDefault(() => dataRepository.UnlikeFeedAsync(feedId));

    public Task<bool> IsFeedLiked(string? feedId) => Reported.OrDefault(() => dataRepository.IsFeedLiked(feedId));

    public Task<(List<FeedLikeData>? Likes, string? NextCursor)> GetFeedLikeDataAsync(string? feedId, string? nextCursor, int limit) =>
        Reported.OrDefault(() => dataRepository.GetFeedLikeDataAsync(feedId, nextCursor, limit));
}
