using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Things that users unlock.</summary>
public interface IRewardApi : IApiAccessor
{
    /// <summary>Claims the reward.</summary>
    Reward? UpdateRewardStatus(string? rewardId, string? userId);
    ApiResponse<Reward> UpdateRewardStatusWithHttpInfo(string? rewardId, string? userId);
    Task<Reward?> UpdateRewardStatusAsync(string? rewardId, string? userId);
    Task<ApiResponse<Reward>> UpdateRewardStatusAsyncWithHttpInfo(string? rewardId, string? userId);
}

/// <inheritdoc cref="IRewardApi"/>
public class RewardApi(Configuration? configuration = null) : RestApi(configuration), IRewardApi
{
    private static class Operations
    {
        public static readonly Operation<Reward> UpdateRewardStatus =
            new("PATCH /reward/{rewardId}/{userId}", "rewardId, userId", Credentials.WithoutKey);
    }

    public Reward? UpdateRewardStatus(string? rewardId, string? userId) => Call(Operations.UpdateRewardStatus, rewardId, userId).Data;
    public ApiResponse<Reward> UpdateRewardStatusWithHttpInfo(string? rewardId, string? userId) =>
        Call(Operations.UpdateRewardStatus, rewardId, userId);
    public Task<Reward?> UpdateRewardStatusAsync(string? rewardId, string? userId) =>
        Data(CallAsync(Operations.UpdateRewardStatus, rewardId, userId));
    public Task<ApiResponse<Reward>> UpdateRewardStatusAsyncWithHttpInfo(string? rewardId, string? userId) =>
        CallAsync(Operations.UpdateRewardStatus, rewardId, userId);
}
