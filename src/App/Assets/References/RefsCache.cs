namespace Moxaris.Refs;

/// <summary>Keeps one reference to each item, up to a number of them; the first that came go first. 0 keeps all.</summary>
public sealed class RefsCache(int maxCount = 0)
{
    private readonly Queue<Ref> _cache = [];
    private readonly HashSet<object?> _cachedItems = [];
    private int _maxCount = maxCount;

    public int MaxCount
    {
        get => _maxCount;
        set
        {
            _maxCount = value;
            CheckSizeLimit();
        }
    }

    /// <summary>Takes the reference over.</summary>
    public void CacheReference(Ref reference)
    {
        if (!reference.IsAlive) return;
        if (!_cachedItems.Add(reference.Item))
        {
            reference.Dispose();
            return;
        }
        _cache.Enqueue(reference);
        CheckSizeLimit();
    }

    /// <param name="createNew">The caller keeps its own references.</param>
    public void CacheReferences<T>(IEnumerable<Ref<T>> references, bool createNew)
    {
        foreach (var reference in references) CacheReference(createNew ? reference.New() : reference);
    }

    public bool IsItemCached(Ref reference) => _cachedItems.Contains(reference.Item);

    public void ReleaseCache()
    {
        foreach (var reference in _cache) reference.Dispose();
        _cache.Clear();
        _cachedItems.Clear();
    }

    private void CheckSizeLimit()
    {
        while (_maxCount > 0 && _cache.Count > _maxCount)
        {
            var oldest = _cache.Dequeue();
            _cachedItems.Remove(oldest.Item);
            oldest.Dispose();
        }
    }
}
