/*
 * Serves tests as a texture provider whose answers can be held back. LoadAssetAsync answers at
 * once or, while IsSlow is set, parks the request until Give is called with the same id; Loads
 * counts both kinds.
 */
using Moxaris.Assets;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Assets;

namespace Moxaris.App.Tests.CustomWearables;

/// <summary>Has a texture for every text but those that begin with "no", and gives each when the test says so.</summary>
internal sealed class SlowTextures : IAssetsProvider<Texture>
{
    private readonly List<(string Id, Completion<Ref<Texture>> Load)> waiting = [];

    public bool IsSlow { get; set; }

    /// <summary>
    /// Matters only for loads answered at once; a parked one gets whatever Give makes.
    /// </summary>
    public bool AreMissing { get; set; }

    public int Loads { get; private set; }

    public bool IsCached => false;

    public async Task<Ref<Texture>> LoadAssetAsync(object key)
    {
        Loads++;
        // Decided when the load starts: clearing IsSlow later doesn't free those already waiting.
        if (IsSlow)
        {
            var load = new Completion<Ref<Texture>>();
            waiting.Add(((string)key, load));
            return await load;
        }
        return AreMissing ? default : Make(key as string ?? ((ProjectedTexture)key).ProjectionId!);
    }

    public void Give(string id)
    {
        // Runs over a copy, because a waiter that goes on at once may ask for another texture and
        // so add to the list.
        foreach (var (_, load) in waiting.Where(entry => entry.Id == id).ToArray()) load.TrySetResult(Make(id));
        waiting.RemoveAll(entry => entry.Id == id);
    }

    public Task<IResourceLocation?> LoadResourceLocationAsync(object key) => throw new NotSupportedException();

    public Task<IReadOnlyList<IResourceLocation>> LoadAllResourceLocationsAsync() => throw new NotSupportedException();

    public Task<Ref<IList<Texture>>> LoadAllAssetsAsync(Action<Texture>? callback = null) => throw new NotSupportedException();

    public Task<IReadOnlyList<Ref<Texture>>> LoadAllUnpackedAssetsAsync(Action<Texture>? callback = null) => throw new NotSupportedException();

    public Task CacheAllAssetsAsync() => throw new NotSupportedException();

    public Task ReleaseCacheAsync() => throw new NotSupportedException();

    private static Ref<Texture> Make(string id) =>
        id.StartsWith("no", StringComparison.Ordinal) ? default : CreateRef.FromEngineObject(new Texture(1, 1, id));
}
