/*
 * Fetches a user's activity, tags, counters and rewards in two interchangeable ways.
 * SocialUserDataRepository gets activity of mixed kinds in one answer and sorts it out by the type
 * of each item, while the legacy one joins an answer of likes with one of follows. Both make their
 * records with ActivityDataFactory and share the extensions at the end for order and tags.
 * Failures differ by method: activity becomes null, rewards and counters are caught where they are
 * fetched, but a failed request for tags throws to the caller.
 */
using Moxaris.Accounts;
using Moxaris.Components.Social.Model;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using ActivityItemType = Moxaris.Components.Social.Model.IActivityData.ActivityItemType;
using Tag = Moxaris.Components.Social.Model.Tag;

namespace Moxaris.Social;

/// <summary>What the back end knows of a user's activity, tags, counters and rewards.</summary>
public interface ISocialUserDataRepository
{
    /// <summary>The newest first; null after a failure. Times are seconds since 1970.</summary>
    Task<List<ActivityData>?> GetAllAsync(decimal? startTime, decimal? endTime, int limit);

    /// <summary>
    /// Empty when the answer is missing or holds no tags.
    /// </summary>
    Task<List<Tag>> GetUsersTag(string? userId);

    /// <summary>
    /// Null after a failure or without an answer; an empty list means that there are no rewards to
    /// tell of.
    /// </summary>
    Task<List<Reward>?> GetAllRewardStatusAsync();

    /// <summary>
    /// Zero also stands for a counter that is missing or couldn't be fetched, so it doesn't prove
    /// that nothing was counted.
    /// </summary>
    Task<decimal> GetUserStatsCount(string? userId, string statType);
}

/// <summary>Activity of all kinds, for looks that are tagged.</summary>
public sealed class SocialUserDataRepository(IAccountService accountService, ISocialUserApi socialUserApi, IUserV2Api userV2Api) : ISocialUserDataRepository
{
    private const string AllTags = "ALLTAGS";

    private readonly ActivityDataFactory make = new();
    /// <summary>
    /// Starts with a finished task, so that the first request goes out even for a null user id,
    /// which would otherwise match the null here.
    /// </summary>
    private (string? UserId, Task<UserStatsResponse?> Answer) asked = (null, Task.FromResult<UserStatsResponse?>(null));

    public Task<List<ActivityData>?> GetAllAsync(decimal? startTime, decimal? endTime, int limit) => Reported.OrDefault<List<ActivityData>>(async () =>
    {
        var answer = await userV2Api.GetUserActivtyV2Async(await accountService.GetSignedInUserId(), startTime, endTime, limit);
        // A missing answer gives an empty list, not null: SocialUserService keeps an empty list
        // for a while but asks again after null. OfType drops the nulls that Record gives, so
        // fewer entries than the limit may be left.
        return (answer?.Activity ?? []).Select(Record).OfType<ActivityData>().NewestFirst();
    });

    public async Task<List<Tag>> GetUsersTag(string? userId) => (await Stats(userId)).TopTags();

    public async Task<List<Reward>?> GetAllRewardStatusAsync()
    {
        try
        {
            return (await socialUserApi.GetRewardStatusAsync(await accountService.GetSignedInUserId()))?.Rewards;
        }
        catch (Exception exception)
        {
            Engine.Log.Info(exception.Message);
            return null;
        }
    }

    public async Task<decimal> GetUserStatsCount(string? userId, string statType)
    {
        try
        {
            return (await Stats(userId))?.Counts?.Find(count => count.CountType == statType)?.Count ?? 0;
        }
        catch (Exception exception)
        {
            Engine.Log.Info(exception.Message);
            return 0;
        }
    }

    /// <summary>Tags and counters come in one answer, which those share who ask at the same time.</summary>
    private Task<UserStatsResponse?> Stats(string? userId)
    {
        // Only a request still under way is shared, so this is no cache: tags and a counter asked
        // for together cost one call, and a counter asked for after the answer costs another. A
        // failed task is completed too and isn't reused, but those who already share it all get
        // its failure. No await may come between the check and the assignment, or two callers
        // could both ask.
        if (asked.UserId != userId || asked.Answer.IsCompleted) asked = (userId, socialUserApi.TagsUserAsync(userId));
        return asked.Answer;
    }

    /// <summary>
    /// Null for items that aren't shown. A leaderboard place with TagType null or "ALLTAGS" fails
    /// its pattern and falls through to the last case; any other type makes a record.
    /// </summary>
    private ActivityData? Record(AnyOfActivityResponseV2ActivityItems? item) => item switch
    {
        FeedTagActivityResponse tag => make.CreateActivityTag(ActivityItemType.NewUserTag, tag),
        FollowActivityResponseV2 follow => make.CreateActivityFollowV2(ActivityItemType.NewUserFollow, follow),
        RewardActivity reward => make.CreateActivityUnlockable(ActivityItemType.NewUnlockableTag, reward),
        LeaderboardActivity { TagType: not (null or AllTags) } place => make.CreateActivityTopLeaderboard(ActivityItemType.NewTopLeaderboardTag, place),
        ThriftActivity thrift => make.CreateActivityThrift(ActivityItemType.NewThrift, thrift),
        FeedThriftActivity thrift => make.CreateActivityThriftingFeed(ActivityItemType.ThriftingFeed, thrift),
        _ => null,
    };
}

/// <summary>Likes and follows, for looks that are liked. It knows no rewards.</summary>
public sealed class LegacySocialUserDataRepository(IAccountService accountService, ISocialUserApi socialUserApi) : ISocialUserDataRepository
{
    private const string ActivityFollowType = "follow";

    private readonly ActivityDataFactory make = new();

    public Task<List<ActivityData>?> GetAllAsync(decimal? startTime, decimal? endTime, int limit) => Reported.OrDefault<List<ActivityData>>(async () =>
    {
        var userId = await accountService.GetSignedInUserId();
        // Both run at once, and when either fails, the whole list counts as failed. The limit goes
        // to each, so a limit of 25 can bring 50 entries. WhenAll keeps the order of its
        // arguments: likes at 0, follows at 1.
        var answers = await Task.WhenAll(
            socialUserApi.GetUserActivtyAsync(userId, startTime, endTime, limit),
            socialUserApi.GetUserActivtyAsync(userId, startTime, endTime, limit, ActivityFollowType));
        var likes = (answers[0]?.Activity ?? []).Select(item => make.CreateActivityLike(ActivityItemType.NewUserLike, item));
        var follows = (answers[1]?.FollowingActivity ?? []).Select(item => make.CreateActivityFollow(ActivityItemType.NewUserFollow, item));
        // Likes go first, so they precede follows of the same time.
        return likes.Concat(follows).NewestFirst();
    });

    /// <summary>
    /// Asks anew on each call, as no counters are read here that could share the answer.
    /// </summary>
    public async Task<List<Tag>> GetUsersTag(string? userId) => (await socialUserApi.TagsUserAsync(userId)).TopTags();

    public Task<List<Reward>?> GetAllRewardStatusAsync()
    {
        CrashReporter.Log("[LegacySocialUserDataRepository] GetAllRewardStatus API is not available for this data repository, will return empty",
            LogSeverity.Log);
        // Empty rather than null, so that callers don't take it for a failure.
        return Task.FromResult<List<Reward>?>([]);
    }

    public Task<decimal> GetUserStatsCount(string? userId, string statType) => Task.FromResult(0m);
}

internal static class SocialAnswers
{
    /// <summary>What has no time comes last; of equal times, what came first.</summary>
    public static List<ActivityData> NewestFirst(this IEnumerable<ActivityData> activity) => [.. activity.OrderByDescending(item => item.Created)];

    /// <summary>
    /// Keeps the order of the answer; nothing is sorted or cut off here.
    /// </summary>
    public static List<Tag> TopTags(this UserStatsResponse? stats) => [.. stats?.Tags?.Select(tag => new Tag(tag.TagType, tag.Count)) ?? []];
}
