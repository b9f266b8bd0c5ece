/*
 * Checks the data that a reset or a first start puts in place: the "full" seed, content rows, and
 * a snapshot of a used data folder. Rows and snapshots are written below ContentFolder and take
 * effect with the next reset through the hooks. A reset ends the sessions of before, so the tests
 * sign in again after it and use the new Account. Most checks go through the API clients, with
 * Send for addresses and statuses that need a plain request.
 */
using System.Text.Json;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

public sealed class SeedTests : ServicesTest
{
    /// <summary>
    /// Replaces the "empty" seed of the base class, so the phones used here have users from the
    /// start.
    /// </summary>
    protected override string Seed => "full";

    [Fact]
    public async Task AResetBringsBackTheSeed()
    {
        var main = await SignIn("+17715558300");
        var own = (await new UserApi(main.Main).GetUserAsync())!;
        Assert.Equal("mirabel", own.PreferredUsername);
        // The new user and the block are changes that the reset has to undo.
        await SignIn("+17715558399", "stranger");
        await new SocialUserApi(main.Social).BlockUserAsync((await SignIn("+17715558301")).UserId, "BLOCK");

        await ResetQuickly(new { seed = "full" });

        // The old token is refused, yet the phone leads to the same user id as before: seeded ids
        // outlast a reset, sessions don't.
        Assert.Equal(401, (await Send("GET", $"{Main}/user", token: main.Id)).Status);
        var again = await SignIn("+17715558300");
        Assert.Equal(main.UserId, again.UserId);
        // Exactly one blocked user may be listed, the one from the seed. The block made above must
        // not add to it.
        Assert.Equal("gravelpit",
            Assert.Single((await new SocialUserApi(again.Social).GetBidirectionalBlockingAsync(again.UserId, "BOTH"))!.BlockedUsers!).Username);
        Assert.Equal("0", (await Send("GET", "https://search.moxaris.test/search?query=stranger")).Json["creators"]!["hits"]!["total"]!["value"]!.ToString());
    }

    [Fact]
    public async Task TheStudioIsNeverAmongTheFirstFiveRecommended()
    {
        foreach (var phone in new[] { "+17715558300", "+17715558301", "+17715558350" })
        {
            var names = (await new FollowApi((await SignIn(phone)).Social).GetRecommendedFollowsAsync())!.Users.Select(user => user.Username).ToList();
            // The index counts from 0, so 5 is the sixth place. A name that isn't in the list
            // gives -1 and fails too, so the studio must be recommended, but late.
            Assert.InRange(names.IndexOf("quillforge"), 5, names.Count);
            Assert.True(names.Count >= 8);
        }
        var configs = (await Send("GET", "https://config.moxaris.test/v1/values?key=k")).Json["configs"]!;
        Assert.Equal(6, configs["recommended-followers"]!.AsObject().Count);
        Assert.Equal("+17715558300", configs["moxaris_test_accounts"]!["main"]![0]!.ToString());
    }

    /// <summary>
    /// The first phone fails when a code is created, the other two when a code is checked.
    /// </summary>
    [Theory]
    [InlineData("+17715558305", "CreateAuthChallenge failed with error Too many OTP requests!.")]
    [InlineData("+17715558306", "VerifyAuthChallengeResponse failed with error *Too many wrong OTP entries!*.")]
    [InlineData("+17715558307", "VerifyAuthChallengeResponse failed with error Expected params.UserAttributes[0].Value to be a string.")]
    public async Task SomeTestPhonesFailOnPurpose(string phone, string message)
    {
        var start = await Identity("InitiateAuth", new { AuthFlow = "CUSTOM_AUTH", AuthParameters = new { USERNAME = phone } });
        var sent = await Answer(start, "__bzhpo__", new { medium = "sms" });
        // When the request for a code has failed there is no challenge left to answer, so that
        // reply already holds the message.
        var last = sent.Status == 200 ? await Answer(sent, "804297") : sent;
        Assert.Equal(message, last.Json["message"]!.ToString());
    }

    /// <summary>A data folder that was filled by using the services becomes the seed of others.</summary>
    [Fact]
    public async Task ASnapshotIsRestoredWithFreshTimes()
    {
        var author = await SignIn("+17715558301");
        // The look takes its thumbnail without the scheme. The last line of the test puts it back
        // to fetch the picture.
        var picture = (await Upload(author, "Looks/1.png")).Replace("https://", "");
        var look = (await new LookApi(author.Social).CreateLookAsync(new LookCreate("", "", "s", "{}", picture, "v.mp4")))!;
        var feedId = (await new FeedApi(author.Social).CreateFeedAsync(new FeedCreate(look.LookId)))!.FeedId!;
        await new FeedApi((await SignIn("+17715558300")).Social).TagFeedAsync(feedId, "bold");

        // The server has to stop before the copy, so that its database is closed and complete. The
        // new start comes after it, and the reset then loads the copy as the seed.
        await Stop();
        CopyDataTo(Path.Combine(Options.ContentFolder, "seed"));
        await InitializeAsync();
        const long later = 2_000_000_000;
        Assert.Equal(200, (await Send("POST", $"{Hooks}/reset", new { now = later })).Status);
        var post = Assert.Single((await new FeedApi((await SignIn("+17715558300")).Social).GetFeedsAsync("recent", 5))!.Data!);
        Assert.Equal((feedId, "bold"), (post.FeedId, post.TaggedByUser![0]));
        // The post was made at the real time of the test, but its date must follow the time given
        // to the reset: from 2,000,000,000 to at most 60 more.
        Assert.InRange(post.Created!.Value, later, later + 60);
        Assert.EndsWith("picture", (await Send("GET", "https://" + post.Look!.Thumbnail)).Text);
    }

    /// <summary>
    /// Rows with the domain NFT become items to own. A tag such as reward-1 makes one a reward, and
    /// those without a tag count as bought: recbought1 goes to the first user, recbought2 to the
    /// second.
    /// </summary>
    [Fact]
    public async Task ContentMakesRewardsThatRatingEarns()
    {
        object Row(string guid, string domain, params string[] tags) => new { guid, name = guid, asset_domain = domain, tags };
        object[] rows =
        [
            Row("recshoes1", "DefaultCloset"), Row("recshoes2", "NFT", "reward-2"), Row("rechat2", "NFT", "reward-1"),
            Row("recbought1", "NFT"), Row("recbought2", "NFT"),
        ];
        Directory.CreateDirectory(Path.Combine(Options.ContentFolder, "rows"));
        File.WriteAllText(Path.Combine(Options.ContentFolder, "rows", "avatar_static_wearables_cms.json"), JsonSerializer.Serialize(rows));
        await Send("POST", $"{Hooks}/reset");

        var main = await SignIn("+17715558300");
        var closet = (await new ClosetApi(main.Social).GetClosetAsync(main.UserId))!.Nfts!;
        // The DefaultCloset row isn't among the NFTs. The bought item has a number as its id, the
        // reward the word REWARD.
        Assert.Equal([("recbought1", "1001"), ("rechat2", "REWARD")], closet.Select(nft => (nft.Guid, nft.NftId)));
        // The filter asks for 1001 and 7. Nothing has the id 7, so it is passed over and the count
        // is 1.
        var search = (await Graph(main, "SearchNFTs", new
        {
            @base = new { pagination = new { cursor = "", direction = "RIGHT", limit = 25 } },
            filters = new { byFlowID = new[] { 1001, 7 }, byNFTStatus = "ALL" },
        }))["data"]!["searchNFTs"]!;
        var bought = Assert.Single(search["nfts"]!.AsArray())!;
        Assert.Equal(("1", "1001", "mirabel", "recbought1"),
            ($"{search["count"]}", $"{bought["flowID"]}", $"{bought["owner"]!["prefUsername"]}", $"{bought["edition"]!["name"]}"));
        // An absent field and a JSON null both read as null here, so the answer must hold a value
        // for all four.
        Assert.DoesNotContain(new[] { bought["serialNumber"], bought["price"], bought["editionFlowID"], bought["edition"]!["retired"] },
            value => value is null);

        // Another user rates three looks and earns the first reward.
        var (fan, rewards) = (await SignIn("+17715558301"), new RewardApi((await SignIn("+17715558301")).Social));
        // Before any rating the claim is refused with 409.
        Assert.Equal(409, (await Assert.ThrowsAsync<ApiException>(() => rewards.UpdateRewardStatusAsync("reward-1", fan.UserId))).ErrorCode);
        // Four ratings, one more than the first reward needs. Its progress stops at 3 while that
        // of the second goes on to 4.
        for (var i = 0; i < 4; i++)
        {
            var look = (await new LookApi(main.Social).CreateLookAsync(new LookCreate("", "", "s", "{}", "t", "v")))!;
            await new FeedApi(fan.Social).TagFeedAsync((await new FeedApi(main.Social).CreateFeedAsync(new FeedCreate(look.LookId)))!.FeedId, "bold");
        }
        // The second claim is answered like the first but must add nothing: the closet below holds
        // rechat2 once, and the activity names it once.
        for (var i = 0; i < 2; i++) Assert.True((await rewards.UpdateRewardStatusAsync("reward-1", fan.UserId))!.Claimed);
        Assert.Equal([3, 4], (await new SocialUserApi(fan.Social).GetRewardStatusAsync(fan.UserId))!.Rewards!.Select(reward => (int)reward.CurrentActionsMet!));
        Assert.Equal(["recbought2", "rechat2"], (await new ClosetApi(fan.Social).GetClosetAsync(fan.UserId))!.Nfts!.Select(nft => nft.Guid).Order());
        var activity = (await new UserV2Api(fan.Social).GetUserActivtyV2Async(fan.UserId, 0, 9_999_999_999, 25))!.Activity!;
        Assert.Equal("rechat2", Assert.Single(activity.OfType<RewardActivity>()).RewardItemId);
    }
}
