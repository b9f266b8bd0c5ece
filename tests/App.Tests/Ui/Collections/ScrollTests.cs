/*
 * Drives a ScrollBehaviour by hand, frame by frame, without a view or real input. Update takes a
 * frame with finger or wheel, Coast lets frames pass without either, and the tests then compare
 * position and speed. The constructor gives each test a range from 0 to 1000, which some replace.
 * Wheel notches below zero raise the position.
 */
namespace Moxaris.App.Tests.Ui.Collections;

public class ScrollTests
{
    private const float Frame = 1 / 60f;

    private readonly ScrollBehaviour list = new();

    public ScrollTests() => list.SetScrollingRange(0, 1000);

    /// <summary>
    /// Inside the range a step counts in full. Beyond it, the expected values fit a step scaled by
    /// 1 - excess / 200: 10 beyond the end leaves 9.5 of 10, 100 beyond leaves 5, and 200 beyond
    /// leaves nothing.
    /// </summary>
    [Theory]
    [InlineData(500, 10, 510)]
    [InlineData(1010, 10, 1019.5f)]
    [InlineData(1200, 10, 1200)]
    [InlineData(-100, -10, -105)]
    public void A_list_follows_the_finger_and_gives_way_beyond_its_ends(float position, float step, float expected)
    {
        list.Position = position;
        list.Update(false, pointerDown: true, false, step, 0, Frame);
        Assert.Equal(expected, list.Position, 2);
    }

    [Fact]
    public void Let_go_beyond_its_end_a_list_comes_back()
    {
        list.Position = 1030;
        list.Update(false, false, pointerReleased: true, 0, 0, Frame);
        // One frame brings the list part of the way; a jump straight to the end would fail.
        Assert.InRange(list.Position, 1001, 1029);
        Coast(30);
        Assert.Equal((1000, 0), (list.Position, list.Speed));
    }

    /// <summary>
    /// Each case starts from 430. At speed 10 the list must rest at 500 although 400 is nearer,
    /// because the snap function rounds up or down by the sign of the speed.
    /// </summary>
    [Theory]
    [InlineData(false, 600)] // glides to a stop
    [InlineData(true, 600)] // goes on to the next place in its direction
    [InlineData(true, 10)]
    [InlineData(true, -10)]
    public void A_fling_comes_to_rest(bool snaps, float speed)
    {
        (list.SnappingEnabled, list.SnapPosition) = (snaps, (position, speed) =>
            100 * (speed > 0 ? MathF.Ceiling(position / 100) : speed < 0 ? MathF.Floor(position / 100) : MathF.Round(position / 100)));
        (list.Position, list.Speed) = (430, speed);
        Coast(600);
        Assert.Equal(0, list.Speed);
        if (snaps) Assert.Equal(speed == 600 ? 700 : speed > 0 ? 500 : 400, list.Position);
        else Assert.InRange(list.Position, 700, 735);
    }

    [Theory]
    [InlineData(true, 500)]
    [InlineData(true, 1000)] // springs back
    [InlineData(false, 500)]
    public void A_list_glides_only_after_a_finger_has_let_it_go(bool isThrown, float position)
    {
        list.Position = position;
        // A step of 20 under the finger gives the throw its speed; from 1000 it also carries the
        // list beyond its end.
        if (isThrown) list.Update(true, pointerDown: true, false, 20, 0, Frame);
        // Without a throw, a wheel notch sets the list moving instead. It then has speed but does
        // not count as gliding.
        list.Update(false, false, pointerReleased: isThrown, 0, isThrown ? 0 : -1, Frame);
        Coast(2);
        Assert.Equal((isThrown, true), (list.IsGliding, list.Speed != 0));
        // A smooth move takes the place of the glide: the list still has speed, but IsGliding must
        // turn false.
        list.SetPosition(100, smoothTransition: true);
        Coast(2);
        Assert.Equal((false, true), (list.IsGliding, list.Speed != 0));
    }

    /// <summary>
    /// A notch is 300 long unless ScrollPerDelta says otherwise: 400 becomes 700 or 100, and three
    /// notches back would give -500, which is held at 0.
    /// </summary>
    [Theory]
    [InlineData(-1, 700)]
    [InlineData(1, 100)]
    [InlineData(3, 0)]
    public void A_notch_of_the_wheel_goes_on_by_its_length_and_several_add_up(float notches, float expected)
    {
        list.Position = 400;
        list.Update(false, false, false, 0, notches, Frame);
        Assert.NotEqual(expected, list.Position);
        Coast(60);
        Assert.Equal(expected, list.Position);
        (list.Position, list.ScrollPerDelta) = (500, 100);
        // The turns come in successive frames, before the list has arrived. Each adds 100 to the
        // goal rather than to the position reached, so 500 ends at 800.
        for (var turn = 0; turn < 3; turn++) list.Update(false, false, false, 0, -1, Frame);
        Coast(60);
        Assert.Equal(800, list.Position);
    }

    /// <summary>
    /// Parts of a notch add up: two of -0.4 do nothing, the third makes -1.2 and leads on to 150.
    /// In -0.9, 0.4, -0.9 the change of direction discards what had gathered, so no full notch
    /// comes about.
    /// </summary>
    [Theory]
    [InlineData(new float[] { -1 }, 150)]
    [InlineData(new float[] { -1, -1 }, 900)]
    [InlineData(new float[] { -2, 1 }, 150)]
    [InlineData(new[] { -0.4f, -0.4f }, 0)] // a touchpad
    [InlineData(new[] { -0.4f, -0.4f, -0.4f }, 150)]
    [InlineData(new[] { -0.9f, 0.4f, -0.9f }, 0)]
    [InlineData(new float[] { -100_000 }, 1000)]
    public void Where_a_list_rests_only_at_places_a_notch_leads_to_the_next_one_however_far_it_is(float[] notches, float expected)
    {
        // The gap from 150 to 900 is longer than a notch of 300, so going by length alone would
        // not reach the next place. The snap function below limits the position to the range, so
        // First and Last find a place even after a huge turn.
        float[] places = [0, 150, 900, 1000];
        (list.SnappingEnabled, list.SnapPosition) = (true, (position, speed) => speed > 0 ? places.First(place => place >= Math.Min(position, 1000))
            : speed < 0 ? places.Last(place => place <= Math.Max(position, 0)) : places.MinBy(place => MathF.Abs(place - position)));
        foreach (var turn in notches) list.Update(false, false, false, 0, turn, Frame);
        Coast(60);
        Assert.Equal(expected, list.Position);
    }

    [Fact]
    public void A_list_that_gets_shorter_while_it_glides_stays_in_sight()
    {
        list.SetPosition(1000, smoothTransition: true);
        Coast(1);
        // The goal of 1000 now lies outside the range, so the running move has to end at 300.
        list.SetScrollingRange(0, 300);
        Coast(60);
        Assert.Equal(300, list.Position);
    }

    [Fact]
    public void A_list_that_runs_backwards_scrolls_from_its_start_to_its_end()
    {
        list.SetScrollingRange(0, -800);
        // The end lies below the start here. Scroll is the share of the way, so 0.5 of -800 is
        // -400, and 2 is held at the end.
        list.SetScrollNoTransition(0.5f);
        Assert.Equal((-400, 0.5f), (list.Position, list.Scroll));
        list.SetScrollNoTransition(2);
        Assert.Equal(-800, list.Position);
    }

    [Fact]
    public void A_position_that_is_no_number_changes_nothing()
    {
        list.SetPosition(300, smoothTransition: false);
        list.SetPosition(float.NaN, smoothTransition: false);
        list.SetPosition(float.PositiveInfinity, smoothTransition: true);
        list.SetScrollingRange(0, float.NaN);
        list.SetScrollingRange(0, 1000);
        // After these calls the list stands at 0, not at the 300 set first, and no move towards
        // infinity is left running.
        Assert.Equal((0, false), (list.Position, list.IsTransitioning));
    }

    private void Coast(int frames)
    {
        // Sixty frames make one second.
        for (var i = 0; i < frames; i++) list.UpdateWithoutInput(Frame);
    }
}
