using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

/// <summary>An unlockable item and a user's progress toward it.</summary>
public class Reward(
    string? rewardId = null, string? rewardType = null, string? rewardItemId = null, string? assetAddress = null,
    decimal? totalActionsRequired = null, decimal? currentActionsMet = null, bool? claimed = null, decimal? updated = null) : ApiModel<Reward>
{
    public string? RewardId { get; set; } = rewardId;
    public string? RewardType { get; set; } = rewardType;
    public string? RewardItemId { get; set; } = rewardItemId;
    public string? AssetAddress { get; set; } = assetAddress;
    public decimal? TotalActionsRequired { get; set; } = totalActionsRequired;
    public decimal? CurrentActionsMet { get; set; } = currentActionsMet;
    public bool? Claimed { get; set; } = claimed;
    public decimal? Updated { get; set; } = updated;
}
