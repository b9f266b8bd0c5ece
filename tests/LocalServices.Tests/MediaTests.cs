/*
 * Checks the way of media files: a user asks for a slot, sends the file to its presignedUrl and
 * reads it at its distributionUrl. The tests cover where a file may go, what content is accepted,
 * when an earlier file must stay and how files are served. Some refusals come when the slot is
 * asked for and others only at the upload, so the tests look at the status of the right step.
 * Video and Picture make files whose headers can claim any size.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Text.Json;

namespace Moxaris.LocalServices.Tests;

public sealed class MediaTests : ServicesTest
{
    [Fact]
    public async Task UploadsAVideoAndReadsItByRanges()
    {
        var mira = await SignIn("+12025550101");
        // A playable sample with 300,000 more bytes behind it, which run 0, 7, 14 and so on and
        // wrap round at 256.
        var video = Video().Concat(Enumerable.Range(0, 300_000).Select(i => (byte)(i * 7))).ToArray();
        var slot = (await Send("POST", $"{Main}/image/{mira.UserId}", new { path = "Looks/1/video/1.mp4" }, mira.Id)).Json;
        Assert.Equal($"media.moxaris.test/users/{mira.UserId}/Looks/1/video/1.mp4", slot["distributionUrl"]!.ToString());
        Assert.Equal((200, ""), Plain(await Send("PUT", slot["presignedUrl"]!.ToString(), video)));
        // A slot is good for one upload; the second is refused with 403, whatever it holds.
        Assert.Equal(403, (await Send("PUT", slot["presignedUrl"]!.ToString(), new byte[3])).Status);

        using var request = new HttpRequestMessage(HttpMethod.Get, "https://" + slot["distributionUrl"]);
        // Both ends of a range header count, so 1000 to 1999 are 1000 bytes. The C# range
        // 1000..2000 leaves out its end and means the same ones.
        request.Headers.Range = new RangeHeaderValue(1000, 1999);
        using var part = await Client.SendAsync(request);
        Assert.Equal((HttpStatusCode.PartialContent, "video/mp4"), (part.StatusCode, part.Content.Headers.ContentType!.MediaType));
        Assert.Equal(video[1000..2000], await part.Content.ReadAsByteArrayAsync());

        await Send("DELETE", $"{Main}/user/{mira.UserId}?accessToken={mira.Access}", token: mira.Id);
        // With the account its media go too, although their address needs no token.
        Assert.Equal(403, (await Send("GET", "https://" + slot["distributionUrl"])).Status);
    }

    /// <summary>Whoever saves a pattern again sends its picture to the same place.</summary>
    [Fact]
    public async Task APictureOnADesignStaysWhenItsMakerSendsAnotherOne()
    {
        var mira = await SignIn("+12025550101");
        Task<Reply> Ask() => Send("POST", $"{Main}/image/{mira.UserId}", new { path = "Patterns/1.jpg" }, mira.Id);
        // This slot is asked for before there is a picture but used last, when a design already
        // shows the picture at that place.
        var early = (await Ask()).Json["presignedUrl"]!.ToString();
        await Upload(mira, "Patterns/1.jpg");
        var first = await Upload(mira, "Patterns/1.jpg", Picture("first"));
        // The design names the address inside a JSON text, and from then on that picture has to
        // stay as it is.
        var design = new { baseAssetName = "tee", wearableDefinition = JsonSerializer.Serialize(new { TextureRemoteUrl = first }), createdBy = mira.UserId };
        await Send("POST", $"{Main}/wearable", design, mira.Id);
        // The path is the same, but the upload gets another address, as both pictures can be read
        // below.
        var second = await Upload(mira, "Patterns/1.jpg", Picture("second"));
        // The early slot still leads to the place of the first picture, so using it now is a
        // conflict.
        Assert.Equal(409, (await Send("PUT", early, Picture("third"))).Status);
        Assert.EndsWith("first", (await Send("GET", first)).Text);
        Assert.EndsWith("second", (await Send("GET", second)).Text);
    }

    [Theory]
    [InlineData("")]
    [InlineData("/etc/passwd")]
    [InlineData("../other/profile.png")]
    [InlineData("Looks/..\\..\\x.png")]
    [InlineData("Looks//x.png")]
    public async Task KeepsUploadsInsideTheUsersFolder(string path)
    {
        var mira = await SignIn("+12025550101");
        // The path is refused when the slot is asked for, so no file is sent at all. The cases are
        // empty, absolute, leading upwards with either kind of slash, and with an empty part.
        Assert.Equal(400, (await Send("POST", $"{Main}/image/{mira.UserId}", new { path }, mira.Id)).Status);
    }

    [Fact]
    public async Task AnObjectIsNeverAFolderOfOthers()
    {
        var mira = await SignIn("+12025550101");
        // The order matters. The first upload makes "Looks/1" a file and "Looks" a folder; then a
        // file below the first and a file in place of the second must fail. Replacing "Looks/1"
        // itself still works.
        foreach (var (path, status) in new[] { ("Looks/1", 200), ("Looks/1/x.png", 400), ("Looks", 400), ("Looks/1", 200) })
        {
            var slot = (await Send("POST", $"{Main}/image/{mira.UserId}", new { path }, mira.Id)).Json;
            Assert.Equal(status, (await Send("PUT", slot["presignedUrl"]!.ToString(), Picture())).Status);
        }
    }

    [Fact]
    public async Task ServesNothingButMediaAndContent()
    {
        // An encoded slash doesn't separate folders for the client, so the steps upwards reach the
        // server, which has to refuse them after decoding.
        foreach (var path in new[] { "users/x/..%2F..%2F..%2Fservices.db", "users/..%2Fservices.db", "users/x/%2e%2e/%2e%2e/%2e%2e/services.db" })
            Assert.InRange((await Send("GET", "https://media.moxaris.test/" + path)).Status, 403, 404);
        Assert.Equal(404, (await Send("GET", "https://cdn.moxaris.test/StandaloneLinux64/..%2F..%2Fservices.db")).Status);
    }

    /// <summary>Everybody who sees a look loads what it names, whatever that is.</summary>
    [Fact]
    public async Task TakesNothingButPicturesAndVideosThatCanBeShown()
    {
        var mira = await SignIn("+12025550101");
        // The JPEG is only a header: a start marker, a short segment and a frame segment, which
        // gives the height before the width. 5 << 16 | 5000 thus means 5 high and 5000 wide.
        var (jpeg, tooFast) = ((byte[])[0xFF, 0xD8, 0xFF, 0xE0, 0, 4, 0, 0, 0xFF, 0xC0, 0, 17, 8, .. BigEndian(5 << 16 | 5000), 0], Video());
        // In an MP4 the number of samples stands 12 bytes after the start of the name "stsz".
        // Claiming 100,000 frames in the same playing time makes the video too fast.
        BigEndian(100_000).CopyTo(tooFast, tooFast.AsSpan().IndexOf("stsz"u8) + 12);
        // Besides sizes in headers, this tries a video cut off after 500 bytes, a playlist and a
        // page under media names, an empty file, and a good picture followed by so many bytes that
        // it exceeds Most.File.
        var files = new (string Name, byte[] Content, int Status)[]
        {
            ("a.png", Picture(width: 2048, height: 2048), 200), ("a.png", Picture(width: 5000), 400),
            ("a.png", Picture(width: 4000, height: 4000), 400), ("a.png", Picture(width: -1), 400),
            ("a.jpg", jpeg, 400), ("a.mp4", Video(), 200), ("a.mp4", Video(8192, 8192), 400), ("a.mp4", tooFast, 400), ("a.mp4", Video()[..500], 400),
            ("a.mp4", "#EXTM3U\n#EXTINF:1,\nfile:///etc/passwd"u8.ToArray(), 400), ("a.html", "<script>alert(1)</script>"u8.ToArray(), 400), ("a.png", [], 400),
            ("a.png", [.. Picture(), .. new byte[Moxaris.Limits.Most.File]], 400),
        };
        foreach (var (file, i) in files.Select((file, i) => (file, i)))
        {
            var slot = (await Send("POST", $"{Main}/image/{mira.UserId}", new { path = file.Name }, mira.Id)).Json;
            // The index shows which file failed, as several share a name.
            Assert.Equal((i, file.Status), (i, (await Send("PUT", slot["presignedUrl"]!.ToString(), file.Content)).Status));
        }
    }

    [Fact]
    public async Task NothingThatPeopleUploadIsAPage()
    {
        // The script sits inside a valid picture, so the upload succeeds in spite of the name.
        // What counts is that a browser is told neither to show it as a page nor to guess its
        // type.
        var address = await Upload(await SignIn("+12025550101"), "page.html", Picture("<script>alert(1)</script>"));
        using var page = await Client.GetAsync(address);
        Assert.Equal("application/octet-stream", page.Content.Headers.ContentType!.MediaType);
        Assert.Equal("nosniff", page.Headers.GetValues("X-Content-Type-Options").Single());
    }

    /// <summary>One that plays, of whatever size its header says then.</summary>
    private static byte[] Video(int width = 410, int height = 614)
    {
        using var sample = typeof(Server).Assembly.GetManifestResourceStream("sample.mp4")!;
        var video = new byte[sample.Length];
        sample.ReadExactly(video);
        // In an MP4 the width stands 44 bytes after the start of the name "stsd" and the height
        // right behind it, two bytes each. 410 and 614 become 01 9A 02 66.
        BigEndian(width << 16 | height).CopyTo(video, video.AsSpan().IndexOf("stsd"u8) + 44);
        return video;
    }

    private static (int, string) Plain(Reply reply) => (reply.Status, reply.Text);
}
