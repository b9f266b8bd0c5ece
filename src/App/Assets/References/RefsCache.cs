namespace Moxaris.Refs;

/// <summary>Keeps one reference to each item, up to a number of them; the first that came go first. 0 keeps all.</summary>
public sealed class RefsCache(int maxCount = 0)
{
    private readonly Queue<Ref> cache = [];
    private readonly HashSet<object?> cachedItems = [];
    private int maxCount = maxCount;

    public int MaxCount
    {
        get => this.maxCount;
        set
        {
            this.maxCount = value;
            CheckSizeLimit();
        }
    }

    /// <summary>Takes the reference over.</summary>
    public void CacheReference(Ref reference)
    {
        if (!reference.IsAlive) return;
        if (!cachedItems.Add(reference.Item))
        {
            reference.Dispose();
            return;
        }
        cache.Enqueue(reference);
        CheckSizeLimit();
    }

    /// <param name="createNew">The caller keeps its own references.</param>
    public void CacheReferences<T>(IEnumerable<Ref<T>> references, bool createNew)
    {
        foreach (var reference in references) CacheReference(createNew ? reference.New() : reference);
    }

    public bool IsItemCached(Ref reference) => cachedItems.Contains(reference.Item);

    public void ReleaseCache()
    {
        foreach (var reference in cache) reference.Dispose();
        cache.Clear();
        cachedItems.Clear();
    }

    private void CheckSizeLimit()
    {
        while (this.maxCount > 0 && cache.Count > this.maxCount)
        {
            var oldest = cache.Dequeue();
            cachedItems.Remove(oldest.Item);
            oldest.Dispose();
        }
    }
}
