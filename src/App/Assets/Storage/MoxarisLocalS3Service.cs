/*
 * Serves uploads and downloads from files on this device, with one path as both address and
 * location. Uploads enter the path in a DiskCache and return it; downloads and deletions ask that
 * cache first, then look at the disk. Nothing here saves the index, so new entries last only for
 * the run.
 */
using Moxaris.Engine.Files;

namespace Moxaris.Assets;

/// <summary>Stores nothing anywhere else: an object's address is the path of its file on this device.</summary>
public sealed class MoxarisLocalS3Service : IMoxarisS3Service
{
    private readonly DiskCache cache = DiskCache.LoadOrCreate(new(int.MaxValue));

    public Task<string> UploadObject(string s3FilePath, string localFilePath)
    {
        if (File.Exists(localFilePath))
        {
            cache.AddEntry(localFilePath, localFilePath);
            return Task.FromResult(localFilePath);
        }
        CrashReporter.LogHandledException(new MoxarisS3OperationException("Tried to upload file that doesn't exist. Path: " + localFilePath));
        return Task.FromResult("");
    }

    public Task<string> UploadObject(string s3FilePath, byte[] data, string? existingFilePath = null)
    {
        try
        {
            var path = existingFilePath;
            // Without a file to reuse, the bytes go to a path made from s3FilePath. One that leads
            // out of the folder throws, and the answer is an empty text.
            if (string.IsNullOrEmpty(path)) SafeFile.Write(path = DiskCache.PathOf(s3FilePath), data);
            cache.AddEntry(path, path);
            return Task.FromResult(path);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(new MoxarisS3OperationException("Failed to upload file. Path: " + s3FilePath, exception));
            return Task.FromResult("");
        }
    }

    /// <summary>What an earlier run stored is still there, though the index doesn't know it.</summary>
    public Task<S3DownloadResponse> DownloadObject(string? distributionUrl, string fileName) => Task.FromResult(
        cache.TryGetCachedFilePath(distributionUrl ?? "", out var path) ? new S3DownloadResponse(true, path)
        : DiskCache.IsCopy(distributionUrl) ? new(true, distributionUrl) : new(false, ""));

    public void DeleteObject(string distributionUrl)
    {
        cache.DeleteEntry(distributionUrl);
        // DeleteEntry does nothing for a path without an entry, so a file from an earlier run goes
        // here. IsCopy spares files outside the folder.
        if (DiskCache.IsCopy(distributionUrl)) File.Delete(distributionUrl);
    }
}
