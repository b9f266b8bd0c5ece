using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Who got most tags of a type.</summary>
public partial interface ILeaderboardApi : IApiAccessor
{
    [Operation("GET /leaderboard?tagType", Credentials.WithoutKey)]
    LeaderboardResponse? GetLeaderboard(string? tagType);
}

/// <inheritdoc cref="ILeaderboardApi"/>
public partial class LeaderboardApi(Configuration? configuration = null) : RestApi(configuration), ILeaderboardApi;
