/*
 * Uploads bytes to a presigned address from the image API, returns the distribution address, and
 * fetches objects back by it. Both directions end in a DiskCache entry from distribution address
 * to local file, which later downloads try before the network. Two dictionaries hold what is under
 * way: uploads by place, so that a newer one can cancel an older, and downloads by file name, so
 * that callers can share a task. Failures become an empty address or a response with wasDownloaded
 * false.
 */
using Moxaris.Api.Web;
using Moxaris.Engine.Files;
using Moxaris.Limits;
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.Assets;

/// <summary>
/// Stores objects through addresses that the back end hands out. Of two uploads to one place the later wins; downloads
/// into one file share the transfer.
/// </summary>
public sealed class MoxarisS3Service : IMoxarisS3Service
{
    private readonly IImageApi imageApi;
    private readonly GetAccountUserId getAccountUserId;
    private readonly DiskCache cache;
    private readonly CancellationToken ended = ServiceManager.Ended;
    private readonly Dictionary<string, CancellationTokenSource> uploadRequests = [];
    private readonly Dictionary<string, Task<S3DownloadResponse>> downloadOperations = [];

    public MoxarisS3Service(IImageApi imageApi, GetAccountUserId getAccountUserId, DiskCacheOptions cachingOptions)
    {
        (this.imageApi, this.getAccountUserId) = (imageApi, getAccountUserId);
        cache = DiskCache.LoadOrCreate(cachingOptions);
        // Age is checked here and not on lookup, so a copy that expires during the run is still
        // served. With 86400 seconds, a copy made yesterday at noon goes if the service is made
        // today at noon or later.
        cache.FindAndClearExpiredCacheEntries();
    }

    public delegate Task<string?> GetAccountUserId();

    public async Task<string> UploadObject(string s3FilePath, string localFilePath)
    {
        if (!File.Exists(localFilePath))
        {
            Report("Tried to upload file that doesn't exist. Path: " + localFilePath);
            return "";
        }
        try
        {
            // Passing the path along makes the file itself the local copy, so no second one is
            // written. The inner overload answers its own failures; the catch here is for reading
            // the file.
            return await UploadObject(s3FilePath, await File.ReadAllBytesAsync(localFilePath), localFilePath);
        }
        catch (Exception exception)
        {
            Report("Failed to upload file. Path: " + localFilePath, exception);
            return "";
        }
    }

    public async Task<string> UploadObject(string s3FilePath, byte[] data, string? existingFilePath = null)
    {
        using var upload = new CancellationTokenSource();
        var earlier = uploadRequests.GetValueOrDefault(s3FilePath);
        uploadRequests[s3FilePath] = upload;
        // The new source is entered before the old one is cancelled, because cancelling can run
        // the older upload's finally at once, and that must not find its own source still entered.
        earlier?.Cancel();
        try
        {
            var copy = string.IsNullOrEmpty(existingFilePath) ? DiskCache.PathOf(s3FilePath) : existingFilePath;
            var place = await imageApi.ImageUploadAsync(new(s3FilePath), await getAccountUserId());
            // A later upload may have come while the address was fetched; this stops the older one
            // before it sends anything.
            upload.Token.ThrowIfCancellationRequested();
            await Put(place!.PresignedUrl!, data, upload.Token);
            var address = place.DistributionUrl!;
            // The object is stored by now, so trouble with the local copy must not change the
            // answer. It only costs the entry, and the address is returned all the same.
            var isKept = await CrashReporter.GuardAsync(async () =>
            {
                if (copy != existingFilePath) await Task.Run(() => SafeFile.Write(copy, data));
                cache.AddEntry(address, copy);
                await cache.SaveAsync();
            });
            // What is still there was the copy of an earlier upload.
            if (!isKept) CrashReporter.Guard(() => cache.DeleteEntry(address));
            return address;
        }
        catch (Exception exception)
        {
            Report("Failed to upload file. Path: " + s3FilePath, exception);
            return "";
        }
        finally
        {
            // Removes only its own source, as a later upload may have taken the place. This runs
            // before the source is disposed, so no disposed one is left for a later call to
            // cancel.
            if (uploadRequests.GetValueOrDefault(s3FilePath) == upload) uploadRequests.Remove(s3FilePath);
        }
    }

    public Task<S3DownloadResponse> DownloadObject(string? distributionUrl, string fileName)
    {
        if (string.IsNullOrEmpty(distributionUrl)) return Task.FromResult(new S3DownloadResponse(false, ""));
        if (cache.TryGetCachedFilePath(distributionUrl, out var copy)) return Task.FromResult(new S3DownloadResponse(true, copy));
        if (downloadOperations.TryGetValue(fileName, out var running)) return running;
        var download = Download(distributionUrl, fileName);
        // A download that finished without waiting has already run its finally. Entering it now
        // would leave it there for good, and later callers would get that old result.
        if (!download.IsCompleted) downloadOperations[fileName] = download;
        return download;
    }

    public void DeleteObject(string distributionUrl) => cache.DeleteEntry(distributionUrl);

    private static async Task Put(string address, byte[] data, CancellationToken stop)
    {
        var request = new WebRequest(address, "PUT", data);
        if (await request.Send(stop) != WebRequestResult.Success) throw new HttpRequestException(request.Error);
        if (request.ResponseCode != 200) Report($"S3 Upload didn't finish with OK status. {(System.Net.HttpStatusCode)request.ResponseCode}");
    }

    /// <summary>
    /// Failure gives default, whose path is null, while DownloadObject answers an empty address
    /// with an empty path. Callers should go by wasDownloaded.
    /// </summary>
    private async Task<S3DownloadResponse> Download(string distributionUrl, string fileName)
    {
        try
        {
            var path = DiskCache.PathOf(fileName);
            await SafeFile.WriteAsync(path, async file =>
            {
                var request = new WebRequest(ApiUtils.FormatUrlToHttps(distributionUrl)) { Target = file, MostBytes = Most.File };
                if (await request.Send(ended) != WebRequestResult.Success) throw new HttpRequestException(request.Error);
            });
            cache.AddEntry(distributionUrl, path);
            await cache.SaveAsync();
            return new(true, path);
        }
        catch (OperationCanceledException)
        {
            // Its account may be deleted, and no copy stays of that.
            return default;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return default;
        }
        finally
        {
            downloadOperations.Remove(fileName);
        }
    }

    private static void Report(string message, Exception? inner = null) =>
        CrashReporter.LogHandledException(new MoxarisS3OperationException(message, inner));
}
