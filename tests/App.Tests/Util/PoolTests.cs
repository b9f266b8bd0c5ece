/*
 * Covers small helpers for reuse and ordering: Pool, CancellableTaskVoidDelegate, QueuedOperation
 * and ObjectState. The asynchronous ones are moved on by Step, so what has or hasn't happened
 * after a given number of frames is certain.
 */
using Moxaris.Utils.Pooling;

namespace Moxaris.App.Tests.Util;

public class PoolTests : AppTest
{
    [Fact]
    public void What_is_released_twice_is_handed_out_once_and_only_on_its_thread()
    {
        var made = 0;
        var pool = new Pool<object>(() => { made++; return new(); });
        var thing = pool.Create()!;
        pool.Release(thing);
        pool.Release(thing);
        Assert.Same(thing, pool.Create());
        // Had the second release been stored, the same object would now be handed out to two
        // owners.
        Assert.NotSame(thing, pool.Create());
        var other = new Thread(() => pool.Release(thing));
        other.Start();
        other.Join();
        // What the other thread released doesn't reach this one, so a third object is made, after
        // those for the first Create and for the NotSame above.
        Assert.NotSame(thing, pool.Create());
        Assert.Equal(3, made);

        ((IPool)new Pool<string>()).Release(4);
        Assert.Equal(["Error [Pool] Tried to release an instance of type System.Int32 on a pool of type System.String"], Problems);
        // With no factory given, a pool of strings has nothing to hand out and returns null.
        Assert.Null(new Pool<string>().Create());
    }

    [Fact]
    public void Each_run_cancels_the_one_before()
    {
        var ended = new List<string>();
        var load = new CancellableTaskVoidDelegate<string>(async (token, name) =>
        {
            // The token ends this wait when a newer Invoke or a Cancel comes, so the name is added
            // only by a run that was left alone for two frames.
            await Waits.Frames(2, token);
            ended.Add(name);
        });
        load.Invoke("first");
        load.Invoke("second");
        Step(5);
        load.Invoke("third");
        load.Cancel();
        Step(5);
        Assert.Equal(["second"], ended);
        Assert.Empty(Log);
    }

    [Fact]
    public void Operations_enter_one_at_a_time_also_after_one_that_failed()
    {
        var gate = new QueuedOperation();
        // Whoever enters gets a completion source and holds the gate until it is completed, be it
        // with a result or an exception.
        var first = Run(gate.StartAsync());
        Task<TaskCompletionSource>[] waiting = [gate.StartAsync(), gate.StartAsync()];
        Step(2);
        Assert.DoesNotContain(waiting, task => task.IsCompleted);
        first.SetException(new InvalidOperationException());
        Step(2);
        // The failure lets in just one of the two waiting, not both.
        var second = Assert.Single(waiting, task => task.IsCompleted);
        second.Result.SetResult();
        Step(2);
        Assert.All(waiting, task => Assert.True(task.IsCompleted));
    }

    [Fact]
    public void A_state_is_the_same_when_any_object_in_it_is()
    {
        var (name, tags) = ("hat", new List<string>());
        var state = new ObjectState<Item>(new() { Count = 3, Name = name, Tags = tags });
        // Count and Name differ, and the shared Tags list alone makes the states equal.
        Assert.True(state.IsEquals(new() { Count = 4, Name = "cap", Tags = tags }));
        // An equal Count isn't enough, as it is a value and no object. The new empty list is
        // another object than tags, though its content is the same.
        Assert.False(state.IsEquals(new() { Count = 3, Name = "cap", Tags = [] }));
    }

    public sealed class Item
    {
        public int Count;
        public string Name = "";

        /// <summary>
        /// Tags is a property beside two fields, so the comparison has to look at both kinds of
        /// member.
        /// </summary>
        public List<string>? Tags { get; set; }
    }
}
