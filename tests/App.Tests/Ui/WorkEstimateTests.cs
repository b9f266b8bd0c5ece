using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Ui;

public sealed class WorkEstimateTests
{
    private const float Frame = 0.05f;
    private const int Parts = 100;

    /// <summary>What the steps usually take. The third one tells its parts.</summary>
    private static readonly float[] usual = [0.6f, 2, 8, 0.5f];

    /// <summary>A bar that waits or runs ahead is seen as soon as it is twice as slow or quick as in the mean.</summary>
    [Theory]
    [InlineData(0.6f, 2, 8, 0.5f)]
    [InlineData(1.2f, 4, 16, 1)] // A slower machine.
    [InlineData(0.3f, 1, 4, 0.3f)] // A quicker one.
    [InlineData(0.6f, 0, 8, 0.5f)] // Nothing to do in a step.
    public void The_bar_moves_evenly_whatever_the_machine(float first, float second, float third, float last)
    {
        var shares = Run(first, second, third, last);
        var (seconds, mean) = ((int)(1 / Frame), shares[^1] / shares.Count);
        for (var i = 0; i + seconds < shares.Count; i++) Assert.InRange((shares[i + seconds] - shares[i]) / seconds / mean, 0.5f, 2);
        Assert.InRange(shares[^1], 0.9f, 1);
    }

    [Theory]
    [InlineData(30, 2, 8, 0.5f)] // Nobody answers for a while.
    [InlineData(0.6f, 2, 0.1f, 0.5f)] // No video can be made.
    [InlineData(0.6f, 2, 8, 30)]
    public void Slow_and_failing_steps_let_it_go_on_and_leave_room_for_the_rest(float first, float second, float third, float last)
    {
        var shares = Run(first, second, third, last);
        for (var i = 1; i < shares.Count; i++) Assert.True(shares[i] > shares[i - 1] && shares[i] < 1, $"{shares[i - 1]} is followed by {shares[i]}.");
        Assert.InRange(shares[(int)(first / Frame)], 0, 0.75f);
        Assert.InRange(shares[^1], 0.8f, 1);
    }

    private static List<float> Run(params float[] times)
    {
        var (work, shares) = (new WorkEstimate(usual), new List<float>());
        for (var step = 0; step < times.Length; step++)
        {
            for (var passed = 0f; passed < times[step]; passed += Frame)
            {
                if (step == 2 && passed > 0) work.Tell((int)(passed / times[step] * Parts), Parts);
                work.Pass(Frame);
                shares.Add(work.Share);
            }
            work.Next();
        }
        return shares;
    }
}
