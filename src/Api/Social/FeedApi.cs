using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Posts of the feed, their likes, tags and saves.</summary>
public partial interface IFeedApi : IApiAccessor
{
    [Operation("POST /feed", Credentials.WithoutKey)]
    FeedCreateResponse? CreateFeed(FeedCreate? body);

    [Operation("DELETE /feed/{feedId}", Credentials.WithoutKey)]
    InlineResponse200? DeleteFeed(string? feedId);

    [Operation("GET /feed/{feedId}/like?nextCursor&limit", Credentials.WithoutKey)]
    FeedLikeDataResponse? GetFeedLikeData(string? feedId, decimal? limit, string? nextCursor = null);

    [Operation("GET /feed?type&nextCursor&limit", Credentials.WithoutKey)]
    FeedListResponse? GetFeeds(string? type, decimal? limit, string? nextCursor = null);

    [Operation("GET /feed/user/{userId}?nextCursor&limit", Credentials.WithoutKey)]
    FeedListResponse? GetUserFeeds(string? userId, decimal? limit, string? nextCursor = null);

    [Operation("POST /feed/{feedId}/like", Credentials.WithoutKey)]
    FeedLikeResponse? LikeFeed(string? feedId);

    [Operation("POST /feed/{feedId}/save", Credentials.WithoutKey)]
    FeedSaveResponse? SaveFeed(string? feedId);

    [Operation("POST /feed/{feedId}/tag?tagType", Credentials.WithoutKey)]
    FeedTagResponse? TagFeed(string? feedId, string? tagType);

    [Operation("DELETE /feed/{feedId}/like", Credentials.WithoutKey)]
    InlineResponse200? UnlikeFeed(string? feedId);

    [Operation("DELETE /feed/{feedId}/save", Credentials.WithoutKey)]
    InlineResponse200? UnsaveFeed(string? feedId);

    [Operation("DELETE /feed/{feedId}/tag?tagType", Credentials.WithoutKey)]
    InlineResponse200? UntagFeed(string? feedId, string? tagType);
}

/// <inheritdoc cref="IFeedApi"/>
public partial class FeedApi(Configuration? configuration = null) : RestApi(configuration), IFeedApi;
