/*
 * Answers requests for activity with random entries, and the other requests with an empty list or
 * 0. It keeps no state between calls, and each task it returns is already completed.
 */
using Moxaris.Accounts;
using Moxaris.Components.Social.Model;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using ActivityItemType = Moxaris.Components.Social.Model.IActivityData.ActivityItemType;
using Tag = Moxaris.Components.Social.Model.Tag;

namespace Moxaris.Social;

/// <summary>Activity made up at random, for scenes and tests without a back end.</summary>
public sealed class MockSocialUserDataRepository : ISocialUserDataRepository
{
    private static readonly ActivityItemType[] Kinds = [ActivityItemType.NewAppUser, ActivityItemType.NewUserFollow, ActivityItemType.NewUserLike];
    /// <summary>
    /// One of these is drawn for each call, as the number of entries.
    /// </summary>
    private static readonly int[] Sizes = [3, 10, 25, 150];

    /// <summary>
    /// startTime and limit play no part, so a limit of 20 can still bring 150 entries. All entries
    /// of an answer carry the same endTime, and their ids count from 0 in each call, so two answers
    /// share ids.
    /// </summary>
    public Task<List<ActivityData>?> GetAllAsync(decimal? startTime, decimal? endTime, int limit) => Task.FromResult<List<ActivityData>?>(
    [
        .. Enumerable.Range(0, Random.Shared.GetItems(Sizes, 1)[0]).Select(number => new ActivityData(
            Random.Shared.GetItems(Kinds, 1)[0], number + "_ Mock Id", number + "_ Sender Id ", null, number + "_ Receiver Id ", endTime, null)),
    ]);

    public Task<List<Tag>> GetUsersTag(string? userId)
    {
        CrashReporter.Log("[MockSocialUserDataRepository] GetUsersTag is not implemented in this data repository, will return empty", LogSeverity.Log);
        return Task.FromResult<List<Tag>>([]);
    }

    public Task<List<Reward>?> GetAllRewardStatusAsync()
    {
        CrashReporter.Log("[MockSocialUserDataRepository] GetAllRewardStatusAsync is not used from this data repository, will return empty", LogSeverity.Log);
        return Task.FromResult<List<Reward>?>([]);
    }

    public Task<decimal> GetUserStatsCount(string? userId, string statType) => Task.FromResult(0m);
}
