using System.Numerics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;
using Moxaris.UI.Gestures;
using Moxaris.UI.Scroller;

namespace Moxaris.App.Tests.Ui;

public class ScrollerTests : AppTest
{
    private const int Count = 10_000, Height = 50;

    [Fact]
    public void A_long_list_has_cells_only_near_the_view_and_never_a_wrong_one()
    {
        var source = new Source();
        var screen = new Area(Canvas.Make("Canvas").Node, Look.Light).Free("Screen", 400, 600);
        var column = screen.Column("Column");
        column.Rect.Fill();
        var list = column.Scroll("List", 0);
        var scroller = list.Node.Parent!.Add<OptimizedScroller>(set => set._scrollRect = set.Get<ScrollView>()!);
        scroller.SetSource(source);
        scroller.FillCells(Count);
        Step(2);
        for (var place = 1f; place >= 0; place -= 0.01f)
        {
            scroller._scrollRect.VerticalPosition = place;
            Step();
            var first = (int)((1 - place) * (Count * Height - 600) / Height);
            Assert.All(Enumerable.Range(first, 12).Where(index => index < Count), index => Assert.Equal(index, source.Shown[scroller.GetCellAt(index)!]));
        }
        Assert.InRange(source.Made, 12, 40);
        Assert.Equal(source.Made, source.Shown.Count + source.Idle.Count);
        scroller.ClearCells();
        Assert.Empty(source.Shown);
    }

    [Fact]
    public void A_panel_rests_at_the_nearest_size_or_after_a_flick_at_the_next()
    {
        var events = new List<string>();
        var sheet = new Area(Canvas.Make("Canvas").Node, Look.Light).Free("Sheet", 400, 0);
        var drag = sheet.Node.Add<Finger>();
        var panel = sheet.Node.Add<ExpandablePanel>(set => (set.dragHandler, set.States) = (drag, [0, 300, 600]));
        panel.TransitionStarted += (from, to) => events.Add($"{from}-{to}");
        panel.TransitionEnded += state => events.Add($"{state}");
        Step();

        Assert.Equal(300, Drag(160, frames: 30));
        Assert.Equal(300, Drag(-140, frames: 30));
        Assert.Equal(600, Drag(60, frames: 2));
        Assert.Equal(0, Drag(-460, frames: 30));
        panel.SetState(2, smoothTransition: false);
        Step(30);
        Assert.Equal(600, panel.Size);

        // Each drag tells where it sets out and what it crosses, and ends with where it rests.
        Assert.Equal("0-1 1-2 1 0-1 1-2 1 1-2 2-3 2 1-2 1 0-1 0 2", string.Join(' ', events));

        float Drag(float way, int frames)
        {
            drag.Press();
            for (var i = 0; i < frames; i++)
            {
                drag.Move(way / frames);
                Step();
            }
            drag.Release();
            Step(90);
            return panel.Size;
        }
    }

    private sealed class Finger : DragInputHandler
    {
        private Vector2 at;

        public void Press() => OnPointerDown(0, at);

        public void Move(float way) => OnDrag(0, at += new Vector2(0, way * 2), new(0, way * 2));

        public void Release() => OnPointerUp(0, at);
    }

    private sealed class Source : IOptimizedScrollerCellSource
    {
        public int Made { get; private set; }

        public Stack<Node> Idle { get; } = [];

        public Dictionary<Node, int> Shown { get; } = [];

        public Node GetCellInstance(int index)
        {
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

        public void InitializeCell(int index, Node cellView) => Shown.Add(cellView, index);
    }
}
