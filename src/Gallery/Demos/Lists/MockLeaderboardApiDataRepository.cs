/*
 * Makes up a leaderboard from the configured developer accounts, in the order in which they come,
 * with outfit counts that fall at random, and adds an entry for the user.
 */
using Moxaris.Accounts;
using Moxaris.Core;
using Moxaris.Social;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>Ranks the accounts of developers at random, and the user among them.</summary>
public sealed class MockLeaderboardApiDataRepository(IAccountService account, IConsumerGQLService profiles) : ILeaderboardApiDataRepository
{
    private const int MostOutfits = 100, OwnOutfits = 5, RanksBehind = 100;

    public async Task<LeaderboardData?> FetchLeaderboardByTag(string tagType)
    {
        try
        {
            var (userId, profile) = (await account.GetUserId(), await profiles.GetMyProfile());
            var developers = DynamicConfigResolver.GetSocialCtaToLinkMapping("dev_accounts");
            // Ranks the user behind the developers: with 10 of them, somewhere from 11 to 109,
            // with 0 to 4 outfits.
            var own = Member(userId, profile!.prefUsername, Random.Shared.Next(1, RanksBehind) + developers.Count, Random.Shared.Next(OwnOutfits));
            var (members, most) = (new List<LeaderboardMember>(), MostOutfits);
            // Starting at 100, the first count lies from 50 to 99 and each later one below it,
            // until 0 is reached and stays, since half of 0 is 0 again.
            foreach (var (name, id) in developers)
            {
                // Never more than the one before.
                most = most / 2 == most ? most : Random.Shared.Next(most / 2, most);
                members.Add(Member(id, name, members.Count + 1, most));
                if (id == userId) own = own with { rank = members.Count, outfitCount = most };
            }
            return new(tagType, members, own);
        }
        catch (Exception)
        {
            // Any failure, a missing profile included, ends in an empty board instead of an
            // exception.
            return new(tagType, [], default);
        }
    }

    private static LeaderboardMember Member(string? id, string? name, int rank, int outfits) => new(id, name, rank, outfits, 0, $"/user/{id}/profile.png");
}
