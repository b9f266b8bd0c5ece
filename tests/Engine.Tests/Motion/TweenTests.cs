/*
 * Runs tweens, sequences, eases and curves with frames of exactly a quarter of a second, so that
 * the expected values can be worked out by hand. Most tweens here move the field that To reads and
 * writes, and Run notes its value after each frame. The rest act on nodes, to check what killing
 * or destroying a target does.
 */
using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Motion;

public class TweenTests : EngineTest
{
    private readonly List<float> values = [];
    private float value;

    private Tween To(float goal, float seconds) => Tweens.Value(() => value, x => value = x, goal, seconds);

    /// <summary>Steps of a quarter of a second.</summary>
    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            FrameLoop.Step(0.25f);
            values.Add(value);
        }
    }

    [Fact]
    public void It_slows_down_to_its_goal_and_ends_once()
    {
        value = 2;
        var ends = 0;
        To(10, 0.5f).After(0.25f).OnCompleted(() => ends++);
        // The start is read when the delay is over, not when the tween is made. Halfway the
        // default ease is at 0.75, so from 0 it gives 7.5; from the earlier 2 it would give 8.
        value = 0;
        Run(5);
        Assert.Equal([0, 7.5f, 10, 10, 10], values);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void Without_duration_it_arrives_in_the_same_frame()
    {
        To(5, 0);
        Assert.Equal(0, value);
        Run(1);
        Assert.Equal(5, value);
    }

    [Fact]
    public async Task Killing_the_tweens_of_a_target_leaves_it_there_and_resumes_waiters()
    {
        var rect = new Node("rect").Add<RectTransform>();
        var position = rect.TweenAnchoredPosition(new(100, 0), 1).With(Ease.Linear);
        var scale = rect.Node.TweenScale(5, 1);
        var free = To(1, 2);
        var waiting = Wait();
        Run(3);
        Assert.False(waiting.IsCompleted);
        // Ends the tweens of the rect and of its node and resumes the waiter within the call.
        // Three quarters of the way to 100 leave the position at 75, while the tween made by To
        // has no target and runs on.
        rect.KillTweens();
        Assert.True(waiting.IsCompleted);
        Run(1);
        Assert.Equal((new Vector2(75, 0), false, true), (rect.AnchoredPosition, scale.IsRunning, free.IsRunning));
        await waiting;

        async Task Wait() => await position;
    }

    [Fact]
    public void A_destroyed_target_ends_its_tween_quietly()
    {
        var node = new Node("node");
        var tween = node.TweenLocalX(5, 1);
        node.Destroy();
        Run(2);
        Assert.False(tween.IsRunning);
        Assert.Empty(Log);
    }

    [Fact]
    public void A_sequence_plays_its_parts_in_order()
    {
        var other = 0f;
        var calls = new List<string>();
        // Together starts along with the part before it. The values are 2 and 4 from the first
        // part, 4 again during the delay of the last one, then 0. The last part's own callback
        // comes before that of the sequence.
        Tweens.Sequence()
            .Then(To(4, 0.5f).With(Ease.Linear))
            .Together(Tweens.Value(() => other, x => other = x, 8, 0.25f))
            .Then(To(0, 0.25f).After(0.25f).OnCompleted(() => calls.Add($"{value} {other}")))
            .OnCompleted(() => calls.Add("end"));
        Run(6);
        Assert.Equal([2, 4, 4, 0, 0, 0], values);
        Assert.Equal(["0 8", "end"], calls);
    }

    [Fact]
    public void An_endless_turn_goes_on_from_where_it_is()
    {
        var node = new Node("spinner");
        node.TweenTurn(new(0, 0, 90), 0.5f).With(Ease.Linear).Endless();
        // Six frames are 1.5 s, three rounds of 90 degrees. Each round adds to the last instead of
        // starting again from 0.
        Run(6);
        Assert.Equal(270, node.LocalEuler.Z, 0.01f);
    }

    public static TheoryData<Ease, float> Middles => new()
    {
        { Ease.Linear, 0.25f }, { Ease.InSine, 0.0761f }, { Ease.OutSine, 0.3827f }, { Ease.InOutSine, 0.1464f },
        { Ease.InQuad, 0.0625f }, { Ease.OutQuad, 0.4375f }, { Ease.InOutQuad, 0.125f },
        { Ease.InExpo, 0.0055f }, { Ease.OutExpo, 0.8232f }, { Ease.InOutExpo, 0.0156f },
    };

    [Theory]
    [MemberData(nameof(Middles))]
    public void Eases_run_from_0_to_1(Ease ease, float atQuarter)
    {
        // The ends have to be exact. The bare power 2^(10(t - 1)) would still be about 0.001 at 0.
        Assert.Equal((0, 1), (ease.At(0), ease.At(1)));
        Assert.Equal(atQuarter, ease.At(0.25f), 0.0001f);
    }

    [Fact]
    public void Curves_pass_through_their_keys_uncut()
    {
        // Outside its keys a curve holds the end values. Inside, 3t² - 2t³ gives 0.1875 - 0.03125
        // = 0.15625 at a quarter.
        Assert.Equal((0, 0.15625f, 0.5f, 1), (Curve.EaseInOut.At(-1), Curve.EaseInOut.At(0.25f), Curve.EaseInOut.At(0.5f), Curve.EaseInOut.At(2)));
        var curve = new Curve(new(0, 0, 0, 10), new(2, 3, 0, float.PositiveInfinity), new(3, -1));
        // The steep slope of 10 at the first key carries the curve above the 3 of the next key,
        // and it must not be clipped there.
        Assert.True(curve.At(0.5f) > 3);
        // An infinite slope makes a step: the value stays 3 until the key at 3 is reached.
        Assert.Equal((3, 3, -1), (curve.At(2), curve.At(2.9f), curve.At(3)));
        Assert.Equal(7.5f, Curve.Line(0, 5, 2, 10).At(1), 1e-5f);
    }
}
