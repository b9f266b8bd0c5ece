using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using Moxaris.Web;

namespace Moxaris.LocalServices.Tests;

public sealed class LoadTests : ServicesTest
{
    private const int Users = 50;
    private static readonly TimeSpan Length = TimeSpan.FromSeconds(
        int.TryParse(Environment.GetEnvironmentVariable("LOAD_SECONDS"), out var seconds) ? seconds : 4);

    /// <summary>
    /// Many users work while the program is killed and started again. Requests that were under way fail and are
    /// repeated; whatever was answered must still be there at the end.
    /// </summary>
    [Fact]
    public async Task NothingAnsweredIsLostWhenTheProgramIsKilled()
    {
        var folder = Directory.CreateTempSubdirectory("moxaris-load-").FullName;
        var port = FreePort();
        var program = Start(port, folder);
        try
        {
            Web.Http.Handler = new HostMapHandler(port);
            await Repeat(() => Send("GET", $"{Hooks}/records"));

            var likes = new ConcurrentBag<(Account By, string Post)>();
            var uploads = new ConcurrentBag<(string Url, string Content)>();
            var looks = new ConcurrentBag<(Account By, string Look)>();
            var requests = 0;
            var clock = Stopwatch.StartNew();
            var users = Enumerable.Range(0, Users).Select(user => Task.Run(async () =>
            {
                var me = await Repeat(() => SignIn($"+120255502{user:D2}", $"user-{user}"));
                var (feeds, images) = (new FeedApi(me.Social), new ImageApi(me.Main));
                for (var i = 0; clock.Elapsed < Length; i++)
                {
                    var look = await Repeat(() => new LookApi(me.Social).CreateLookAsync(new LookCreate("", "", "scene", $"{{{user}}}", "t", "v")));
                    looks.Add((me, look!.LookId!));
                    if (i % 5 == 0) await Repeat(() => feeds.CreateFeedAsync(new FeedCreate(look.LookId)));
                    foreach (var post in (await Repeat(() => feeds.GetFeedsAsync("recent", 10)))!.Data!.Take(3))
                    {
                        await Repeat(() => feeds.LikeFeedAsync(post.FeedId));
                        likes.Add((me, post.FeedId!));
                    }
                    var content = new string((char)('a' + i % 26), 20_000);
                    var slot = await Repeat(async () =>
                    {
                        var given = (await images.ImageUploadAsync(new ImageUpload($"Looks/{i}.txt"), me.UserId))!;
                        Assert.Equal(200, (await Send("PUT", given.PresignedUrl!, content)).Status);
                        return given;
                    });
                    uploads.Add((slot.DistributionUrl!, content));
                    Interlocked.Add(ref requests, 8);
                }
            })).ToArray();

            await Task.Delay(Length / 2);
            program.Kill();
            await program.WaitForExitAsync();
            program = Start(port, folder);
            await Task.WhenAll(users);
            TestContext.Current.TestOutputHelper!.WriteLine($"{requests} requests, {likes.Count} likes, {uploads.Count} uploads, {looks.Count} looks");

            foreach (var (owner, own) in looks.GroupBy(look => look.By, look => look.Look).Select(group => (group.Key, group.ToHashSet())))
            {
                var kept = await AllPages(async cursor =>
                {
                    var page = (await new LookApi(owner.Social).GetLooksByAsync(owner.UserId, cursor))!;
                    return (page.Looks!.Select(look => look.LookId!), page.NextCursor);
                });
                Assert.Subset(kept, own);
            }
            foreach (var post in likes.GroupBy(like => like.Post, like => like.By))
            {
                var senders = await AllPages(async cursor =>
                {
                    var page = (await new FeedApi(post.First().Social).GetFeedLikeDataAsync(post.Key, 25, cursor))!;
                    return (page.Likes!.Select(like => like.SenderId!), page.NextCursor);
                });
                Assert.Subset(senders, post.Select(sender => sender.UserId).ToHashSet());
            }
            foreach (var (url, content) in uploads) Assert.Equal(content, (await Send("GET", "https://" + url)).Text);
        }
        finally
        {
            program.Kill();
            await program.WaitForExitAsync();
            Directory.Delete(folder, recursive: true);
        }
    }

    private static async Task<HashSet<string>> AllPages(Func<string?, Task<(IEnumerable<string> Items, string? Next)>> read)
    {
        var all = new HashSet<string>();
        string? cursor = null;
        do
        {
            (var items, cursor) = await read(cursor);
            all.UnionWith(items);
        }
        while (!string.IsNullOrEmpty(cursor));
        return all;
    }

    /// <summary>Only a missing answer is a reason to try again; an error that the program answers is none.</summary>
    private static async Task<T> Repeat<T>(Func<Task<T>> request)
    {
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                return await request();
            }
            catch (Exception error) when (attempt < 200 && error is HttpRequestException or IOException or Moxaris.Services.Client.ApiException { ErrorCode: 0 })
            {
                await Task.Delay(50);
            }
        }
    }

    private static Process Start(int port, string folder)
    {
        var file = Path.Combine(AppContext.BaseDirectory, "Moxaris.LocalServices");
        var program = Process.Start(new ProcessStartInfo(file, ["--port", $"{port}", "--data", folder]) { RedirectStandardOutput = true })!;
        program.BeginOutputReadLine();
        return program;
    }

    private static int FreePort()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
