/*
 * Drives `ScrollView` and `SnapPager` with queued pointer input and checks where the content comes
 * to rest, how fast it moves and which events it raises. `Make` builds the view, then `Press`,
 * `Drag` and `Release` queue input and step frames, since queued input takes effect only in a
 * step. The pointer keeps its place between these calls, so a `Drag` goes on from where the last
 * one ended.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Ui;

public class ScrollTests : EngineTest
{
    private static readonly Vector2 center = VirtualScreen.Size / 2;

    /// <summary>
    /// Paints nothing, but gives its node a graphic that the pointer can hit.
    /// </summary>
    private sealed class Surface : Graphic
    {
        protected override void Paint(UiMesh mesh) { }
    }

    /// <summary>Lets a test move the content while it is dragged.</summary>
    private sealed class ShiftableScrollView : ScrollView
    {
        /// <summary>
        /// Content and `ContentStart` have to move by the same amount. With the content alone, the
        /// next pointer move would put it back to where the drag reckons it from.
        /// </summary>
        public void Shift(float y)
        {
            Content!.AnchoredPosition += new Vector2(0, y);
            ContentStart += new Vector2(0, y);
        }
    }

    /// <summary>A viewport of 200 x 400 units in the middle of the screen.</summary>
    private static T Make<T>(float contentHeight) where T : ScrollView, new()
    {
        var view = new Node("view", Canvas.Make("canvas").Node).Add<Surface>();
        view.Rect.SizeDelta = new(200, 400);
        // Anchors and pivot lie at the top edge, so an `AnchoredPosition.Y` of 0 shows the top and
        // a larger one scrolls down, as far as `contentHeight` - 400.
        var content = new Node("content", view.Node).Add<RectTransform>();
        (content.AnchorMin, content.AnchorMax, content.Pivot) = (new(0, 1), new(1, 1), new(0.5f, 1));
        (content.SizeDelta, content.AnchoredPosition) = (new(0, contentHeight), Vector2.Zero);
        var scroll = view.Node.Add<T>();
        scroll.Content = content;
        return scroll;
    }

    /// <summary>Moves the pressed pointer by that many units a frame.</summary>
    private static void Drag(float unitsPerFrame, int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            // The queue takes pixels, two to a unit. Each move gets a frame of its own, so the
            // view sees a steady speed.
            InputQueue.Move(Mouse.Position + new Vector2(0, unitsPerFrame * 2));
            Step();
        }
    }

    /// <summary>
    /// The last 5 units only make the press a drag and don't move the content: after a further
    /// `Drag(10, 10)` it stands at 100, not 105.
    /// </summary>
    private static void Press()
    {
        InputQueue.Move(center);
        InputQueue.Press();
        Step();
        Drag(5, 1);
    }

    private static void Release()
    {
        InputQueue.Release();
        Step();
    }

    /// <summary>
    /// The pointer stays in place while it is held for four frames, so this can count as a click.
    /// </summary>
    private static void Tap()
    {
        InputQueue.Move(center);
        InputQueue.Press();
        Step(4);
        Release();
    }

    [Fact]
    public void Position_one_is_the_top()
    {
        var scroll = Make<ScrollView>(1000);
        Assert.Equal(1, scroll.VerticalPosition);
        scroll.VerticalPosition = 0.25f;
        // 1000 units in a viewport of 400 leave 600 to scroll, and 0.25 is three quarters of the
        // way down: 450.
        Assert.Equal(450, scroll.Content!.AnchoredPosition.Y);
        scroll.Content.AnchoredPosition = new(0, 600);
        Assert.Equal(0, scroll.VerticalPosition, 1e-6);
        // Content as high as the viewport has nowhere to go: the position that is set next has no
        // effect and reads as 0.
        scroll.Content.SetSize(1, 400);
        scroll.VerticalPosition = 0.5f;
        Assert.Equal((0, 0), (scroll.Content.AnchoredPosition.Y, scroll.VerticalPosition));
    }

    [Fact]
    public void A_fling_runs_out_inside_the_content()
    {
        var scroll = Make<ScrollView>(5000);
        var values = new List<float>();
        scroll.ValueChanged.Add(position => values.Add(position.Y));
        Press();
        Drag(10, 10);
        Assert.Equal(100, scroll.Content!.AnchoredPosition.Y, 1f);
        Release();
        Assert.InRange(scroll.Velocity.Y, 450, 600);
        Step(240);
        Assert.Equal(0, scroll.Velocity.Y);
        Assert.InRange(scroll.Content.AnchoredPosition.Y, 300, 420);
        // The position falls from 1 at the top towards 0, so a fling that never turns back reports
        // values in descending order.
        Assert.True(values.SequenceEqual(values.OrderDescending()));
        var reports = values.Count;
        // Content at rest reports nothing more.
        Step(5);
        Assert.Equal(reports, values.Count);
    }

    /// <summary>A hand that speeds up, as people's do, reports at odd times, and so do frames come.</summary>
    [Theory]
    [InlineData(30, false)]
    [InlineData(60, false)]
    [InlineData(30, true)]
    [InlineData(60, true)]
    public void Equal_flicks_go_equally_far_whenever_frames_see_them(int frameRate, bool isFinger)
    {
        const double Duration = 0.12;
        const int Reports = 11;
        var scroll = Make<ScrollView>(100_000);
        // The fixed seed gives the same flicks and frames in each run.
        var (random, ways) = (new Random(1), new List<float>());
        for (var flick = 0; flick < 12; flick++)
        {
            // Time starts up to one frame before the flick, so the press falls at a different
            // point of a frame each time.
            var (before, now) = (scroll.Content!.AnchoredPosition.Y, -random.NextDouble() / frameRate);
            // Each report between the first and the last strays by at most half a slot, which
            // keeps them in order. The first of them comes between 0.0055 and 0.0164 s.
            var times = new Queue<double>([0, .. Enumerable.Range(1, Reports - 1).Select(i => (i + random.NextDouble() - 0.5) * Duration / Reports), Duration]);
            // Frames go on until the content rests, so the next flick starts from a standstill.
            while (times.Count > 0 || scroll.IsDragging || scroll.Velocity != Vector2.Zero)
            {
                // At 30 frames a second a frame takes between 23 and 43 ms.
                var frame = (0.7 + 0.6 * random.NextDouble()) / frameRate;
                // Reports that fall within this frame are queued before it is stepped, each with
                // its own time and not that of the frame.
                now += frame;
                while (times.TryPeek(out var time) && time <= now) Report(times.Dequeue());
                FrameLoop.Step((float)frame);
            }
            ways.Add(scroll.Content.AnchoredPosition.Y - before);

            void Report(double passed)
            {
                // The way grows with the square of time: 100 of the 400 pixels by half time, the
                // other 300 after it. Ten seconds lie between the time stamps of two flicks.
                var (place, time) = (center + new Vector2(0, (float)(400 * Math.Pow(passed / Duration, 2))), 1000 + flick * 10 + passed);
                if (isFinger)
                {
                    InputQueue.Touch(flick, passed == 0 ? TouchPhase.Began : TouchPhase.Moved, place, time);
                    if (passed == Duration) InputQueue.Touch(flick, TouchPhase.Ended, place, time);
                }
                else
                {
                    InputQueue.Move(place, time);
                    if (passed == 0) InputQueue.Press(time: time);
                    if (passed == Duration) InputQueue.Release(time: time);
                }
            }
        }
        Assert.True(ways.Max() < 1.2 * ways.Min(), $"from {ways.Min()} to {ways.Max()}");
        // The hand moves only 200 units, so most of the way comes from the fling, the part that
        // depends on the measured speed.
        Assert.True(ways.Min() > 1000);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Pulled_past_the_top_it_resists_and_returns(bool isElastic)
    {
        var scroll = Make<ScrollView>(1000);
        scroll.IsElastic = isElastic;
        Press();
        Drag(-10, 20);
        // Content below its top place has a negative Y, so the sign is turned.
        var pulled = -scroll.Content!.AnchoredPosition.Y;
        // The pointer goes 200 units, of which elastic content follows only a part. Content that
        // isn't elastic stays at 0.
        if (isElastic) Assert.InRange(pulled, 60, 110);
        else Assert.Equal(0, pulled);
        Release();
        Step(60);
        Assert.Equal(0, scroll.Content.AnchoredPosition.Y, 0.02f);
    }

    [Theory]
    [InlineData("flick", 0)]
    [InlineData("spring", 0)]
    [InlineData("wheel", 1)]
    public void A_press_that_stops_a_list_picks_nothing(string before, int expected)
    {
        var scroll = Make<ScrollView>(5000);
        // The button lies on the content itself, so a press in the middle of the view hits it
        // wherever the list stands.
        var cell = scroll.Content!.Node.Add<Surface>().Node.Add<Button>();
        var clicks = 0;
        cell.Clicked.Add(() => clicks++);
        if (before == "wheel")
        {
            InputQueue.Move(center);
            InputQueue.Scroll(-Vector2.UnitY);
        }
        else
        {
            Press();
            // Upwards the list flies on after the release. Downwards it is pulled past its top and
            // springs back.
            Drag(before == "flick" ? 10 : -10, 10);
            Release();
        }
        // After three frames the list is still moving when the tap comes. That tap picks nothing
        // after a flick or a spring, but does click after the wheel.
        Step(3);
        Tap();
        Assert.Equal(expected, clicks);
        Step(60);
        Tap();
        Assert.Equal(expected + 1, clicks);
    }

    [Fact]
    public void Content_shifted_during_a_drag_does_not_jump_back()
    {
        var scroll = Make<ShiftableScrollView>(5000);
        Press();
        Drag(10, 10);
        scroll.Shift(1000);
        Drag(10, 1);
        // 100 from the drag, 1000 from the shift and 10 from the last move.
        Assert.Equal(1110, scroll.Content!.AnchoredPosition.Y, 1f);
        Release();
        // The shift of 1000 must not count as speed of the hand.
        Assert.InRange(scroll.Velocity.Y, 450, 600);
    }

    [Fact]
    public void The_wheel_scrolls_down_to_the_end_and_no_further()
    {
        var scroll = Make<ScrollView>(500);
        PointerScript.Scroll(center, -1);
        Step(60);
        Assert.Equal(60, scroll.Content!.AnchoredPosition.Y, 0.1f);
        PointerScript.Scroll(center, -5);
        // A notch is 60 units, so five more would lead to 360, but 500 units of content in a
        // viewport of 400 end at 100.
        Step(60);
        Assert.Equal(100, scroll.Content.AnchoredPosition.Y, 0.1f);
    }

    [Fact]
    public void The_pager_goes_one_panel_a_swipe_and_keeps_its_place_when_panels_come()
    {
        var pager = Make<SnapPager>(1);
        for (var i = 0; i < 3; i++) new Node($"panel {i}", pager.Content!.Node).Add<RectTransform>();
        pager.StartingPanel = 2;
        // The panels and `StartingPanel` have to be there before this call, which places the
        // content. Panels are 400 units apart, so panel 2 stands at -800.
        pager.SetUp();
        var events = new List<string>();
        pager.PanelSelected.Add(panel => events.Add($"selected {panel}"));
        pager.PanelCentred.Add(panels => events.Add($"centred {panels}"));
        Assert.Equal(-800, pager.Content!.AnchoredPosition.Y);

        Press();
        Drag(20, 5);
        Release();
        Assert.Equal(["selected 1"], events);
        Step(60);
        Assert.Equal(-400, pager.Content.AnchoredPosition.Y);
        Press();
        // 40 slow units are too few to turn, so the pager selects panel 1 again and goes back to
        // it, without a second `PanelCentred`.
        Drag(2, 20);
        Release();
        Step(60);
        Assert.Equal(["selected 1", "centred (1, 1)", "selected 1"], events);
        // All of a swipe comes within a frame that takes long.
        InputQueue.Press();
        Step();
        Drag(-100, 1);
        Release();
        Assert.Equal("selected 2", events[^1]);
        // Nothing is pressed here, so this only takes the pointer back to where the swipe began.
        Drag(100, 1);
        pager.GoToPanel(1);
        Step(60);

        // The new panel goes in front, so the centred one moves from index 1 to 2. The content
        // moves along by 400 at once, and the same panel stays in view.
        pager.Add(new Node("new").Add<RectTransform>().Node, 0);
        Assert.Equal((2, -800), (pager.CentredPanel, pager.Content.AnchoredPosition.Y));
        pager.GoToNextPanel();
        Step(60);
        Assert.Equal("panel 2", pager.Panels[pager.CentredPanel].Node.Name);
        Assert.Equal("centred (3, 3)", events[^1]);

        // What passes can't be pressed, nor held.
        var pressed = "";
        foreach (var panel in pager.Panels) panel.Node.Add<Surface>().Node.Add<EventTrigger>().Pressed.Add(_ => pressed += panel.Node.Name);
        pager.GoToPreviousPanel();
        Step(3);
        Tap();
        Assert.Equal("", pressed);
        Step(10);
        Tap();
        Assert.Equal("panel 1", pressed);
        pager.GoToNextPanel();
        Step(60);

        // A calm drag goes on from a third of the way.
        Press();
        // 150 of 400 units is more than a third, about 133, and turns the panel. The 120 units of
        // the next drag are less, so the pager stays at 2.
        Drag(2, 75);
        Release();
        Assert.Equal("selected 2", events[^1]);
        Step(60);
        Press();
        Drag(-2, 60);
        Release();
        Assert.Equal("selected 2", events[^1]);
    }

    [Theory]
    [InlineData(1, 3, 45, 3)]
    [InlineData(0.15f, 60, 1, 1)]
    public void A_notch_of_the_wheel_turns_one_panel_and_so_does_a_long_swipe_on_a_touchpad(float notches, int times, int everyFrames, int panels)
    {
        var pager = Make<SnapPager>(1);
        for (var i = 0; i < 10; i++) new Node($"panel {i}", pager.Content!.Node).Add<RectTransform>();
        pager.SetUp();
        InputQueue.Move(center);
        for (var turn = 1; turn <= 2; turn++)
        {
            for (var i = 0; i < times; i++)
            {
                // Three notches, 45 frames apart, turn three panels. Sixty scrolls of 0.15 in a
                // row add up to nine notches but turn only one, as they are one swipe.
                InputQueue.Scroll(new(0, notches));
                Step(everyFrames);
            }
            // The pause ends the swipe, so that the second turn counts anew.
            Step(30);
            Assert.Equal(turn * panels, pager.SelectedPanel);
        }
    }
}
