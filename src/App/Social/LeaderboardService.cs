using Moxaris.Accounts;
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.Social;

/// <summary>A user's place among those with most tags of a kind.</summary>
/// <param name="thumbUrl">The path of the profile picture, without its host.</param>
public record struct LeaderboardMember(string? userId, string? preferredUsername, decimal? rank, decimal? outfitCount, int tagCount, string thumbUrl)
{
    public LeaderboardMember(Leaderboard entry)
        : this(entry.UserId, entry.PreferredUsername, entry.Rank, entry.OutfitCount, 0, $"/user/{entry.UserId}/profile.png") { }
}

/// <param name="RequestorRank">The place of the signed-in user.</param>
public sealed record LeaderboardData(string? TagType, List<LeaderboardMember> Leaderboard, LeaderboardMember RequestorRank)
{
    public LeaderboardData(LeaderboardResponse response) : this(
        response.TagType, [.. response.Leaderboard?.Select(entry => new LeaderboardMember(entry)) ?? []],
        new(response.RequestorRank ?? throw new InvalidDataException("The leaderboard lacks the user's own place."))) { }
}

/// <summary>Those with most tags of a kind, or null when it can't be had.</summary>
public interface ILeaderboardService
{
    Task<LeaderboardData?> FetchLeaderboardByTag(string tagType);
}

public interface ILeaderboardApiDataRepository
{
    Task<LeaderboardData?> FetchLeaderboardByTag(string tagType);
}

public sealed class LeaderboardService(ILeaderboardApiDataRepository leaderboardApiDataRepository) : ILeaderboardService
{
    public Task<LeaderboardData?> FetchLeaderboardByTag(string tagType) => leaderboardApiDataRepository.FetchLeaderboardByTag(tagType);
}

/// <summary>Asks the social back end, and keeps each answer for two minutes.</summary>
public sealed class LeaderboardApiDataRepository : ILeaderboardApiDataRepository
{
    private const int SecondsToRefreshCache = 120;

    private readonly ILeaderboardApi leaderboardApi;
    private RuntimeCache answers;

    public LeaderboardApiDataRepository(ILeaderboardApi leaderboardApi, IAccountService account, TimeProvider? time = null)
    {
        (this.leaderboardApi, answers) = (leaderboardApi, new(time));
        // They hold the user's own place. The next one gets others, so that late answers go to whom they belong.
        account.UserChanged += () => answers = new(time);
    }

    public async Task<LeaderboardData?> FetchLeaderboardByTag(string tagType)
    {
        var own = answers;
        if (own.TryGetValidRecord<LeaderboardData>(tagType, out var known)) return known;
        try
        {
            if (await leaderboardApi.GetLeaderboardAsync(tagType) is not { } answer) return null;
            var data = new LeaderboardData(answer);
            if (!own.TryGetValidRecord<LeaderboardData>(tagType, out _)) own.RegisterRecord(tagType, data, SecondsToRefreshCache);
            return data;
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"Failed to get the leaderboard: {tagType} : {exception}");
            return null;
        }
    }
}
