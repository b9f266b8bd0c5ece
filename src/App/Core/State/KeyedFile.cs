using Moxaris.Engine.Files;

namespace Moxaris.Components.DataRepositoryFramework.Caching;

/// <summary>
/// Values by key, kept in memory and in one file that is read once and written as a whole. A file that can't be
/// understood is kept under another name. One that can't be opened is never written over: before the next write it is
/// tried again.
/// </summary>
internal sealed class KeyedFile<T>
{
    private readonly string path;
    private readonly Func<byte[], IDictionary<string, T>?> read;
    private readonly Func<OrderedDictionary<string, T>, byte[]> write;
    private bool isLoaded;
    private byte[] saved = [];

    public KeyedFile(string path, Func<byte[], IDictionary<string, T>?> read, Func<OrderedDictionary<string, T>, byte[]> write)
    {
        (this.path, this.read, this.write) = (path, read, write);
        try
        {
            Load();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            CrashReporter.LogHandledException(exception);
        }
    }

    public OrderedDictionary<string, T> Values { get; private set; } = [];

    public void Save()
    {
        if (!isLoaded) Load();
        var bytes = write(Values);
        // A frame may have to wait for the disk.
        if (saved.SequenceEqual(bytes) && File.Exists(path)) return;
        SafeFile.Write(path, bytes);
        saved = bytes;
    }

    private void Load()
    {
        RemoveHalfWritten();
        if (File.Exists(path))
        {
            var bytes = File.ReadAllBytes(path);
            try
            {
                var stored = new OrderedDictionary<string, T>(read(bytes) ?? new Dictionary<string, T>());
                // What came while the file couldn't be opened is newer.
                foreach (var (key, value) in Values) stored[key] = value;
                Values = stored;
            }
            catch (Exception exception)
            {
                CrashReporter.LogHandledException(exception);
                SafeFile.SetAside(path);
                SafeFile.Write(path, write(Values));
            }
        }
        isLoaded = true;
    }

    // What a process left that ended while it wrote. Young files may belong to one that still runs.
    private void RemoveHalfWritten()
    {
        var folder = Path.GetDirectoryName(path)!;
        if (!Directory.Exists(folder)) return;
        foreach (var left in Directory.GetFiles(folder, Path.GetFileName(path) + ".*.tmp"))
            if (File.GetLastWriteTimeUtc(left) < DateTime.UtcNow.AddHours(-1)) File.Delete(left);
    }
}
