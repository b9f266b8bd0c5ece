using Moxaris.Accounts;
using Moxaris.Components.Social.Model;
using Moxaris.Engine.Files;
using Moxaris.Services.Model;
using ActivityItemType = Moxaris.Components.Social.Model.IActivityData.ActivityItemType;
using Tag = Moxaris.Components.Social.Model.Tag;

namespace Moxaris.Social;

/// <summary>What happened to the user's looks, designs and account, and how a user is rated.</summary>
public interface ISocialUserService
{
    /// <summary>The newest first; null when it can't be had. Times are seconds since 1970.</summary>
    Task<IReadOnlyList<ActivityData>?> GetAllUsersActivity(decimal? startTime, decimal? endTime, int limit);

    Task<IReadOnlyList<Tag>> GetAllUsersTopTags(string? userId);

    /// <summary>Whether something of that kind happened since the user last looked.</summary>
    /// <param name="since">Nothing older counts, in seconds since 1970.</param>
    Task<bool> HasFreshMessage(ActivityItemType type, decimal since = 0);

    /// <summary>The user has looked: nothing is new any more.</summary>
    Task VisualizeMessages();

    bool IsFreshMessage(ActivityData data);

    Task<List<Reward>?> GetAllRewardStatusAsync();

    Task<decimal> GetUserStatsCount(string? userId, string statType);
}

/// <summary>When somebody last looked at the activity on this device, in seconds since 1970.</summary>
[Stored("LastViewTimestampState")]
public sealed class LastViewTimestampState
{
    public decimal? lastViewTimestamp;
}

public sealed class SocialUserService : ISocialUserService
{
    /// <summary>Nothing older counts as new.</summary>
    private const decimal StartTime = 1678305731;
    private const int FreshItems = 25;
    private const int SecondsToSaveValidCache = 5;
    private const string UsersActivityCacheId = "getallusersactivity";

    private readonly ISocialUserDataRepository socialUserDataRepository;
    private readonly MoxarisAppStateManager states;
    private readonly TimeProvider time;
    private RuntimeCache runtimeCache;

    /// <summary>When the latest of what is listed happened.</summary>
    private decimal? latest;

    public SocialUserService(ISocialUserDataRepository socialUserDataRepository,
        MoxarisAppStateManager states, IAccountService account, TimeProvider? time = null)
    {
        (this.socialUserDataRepository, this.states, this.time) = (socialUserDataRepository, states, time ?? TimeProvider.System);
        runtimeCache = new(this.time);
        // The next user gets another one, so that late answers go to whom they belong.
        account.UserChanged += () => (runtimeCache, latest) = (new(this.time), null);
    }

    private decimal Now => time.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>Whoever never looked finds everything new.</summary>
    private decimal LastView => states.GetState<LastViewTimestampState>(StateNames.LastViewTimestamp)?.lastViewTimestamp ?? 0;

    public async Task<IReadOnlyList<ActivityData>?> GetAllUsersActivity(decimal? startTime, decimal? endTime, int limit)
    {
        var own = runtimeCache;
        if (own.TryGetValidRecord<List<ActivityData>>(UsersActivityCacheId, out var known)) return known;
        var activity = await socialUserDataRepository.GetAllAsync(startTime, endTime, limit);
        if (own.TryGetValidRecord<List<ActivityData>>(UsersActivityCacheId, out known)) return known;
        // After a failure, the next one who asks tries again.
        if (activity == null || own != runtimeCache) return activity;
        own.RegisterRecord(UsersActivityCacheId, activity, SecondsToSaveValidCache);
        latest = activity.Max(item => (decimal?)item.Created);
        return activity;
    }

    public async Task<IReadOnlyList<Tag>> GetAllUsersTopTags(string? userId) => await socialUserDataRepository.GetUsersTag(userId);

    public async Task<bool> HasFreshMessage(ActivityItemType type, decimal since = 0) => await GetAllUsersActivity(StartTime, Now, FreshItems) is { } items
        && items.Any(item => IsFreshMessage(item) && item.Created > since && (type == ActivityItemType.None || item.ActivityType == type));

    public Task VisualizeMessages()
    {
        // The list is a few seconds old: what has happened since is still new.
        states.SetPermanentState(StateNames.LastViewTimestamp, new LastViewTimestampState { lastViewTimestamp = latest ?? Now });
        return Task.CompletedTask;
    }

    public bool IsFreshMessage(ActivityData data) => data.Created > LastView;

    public async Task<List<Reward>?> GetAllRewardStatusAsync()
    {
        try
        {
            return await socialUserDataRepository.GetAllRewardStatusAsync();
        }
        catch (Exception exception)
        {
            Engine.Log.Info("[SocialUserService] GetAllRewardsStatusAsync: " + exception.Message);
            return null;
        }
    }

    public Task<decimal> GetUserStatsCount(string? userId, string statType) => socialUserDataRepository.GetUserStatsCount(userId, statType);
}
