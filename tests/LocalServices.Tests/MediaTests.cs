using System.Net;
using System.Net.Http.Headers;

namespace Moxaris.LocalServices.Tests;

public sealed class MediaTests : ServicesTest
{
    [Fact]
    public async Task UploadsAVideoAndReadsItByRanges()
    {
        var mira = await SignIn("+12025550101");
        var video = Enumerable.Range(0, 300_000).Select(i => (byte)(i * 7)).ToArray();
        var slot = (await Send("POST", $"{Main}/image/{mira.UserId}", new { path = "Looks/1/video/1.mp4" }, mira.Id)).Json;
        Assert.Equal($"media.moxaris.test/users/{mira.UserId}/Looks/1/video/1.mp4", slot["distributionUrl"]!.ToString());
        Assert.Equal((200, ""), Plain(await Send("PUT", slot["presignedUrl"]!.ToString(), video)));
        Assert.Equal(403, (await Send("PUT", slot["presignedUrl"]!.ToString(), new byte[3])).Status);

        using var request = new HttpRequestMessage(HttpMethod.Get, "https://" + slot["distributionUrl"]);
        request.Headers.Range = new RangeHeaderValue(1000, 1999);
        using var part = await Client.SendAsync(request);
        Assert.Equal((HttpStatusCode.PartialContent, "video/mp4"), (part.StatusCode, part.Content.Headers.ContentType!.MediaType));
        Assert.Equal(video[1000..2000], await part.Content.ReadAsByteArrayAsync());

        await Send("DELETE", $"{Main}/user/{mira.UserId}?accessToken={mira.Access}", token: mira.Id);
        Assert.Equal(403, (await Send("GET", "https://" + slot["distributionUrl"])).Status);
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
        Assert.Equal(400, (await Send("POST", $"{Main}/image/{mira.UserId}", new { path }, mira.Id)).Status);
    }

    [Fact]
    public async Task AnObjectIsNeverAFolderOfOthers()
    {
        var mira = await SignIn("+12025550101");
        foreach (var (path, status) in new[] { ("Looks/1", 200), ("Looks/1/x.png", 400), ("Looks", 400), ("Looks/1", 200) })
        {
            var slot = (await Send("POST", $"{Main}/image/{mira.UserId}", new { path }, mira.Id)).Json;
            Assert.Equal(status, (await Send("PUT", slot["presignedUrl"]!.ToString(), new byte[3])).Status);
        }
    }

    [Fact]
    public async Task ServesNothingButMediaAndContent()
    {
        foreach (var path in new[] { "users/x/..%2F..%2F..%2Fservices.db", "users/..%2Fservices.db", "users/x/%2e%2e/%2e%2e/%2e%2e/services.db" })
            Assert.InRange((await Send("GET", "https://media.moxaris.test/" + path)).Status, 403, 404);
        Assert.Equal(404, (await Send("GET", "https://cdn.moxaris.test/StandaloneLinux64/..%2F..%2Fservices.db")).Status);
    }

    private static (int, string) Plain(Reply reply) => (reply.Status, reply.Text);
}
