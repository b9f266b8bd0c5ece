/*
 * Signs in two users, makes one avatar, wearable, look and post, and then runs a table of named
 * calls through the app's clients. Those made with `Main` and those made with `Social` go to the
 * two addresses that the services answer at. The calls share this data and run one after another,
 * so a later one can rely on what an earlier one left behind. A null result or one of three kinds
 * of exception puts the call's name in a list, and the test passes when that list stays empty.
 */
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

/// <summary>Every answer is one that the app's own models can read.</summary>
public sealed class AnswerTests : ServicesTest
{
    /// <summary>
    /// The calls below run against seeded data, as some of them read things that this test doesn't
    /// make itself, such as rewards and the caller's rank on a leaderboard.
    /// </summary>
    protected override string Seed => "full";

    [Fact]
    public async Task TheAppReadsEveryAnswer()
    {
        // Two accounts are needed because following, blocking and the thrift list concern somebody
        // else. `me` makes the calls in the table, and `other` is the person whom they act on.
        var (me, other) = (await SignIn("+17715558300"), await SignIn("+17715558301"));
        var (avatars, features, wearables) = (new AvatarApi(me.Main), new GameFeatureApi(me.Main), new WearableApi(me.Main));
        var (closet, looks, feed, follow) = (new ClosetApi(me.Social), new LookApi(me.Social), new FeedApi(me.Social), new FollowApi(me.Social));
        var people = new SocialUserApi(me.Social);
        // The same object is changed, sent back and removed in the table, and it also serves there
        // as the non-null result of a removal that answered "ok".
        var avatar = (await avatars.CreateAvatarAsync(new Avatar(me.UserId, Avatar.StatusEnum.Visible, Avatar.GenderEnum.Female, definition: "{}")))!;
        // `other` makes this one and marks it thriftable, so that `me` can deposit and withdraw
        // something that isn't their own, and the thrift list of `other` has an entry.
        var wearable = (await new WearableApi(other.Main).CreateWearableAsync(new WearableCreate(
            baseAssetName: "shirt_1", wearableDefinition: "{}", createdBy: other.UserId, thriftable: true)))!;
        var item = new ClosetItem(wearables: new(wearable.WearableId, wearable.FullAssetName, other.UserId));
        // One deposit serves both users: `other` sends it here, and `me` sends it in the table.
        // The withdrawal there takes the same `item` out again.
        var deposit = new ClosetUpdate([new(ClosetUpdateClosetUpdates.OpEnum.Deposit, item)]);
        await new ClosetApi(other.Social).UpdateClosetAsync(deposit, other.UserId);
        // The wearable's bare id is sent as the avatar definition here, and the post below takes
        // over whatever definition the look came back with.
        var look = (await looks.CreateLookAsync(new LookCreate("a", "", "s", wearable.WearableId, "t.png", "v.mp4")))!;
        // Just the id is kept. The likes, tags and removal in the table all work on this one post,
        // which is why its removal stands near the end, followed by that of the look.
        var post = (await feed.CreateFeedAsync(new FeedCreate(look.LookId, "a", "", "s", look.AvatarDefinition)))!.FeedId;

        // In this order: what is made first is changed, read and taken away by those below.
        var calls = new (string Name, Func<Task<object?>> Call)[]
        {
            ("own user", async () => await new UserApi(me.Main).GetUserAsync()),
            ("rename", async () => await new UserApi(me.Main).UpdateUserAsync(new UserUpdate("mirabel"), me.Access, me.UserId)),
            ("avatars", async () => await avatars.GetAvatarsAsync(me.UserId)),
            ("avatar change", async () => await avatars.UpdateAvatarAsync(avatar, avatar.AvatarId, me.UserId)),
            ("avatar removal", async () => (await avatars.DeleteAvatarAsync(avatar.AvatarId))!.Message == "ok" ? avatar : null),
            ("features", async () => await features.CreateGameFeatureAsync(new([new("f1", GameFeature.GameFeatureTypeEnum.UgcStyles, "{}")]), me.UserId)),
            ("feature change", async () => await features.UpdateGameFeatureAsync(new(new("f1", GameFeature.GameFeatureTypeEnum.UgcStyles, "[]")), me.UserId)),
            ("features list", async () => (await features.GetGameFeatureAsync(me.UserId))!.Single()),
            ("feature removal", async () => await features.DeleteGameFeatureAsync(me.UserId, "f1")),
            ("upload", async () => (await new ImageApi(me.Main).ImageUploadAsync(new ImageUpload("profile.png"), me.UserId))!.DistributionUrl),
            ("wearables by id", async () => (await wearables.GetWearablesByIdAsync([wearable.WearableId!]))!.Single()),
            ("deposit", async () => (await closet.UpdateClosetAsync(deposit, me.UserId))!.Message),
            ("closet", async () => (await closet.GetClosetAsync(me.UserId))!.Wearables!.Single(held => held.WearableId == wearable.WearableId)),
            ("withdrawal", async () => (await closet.UpdateClosetAsync(new([new(ClosetUpdateClosetUpdates.OpEnum.Withdraw, item)]), me.UserId))!.Message),
            ("thrift list", async () => (await new WearableApi(me.Social).GetWearablesAsync(other.UserId))!.Wearables!.Single()),
            ("look change", async () => await looks.UpdateLookByIdAsync(new LookUpdate(thumbnail: "u.png"), look.LookId)),
            ("looks by id", async () => (await looks.GetLooksByIdAsync([look.LookId!]))!.Looks!.Single()),
            ("looks", async () => (await looks.GetLooksByAsync(me.UserId))!.Looks!.First()),
            ("feed", async () => (await feed.GetFeedsAsync("trending", 25))!.Data!.First()),
            ("followed feed", async () => (await feed.GetFeedsAsync("following", 25))!.Data),
            ("own feed", async () => (await feed.GetUserFeedsAsync(me.UserId, 25))!.Data!.First()),
            ("like", async () => await feed.LikeFeedAsync(post)),
            ("likes", async () => (await feed.GetFeedLikeDataAsync(post, 25))!.Likes!.Single()),
            ("unlike", async () => await feed.UnlikeFeedAsync(post)),
            ("tag", async () => await feed.TagFeedAsync(post, "bold")),
            ("untag", async () => Silent(await feed.UntagFeedAsync(post, "bold"))),
            ("follow", async () => Silent(await follow.FollowUserAsync(other.UserId))),
            ("is followed", async () => (await follow.GetFollowersAsync(me.UserId, other.UserId))!.Users!.Single()),
            ("unfollow", async () => Silent(await follow.UnFollowUserAsync(other.UserId))),
            ("recommended", async () => (await follow.GetRecommendedFollowsAsync())!.Users!.First()),
            ("activity", async () => (await new UserV2Api(me.Social).GetUserActivtyV2Async(me.UserId, 0, 4000000000, 25))!.Activity),
            ("older activity", async () => (await people.GetUserActivtyAsync(me.UserId, 0, 4000000000, 25, "follow"))!.FollowingActivity),
            ("stats", async () => (await people.TagsUserAsync(me.UserId))!.Counts),
            ("rewards", async () => (await people.GetRewardStatusAsync(me.UserId))!.Rewards),
            ("block", async () => await people.BlockUserAsync(other.UserId, "BLOCK")),
            ("blocked", async () => (await people.GetBidirectionalBlockingAsync(me.UserId, "BOTH"))!.BlockedUsers!.First()),
            ("unblock", async () => await people.BlockUserAsync(other.UserId, "UNBLOCK")),
            ("leaderboard", async () => (await new LeaderboardApi(me.Social).GetLeaderboardAsync("bold"))!.RequestorRank),
            ("post removal", async () => Silent(await feed.DeleteFeedAsync(post))),
            ("look removal", async () => await looks.DeleteLookByIdAsync(look.LookId)),
        };
        // Failures are gathered instead of stopping at the first, so one run names each call that
        // went wrong. One cause can show up more than once: if "follow" fails, the `Single()` in
        // "is followed" may find nobody and fail too.
        var wrong = new List<string>();
        // The table holds delegates, so nothing in it has been sent until this loop awaits them
        // one by one in the order written.
        foreach (var (name, call) in calls)
        {
            try
            {
                // Null means failure for the whole table, so calls whose success looks different
                // are turned round there: `Silent` gives null if there is a message, and "avatar
                // removal" gives null unless the message is "ok".
                if (await call() is null) wrong.Add(name);
            }
            catch (Exception exception) when (exception is ApiException or InvalidOperationException or NullReferenceException)
            {
                // An entry with a message comes from an exception, a bare name from a null result.
                // `Single()` and `First()` throw InvalidOperationException on an unfitting count,
                // and `!` checks nothing at run time, so a missing answer ends in a
                // NullReferenceException. Other kinds of exception pass the filter and end the
                // test at once.
                wrong.Add($"{name}: {exception.Message}");
            }
        }
        Assert.Empty(wrong);
    }

    /// <summary>A message in these answers would tell the app that it failed.</summary>
    private static InlineResponse200? Silent(InlineResponse200? answer) => answer?.Message == null ? answer : null;
}
