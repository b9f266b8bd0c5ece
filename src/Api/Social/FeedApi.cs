using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Posts of the feed, their likes, tags and saves.</summary>
public partial interface IFeedApi : IApiAccessor
{
    [Operation("POST /feed", Credentials.WithoutKey, IsBrief = true)]
    FeedCreateResponse? CreateFeed(FeedCreate? body);

    [Operation("DELETE /feed/{feedId}", Credentials.WithoutKey, IsBrief = true)]
    InlineResponse200? DeleteFeed(string? feedId);

    [Operation("GET /feed/{feedId}/like?nextCursor&limit", Credentials.WithoutKey, IsBrief = true)]
    FeedLikeDataResponse? GetFeedLikeData(string? feedId, decimal? limit, string? nextCursor = null);

    [Operation("GET /feed?type&nextCursor&limit", Credentials.WithoutKey, IsBrief = true)]
    FeedListResponse? GetFeeds(string? type, decimal? limit, string? nextCursor = null);

    [Operation("GET /feed/user/{userId}?nextCursor&limit", Credentials.WithoutKey, IsBrief = true)]
    FeedListResponse? GetUserFeeds(string? userId, decimal? limit, string? nextCursor = null);

    [Operation("POST /feed/{feedId}/like", Credentials.WithoutKey, IsBrief = true)]
    FeedLikeResponse? LikeFeed(string? feedId);

    [Operation("POST /feed/{feedId}/save", Credentials.WithoutKey, IsBrief = true)]
    FeedSaveResponse? SaveFeed(string? feedId);

    [Operation("POST /feed/{feedId}/tag?tagType", Credentials.WithoutKey, IsBrief = true)]
    FeedTagResponse? TagFeed(string? feedId, string? tagType);

    [Operation("DELETE /feed/{feedId}/like", Credentials.WithoutKey, IsBrief = true)]
    InlineResponse200? UnlikeFeed(string? feedId);

    [Operation("DELETE /feed/{feedId}/save", Credentials.WithoutKey, IsBrief = true)]
    InlineResponse200? UnsaveFeed(string? feedId);

    [Operation("DELETE /feed/{feedId}/tag?tagType", Credentials.WithoutKey, IsBrief = true)]
    InlineResponse200? UntagFeed(string? feedId, string? tagType);
}

/// <inheritdoc cref="IFeedApi"/>
public partial class FeedApi(Configuration? configuration = null) : RestApi(configuration), IFeedApi;
