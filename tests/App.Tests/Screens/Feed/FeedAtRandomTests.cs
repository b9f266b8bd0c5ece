/*
 * Runs a signed-in feed through a seeded series of taps, swipes and screen changes, and compares
 * the screen with the post and the server. OpenFeed starts services and screens, Actions offers
 * the choices, and the test loop carries out one, lets frames pass and checks the card. Requests
 * go through LateAnswers, which holds them until GoOn is called, so once answers are late, frames
 * have to pass through Frames and not through Step alone. Every twentieth round AssertAtRest ends
 * the lateness, waits for quiet and asks the server itself.
 */
using System.Numerics;
using Moxaris.Accounts;
using Moxaris.Api.Graph;
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Apps;
using Moxaris.Content;
using Moxaris.Engine.Input;
using Moxaris.Engine.Video;
using Moxaris.Looks;
using Moxaris.Notifications;
using Moxaris.Screens;
using Moxaris.Social;
using Moxaris.SocialFeeds;
using Moxaris.UI.Bars;
using Moxaris.UI.Gestures;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;
using Tag = Moxaris.UI.Tag;

namespace Moxaris.App.Tests.Screens.Feed;

/// <summary>
/// Somebody does what comes to mind in the feed, while answers take up to two seconds and some never come. ROUNDS says how
/// often, SEED with which number chance begins.
/// </summary>
public sealed class FeedAtRandomTests : SignedInTest
{
    private const string MainUser = "+17715558300";
    private const int RoundsBetweenRests = 20;

    private static readonly int rounds = Setting.Read("ROUNDS", 60);

    /// <summary>
    /// Kept from before the constructor replaces the static value, so that Dispose can put it back
    /// for the tests that follow.
    /// </summary>
    private readonly string ffmpeg = Ffmpeg.Program;
    private readonly Random random = new(Setting.Read("SEED", 1));
    private readonly List<string> steps = [];
    private readonly LateAnswers services;
    private ScreenService screens = null!;

    public FeedAtRandomTests() : base(ContentTree.Folder, "full")
    {
        // The handler already in place is wrapped, not replaced, and still gives the answers. Its
        // source of chance is seeded from this test's own, so SEED governs both.
        Http.Handler = services = new(Http.Handler, new(random.Next()));
        // Which video is to play is known without one.
        (Ffmpeg.Program, Display.IsSeen) = ("no-such-program", false);
    }

    /// <summary>
    /// Null during a transition and on any other screen. Card and the actions build on this, so a
    /// step that needs the feed does nothing at such a time.
    /// </summary>
    private SocialFeedsScreen? Home =>
        screens is { IsInTransition: false, CurrentScreenId: ScreenName.SocialFeedsScreen }
            ? screens.ScreensInstances[ScreenName.SocialFeedsScreen] as SocialFeedsScreen : null;

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whatever_is_done_the_card_in_view_shows_one_post_and_what_the_server_holds(bool isRated)
    {
        OpenFeed(isRated);
        var actions = Actions(isRated);
        for (var round = 1; round <= rounds; round++)
        {
            var (name, act) = actions[random.Next(actions.Length)];
            steps.Add(name);
            act();
            // Three times out of four 0 to 11 frames pass, otherwise 0 to 119, so that steps fall
            // both into running animations and after them.
            Frames(random.Next(4) == 0 ? random.Next(120) : random.Next(12));
            Check(AssertOnePost);
            // With the default of 60 rounds this happens after rounds 20, 40 and 60. If ROUNDS is
            // no multiple of 20, the last few rounds get only the check above.
            if (round % RoundsBetweenRests == 0) Check(AssertAtRest);
        }
    }

    public override void Dispose()
    {
        (Ffmpeg.Program, Display.IsSeen) = (ffmpeg, true);
        base.Dispose();
    }

    private void OpenFeed(bool isRated)
    {
        // Rating excludes the two other flags, which decides the kind of feed and has to agree
        // with the steps that Actions offers for the same isRated.
        foreach (var (flag, isOn) in new[]
        {
            (TavrelFeatureFlags.LookRating, isRated), (TavrelFeatureFlags.Trending, !isRated), (TavrelFeatureFlags.ForYou, !isRated),
        })
            FeatureManager.SetFeatureFlagOverride(flag, () => isOn);
        StartServices(new ImageLoaderInstaller(), new UserDataServicesInstaller(), new LooksServicesInstaller());
        Run(SignIn(MainUser));
        ServiceManager.Need<MoxarisAppStateManager>().SetPermanentState(NotificationStateNames.AreNotificationsEnabled, false);
        new Node("Gestures").Add<GestureTracker>();
        var canvas = Canvas.Make("Screens");
        screens = new(new(new()
        {
            ScreenPoolThreshold = 9,
            Configs = [AppScreens.Add<SocialFeedsScreen>(), AppScreens.Add<UserSearchScreen>(), AppScreens.Add<FeedViewScreen>()],
        }, canvas, null));
        screens.InitializeScreenService();
        ServiceManager.RegisterSelf(screens).As<IScreenService>();
        MainBars.AddGround(canvas);
        MainBars.AddBars(canvas);
        Run(screens.TransitionTo<SocialFeedsScreen>());
        // Answers become late only once a first post is there, so signing in and the first load
        // can't be dropped.
        Until(() => Home?.FeedScroller.CurrentFeedElement != null);
        services.AreLate = true;
    }

    /// <summary>
    /// A step listed more than once is drawn more often: "next" fills 4 of 19 places in a rated
    /// feed and 4 of 16 in the other. Cards and buttons are looked up inside the lambdas, when the
    /// step runs, because the card in view changes in between.
    /// </summary>
    private (string Name, Action Act)[] Actions(bool isRated)
    {
        (string, Action) next = ("next", () => Swipe(new(0, 300))), before = ("before", () => Swipe(new(0, -300)));
        return
        [
            next, next, next, next, before, before,
            ("follow", () => Tap(Card?._followButton)),
            ("report", () =>
            {
                Tap(Card?._moreButton);
                Frames(random.Next(20));
                // Or there would soon be no post left.
                if (random.Next(5) == 0) Tap(Named("Menu/Report"));
            }),
            ("OK", () => Tap(Named("Reported/Ok"))),
            ("elsewhere", () => screens.TransitionTo<UserSearchScreen>(TransitionType.SlideLeft).Forget()),
            ("home", () => screens.TransitionTo<SocialFeedsScreen>(TransitionType.SlideRight).Forget()),
            ("home", () => screens.TransitionTo<SocialFeedsScreen>(TransitionType.SlideRight).Forget()),
            .. isRated
                ?
                [
                    ("rate", () => Tap(AnyOf(Card?.Node.GetAllBelow<Tag>())?._button)),
                    ("rate", () => Tap(AnyOf(Card?.Node.GetAllBelow<Tag>())?._button)),
                    ("Rankings", () => Tap(Home?.FeedToggleRankings._scrollableToggleBar.Buttons[1])),
                    ("kind", () => Tap(AnyOf(Home?.LeaderboardWidget.Node.GetAllBelow<Tag>())?._button)),
                    ("Rate", () => Tap(Home?.FeedToggleRankings._scrollableToggleBar.Buttons[0])),
                    ("to rankings", () => Swipe(new(-300, 0))),
                    ("from rankings", () => Swipe(new(300, 0))),
                ]
                : ((string, Action)[])
                [
                    ("like", () => Tap((Card as FeedScrollerItem)?._likeButton)),
                    ("like", () => Tap((Card as FeedScrollerItem)?._likeButton)),
                    ("double tap", () =>
                    {
                        Tap(Card?._inputArea);
                        Tap(Card?._inputArea);
                    }),
                    ("tab", () => Tap(AnyOf(Home?._feedToggle._scrollableToggleBar.Buttons))),
                ],
        ];
    }

    /// <summary>
    /// Cards are reused, so the one in view is found by its post. The null check keeps an empty
    /// card from matching a feed that has no current post.
    /// </summary>
    private FeedCard? Card => Home is { } home ? home.FeedScroller.Node.GetAllBelow<FeedCard>()
        .FirstOrDefault(card => card.FeedElement != null && card.FeedElement == home.FeedScroller.CurrentFeedElement) : null;

    private Component? Named(string path)
    {
        // Only the last name and the first count: "Menu/Report" is a button named Report with a
        // Menu anywhere above it. Names between the two would be ignored.
        var names = path.Split('/');
        return Home?.Node.GetAllBelow<Button>()
            .FirstOrDefault(button => button.Node.Name == names[^1] && Above(button.Node).Any(node => node.Name == names[0]));

        static IEnumerable<Node> Above(Node node)
        {
            for (var above = node.Parent; above != null; above = above.Parent) yield return above;
        }
    }

    /// <summary>
    /// With null or nothing to choose from this gives null, which Tap ignores, and draws no random
    /// number.
    /// </summary>
    private T? AnyOf<T>(IEnumerable<T>? choices) where T : class => choices?.ToArray() is { Length: > 0 } all ? all[random.Next(all.Length)] : null;

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            Step();
            // Waiting requests are let go here, after the frame has moved the clock by which they
            // are due.
            services.GoOn();
        }
    }

    private void Tap(Component? thing)
    {
        // What is missing or hidden can't be touched, so the step passes without input, though its
        // name is still among the steps.
        if (thing?.Node is not { IsActiveInHierarchy: true } node) return;
        InputQueue.Move(node.ToWorldPoint(new(node.Rect!.Rect.Center, 0)).Xy());
        InputQueue.Press();
        Frames(1 + random.Next(4));
        InputQueue.Release();
        Frames(2);
    }

    private void Swipe(Vector2 way)
    {
        var (at, frames) = (VirtualScreen.Size / 2, 4 + random.Next(8));
        InputQueue.Move(at);
        InputQueue.Press();
        Frames(1);
        for (var i = 0; i < frames; i++)
        {
            // The way is given for a screen 414 wide and scaled to the real one: at a width of
            // 828, 300 becomes 600, or 150 a frame over four frames.
            InputQueue.Move(at += way * (VirtualScreen.Width / 414f) / frames);
            Frames(1);
        }
        InputQueue.Release();
        Frames(1);
    }

    private void Check(Action assert)
    {
        try
        {
            assert();
        }
        catch (Exception exception)
        {
            // Chance makes a bare assertion hard to follow, so the last twelve steps are put
            // before its message, and the first exception is kept inside.
            throw new InvalidOperationException(
                $"After {steps.Count} steps, the last: {string.Join(", ", steps.TakeLast(12))}\n{exception.Message}", exception);
        }
    }

    /// <summary>Nothing on the card is another post's.</summary>
    private void AssertOnePost()
    {
        if (Card is not { FeedElement: { } post } card) return;
        Assert.Equal(("@" + post.Username, post.Url), (card._usernameText.Content, card._videoPlayer.Url));
        // A picture still loading, failed or not yet on the card is passed over; once both are
        // there, they must be the same object.
        if (MoxarisSceneContext.Context.HomeFeed.PictureOf(post) is { IsCompletedSuccessfully: true, Result: { } picture } && card._picture.Texture != null)
            Assert.Same(picture, card._picture.Texture);
        if (card._followButton.Node.IsActive)
            Assert.Equal((post.IsFollowingCreator, !post.IsFollowingCreator), (card._followingView.IsActive, card._notFollowingView.IsActive));
        if (card is FeedScrollerItem liked) Assert.Equal((post.IsLiked, post.LikesCount), (liked._likeButton.IsSelected, liked._likeButton.LikesCount));
        // Chips show rounded shares of all ratings: counts of 3 and 1 must read 75 and 25. A total
        // of zero is handled apart, as it can't be divided by.
        var total = post.Tags?.Sum(tag => tag.Count ?? 0) ?? 0;
        foreach (var chip in card.Node.GetAllBelow<Tag>())
        {
            var count = post.Tags?.Find(tag => tag.TagType == chip.TagType).Count ?? 0;
            Assert.Equal((chip.TagType, total == 0 ? 0 : (float)Math.Round(count / total * 100)), (chip.TagType, chip.Percentage));
        }
    }

    /// <summary>All answers are there: the post in view plays alone, and is as the server has it.</summary>
    private void AssertAtRest()
    {
        services.AreLate = false;
        // What failed is tried again by then.
        for (var quiet = 0; quiet < 300; quiet = services.Open == 0 && !screens.IsInTransition ? quiet + 1 : 0)
        {
            // Quiet has to last 300 frames in a row, since one open request or a transition sets
            // the count back to zero.
            Frames(1);
            // Frames can pass faster than other threads work. While a request is open, quiet stays
            // 0 and this gives them a millisecond in each frame.
            if (quiet % 10 == 0) Thread.Sleep(1);
        }
        AssertOnePost();
        if (Home is { } home && Card is { FeedElement: { } post } card)
        {
            // Under the leaderboard or an open dialog no video may play; otherwise the card in
            // view is the only one that does.
            var isCovered = home.LeaderboardWidget.Node.IsActive
                || home.Node.GetAllBelow<PopupWidget>().Any(dialog => dialog.backgroundBlocker?.Node.IsActiveInHierarchy == true);
            Assert.Equal(isCovered ? [] : [card._videoPlayer], home.Node.GetAllBelow<VideoPlayerWidget>().Where(player => player.IsPlaying));
            var held = Run(ServiceManager.Need<IFeedService>().GetFeedsAsync(FeedTypes.Recent, 50, null, null)).Feeds!.Find(feed => feed.FeedId == post.Id)!;
            Assert.Equal((held.LikedByUser ?? false, held.CountOfLikes ?? 0), (post.IsLiked, post.LikesCount));
            Assert.Equal(held.TaggedByUser ?? [], post.TaggedByUser ?? []);
            var follows = Run(ServiceManager.Need<IFollowService>().GetFollowers(Run(Account.GetUserId()), post.UserId))!.Count > 0;
            if (card._followButton.Node.IsActive) Assert.Equal(follows, post.IsFollowingCreator);
        }
        // This comes last because the comparison's own requests, too, must be neither held up nor
        // dropped.
        services.AreLate = true;
    }

    /// <summary>
    /// Requests wait for up to two seconds of the frames' time, and one of eight doesn't get through. As many likes and ratings
    /// are carried out, but their answers get lost; the next try is heard.
    /// </summary>
    private sealed class LateAnswers(HttpMessageHandler services, Random random) : DelegatingHandler(services)
    {
        private readonly List<(float Due, TaskCompletionSource Go)> waiting = [];
        /// <summary>
        /// Method and address of requests that were carried out but whose answer was lost. The next
        /// late request to the same address takes its entry out and is spared both faults.
        /// </summary>
        private readonly HashSet<string> unheard = [];
        private int open;

        public bool AreLate { get; set; }

        /// <summary>
        /// Counts requests from their start to their end, the waiting ones included. Other threads
        /// change it, hence the volatile read.
        /// </summary>
        public int Open => Volatile.Read(ref open);

        /// <summary>To be called in each frame.</summary>
        public void GoOn()
        {
            lock (waiting)
            {
                foreach (var (_, go) in waiting.Where(request => !AreLate || request.Due <= Clock.RealTime)) go.TrySetResult();
                // This relies on the line above: whatever was let go is completed by now and
                // leaves the list.
                waiting.RemoveAll(request => request.Go.Task.IsCompleted);
            }
        }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            Interlocked.Increment(ref open);
            try
            {
                if (AreLate)
                {
                    // Continuations must not run inside TrySetResult, or GoOn would carry on with
                    // a request in the middle of a frame, holding the lock.
                    var go = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
                    bool fails, isLost;
                    // Requests may come from several threads, and the list, the set and Random all
                    // need one at a time.
                    lock (waiting)
                    {
                        waiting.Add((Clock.RealTime + 2 * random.NextSingle(), go));
                        var (address, chance) = ($"{request.Method} {request.RequestUri}", random.Next(8));
                        var isHeard = unheard.Remove(address);
                        fails = chance == 0 && !isHeard;
                        // A chance of 1 harms only likes and ratings that change something; for
                        // other requests it means nothing. The "is var path" part is always true
                        // and just names the path.
                        isLost = chance == 1 && !isHeard && request.Method != HttpMethod.Get && request.RequestUri!.AbsolutePath is var path
                            && (path.EndsWith("/like", StringComparison.Ordinal) || path.EndsWith("/tag", StringComparison.Ordinal));
                        if (isLost) unheard.Add(address);
                    }
                    await go.Task.WaitAsync(stop).ConfigureAwait(false);
                    // The server does its work and the answer is thrown away, so the app sees the
                    // same error as for a request that never arrived.
                    if (isLost) (await base.SendAsync(request, stop).ConfigureAwait(false)).Dispose();
                    if (fails || isLost) throw new HttpRequestException("The connection broke.");
                }
                return await base.SendAsync(request, stop).ConfigureAwait(false);
            }
            finally
            {
                // Cancelled and failed requests are counted down as well; otherwise AssertAtRest
                // would never see quiet.
                Interlocked.Decrement(ref open);
            }
        }
    }
}
