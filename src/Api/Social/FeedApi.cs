using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Posts of the feed, their likes, tags and saves.</summary>
public interface IFeedApi : IApiAccessor
{
    FeedCreateResponse? CreateFeed(FeedCreate? body);
    ApiResponse<FeedCreateResponse> CreateFeedWithHttpInfo(FeedCreate? body);
    Task<FeedCreateResponse?> CreateFeedAsync(FeedCreate? body);
    Task<ApiResponse<FeedCreateResponse>> CreateFeedAsyncWithHttpInfo(FeedCreate? body);

    InlineResponse200? DeleteFeed(string? feedId);
    ApiResponse<InlineResponse200> DeleteFeedWithHttpInfo(string? feedId);
    Task<InlineResponse200?> DeleteFeedAsync(string? feedId);
    Task<ApiResponse<InlineResponse200>> DeleteFeedAsyncWithHttpInfo(string? feedId);

    FeedLikeDataResponse? GetFeedLikeData(string? feedId, decimal? limit, string? nextCursor = null);
    ApiResponse<FeedLikeDataResponse> GetFeedLikeDataWithHttpInfo(string? feedId, decimal? limit, string? nextCursor = null);
    Task<FeedLikeDataResponse?> GetFeedLikeDataAsync(string? feedId, decimal? limit, string? nextCursor = null);
    Task<ApiResponse<FeedLikeDataResponse>> GetFeedLikeDataAsyncWithHttpInfo(string? feedId, decimal? limit, string? nextCursor = null);

    FeedListResponse? GetFeeds(string? type, decimal? limit, string? nextCursor = null);
    ApiResponse<FeedListResponse> GetFeedsWithHttpInfo(string? type, decimal? limit, string? nextCursor = null);
    Task<FeedListResponse?> GetFeedsAsync(string? type, decimal? limit, string? nextCursor = null);
    Task<ApiResponse<FeedListResponse>> GetFeedsAsyncWithHttpInfo(string? type, decimal? limit, string? nextCursor = null);

    FeedListResponse? GetUserFeeds(string? userId, decimal? limit, string? nextCursor = null);
    ApiResponse<FeedListResponse> GetUserFeedsWithHttpInfo(string? userId, decimal? limit, string? nextCursor = null);
    Task<FeedListResponse?> GetUserFeedsAsync(string? userId, decimal? limit, string? nextCursor = null);
    Task<ApiResponse<FeedListResponse>> GetUserFeedsAsyncWithHttpInfo(string? userId, decimal? limit, string? nextCursor = null);

    FeedLikeResponse? LikeFeed(string? feedId);
    ApiResponse<FeedLikeResponse> LikeFeedWithHttpInfo(string? feedId);
    Task<FeedLikeResponse?> LikeFeedAsync(string? feedId);
    Task<ApiResponse<FeedLikeResponse>> LikeFeedAsyncWithHttpInfo(string? feedId);

    FeedSaveResponse? SaveFeed(string? feedId);
    ApiResponse<FeedSaveResponse> SaveFeedWithHttpInfo(string? feedId);
    Task<FeedSaveResponse?> SaveFeedAsync(string? feedId);
    Task<ApiResponse<FeedSaveResponse>> SaveFeedAsyncWithHttpInfo(string? feedId);

    FeedTagResponse? TagFeed(string? feedId, string? tagType);
    ApiResponse<FeedTagResponse> TagFeedWithHttpInfo(string? feedId, string? tagType);
    Task<FeedTagResponse?> TagFeedAsync(string? feedId, string? tagType);
    Task<ApiResponse<FeedTagResponse>> TagFeedAsyncWithHttpInfo(string? feedId, string? tagType);

    InlineResponse200? UnlikeFeed(string? feedId);
    ApiResponse<InlineResponse200> UnlikeFeedWithHttpInfo(string? feedId);
    Task<InlineResponse200?> UnlikeFeedAsync(string? feedId);
    Task<ApiResponse<InlineResponse200>> UnlikeFeedAsyncWithHttpInfo(string? feedId);

    InlineResponse200? UnsaveFeed(string? feedId);
    ApiResponse<InlineResponse200> UnsaveFeedWithHttpInfo(string? feedId);
    Task<InlineResponse200?> UnsaveFeedAsync(string? feedId);
    Task<ApiResponse<InlineResponse200>> UnsaveFeedAsyncWithHttpInfo(string? feedId);

    InlineResponse200? UntagFeed(string? feedId, string? tagType);
    ApiResponse<InlineResponse200> UntagFeedWithHttpInfo(string? feedId, string? tagType);
    Task<InlineResponse200?> UntagFeedAsync(string? feedId, string? tagType);
    Task<ApiResponse<InlineResponse200>> UntagFeedAsyncWithHttpInfo(string? feedId, string? tagType);
}

/// <inheritdoc cref="IFeedApi"/>
public class FeedApi(Configuration? configuration = null) : RestApi(configuration), IFeedApi
{
    private static class Operations
    {
        public static readonly Operation<FeedCreateResponse> CreateFeed = new("POST /feed", "body", Credentials.WithoutKey);
        public static readonly Operation<InlineResponse200> DeleteFeed = new("DELETE /feed/{feedId}", "feedId", Credentials.WithoutKey);
        public static readonly Operation<FeedLikeDataResponse> GetFeedLikeData =
            new("GET /feed/{feedId}/like?nextCursor&limit", "feedId, limit, nextCursor?", Credentials.WithoutKey);
        public static readonly Operation<FeedListResponse> GetFeeds =
            new("GET /feed?type&nextCursor&limit", "type, limit, nextCursor?", Credentials.WithoutKey);
        public static readonly Operation<FeedListResponse> GetUserFeeds =
            new("GET /feed/user/{userId}?nextCursor&limit", "userId, limit, nextCursor?", Credentials.WithoutKey);
        public static readonly Operation<FeedLikeResponse> LikeFeed = new("POST /feed/{feedId}/like", "feedId", Credentials.WithoutKey);
        public static readonly Operation<FeedSaveResponse> SaveFeed = new("POST /feed/{feedId}/save", "feedId", Credentials.WithoutKey);
        public static readonly Operation<FeedTagResponse> TagFeed = new("POST /feed/{feedId}/tag?tagType", "feedId, tagType", Credentials.WithoutKey);
        public static readonly Operation<InlineResponse200> UnlikeFeed = new("DELETE /feed/{feedId}/like", "feedId", Credentials.WithoutKey);
        public static readonly Operation<InlineResponse200> UnsaveFeed = new("DELETE /feed/{feedId}/save", "feedId", Credentials.WithoutKey);
        public static readonly Operation<InlineResponse200> UntagFeed =
            new("DELETE /feed/{feedId}/tag?tagType", "feedId, tagType", Credentials.WithoutKey);
    }

    public FeedCreateResponse? CreateFeed(FeedCreate? body) => Call(Operations.CreateFeed, body).Data;
    public ApiResponse<FeedCreateResponse> CreateFeedWithHttpInfo(FeedCreate? body) => Call(Operations.CreateFeed, body);
    public Task<FeedCreateResponse?> CreateFeedAsync(FeedCreate? body) => Data(CallAsync(Operations.CreateFeed, body));
    public Task<ApiResponse<FeedCreateResponse>> CreateFeedAsyncWithHttpInfo(FeedCreate? body) => CallAsync(Operations.CreateFeed, body);

    public InlineResponse200? DeleteFeed(string? feedId) => Call(Operations.DeleteFeed, feedId).Data;
    public ApiResponse<InlineResponse200> DeleteFeedWithHttpInfo(string? feedId) => Call(Operations.DeleteFeed, feedId);
    public Task<InlineResponse200?> DeleteFeedAsync(string? feedId) => Data(CallAsync(Operations.DeleteFeed, feedId));
    public Task<ApiResponse<InlineResponse200>> DeleteFeedAsyncWithHttpInfo(string? feedId) => CallAsync(Operations.DeleteFeed, feedId);

    public FeedLikeDataResponse? GetFeedLikeData(string? feedId, decimal? limit, string? nextCursor = null) =>
        Call(Operations.GetFeedLikeData, feedId, limit, nextCursor).Data;
    public ApiResponse<FeedLikeDataResponse> GetFeedLikeDataWithHttpInfo(string? feedId, decimal? limit, string? nextCursor = null) =>
        Call(Operations.GetFeedLikeData, feedId, limit, nextCursor);
    public Task<FeedLikeDataResponse?> GetFeedLikeDataAsync(string? feedId, decimal? limit, string? nextCursor = null) =>
        Data(CallAsync(Operations.GetFeedLikeData, feedId, limit, nextCursor));
    public Task<ApiResponse<FeedLikeDataResponse>> GetFeedLikeDataAsyncWithHttpInfo(string? feedId, decimal? limit, string? nextCursor = null) =>
        CallAsync(Operations.GetFeedLikeData, feedId, limit, nextCursor);

    public FeedListResponse? GetFeeds(string? type, decimal? limit, string? nextCursor = null) =>
        Call(Operations.GetFeeds, type, limit, nextCursor).Data;
    public ApiResponse<FeedListResponse> GetFeedsWithHttpInfo(string? type, decimal? limit, string? nextCursor = null) =>
        Call(Operations.GetFeeds, type, limit, nextCursor);
    public Task<FeedListResponse?> GetFeedsAsync(string? type, decimal? limit, string? nextCursor = null) =>
        Data(CallAsync(Operations.GetFeeds, type, limit, nextCursor));
    public Task<ApiResponse<FeedListResponse>> GetFeedsAsyncWithHttpInfo(string? type, decimal? limit, string? nextCursor = null) =>
        CallAsync(Operations.GetFeeds, type, limit, nextCursor);

    public FeedListResponse? GetUserFeeds(string? userId, decimal? limit, string? nextCursor = null) =>
        Call(Operations.GetUserFeeds, userId, limit, nextCursor).Data;
    public ApiResponse<FeedListResponse> GetUserFeedsWithHttpInfo(string? userId, decimal? limit, string? nextCursor = null) =>
        Call(Operations.GetUserFeeds, userId, limit, nextCursor);
    public Task<FeedListResponse?> GetUserFeedsAsync(string? userId, decimal? limit, string? nextCursor = null) =>
        Data(CallAsync(Operations.GetUserFeeds, userId, limit, nextCursor));
    public Task<ApiResponse<FeedListResponse>> GetUserFeedsAsyncWithHttpInfo(string? userId, decimal? limit, string? nextCursor = null) =>
        CallAsync(Operations.GetUserFeeds, userId, limit, nextCursor);

    public FeedLikeResponse? LikeFeed(string? feedId) => Call(Operations.LikeFeed, feedId).Data;
    public ApiResponse<FeedLikeResponse> LikeFeedWithHttpInfo(string? feedId) => Call(Operations.LikeFeed, feedId);
    public Task<FeedLikeResponse?> LikeFeedAsync(string? feedId) => Data(CallAsync(Operations.LikeFeed, feedId));
    public Task<ApiResponse<FeedLikeResponse>> LikeFeedAsyncWithHttpInfo(string? feedId) => CallAsync(Operations.LikeFeed, feedId);

    public FeedSaveResponse? SaveFeed(string? feedId) => Call(Operations.SaveFeed, feedId).Data;
    public ApiResponse<FeedSaveResponse> SaveFeedWithHttpInfo(string? feedId) => Call(Operations.SaveFeed, feedId);
    public Task<FeedSaveResponse?> SaveFeedAsync(string? feedId) => Data(CallAsync(Operations.SaveFeed, feedId));
    public Task<ApiResponse<FeedSaveResponse>> SaveFeedAsyncWithHttpInfo(string? feedId) => CallAsync(Operations.SaveFeed, feedId);

    public FeedTagResponse? TagFeed(string? feedId, string? tagType) => Call(Operations.TagFeed, feedId, tagType).Data;
    public ApiResponse<FeedTagResponse> TagFeedWithHttpInfo(string? feedId, string? tagType) => Call(Operations.TagFeed, feedId, tagType);
    public Task<FeedTagResponse?> TagFeedAsync(string? feedId, string? tagType) => Data(CallAsync(Operations.TagFeed, feedId, tagType));
    public Task<ApiResponse<FeedTagResponse>> TagFeedAsyncWithHttpInfo(string? feedId, string? tagType) =>
        CallAsync(Operations.TagFeed, feedId, tagType);

    public InlineResponse200? UnlikeFeed(string? feedId) => Call(Operations.UnlikeFeed, feedId).Data;
    public ApiResponse<InlineResponse200> UnlikeFeedWithHttpInfo(string? feedId) => Call(Operations.UnlikeFeed, feedId);
    public Task<InlineResponse200?> UnlikeFeedAsync(string? feedId) => Data(CallAsync(Operations.UnlikeFeed, feedId));
    public Task<ApiResponse<InlineResponse200>> UnlikeFeedAsyncWithHttpInfo(string? feedId) => CallAsync(Operations.UnlikeFeed, feedId);

    public InlineResponse200? UnsaveFeed(string? feedId) => Call(Operations.UnsaveFeed, feedId).Data;
    public ApiResponse<InlineResponse200> UnsaveFeedWithHttpInfo(string? feedId) => Call(Operations.UnsaveFeed, feedId);
    public Task<InlineResponse200?> UnsaveFeedAsync(string? feedId) => Data(CallAsync(Operations.UnsaveFeed, feedId));
    public Task<ApiResponse<InlineResponse200>> UnsaveFeedAsyncWithHttpInfo(string? feedId) => CallAsync(Operations.UnsaveFeed, feedId);

    public InlineResponse200? UntagFeed(string? feedId, string? tagType) => Call(Operations.UntagFeed, feedId, tagType).Data;
    public ApiResponse<InlineResponse200> UntagFeedWithHttpInfo(string? feedId, string? tagType) => Call(Operations.UntagFeed, feedId, tagType);
    public Task<InlineResponse200?> UntagFeedAsync(string? feedId, string? tagType) => Data(CallAsync(Operations.UntagFeed, feedId, tagType));
    public Task<ApiResponse<InlineResponse200>> UntagFeedAsyncWithHttpInfo(string? feedId, string? tagType) =>
        CallAsync(Operations.UntagFeed, feedId, tagType);
}
