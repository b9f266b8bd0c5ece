/*
 * Feeds `QualityChooser` with made-up drawing times and checks which `Quality.Live` it settles on,
 * how soon and how often it changes. `Draw` plays the machine: it asks a function for the time of
 * each picture, moves a clock of its own on and notes each change in `choices`. No real time
 * passes, so an hour can be tried too.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Windowing;

namespace Moxaris.Engine.Tests.Windowing;

public sealed class QualityChooserTests : EngineTest
{
    private readonly QualityChooser chooser = new();
    private readonly List<(double Time, Quality Quality)> choices = [];
    private double now;

    public override void Dispose()
    {
        chooser.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData(4, 0)]      // a graphics card
    [InlineData(19, 0)]
    [InlineData(60, 1)]     // the processor
    [InlineData(110, 2)]
    [InlineData(900, 3)]    // the processor of long ago
    public void A_machine_finds_its_step_at_once_and_stays_there(double fullTime, int step)
    {
        // The time shrinks with the effort: what takes 60 ms in full takes 30 ms at half the
        // effort.
        Draw(600, quality => fullTime * quality.Effort / Quality.Full.Effort);
        Assert.Same(Quality.Steps[step], Quality.Live);
        // As many choices as steps means one step at a time and none taken back.
        Assert.Equal(step, choices.Count);
        Assert.All(choices, choice => Assert.True(choice.Time < 5, $"after {choice.Time} s"));
    }

    [Fact]
    public void Pictures_get_better_again_after_a_while_when_others_leave_the_machine()
    {
        Draw(20, quality => 100 * quality.Effort / Quality.Full.Effort);
        var before = Quality.Live;
        Draw(4, quality => 10 * quality.Effort / Quality.Full.Effort);
        // Four seconds of fast pictures are too short to go up again; the next twenty are enough.
        Assert.Same(before, Quality.Live);
        Draw(20, quality => 10 * quality.Effort / Quality.Full.Effort);
        Assert.True(Quality.Live.IsFull);
    }

    [Fact]
    public void What_was_too_slow_is_tried_ever_more_rarely()
    {
        // Better pictures take far longer here than anybody would expect.
        Draw(3600, quality => quality.IsFull ? 40 : 2);
        // A failed try is two choices, up and down. Nine leave room for the first step down and
        // four tries in an hour.
        Assert.InRange(choices.Count, 1, 9);
    }

    [Fact]
    public void Less_work_that_gains_nothing_is_taken_back()
    {
        Draw(60, _ => 60);
        Assert.True(Quality.Live.IsFull);
        // One choice down, and one back up when pictures take 60 ms all the same.
        Assert.Equal(2, choices.Count);
    }

    [Fact]
    public void A_single_slow_picture_changes_nothing()
    {
        var picture = 0;
        Draw(60, _ => ++picture % 20 == 0 ? 300 : 15);
        Assert.Empty(choices);
    }

    /// <summary>Draws for so many seconds; the function says how many milliseconds a picture takes.</summary>
    private void Draw(double seconds, Func<Quality, double> take)
    {
        for (var end = now + seconds; now < end;)
        {
            var (quality, time) = (Quality.Live, take(Quality.Live) / 1000);
            // A picture takes up at least a sixtieth of a second on the clock, even if it is drawn
            // in 4 ms. The chooser is told both, the drawing time and the clock.
            now += Math.Max(time, 1.0 / 60);
            chooser.Judge(TimeSpan.FromSeconds(time), TimeSpan.FromSeconds(now));
            if (Quality.Live != quality) choices.Add((now, Quality.Live));
        }
    }
}
