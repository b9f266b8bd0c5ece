/*
 * Plays through what users do to each other: posting, tagging, liking, taking designs, following,
 * blocking and renaming. SignBothIn comes first in each test and sets the two accounts that the
 * rest relies on. Publish, Design and ChangeCloset then build the state through the API clients,
 * one user acts, and the test reads the outcome as both the actor and the one concerned. Main
 * carries calls about users, wearables, avatars and game features; Social carries looks, feeds,
 * closets, follows and activity. Repeated actions appear on purpose, to show that they count once.
 */
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

public sealed class SocialTests : ServicesTest
{
    /// <summary>
    /// Null until SignBothIn has run.
    /// </summary>
    private Account mira = null!, noor = null!;
    /// <summary>
    /// Read by the server's clock at each use, so that a test can let minutes pass at once.
    /// </summary>
    private TimeSpan ahead;

    protected override ServerOptions Options => base.Options with { Now = () => DateTimeOffset.UtcNow + ahead };

    private async Task SignBothIn()
    {
        mira = await SignIn("+12025550101", "Mira");
        noor = await SignIn("+12025550102", "Noor");
    }

    /// <summary>
    /// A post needs a look that exists, so the look is created first and its id handed on. The
    /// avatar definition goes to both; what it wears decides which thriftables the post shows. The
    /// thumbnail t.png turns up again in the activity.
    /// </summary>
    private static async Task<string> Publish(Account by, string avatar = "{}")
    {
        var look = await new LookApi(by.Social).CreateLookAsync(new LookCreate("", "", "scene", avatar, "t.png", "v.mp4"));
        return (await new FeedApi(by.Social).CreateFeedAsync(new FeedCreate(look!.LookId, "", "", "scene", avatar)))!.FeedId!;
    }

    /// <summary>
    /// Asks with the user's own token, over a range of times wide enough for what the tests do, and
    /// for at most 25 entries.
    /// </summary>
    private static async Task<List<AnyOfActivityResponseV2ActivityItems?>> Activity(Account of) =>
        (await new UserV2Api(of.Social).GetUserActivtyV2Async(of.UserId, 0, 9_999_999_999, 25))!.Activity!;

    /// <summary>
    /// Creates a wearable and puts it into its maker's closet. Naming no full asset name makes it a
    /// new design; the tests that change a design pass the name of the old one.
    /// </summary>
    private static async Task<Wearable> Design(Account by, bool thriftable = true)
    {
        var wearable = (await new WearableApi(by.Main).CreateWearableAsync(new WearableCreate(
            baseAssetName: "tee_template", icon: Picture(), wearableDefinition: "{}", createdBy: by.UserId, thriftable: thriftable)))!;
        await ChangeCloset(by, wearable, ClosetUpdateClosetUpdates.OpEnum.Deposit);
        return wearable;
    }

    /// <summary>
    /// The closet to change is that of the account given, while the item keeps its maker in
    /// CreatedBy. So the same wearable can be put into the maker's closet or another's.
    /// </summary>
    private static Task ChangeCloset(Account of, Wearable wearable, ClosetUpdateClosetUpdates.OpEnum op) =>
        new ClosetApi(of.Social).UpdateClosetAsync(
            new ClosetUpdate([new(op, new ClosetItem(null, new ClosetItemWearable(wearable.WearableId, wearable.FullAssetName, wearable.CreatedBy)))]),
            of.UserId);

    [Fact]
    public async Task ATagChangesStatsLeaderboardAndActivity()
    {
        await SignBothIn();
        var feedId = await Publish(mira);
        var feeds = new FeedApi(noor.Social);
        // Tagging twice with the same word succeeds twice but counts once, as the counts of 1
        // below show.
        for (var i = 0; i < 2; i++) Assert.Equal(feedId, (await feeds.TagFeedAsync(feedId, "bold"))!.FeedId);

        var post = Assert.Single((await feeds.GetFeedsAsync("recent", 10))!.Data!);
        Assert.Equal(["bold"], post.TaggedByUser!);
        Assert.Equal([new FeedTag("bold", 1)], post.Tags!);
        var stats = (await new SocialUserApi(noor.Social).TagsUserAsync(mira.UserId))!;
        Assert.Equal([new FeedTag("bold", 1)], stats.Tags!);
        Assert.Equal([new CountUser("OUTFIT", 1), new CountUser("THRIFTED_ITEMS", 0)], stats.Counts!);
        var board = (await new LeaderboardApi(noor.Social).GetLeaderboardAsync("bold"))!;
        Assert.Equal([("Mira", 1m, 1m)], board.Leaderboard!.Select(entry => (entry.PreferredUsername!, entry.Rank!.Value, entry.OutfitCount!.Value)));
        // Noor has no tagged post, so she is named as the one who asks but has no rank.
        Assert.Equal((noor.UserId, null), (board.RequestorRank!.UserId, board.RequestorRank.Rank));
        // Both names are sorted, since the order of the entries isn't what matters. The tag and
        // the place on the leaderboard tell Mira; Noor, who did the tagging, gets nothing.
        Assert.Equal(["FeedTagActivityResponse", "LeaderboardActivity"], (await Activity(mira)).Select(item => item!.GetType().Name).Order());
        Assert.Empty(await Activity(noor));

        Assert.Null((await feeds.UntagFeedAsync(feedId, "bold"))!.Message);
        Assert.Null((await new FeedApi(mira.Social).DeleteFeedAsync(feedId))!.Message);
        // Once the tag and the post are gone, the entry about the tag goes too, but the one about
        // the leaderboard stays. The look outlives its post and is still published.
        Assert.IsType<LeaderboardActivity>(Assert.Single(await Activity(mira)));
        Assert.Equal(Look.StatusEnum.Published, (await new LookApi(mira.Social).GetLooksByAsync(mira.UserId))!.Looks![0].Status);
    }

    /// <summary>
    /// Mira likes and tags her older post. If her votes counted, it would come before the newer one
    /// in trending; instead the order stays newest first, and stats, leaderboard and activity stay
    /// empty.
    /// </summary>
    [Fact]
    public async Task NobodyRisesByTheirOwnVotes()
    {
        await SignBothIn();
        // The tuple is evaluated from left to right, so the first Publish is the older post.
        var (feeds, older, newer) = (new FeedApi(mira.Social), await Publish(mira), await Publish(mira));
        await feeds.TagFeedAsync(older, "bold");
        await feeds.LikeFeedAsync(older);
        Assert.Equal([newer, older], (await feeds.GetFeedsAsync("trending", 10))!.Data!.Select(post => post.FeedId));
        Assert.Empty((await new SocialUserApi(noor.Social).TagsUserAsync(mira.UserId))!.Tags!);
        Assert.Empty((await new LeaderboardApi(mira.Social).GetLeaderboardAsync("bold"))!.Leaderboard!);
        Assert.Empty(await Activity(mira));
    }

    [Fact]
    public async Task PagesShowEveryPostOnceWhileOthersAreLikedAndDeleted()
    {
        await SignBothIn();
        var feeds = new FeedApi(noor.Social);
        var posts = new List<string>();
        for (var i = 0; i < 7; i++) posts.Add(await Publish(mira));
        // One like lifts posts[3] above the other six. Those have no votes and follow from new to
        // old, so the first page is 3, 6, 5.
        await feeds.LikeFeedAsync(posts[3]);

        var first = (await feeds.GetFeedsAsync("trending", 3))!;
        Assert.Equal([posts[3], posts[6], posts[5]], first.Data!.Select(post => post.FeedId));
        // The last post of the page rises to the top, the first one goes: neither may disturb the next page.
        await feeds.LikeFeedAsync(posts[5]);
        await feeds.TagFeedAsync(posts[5], "bold");
        await new FeedApi(mira.Social).DeleteFeedAsync(posts[6]);
        // After the changes the order is 5, 3, 4, 2, 1, 0. Skipping three rows would begin at 2
        // and lose 4, so the cursor has to go by what was shown before. It gives 4, 2, 1 and then
        // 0.
        var second = (await feeds.GetFeedsAsync("trending", 3, first.NextCursor))!;
        Assert.Equal([posts[4], posts[2], posts[1]], second.Data!.Select(post => post.FeedId));
        var last = (await feeds.GetFeedsAsync("trending", 3, second.NextCursor))!;
        Assert.Equal([posts[0]], last.Data!.Select(post => post.FeedId));
        // A null cursor tells the client that this was the last page.
        Assert.Null(last.NextCursor);

        var likes = (await feeds.GetFeedLikeDataAsync(posts[3], 25))!;
        Assert.Equal(["Noor"], likes.Likes!.Select(like => like.SenderUsername));
        var liked = (await feeds.GetUserFeedsAsync(mira.UserId, 25))!.Data!.Single(post => post.FeedId == posts[3]);
        // One like, and six outfits: seven were published and one deleted.
        Assert.Equal((1, 6), (liked.CountOfLikes, liked.OutfitCount));
    }

    /// <summary>
    /// The draft is made first but posted last, two minutes later, with another post in between.
    /// Its look must count as the newest, so posting has to renew the look's date.
    /// </summary>
    [Fact]
    public async Task ALookIsAsOldAsItsPost()
    {
        await SignBothIn();
        var draft = (await new LookApi(mira.Social).CreateLookAsync(new LookCreate("", "", "scene", "{}", "t.png", "v.mp4")))!;
        // Moves the clock instead of waiting, so that the three times surely differ.
        ahead += TimeSpan.FromMinutes(1);
        await Publish(mira);
        ahead += TimeSpan.FromMinutes(1);
        var feeds = new FeedApi(mira.Social);
        var late = (await feeds.CreateFeedAsync(new FeedCreate(draft.LookId, "", "", "scene", "{}")))!.FeedId;
        Assert.Equal(late, (await feeds.GetUserFeedsAsync(mira.UserId, 25))!.Data!.MaxBy(post => post.Look!.Created)!.FeedId);
    }

    [Fact]
    public async Task ThriftingReachesTheCreator()
    {
        await SignBothIn();
        var design = await Design(mira);
        // Not thriftable, so it may appear neither among the offers nor in the thriftables of a
        // post that wears it.
        var secret = await Design(mira, thriftable: false);
        var offered = (await new WearableApi(noor.Social).GetWearablesAsync(mira.UserId))!;
        Assert.Equal([(design.WearableId, "USER#" + mira.UserId)], offered.Wearables.Select(w => (w.WearableId, (string?)w.CreatedBy)));

        // Taking it twice, giving it back and taking it again must leave one item in the closet
        // and one entry in Mira's activity.
        for (var i = 0; i < 2; i++) await ChangeCloset(noor, offered.Wearables[0], ClosetUpdateClosetUpdates.OpEnum.Deposit);
        await ChangeCloset(noor, design, ClosetUpdateClosetUpdates.OpEnum.Withdraw);
        await ChangeCloset(noor, design, ClosetUpdateClosetUpdates.OpEnum.Deposit);
        var held = Assert.Single((await new ClosetApi(noor.Social).GetClosetAsync(noor.UserId))!.Wearables!);
        // The offer names the maker as USER# and the id, the closet by the id alone. ChangeCloset
        // passes on both forms, and the closet accepts both.
        Assert.Equal((design.WearableId, mira.UserId), (held.WearableId, held.CreatedBy));
        Assert.Equal(design.IconUrl, Assert.IsType<ThriftActivity>(Assert.Single(await Activity(mira))).WearableIconUrl);

        await Publish(noor, Wearing(design.WearableId, secret.WearableId));
        var post = Assert.Single((await new FeedApi(mira.Social).GetFeedsAsync("recent", 10))!.Data!);
        Assert.Equal([design.WearableId], post.Thriftables!.Select(w => w.WearableId));
        // Noor's post wears Mira's design, which gives Mira a second kind of entry. Exactly one
        // must fit the pattern; other entries may stand beside it.
        Assert.Single(await Activity(mira), item => item is FeedThriftActivity { FeedThumbnail: "t.png", SenderUsername: "Noor" });
        Assert.Equal(new CountUser("THRIFTED_ITEMS", 1), (await new SocialUserApi(mira.Social).TagsUserAsync(mira.UserId))!.Counts![1]);

        // When the maker withdraws a design it is no longer offered, but Noor keeps what she took.
        // She can deposit it again with 200, while someone who hasn't got it receives 404.
        await ChangeCloset(mira, design, ClosetUpdateClosetUpdates.OpEnum.Withdraw);
        Assert.Empty((await new WearableApi(noor.Social).GetWearablesAsync(mira.UserId))!.Wearables);
        Assert.Single((await new ClosetApi(noor.Social).GetClosetAsync(noor.UserId))!.Wearables!);
        Assert.Equal((200, 404), ((await Deposit(noor, design.WearableId)).Status, (await Deposit(await SignIn("+12025550103"), design.WearableId)).Status));
    }

    [Fact]
    public async Task WhatOthersTookAndPublishedLooksStayAsTheyWereWhenTheMakerChangesADesign()
    {
        await SignBothIn();
        var design = await Design(mira);
        await ChangeCloset(noor, design, ClosetUpdateClosetUpdates.OpEnum.Deposit);
        string Worn(string? id) => $$"""{"Species":"{{design.WearableId}}","Outfits":[["hair-0002-waves","{{id}}"]],"HairMaterial":"\u0041"}""";
        var worn = Worn(design.WearableId);
        await Publish(noor, worn);
        await Publish(mira, worn);

        // The full asset name of the old design makes this a change and not a second design;
        // Mira's closet still holds a single item below.
        await new WearableApi(mira.Main).CreateWearableAsync(new WearableCreate(baseAssetName: "tee_template", fullAssetName: design.FullAssetName,
            icon: Picture(), wearableDefinition: """{"changed":1}""", createdBy: mira.UserId, thriftable: true));
        var taken = Assert.Single((await new ClosetApi(noor.Social).GetClosetAsync(noor.UserId))!.Wearables!);
        var own = Assert.Single((await new ClosetApi(mira.Social).GetClosetAsync(mira.UserId))!.Wearables!);
        // Two ids lead to two definitions: what Noor took still has the old one, and Mira's own
        // has the new one.
        Assert.Equal(
            ["{}", """{"changed":1}"""],
            (await new WearableApi(noor.Main).GetWearablesByIdAsync([taken.WearableId!, own.WearableId!]))!.Select(found => found.WearableDefinition));
        var posts = (await new FeedApi(mira.Social).GetFeedsAsync("recent", 10))!.Data!;
        // Holds for both posts, Noor's and Mira's: they were published before the change, so they
        // point to the version as it was then.
        Assert.All(posts, post => Assert.Equal(taken.WearableId, Assert.Single(post.Thriftables!).WearableId));
        Assert.All(posts, post => Assert.Equal(Worn(taken.WearableId), post.Look!.AvatarDefinition));
        // The change must not count as another thrift.
        Assert.Equal(new CountUser("THRIFTED_ITEMS", 1), (await new SocialUserApi(mira.Social).TagsUserAsync(mira.UserId))!.Counts![1]);

        // Others can take it as it is there until its maker deletes what became of it.
        Assert.Equal(200, (await Deposit(await SignIn("+12025550103"), taken.WearableId)).Status);
        // Withdrawing the changed design also ends the offer of the version that others took, so
        // the next newcomer gets 404 where the one before got 200.
        await ChangeCloset(mira, design, ClosetUpdateClosetUpdates.OpEnum.Withdraw);
        Assert.Equal(404, (await Deposit(await SignIn("+12025550104"), taken.WearableId)).Status);
    }

    /// <summary>
    /// Noor saves two styles under the ids of Mira's avatar and post, and their text names Mira's
    /// design. Ids of different kinds may coincide, so whatever looks up which wearables belong to
    /// a thing has to go by its kind as well as its id.
    /// </summary>
    [Fact]
    public async Task AStyleIsNeverTakenForTheAvatarOrPostWhoseIdItHas()
    {
        await SignBothIn();
        var design = await Design(mira);
        var avatars = new AvatarApi(mira.Main);
        var avatar = (await avatars.CreateAvatarAsync(new(mira.UserId, definition: Wearing(design.WearableId))))!;
        await Publish(mira);
        var feeds = new FeedApi(noor.Social);
        var post = Assert.Single((await feeds.GetFeedsAsync("recent", 10))!.Data!);
        // Someone has to hold the design, so that the change further down has an old version to
        // keep for them.
        await ChangeCloset(noor, design, ClosetUpdateClosetUpdates.OpEnum.Deposit);
        var style = $$"""{"TextureName":"{{design.WearableId}}"}""";
        await new GameFeatureApi(noor.Main).CreateGameFeatureAsync(
            new([.. new[] { avatar.AvatarId, post.FeedId }.Select(id => new GameFeature(id, GameFeature.GameFeatureTypeEnum.UgcStyles, style))]), noor.UserId);
        // Mira's post was published with an empty definition and wears nothing. A thriftable here
        // could only come from the style with the same id.
        Assert.Empty(Assert.Single((await feeds.GetFeedsAsync("recent", 10))!.Data!).Thriftables!);

        await new WearableApi(mira.Main).CreateWearableAsync(new(baseAssetName: "tee_template", fullAssetName: design.FullAssetName,
            icon: Picture(), wearableDefinition: """{"changed":1}""", createdBy: mira.UserId, thriftable: true));
        // Mira's avatar must still wear her own design after the change, under the id it had.
        Assert.Equal(Wearing(design.WearableId), Assert.Single((await avatars.GetAvatarsAsync(mira.UserId))!).Definition);
    }

    [Fact]
    public async Task FollowingAndBlockingChangeFeeds()
    {
        await SignBothIn();
        await Publish(mira);
        var (follows, feeds, users) = (new FollowApi(noor.Social), new FeedApi(noor.Social), new SocialUserApi(noor.Social));
        Assert.Empty((await feeds.GetFeedsAsync("following", 10))!.Data!);
        Assert.Null((await follows.FollowUserAsync(mira.UserId))!.Message);
        // Asks from Noor's side and gets Mira's entry alone, by the name she has chosen.
        Assert.Equal("Mira", Assert.Single((await follows.GetFollowersAsync(noor.UserId, mira.UserId))!.Users).Username);
        Assert.Single((await feeds.GetFeedsAsync("following", 10))!.Data!);
        Assert.Equal("Noor", Assert.IsType<FollowActivityResponseV2>(Assert.Single(await Activity(mira))).FollowerUsername);
        Assert.Single((await new SocialUserApi(mira.Social).GetUserActivtyAsync(mira.UserId, 0, 9_999_999_999, 25, "follow"))!.FollowingActivity!);

        Assert.Equal(mira.UserId, (await users.BlockUserAsync(mira.UserId, "BLOCK"))!.BlockedUserId);
        // One block is seen from both sides: Noor finds Mira among those she blocked, and Mira
        // finds Noor among those who blocked her.
        Assert.Equal("Mira", Assert.Single((await users.GetBidirectionalBlockingAsync(noor.UserId, "BOTH"))!.BlockedUsers!).Username);
        Assert.Equal("Noor",
            Assert.Single((await new SocialUserApi(mira.Social).GetBidirectionalBlockingAsync(mira.UserId, "BOTH"))!.BlockedByUsers!).Username);
        // The block hides Mira's posts from Noor's recent feed without deleting them; after the
        // unblock the post is there again.
        Assert.Empty((await feeds.GetFeedsAsync("recent", 10))!.Data!);
        await users.BlockUserAsync(mira.UserId, "UNBLOCK");
        await follows.UnFollowUserAsync(mira.UserId);
        Assert.Single((await feeds.GetFeedsAsync("recent", 10))!.Data!);
        // The entry about the follow goes once the follow has ended.
        Assert.Empty(await Activity(mira));
    }

    [Fact]
    public async Task ANewNameShowsEverywhereAtOnce()
    {
        await SignBothIn();
        await Publish(mira);
        // Kept as a function, so that ThrowsAsync starts the call itself and sees its exception.
        var rename = () => new UserApi(mira.Main).UpdateUserAsync(new UserUpdate("NOOR"), mira.Access, mira.UserId);
        // Noor has this name in other letters, so names must differ by more than upper and lower
        // case.
        Assert.Equal(409, (await Assert.ThrowsAsync<ApiException>(rename)).ErrorCode);
        await new UserApi(mira.Main).UpdateUserAsync(new UserUpdate("Vela_1"), mira.Access, mira.UserId);

        // The post was published under the old name and isn't touched again, so the name has to be
        // looked up when the feed is read.
        Assert.Equal("Vela_1", (await new FeedApi(noor.Social).GetFeedsAsync("recent", 10))!.Data![0].CreatorPreferredUsername);
        // The search finds the beginning of a name, whatever the case of its letters.
        var hits = (await Send("GET", "https://search.moxaris.test/search?query=vELa_")).Json["creators"]!["hits"]!["hits"]!.AsArray();
        Assert.Equal(mira.UserId, Assert.Single(hits)!["_source"]!["doc"]!["user_id"]!.ToString());
        // The old name finds nothing any more. %25 arrives as a percent sign, which must be
        // searched for as a character and not as a wildcard, and the quote must remain text in the
        // query.
        foreach (var other in new[] { "mira", "vela%25", "' or 1=1 --" })
            Assert.Empty((await Send("GET", "https://search.moxaris.test/search?query=" + other)).Json["creators"]!["hits"]!["hits"]!.AsArray());
    }
}
