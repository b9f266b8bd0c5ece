using Moxaris.Closet;
using Moxaris.Services.Api;
using Moxaris.Social;
using Progress = Moxaris.Services.Model.Reward;

namespace Moxaris.Service.Rewards;

/// <summary>What can be earned, as the experiment service lists it.</summary>
public sealed class Reward
{
    /// <summary>The pieces that it opens.</summary>
    public string[]? AssetIds;
    public string? RewardId;
    public string? CreatorUsername;
    public string? AssetDescription;
}

public interface IRewardsRepository
{
    Task<List<Reward>> FetchAllRewards();

    /// <summary>Claims it. Null after a failure.</summary>
    Task<Progress?> UpdateRewardStatusAsync(string rewardId, string userId);
}

public interface IRewardsService
{
    /// <summary>The pieces that belong to rewards.</summary>
    Task<List<string>> FetchAllRewards();

    /// <summary>How far the user has come with each; null when that can't be had.</summary>
    Task<List<Progress>?> GetAllRewardStatusAsync();

    /// <summary>Claims it. An empty record after a failure.</summary>
    Task<Progress> UpdateRewardStatusAsync(string rewardId, string userId);
}

public sealed class RewardsRepository(IRewardApi rewardApi, IClosetService closetService, ISocialUserService socialUserService) : IRewardsRepository
{
    private List<Reward> cachedAllRewards = [];

    public Task<List<Reward>> FetchAllRewards()
    {
        if (cachedAllRewards.Count > 0) return Task.FromResult(cachedAllRewards);
        try
        {
            cachedAllRewards = [.. DynamicConfigResolver.GetDynamicConfig<List<Reward>>("unlockables_config", "rewards_v1")];
        }
        catch (Exception)
        {
            CrashReporter.LogError(" RewardsRepository failed to unlockable data ");
        }
        return Task.FromResult(cachedAllRewards);
    }

    public Task<Progress?> UpdateRewardStatusAsync(string rewardId, string userId) => Reported.OrDefault(async () =>
    {
        try
        {
            return await LostAnswer.Replace<Progress?>(
                () => rewardApi.UpdateRewardStatusAsync(rewardId, userId),
                async () => (await socialUserService.GetAllRewardStatusAsync())?.Find(reward => reward.RewardId == rewardId && reward.Claimed == true));
        }
        finally
        {
            // Also after a failure: it may have arrived. Whoever lists clothes hears of it once the closet is read.
            closetService.Forget();
            CrashReporter.GuardAsync(closetService.GetClosetItems).Forget();
        }
    });
}

public sealed class RewardsService(IRewardsRepository repository, ISocialUserService socialUserService) : IRewardsService
{
    public async Task<List<string>> FetchAllRewards() => [.. (await repository.FetchAllRewards()).SelectMany(reward => reward.AssetIds ?? [])];

    public Task<List<Progress>?> GetAllRewardStatusAsync() => socialUserService.GetAllRewardStatusAsync();

    public async Task<Progress> UpdateRewardStatusAsync(string rewardId, string userId) => await repository.UpdateRewardStatusAsync(rewardId, userId) ?? new();
}
