using Moxaris.Accounts;
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Social.Model;
using Tag = Moxaris.Components.Social.Model.Tag;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using Moxaris.Social;
using ActivityItemType = Moxaris.Components.Social.Model.IActivityData.ActivityItemType;

namespace Moxaris.App.Tests.Social;

public sealed class PeopleAndPostsTests : SignedInTest
{
    private const string Ana = "+14155550160";
    private const string Ben = "+14155550161";

    private static SocialApiConfiguration Configuration => ServiceManager.Get<SocialApiConfiguration>()!;

    private FeedService Feed => new(new FeedApiDataRepository(new FeedApi(Configuration)));

    private FollowService Follow => new(new FollowApiDataRepository(new FollowApi(Configuration)));

    private SocialUserService Activity => new(
        new SocialUserDataRepository(Account, new SocialUserApi(Configuration), new UserV2Api(Configuration)), ServiceManager.Get<MoxarisAppStateManager>()!, Account);

    [Fact]
    public void One_publishes_and_the_other_finds_follows_likes_and_rates()
    {
        var ana = Run(Person(Ana, "ana_makes"));
        var post = Run(Publish());
        Assert.NotNull(post);
        Assert.False(Run(Activity.HasFreshMessage(ActivityItemType.None)));

        var ben = Run(Person(Ben, "ben_looks"));
        var search = new UserSearchService(Account.Environment, AppSettings.UserSearch);
        Assert.Equal(ana, Run(search.SearchByUsername("a_mak"))!.Creators!.OverallHits!.IndividualHits!.Single().Source!.Doc!.UserId);
        Assert.True(Run(Follow.FollowUser(ana)));
        Assert.Equal([ana], Run(Follow.GetFollowers(ben, ana))!.Select(user => user.UserId));
        Assert.Equal((post, ben, ana), Run(Feed.LikeFeedAsync(post)) is { } like ? (like.FeedId, like.SenderId, like.ReceiverId) : default);
        var (seen, _) = Run(Feed.GetFeedsAsync(FeedTypes.Following, 10, null, null));
        Assert.Equal((post, 1m, true), (seen!.Single().FeedId, seen![0].CountOfLikes, seen[0].LikedByUser));
        Assert.True(Run(new FeedWithTagsProvider(new FeedApi(Configuration)).CreateTag("dreamy", seen[0])));

        Run(SignIn(Ana));
        var activity = Activity;
        Assert.Equal([ActivityItemType.NewUserFollow, ActivityItemType.NewUserTag],
            Run(activity.GetAllUsersActivity(0, 4_000_000_000, 25))!.Select(item => item.ActivityType).Where(type => type != ActivityItemType.NewTopLeaderboardTag).Order());
        Assert.True(Run(activity.HasFreshMessage(ActivityItemType.NewUserTag)));
        Run(activity.VisualizeMessages());
        Assert.False(Run(activity.HasFreshMessage(ActivityItemType.None)));
        // Also after a restart.
        Assert.False(Run(Activity.HasFreshMessage(ActivityItemType.None)));
        Assert.Equal([new Tag("dreamy", 1)], Run(activity.GetAllUsersTopTags(ana)));
    }

    [Fact]
    public void Quick_changes_of_mind_end_as_the_last_one_said()
    {
        var ana = Run(Person(Ana, "ana_makes"));
        var post = Run(Publish());
        Run(Person(Ben, "ben_looks"));
        var (feed, follow) = (Feed, Follow);
        var changes = Enumerable.Range(0, 20).SelectMany<int, Task>(i => i % 2 == 0
            ? [feed.LikeFeedAsync(post), follow.FollowUser(ana)] : [feed.UnlikeFeedAsync(post), follow.UnFollowUser(ana)]).ToArray();
        Run(Task.WhenAll(changes));
        Assert.Equal(0, Run(feed.GetFeedsAsync(FeedTypes.Recent, 10, null, null)).Feeds![0].CountOfLikes);
        Assert.Empty(Run(follow.GetFollowers(Run(Account.GetUserId()), ana))!);
    }

    [Fact]
    public void The_counts_of_a_post_hold_what_the_user_did()
    {
        var look = new Look("u", avatarDefinition: "{}");
        var post = (FeedData)new Feed("p", likedByUser: true, countOfLikes: 0, look: look, taggedByUser: ["a", "b"], tags: [new("a", 3)]);
        Assert.Equal(1, post.CountOfLikes);
        Assert.Equal([new Tag("a", 3), new Tag("b", 1)], post.Tags!);
    }

    [Fact]
    public void Failures_are_told_once_and_give_neutral_answers()
    {
        Run(Person(Ana, "ana_makes"));
        using var answers = new WebAnswers(_ => WebAnswers.Text("""{"data":[{"feedId":"p"}]}"""));
        var before = Reports.Count;
        Assert.Null(Run(Feed.GetFeedsAsync(FeedTypes.Recent, 10, null, null)).Feeds);
        Assert.Equal(before + 1, Reports.Count);
        Assert.Null(Run(Feed.GetFeedLikeDataAsync("p", null, 0)).Likes);
    }

    private async Task<string?> Person(string phoneNumber, string name)
    {
        await SignIn(phoneNumber);
        await Account.SetUsername(name);
        return await Account.GetUserId();
    }

    private async Task<string?> Publish()
    {
        var look = await new LookApi(Configuration).CreateLookAsync(new LookCreate("animation", "", "scene", "{}", thumbnail: "media.moxaris.test/t.png", videoClip: "media.moxaris.test/v.mp4"));
        return await Feed.CreateFeedAsync(new(look!.LookId, "animation", "", "scene", "{}"));
    }
}
