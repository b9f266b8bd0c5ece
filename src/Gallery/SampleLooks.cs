/*
 * Provides a feed of made-up looks and, as a link in the chain of HTTP handlers, answers the
 * requests for their videos, thumbnails and tag icons from a local folder or by drawing them. Open
 * puts the handler in place, registers the services the cards need and returns the feed.
 * GetFeedElements makes posts from their numbers alone, and Make gives them addresses on Host,
 * which come back to SendAsync when a card loads them. Requests for other hosts go on to the
 * handler that was there before.
 */
using System.Net;
using Moxaris.Api.Web;
using Moxaris.Components.DI;
using Moxaris.Components.Social.Model;
using Moxaris.Content;
using Moxaris.Core;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Gallery.Demos.Lists;
using Moxaris.Looks;
using Moxaris.Social;
using Moxaris.SocialFeeds;
using Moxaris.Utils;
using IScreenService = Moxaris.UI.IScreenService;

namespace Moxaris.Gallery;

/// <summary>The looks that a fresh start shows, as a feed that goes on both ways, and a host that hands them out.</summary>
internal sealed class SampleLooks : DelegatingHandler, IFeedProvider
{
    private const string Host = "looks.moxaris.test";
    /// <summary>
    /// Posts run from -20 to 39, so there are pages before the first one as well as after it.
    /// </summary>
    private const int Earlier = 20, Later = 40;

    private static readonly string media = Path.Combine(ContentTree.Folder, "seed", "media");
    private static SampleLooks? running;

    /// <summary>
    /// Sorted by ordinal so that a post gets the same video whatever order the file system lists
    /// them in. Slashes are turned forward because the paths become parts of addresses.
    /// </summary>
    private readonly string[] videos =
        [.. Directory.GetFiles(media, "*.mp4", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(media, file).Replace('\\', '/')).Order(StringComparer.Ordinal)];

    private SampleLooks(HttpMessageHandler others) : base(others) { }

    public string LastCursorPosition => "";

    public bool HasFailed => false;

    /// <summary>Also registers what their cards ask for.</summary>
    public static SampleLooks Open()
    {
        // Opening again while this handler is still at the head adds nothing. If another handler
        // has taken its place, a new one is wrapped round that, so requests still reach it.
        if (Http.Handler != running) Http.Handler = running = new(Http.Handler);
        ServiceManager.RegisterSelf(new MoxarisAppStateManager());
        ServiceManager.RegisterSelf(new ImageLoader());
        ServiceManager.RegisterSelf(new FeatureManager());
        FeatureManager.SetFeatureFlagOverride(TavrelFeatureFlags.SocialM2, () => true);
        // There is no other screen to which a card could lead.
        ServiceManager.RegisterSelf(StandIn.For<IScreenService>((nameof(IScreenService.TransitionTo), Task.CompletedTask)));
        // Enough for the follow button: nobody has followers, and following and unfollowing
        // succeed without being kept.
        ServiceManager.RegisterSelf(StandIn.For<IFollowService>((nameof(IFollowService.GetFollowers), Task.FromResult<List<UserData>?>([])),
            (nameof(IFollowService.FollowUser), Task.FromResult(true)), (nameof(IFollowService.UnFollowUser), Task.FromResult(true))));
        var kinds = new Kinds();
        ServiceManager.RegisterSelf<ITagsService>(new TagsService(kinds, kinds, null!));
        return running!;
    }

    /// <summary>
    /// With a poolSize of 10, page 0 holds posts 0 to 9, page -1 holds -10 to -1 and page 3 holds
    /// 30 to 39. Pages -3 and 4 lie outside the range and come back as empty lists, not as
    /// failures. A page that crosses an end is cut short there. The other two arguments change
    /// nothing.
    /// </summary>
    public Task<List<FeedElement>> GetFeedElements(int pageOffset, int poolSize, bool getNewestFeedsForTheFirstPage, string type) =>
        Task.FromResult(Enumerable.Range(pageOffset * poolSize, poolSize).Where(post => post is >= -Earlier and < Later).Select(Make).ToList());

    /// <summary>
    /// Nothing is kept between calls, as each page is made anew.
    /// </summary>
    public void ClearCache() { }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        // This one address is compared whole and before the host, since it would otherwise be
        // passed on with the foreign requests. It needs at least one video in the folder.
        if (request.RequestUri!.AbsoluteUri == MockFeedProvider.VideoUrl) return Hand(videos[0]);
        if (request.RequestUri.Host != Host) return await base.SendAsync(request, stop);
        var path = request.RequestUri.AbsolutePath.TrimStart('/');
        // Tag icons are drawn, so they need no file in the media folder.
        if (path.StartsWith("tags/", StringComparison.Ordinal)) return new() { Content = new ByteArrayContent(ImageCodec.EncodePng(Kinds.Icon(path))) };
        return Hand(path);

        // A missing file becomes a plain 404. The opened stream belongs to the content and closes
        // when that is disposed.
        static HttpResponseMessage Hand(string path) => Path.Combine(media, path) is var file && File.Exists(file)
            ? new() { Content = new StreamContent(File.OpenRead(file)) } : new(HttpStatusCode.NotFound);
    }

    private FeedElement Make(int post)
    {
        var video = videos[(post + videos.Length) % videos.Length];
        // The thumbnail is found by the video's path: "a/video/b.mp4" leads to
        // "a/thumbnail/b.png". Each video therefore needs a picture of the same name in a
        // thumbnail folder beside its own.
        var look = new LookData("")
        {
            Id = $"look{post}",
            VideoUrl = $"{Host}/{video}",
            ThumbnailUrl = $"{Host}/{video.Replace("/video/", "/thumbnail/").Replace(".mp4", ".png")}",
        };
        // Abs keeps the number from going below zero for earlier posts: post -3 gets 21. Post 1
        // has a long name to try the layout with. The tags are names from Kinds in small letters,
        // just as FetchAllTags gives them in Type.
        return new(new FeedData($"{post}", post, $"{post}", post == 1 ? "the_longest_of_names" : $"look_{post}",
            Math.Abs(post) * 7, post % 3 == 0, look, [new("bold", 6), new("cozy", 2), new("fresh", 4)], [], []));
    }

    /// <summary>Kinds of tags with plain icons. Whatever is rated is accepted.</summary>
    private sealed class Kinds : ITagsRepository, ITagsProvider
    {
        /// <summary>
        /// The name also makes the tag's type and the address of its icon, and Icon finds the
        /// colours by it, so no name should be contained in another.
        /// </summary>
        private static readonly (string Name, int First, int Second)[] all =
        [
            ("Dreamy", 0xB9A7FF, 0xF7C6E8), ("Bold", 0xFF5A4F, 0xFFB13D), ("Cozy", 0xD98E5F, 0xF3D9B1), ("Retro", 0x2FB5A5, 0xF2D25C),
            ("Fresh", 0x4CC3FF, 0xA6F0C6), ("Sleek", 0x3A4256, 0x9FB0C8), ("Playful", 0xFF7AC6, 0x7AD7FF),
        ];

        public static Texture Icon(string path)
        {
            // "tags/bold.png" finds Bold, as case is ignored. First throws for a path without a
            // known name.
            var (_, first, second) = all.First(kind => path.Contains(kind.Name, StringComparison.OrdinalIgnoreCase));
            return Landscape.Paint(40, 40, Color.FromRgb(first), Color.FromRgb(second), Color.FromRgb(second), 1);
        }

        /// <summary>
        /// X6 writes each colour with six digits, zeros in front included, so 0x2FB5A5 becomes
        /// "#2FB5A5". The address leads back to SendAsync, which draws the icon.
        /// </summary>
        public Task<List<TagData>> FetchAllTags() => Task.FromResult(all.Select(kind => new TagData
        {
            Type = kind.Name.ToLowerInvariant(), DisplayName = kind.Name, Colors = [$"#{kind.First:X6}", $"#{kind.Second:X6}"], BlendWidth = 0.5f,
            Url = $"https://{Host}/tags/{kind.Name.ToLowerInvariant()}.png",
        }).ToList());

        public Task<bool> CreateTag(string? tagType, FeedData feedData) => Task.FromResult(true);

        public Task<bool> Untag(string? tagType, FeedData feedData) => Task.FromResult(true);

        public void SetTags(FeedData feedData) => throw new NotSupportedException();

        public Task<List<Tag>> FetchTags() => throw new NotSupportedException();

        public Task<List<Tag>> FetchUsersTopTags(string? userId) => throw new NotSupportedException();
    }
}
