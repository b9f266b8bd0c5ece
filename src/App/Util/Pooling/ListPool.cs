namespace Moxaris.Utils;

/// <summary>Lists for a short use, on the main thread. Who takes one gives it back, once.</summary>
public static class ListPool<T>
{
    private static readonly Stack<List<T>> free = new();

    public static List<T> Get() => free.TryPop(out var list) ? list : [];

    public static void Release(List<T> list)
    {
        list.Clear();
        free.Push(list);
    }
}
