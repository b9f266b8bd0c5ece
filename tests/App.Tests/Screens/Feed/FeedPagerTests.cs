/*
 * Drives a FeedScroller with simulated fingers over posts whose Id is their number, so that the
 * post in view can be worked out by counting swipes. NumberedFeed makes the pages and can be late,
 * fail, begin with newer posts or lack one, while PlainCard records its post and whether it plays.
 * Tests set up the feed, call Open, then swipe and wait before they compare Shown. AssertAtRest
 * only holds once the scroller has come to a stop.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Social;
using Moxaris.SocialFeeds;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.App.Tests.Screens.Feed;

/// <summary>Fingers on a feed whose posts are numbered from the newest on.</summary>
public class FeedPagerTests : AppTest
{
    private readonly NumberedFeed feed = new();
    private FeedScroller pager;

    public FeedPagerTests()
    {
        ServiceManager.RegisterSelf(new MoxarisAppStateManager());
        pager = MakePager();
    }

    private int Shown => NumberOf(pager.CurrentFeedElement);

    private IEnumerable<PlainCard> Cards => pager._snapScroller.Panels.Select(panel => panel.Node.Get<PlainCard>()!);

    [Fact]
    public void Ten_swipes_in_two_seconds_go_ten_posts_on_and_each_post_stands_there_once()
    {
        feed.Last = 10_000;
        Open();
        var seen = new List<int> { Shown };
        pager.PageIndexChanged += (index, page) =>
        {
            seen.Add(Shown);
            // Pages hold five posts, so post 7 has to be reported as index 2 on page 1.
            Assert.Equal(Shown, page * 5 + index);
        };
        for (var i = 0; i < 10; i++) Swipe(up: true, frames: 12);
        Run(Waits.Seconds(0.4f));
        Assert.Equal(Enumerable.Range(0, 11), seen);
        AssertAtRest();

        for (var i = 0; i < 490; i++) Swipe(up: true, frames: 12);
        Settle();
        // Ten and 490 swipes lead from post 0 to 500, which makes 501 numbers, none skipped or
        // told twice.
        Assert.Equal(Enumerable.Range(0, 501), seen);
        for (var i = 0; i < 100; i++) Swipe(up: false, frames: 12);
        Settle();
        Assert.Equal(400, Shown);
        // After 600 swipes there are still just five cards, used again and again.
        Assert.Equal(5, pager._content.Node.Children.Count);
        AssertAtRest();
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(4), InlineData(5), InlineData(6), InlineData(11)]
    public void Both_ends_of_a_short_feed_hold_and_have_more_to_give_when_they_are_pulled(int count)
    {
        feed.Last = count - 1;
        Open();
        // The end is reached after count - 1 swipes, so three more pull at it and must change
        // nothing.
        for (var i = 0; i < count + 2; i++)
        {
            Swipe(up: true);
            Settle();
        }
        Assert.Equal(count - 1, Shown);
        AssertAtRest();

        // What came meanwhile follows after the last one.
        feed.Last++;
        Swipe(up: true);
        Settle();
        Assert.Equal(count, Shown);
        for (var i = 0; i < count; i++)
        {
            Swipe(up: false);
            Settle();
        }
        // Going back to the first post asks for nothing new. Only the next pull, beyond it,
        // empties the cache and loads again.
        Assert.Equal((0, 0), (Shown, feed.Clears));
        Swipe(up: false);
        Settle();
        Assert.Equal((0, 1), (Shown, feed.Clears));
        AssertAtRest();
    }

    [Fact]
    public void A_feed_without_posts_says_so()
    {
        feed.Last = -1;
        var told = new List<string>();
        pager.PageIndexChanged += (index, page) => told.Add($"{index} on {page}");
        pager.NoElementsShown += () => told.Add("empty");
        Open();
        // What belongs to the first post can be used here, too.
        Assert.Equal(["0 on 0", "empty"], told);
        // There is no card to move, and the swipe only has to pass without an exception.
        Swipe(up: true);
    }

    [Fact]
    public void Who_comes_back_finds_the_same_post_in_the_same_frame()
    {
        feed.Last = 100;
        Open();
        for (var i = 0; i < 23; i++) Swipe(up: true);
        Settle();
        // The pages stay in the feed, which the next pager shares, so they can be shown again
        // without a request.
        pager.Clear(clearCache: false);
        pager.Node.Destroy();
        Step();

        // Without a network, too.
        feed.HasFailed = true;
        pager = MakePager();
        var loading = pager.PreloadFeeds(resetScroller: false, default);
        // A known page is returned before anything is awaited, so the whole load has to be
        // finished when the call returns.
        Assert.True(loading.IsCompletedSuccessfully);
        Assert.Equal(23, Shown);
        AssertAtRest();
        Swipe(up: false);
        Settle();
        Assert.Equal(22, Shown);
    }

    [Fact]
    public void Earlier_pages_come_when_the_first_post_is_pulled_and_move_nothing_before()
    {
        (feed.First, feed.Last, pager._bidirectionalFeedProvider) = (-7, 20, true);
        Open();
        Swipe(up: true);
        Settle();
        Swipe(up: false);
        Settle();
        // Going on and back again is no pull at the first post, so it stays in view.
        Assert.Equal(0, Shown);
        feed.Delay = 0.5f;
        Swipe(up: false);
        Run(Waits.Seconds(0.4f));
        Assert.Equal(0, Shown);
        Run(Waits.Seconds(1));
        // The page before the first holds -5 to -1, and its last post is the neighbour of 0.
        Assert.Equal(-1, Shown);
        AssertAtRest();
        // Six turns lead from -1 to -7. The rest of the nine pull at the earliest post, which has
        // to hold.
        for (var i = 0; i < 9; i++)
        {
            Swipe(up: false);
            Run(Waits.Seconds(1.5f));
        }
        Assert.Equal(-7, Shown);
    }

    [Fact]
    public void Without_a_network_the_loaded_posts_stay_and_more_come_once_it_is_back()
    {
        feed.Last = 40;
        var failures = 0;
        pager.LoadFailed += () => failures++;
        Open();
        feed.HasFailed = true;
        var loaded = feed.Loaded;
        // The last loaded post is reached after loaded - 1 swipes. Two more pull at it, yet one
        // failure is told.
        for (var i = 0; i < loaded + 1; i++) Swipe(up: true);
        Settle();
        Assert.Equal((loaded - 1, 1), (Shown, failures));
        for (var i = 0; i < loaded - 1; i++) Swipe(up: false);
        Settle();
        Swipe(up: false);
        Settle();
        // The newest can't be had, so the old ones stay.
        Assert.Equal((0, 2), (Shown, failures));
        AssertAtRest();

        feed.HasFailed = false;
        for (var i = 0; i < loaded + 3; i++) Swipe(up: true);
        Settle();
        Assert.Equal(loaded + 3, Shown);
    }

    [Fact]
    public void Who_pulls_the_last_post_while_more_are_on_their_way_hears_when_they_don_t_come()
    {
        feed.Last = 40;
        var failures = 0;
        pager.LoadFailed += () => failures++;
        Open();
        (feed.HasFailed, feed.Delay) = (true, 5);
        var loaded = feed.Loaded;
        for (var i = 0; i < loaded + 1; i++) Swipe(up: true);
        // The answer takes five seconds, so at this point nobody can know that it brings nothing.
        Assert.Equal((loaded - 1, 0), (Shown, failures));
        Run(Waits.Seconds(5));
        Assert.Equal(1, failures);
    }

    [Theory]
    [InlineData(0, null, 3), InlineData(12, null, 3), InlineData(12, 3, 4)]
    public void Who_goes_on_while_newer_posts_are_on_their_way_stays_there(int newer, int? gone, int expected)
    {
        feed.Last = 40;
        Open();
        (feed.Newest, feed.Gone, feed.Delay) = (-newer, gone, 2);
        Swipe(up: false);
        for (var i = 0; i < 3; i++) Swipe(up: true);
        // With twelve newer posts, number 3 is on the fourth page, after -12 to -8, -7 to -3 and
        // -2 to 2. Four answers of two seconds, one after another, take eight.
        Run(Waits.Seconds(12));
        Assert.Equal((expected, 1), (Shown, feed.Clears));
        // The missing post's place is filled by number 1000, which would break the unbroken
        // numbering that this check expects.
        if (gone == null) AssertAtRest();
    }

    [Fact]
    public void Each_post_comes_once_also_when_newer_ones_stop_coming_halfway()
    {
        feed.Last = 40;
        Open();
        (feed.Newest, feed.Delay) = (-12, 2);
        Swipe(up: false);
        for (var i = 0; i < 3; i++) Swipe(up: true);
        Run(Waits.Seconds(2));
        // The first newer page has come by now; those still on their way will be empty.
        feed.HasFailed = true;
        Run(Waits.Seconds(4));
        (feed.HasFailed, feed.Delay) = (false, 0);
        var seen = new List<int> { Shown };
        for (var i = 0; i < 20; i++)
        {
            Swipe(up: true);
            Settle();
            seen.Add(Shown);
        }
        // Post 3 was not reached among the newer pages, so the feed stands at the newest, -12, and
        // twenty swipes lead to 8 without a gap or a repetition.
        Assert.Equal(Enumerable.Range(-12, 21), seen);
    }

    [Fact]
    public void Who_turns_slowly_while_newer_posts_come_gets_the_next_one()
    {
        feed.Last = 40;
        Open();
        feed.Delay = 1;
        Swipe(up: false);
        // The drag lasts two seconds and the answer takes one, so the new posts arrive while the
        // finger is down and must not undo its turn.
        Run(PointerScript.Drag(VirtualScreen.Size * new Vector2(0.5f, 0.3f), VirtualScreen.Size * new Vector2(0.5f, 0.7f), 2));
        Settle();
        Assert.Equal(1, Shown);
        AssertAtRest();
    }

    [Theory]
    [InlineData(0), InlineData(2), InlineData(4)]
    public void Two_fingers_turn_one_post(int framesBetween)
    {
        feed.Last = 40;
        Open();
        for (var frame = 0; frame < 12; frame++)
        {
            Touch(1, frame);
            // Both fingers take the same way, the second one beginning framesBetween frames later.
            // Each alone would turn a post, but together they may turn only one.
            if (frame >= framesBetween) Touch(2, frame - framesBetween);
            Step();
        }
        // Both are lifted at the place of frame 11. With four frames between them the second
        // finger was last at frame 7, so it jumps 120 further as it ends.
        for (var finger = 1; finger <= 2; finger++) InputQueue.Touch(finger, TouchPhase.Ended, PlaceOf(finger, 11));
        Settle();
        Assert.Equal(1, Shown);
        AssertAtRest();

        static void Touch(int finger, int frame) => InputQueue.Touch(finger, frame == 0 ? TouchPhase.Began : TouchPhase.Moved, PlaceOf(finger, frame));

        static Vector2 PlaceOf(int finger, int frame) => VirtualScreen.Size / 2 + new Vector2(finger * 60, frame * 30);
    }

    private static int NumberOf(FeedElement? post) => int.Parse(post!.Id!);

    private FeedScroller MakePager()
    {
        var made = new Area(Canvas.Make("canvas").Node, StyleSheet.Dark).FeedPager("Feed", "Test");
        made.FeedProvider = feed;
        made.SetItemTemplate(PlainCard.Template);
        return made;
    }

    private void Open()
    {
        Run(pager.PreloadFeeds(resetScroller: true, default));
        Settle();
    }

    /// <summary>So many frames from one swipe to the next; the finger is down for half of them.</summary>
    private static void Swipe(bool up, int frames = 12)
    {
        var at = VirtualScreen.Size / 2;
        InputQueue.Move(at);
        InputQueue.Press();
        Step();
        for (var i = 0; i < frames / 2; i++)
        {
            InputQueue.Move(at += new Vector2(0, up ? 90 : -90));
            Step();
        }
        InputQueue.Release();
        // One frame for the press, six for the moves and five after the release make the twelve.
        // The first of these five is the one that sees the release.
        Step(frames - frames / 2 - 1);
    }

    private static void Settle() => Run(Waits.Seconds(0.6f));

    /// <summary>The post in view fills it, plays alone, and has its neighbours beside it.</summary>
    private void AssertAtRest()
    {
        var cards = Cards.ToList();
        // Exactly one card may have its middle within one unit of the pager's.
        var inView = Assert.Single(cards, card => Math.Abs(Middle(card.Node) - Middle(pager.Node)) < 1);
        Assert.Equal(pager.CurrentFeedElement, inView.FeedElement);
        Assert.Equal([inView], cards.Where(card => card.IsPlaying));
        var numbers = cards.Select(card => NumberOf(card.FeedElement)).ToList();
        // Panels run from the highest number down to the lowest, such as 7, 6, 5, 4, 3, so a gap,
        // a repeated post or a wrong order fails here.
        Assert.Equal(Enumerable.Range(numbers[^1], numbers.Count).Reverse(), numbers);
    }

    private static float Middle(Node node) => node.ToWorldPoint(new(node.Rect!.Rect.Center, 0)).Y;

    /// <summary>
    /// Does the least that a card of the pager must, with no video or pictures; what these tests
    /// don't look at is left empty.
    /// </summary>
    private sealed class PlainCard : ItemView<FeedElement>, IFeedScrollerItem
    {
        public static Template Template { get; } = new("Card", root =>
        {
            root.Add<Image>().Rect.Fill();
            root.Add<PlainCard>();
        });

        public FeedElement? FeedElement => Item;

        public Node RootObject => Node;

        public bool IsPlaying { get; private set; }

        public Task SetFeedElement(FeedElement feedElement, FeedScroller feedScroller, bool createThumbnail)
        {
            // A card that plays must be stopped before it is given another post, and a pager that
            // forgets this fails at once.
            Assert.False(IsPlaying && feedElement != Item);
            Bind(feedElement, 0);
            return Task.CompletedTask;
        }

        public void PlayVideo() => IsPlaying = true;

        public void StopVideo() => IsPlaying = false;

        public void GoToUserProfile() { }

        public void HideFilteredOverlay() { }

        public void ShowFilteredOveraly() { }

        public void SetProfilePictureService(IProfilePictureThumbService? profilePictureService) { }

        public void SetActions(Action<FeedElement, Action?> onFeedReported, Action<FeedElement> onFeedLikeButtonClick,
            Action<FeedElement> onFeedFollowButtonClick, Action<FeedElement> onFeedSelected) { }
    }

    private sealed class NumberedFeed : IFeedProvider
    {
        /// <summary>
        /// The place in this list is the page's offset. Pages before the first are not kept, so
        /// Loaded doesn't count them.
        /// </summary>
        private readonly List<List<FeedElement>> known = [];

        public int First { get; set; }

        public int Last { get; set; }

        public int Newest { get; set; }

        /// <summary>Another one stands in its place.</summary>
        public int? Gone { get; set; }

        public float Delay { get; set; }

        public int Clears { get; private set; }

        public int Loaded => known.Sum(page => page.Count);

        public bool HasFailed { get; set; }

        public string LastCursorPosition => "";

        public async Task<List<FeedElement>> GetFeedElements(int pageOffset, int poolSize, bool getNewestFeedsForTheFirstPage, string type)
        {
            if (IsKnown()) return known[pageOffset];
            if (Delay > 0) await Waits.Seconds(Delay);
            // Somebody else may have asked for the same one.
            if (IsKnown()) return known[pageOffset];
            // A failure is an empty page here, not an exception. Known pages were returned before
            // this, so they can be had without a network.
            if (HasFailed) return [];
            // Later pages count on from what is loaded, because a page may be short: after one
            // with four posts, the next begins at 4. Earlier pages go by offset and stop at First:
            // with First at -7 and five to a page, offset -2 gives only -7 and -6.
            var from = pageOffset < 0 ? Math.Max(pageOffset * poolSize, First) : Newest + Loaded;
            var to = Math.Min(pageOffset < 0 ? (pageOffset + 1) * poolSize - 1 : from + poolSize - 1, Last);
            // Beyond either end the range would have a negative length, which Range refuses, so it
            // becomes an empty page.
            List<FeedElement> page = [.. Enumerable.Range(from, Math.Max(to - from + 1, 0))
                .Select(number => new FeedElement { Id = $"{(number == Gone ? 1000 : number)}" })];
            // An empty page is not kept, so the same offset is worked out anew when it is next
            // asked for and can then bring posts added meanwhile.
            if (pageOffset >= 0 && page.Count > 0) known.Add(page);
            return page;

            bool IsKnown() => pageOffset >= 0 && pageOffset < known.Count;
        }

        public void ClearCache()
        {
            Clears++;
            // The call is counted in any case, but without a network the pages stay, so the old
            // posts can still be shown.
            if (!HasFailed) known.Clear();
        }
    }
}
