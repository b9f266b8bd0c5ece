using Moxaris.Engine.Files;
using Progress = Moxaris.Services.Model.Reward;

namespace Moxaris.Service.Rewards;

/// <summary>A piece that is earned by rating looks, and how far the user has come.</summary>
[Stored("unlockable")]
public sealed class UnlockableData(int index)
{
    public string Id = "";
    public string RewardItemId = "";
    public string AssetId = "";
    public string DesignedBy = "";
    public string Title = "";
    public string Description = "";
    public int TotalTaskItems;
    public int CompletedTaskItems;
    public bool? Claimed;
    public decimal? Updated;
    public int Index = index;

    public bool IsEarned => CompletedTaskItems >= TotalTaskItems;

    public void SetData(string displayName, string assetId, Progress reward, Reward statsigReward)
    {
        (Id, RewardItemId, AssetId, Title) = (reward.RewardId ?? "", reward.RewardItemId ?? "", assetId, displayName);
        (DesignedBy, Description) = (statsigReward.CreatorUsername ?? "", statsigReward.AssetDescription ?? "");
        (TotalTaskItems, CompletedTaskItems) = ((int)(reward.TotalActionsRequired ?? 0), (int)(reward.CurrentActionsMet ?? 0));
        (Claimed, Updated) = (reward.Claimed, reward.Updated);
    }

    /// <summary>Takes over how far the user has come by now. What is claimed stays claimed, whatever an older answer says.</summary>
    public UnlockableData Update(UnlockableData newer)
    {
        (TotalTaskItems, CompletedTaskItems, Updated, Claimed) = (newer.TotalTaskItems,
            newer.CompletedTaskItems, newer.Updated, Claimed == true ? true : newer.Claimed);
        return this;
    }
}
