/*
 * Checks how OperationQueue spreads waiting callers over frames. The queue's clock is replaced by
 * the time field, which moves only when a piece of work adds its own duration, so the results
 * don't depend on the machine's speed. Callers wait in EnqueueAsync, and each Step lets one
 * frame's share of them go on.
 */
namespace Moxaris.App.Tests.Util;

public class OperationQueueTests : AppTest
{
    private double time;

    /// <summary>
    /// Now is shared by the whole runtime, so each new test instance points it at its own clock.
    /// </summary>
    public OperationQueueTests() => OperationQueueRuntime.Now = () => time;

    [Fact]
    public void Callers_run_in_order_as_many_as_fit_and_at_least_one_a_frame()
    {
        var done = new List<string>();
        async void Work(string name, OperationCost cost, double seconds)
        {
            await OperationQueue.EnqueueAsync(cost);
            time += seconds;
            done.Add(name);
        }

        Work("a", OperationCost.High, 0.010);
        Work("b", OperationCost.High, 0.010);
        Work("c", OperationCost.Low, 0.001);
        Work("d", OperationCost.Low, 0.001);
        // Queued as Low but taking 20 ms, e is let in after b, c and d because its real length
        // shows only afterwards. It uses up the second frame and leaves f for the third.
        Work("e", OperationCost.Low, 0.020);
        Work("f", OperationCost.Low, 0.001);
        Assert.Empty(done);

        var frames = new List<string>();
        for (var i = 0; i < 4; i++)
        {
            done.Clear();
            Step();
            frames.Add(string.Concat(done));
        }

        // The second long one doesn't fit beside the first, and the short ones behind it wait for their turn.
        Assert.Equal(["a", "bcde", "f", ""], frames);
    }

    [Fact]
    public void A_full_queue_stays_inside_the_frame()
    {
        var done = 0;
        async void Work()
        {
            await OperationQueue.EnqueueAsync(OperationCost.Medium);
            time += 0.001;
            done++;
        }
        for (var i = 0; i < 200; i++) Work();

        for (var frame = 0; done < 200; frame++)
        {
            var start = time;
            var before = done;
            Step();
            // At 1 ms each, a frame of 16.7 ms has room for 16 callers at most.
            Assert.InRange(time - start, 0.001, 1 / 60.0);
            // Finishing 200 callers within 20 frames takes at least ten a frame on average, so a
            // queue that is too careful fails too.
            Assert.True(done - before >= 1 && frame < 20);
        }
    }

    [Fact]
    public void The_queues_tell_what_they_do_when_they_are_asked_to()
    {
        async void Work()
        {
            await OperationQueue.EnqueueAsync(OperationCost.High);
            time += 0.020;
        }
        Work();
        Step();
        Assert.Empty(Log);

        OperationQueueDebugger.Enabled = OperationQueueDebugger.DebugEnqueueing = true;
        Work();
        Step();
        // The first run logged nothing while the switches were off, so all four entries belong to
        // the second.
        Assert.Equal(4, Log.Count);
        Assert.EndsWith("waits for EndOfFrame", Log[0]);
        Assert.EndsWith("took 20.0 ms as number 1, longer than a frame", Log[2]);
        Assert.EndsWith("1 in a frame of 20.0 ms", Log[3]);
    }
}
