namespace Moxaris.Utils;

/// <summary>The files of pictures that were shown lately. Whoever comes back to them sees them at once, also while nobody answers.</summary>
internal sealed class RecentFiles
{
    /// <summary>Bytes: hundreds of pictures as lists show them.</summary>
    private const int Room = 32 << 20;

    // Those that were shown last are at the end.
    private readonly OrderedDictionary<string, byte[]> files = [];
    private int size;

    public byte[]? Find(string address)
    {
        if (!files.Remove(address, out var bytes)) return null;
        files.Add(address, bytes);
        return bytes;
    }

    public void Keep(string address, byte[] bytes)
    {
        Forget(address);
        files.Add(address, bytes);
        size += bytes.Length;
        while (size > Room) Forget(files.GetAt(0).Key);
    }

    public void Forget(string address)
    {
        if (files.Remove(address, out var bytes)) size -= bytes.Length;
    }
}
