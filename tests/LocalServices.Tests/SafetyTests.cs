/*
 * Drives a running server with requests, files and clock times that ordinary use doesn't bring,
 * and checks what it refuses and what it keeps. The tests sign in and upload through the helpers
 * of ServicesTest, then bring about the trouble: they skip the key, move the clock, put files into
 * the data folder, or stop the server and spoil its database. Whoever touches the database must
 * call Stop first and InitializeAsync after, which starts a new server on the same folder. The
 * last test needs no requests and uses Database directly.
 */
using System.Net.Sockets;
using System.Text;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Tests;

/// <summary>What others on this machine can't do, and what outlasts a sudden end.</summary>
public sealed class SafetyTests : ServicesTest
{
    /// <summary>
    /// Added to the clock at each reading of Now, so a test moves the time of a running server by
    /// setting it, without a restart.
    /// </summary>
    private TimeSpan ahead;

    protected override ServerOptions Options => base.Options with { Now = () => DateTimeOffset.UtcNow + ahead };

    /// <summary>
    /// A plain HttpClient goes straight to the port, without HostMapHandler and the hooks key it is
    /// given. The page answers 200 to a local Host without an Origin. A foreign Host or a foreign
    /// Origin gets 403, and the hooks get 401 because the key isn't sent.
    /// </summary>
    [Theory]
    [InlineData("www.moxaris.test/privacy", null, null, 200)]
    [InlineData("www.moxaris.test/privacy", "rebound.example", null, 403)]
    [InlineData("www.moxaris.test/privacy", null, "https://example.com", 403)]
    [InlineData("hooks.moxaris.test/codes", null, null, 401)]
    public async Task WebPagesReachNothingButThePages(string path, string? host, string? origin, int status)
    {
        using var browser = new HttpClient();
        using var request = new HttpRequestMessage(HttpMethod.Get, $"http://127.0.0.1:{Port}/_host/{path}");
        request.Headers.Host = host;
        if (origin != null) request.Headers.Add("Origin", origin);
        using var answer = await browser.SendAsync(request);
        Assert.Equal(status, (int)answer.StatusCode);
    }

    /// <summary>It would take their memory.</summary>
    [Theory]
    [InlineData("api.moxaris.test/v1/wearable")]
    [InlineData("help.moxaris.test/crm/v3/objects/tickets")]
    public async Task NobodyWaitsForWhatAStrangerSends(string path)
    {
        // A raw socket, since the request has to stop after its headers. They announce 1000 bytes
        // that don't follow, so the status line can arrive only if the server refuses before it
        // reads the body.
        using var client = new TcpClient("127.0.0.1", Port);
        await client.GetStream().WriteAsync(Encoding.ASCII.GetBytes($"POST /_host/{path} HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 1000\r\n\r\n"));
        using var reader = new StreamReader(client.GetStream());
        Assert.Contains("401", await reader.ReadLineAsync());
    }

    /// <summary>
    /// The user's folder gets a link to a folder and, beside the picture, a link to a file.
    /// Deleting the account has to remove the links themselves and not follow them: a.txt stays
    /// while the user's own folder goes.
    /// </summary>
    [Fact]
    public async Task FilesBehindALinkOutliveTheAccount()
    {
        var account = await SignIn("+12025550101");
        var picture = await Upload(account, "Looks/1.png");
        var outside = Directory.CreateDirectory(Path.Combine(Options.DataFolder, "outside")).FullName;
        File.WriteAllText(Path.Combine(outside, "a.txt"), "");
        var own = Path.Combine(Options.DataFolder, "media", "users", account.UserId);
        Directory.CreateSymbolicLink(Path.Combine(own, "folder"), outside);
        File.CreateSymbolicLink(Path.Combine(own, "Looks", "file"), Path.Combine(outside, "a.txt"));
        Assert.Equal(200, (await Send("DELETE", $"{Main}/user/{account.UserId}?accessToken={account.Access}", token: account.Id)).Status);
        Assert.Equal(403, (await Send("GET", picture)).Status);
        Assert.Equal((true, false), (File.Exists(Path.Combine(outside, "a.txt")), Directory.Exists(own)));
    }

    /// <summary>
    /// The same code and session are refused under a lifetime of 0 seconds and accepted under 300.
    /// So the age is judged by the setting at the time of the answer, and a refusal for age uses up
    /// neither code nor session.
    /// </summary>
    [Fact]
    public async Task ACodeEndsAfterSomeMinutes()
    {
        await SignIn("+12025550101");
        var start = await Identity("InitiateAuth", new { AuthFlow = "CUSTOM_AUTH", AuthParameters = new { USERNAME = "+12025550101" } });
        var sent = await Answer(start, "__bzhpo__", new { medium = "sms" });
        // The plus sign is written as %2B because a bare one in a query can be read as a space.
        var code = (await Send("GET", $"{Hooks}/codes?phone=%2B12025550101")).Json["code"]!.ToString();
        await Send("POST", $"{Hooks}/settings", new { codeSeconds = 0 });
        Assert.Null((await Answer(sent, code)).Json["AuthenticationResult"]);
        await Send("POST", $"{Hooks}/settings", new { codeSeconds = 300 });
        Assert.NotNull((await Answer(sent, code)).Json["AuthenticationResult"]);
    }

    /// <summary>
    /// Four sign-ins leave codes dated a year ahead once the clock is back. The last sign-in must
    /// still work; SignIn throws when no tokens come, so it needs no assertion.
    /// </summary>
    [Fact]
    public async Task CodesOfATimeWhenTheClockWasAheadKeepNobodyOut()
    {
        await SignIn("+12025550101");
        ahead = TimeSpan.FromDays(365);
        for (var i = 0; i < 4; i++) await SignIn("+12025550101");
        ahead = default;
        await SignIn("+12025550101");
    }

    [Fact]
    public async Task PostsOfATimeWhenTheClockWasAheadAreNotTheNewest()
    {
        var me = await SignIn("+12025550101");
        async Task<string> Post()
        {
            var look = new { animationId = "", sceneId = "", avatarDefinition = "{}", videoClip = "v.mp4" };
            var lookId = (await Send("POST", $"{Social}/look", look, me.Access)).Json["lookId"]!.ToString();
            return (await Send("POST", $"{Social}/feed", new { lookId }, me.Access)).Json["feedId"]!.ToString();
        }
        // The clock goes back before the restart, so the server starts with a stored post dated a
        // year after its own time. The post made afterwards must still be listed first.
        ahead = TimeSpan.FromDays(365);
        var early = await Post();
        ahead = default;
        await Restart();
        var late = await Post();
        var posts = (await Send("GET", $"{Social}/feed?type=recent", token: me.Access)).Json["data"]!.AsArray();
        Assert.Equal([late, early], posts.Select(post => post!["feedId"]!.ToString()));
    }

    /// <summary>
    /// The lone brace is broken JSON, so the reset fails while it reads the content. The picture
    /// must still be there, which means that nothing may be deleted before the content has been
    /// read.
    /// </summary>
    [Fact]
    public async Task AResetThatFailsLeavesAllPictures()
    {
        var picture = await Upload(await SignIn("+12025550101"), "Looks/1.png");
        Directory.CreateDirectory(Path.Combine(Options.ContentFolder, "rows"));
        File.WriteAllText(Path.Combine(Options.ContentFolder, "rows", "avatar_static_wearables_cms.json"), "{");
        Assert.Equal(400, (await Send("POST", $"{Hooks}/reset")).Status);
        Assert.EndsWith("picture", (await Send("GET", picture)).Text);
    }

    /// <summary>
    /// The first server still runs on this folder, so a second start with the same options must
    /// throw and leave the first one's pictures alone.
    /// </summary>
    [Fact]
    public async Task OthersCantHaveTheFolderMeanwhile()
    {
        var picture = await Upload(await SignIn("+12025550101"), "Looks/1.png");
        await Assert.ThrowsAsync<FolderTakenException>(() => Server.StartAsync(Options));
        Assert.EndsWith("picture", (await Send("GET", picture)).Text);
    }

    [Fact]
    public async Task HalfAnUploadGoesWithTheNextStart()
    {
        var picture = await Upload(await SignIn("+12025550101"), "Looks/1.png");
        // Stands for an upload that was cut off. The next start empties this place but keeps the
        // finished picture.
        var half = Path.Combine(Options.DataFolder, "media", "arriving", "half");
        Directory.CreateDirectory(Path.GetDirectoryName(half)!);
        File.WriteAllText(half, "");
        await Restart();
        Assert.False(File.Exists(half));
        Assert.EndsWith("picture", (await Send("GET", picture)).Text);
    }

    /// <summary>
    /// 4096 spoils the beginning of the database, and the user is rescued from the rest. 1 &lt;&lt;
    /// 20 writes 1,048,576 bytes and 0 empties the file; after both, the users are lost.
    /// </summary>
    [Theory]
    [InlineData(4096, true)]
    [InlineData(1 << 20, false)]
    [InlineData(0, false)]
    public async Task DamagedDataIsKeptAsideAndTheServicesGoOnWithTheRest(int length, bool isRescued)
    {
        var account = await SignIn("+12025550101");
        var picture = await Upload(account, "Looks/1.png");
        await Stop();
        var database = Path.Combine(Options.DataFolder, "services.db");
        // OpenWrite doesn't shorten the file, so what lies beyond the written bytes stays as it
        // was.
        using (var file = File.OpenWrite(database))
        {
            if (length == 0) file.SetLength(0);
            else file.Write(Enumerable.Repeat((byte)7, length).ToArray());
        }
        var damaged = File.ReadAllBytes(database);

        await InitializeAsync();
        Assert.Equal(isRescued, (await Send("GET", $"{Main}/user", token: account.Id)).Status == 200);
        Assert.Equal(isRescued, (await Send("GET", picture)).Text.EndsWith("picture", StringComparison.Ordinal));
        // Comes after the checks of the old token and picture, because it signs the phone up anew
        // when the user is lost.
        Assert.Equal(isRescued, account.UserId == (await SignIn("+12025550101")).UserId);
        var aside = Assert.Single(Directory.GetDirectories(Options.DataFolder, "damaged-*"));
        Assert.Equal(damaged, File.ReadAllBytes(Path.Combine(aside, "services.db")));
        // Pictures move aside only together with lost users. The damaged database is kept there
        // byte for byte in either case.
        Assert.Equal(!isRescued, File.Exists(Path.Combine(aside, "media", "users", account.UserId, "Looks", "1.png")));
        if (!OperatingSystem.IsWindows())
        {
            const UnixFileMode Others = UnixFileMode.GroupRead | UnixFileMode.OtherRead | UnixFileMode.OtherExecute;
            Assert.Equal(UnixFileMode.None, File.GetUnixFileMode(Options.DataFolder) & Others);
        }
    }

    /// <summary>
    /// Pictures without a database have no known owner. The start moves them aside and the phone
    /// gets a new user id.
    /// </summary>
    [Fact]
    public async Task WithoutTheDatabaseTheServicesBeginAnewAndKeepThePicturesAside()
    {
        var account = await SignIn("+12025550101");
        await Upload(account, "Looks/1.png");
        await Stop();
        File.Delete(Database.In(Options.DataFolder));
        await InitializeAsync();
        Assert.NotEqual(account.UserId, (await SignIn("+12025550101")).UserId);
        var aside = Assert.Single(Directory.GetDirectories(Options.DataFolder, "damaged-*"));
        Assert.True(File.Exists(Path.Combine(aside, "media", "users", account.UserId, "Looks", "1.png")));
    }

    [Fact]
    public void AFullDiskIsToldAsSuch()
    {
        using var database = new Database(Directory.CreateDirectory(Path.Combine(Options.DataFolder, "full")).FullName);
        // SQLite doesn't lower this limit below the present size, so the database just can't grow
        // any more, and the blob of 1,000,000 bytes finds no room. The limit belongs to the
        // connection.
        database.Write(db => db.Execute("pragma max_page_count = 1"));
        var error = Assert.Throws<SqliteException>(() => database.Write(db => db.Execute("insert into settings values ('large', zeroblob(1000000))")));
        Assert.True(Database.IsDiskFull(error));
        // On Linux, writes to /dev/full fail as on a full disk, which gives the IOException that
        // IsDiskFull must know too.
        if (OperatingSystem.IsLinux()) Assert.True(Database.IsDiskFull(Assert.Throws<IOException>(() => File.WriteAllText("/dev/full", "media"))));
    }
}
