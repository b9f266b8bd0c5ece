/*
 * Compares what a viewer's program spends on the posts, profile and designs of somebody who fills
 * each limit with what it spends on somebody with ordinary ones. Usual and Strange describe the
 * two as Gifts. Measure has Give send these through the services, restarts the app and visits
 * feed, profile and closet, with a time and a memory peak for each. The peak lives in a static
 * field that Look resets and Until raises, so all waiting inside a part has to go through Until.
 */
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Moxaris.Api.Web;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Content;
using Moxaris.Customization.Designer;
using Moxaris.Desktop.Drive;
using Moxaris.Desktop.Seeding;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Video;
using Moxaris.Gallery;
using Moxaris.Limits;
using Moxaris.Looks;
using Moxaris.Screens;
using Moxaris.Social.SocialUtils;
using Moxaris.SocialFeeds;
using Moxaris.UI;
using Moxaris.UI.Screens;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Desktop.Measuring;

/// <summary>What somebody costs others who sends the longest, largest and strangest of all that is allowed.</summary>
internal static class StrangersBench
{
    /// <summary>
    /// Twelve of each are given but only six waited for, so that no part depends on the very last
    /// one to arrive.
    /// </summary>
    private const int Things = 12, Looks = 6;
    private const string Viewer = "mirabel";

    /// <summary>Each letter needs another font than the one before.</summary>
    private const string Letters = "aж漢ع👩‍🎤ก";

    /// <summary>People look at a post before they go on to the next.</summary>
    private static readonly TimeSpan Glance = TimeSpan.FromSeconds(1);

    /// <summary>
    /// The largest working set seen in the current part, in bytes.
    /// </summary>
    private static long memory;

    /// <param name="Document">What is added to documents.</param>
    private sealed record Gifts(string Maker, string Name, string Title, string Bio, string Document, byte[] Picture, byte[] Icon, byte[] Video);

    public static Measurement View()
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        using var driver = new Driver();
        ClosetBench.Do(driver, ClosetBench.SignIn);
        // The first visits compile the code, which would make all that comes after them look quick.
        Measure(driver, Usual());
        // Each Measure returns feed, profile and closet in this order, which is what lets Zip pair
        // the two lists by position.
        var usual = Measure(driver, Usual());
        var strange = Measure(driver, Strange());
        return new(strange.Sum(part => part.Time), "the same of somebody with usual things", usual.Sum(part => part.Time))
        {
            Also = string.Join($"\n{"",-26}", strange.Zip(usual, (one, other) => string.Create(CultureInfo.InvariantCulture,
                $"{one.Name}: {one.Time:F0} ms and {one.Memory} MB ({other.Time:F0} ms and {other.Memory} MB)"))),
        };
    }

    private static Gifts Usual()
    {
        var media = Path.Combine(ContentTree.Folder, "seed", "media");
        // First throws when no file fits, so a missing seed folder stops the measurement here.
        byte[] Read(string pattern, string folder) => File.ReadAllBytes(
            Directory.GetFiles(media, pattern, SearchOption.AllDirectories).First(file => file.Contains(folder, StringComparison.Ordinal)));
        return new("tamsin", "tamsin", "tamsin", "Mostly moss green.", "", Read("*.png", "thumbnail"), Read("*.png", "Wearables"), Read("*.mp4", "Looks"));
    }

    private static Gifts Strange()
    {
        // Length counts chars, not visible letters. The row of letters is ten chars long, five of
        // them in the joined emoji, so repeating it length times is more than enough before the
        // cut: 25 chars are two and a half rows.
        string Text(int length) => string.Concat(Enumerable.Repeat(Letters, length))[..length];
        // As many bytes as others read at most, and all pixels besides.
        var (chance, picture) = (new Random(7), new Texture(1280, Most.ListedPixels / 1280));
        // The fixed seed gives the same picture in each run. Random bytes hardly compress, so they
        // fill 15/16 of the allowed file, and the rest is room for the format's overhead and the
        // untouched pixels, which shrink to little.
        chance.NextBytes(picture.Pixels.AsSpan(0, Most.ListedFile * 15 / 16));
        var file = ImageCodec.EncodePng(picture);
        var video = Path.Combine(Folders.Data, "strange.mp4");
        using var ffmpeg = new Ffmpeg(["-f", "lavfi", "-i", $"testsrc2=size={Most.VideoSide}x{Most.VideoSide}:rate={Most.VideoRate}:duration=5",
            "-c:v", "libx264", "-preset", "ultrafast", "-pix_fmt", "yuv420p", "-movflags", "+faststart", video]);
        // The file must be complete before it is read below. Waiting on the pool keeps the
        // continuations off the thread that is blocked here.
        Task.Run(() => ffmpeg.WaitAsync()).Wait();
        return new("okello", new('W', Most.Username), Text(Most.DesignName), Text(Most.Bio - 1), Text(Most.Document / 2), file, file, File.ReadAllBytes(video));
    }

    /// <summary>The newest posts of the feed are theirs then, and the closet has nothing but their designs.</summary>
    /// <returns>Whose it is.</returns>
    private static async Task<string> Give(Gifts gifts)
    {
        var (maker, viewer) = (await SeedUser.SignIn(gifts.Maker, () => CodeOf(gifts.Maker)), await SeedUser.SignIn(Viewer, () => CodeOf(Viewer)));
        await maker.Introduce(gifts.Name, gifts.Bio);
        // Without this the designs of the measurement before would still lie in the closet and
        // count among the cells waited for.
        await viewer.EmptyCloset();
        var hoodie = Designs.MossHoodie.Document(null);
        var (outfit, design) = (With(People.All[0].SerializeDefinition()), With(JsonConvert.SerializeObject(hoodie)));
        for (var i = 0; i < Things; i++)
        {
            // The maker saves the design and the viewer takes it, which puts it into the closet
            // that is visited later.
            await viewer.Take(await maker.Save(new(gifts.Title, baseAssetName: hoodie.TemplateId, category: Designs.MossHoodie.Category,
                icon: gifts.Icon, wearableDefinition: design, createdBy: maker.Id, thriftable: true)));
            var picture = await maker.Upload(LooksService.GetThumbnailUploadPath($"{i}"), gifts.Picture);
            var video = await maker.Upload(LooksService.GetVideoUploadPath($"{i}"), gifts.Video);
            // The look needs the results of both uploads, and the post needs the look's id, so the
            // four steps can't change places.
            var look = await maker.Looks.CreateLookAsync(new("", "", "", outfit, picture, video));
            await maker.Feed.CreateFeedAsync(new(look!.LookId));
        }
        return maker.Id;

        string With(string document)
        {
            var parts = JObject.Parse(document);
            // Pads the document with a property of its own. Usual things have no padding but are
            // parsed and written in the same way.
            if (gifts.Document.Length > 0) parts["Remark"] = gifts.Document;
            return parts.ToString(Formatting.None);
        }
    }

    /// <summary>Runs on the pool.</summary>
    private static string CodeOf(string name)
    {
        // Escaped because a plus sign in a query would be read as a space.
        var phone = Uri.EscapeDataString(LocalServices.Seed.People.Phones[name]);
        var answer = Http.Client.GetStringAsync($"https://{HostMapHandler.Hooks}/codes?phone={phone}").Result;
        return $"{JObject.Parse(answer)["code"]}";
    }

    private static void Until(Func<bool> isSo) => ClosetBench.StepUntil(() =>
    {
        // Memory is looked at each time the condition is checked, so a peak between two checks can
        // be missed.
        memory = Math.Max(memory, Environment.WorkingSet);
        return isSo();
    });

    /// <summary>Milliseconds until everything shows, and the memory of the program at its worst.</summary>
    private static List<(string Name, double Time, long Memory)> Measure(Driver driver, Gifts gifts)
    {
        // Giving runs on the pool, where blocking calls such as the one in CodeOf don't hold up
        // the main thread. The restart comes after it, so that the app loads the new posts.
        var id = Stage.Run(Task.Run(() => Give(gifts)));
        ClosetBench.Do(driver, "restart", "wait SocialFeedsScreen", "step 1");
        var screens = ServiceManager.Need<IScreenService>();
        var (clock, parts) = (new Stopwatch(), new List<(string, double, long)>());
        Look("feed", () =>
        {
            var feed = screens.GetScreen<SocialFeedsScreen>()!.FeedScroller;
            for (var i = 0; i < Looks; i++)
            {
                // The clock stands still during the glance and runs from the swipe until the next
                // video moves. With six looks, six seconds of looking are left out of the time.
                clock.Stop();
                var (before, since) = (feed.CurrentFeedElement, Stopwatch.GetTimestamp());
                Until(() => Stopwatch.GetElapsedTime(since) > Glance);
                clock.Start();
                // The task isn't awaited, because Until has to step the frames by which the swipe
                // moves on.
                PointerScript.Drag(ScreenReader.ToPixel(new(207, 700)), ScreenReader.ToPixel(new(207, 200)), 0.1f).Forget();
                // A new current element alone isn't enough: its own card must have a video that
                // plays and has got past zero.
                Until(() => feed.CurrentFeedElement != before && feed.Node.GetAllBelow<FeedCard>()
                    .Any(card => card.FeedElement == feed.CurrentFeedElement && card.Node.GetBelow<VideoPlayer>() is { IsPlaying: true, Time: > 0 }));
            }
        });
        Look("profile", () =>
        {
            UserProfileTransitioner.GoToUserProfile(gifts.Name, id).Forget();
            // The screen has to be active as well as filled, so that one in the background doesn't
            // end the wait.
            Until(() => screens.GetScreen<UserProfileScreen>() is { Node.IsActive: true } profile
                && profile.Node.GetAllBelow<UserFeedGridObject>().Count(cell => cell.picture.Enabled) >= Looks);
        });
        Look("closet", () =>
        {
            screens.TransitionTo<MyClosetScreen>().Forget();
            Until(() => screens.GetScreen<MyClosetScreen>() is { Node.IsActive: true } closet
                && closet.Pieces.Node.GetAllBelow<UgcTemplateItemPickerCellView>().Count(cell => FlingBench.HasPicture(cell.Node)) >= Looks);
        });
        ClosetBench.Do(driver, "wait MyClosetScreen", "open SocialFeedsScreen", "wait SocialFeedsScreen");
        return parts;

        void Look(string name, Action act)
        {
            ClosetBench.Do(driver, "step 1");
            // Garbage of the part before is collected first, so that it weighs less on this part's
            // peak.
            GC.Collect();
            memory = 0;
            clock.Restart();
            act();
            // Shifting by 20 bits divides by 1,048,576, so 524,288,000 bytes become 500 MB.
            parts.Add((name, clock.Elapsed.TotalMilliseconds, memory >> 20));
        }
    }
}
