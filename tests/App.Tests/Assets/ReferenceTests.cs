/*
 * References to a shared resource are counted, and these tests check when the count reaches zero
 * and what happens then. CreateRef makes the first reference, New adds one with its own share, and
 * the release action runs after the last has been disposed. The caches and the tracker are checked
 * for whether they hold a share or merely find what others hold.
 */
namespace Moxaris.App.Tests.Assets;

public class ReferenceTests : AppTest
{
    [Fact]
    public void The_last_reference_releases_the_resource_once()
    {
        var released = 0;
        var first = CreateRef.FromAny("thing", _ => released++);
        // The copy stands for the same share as first, while New takes another. Disposing both
        // first and copy may therefore count only once, or second would lose its item.
        var (copy, second) = (first, first.New());
        first.Dispose();
        copy.Dispose();
        Assert.Equal(("thing", 0), (second.Item, released));
        second.Dispose();
        Assert.Equal((null, 1), (second.Item, released));

        // The pooled objects serve another holder now; what is left of their former use must not touch it.
        var other = CreateRef.FromAny("other", _ => released++);
        first.Dispose();
        second.Dispose();
        Assert.Equal(("other", 1), (other.Item, released));
    }

    [Fact]
    public void Dependencies_are_released_with_what_needs_them()
    {
        var texture = new Texture(2, 2);
        var textureRef = CreateRef.FromEngineObject(texture);
        var elsewhere = textureRef.New();
        var sprite = new Sprite(texture);
        // The whole takes over textureRef, which is why the test never disposes it itself. The
        // texture outlives the sprite only through the share in elsewhere.
        var whole = CreateRef.FromDependentResource(CreateRef.FromEngineObject(sprite), textureRef);

        whole.Dispose();
        Step();
        Assert.False(sprite.IsAlive());
        Assert.True(texture.IsAlive());
        elsewhere.Dispose();
        Step();
        Assert.False(texture.IsAlive());
    }

    [Fact]
    public void A_cache_finds_what_somebody_still_holds()
    {
        var cache = new HandleCache<string, Texture>();
        var texture = CreateRef.FromEngineObject(new Texture(2, 2));
        cache.CacheHandle("a", texture);
        Assert.True(cache.TryGetNewReference("a", out var again));
        Assert.True(ReferencedResourcesTracker.TryGetNewReference(texture.Item!, out var found));
        // The cache adds no share of its own: with the first two disposed, found alone keeps the
        // texture, and after it the key leads nowhere.
        texture.Dispose();
        again.Dispose();
        Assert.True(found.IsAlive && found.Item != null);
        found.Dispose();
        Assert.False(cache.TryGetNewReference("a", out _));
    }

    [Fact]
    public void A_dropped_reference_gives_its_count_back()
    {
        var released = 0;
        // The reference is made in a separate method so that no variable of this one keeps it
        // reachable during the collection.
        Drop();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // The finalizer alone must not run the release action; that waits for the next Step.
        Assert.Equal(0, released);
        Step();
        Assert.Equal(1, released);

        void Drop() => CreateRef.FromAny(new object(), _ => released++);
    }

    [Fact]
    public void A_failing_listener_keeps_nothing_alive()
    {
        // The count is compared with its earlier value, as other string handles may be alive. A
        // type without handles may be missing from the table, hence the default.
        var before = LiveHandles.ByType.GetValueOrDefault(typeof(string));
        var released = new List<string>();
        var reference = CreateRef.FromAny("thing", released.Add);
        // The listener that throws comes first, to show that neither the second listener nor the
        // release itself is skipped. The order is listeners, then release.
        reference.Handle.Releasing += _ => throw new InvalidOperationException("listener");
        reference.Handle.Releasing += thing => released.Add("told " + thing);
        Assert.Equal(before + 1, LiveHandles.ByType[typeof(string)]);
        reference.Dispose();
        Assert.Equal(["told thing", "thing"], released);
        Assert.StartsWith("Error [Refs] exception thrown when disposing resource: thing\n", Assert.Single(Problems));
        Assert.Equal(before, LiveHandles.ByType.GetValueOrDefault(typeof(string)));
    }

    [Fact]
    public void A_bounded_cache_keeps_the_latest()
    {
        var released = new List<string>();
        var cache = new RefsCache(2);
        // Each reference has its own release action, so the two for a show up separately. The
        // returning a doesn't count as newer than b: when c has come, both references to a are
        // released, and b and c remain.
        foreach (var name in new[] { "a", "b", "a", "c" }) cache.CacheReference(CreateRef.FromAny(name, released.Add));
        Assert.Equal(["a", "a"], released);
        cache.ReleaseCache();
        Assert.Equal(["a", "a", "b", "c"], released);
    }
}
