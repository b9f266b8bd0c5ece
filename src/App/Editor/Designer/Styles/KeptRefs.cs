namespace Moxaris.Customization.Designer;

/// <summary>Loads what cells show, once for each key, and keeps it until the list closes.</summary>
internal sealed class KeptRefs<T> : IDisposable where T : class
{
    private readonly Dictionary<string, Ref<T>> kept = [];
    private bool isOver;

    /// <returns>Null when there is nothing, which the next one who asks tries again.</returns>
    public async Task<T?> GetAsync(string key, Func<Task<Ref<T>>> load)
    {
        if (kept.GetValueOrDefault(key) is { IsAlive: true } known) return known.Item;
        var loaded = await load();
        // Two may have asked at once, and the list may have closed.
        if (isOver || kept.GetValueOrDefault(key).IsAlive) loaded.Dispose();
        else if (loaded.IsAlive) kept[key] = loaded;
        return kept.GetValueOrDefault(key).Item;
    }

    public void Forget(string key)
    {
        if (kept.Remove(key, out var reference)) reference.Dispose();
    }

    public void Dispose()
    {
        isOver = true;
        foreach (var reference in kept.Values) reference.Dispose();
        kept.Clear();
    }
}
