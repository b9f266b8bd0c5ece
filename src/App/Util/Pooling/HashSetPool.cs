namespace Moxaris.Utils;

/// <summary>The same as <see cref="ListPool{T}"/> for sets.</summary>
public static class HashSetPool<T>
{
    private static readonly Stack<HashSet<T>> free = new();

    public static HashSet<T> Get() => free.TryPop(out var set) ? set : [];

    public static void Release(HashSet<T> set)
    {
        set.Clear();
        free.Push(set);
    }
}
