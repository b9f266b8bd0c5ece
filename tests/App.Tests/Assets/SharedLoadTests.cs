/*
 * Loads and lookups that several callers share are tested here, with the moment of their
 * completion in the test's hands. Loader and Lookups record a Completion for each request, and a
 * test later gives it a result or an exception, in the order it wants to try. The number of
 * recorded requests then shows what was shared and what was asked again. The built-in resource
 * test needs no such control and follows one resource through its references.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Resources;

namespace Moxaris.App.Tests.Assets;

public class SharedLoadTests : AppTest
{
    private sealed class Loader : CachedAssetRefLoader<string, string>
    {
        public List<Completion<Ref<string>>> Loads { get; } = [];

        /// <summary>
        /// An empty key is refused before LoadAssetAsync is reached, which is why Loads still has a
        /// single entry after the first real request.
        /// </summary>
        protected override bool ValidateKey(string key) => key.Length > 0;

        protected override async Task<Ref<string>> LoadAssetAsync(string key)
        {
            var load = new Completion<Ref<string>>();
            Loads.Add(load);
            return await load;
        }
    }

    [Fact]
    public void A_keyed_loader_loads_once_for_all_who_ask()
    {
        var released = 0;
        var loader = new Loader();
        Assert.False(Run(loader.CachedLoadAssetAsync("")).IsAlive);
        // ToArray starts the three requests now; left lazy, Select would start them only when they
        // are read, after the load is complete.
        var asked = Enumerable.Range(0, 3).Select(_ => loader.CachedLoadAssetAsync("a")).ToArray();
        // The first disposes at once what it gets; the others keep theirs.
        var first = Use(asked[0]);
        loader.Loads.Single().TrySetResult(CreateRef.FromAny("thing", _ => released++));
        Run(first);
        // The first caller has already disposed its reference, yet the others still have the item,
        // so each got a share of its own.
        Assert.Equal((0, "thing", "thing"), (released, asked[1].Result.Item, asked[2].Result.Item));
        // Asked while others still hold the asset, so it must be served without a second load.
        var later = Run(loader.CachedLoadAssetAsync("a"));
        foreach (var reference in new[] { asked[1].Result, asked[2].Result, later }) reference.Dispose();
        Assert.Equal((1, 1), (released, loader.Loads.Count));

        // The last reference is gone, so the key loads anew as Loads[1]. Its failure reaches both
        // callers as a dead reference and is reported once.
        var (failing, waiting) = (loader.CachedLoadAssetAsync("a"), loader.CachedLoadAssetAsync("a"));
        loader.Loads[1].TrySetException(new IOException("gone"));
        Assert.False(Run(failing).IsAlive || Run(waiting).IsAlive);
        Assert.StartsWith("Error [CachedAssetRefLoader] something went wrong while loading the asset with key a\n", Assert.Single(Problems));
        // A failure isn't remembered, so this starts a third load. Nobody completes it, so its
        // task is dropped.
        _ = loader.CachedLoadAssetAsync("a");
        Assert.Equal(3, loader.Loads.Count);

        static async Task Use(Task<Ref<string>> load) => (await load).Dispose();
    }

    [Fact]
    public void A_built_in_resource_lives_as_long_as_its_references()
    {
        BuiltInResources.Add("Test/Picture", () => new Texture(1, 1));
        var first = ResourcesUtility.LoadAsset<Texture>("Test/Picture");
        // The path differs in case and must still lead to the same texture.
        var second = Run(new ResourceAssetsService().LoadAssetAsync<Texture>("test/picture"));
        var texture = first.Item!;
        Assert.Same(texture, second.Item);
        first.Dispose();
        Assert.True(texture.IsAlive());
        second.Dispose();
        Assert.False(texture.IsAlive());
        // After the last release the factory is used again, so the path stays usable.
        Assert.True(ResourcesUtility.LoadAsset<Texture>("Test/Picture").Item.IsAlive());
        Assert.False(ResourcesUtility.LoadAsset<Sprite>("Test/Picture").IsAlive);
        Assert.Equal(["Error [ResourcesUtility] couldn't load Sprite resource from: Test/Picture"], Problems);
    }

    /// <summary>
    /// Only the lookup by several keys and the load by location are usable; the other members
    /// throw, so a provider that strayed to them would fail the test.
    /// </summary>
    private sealed class Lookups : BaseAssetsService
    {
        public List<Completion<IReadOnlyList<IResourceLocation>>> Asked { get; } = [];

        public override Task<Ref<T>> LoadAssetAsync<T>(object key) => throw new NotSupportedException();

        /// <summary>
        /// The asset is simply the location's key, which shows the test what was loaded. The cast
        /// works for T as string.
        /// </summary>
        public override Task<Ref<T>> LoadAssetAsync<T>(IResourceLocation location) => Task.FromResult(CreateRef.FromAny((T)(object)location.PrimaryKey));

        public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(object key, Type? resourceType = null) =>
            throw new NotSupportedException();

        public override async Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(
            IEnumerable<object> keys, MergingMode mergingMode, Type? resourceType = null)
        {
            Asked.Add(new());
            // The index is evaluated before the wait begins, so an earlier call keeps to its own
            // Completion when a later one is added.
            return await Asked[^1];
        }
    }

    private sealed record Location(string PrimaryKey) : IResourceLocation
    {
        public Type? ResourceType => null;
    }

    [Fact]
    public void A_family_is_looked_up_once_and_the_newest_lookup_counts()
    {
        var lookups = new Lookups();
        var family = new LabeledAssetsProvider<string>(lookups, ["a", "b"], MergingMode.Intersection);
        Assert.Empty(lookups.Asked);
        // These two share the first lookup, and the reload starts the second, which makes two in
        // all.
        var (one, all) = (family.LoadAssetAsync("new"), family.LoadAllUnpackedAssetsAsync());
        var reload = family.ReloadResourceLocationsAsync();
        Assert.Equal(2, lookups.Asked.Count);
        // The outdated lookup answers first. Both callers must go on waiting for the newer one
        // instead of taking "old".
        lookups.Asked[0].TrySetResult([new Location("old")]);
        Step(2);
        Assert.False(one.IsCompleted || all.IsCompleted);
        lookups.Asked[1].TrySetResult([new Location("new"), new Location("more")]);
        Run(reload);
        using var loaded = Run(one);
        Assert.Equal("new", loaded.Item);
        var members = Run(all);
        Assert.Equal(["new", "more"], members.Select(reference => reference.Item));
        foreach (var reference in members) reference.Dispose();

        Run(family.CacheAllAssetsAsync());
        Run(family.CacheAllAssetsAsync());
        Assert.True(family.IsCached);
        // One release is enough after two calls to cache, so the calls aren't counted.
        Run(family.ReleaseCacheAsync());
        Assert.False(family.IsCached || Run(family.LoadAssetAsync("old")).IsAlive);
        Assert.Equal(["Warning Could not find the resource location for key old in LabeledAssetsProvider with labels: { a, b,  }"], Problems);
    }

    [Fact]
    public void A_family_that_is_not_there_yet_is_looked_up_again()
    {
        var lookups = new Lookups();
        var family = new LabeledAssetsProvider<string>(lookups, ["a"], MergingMode.Union);
        var asked = family.LoadAllResourceLocationsAsync();
        lookups.Asked[0].TrySetException(new IOException("offline"));
        // A failed lookup gives the caller an empty list and a report, and isn't kept: the next
        // call asks again. The same goes for an empty answer.
        Assert.Empty(Run(asked));
        Assert.Contains("offline", Assert.Single(Problems));
        // Its catalogue hasn't come.
        asked = family.LoadAllResourceLocationsAsync();
        lookups.Asked[1].TrySetResult([]);
        Assert.Empty(Run(asked));
        asked = family.LoadAllResourceLocationsAsync();
        lookups.Asked[2].TrySetResult([new Location("x")]);
        Assert.Single(Run(asked));
        // Locations that were found are kept. A further lookup would have no answer here and would
        // never finish.
        Assert.Single(Run(family.LoadAllResourceLocationsAsync()));
    }
}
