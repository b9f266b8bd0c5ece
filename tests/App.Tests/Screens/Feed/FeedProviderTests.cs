/*
 * Checks how DefaultFeedProvider cuts a stream of posts into pages, keeps them, and merges, clears
 * and removes posts. PostsByNumber plays the server: its posts are numbers counting down, so an
 * expected feed can be written as text. Tests set the fake's properties, ask through Pages or
 * GetFeedElements and compare the joined ids. The provider keeps what earlier calls loaded, so the
 * order of calls within a test is part of what it checks.
 */
using System.Runtime.CompilerServices;
using Moxaris.Apps;
using Moxaris.Components.Social.Model;
using Moxaris.Looks;
using Moxaris.Services.Model;
using Moxaris.Social;
using Moxaris.SocialFeeds;

namespace Moxaris.App.Tests.Screens.Feed;

public class FeedProviderTests : AppTest
{
    private readonly MoxarisAppStateManager states;
    private readonly PostsByNumber service = new();

    public FeedProviderTests()
    {
        // Not earlier: the data folder of the test must be there.
        states = new();
        ServiceManager.RegisterSelf(states);
    }

    [Fact]
    public void Each_post_comes_once_and_newer_ones_follow_behind_the_last()
    {
        service.Newest = 12;
        var provider = new DefaultFeedProvider(states, service);
        Assert.Equal("12 11 10 9 8 | 7 6 5 4 3 | 2 1", Pages(provider, 0, 3));
        Assert.Equal("", Pages(provider, 3, 1));
        // The feed had ended at post 1, so newer posts are found from the top again, down to 12,
        // which is already known. They become page 3, and the pages before keep their numbers.
        service.Newest = 15;
        Assert.Equal("15 14 13", Pages(provider, 3, 1));
        Assert.Equal("12 11 10 9 8 | 7 6 5 4 3 | 2 1 | 15 14 13 | ", Pages(provider, 0, 5));
        Assert.Equal("", Pages(provider, -1, 1));
    }

    [Fact]
    public void Pages_are_filled_up_with_what_this_user_wants_to_see()
    {
        service.Newest = 20;
        service.WithoutVideo = [19, 18];
        states.SetPermanentState(StateNames.BlockedFeeds, new HashSet<string> { "17" });
        // Of posts 20 to 11, two have no video and one is blocked, which leaves seven. A page may
        // hold more than the five asked for.
        Assert.Equal("20 16 15 14 13 12 11", Pages(new DefaultFeedProvider(states, service), 0, 1));
    }

    [Fact]
    public void The_feed_goes_on_behind_posts_that_nobody_wants_to_see()
    {
        service.Newest = 20;
        states.SetPermanentState(StateNames.BlockedFeeds, Enumerable.Range(16, 5).Concat(Enumerable.Range(6, 5)).Select(number => $"{number}").ToHashSet());
        // Posts 20 to 16 and 10 to 6 are blocked, each run as long as a page. Finding nothing to
        // show there must not count as the end of the feed.
        Assert.Equal("15 14 13 12 11 | 5 4 3 2 1 | ", Pages(new DefaultFeedProvider(states, service), 0, 3));
    }

    [Fact]
    public void The_looks_of_followed_people_are_asked_for_once_the_server_knows_them()
    {
        service.Newest = 3;
        var answer = new TaskCompletionSource<bool>();
        TappedSwitches.Tapped(Following.Thing + "ana", isOn: true, "", () => answer.Task, () => { }).Forget();
        // The follow has no answer yet, so this call must hold its request back. The fake reads
        // Newest when it is asked: a request sent at once would bring three posts, one sent after
        // the answer brings four.
        var posts = new DefaultFeedProvider(states, service).GetFeedElements(0, 5, getNewestFeedsForTheFirstPage: false, FeedTypes.Following);
        Step();
        service.Newest = 4;
        answer.SetResult(true);
        Assert.Equal(4, Run(posts).Count);
    }

    [Fact]
    public void Ten_thousand_posts_fit_into_memory()
    {
        service.Newest = 10_000;
        var held = new List<FeedPosts>();
        Load();
        // With and without them in the same moment: what earlier tests left behind may go at any time while they load.
        var with = GC.GetTotalMemory(forceFullCollection: true);
        held.Clear();
        // Outfits of 1600 characters at two bytes each make 32,000,000 bytes for 10,000 posts,
        // just above the lower bound of 31,457,280. That bound proves the posts were still held at
        // the first measurement.
        Assert.InRange(with - GC.GetTotalMemory(forceFullCollection: true), 30 << 20, 100 << 20);

        // Its variables end with it.
        [MethodImpl(MethodImplOptions.NoInlining)]
        void Load()
        {
            var posts = new FeedPosts(new DefaultFeedProvider(states, service), FeedTypes.Recent, 5);
            while (!posts.IsAtEnd) Run(posts.LoadLater());
            Assert.Equal(Enumerable.Range(1, 10_000).Reverse(), Enumerable.Range(0, posts.Count).Select(i => int.Parse(posts[i].Id!)));
            held.Add(posts);
        }
    }

    [Fact]
    public void A_lonely_post_joins_the_page_before_it()
    {
        service.Newest = 6;
        var provider = new DefaultFeedProvider(states, service);
        Assert.Equal("6 5 4 3 2 | 1", Pages(provider, 0, 2));
        // Page 0 was handed out with five posts, but once post 1 has turned out to be the only one
        // left, reading the page again gives six.
        Assert.Equal("6 5 4 3 2 1", Pages(provider, 0, 1));
    }

    /// <summary>
    /// Two new posts are too few and stay out, while three or five become a page of their own. With
    /// three, 13 12 11 is page 0 and 10 to 6 moves to page 1, so the end is then read from page 2.
    /// </summary>
    [Theory]
    [InlineData(2, "", "10 9 8 7 6")]
    [InlineData(3, "13 12 11", "13 12 11")]
    [InlineData(5, "15 14 13 12 11", "15 14 13 12 11")]
    public void A_few_new_posts_go_in_front_when_they_make_a_page(int count, string merged, string first)
    {
        service.Newest = 10;
        var provider = new DefaultFeedProvider(states, service);
        Pages(provider, 0, 1);
        service.Newest += count;
        Assert.Equal(merged, Join(Run(provider.GetFeedElements(0, 5, getNewestFeedsForTheFirstPage: true, FeedTypes.Recent))));
        Assert.Equal(first, Pages(provider, 0, 1));
        // The end goes on where it was.
        Assert.Equal("5 4 3 2 1", Pages(provider, merged.Length > 0 ? 2 : 1, 1));
    }

    [Fact]
    public void Removed_posts_do_not_come_back_with_a_cleared_feed()
    {
        service.Newest = 10;
        var provider = new DefaultFeedProvider(states, service);
        Pages(provider, 0, 2);
        provider.ClearCache();
        // A removal must also reach the pages that ClearCache set aside, since they come back when
        // the service fails. Without 10 to 6 and 2, the first page left is 5 4 3 1.
        provider.Remove(post => int.Parse(post.Id!) is > 5 or 2);
        service.HasFailed = true;
        Assert.Equal("5 4 3 1", Pages(provider, 0, 1));

        // Nor with a page that was on its way.
        (service.HasFailed, service.Delay) = (false, 0.1f);
        provider.ClearCache();
        var page = provider.GetFeedElements(0, 5, false, FeedTypes.Recent);
        Step();
        // The answer is still on its way, so the removal must be applied to it on arrival. Posts
        // 10, 9, 7 and 6 return because their removal came before this request.
        provider.Remove(post => post.Id == "8");
        Assert.Equal("10 9 7 6", Join(Run(page)));
    }

    [Fact]
    public void A_cleared_feed_comes_back_when_nothing_can_be_loaded_in_its_place()
    {
        service.Newest = 10;
        var provider = new DefaultFeedProvider(states, service);
        Pages(provider, 0, 2);
        provider.ClearCache();
        service.HasFailed = true;
        // The failed request for another type must neither show nor use up the pages kept for
        // Recent.
        Assert.Equal("", Join(Run(provider.GetFeedElements(0, 5, false, FeedTypes.Following))));
        Assert.True(provider.HasFailed);
        Assert.Equal("10 9 8 7 6 | 5 4 3 2 1", Pages(provider, 0, 2));
    }

    [Fact]
    public void Two_who_ask_at_once_get_the_same_page()
    {
        service.Newest = 10;
        service.Delay = 0.1f;
        var provider = new DefaultFeedProvider(states, service);
        var both = Task.WhenAll(provider.GetFeedElements(0, 5, false, FeedTypes.Recent), provider.GetFeedElements(0, 5, false, FeedTypes.Recent));
        Assert.All(Run(both), page => Assert.Equal("10 9 8 7 6", Join(page)));
        Assert.Equal(1, service.Requests);

        // Nor does the second one wait as long again when there is no answer.
        service.HasFailed = true;
        // Both get an empty page from one shared failure, which takes the count from 1 to 2.
        both = Task.WhenAll(provider.GetFeedElements(2, 5, false, FeedTypes.Recent), provider.GetFeedElements(2, 5, false, FeedTypes.Recent));
        Assert.All(Run(both), Assert.Empty);
        Assert.Equal(2, service.Requests);
    }

    /// <summary>
    /// Each page is awaited before the next is asked for. An empty page leaves nothing beside its
    /// bar.
    /// </summary>
    private static string Pages(DefaultFeedProvider provider, int first, int count) =>
        string.Join(" | ", Enumerable.Range(first, count).Select(page => Join(Run(provider.GetFeedElements(page, 5, false, FeedTypes.Recent)))));

    private static string Join(IEnumerable<FeedElement> posts) => string.Join(' ', posts.Select(post => post.Id));

    /// <summary>Posts from the newest down to 1. The cursor is the last one that was sent.</summary>
    private sealed class PostsByNumber : IFeedService
    {
        /// <summary>As long as people's outfits are when they are written down.</summary>
        private const int OutfitLength = 1600;

        public int Newest { get; set; }

        public int[] WithoutVideo { get; set; } = [];

        public bool HasFailed { get; set; }

        public float Delay { get; set; }

        public int Requests { get; private set; }

        /// <summary>
        /// Sends the posts below the cursor, or from Newest without one. With Newest at 12 and a
        /// limit of 5 these are 12 to 8 with cursor 8, then 7 to 3 with cursor 3, then 2 and 1 with
        /// null for the end. Type and requestor are ignored. It needs a limit and at least one post
        /// to send.
        /// </summary>
        public async Task<(List<FeedData>? Feeds, string? NextCursor)> GetFeedsAsync(string? type, decimal? limit, string? nextCursor, string? requestorId)
        {
            // Counted before the delay and the failure, so calls without a result count too.
            Requests++;
            if (Delay > 0) await Waits.Seconds(Delay);
            if (HasFailed) return default;
            var from = nextCursor == null ? Newest : int.Parse(nextCursor) - 1;
            var numbers = Enumerable.Range(0, (int)limit!).Select(i => from - i).Where(number => number > 0).ToList();
            return ([.. numbers.Select(Make)], numbers[^1] > 1 ? $"{numbers[^1]}" : null);
        }

        /// <summary>
        /// These tests need only GetFeedsAsync, so the other calls throw instead of inventing an
        /// answer.
        /// </summary>
        public Task<string?> CreateFeedAsync(FeedCreationData data) => throw new NotSupportedException();

        public Task<bool> DeleteFeedAsync(string? feedId) => throw new NotSupportedException();

        public Task<(List<FeedData>? Feeds, string? NextCursor)> GetUserFeedsAsync(string? userId, decimal? limit, string? nextCursor) =>
            throw new NotSupportedException();

        public Task<LikeFeedResult?> LikeFeedAsync(string? feedId) => throw new NotSupportedException();

        public Task<bool> UnlikeFeedAsync(string? feedId) => throw new NotSupportedException();

        public Task<bool> IsFeedLiked(string? feedId) => throw new NotSupportedException();

        public Task<(List<FeedLikeData>? Likes, string? NextCursor)> GetFeedLikeDataAsync(string? feedId, string? nextCursor, int limit) =>
            throw new NotSupportedException();

        private FeedData Make(int number) => new(
            $"{number}", number, "creator", "name", 0, false,
            new LookData(new string('x', OutfitLength)) { Id = $"look {number}", VideoUrl = WithoutVideo.Contains(number) ? "" : "video" }, [], [], []);
    }
}
