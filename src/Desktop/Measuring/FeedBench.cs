/*
 * Measures three costs of the feed and sets each beside a plainer yardstick timed with the same
 * Bench.Time: flicking through posts, getting a video's first picture, and turning a page of JSON
 * into models. The two that need a scene open a hidden stage, switch drawing off and step
 * FrameLoop themselves, waiting for loading or decoding by stepping until a condition holds. The
 * page measurement needs no stage: it replaces the shared HTTP handler by one that answers from
 * memory and puts the old one back before the yardstick runs. The private records only give the
 * yardstick something plain to parse into.
 */
using System.Diagnostics;
using System.Text;
using Moxaris.Api.Web;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Engine.Video;
using Moxaris.Gallery;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.Desktop.Measuring;

/// <summary>What keeps people from the next look.</summary>
internal static class FeedBench
{
    private const int Posts = 25, Runs = 200;

    /// <summary>A flick every fifth of a second, to the last look and back.</summary>
    public static Measurement Flicked()
    {
        // At 60 frames a second 12 frames are a fifth of a second, so 1200 frames hold 100 flicks.
        const int FramesToNext = 12, Frames = 1200;
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var canvas = Canvas.Make("Canvas");
        var scene = new FeedScene();
        scene.Build(canvas);
        while (!scene.Loading.IsCompleted) FrameLoop.Step();
        var (pager, frame, isForth) = (canvas.Node.GetBelow<SnapPager>()!, 0, true);
        // The tuple is evaluated from left to right, so a whole round of flicks is over before the
        // loop below starts. That loop flicks through a second round, because the single number
        // from Bench.Time says nothing about the slowest frames. The frame count and the direction
        // simply carry on.
        var (moving, times) = (Bench.Time(Frames, Flick), new double[Frames]);
        for (var i = 0; i < Frames; i++)
        {
            var begun = Stopwatch.GetTimestamp();
            Flick();
            times[i] = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        }
        Array.Sort(times);
        return new(moving, "the same feed at rest", Bench.Time(Frames, () => FrameLoop.Step()))
        {
            // Sorted upwards, the twelfth from the end of 1200 is index 1188: one frame in a
            // hundred takes that long or longer.
            Also = $"one frame of a hundred takes {times[^(Frames / 100)]:F1} ms",
        };

        void Flick()
        {
            if (++frame % FramesToNext == 0)
            {
                // The end is checked before the move, so the flick that finds panel 0, or the last
                // panel on the way back, already goes the other way.
                if (pager.SelectedPanel == (isForth ? 0 : pager.Panels.Count - 1)) isForth = !isForth;
                if (isForth) pager.GoToPreviousPanel();
                else pager.GoToNextPanel();
            }
            FrameLoop.Step();
        }
    }

    public static Measurement FirstPicture()
    {
        const int Videos = 20;
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var file = Directory.GetFiles(Path.Combine(ContentTree.Folder, "seed", "media"), "*.mp4", SearchOption.AllDirectories)[0];
        // Each run makes a player of its own and destroys it, so nothing decoded for one run helps
        // the next.
        var time = Bench.Time(Videos, () =>
        {
            var player = Open();
            player.Play();
            while (player.Texture == null) FrameLoop.Step();
            player.Node.DestroyImmediate();
        });
        var neighbours = new double[Videos];
        for (var i = 0; i < Videos; i++)
        {
            var player = Open();
            player.Prepare();
            while (player.Texture == null) FrameLoop.Step();
            // As long as somebody looks at the card before it.
            Thread.Sleep(300);
            var begun = Stopwatch.GetTimestamp();
            // Preparing and waiting lie before the timestamp. What counts is the time from Play
            // until the player's clock leaves zero.
            player.Play();
            while (player.Time == 0) FrameLoop.Step();
            neighbours[i] = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
            player.Node.DestroyImmediate();
        }
        // With 20 values in order, index 10 is the upper of the two in the middle, which a single
        // slow start can't shift far.
        Array.Sort(neighbours);
        return new(time, "starting the program that decodes it, and nothing else", Bench.Time(Videos, () =>
        {
            using var program = new Ffmpeg(["-version"]);
            // Reading to the end of the output makes the run last until the program has closed it,
            // not just until it was launched.
            program.Output.CopyTo(Stream.Null);
        })) { Also = $"one that stands by, as on the next card, moves after {neighbours[Videos / 2]:F1} ms" };

        VideoPlayer Open()
        {
            var player = new Node("Player").Add<VideoPlayer>();
            player.Address = file;
            return player;
        }
    }

    /// <summary>From the answer's bytes to the models.</summary>
    public static Measurement Page()
    {
        var outfit = People.All[0].SerializeDefinition();
        // The models write the page themselves, so the names in the text are those they read back.
        // Both sides of the comparison parse this same string.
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

    /// <summary>
    /// Answers each request with the same bytes and the default status, 200, without touching the
    /// network.
    /// </summary>
    private sealed class Canned(byte[] body) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            // The content is new for each request, because disposing a response disposes its
            // content too. The byte array beneath is shared and only read.
            var content = new ByteArrayContent(body);
            content.Headers.ContentType = new("application/json");
            return Task.FromResult(new HttpResponseMessage { Content = content, RequestMessage = request });
        }
    }

    /// <summary>
    /// Json.NET fills these records through their constructors and matches names whatever their
    /// case. A parameter without a partner in the text gets its default and raises no error.
    /// </summary>
    private sealed record PlainPage(List<PlainPost> Data, string NextCursor);

    private sealed record PlainPost(
        string FeedId, decimal Created, string CreatorId, string CreatorPreferredUsername, decimal CountOfLikes, bool LikedByUser, List<string> TaggedByUser,
        PlainLook Look, List<PlainTag> Tags, decimal OutfitCount, List<object> Thriftables);

    private sealed record PlainLook(string AnimationId, string SceneId, string AvatarDefinition, string Thumbnail, string VideoClip, string Status);

    private sealed record PlainTag(string TagType, decimal Count);
}
