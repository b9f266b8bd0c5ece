/*
 * Counts a user's actions towards rewards, lists the progress and hands out the item once a reward
 * is earned. Step writes the raw counts to reward_progress, and the Progress query reads them back
 * for both the list and Claim. A claimed reward is frozen: Step passes over it, and claiming it
 * again changes nothing.
 */
using Dapper;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.People;

/// <summary>Items that a user unlocks by doing something often enough.</summary>
internal static class Rewards
{
    private sealed class Reward
    {
        public string RewardId { get; init; } = "";
        public string RewardType { get; init; } = "";
        public string RewardItemId { get; init; } = "";
        public string? AssetAddress { get; init; }
        public long TotalActionsRequired { get; init; }
        public long CurrentActionsMet { get; init; }
        public bool Claimed { get; init; }
        public long? Updated { get; init; }
    }

    /// <summary>
    /// The user is filtered inside the joined subquery, so rewards that the user hasn't begun stay
    /// in the list with 0 actions. The count is capped only here: 5 stored actions of 3 required
    /// show as 3, and after one is taken back the stored 4 still show as 3.
    /// </summary>
    private const string Progress =
        """
        select rewardId, rewardType, rewardItemId, assetAddress, totalActionsRequired,
          min(coalesce(currentActionsMet, 0), totalActionsRequired) as currentActionsMet, coalesce(claimed, 0) as claimed, updated
        from rewards left join (select * from reward_progress where userId = @Me) using (rewardId)
        """;

    public static void AddTo(Service social)
    {
        social.Get("/user/{me}/reward", Needs.AccessToken, call =>
            new { Rewards = call.Db.Query<Reward>($"{Progress} order by rewards.rowid", new { call.Me }) });
        social.Patch("/reward/{rewardId}/{me}", Needs.AccessToken, Claim);
    }

    /// <summary>An action counts towards every reward of its type that isn't claimed, until it is taken back.</summary>
    /// <param name="by">1, or -1 when it is taken back.</param>
    public static void Step(Call call, string rewardType, int by) => call.Db.Execute(
        """
        insert into reward_progress (userId, rewardId, currentActionsMet, updated) select @Me, rewardId, 0, @Now from rewards where rewardType = @rewardType
        on conflict do nothing;
        update reward_progress set
          currentActionsMet = max(currentActionsMet + @by, 0),
          completed = iif(currentActionsMet + @by >= totalActionsRequired, coalesce(completed, @Now), null),
          updated = @Now
        from rewards where rewards.rewardId = reward_progress.rewardId and rewardType = @rewardType and userId = @Me and not claimed
        """, new { call.Me, call.Now, rewardType, by });

    private static Reward Claim(Call call)
    {
        var values = new { call.Me, call.Now, rewardId = call["rewardId"] };
        // Called before and after the update, so that the answer carries the new claimed and
        // updated values.
        Reward Find() => call.Db.QueryFirstOrDefault<Reward>($"{Progress} where rewardId = @rewardId", values) ?? throw Refusal.Unknown("reward");
        var reward = Find();
        // A repeated claim gets the same answer as the first and writes nothing.
        if (reward.Claimed) return reward;
        // The cap doesn't disturb this test: 4 of 10 is refused, 5 of 5 and 7 of 5 pass.
        if (reward.CurrentActionsMet < reward.TotalActionsRequired) throw new Refusal(409, "This reward is not earned yet");
        call.Db.Execute("update reward_progress set claimed = 1, updated = @Now where userId = @Me and rewardId = @rewardId", values);
        // An item that would collide with one already in the closet is left as it is. The text
        // 'REWARD' stands where bought items have their number.
        call.Db.Execute(
            "insert or ignore into closet_nfts (userId, guid, nftId, updated) values (@Me, @RewardItemId, 'REWARD', @Now)",
            new { call.Me, reward.RewardItemId, call.Now });
        return Find();
    }
}
