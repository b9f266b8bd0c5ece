namespace Moxaris.Engine.Assets;

/// <summary>
/// The files of assets that were loaded lately. Whoever comes back to a page has it at once, also while there is no network.
/// </summary>
internal static class FetchedFiles
{
    private const int Most = 64 << 20;

    // In the order in which they were asked for.
    private static readonly OrderedDictionary<string, byte[]> files = [];
    private static int size;

    public static byte[]? Find(string path)
    {
        lock (files) return files.Remove(path, out var bytes) ? files[path] = bytes : null;
    }

    public static void Keep(string path, byte[] bytes)
    {
        lock (files)
        {
            if (!files.TryAdd(path, bytes)) return;
            size += bytes.Length;
            while (size > Most) Forget(files.GetAt(0).Key);
        }
    }

    /// <summary>A damaged one is fetched anew.</summary>
    public static void Forget(string path)
    {
        lock (files)
            if (files.Remove(path, out var bytes)) size -= bytes.Length;
    }

    public static void Clear()
    {
        lock (files)
        {
            files.Clear();
            size = 0;
        }
    }
}
