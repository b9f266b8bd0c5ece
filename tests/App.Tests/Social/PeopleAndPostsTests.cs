/*
 * Runs the social services against a test back end as several people who sign in one after the
 * other: posts, follows, likes, ratings, blocks, activity and messages. Person changes the
 * signed-in user, and the calls that follow act for that user, so the order of sign-ins is part of
 * each story. The service properties make a new object on each read, while the account, the state
 * manager and the configuration are shared. Interference and WebAnswers stand between the services
 * and the network to lose, hold or replace answers.
 */
using Moxaris.Accounts;
using Moxaris.Api.Graph;
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Apps;
using Moxaris.Assets;
using Moxaris.Blocking;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Components.Social.Model;
using Tag = Moxaris.Components.Social.Model.Tag;
using Moxaris.Engine.Recorders;
using Moxaris.Looks;
using Moxaris.Notifications;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using Moxaris.Social;
using ActivityItemType = Moxaris.Components.Social.Model.IActivityData.ActivityItemType;

namespace Moxaris.App.Tests.Social;

public sealed class PeopleAndPostsTests : SignedInTest
{
    private const string Ana = "+14155550160";
    private const string Ben = "+14155550161";

    private static SocialApiConfiguration Configuration => ServiceManager.Need<SocialApiConfiguration>();

    /// <summary>
    /// Each read gives a service without memory, as after a restart. Tests that depend on what a
    /// service remembers, or on the order it keeps between calls, hold one in a local variable.
    /// </summary>
    private FeedService Feed => new(new FeedApiDataRepository(new FeedApi(Configuration), Account));

    private FeedWithTagsProvider Tags => new(new FeedApi(Configuration));

    private FollowService Follow => new(new FollowApiDataRepository(new FollowApi(Configuration), Account));

    private SocialUserService Activity => new(
        new SocialUserDataRepository(Account, new SocialUserApi(Configuration), new UserV2Api(Configuration)),
        ServiceManager.Need<MoxarisAppStateManager>(), Account);

    private BlockService Blocks => new(Account, new SocialUserApi(Configuration), ServiceManager.Need<MoxarisAppStateManager>());

    [Fact]
    public void One_publishes_the_other_finds_follows_likes_and_rates_and_after_a_block_neither_sees_the_other()
    {
        // Somebody who is rated already.
        Run(Person("+14155550162", "cleo_first"));
        Run(Publish());
        var ana = Run(Person(Ana, "ana_makes"));
        var post = Run(Publish());
        var others = Run(Feed.GetFeedsAsync(FeedTypes.Recent, 10, null, null)).Feeds!;
        // Ana rates the other post, so there is somebody on the leaderboard before Ana gets a
        // rating. Single works because only two posts exist.
        Assert.True(Run(Tags.CreateTag("dreamy", others.Single(other => other.FeedId != post))));
        // Still null, as nobody has rated Ana's looks; the comparison near the end uses it.
        var place = Run(Place());
        Assert.NotNull(post);
        Assert.False(Run(Activity.HasFreshMessage(ActivityItemType.None)));

        var ben = Run(Person(Ben, "ben_looks"));
        var search = new UserSearchService(Account.Environment, AppSettings.UserSearch);
        // The pattern lies in the middle of "ana_makes", so the search has to find parts of names,
        // not only beginnings.
        Assert.Equal(ana, Run(search.SearchByUsername("a_mak"))!.Creators!.OverallHits!.IndividualHits!.Single().Source!.Doc!.UserId);
        Assert.True(Run(Follow.FollowUser(ana)));
        Assert.Equal([ana], Run(Follow.GetFollowers(ben, ana))!.Select(user => user.UserId));
        // A lost like becomes a tuple of nulls, so the assertion fails with readable values
        // instead of a null reference.
        Assert.Equal((post, ben, ana), Run(Feed.LikeFeedAsync(post)) is { } like ? (like.FeedId, like.SenderId, like.ReceiverId) : default);
        var (seen, _) = Run(Feed.GetFeedsAsync(FeedTypes.Following, 10, null, null));
        // Ben's own post, made after the feed was read. Ana later sees it until the block.
        var answer = Run(Publish());
        Assert.Equal((post, 1m, true), (seen!.Single().FeedId, seen![0].CountOfLikes, seen[0].LikedByUser));
        Assert.True(Run(Tags.CreateTag("dreamy", seen[0])));

        Run(SignIn(Ana));
        var activity = Activity;
        // Ana's own rise on the leaderboard is left out, and sorting makes the order of arrival
        // irrelevant.
        Assert.Equal([ActivityItemType.NewUserFollow, ActivityItemType.NewUserTag],
            Run(activity.GetAllUsersActivity(0, 4_000_000_000, 25))!.Select(item => item.ActivityType)
                .Where(type => type != ActivityItemType.NewTopLeaderboardTag).Order());
        Assert.True(Run(activity.HasFreshMessage(ActivityItemType.NewUserTag)));
        // Marks the messages as seen. The check on a new service below passes only if that mark is
        // kept in the shared state and not in the object.
        Run(activity.VisualizeMessages());
        Assert.False(Run(activity.HasFreshMessage(ActivityItemType.None)));
        // Also after a restart.
        Assert.False(Run(Activity.HasFreshMessage(ActivityItemType.None)));
        Assert.Equal([new Tag("dreamy", 1)], Run(activity.GetAllUsersTopTags(ana)));
        // Ana and Cleo have one rating each and Cleo had hers first, so Ana moves from no place to
        // the second.
        Assert.Equal((null, 2m), (place, Run(Place())));

        Assert.Contains(answer, Run(Recent()));
        // One block works both ways: Ben's post leaves Ana's feed, and after the change of user
        // Ana's post is missing from Ben's.
        Assert.True(Run(Blocks.BlockUserAsync(ben!)));
        Assert.DoesNotContain(answer, Run(Recent()));
        Run(SignIn(Ben));
        Assert.DoesNotContain(post, Run(Recent()));
    }

    [Fact]
    public void What_somebody_does_to_others_counts_also_when_the_answer_gets_lost()
    {
        var ana = Run(Person(Ana, "ana_makes"));
        var post = Run(Publish());
        Run(Person(Ben, "ben_looks"));
        var shown = Run(Feed.GetFeedsAsync(FeedTypes.Recent, 10, null, null)).Feeds!.Single();
        // One object of each kind serves the whole list, because each change builds on the one
        // before: a like can be taken back only after it was counted.
        var (feed, follow, blocks, tags) = (Feed, Follow, Blocks, Tags);
        (string Name, Func<Task<bool>> Send)[] changes =
        [
            ("follow", () => follow.FollowUser(ana)), ("unfollow", () => follow.UnFollowUser(ana)),
            ("like", async () => await feed.LikeFeedAsync(post) != null), ("take the like back", () => feed.UnlikeFeedAsync(post)),
            ("rate", () => tags.CreateTag("dreamy", shown)), ("take the rating back", () => tags.Untag("dreamy", shown)),
            ("block", () => blocks.BlockUserAsync(ana!)), ("unblock", () => blocks.UnblockUserAsync(ana!)),
        ];
        var failed = new List<string>();
        foreach (var (name, send) in changes)
        {
            // Here the change never arrives, so the service has to say false and must not remember
            // it as done.
            using (Interference.CutOff(IsChange)) Assert.False(Run(Reported.OrDefault(send)), name);
            // Now the change arrives and only its answer is lost. Reading still works, so a
            // service can find out that the change was made and return true. Failures are gathered
            // so that one run names them together.
            using (Interference.LoseAnswers(IsChange))
                if (!Run(Reported.OrDefault(send))) failed.Add(name);
        }
        Assert.Empty(failed);

        static bool IsChange(HttpRequestMessage request) => request.Method != HttpMethod.Get;
    }

    [Fact]
    public void A_profile_asks_once_for_what_comes_in_one_answer()
    {
        var (ana, activity, requests) = (Run(Person(Ana, "ana_makes")), Activity, 0);
        var allHaveAsked = new TaskCompletionSource();
        // Holds back each request until the three questions have been asked, then lets it through.
        // A quick answer could otherwise be finished before the second question, and there would
        // be nothing left to share.
        using var counting = new Interference(async (request, send) =>
        {
            // Earlier tests may still ask about their people.
            if (request.RequestUri!.AbsoluteUri.Contains(ana!, StringComparison.Ordinal)) Interlocked.Increment(ref requests);
            // Only an answer that is on its way is shared, and the services may be quicker than this thread.
            await allHaveAsked.Task;
            return await send();
        });
        Task[] asked = [activity.GetAllUsersTopTags(ana), activity.GetUserStatsCount(ana, "OUTFIT"), activity.GetUserStatsCount(ana, "THRIFTED_ITEMS")];
        allHaveAsked.SetResult();
        Run(Task.WhenAll(asked));
        // Tags and both counts come from one answer; without sharing, the counter would stand at
        // three.
        Assert.Equal(1, requests);
    }

    [Fact]
    public void Whoever_has_just_chosen_a_name_is_known_to_have_made_the_own_posts()
    {
        Run(Person(Ana, "ana_makes"));
        Run(Publish());
        var maker = Run(Feed.GetFeedsAsync(FeedTypes.Recent, 10, null, null)).Feeds![0].CreatorId;
        // The same creator id is compared with whoever is signed in at the moment, so the answer
        // turns once Ben takes over.
        Assert.True(Account.IsSelf(maker));
        Run(Person(Ben, "ben_looks"));
        Assert.False(Account.IsSelf(maker));
    }

    [Fact]
    public void Quick_changes_of_mind_end_as_the_last_one_said()
    {
        var ana = Run(Person(Ana, "ana_makes"));
        var post = Run(Publish());
        Run(Person(Ben, "ben_looks"));
        var (feed, follow, blocks) = (Feed, Follow, Blocks);
        // Sixty calls start without waiting for each other. The last round has i = 19, which is
        // odd, so it takes back the like, the follow and the block. A service that let its calls
        // overtake one another could end with any of them in force.
        var changes = Enumerable.Range(0, 20).SelectMany<int, Task>(i => i % 2 == 0
            ? [feed.LikeFeedAsync(post), follow.FollowUser(ana), blocks.BlockUserAsync(ana!)]
            : [feed.UnlikeFeedAsync(post), follow.UnFollowUser(ana), blocks.UnblockUserAsync(ana!)]).ToArray();
        Run(Task.WhenAll(changes));
        // The post is in the feed only if the last unblocking won, so this line checks that as
        // well.
        Assert.Equal(0, Run(feed.GetFeedsAsync(FeedTypes.Recent, 10, null, null)).Feeds![0].CountOfLikes);
        Assert.Empty(Run(follow.GetFollowers(Run(Account.GetUserId()), ana))!);
        Assert.Empty(Run(Blocks.GetBlockedUsersAsync())!);
    }

    /// <summary>Who tries again would be told for ever that it is still there.</summary>
    [Fact]
    public void A_post_is_deleted_though_the_first_answer_got_lost()
    {
        Run(Person(Ana, "ana_makes"));
        var post = Run(Publish());
        // Deletes behind the service's back, which leaves the same situation as a deletion whose
        // answer was lost: the post is gone, and the service's own request finds nothing.
        Run(new FeedApi(Configuration).DeleteFeedAsync(post));
        Assert.True(Run(Feed.DeleteFeedAsync(post)));
    }

    /// <summary>They are renewed every two seconds then. CALLING says for how many seconds it goes on.</summary>
    [Fact]
    public void Tokens_that_are_renewed_all_the_time_are_never_refused()
    {
        // Shortens the life of new tokens before Ana signs in; a token given out earlier would
        // keep its longer life.
        var settings = new WebRequest("https://hooks.moxaris.test/settings", "POST", """{"tokenSeconds":302}"""u8.ToArray());
        settings.SetHeader("Content-Type", "application/json");
        Assert.Equal(WebRequestResult.Success, Run(settings.Send()));
        var ana = Run(Person(Ana, "ana_makes"));
        var (first, before) = (Account.AuthAccessToken, Problems.Length);
        var profiles = new ConsumerGQLService(OperationFileImporter.FromAssembly(), Account);
        var seconds = int.TryParse(Environment.GetEnvironmentVariable("CALLING"), out var wanted) ? wanted : 2.5f;
        // Goes on until the time is up and the token has changed at least once, so a slow machine
        // can't pass without having met a renewal.
        for (var begun = Clock.Elapsed; (Clock.Elapsed - begun).TotalSeconds < seconds || Account.AuthAccessToken == first;)
        {
            // Ten calls through different services start together, so that some are likely to be
            // under way just when the token changes.
            Run(Task.WhenAll(Feed.GetFeedsAsync(FeedTypes.Recent, 10, null, null), Follow.GetRecommendedFollows(null), Blocks.GetBlockedUsersAsync(),
                Activity.GetAllUsersActivity(0, 4_000_000_000, 25), Activity.GetUserStatsCount(ana, "OUTFIT"), Place(), profiles.GetMyProfile(),
                new ClosetService(Account, new ClosetApi(Configuration)).GetClosetItems(),
                new LooksService(Account, ServiceManager.Get<IMoxarisS3Service>(), isLocal: false).GetAllLooksAsync(),
                new AvatarService(Account).GetAvatarDefinitionAsync()));
            Thread.Sleep(20);
        }
        // Only problems that were added since the start count. The message shows up to five
        // different ones.
        Assert.True(before == Problems.Length, string.Join("\n", Problems.Skip(before).Distinct().Take(5)));
    }

    [Fact]
    public void The_counts_of_a_post_hold_what_the_user_did()
    {
        var look = new Look("u", avatarDefinition: "{}");
        // The stored counts lag behind the user's own actions. Zero likes with likedByUser becomes
        // 1, and the missing tag b is added with 1, while a is already counted and keeps its 3.
        var post = (FeedData)new Feed("p", likedByUser: true, countOfLikes: 0, look: look, taggedByUser: ["a", "b"], tags: [new("a", 3)]);
        Assert.Equal(1, post.CountOfLikes);
        Assert.Equal([new Tag("a", 3), new Tag("b", 1)], post.Tags!);
    }

    [Fact]
    public void Failures_are_told_once_and_give_neutral_answers()
    {
        Run(Person(Ana, "ana_makes"));
        // The answer is valid JSON, but its post lacks nearly everything, so the failure comes
        // from reading it and not from the network.
        using var answers = new WebAnswers(_ => WebAnswers.Text("""{"data":[{"feedId":"p"}]}"""));
        var before = Reports.Count;
        Assert.Null(Run(Feed.GetFeedsAsync(FeedTypes.Recent, 10, null, null)).Feeds);
        // Exactly one more: the layers between the request and the caller must not each report the
        // same failure.
        Assert.Equal(before + 1, Reports.Count);
        Assert.Null(Run(Feed.GetFeedLikeDataAsync("p", null, 0)).Likes);
    }

    [Fact]
    public void The_next_user_gets_no_late_answers_of_the_last_one_and_is_told_to_those_who_write_to_people()
    {
        var (told, states, answers) = (new List<string>(), ServiceManager.Need<MoxarisAppStateManager>(), new LateActivity());
        var (activity, messages) = (new SocialUserService(answers, states, Account), new InAppNotificationService(states, Account));
        Recorder.Recorded += Remember;
        try
        {
            var ana = Run(Person(Ana, "ana_makes"));
            states.BeginUser(ana!);
            Run(messages.CheckNotifications());
            // Ana's question stays open, because LateActivity answers only when the test says so.
            // It is answered below, after Ben has signed in.
            var asked = activity.GetAllUsersActivity(0, 1, 25);
            foreach (var text in (string[])["{}", "{}"]) messages.GetProcessor<BrazeInAppNotificationsProcessor>()!.EnqueueNotification(text);
            Account.SignOut();
            Assert.False(states.HasState(NotificationStateNames.InAppNotificationsCache));
            // After signing out, pushing must not bring Ana's two messages back, so the queue for
            // the next user has to be empty.
            messages.PushNotificationsIfAny();
            Assert.Equal(0, states.GetState<PriorityQueue<INotification>>(NotificationStateNames.InAppNotificationsCache)!.Count);
            var ben = Run(Person(Ben, "ben_looks"));
            Run(messages.CheckNotifications());
            answers.Answer.SetResult([new()]);
            // Whoever asked still gets the old answer. It must not be kept for Ben, whose own
            // question below gives an empty list.
            Assert.Single(Run(asked)!);
            answers.Answer = new();
            answers.Answer.SetResult([]);
            Assert.Empty(Run(activity.GetAllUsersActivity(0, 1, 25))!);
            // An anonymous object prints as "{ userId = … }", and the doubled braces write the
            // outer ones. Each person is announced once, in the order of signing in.
            Assert.Equal([$"{{ userId = {ana} }}", $"{{ userId = {ben} }}"], told);
        }
        finally
        {
            // The event is static, so a handler left behind would go on listening during later
            // tests.
            Recorder.Recorded -= Remember;
        }

        void Remember(string service, string call, object? values)
        {
            if (call == "changeUser") told.Add($"{values}");
        }
    }

    [Fact]
    public void Messages_wait_through_any_number_of_starts()
    {
        var states = ServiceManager.Need<MoxarisAppStateManager>();
        var first = new InAppNotificationService(states).GetProcessor<BrazeInAppNotificationsProcessor>()!;
        foreach (var text in (string[])["a", "b", "c"]) first.EnqueueNotification(text);
        // Loading the queue in a second service and then saving an unrelated value must neither
        // lose nor double the messages.
        new InAppNotificationService(states).LoadCache();
        states.SetPermanentState("Something", true);
        var waiting = new MoxarisAppStateManager().GetState<PriorityQueue<INotification>>(NotificationStateNames.InAppNotificationsCache)!;
        // The new manager can know the messages only from storage. Messages of equal rank needn't
        // leave in the order they came: a binary heap moves its last entry, c, to the top once a
        // is taken, so c comes before b.
        Assert.Equal(["a", "c", "b"], Enumerable.Range(0, waiting.Count).Select(_ => ((InAppNotificationMessage<string>)waiting.Dequeue()).Message));
    }

    [Fact]
    public void A_message_waits_for_the_service_that_takes_it()
    {
        new BrazeInAppNotificationReceiverService().InAppMessageReceivedCallback("early");
        // A step passes with no service to take the message, which must neither be dropped nor
        // throw. The step after the registration hands it over.
        Step();
        var states = ServiceManager.Need<MoxarisAppStateManager>();
        ServiceManager.RegisterSelf<IInAppNotificationService>(new InAppNotificationService(states));
        Step();
        var waiting = states.GetState<PriorityQueue<INotification>>(NotificationStateNames.InAppNotificationsCache)!;
        Assert.Equal("early", ((InAppNotificationMessage<string>)waiting.Dequeue()).Message);
    }

    /// <summary>
    /// Gives the signed-in user's place for "dreamy", or null for somebody without a rating.
    /// </summary>
    private static async Task<decimal?> Place() =>
        (await new LeaderboardApiDataRepository(new LeaderboardApi(Configuration), Account).FetchLeaderboardByTag("dreamy"))!.RequestorRank.rank;

    private async Task<IEnumerable<string?>> Recent() => (await Feed.GetFeedsAsync(FeedTypes.Recent, 10, null, null)).Feeds!.Select(post => post.FeedId);

    /// <summary>
    /// Leaves this person signed in, so later calls act for them. The id is read after the name is
    /// set.
    /// </summary>
    private async Task<string?> Person(string phoneNumber, string name)
    {
        await SignIn(phoneNumber);
        await Account.SetUsername(name);
        return await Account.GetUserId();
    }

    /// <summary>
    /// A post needs a look that the back end knows, so the look is created first and its id goes
    /// into the post. Returns the post's id.
    /// </summary>
    private async Task<string?> Publish()
    {
        var look = await new LookApi(Configuration).CreateLookAsync(new LookCreate("animation", "",
            "scene", "{}", thumbnail: "media.moxaris.test/t.png", videoClip: "media.moxaris.test/v.mp4"));
        return await Feed.CreateFeedAsync(new(look!.LookId, "animation", "", "scene", "{}"));
    }

    private sealed class LateActivity : ISocialUserDataRepository
    {
        /// <summary>
        /// Can be replaced between calls. A caller keeps the task that was current when it asked,
        /// so a new source doesn't disturb an older question.
        /// </summary>
        public TaskCompletionSource<List<ActivityData>?> Answer { get; set; } = new();

        public Task<List<ActivityData>?> GetAllAsync(decimal? startTime, decimal? endTime, int limit) => Answer.Task;

        public Task<List<Tag>> GetUsersTag(string? userId) => throw new NotSupportedException();

        public Task<List<Reward>?> GetAllRewardStatusAsync() => throw new NotSupportedException();

        public Task<decimal> GetUserStatsCount(string? userId, string statType) => throw new NotSupportedException();
    }
}
