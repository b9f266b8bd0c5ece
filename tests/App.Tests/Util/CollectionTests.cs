/*
 * Tests the containers and helpers of the app: a storable priority queue, a dependency graph, a
 * sprite cache, a node pool, child balancing and the timing of animations. Each test builds its
 * own objects and goes through their states in order, so later checks in a test depend on the
 * calls before them.
 */
using Moxaris.Engine.Files;
using Moxaris.Engine.Motion;
using Node = Moxaris.Engine.Objects.Node;

namespace Moxaris.App.Tests.Util;

public class CollectionTests : AppTest
{
    [Stored("test notice of the queue")]
    private interface INotice;

    /// <summary>
    /// As a record, Mail is compared by its text, so a stored and reloaded copy equals a new one.
    /// </summary>
    [Stored("test mail")]
    private sealed record Mail(string Text) : INotice;

    [Fact]
    public void A_queue_of_many_kinds_is_a_state_like_any_other()
    {
        var queue = new PriorityQueue<INotice>(isMinPriorityQueue: false);
        queue.Enqueue(1, new Mail("hello"));
        new MoxarisAppStateManager().SetPermanentState("queue", queue);
        // A second manager reads the state back, and the queue's items are declared by interface,
        // so the stored form must keep their actual kind.
        Assert.Equal(new Mail("hello"), new MoxarisAppStateManager().GetState<PriorityQueue<INotice>>("queue")!.Dequeue());
    }

    [Fact]
    public void A_queue_gives_the_best_first_and_can_be_stored()
    {
        var highest = new PriorityQueue<string>(isMinPriorityQueue: false);
        string late = "late";
        foreach (var (priority, name) in new[] { (5, "five"), (1, "one"), (9, "nine"), (0, late), (3, "three") }) highest.Enqueue(priority, name);
        // Raising "late" from 0 to 7 moves it between nine and five.
        highest.UpdatePriority(late, 7);

        var copy = StateFormat.Copy(highest);
        Assert.Equal(["nine", "late", "five", "three", "one"], Enumerable.Range(0, 5).Select(_ => copy.Dequeue()));
        Assert.Equal("Queue is empty", Assert.Throws<InvalidOperationException>(() => copy.Dequeue()).Message);
        // Emptying the copy leaves the five entries of the source queue untouched.
        Assert.Equal(5, highest.Count);
    }

    [Fact]
    public void A_graph_lists_everything_after_what_it_needs()
    {
        var graph = new DependencyGraph<int>();
        foreach (var key in new[] { "a", "b", "c" }) graph.AddNode(key, new(key[0]));
        // The first key needs the second, so b is listed before a, and c before both.
        graph.AddDependency("a", "b");
        graph.AddDependency("b", "c");
        Assert.Equal("Topological Sort: c ->b ->a ->", graph.PrintTopologicalSort());

        // This closes the ring a, b, c, a, for which no order exists.
        graph.AddDependency("c", "a");
        Assert.Throws<InvalidOperationException>(graph.TopologicalSort);
        // Removing b also removes its links. Only "c needs a" remains, so a comes first.
        graph.RemoveNode("b");
        Assert.Equal("Topological Sort: a ->c ->", graph.PrintTopologicalSort());
    }

    [Fact]
    public void Sprites_are_made_once_and_the_oldest_go_first()
    {
        using var cache = new SpriteCache(maxSize: 2);
        Texture[] textures = [new(4, 4), new(4, 4), new(4, 4)];
        var sprites = textures.Select(texture => cache.GetSprite(texture)!).ToArray();
        Step();

        // With room for two, the third sprite pushes out the first, which is no longer alive a
        // frame later.
        Assert.Equal([false, true, true], sprites.Select(sprite => sprite.IsAlive()));
        Assert.Same(sprites[2], cache.GetSprite(textures[2]));
        textures[2].DestroyImmediate();
        // A destroyed texture yields null, not the sprite kept for it.
        Assert.Null(cache.GetSprite(textures[2]));
        // Asking for more than the cache holds empties it without an error.
        cache.ClearOldestSprites(5);
        Assert.Equal(0, cache.CachedSprites);
    }

    [Fact]
    public void Copies_wait_in_the_pool_for_their_template()
    {
        var template = new Node("template", null, active: false);
        var first = SceneObjectPool.GetFromPool(template);
        SceneObjectPool.ReturnToPool(template, first);
        Assert.False(first.IsActive);
        Assert.Same(first, SceneObjectPool.GetFromPool(template));
        // The pool was emptied by the call before, so this one has to make a new copy.
        Assert.NotSame(first, SceneObjectPool.GetFromPool(template));

        SceneObjectPool.ReturnToPool(template, first);
        // Disposing the pool also destroys the copies waiting in it.
        SceneObjectPool.Dispose();
        Step();
        Assert.False(first.IsAlive());
    }

    [Fact]
    public void A_parent_gets_the_wanted_number_of_children()
    {
        var template = new Node("template");
        var parent = new Node("parent");
        UIUtils.BalanceChildTemplates(template, 5, parent);
        Assert.Equal(5, parent.Children.Count);
        var kept = parent.Children[1];
        UIUtils.BalanceChildTemplates(template, 2, parent);
        Step();
        Assert.Equal(2, parent.Children.Count);
        // Shrinking from five to two keeps the first children and removes the surplus behind them.
        Assert.Same(kept, parent.Children[1]);
    }

    [Theory]
    [InlineData(CssAnimation.Direction.Normal, "0 0.25 0.75 0.25 1")]
    [InlineData(CssAnimation.Direction.Reverse, "1 0.75 0.25 0.75 0")]
    [InlineData(CssAnimation.Direction.Alternate, "0 0.25 0.25 0.25 1")]
    [InlineData(CssAnimation.Direction.AlternateReverse, "1 0.75 0.75 0.75 0")]
    public void An_animation_runs_its_iterations_in_their_direction(CssAnimation.Direction direction, string expected)
    {
        // The delay takes the first second, so 0.5 shows the start value, 1.25 is a quarter into
        // the first run, 2.75 three quarters into the second, 3.25 a quarter into the third, and 4
        // the end. Alternate plays the second run backwards, so 2.75 gives 1 - 0.75 = 0.25.
        var animation = new CssAnimation { duration = 1, delay = 1, iterationCount = 3, direction = direction, timingFunction = Curve.Linear };
        Assert.Equal(expected, string.Join(' ', new[] { 0.5f, 1.25f, 2.75f, 3.25f, 4 }.Select(animation.GetValue)));
    }

    [Fact]
    public void A_player_pauses_resumes_and_ends()
    {
        var told = new List<string>();
        var player = new CssAnimationPlayer
        {
            Animation = new() { duration = 0.1f, iterationCount = 1, timingFunction = Curve.Linear },
        };
        player.PlayingStarted += () => told.Add("started");
        player.PlayingResumed += () => told.Add("resumed");
        player.PlayingPaused += () => told.Add("paused");
        player.PlayingStopped += () => told.Add("stopped");

        player.Play();
        Step(3);
        player.Pause();
        Step(3);
        var value = player.Value;
        // The value is read after three paused steps, which must not have moved it on to the end.
        Assert.InRange(value, 0.1f, 0.6f);
        player.Play();
        Step(10);
        Assert.Equal(["started", "paused", "resumed", "stopped"], told);
        Assert.Equal(1, player.Value);
        // A player that has reached its end does not start again through Play.
        player.Play();
        Assert.False(player.IsPlaying);
    }
}
