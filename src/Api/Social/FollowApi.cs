using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Who follows whom.</summary>
public interface IFollowApi : IApiAccessor
{
    InlineResponse200? FollowUser(string? userId);
    ApiResponse<InlineResponse200> FollowUserWithHttpInfo(string? userId);
    Task<InlineResponse200?> FollowUserAsync(string? userId);
    Task<ApiResponse<InlineResponse200>> FollowUserAsyncWithHttpInfo(string? userId);

    FollowGetResponse? GetFollowers(string? userId, string? followeeId = null);
    ApiResponse<FollowGetResponse> GetFollowersWithHttpInfo(string? userId, string? followeeId = null);
    Task<FollowGetResponse?> GetFollowersAsync(string? userId, string? followeeId = null);
    Task<ApiResponse<FollowGetResponse>> GetFollowersAsyncWithHttpInfo(string? userId, string? followeeId = null);

    FollowGetResponse? GetRecommendedFollows(string? type = null);
    ApiResponse<FollowGetResponse> GetRecommendedFollowsWithHttpInfo(string? type = null);
    Task<FollowGetResponse?> GetRecommendedFollowsAsync(string? type = null);
    Task<ApiResponse<FollowGetResponse>> GetRecommendedFollowsAsyncWithHttpInfo(string? type = null);

    InlineResponse200? UnFollowUser(string? userId);
    ApiResponse<InlineResponse200> UnFollowUserWithHttpInfo(string? userId);
    Task<InlineResponse200?> UnFollowUserAsync(string? userId);
    Task<ApiResponse<InlineResponse200>> UnFollowUserAsyncWithHttpInfo(string? userId);
}

/// <inheritdoc cref="IFollowApi"/>
public class FollowApi(Configuration? configuration = null) : RestApi(configuration), IFollowApi
{
    private static class Operations
    {
        public static readonly Operation<InlineResponse200> FollowUser = new("POST /follow/{userId}", "userId", Credentials.WithoutKey);
        public static readonly Operation<FollowGetResponse> GetFollowers =
            new("GET /follow?userId&followeeId", "userId, followeeId?", Credentials.WithoutKey);
        public static readonly Operation<FollowGetResponse> GetRecommendedFollows =
            new("GET /follow/recommend?type", "type?", Credentials.WithoutKey);
        public static readonly Operation<InlineResponse200> UnFollowUser = new("DELETE /follow/{userId}", "userId", Credentials.WithoutKey);
    }

    public InlineResponse200? FollowUser(string? userId) => Call(Operations.FollowUser, userId).Data;
    public ApiResponse<InlineResponse200> FollowUserWithHttpInfo(string? userId) => Call(Operations.FollowUser, userId);
    public Task<InlineResponse200?> FollowUserAsync(string? userId) => Data(CallAsync(Operations.FollowUser, userId));
    public Task<ApiResponse<InlineResponse200>> FollowUserAsyncWithHttpInfo(string? userId) => CallAsync(Operations.FollowUser, userId);

    public FollowGetResponse? GetFollowers(string? userId, string? followeeId = null) => Call(Operations.GetFollowers, userId, followeeId).Data;
    public ApiResponse<FollowGetResponse> GetFollowersWithHttpInfo(string? userId, string? followeeId = null) =>
        Call(Operations.GetFollowers, userId, followeeId);
    public Task<FollowGetResponse?> GetFollowersAsync(string? userId, string? followeeId = null) =>
        Data(CallAsync(Operations.GetFollowers, userId, followeeId));
    public Task<ApiResponse<FollowGetResponse>> GetFollowersAsyncWithHttpInfo(string? userId, string? followeeId = null) =>
        CallAsync(Operations.GetFollowers, userId, followeeId);

    public FollowGetResponse? GetRecommendedFollows(string? type = null) => Call(Operations.GetRecommendedFollows, type).Data;
    public ApiResponse<FollowGetResponse> GetRecommendedFollowsWithHttpInfo(string? type = null) => Call(Operations.GetRecommendedFollows, type);
    public Task<FollowGetResponse?> GetRecommendedFollowsAsync(string? type = null) => Data(CallAsync(Operations.GetRecommendedFollows, type));
    public Task<ApiResponse<FollowGetResponse>> GetRecommendedFollowsAsyncWithHttpInfo(string? type = null) =>
        CallAsync(Operations.GetRecommendedFollows, type);

    public InlineResponse200? UnFollowUser(string? userId) => Call(Operations.UnFollowUser, userId).Data;
    public ApiResponse<InlineResponse200> UnFollowUserWithHttpInfo(string? userId) => Call(Operations.UnFollowUser, userId);
    public Task<InlineResponse200?> UnFollowUserAsync(string? userId) => Data(CallAsync(Operations.UnFollowUser, userId));
    public Task<ApiResponse<InlineResponse200>> UnFollowUserAsyncWithHttpInfo(string? userId) => CallAsync(Operations.UnFollowUser, userId);
}
