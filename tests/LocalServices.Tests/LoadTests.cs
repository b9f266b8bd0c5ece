/*
 * Runs the services as a separate process, kills it in the middle of work and checks what is there
 * after a new start on the same folder. Start launches the process, reads its port from its output
 * and points the shared Http.Handler at it, so clients made earlier reach the new process as well.
 * Repeat carries the simulated users over the gap, and AllPages collects whole lists for the
 * checks at the end. One test looks for lost data, the other for files that an interrupted
 * deletion left behind.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.RegularExpressions;
using Moxaris.Api.Web;
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.LocalServices.Tests;

public sealed class LoadTests : ServicesTest
{
    /// <summary>
    /// The index becomes the last two digits of a phone number, so 50 users get +12025550200 to
    /// +12025550249. More than 100 would make numbers with a digit too many.
    /// </summary>
    private const int Users = 50;
    /// <summary>
    /// LOAD_SECONDS makes the run longer; if it is missing or not a whole number, the run takes 4
    /// seconds.
    /// </summary>
    private static readonly TimeSpan Length = TimeSpan.FromSeconds(
        int.TryParse(Environment.GetEnvironmentVariable("LOAD_SECONDS"), out var seconds) ? seconds : 4);

    /// <summary>
    /// Many users work while the program is killed and started again. Requests that were under way fail and are
    /// repeated; whatever was answered must still be there at the end.
    /// </summary>
    [Fact]
    public async Task NothingAnsweredIsLostWhenTheProgramIsKilled()
    {
        // Both processes get this folder, so the second starts from what the first one had written
        // when it died.
        var folder = Directory.CreateTempSubdirectory("moxaris-load-").FullName;
        var program = await Start(folder);
        try
        {
            // Many tasks add to these at once, so they have to be concurrent collections.
            var likes = new ConcurrentBag<(Account By, string Post)>();
            var uploads = new ConcurrentBag<(string Url, string Content)>();
            var looks = new ConcurrentBag<(Account By, string Look)>();
            var requests = 0;
            var clock = Stopwatch.StartNew();
            // ToArray at the end is what starts the tasks now; without it the query would stay
            // idle until WhenAll, after the kill.
            var users = Enumerable.Range(0, Users).Select(user => Task.Run(async () =>
            {
                var me = await Repeat(() => SignIn($"+120255502{user:D2}", $"user_{user}"));
                var (feeds, images) = (new FeedApi(me.Social), new ImageApi(me.Main));
                // The test for i == 0 gives a user at least one round, even if signing in took
                // longer than the whole run.
                for (var i = 0; i == 0 || clock.Elapsed < Length; i++)
                {
                    // If the answer got lost, the repeat may create a second look. Only the
                    // answered one is noted, and the check at the end allows for others.
                    var look = await Repeat(() => new LookApi(me.Social).CreateLookAsync(new LookCreate("", "", "scene", $"{{{user}}}", "t", "v")));
                    looks.Add((me, look!.LookId!));
                    if (i % 5 == 0) await Repeat(() => feeds.CreateFeedAsync(new FeedCreate(look.LookId)));
                    // Users meet at the newest posts and often like one twice; the sets used at
                    // the end take care of that.
                    foreach (var post in (await Repeat(() => feeds.GetFeedsAsync("recent", 10)))!.Data!.Take(3))
                    {
                        await Repeat(() => feeds.LikeFeedAsync(post.FeedId));
                        likes.Add((me, post.FeedId!));
                    }
                    var content = new string((char)('a' + i % 26), 20_000);
                    // The slot and the upload are repeated together, because a slot takes one
                    // upload only. If the answer to the PUT got lost, the old slot may be used up.
                    var slot = await Repeat(async () =>
                    {
                        var given = (await images.ImageUploadAsync(new ImageUpload($"Looks/{i}.png"), me.UserId))!;
                        Assert.Equal(200, (await Send("PUT", given.PresignedUrl!, Picture(content))).Status);
                        return given;
                    });
                    uploads.Add((slot.DistributionUrl!, content));
                    Interlocked.Add(ref requests, 8);
                }
            })).ToArray();

            // With 4 seconds the kill comes after 2, while the users are still sending. They go on
            // by themselves once Start has set the new handler.
            await Task.Delay(Length / 2);
            program.Kill();
            await program.WaitForExitAsync();
            program = await Start(folder);
            await Task.WhenAll(users);
            TestContext.Current.TestOutputHelper!.WriteLine($"{requests} requests, {likes.Count} likes, {uploads.Count} uploads, {looks.Count} looks");

            // Grouped by account, so the pages of one owner are read once and compared with all
            // the looks noted for that owner.
            foreach (var (owner, own) in looks.GroupBy(look => look.By, look => look.Look).Select(group => (group.Key, group.ToHashSet())))
            {
                var kept = await AllPages(async cursor =>
                {
                    var page = (await new LookApi(owner.Social).GetLooksByAsync(owner.UserId, cursor))!;
                    return (page.Looks!.Select(look => look.LookId!), page.NextCursor);
                });
                // The first argument is the larger set: whatever was answered must be among what
                // was kept, and more may be there.
                Assert.Subset(kept, own);
            }
            foreach (var post in likes.GroupBy(like => like.Post, like => like.By))
            {
                // Likes come 25 to a page and a post may have up to 50 senders, so the cursor has
                // to be followed.
                var senders = await AllPages(async cursor =>
                {
                    var page = (await new FeedApi(post.First().Social).GetFeedLikeDataAsync(post.Key, 25, cursor))!;
                    return (page.Likes!.Select(like => like.SenderId!), page.NextCursor);
                });
                Assert.Subset(senders, post.Select(sender => sender.UserId).ToHashSet());
            }
            // Picture puts the text at the end of an image, so only the end is compared.
            foreach (var (url, content) in uploads) Assert.EndsWith(content, (await Send("GET", "https://" + url)).Text);
        }
        finally
        {
            // The process must be gone before its folder is deleted, or it could still hold or
            // write files there.
            program.Kill();
            await program.WaitForExitAsync();
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public async Task ADeletionGoesOnWhereTheProgramWasKilled()
    {
        var folder = Directory.CreateTempSubdirectory("moxaris-load-").FullName;
        var program = await Start(folder);
        try
        {
            var me = await SignIn("+12025550101");
            var (looks, own) = (new LookApi(me.Social), Path.Combine(folder, "media", "users", me.UserId));
            // Fills a folder with 2000 files, starts a deletion, kills the program as soon as one
            // file is missing and starts it again. Then none of the files may be left.
            async Task KillWithin(string place, Func<Task> delete)
            {
                var files = Enumerable.Range(0, 2000).Select(i => Path.Combine(place, $"{i}.png")).ToArray();
                Directory.CreateDirectory(place);
                foreach (var file in files) File.WriteAllText(file, "");
                // Not awaited, as the kill has to come while the deletion is under way.
                var deleting = delete();
                // Also ends when the deletion has answered, so a quick or failed one doesn't leave
                // the test spinning for ever.
                SpinWait.SpinUntil(() => deleting.IsCompleted || !files.All(File.Exists));
                program.Kill();
                await program.WaitForExitAsync();
                // WhenAny waits for the request without throwing its error, which is expected when
                // the connection breaks.
                await Task.WhenAny(deleting);
                TestContext.Current.TestOutputHelper!.WriteLine($"{files.Count(File.Exists)} files were left");
                program = await Start(folder);
                // Checked right after Start returns, so the rest has to be deleted by the time the
                // program says that it listens.
                Assert.DoesNotContain(files, File.Exists);
            }
            var look = await looks.CreateLookAsync(new LookCreate("", "", "scene", "{}"));
            await KillWithin(Path.Combine(own, "Looks", look!.LookId!), () => looks.DeleteLookByIdAsync(look.LookId));
            // The account comes second, as deleting it makes the tokens useless that the look
            // needed.
            await KillWithin(own, () => Send("DELETE", $"{Main}/user/{me.UserId}?accessToken={me.Access}", token: me.Id));
        }
        finally
        {
            program.Kill();
            await program.WaitForExitAsync();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>
    /// Begins with no cursor and passes on the one from each page until it is null or empty. Being
    /// a set, the result hides an item that turns up on two pages.
    /// </summary>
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
        // Ends only by returning or throwing. After three minutes the filter no longer holds, and
        // the last error reaches the caller.
        for (var begun = Stopwatch.GetTimestamp(); ;)
        {
            try
            {
                return await request();
            }
            catch (Exception error) when (Stopwatch.GetElapsedTime(begun).TotalMinutes < 3
                && error is HttpRequestException or IOException or Moxaris.Services.Client.ApiException { ErrorCode: 0 })
            {
                await Task.Delay(50);
            }
        }
    }

    /// <summary>Gives the program once it listens, and leads all requests to it. It chooses its port itself, as others take free ones at any moment.</summary>
    private async Task<Process> Start(string folder)
    {
        var file = Path.Combine(AppContext.BaseDirectory, "Moxaris.LocalServices");
        var program = Process.Start(new ProcessStartInfo(file, ["--port", "0", "--data", folder])
        {
            RedirectStandardOutput = true, Environment = { ["MOXARIS_HOOKS_KEY"] = HooksKey },
        })!;
        // The Try methods matter: the output also ends after the port was found, and setting a
        // result twice would throw. If it ends before, the wait fails at once and doesn't hang.
        var port = new TaskCompletionSource<int>();
        program.OutputDataReceived += (_, line) =>
        {
            if (line.Data == null) port.TrySetException(new IOException("The program has ended."));
            else if (Regex.Match(line.Data, @"listen on port (\d+)") is { Success: true } told) port.TrySetResult(int.Parse(told.Groups[1].Value));
        };
        // Lines arrive only from here on, so the handler above has to be in place first.
        program.BeginOutputReadLine();
        Api.Web.Http.Handler = new HostMapHandler(await port.Task) { HooksKey = HooksKey };
        return program;
    }
}
