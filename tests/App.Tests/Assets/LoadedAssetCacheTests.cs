/*
 * LoadedAssetCache is tested for what it keeps when it is full, made smaller or emptied. Whether
 * it still holds an asset is found out from outside: the test loads the asset, releases it, and
 * sees whether it survives.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;

namespace Moxaris.App.Tests.Assets;

public class LoadedAssetCacheTests : AppTest
{
    [Fact]
    public void What_was_cached_first_goes_first_and_failures_are_only_reported()
    {
        var content = new TestContent().Add("a", "Texture").Add("b", "Texture").Add("c", "Texture").Add("lost", "Texture", text: null);
        Run(content.LoadAsync());
        var cache = new LoadedAssetCache(2);
        // With room for two, c pushes out a. The repeated c must push out nothing, and neither
        // must lost, which fails to load, nor unknown, which has no location.
        foreach (var key in new[] { "a", "b", "c", "c", "lost", "unknown" }) Run(cache.CacheAsset<Texture>(key));
        Assert.Equal(2, cache.Count);
        Assert.Contains("Error No resource location found for key: unknown", Problems);
        Assert.Contains(Reports, report => report.StartsWith("Log Caching failed for asset location: ", StringComparison.Ordinal));
        cache.MaxCount = 1;
        // The lower limit costs b its place, so only c survives its release here.
        Assert.Equal(["b", "a"], Unloaded("c", "b", "a"));
        cache.ReleaseCache();
        Assert.Equal((0, 1), (cache.Count, Unloaded("c").Length));

        // Those that are gone once their last user releases them.
        string[] Unloaded(params string[] keys) => [.. keys.Where(key =>
        {
            // A cached texture outlives this release because the cache has a share in it.
            var operation = AssetLoader.Load<Texture>(key);
            Run(Finish(operation));
            var texture = operation.Result;
            operation.Release();
            Step();
            return !texture.IsAlive();
        })];
    }

    /// <summary>
    /// Wraps the awaitable operation in a Task for Run.
    /// </summary>
    private static async Task Finish(LoadOperation<Texture> operation) => await operation;
}
