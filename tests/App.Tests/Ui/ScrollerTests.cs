/*
 * Runs OptimizedScroller over lists of about ten thousand cells in a view of 400 by 600, and pull
 * to refresh over a plain list. MakeList lays out the list and gives the scroller a Source, which
 * lends cells, takes them back and notes which item each one shows and since which frame. The
 * tests then scroll, fling, grow or resize the list or press keys, step the frames and compare the
 * cells with those notes.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.UI.Scroller;

namespace Moxaris.App.Tests.Ui;

public class ScrollerTests : AppTest
{
    private const int Count = 10_000, Height = 50;

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void A_long_list_has_cells_only_near_the_view_and_never_a_wrong_one(int columns)
    {
        var (_, scroller, source) = MakeList(columns);
        scroller.FillCells(Count);
        Step(2);
        Assert.Equal(1, scroller.GetNormalizedPosition());
        for (var place = 1f; place >= 0; place -= 0.01f)
        {
            scroller._scrollRect.VerticalPosition = place;
            Step();
            // The first item in view, worked out from the scroll position, where 1 is the top.
            // Three columns make 3334 rows of 50, so 166100 units can be scrolled; at 0.5 that is
            // 83050, which is row 1661 and item 4983. Twelve rows fill the view, and the last row
            // isn't full, hence the bound by Count.
            var first = (int)((1 - place) * ((Count + columns - 1) / columns * Height - 600) / Height) * columns;
            Assert.All(Enumerable.Range(first, 12 * columns).Where(index => index < Count),
                index => Assert.Equal(index, source.Shown[scroller.GetCellAt(index)!]));
        }
        // The view needs 12 rows. More than 40 would mean that scrolling makes new cells instead
        // of using returned ones.
        Assert.InRange(source.Made, 12 * columns, 40 * columns);
        Assert.Equal(source.Made, source.Shown.Count + source.Idle.Count);
        scroller.ClearCells();
        Assert.Empty(source.Shown);
    }

    /// <summary>
    /// At 200 units a frame, three frames ahead is 600, a whole view. At 5000 the cells only have
    /// to be there, whatever their age.
    /// </summary>
    [Theory]
    [InlineData(200, 3)] // the hardest fling of a hand, from rest
    [InlineData(-200, 3)]
    [InlineData(5000, 0)]
    public void However_a_list_is_flung_its_cells_are_there_before_they_are_seen(float unitsPerFrame, int framesBefore)
    {
        var (_, scroller, source) = MakeList(columns: 3);
        scroller.FillCells(Count, Count / 2);
        Step(5);
        OptimizedScroller.TimeForCells = 1;
        for (var frame = 0; frame < 60; frame++)
        {
            var seen = scroller.InSight.ToArray();
            Assert.All(seen, index => Assert.InRange(source.Age(scroller.GetCellAt(index)!), framesBefore, int.MaxValue));
            scroller.Content.AnchoredPosition += new Vector2(0, unitsPerFrame);
            Step();
        }
    }

    [Fact]
    public void A_list_grows_while_its_last_cells_are_filled()
    {
        var (_, scroller, source) = MakeList();
        // Grows the list from within the filling of its last cell. This happens once, at item 19:
        // the new last item is 10019, which index < Count shuts out.
        source.Filled = index =>
        {
            if (index == scroller.TotalCount - 1 && index < Count) scroller.AddCells(Count);
        };
        scroller.FillCells(20);
        Step(10);
        Assert.Equal(20 + Count, scroller.TotalCount);
        Assert.All(scroller.InSight, index => Assert.Equal(index, source.Shown[scroller.GetCellAt(index)!]));
    }

    [Fact]
    public void Keys_jump_to_the_end_once_its_cells_are_filled_and_wait_no_longer_than_a_moment()
    {
        var (_, scroller, source) = MakeList();
        source.FramesToFill = 7;
        scroller.FillCells(Count);
        Step(2);
        // Cells filled in the first step are seven frames old in the eighth, and the jump waits
        // for them.
        Assert.Equal(8, FramesTo(0, Key.End));
        Assert.All(scroller.InSight, index => Assert.True(source.IsFilled(scroller.GetCellAt(index)!)));
        source.FramesToFill = 1000;
        // These cells won't be filled in time, so the jump stops waiting after 15 to 20 frames and
        // goes anyway.
        Assert.InRange(FramesTo(1, Key.Home), 15, 20);

        int FramesTo(float end, Key key)
        {
            InputQueue.KeyDown(key);
            for (var frames = 1; ; frames++)
            {
                Step();
                if (MathF.Abs(scroller.GetNormalizedPosition() - end) < 1e-5f) return frames;
                // Until it jumps, the list must stay at the end it started from, without creeping
                // towards the other.
                Assert.Equal(1 - end, scroller.GetNormalizedPosition(), 1e-5);
            }
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_list_that_is_filled_before_there_are_sizes_begins_where_it_should(bool whileSizesChange)
    {
        var (screen, scroller, source) = MakeList();
        if (whileSizesChange)
        {
            Step();
            scroller.ViewPort.SizeChanged += () => scroller.FillCells(Count, 5000);
            screen.Rect.SizeDelta = new(400, 500);
        }
        else
        {
            screen.Node.IsActive = false;
            scroller.FillCells(Count, 5000);
            // While the screen is inactive the list may only remember what to show; its cells come
            // once the screen is active.
            Assert.Equal(0, source.Made);
            Step();
            screen.Node.IsActive = true;
        }
        Step(2);
        Assert.InRange(source.Made, 10, 40);
        Assert.Equal(5000, source.Shown[scroller.GetCellAt(5000)!]);
    }

    [Fact]
    public void What_a_list_begins_with_stays_in_the_middle_while_it_grows_until_somebody_scrolls()
    {
        var (screen, scroller, _) = MakeList();
        Step();
        scroller.FillCells(Count, 5000);
        Assert.Equal(600, Middle(600));
        Assert.Equal(400, Middle(400));
        scroller._scrollRect.VerticalPosition = 0.25f;
        Step();
        // Scrolling ends the centring, so the change of height from 400 to 600 must leave the
        // content where it is.
        var content = scroller.Content.AnchoredPosition;
        Middle(600);
        Assert.Equal(content, scroller.Content.AnchoredPosition);

        // Twice how far below the upper edge the item is.
        float Middle(float height)
        {
            screen.Rect.SizeDelta = new(400, height);
            Step(2);
            // The middle of item 5000 lies at 5000.5 * 50 = 250025. With the content at 249725
            // that is 300 below the edge, and twice that is 600: the result equals the height of
            // the view when the item is centred.
            return MathF.Round(2 * ((5000.5f * Height) - scroller.Content.AnchoredPosition.Y));
        }
    }

    [Fact]
    public void Pulling_a_list_far_enough_loads_it_anew_and_a_failure_ends_the_loading()
    {
        var list = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).Free("Screen", 400, 600).Scroll("List");
        var pull = list.PullToRefresh();
        var feed = new Feed();
        // Subscribing twice must count once: Calls is 1 after the refresh.
        pull.Subscribe(feed);
        pull.Subscribe(feed);
        Step();
        // Only a pull beyond -100 loads. At -100 the hint shows and letting go does nothing; at
        // -101 letting go starts the refresh. Moving the other way shows nothing.
        Assert.Equal("", Pull(100, letGo: false));
        Assert.Equal("hint", Pull(-100, letGo: false));
        Assert.Equal("", Pull(-100));
        Assert.Equal("release", Pull(-101, letGo: false));
        Assert.Equal("refreshing", Pull(-101));
        Assert.Equal(1, feed.Calls);
        feed.Answer.SetException(new InvalidOperationException("No feed."));
        Step(2);
        Assert.Equal("", Shown());

        string Pull(float y, bool letGo = true)
        {
            var e = new PointerEvent();
            pull.OnBeginDrag(e);
            list.Rect.AnchoredPosition = new(0, y);
            pull.OnDrag(e);
            if (letGo) pull.OnEndDrag(e);
            return Shown();
        }

        string Shown() =>
            string.Join(' ', new[] { ("hint", pull.pullHintIndicator), ("release", pull.pullToRefreshIndicator), ("refreshing", pull.refreshingIndicator) }
                .Where(part => part.Item2.IsActive).Select(part => part.Item1));
    }

    private static (Area Screen, OptimizedScroller Scroller, Source Source) MakeList(int columns = 1)
    {
        var screen = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).Free("Screen", 400, 600);
        var column = screen.Column("Column");
        column.Rect.Fill();
        var list = column.Scroll("List", 0).Node;
        if (columns > 1)
        {
            // Both layouts would place the same children, so the column layout has to be gone
            // before the grid is added.
            list.Get<ColumnLayout>()!.DestroyImmediate();
            list.Add<Engine.Ui.GridLayout>(set => (set.Constraint, set.ConstraintCount, set.CellSize) = (GridConstraint.Columns, columns, new(100, Height)));
        }
        var scroller = list.Parent!.Add<OptimizedScroller>(set => set._scrollRect = set.Get<ScrollView>()!);
        var source = new Source();
        scroller.SetSource(source);
        return (screen, scroller, source);
    }

    private sealed class Feed : IRefreshSubscriber
    {
        public int Calls { get; private set; }

        public TaskCompletionSource Answer { get; } = new();

        public Task OnRefreshed()
        {
            Calls++;
            return Answer.Task;
        }
    }

    private sealed class Source : IOptimizedScrollerCellSource
    {
        public int Made { get; private set; }

        public Stack<Node> Idle { get; } = [];

        public Dictionary<Node, int> Shown { get; } = [];

        private readonly Dictionary<Node, int> births = [];

        public int FramesToFill { get; set; }

        public Action<int>? Filled { get; set; }

        /// <summary>In frames, since it shows its item.</summary>
        public int Age(Node cell) => Clock.Frame - births[cell];

        public Node GetCellInstance(int index)
        {
            // Returned cells are used first, so Made counts only those that Idle couldn't supply.
            if (Idle.TryPop(out var idle)) return idle;
            Made++;
            var cell = new Node("Cell");
            cell.Add<RectTransform>();
            return cell;
        }

        public void ReturnCellInstance(int index, Node cellView)
        {
            Shown.Remove(cellView);
            Idle.Push(cellView);
        }

        public Vector2 GetCellSize(int index) => new(-1, Height);

        public bool IsFilled(Node cellView) => Age(cellView) >= FramesToFill;

        public void InitializeCell(int index, Node cellView)
        {
            // Add throws if the cell still shows an item, so none can be filled twice without
            // being returned. The birth is overwritten instead, since a reused cell's age counts
            // from its new item.
            Shown.Add(cellView, index);
            births[cellView] = Clock.Frame;
            Filled?.Invoke(index);
        }
    }
}
