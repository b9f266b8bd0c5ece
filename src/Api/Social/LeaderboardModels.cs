using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

/// <summary>One entry.</summary>
public class Leaderboard(
    string? profileImageUrl = null, string? userId = null, string? preferredUsername = null, decimal? rank = null,
    decimal? outfitCount = null, decimal? rates = null) : ApiModel<Leaderboard>
{
    public string? ProfileImageUrl { get; set; } = profileImageUrl;
    public string? UserId { get; set; } = userId;
    public string? PreferredUsername { get; set; } = preferredUsername;
    public decimal? Rank { get; set; } = rank;
    public decimal? OutfitCount { get; set; } = outfitCount;
    public decimal? Rates { get; set; } = rates;
}

public class LeaderboardResponse(
    string? tagType = null, List<Leaderboard>? leaderboard = null, Leaderboard? requestorRank = null) : ApiModel<LeaderboardResponse>
{
    public string? TagType { get; set; } = tagType;
    public List<Leaderboard>? Leaderboard { get; set; } = leaderboard;
    public Leaderboard? RequestorRank { get; set; } = requestorRank;
}
