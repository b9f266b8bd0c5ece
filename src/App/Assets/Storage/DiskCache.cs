using System.Diagnostics.CodeAnalysis;
using Moxaris.Engine.Files;
using Newtonsoft.Json;

namespace Moxaris.Assets;

public readonly record struct DiskCacheOptions(int cacheExpirationInSeconds)
{
    public static DiskCacheOptions Default { get; } = new(24 * 60 * 60);
}

/// <summary>Knows which local files are copies of stored objects, by the objects' addresses, and how old they are.</summary>
public sealed class DiskCache(DiskCacheOptions options)
{
    private static readonly JsonSerializerSettings format = new()
    {
        Formatting = Formatting.Indented,
        DateTimeZoneHandling = DateTimeZoneHandling.Utc,
    };

    private Dictionary<string, DiskCacheEntry> entries = [];
    private Task saving = Task.CompletedTask;

    /// <summary>Where the services keep the copies that they make.</summary>
    public static string Folder => LocalCopies.Uploads;

    private static string IndexFile => Path.Combine(Folder, "cache-metadata.json");

    /// <summary>Reads what was saved last. An index that can't be read only costs further downloads.</summary>
    public static DiskCache LoadOrCreate(DiskCacheOptions options)
    {
        var cache = new DiskCache(options);
        if (!File.Exists(IndexFile)) return cache;
        try
        {
            var entries = JsonConvert.DeserializeObject<Index>(File.ReadAllText(IndexFile), format)?._entries ?? [];
            if (entries.Values.Any(entry => entry is not { s3DistributionUrl: not null, filePath: not null }))
                throw new JsonSerializationException("An entry lacks its file.");
            cache.entries = entries;
        }
        catch (JsonException exception)
        {
            CrashReporter.LogHandledException(new MoxarisS3OperationException("The index of local copies can't be read.", exception));
            CrashReporter.Guard(() => SafeFile.SetAside(IndexFile));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            CrashReporter.LogHandledException(new MoxarisS3OperationException("The index of local copies can't be opened.", exception));
        }
        return cache;
    }

    /// <summary>The place of a copy inside the folder.</summary>
    /// <exception cref="ArgumentException">The path leads out of it.</exception>
    public static string PathOf(string relativePath)
    {
        var path = Path.GetFullPath(Path.Combine(Folder, relativePath));
        return !Path.IsPathRooted(relativePath) && IsInside(path, Folder) ? path
            : throw new ArgumentException($"\"{relativePath}\" leads out of the folder of local copies.", nameof(relativePath));
    }

    /// <summary>Whether a file lies at that path, inside the folder.</summary>
    public static bool IsCopy([NotNullWhen(true)] string? path) => !string.IsNullOrEmpty(path) && IsInside(path, Folder) && File.Exists(path);

    /// <summary>Writes on the pool, one state after the other. A failure is only reported: this run knows its copies without the file.</summary>
    public Task SaveAsync()
    {
        var (file, text) = (IndexFile, JsonConvert.SerializeObject(new Index(entries), format));
        return saving = saving.ContinueWith(_ => CrashReporter.Guard(() => SafeFile.Write(file, text)), TaskScheduler.Default);
    }

    public void AddEntry(string s3DistributionUrl, string filePath)
    {
        if (!File.Exists(filePath))
            CrashReporter.LogHandledException(new MoxarisS3OperationException("Tried to cache a file that doesn't exist. " + filePath));
        if (entries.TryGetValue(s3DistributionUrl, out var old)) DeleteEntry(s3DistributionUrl, shouldDeleteFile: old.filePath != filePath);
        // The file may hold something else by now.
        foreach (var other in entries.Values.Where(entry => entry.filePath == filePath).ToArray()) entries.Remove(other.s3DistributionUrl);
        entries[s3DistributionUrl] = new(s3DistributionUrl, filePath, DateTime.UtcNow);
    }

    /// <summary>Files outside the app's own data belong to the user and stay.</summary>
    public void DeleteEntry(string s3DistributionUrl, bool shouldDeleteFile = true)
    {
        if (!entries.Remove(s3DistributionUrl, out var entry)) return;
        // The whole folder may be gone by now.
        if (shouldDeleteFile && IsInside(entry.filePath, Folders.Data) && File.Exists(entry.filePath)) File.Delete(entry.filePath);
    }

    public bool TryGetCachedFilePath(string s3DistributionUrl, out string filePathOnDisk)
    {
        filePathOnDisk = "";
        if (!entries.TryGetValue(s3DistributionUrl, out var entry)) return false;
        if (File.Exists(entry.filePath)) filePathOnDisk = entry.filePath;
        else entries.Remove(s3DistributionUrl);
        return filePathOnDisk.Length > 0;
    }

    public void FindAndClearExpiredCacheEntries()
    {
        var oldest = DateTime.UtcNow.AddSeconds(-options.cacheExpirationInSeconds);
        foreach (var entry in entries.Values.Where(entry => entry.creationTimestamp <= oldest).ToArray())
        {
            try
            {
                DeleteEntry(entry.s3DistributionUrl);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
            {
                CrashReporter.LogHandledException(new MoxarisS3OperationException("An old local copy can't be deleted. " + entry.filePath, exception));
            }
        }
    }

    private static bool IsInside(string path, string folder) =>
        Path.GetFullPath(path).StartsWith(Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)) + Path.DirectorySeparatorChar, StringComparison.Ordinal);

    private sealed record DiskCacheEntry(string s3DistributionUrl, string filePath, DateTime creationTimestamp);

    private sealed record Index(Dictionary<string, DiskCacheEntry>? _entries);
}
