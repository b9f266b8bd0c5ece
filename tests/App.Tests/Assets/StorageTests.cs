/*
 * Checks how uploads, downloads and deletions work together with the local copies under
 * S3UploadCache, for MoxarisS3Service, MoxarisLocalS3Service and the DiskCache index. Where the
 * network is scripted, WebAnswers replies to each request and records it, so an unchanged request
 * count proves that an answer came from disk. Two tests sign in to a LocalBackend instead and go
 * through its real round trip. Failed uploads and downloads come back as an empty address or a
 * false answer rather than an exception, so the tests look at Reports as well. A new service over
 * the same folder plays the part of the next start of the app.
 */
using System.Net;
using Moxaris.Assets;
using Moxaris.Engine.Files;
using Moxaris.Engine.Video;
using Moxaris.Services.Api;
using Moxaris.Services.Auth;
using Moxaris.Services.Client;

namespace Moxaris.App.Tests.Assets;

public class StorageTests : AppTest
{
    /// <summary>
    /// The answer to the POST that asks where to upload. The escaped slash in the key has to reach
    /// the PUT unchanged, and the distribution address has no scheme, just as UploadObject returns
    /// it.
    /// </summary>
    private const string Place = """{"presignedUrl": "https://upload.moxaris.test/put?key=1%2F2", "distributionUrl": "media.moxaris.test/users/ann/a/b.png"}""";

    private static readonly byte[] bytes = [1, 2, 3];

    /// <summary>
    /// The expiration is in seconds, and the user id "ann" ends up in the path of the POST.
    /// Services made here share the folder on disk but no memory.
    /// </summary>
    private static MoxarisS3Service NewService(int expiration = 86400) =>
        new(new ImageApi(new Configuration { BasePath = "https://api.moxaris.test" }), () => Task.FromResult<string?>("ann"), new(expiration));

    /// <summary>
    /// Tells the three steps apart by method: POST gets the upload address, PUT gets the given
    /// status, and anything else is a download of the three bytes.
    /// </summary>
    private static WebAnswers Web(HttpStatusCode put = HttpStatusCode.OK) => new(request =>
        request.Method == HttpMethod.Post ? WebAnswers.Text(Place)
        : request.Method == HttpMethod.Put ? WebAnswers.Refusal(put)
        : WebAnswers.Bytes(bytes));

    private static string Copy(string name) => Path.Combine(Folders.Data, "S3UploadCache", name);

    [Fact]
    public void What_was_uploaded_or_downloaded_is_at_hand()
    {
        using var web = Web();
        var service = NewService();
        var url = Run(service.UploadObject("a/b.png", bytes));
        Assert.Equal("media.moxaris.test/users/ann/a/b.png", url);
        // An upload takes two requests, one to get the address and one to send the bytes. The key
        // still reads 1%2F2; a decoded and rebuilt address would show 1/2 here.
        Assert.Equal(["POST https://api.moxaris.test/image/ann {\"path\":\"a/b.png\"}",
            "PUT https://upload.moxaris.test/put?key=1%2F2 \u0001\u0002\u0003"], web.Requests);
        // The upload has already left a copy under its own path, so that one is returned, the name
        // x.png goes unused and no request is made.
        Assert.Equal((true, Copy("a/b.png")), Answer(service.DownloadObject(url, "x.png")));
        Assert.Equal(bytes, File.ReadAllBytes(Copy("a/b.png")));

        // Both downloads start before either is waited for. They must share one request, which
        // takes the count from 2 to 3 rather than to 4.
        var together = new[]
        {
            service.DownloadObject("http://media.moxaris.test:81/c.png", "c.png"), service.DownloadObject("http://media.moxaris.test:81/c.png", "c.png"),
        };
        Assert.All(together, download => Assert.Equal((true, Copy("c.png")), Answer(download)));
        // The scheme and port of the address are replaced: http with port 81 is fetched over https
        // at the default port.
        Assert.Equal("GET https://media.moxaris.test/c.png", web.Requests[2]);
        Assert.Equal(3, web.Requests.Count);

        // The index was saved with the download, and serves the next start.
        var later = NewService();
        Assert.True(Answer(later.DownloadObject("http://media.moxaris.test:81/c.png", "c.png")).Item1);
        Assert.Equal(3, web.Requests.Count);
        // The file goes but its index entry stays. An entry alone must not count as a copy, so the
        // download below has to fetch again and makes the fourth request.
        File.Delete(Copy("c.png"));
        later.DeleteObject(url);
        Assert.False(File.Exists(Copy("a/b.png")));
        Assert.True(Answer(later.DownloadObject("http://media.moxaris.test:81/c.png", "c.png")).Item1);
        Assert.Equal(4, web.Requests.Count);
        Assert.Empty(Reports);
    }

    [Fact]
    public void The_local_services_keep_a_picture()
    {
        var backend = LocalBackend.Start();
        using var auth = Run(backend.SignIn("+14155550101"));
        var configuration = new Configuration { BasePath = "https://api.moxaris.test/v1", AccessToken = auth.IdToken };
        var service = new MoxarisS3Service(
            new ImageApi(configuration), async () => (await new UserApi(configuration).GetUserAsync())?.UserId, DiskCacheOptions.Default);

        var picture = ImageCodec.EncodePng(new Texture(2, 2));
        var url = Run(service.UploadObject("Looks/1/thumbnail/1.png", picture));
        Assert.StartsWith("media.moxaris.test/users/", url);
        // Deleting takes away the local copy only. The backend still has the picture, so the next
        // download fetches it and stores it under the name given this time.
        service.DeleteObject(url);
        Assert.Equal((true, Copy("mine.png")), Answer(service.DownloadObject(url, "mine.png")));
        Assert.Equal(picture, File.ReadAllBytes(Copy("mine.png")));
        Run(backend.DisposeAsync().AsTask());
    }

    [Fact]
    public void A_video_plays_from_the_local_services()
    {
        var backend = LocalBackend.Start();
        using var auth = Run(backend.SignIn("+14155550102"));
        var configuration = new Configuration { BasePath = "https://api.moxaris.test/v1", AccessToken = auth.IdToken };
        var service = new MoxarisS3Service(
            new ImageApi(configuration), async () => (await new UserApi(configuration).GetUserAsync())?.UserId, DiskCacheOptions.Default);
        using var writer = new VideoWriter(64, 96, 30);
        // Times are in nanoseconds, so frame 14 is at 14 * 1,000,000,000 / 30 = 466,666,666. The L
        // makes the product a long; as an int it would overflow from the third frame on.
        for (var i = 0; i < 15; i++) Run(writer.Commit(new Texture(64, 96), i * 1_000_000_000L / 30));
        var url = Run(service.UploadObject("Looks/1/video/1.mp4", File.ReadAllBytes(Run(writer.FinishWriting()))));

        var player = new Node("Player").Add<VideoPlayer>();
        // Subscribed before Play, so that the end can't be missed. SetResult throws on a second
        // call, so Ended may come only once.
        var ended = new TaskCompletionSource();
        player.Ended += ended.SetResult;
        player.Address = "https://" + url;
        player.Play();
        Run(ended.Task);
        // Playback ends on the time of the last frame, 14 / 30 = 0.467 s, and not on the full
        // length of 15 / 30 = 0.5 s.
        Assert.Equal(14 / 30.0, player.Time, 0.001);
        Run(backend.DisposeAsync().AsTask());
    }

    /// <summary>
    /// NoContent is a success code other than OK: the upload is reported, yet it keeps its address
    /// and its copy. Forbidden and InternalServerError give an empty address and leave no copy.
    /// </summary>
    [Theory]
    [InlineData(HttpStatusCode.NoContent, "media.moxaris.test/users/ann/a/b.png", "exception S3 Upload didn't finish with OK status. NoContent")]
    [InlineData(HttpStatusCode.Forbidden, "", "exception Failed to upload file. Path: a/b.png")]
    [InlineData(HttpStatusCode.InternalServerError, "", "exception Failed to upload file. Path: a/b.png")]
    public void A_refused_upload_is_a_failure(HttpStatusCode status, string expected, string report)
    {
        using var web = Web(status);
        Assert.Equal(expected, Run(NewService().UploadObject("a/b.png", bytes)));
        Assert.Equal([report], Reports);
        Assert.Equal(expected.Length > 0, File.Exists(Copy("a/b.png")));
    }

    [Fact]
    public void The_later_of_two_uploads_to_one_place_wins()
    {
        // The first PUT gets a task that never completes, the second is answered at once.
        var puts = 0;
        using var web = new WebAnswers(request => request.Method == HttpMethod.Post ? WebAnswers.Text(Place)
            : ++puts == 1 ? new TaskCompletionSource<HttpResponseMessage>().Task : WebAnswers.Text(""));
        var service = NewService();
        // Frames are stepped until the first PUT is out. Otherwise the second upload could be the
        // one that gets the endless answer.
        var first = service.UploadObject("a/b.png", [9]);
        while (puts == 0) Step();
        Assert.NotEmpty(Run(service.UploadObject("a/b.png", bytes)));
        // Nothing ever answers the first PUT, so this wait ends only because the later upload to
        // the same path makes the earlier one give up.
        Assert.Empty(Run(first));
        Assert.Equal(bytes, File.ReadAllBytes(Copy("a/b.png")));
    }

    /// <summary>As when somebody deletes their account meanwhile.</summary>
    [Fact]
    public void What_comes_after_the_services_ended_leaves_no_copy()
    {
        // The services end after the request was sent and before its answer arrives, so the
        // download finds them gone when it would store the file. That is an expected end and must
        // not be reported.
        using var web = new WebAnswers(_ =>
        {
            ServiceManager.Dispose();
            return WebAnswers.Text("late");
        });
        Assert.False(Answer(NewService().DownloadObject("https://media.moxaris.test/late.png", "late.png")).Item1);
        Assert.False(File.Exists(Copy("late.png")));
        Assert.Empty(Reports);
    }

    /// <summary>
    /// The paths climb out directly, climb out through a subfolder, are absolute, or are empty. For
    /// example, a/../../x.png under S3UploadCache would land beside that folder, in Folders.Data.
    /// </summary>
    [Theory]
    [InlineData("../x.png")]
    [InlineData("a/../../x.png")]
    [InlineData("/tmp/x.png")]
    [InlineData("")]
    public void Nothing_is_written_outside_the_folder(string path)
    {
        using var web = Web();
        var before = Directory.GetFileSystemEntries(Folders.Data);
        Assert.Empty(Run(NewService().UploadObject(path, bytes)));
        Assert.Empty(Run(new MoxarisLocalS3Service().UploadObject(path, bytes)));
        Assert.Equal((false, null), Answer(NewService().DownloadObject("https://media.moxaris.test/x.png", path)));
        Assert.Equal(before, Directory.GetFileSystemEntries(Folders.Data));
        // The path is checked before anything is sent, so not even the upload address is asked
        // for. Each of the three calls leaves one report.
        Assert.Empty(web.Requests);
        Assert.Equal(3, Reports.Count);
    }

    [Fact]
    public void Clean_ups_leave_the_users_own_files_alone()
    {
        using var web = Web();
        var outside = Directory.CreateTempSubdirectory("moxaris-user-").FullName;
        var (mine, copy) = (Path.Combine(outside, "me.png"), Copy("c.png"));
        File.WriteAllBytes(mine, bytes);

        var service = NewService();
        // Uploading by path makes no copy. The index points to the user's own file, which is why
        // the download answers with that very path.
        var url = Run(service.UploadObject("a/b.png", mine));
        Assert.Equal((true, mine), Answer(service.DownloadObject(url, "x.png")));
        Run(service.DownloadObject("https://media.moxaris.test/c.png", "c.png"));
        // Makes the entries look an hour old by rewriting the quoted UTC times in the saved index,
        // which spares the test any waiting.
        var old = DateTime.UtcNow.AddSeconds(-3600).ToString("yyyy-MM-ddTHH:mm:ss.fffffffZ");
        var index = Copy("cache-metadata.json");
        File.WriteAllText(index, System.Text.RegularExpressions.Regex.Replace(File.ReadAllText(index), @"""\d{4}-[^""]+Z""", $"\"{old}\""));

        // Making a service is enough to sweep. At an age of 3600 s, a limit of 3700 keeps the
        // entries, with 100 s to spare for a slow run, and a limit of 3600 drops them.
        NewService(3700);
        Assert.True(File.Exists(copy));
        var swept = NewService(3600);
        // Both entries have expired, but only the file inside the cache folder is deleted with its
        // entry.
        Assert.Equal((false, true), (File.Exists(copy), File.Exists(mine)));
        // The swept index no longer knows the address, so it is downloaded anew into the cache
        // folder instead of being answered with the user's file.
        Assert.True(Answer(swept.DownloadObject(url, "x.png")) is (true, var path) && path != mine);

        service.DeleteObject(url);
        var local = new MoxarisLocalS3Service();
        // On the local service the address of a file given by path is the path itself. Deleting it
        // ends the answers for that address but leaves the file where it is.
        Assert.Equal(mine, Run(local.UploadObject("any", mine)));
        Assert.Equal((true, mine), Answer(local.DownloadObject(mine, "any")));
        local.DeleteObject(mine);
        Assert.False(Answer(local.DownloadObject(mine, "any")).Item1);
        Assert.True(File.Exists(mine));
        Directory.Delete(outside, recursive: true);
    }

    [Fact]
    public void What_an_earlier_run_kept_on_this_device_can_be_read_and_deleted()
    {
        var path = Run(new MoxarisLocalS3Service().UploadObject("a/b.png", bytes));
        // The second service has nothing in memory from the first, so the address alone must lead
        // it to the file.
        var later = new MoxarisLocalS3Service();
        Assert.Equal((true, path), Answer(later.DownloadObject(path, "any")));
        later.DeleteObject(path);
        Assert.Equal((false, ""), Answer(later.DownloadObject(path, "any")));
    }

    /// <summary>
    /// One index is cut off, one has a null entry and one an entry without a file path. The last
    /// two are valid JSON, so parsing alone doesn't find the damage.
    /// </summary>
    [Theory]
    [InlineData("""{"_entries": {""")]
    [InlineData("""{"_entries": {"a": null}}""")]
    [InlineData("""{"_entries": {"a": {"s3DistributionUrl": "a", "filePath": null}}}""")]
    public void A_damaged_index_is_kept_aside_and_begun_anew(string index)
    {
        Directory.CreateDirectory(Copy(""));
        File.WriteAllText(Copy("cache-metadata.json"), index);
        NewService(0);
        Assert.StartsWith("exception The index of local copies can't be read.", Assert.Single(Reports));
        // The damaged index was renamed rather than deleted, and no new one is written while there
        // is nothing to put in it.
        Assert.Equal([Copy("cache-metadata.json.unreadable")], Directory.GetFiles(Copy("")));
    }

    [Fact]
    public void Copies_that_cant_be_kept_are_only_reported()
    {
        using var web = Web();
        // Folders are in the way of the index and of the copy.
        Directory.CreateDirectory(Copy("cache-metadata.json"));
        var service = NewService();
        Assert.Equal((true, Copy("c.png")), Answer(service.DownloadObject("https://media.moxaris.test/c.png", "c.png")));
        Assert.Equal((true, Copy("c.png")), Answer(service.DownloadObject("https://media.moxaris.test/c.png", "c.png")));
        // Starting the service and both downloads together leave a single report, and the
        // downloads succeed all the same.
        Assert.Single(Reports);

        var url = Run(service.UploadObject("a/b.png", bytes));
        service.DeleteObject(url);
        Assert.Equal((true, Copy("old.png")), Answer(service.DownloadObject(url, "old.png")));
        // A folder where the copy should go makes storing it fail, but the upload itself still
        // succeeds. old.png now holds what the address had before, so it must not be the answer
        // any more; new.png shows that the file was fetched again.
        Directory.CreateDirectory(Copy("a/b.png"));
        Assert.Equal(url, Run(service.UploadObject("a/b.png", [9])));
        Assert.Equal((true, Copy("new.png")), Answer(service.DownloadObject(url, "new.png")));
    }

    [Fact]
    public void A_copy_can_be_forgotten_when_its_folder_is_gone()
    {
        var cache = new DiskCache(DiskCacheOptions.Default);
        Directory.CreateDirectory(Copy(""));
        File.WriteAllBytes(Copy("a.png"), bytes);
        cache.AddEntry("a", Copy("a.png"));
        // File.Delete throws when the folder of a file is missing, unlike for a missing file, so
        // forgetting the entry has to cope with that.
        Directory.Delete(Copy(""), recursive: true);
        cache.DeleteEntry("a");
        Assert.False(cache.TryGetCachedFilePath("a", out _));
    }

    [Fact]
    public void Failures_leave_no_half_files()
    {
        using var web = new WebAnswers(_ => Task.FromResult(new HttpResponseMessage { Content = new StreamContent(new Broken()) }));
        var service = NewService();
        Assert.Equal((false, null), Answer(service.DownloadObject("https://media.moxaris.test/c.png", "c.png")));
        // Neither the part that had arrived nor an index may be left behind.
        Assert.Empty(Directory.GetFiles(Copy("")));
        Assert.Empty(Run(service.UploadObject("a/b.png", Copy("gone.png"))));
        Assert.Equal((false, ""), Answer(service.DownloadObject("", "c.png")));
        // Three calls fail, but there are only two reports. The paths differ too: null after a
        // broken download, empty for an empty address.
        Assert.Equal(2, Reports.Count);
    }

    /// <summary>
    /// Run has waited for the task by the time Result is read, so Result can't block.
    /// </summary>
    private static (bool, string?) Answer(Task<S3DownloadResponse> download) =>
        (Run(download).wasDownloaded, download.Result.downloadedFilePath);

    /// <summary>
    /// Claims five bytes on the first read and fails on the second, so the download breaks after it
    /// has begun to receive.
    /// </summary>
    private sealed class Broken : MemoryStream
    {
        private bool isBegun;

        public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken stop = default)
        {
            if (isBegun) throw new IOException("The line is cut.");
            isBegun = true;
            return new(5);
        }
    }
}
