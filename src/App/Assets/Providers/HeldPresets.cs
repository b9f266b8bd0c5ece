using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>
/// Assets of some kinds, such as make-up by category. What was loaded stays until it is let go, by its name; callers get the assets themselves
/// and keep none of them longer. What can't be loaded is left out.
/// </summary>
/// <param name="find">Says where all assets of a kind are. It is asked until it finds some.</param>
public sealed class HeldPresets<TKind, TAsset>(IAssetsService assets, Func<TKind, Task<IReadOnlyList<IResourceLocation>>> find)
    where TKind : notnull where TAsset : EngineObject
{
    private readonly KeptAnswers<TKind, IReadOnlyList<IResourceLocation>> found = new(some => some.Count > 0);
    private readonly Dictionary<string, Ref<TAsset>> held = [];

    public Task FindAsync(IEnumerable<TKind> kinds) => Task.WhenAll(kinds.Select(FindAsync));

    /// <summary>First those that were there already.</summary>
    public async Task<List<TAsset>> LoadAsync(params IEnumerable<TKind> kinds)
    {
        var places = (await Task.WhenAll(kinds.Select(FindAsync))).SelectMany(locations => locations)
            .ToLookup(location => held.ContainsKey(location.PrimaryKey));
        List<TAsset> loaded = [.. places[true].Select(location => held[location.PrimaryKey].Item).OfType<TAsset>()];
        foreach (var reference in await assets.LoadUnpackedAssetsAsync<TAsset>([.. places[false]]))
            if (Hold(reference) is { } asset) loaded.Add(asset);
        return loaded;
    }

    /// <summary>Null when it can't be loaded.</summary>
    public async Task<TAsset?> LoadAsync(string key) => Get(key) ?? Hold(await assets.LoadAssetAsync<TAsset>(key));

    public TAsset? Get(string name) => held.GetValueOrDefault(name).Item;

    public void ReleaseAllExcept(params string[] names)
    {
        foreach (var name in held.Keys.Except(names).ToArray()) Release(name);
    }

    public void Release(string name)
    {
        if (held.Remove(name, out var reference)) reference.Dispose();
    }

    private Task<IReadOnlyList<IResourceLocation>> FindAsync(TKind kind) => found.Get(kind, () => find(kind));

    // Assets are named after their keys. Of two loads at the same time the later reference stays.
    private TAsset? Hold(Ref<TAsset> reference)
    {
        if (reference.Item is not { } asset) return null;
        Release(asset.Name);
        held[asset.Name] = reference;
        return asset;
    }
}
