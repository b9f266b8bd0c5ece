using System.Diagnostics;
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

public sealed class SeedTests : ServicesTest
{
    protected override string Seed => "full";

    [Fact]
    public async Task AResetBringsBackTheSeed()
    {
        var main = await SignIn("+12025550100");
        var own = (await new UserApi(main.Main).GetUserAsync())!;
        Assert.Equal("mirabel", own.PreferredUsername);
        await SignIn("+12025550199", "stranger");
        await new SocialUserApi(main.Social).BlockUserAsync((await SignIn("+12025550101")).UserId, "BLOCK");

        var clock = Stopwatch.StartNew();
        Assert.Equal(200, (await Send("POST", $"{Hooks}/reset", new { seed = "full" })).Status);
        Assert.InRange(clock.ElapsedMilliseconds, 0, 1000);

        Assert.Equal(401, (await Send("GET", $"{Main}/user", token: main.Id)).Status);
        var again = await SignIn("+12025550100");
        Assert.Equal(main.UserId, again.UserId);
        Assert.Equal("gravelpit", Assert.Single((await new SocialUserApi(again.Social).GetBidirectionalBlockingAsync(again.UserId, "BOTH"))!.BlockedUsers!).Username);
        Assert.Equal("0", (await Send("GET", "https://search.moxaris.test/search?query=stranger")).Json["creators"]!["hits"]!["total"]!["value"]!.ToString());
    }

    [Fact]
    public async Task TheStudioIsNeverAmongTheFirstFiveRecommended()
    {
        foreach (var phone in new[] { "+12025550100", "+12025550101", "+12025550150" })
        {
            var names = (await new FollowApi((await SignIn(phone)).Social).GetRecommendedFollowsAsync())!.Users.Select(user => user.Username).ToList();
            Assert.InRange(names.IndexOf("quillforge"), 5, names.Count);
            Assert.True(names.Count >= 8);
        }
        var configs = (await Send("GET", "https://config.moxaris.test/v1/values?key=k")).Json["configs"]!;
        Assert.Equal(6, configs["recommended-followers"]!.AsObject().Count);
        Assert.Equal("+12025550100", configs["moxaris_test_accounts"]!["main"]![0]!.ToString());
    }

    [Theory]
    [InlineData("+12025550105", "CreateAuthChallenge failed with error Too many OTP requests!.")]
    [InlineData("+12025550106", "VerifyAuthChallengeResponse failed with error *Too many wrong OTP entries!*.")]
    [InlineData("+12025550107", "VerifyAuthChallengeResponse failed with error Expected params.UserAttributes[0].Value to be a string.")]
    public async Task SomeTestPhonesFailOnPurpose(string phone, string message)
    {
        var start = await Identity("InitiateAuth", new { AuthFlow = "CUSTOM_AUTH", AuthParameters = new { USERNAME = phone } });
        var sent = await Answer(start, "__bzhpo__", new { medium = "sms" });
        var last = sent.Status == 200 ? await Answer(sent, "804297") : sent;
        Assert.Equal(message, last.Json["message"]!.ToString());
    }

    /// <summary>A data folder that was filled by using the services becomes the seed of others.</summary>
    [Fact]
    public async Task ASnapshotIsRestoredWithFreshTimes()
    {
        var author = await SignIn("+12025550101");
        var slot = (await new ImageApi(author.Main).ImageUploadAsync(new ImageUpload("Looks/1.png"), author.UserId))!;
        await Send("PUT", slot.PresignedUrl!, "picture");
        var look = (await new LookApi(author.Social).CreateLookAsync(new LookCreate("", "", "s", "{}", slot.DistributionUrl, "v.mp4")))!;
        var feedId = (await new FeedApi(author.Social).CreateFeedAsync(new FeedCreate(look.LookId)))!.FeedId!;
        await new FeedApi((await SignIn("+12025550100")).Social).TagFeedAsync(feedId, "bold");

        await Stop();
        CopyDataTo(Path.Combine(Options.ContentFolder, "seed"));
        await InitializeAsync();
        const long later = 2_000_000_000;
        Assert.Equal(200, (await Send("POST", $"{Hooks}/reset", new { now = later })).Status);
        var post = Assert.Single((await new FeedApi((await SignIn("+12025550100")).Social).GetFeedsAsync("recent", 5))!.Data!);
        Assert.Equal((feedId, "bold"), (post.FeedId, post.TaggedByUser![0]));
        Assert.InRange(post.Created!.Value, later, later + 60);
        Assert.Equal("picture", (await Send("GET", "https://" + post.Look!.Thumbnail)).Text);
    }
}
