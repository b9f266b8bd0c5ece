using System.Text;
using Moxaris.Api.Web;
using Moxaris.Components.Avatars;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.Desktop.Measuring;

/// <summary>What reading a page of the feed costs, from the answer's bytes to the models.</summary>
internal static class FeedBench
{
    private const int Posts = 25, Runs = 200;

    public static Measurement Page()
    {
        var outfit = People.All[0].SerializeDefinition();
        var page = new FeedListResponse([.. Enumerable.Range(0, Posts).Select(number => new Feed(
            $"feed{number}", 1_700_000_000 + number, $"user{number}", "nova_star", number, true, ["STAR"],
            new(animationId: "idle", sceneId: "studio", avatarDefinition: outfit, thumbnail: "media/look.png", videoClip: "media/look.mp4"),
            [new("STAR", 3), new("WOW", 2)], 4, []))], "next").ToJson();
        var api = new FeedApi(new Configuration { BasePath = "https://social.moxaris.test" });
        var handler = Http.Handler;
        Http.Handler = new Canned(Encoding.UTF8.GetBytes(page));
        var time = Bench.Time(Runs, () => api.GetFeeds("trending", Posts));
        Http.Handler = handler;
        return new(time, "the JSON library alone, into plain classes", Bench.Time(Runs, () => JsonConvert.DeserializeObject<PlainPage>(page)));
    }

    private sealed class Canned(byte[] body) : HttpMessageHandler
    {
        protected override HttpResponseMessage Send(HttpRequestMessage request, CancellationToken stop)
        {
            var content = new ByteArrayContent(body);
            content.Headers.ContentType = new("application/json");
            return new() { Content = content, RequestMessage = request };
        }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) => Task.FromResult(Send(request, stop));
    }

    private sealed record PlainPage(List<PlainPost> Data, string NextCursor);

    private sealed record PlainPost(
        string FeedId, decimal Created, string CreatorId, string CreatorPreferredUsername, decimal CountOfLikes, bool LikedByUser, List<string> TaggedByUser,
        PlainLook Look, List<PlainTag> Tags, decimal OutfitCount, List<object> Thriftables);

    private sealed record PlainLook(string AnimationId, string SceneId, string AvatarDefinition, string Thumbnail, string VideoClip, string Status);

    private sealed record PlainTag(string TagType, decimal Count);
}
