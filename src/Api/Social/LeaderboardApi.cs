using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Who got most tags of a type.</summary>
public interface ILeaderboardApi : IApiAccessor
{
    LeaderboardResponse? GetLeaderboard(string? tagType);
    ApiResponse<LeaderboardResponse> GetLeaderboardWithHttpInfo(string? tagType);
    Task<LeaderboardResponse?> GetLeaderboardAsync(string? tagType);
    Task<ApiResponse<LeaderboardResponse>> GetLeaderboardAsyncWithHttpInfo(string? tagType);
}

/// <inheritdoc cref="ILeaderboardApi"/>
public class LeaderboardApi(Configuration? configuration = null) : RestApi(configuration), ILeaderboardApi
{
    private static class Operations
    {
        public static readonly Operation<LeaderboardResponse> GetLeaderboard = new("GET /leaderboard?tagType", "tagType", Credentials.WithoutKey);
    }

    public LeaderboardResponse? GetLeaderboard(string? tagType) => Call(Operations.GetLeaderboard, tagType).Data;
    public ApiResponse<LeaderboardResponse> GetLeaderboardWithHttpInfo(string? tagType) => Call(Operations.GetLeaderboard, tagType);
    public Task<LeaderboardResponse?> GetLeaderboardAsync(string? tagType) => Data(CallAsync(Operations.GetLeaderboard, tagType));
    public Task<ApiResponse<LeaderboardResponse>> GetLeaderboardAsyncWithHttpInfo(string? tagType) => CallAsync(Operations.GetLeaderboard, tagType);
}
