using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>What the social back end knows of one user.</summary>
public interface ISocialUserApi : IApiAccessor
{
    UpdateBlockUserResponse? BlockUser(string? userId, string? type = null);
    ApiResponse<UpdateBlockUserResponse> BlockUserWithHttpInfo(string? userId, string? type = null);
    Task<UpdateBlockUserResponse?> BlockUserAsync(string? userId, string? type = null);
    Task<ApiResponse<UpdateBlockUserResponse>> BlockUserAsyncWithHttpInfo(string? userId, string? type = null);

    UserContactResponse? CheckUserContacts(UserContactRequest? body, string? userId);
    ApiResponse<UserContactResponse> CheckUserContactsWithHttpInfo(UserContactRequest? body, string? userId);
    Task<UserContactResponse?> CheckUserContactsAsync(UserContactRequest? body, string? userId);
    Task<ApiResponse<UserContactResponse>> CheckUserContactsAsyncWithHttpInfo(UserContactRequest? body, string? userId);

    void DeleteUserSocial(string? userId);
    ApiResponse<object> DeleteUserSocialWithHttpInfo(string? userId);
    Task DeleteUserSocialAsync(string? userId);
    Task<ApiResponse<object>> DeleteUserSocialAsyncWithHttpInfo(string? userId);

    GetBidirectionalBlockedUserListResponse? GetBidirectionalBlocking(string? userId, string? type = null);
    ApiResponse<GetBidirectionalBlockedUserListResponse> GetBidirectionalBlockingWithHttpInfo(string? userId, string? type = null);
    Task<GetBidirectionalBlockedUserListResponse?> GetBidirectionalBlockingAsync(string? userId, string? type = null);
    Task<ApiResponse<GetBidirectionalBlockedUserListResponse>> GetBidirectionalBlockingAsyncWithHttpInfo(string? userId, string? type = null);

    RewardStatusResponse? GetRewardStatus(string? userId);
    ApiResponse<RewardStatusResponse> GetRewardStatusWithHttpInfo(string? userId);
    Task<RewardStatusResponse?> GetRewardStatusAsync(string? userId);
    Task<ApiResponse<RewardStatusResponse>> GetRewardStatusAsyncWithHttpInfo(string? userId);

    FeedListResponse? GetSaveFeeds(string? userId, string? nextCursor = null, decimal? limit = null);
    ApiResponse<FeedListResponse> GetSaveFeedsWithHttpInfo(string? userId, string? nextCursor = null, decimal? limit = null);
    Task<FeedListResponse?> GetSaveFeedsAsync(string? userId, string? nextCursor = null, decimal? limit = null);
    Task<ApiResponse<FeedListResponse>> GetSaveFeedsAsyncWithHttpInfo(string? userId, string? nextCursor = null, decimal? limit = null);

    ActivityResponse? GetUserActivty(string? userId, decimal? startTime, decimal? endTime, decimal? limit, string? activityType = null);
    ApiResponse<ActivityResponse> GetUserActivtyWithHttpInfo(string? userId, decimal? startTime, decimal? endTime, decimal? limit, string? activityType = null);
    Task<ActivityResponse?> GetUserActivtyAsync(string? userId, decimal? startTime, decimal? endTime, decimal? limit, string? activityType = null);
    Task<ApiResponse<ActivityResponse>> GetUserActivtyAsyncWithHttpInfo(string? userId, decimal? startTime, decimal? endTime, decimal? limit, string? activityType = null);

    UserGetTraitsResponse? GetUserTraits(string? userId, string? startTime = null, string? endTime = null);
    ApiResponse<UserGetTraitsResponse> GetUserTraitsWithHttpInfo(string? userId, string? startTime = null, string? endTime = null);
    Task<UserGetTraitsResponse?> GetUserTraitsAsync(string? userId, string? startTime = null, string? endTime = null);
    Task<ApiResponse<UserGetTraitsResponse>> GetUserTraitsAsyncWithHttpInfo(string? userId, string? startTime = null, string? endTime = null);

    UserStatsResponse? TagsUser(string? userId);
    ApiResponse<UserStatsResponse> TagsUserWithHttpInfo(string? userId);
    Task<UserStatsResponse?> TagsUserAsync(string? userId);
    Task<ApiResponse<UserStatsResponse>> TagsUserAsyncWithHttpInfo(string? userId);
}

/// <inheritdoc cref="ISocialUserApi"/>
public class SocialUserApi(Configuration? configuration = null) : RestApi(configuration), ISocialUserApi
{
    private static class Operations
    {
        public static readonly Operation<UpdateBlockUserResponse> BlockUser =
            new("POST /user/{userId}/block?type", "userId, type?", Credentials.WithoutKey);
        public static readonly Operation<UserContactResponse> CheckUserContacts =
            new("POST /user/{userId}/contact", "body, userId", Credentials.WithoutKey);
        public static readonly Operation<object> DeleteUserSocial = new("DELETE /user/{userId}/social", "userId", Credentials.All);
        public static readonly Operation<GetBidirectionalBlockedUserListResponse> GetBidirectionalBlocking =
            new("GET /user/{userId}/block?type", "userId, type?", Credentials.WithoutKey);
        public static readonly Operation<RewardStatusResponse> GetRewardStatus = new("GET /user/{userId}/reward", "userId", Credentials.WithoutKey);
        public static readonly Operation<FeedListResponse> GetSaveFeeds =
            new("GET /user/{userId}/save/feed?nextCursor&limit", "userId, nextCursor?, limit?", Credentials.WithoutKey);
        public static readonly Operation<ActivityResponse> GetUserActivty =
            new("GET /user/{userId}/activity?startTime&endTime&limit&activityType", "userId, startTime, endTime, limit, activityType?", Credentials.WithoutKey);
        public static readonly Operation<UserGetTraitsResponse> GetUserTraits =
            new("GET /user/{userId}/traits?startTime&endTime", "userId, startTime?, endTime?", Credentials.WithoutKey);
        public static readonly Operation<UserStatsResponse> TagsUser = new("GET /user/{userId}/stats", "userId", Credentials.WithoutKey);
    }

    public UpdateBlockUserResponse? BlockUser(string? userId, string? type = null) => Call(Operations.BlockUser, userId, type).Data;
    public ApiResponse<UpdateBlockUserResponse> BlockUserWithHttpInfo(string? userId, string? type = null) =>
        Call(Operations.BlockUser, userId, type);
    public Task<UpdateBlockUserResponse?> BlockUserAsync(string? userId, string? type = null) => Data(CallAsync(Operations.BlockUser, userId, type));
    public Task<ApiResponse<UpdateBlockUserResponse>> BlockUserAsyncWithHttpInfo(string? userId, string? type = null) =>
        CallAsync(Operations.BlockUser, userId, type);

    public UserContactResponse? CheckUserContacts(UserContactRequest? body, string? userId) => Call(Operations.CheckUserContacts, body, userId).Data;
    public ApiResponse<UserContactResponse> CheckUserContactsWithHttpInfo(UserContactRequest? body, string? userId) =>
        Call(Operations.CheckUserContacts, body, userId);
    public Task<UserContactResponse?> CheckUserContactsAsync(UserContactRequest? body, string? userId) =>
        Data(CallAsync(Operations.CheckUserContacts, body, userId));
    public Task<ApiResponse<UserContactResponse>> CheckUserContactsAsyncWithHttpInfo(UserContactRequest? body, string? userId) =>
        CallAsync(Operations.CheckUserContacts, body, userId);

    public void DeleteUserSocial(string? userId) => Call(Operations.DeleteUserSocial, userId);
    public ApiResponse<object> DeleteUserSocialWithHttpInfo(string? userId) => Call(Operations.DeleteUserSocial, userId);
    public Task DeleteUserSocialAsync(string? userId) => CallAsync(Operations.DeleteUserSocial, userId);
    public Task<ApiResponse<object>> DeleteUserSocialAsyncWithHttpInfo(string? userId) => CallAsync(Operations.DeleteUserSocial, userId);

    public GetBidirectionalBlockedUserListResponse? GetBidirectionalBlocking(string? userId, string? type = null) =>
        Call(Operations.GetBidirectionalBlocking, userId, type).Data;
    public ApiResponse<GetBidirectionalBlockedUserListResponse> GetBidirectionalBlockingWithHttpInfo(string? userId, string? type = null) =>
        Call(Operations.GetBidirectionalBlocking, userId, type);
    public Task<GetBidirectionalBlockedUserListResponse?> GetBidirectionalBlockingAsync(string? userId, string? type = null) =>
        Data(CallAsync(Operations.GetBidirectionalBlocking, userId, type));
    public Task<ApiResponse<GetBidirectionalBlockedUserListResponse>> GetBidirectionalBlockingAsyncWithHttpInfo(string? userId, string? type = null) =>
        CallAsync(Operations.GetBidirectionalBlocking, userId, type);

    public RewardStatusResponse? GetRewardStatus(string? userId) => Call(Operations.GetRewardStatus, userId).Data;
    public ApiResponse<RewardStatusResponse> GetRewardStatusWithHttpInfo(string? userId) => Call(Operations.GetRewardStatus, userId);
    public Task<RewardStatusResponse?> GetRewardStatusAsync(string? userId) => Data(CallAsync(Operations.GetRewardStatus, userId));
    public Task<ApiResponse<RewardStatusResponse>> GetRewardStatusAsyncWithHttpInfo(string? userId) => CallAsync(Operations.GetRewardStatus, userId);

    public FeedListResponse? GetSaveFeeds(string? userId, string? nextCursor = null, decimal? limit = null) =>
        Call(Operations.GetSaveFeeds, userId, nextCursor, limit).Data;
    public ApiResponse<FeedListResponse> GetSaveFeedsWithHttpInfo(string? userId, string? nextCursor = null, decimal? limit = null) =>
        Call(Operations.GetSaveFeeds, userId, nextCursor, limit);
    public Task<FeedListResponse?> GetSaveFeedsAsync(string? userId, string? nextCursor = null, decimal? limit = null) =>
        Data(CallAsync(Operations.GetSaveFeeds, userId, nextCursor, limit));
    public Task<ApiResponse<FeedListResponse>> GetSaveFeedsAsyncWithHttpInfo(string? userId, string? nextCursor = null, decimal? limit = null) =>
        CallAsync(Operations.GetSaveFeeds, userId, nextCursor, limit);

    public ActivityResponse? GetUserActivty(string? userId, decimal? startTime, decimal? endTime, decimal? limit, string? activityType = null) =>
        Call(Operations.GetUserActivty, userId, startTime, endTime, limit, activityType).Data;
    public ApiResponse<ActivityResponse> GetUserActivtyWithHttpInfo(string? userId, decimal? startTime, decimal? endTime, decimal? limit, string? activityType = null) =>
        Call(Operations.GetUserActivty, userId, startTime, endTime, limit, activityType);
    public Task<ActivityResponse?> GetUserActivtyAsync(string? userId, decimal? startTime, decimal? endTime, decimal? limit, string? activityType = null) =>
        Data(CallAsync(Operations.GetUserActivty, userId, startTime, endTime, limit, activityType));
    public Task<ApiResponse<ActivityResponse>> GetUserActivtyAsyncWithHttpInfo(string? userId, decimal? startTime, decimal? endTime, decimal? limit, string? activityType = null) =>
        CallAsync(Operations.GetUserActivty, userId, startTime, endTime, limit, activityType);

    public UserGetTraitsResponse? GetUserTraits(string? userId, string? startTime = null, string? endTime = null) =>
        Call(Operations.GetUserTraits, userId, startTime, endTime).Data;
    public ApiResponse<UserGetTraitsResponse> GetUserTraitsWithHttpInfo(string? userId, string? startTime = null, string? endTime = null) =>
        Call(Operations.GetUserTraits, userId, startTime, endTime);
    public Task<UserGetTraitsResponse?> GetUserTraitsAsync(string? userId, string? startTime = null, string? endTime = null) =>
        Data(CallAsync(Operations.GetUserTraits, userId, startTime, endTime));
    public Task<ApiResponse<UserGetTraitsResponse>> GetUserTraitsAsyncWithHttpInfo(string? userId, string? startTime = null, string? endTime = null) =>
        CallAsync(Operations.GetUserTraits, userId, startTime, endTime);

    public UserStatsResponse? TagsUser(string? userId) => Call(Operations.TagsUser, userId).Data;
    public ApiResponse<UserStatsResponse> TagsUserWithHttpInfo(string? userId) => Call(Operations.TagsUser, userId);
    public Task<UserStatsResponse?> TagsUserAsync(string? userId) => Data(CallAsync(Operations.TagsUser, userId));
    public Task<ApiResponse<UserStatsResponse>> TagsUserAsyncWithHttpInfo(string? userId) => CallAsync(Operations.TagsUser, userId);
}
