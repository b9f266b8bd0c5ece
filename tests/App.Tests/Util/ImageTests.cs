/*
 * Loads pictures through ImageLoader and TextureUtils and checks how they are shared, scaled,
 * retried, stored and cut. A WebAnswers instance stands in for the network while it is undisposed,
 * and its Requests list shows how often the loader really asked. Run, Step and Until come from the
 * base class and drive the asynchronous loads from synchronous tests. xUnit makes a new instance
 * for each test case, so each case starts with its own loader. Failures come back as a Ref whose
 * IsAlive is false, and their reasons are read from Reports.
 */
using System.IO.Pipelines;
using System.Net;
using System.Numerics;
using Moxaris.Engine.Files;

namespace Moxaris.App.Tests.Util;

public class ImageTests : AppTest
{
    private const string Address = "https://cdn.moxaris.test/look.png";

    private readonly ImageLoader loader = new();

    // Every pixel tells its place.
    private static Texture Picture(int width, int height)
    {
        // Four bytes a pixel. The casts to byte would wrap at 256, so a pixel names its place
        // without doubt only while both sides are at most 256.
        var texture = new Texture(width, height, new byte[width * height * 4]);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++) texture.SetPixel(x, y, Color.FromBytes((byte)x, (byte)y, 7));
        return texture;
    }

    /// <summary>
    /// The picture is encoded anew for each request, so only the loader's own sharing can make two
    /// loads return the same object.
    /// </summary>
    private static WebAnswers ServePicture() => new(_ => WebAnswers.Bytes(ImageCodec.EncodePng(Picture(8, 4))));

    [Fact]
    public void An_image_is_fetched_once_until_there_may_be_another()
    {
        using var web = ServePicture();
        // Both loads are started before either is waited for, so the second has to join the first
        // one's request.
        var sprites = Run(Task.WhenAll(loader.LoadImageAsSpriteAsync(Address), loader.LoadImageAsSpriteAsync(Address)));
        var texture = Run(loader.LoadImageAsTextureAsync(Address));

        Assert.Single(web.Requests);
        Assert.Same(sprites[0].Item, sprites[1].Item);
        Assert.Same(sprites[0].Item!.Texture, texture.Item);
        Assert.Equal((8, new Vector2(8, 4)), (sprites[0].Item!.PixelsPerUnit, sprites[0].Item!.Area.Size));

        foreach (var sprite in sprites) sprite.Dispose();
        // The texture was taken through its own Ref, so disposing both sprites must not destroy
        // the picture they share with it.
        Assert.True(texture.Item != null);
        texture.Dispose();
        // No Ref is held by now, yet the image comes back without a second request. Only Forget
        // makes the loader ask the web again.
        Run(loader.LoadImageAsSpriteAsync(Address)).Dispose();
        Assert.Single(web.Requests);
        loader.Forget(Address);
        Run(loader.LoadImageAsSpriteAsync(Address)).Dispose();
        Assert.Equal(2, web.Requests.Count);
    }

    [Fact]
    public void A_picture_takes_the_memory_of_the_place_where_it_shows()
    {
        using var web = new WebAnswers(_ => WebAnswers.Bytes(ImageCodec.EncodePng(new Texture(1280, 1280))));
        // With no size given, the 1280 pixel picture is scaled down to a width between 64 and
        // 1024.
        Assert.InRange(Run(loader.LoadImageAsSpriteAsync(Address)).Item!.Texture.Width, 64, 1024);
        // An infinite size lifts the limit. The smaller version loaded just before from the same
        // address must not be handed out in its place.
        Assert.Equal(1280, Run(loader.LoadImageAsTextureAsync(Address, float.PositiveInfinity)).Item!.Width);
    }

    [Fact]
    public void Files_come_only_through_calls_that_say_so()
    {
        var path = Path.Combine(Folders.Data, "look.png");
        File.WriteAllBytes(path, ImageCodec.EncodePng(Picture(2, 2)));
        // A bare path, a path with the scheme put before it and a properly escaped file URI are
        // all refused by the call meant for web addresses.
        foreach (var address in new[] { path, "file://" + path, new Uri(path).AbsoluteUri }) Assert.False(Run(loader.LoadImageAsTextureAsync(address)).IsAlive);
        var file = Run(loader.LoadFileAsTextureAsync(path));
        // The texture's Ref is still held here, so the sprite is built on the same texture and not
        // on a second copy.
        Assert.Same(file.Item, Run(loader.LoadFileAsSpriteAsync(path)).Item!.Texture);
        Assert.Equal(2, file.Item!.Width);
    }

    [Theory]
    [InlineData(HttpStatusCode.Forbidden, "Warning [BackendAssetLoader] Access forbidden when loading an image from: ")]
    [InlineData(HttpStatusCode.NotFound, "Error [BackendAssetLoader] WebRequestException. Could not load the image file from ")]
    [InlineData(HttpStatusCode.OK, "Error [BackendAssetLoader] WebRequestException. Could not load the image file from ")]
    public void A_failed_load_gives_nothing_and_says_why(HttpStatusCode status, string reported)
    {
        // Refusal with status OK is a successful answer with an empty body. It holds no picture,
        // so it has to be reported just like the 404.
        using var web = new WebAnswers(_ => WebAnswers.Refusal(status));
        Assert.False(Run(loader.LoadImageAsSpriteAsync(Address)).IsAlive);
        // The inner Assert.Single also proves that one failure makes one report, not one for each
        // layer it passes through.
        Assert.StartsWith(reported, Assert.Single(Reports));
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_broken_connection_leaves_no_hole_where_people_look(bool isAnswered)
    {
        // The handler clears isBroken on its first call, so the first request fails and the next
        // one gets the picture. The load can succeed only by asking again.
        var (isBroken, picture) = (true, ImageCodec.EncodePng(Picture(2, 2)));
        using var web = new WebAnswers(_ =>
        {
            if (!isBroken) return WebAnswers.Bytes(picture);
            isBroken = false;
            var body = new Pipe();
            // Completing the writer with an exception lets the headers arrive and makes reading
            // the body throw. The other case throws before there is any response.
            body.Writer.Complete(new IOException("The connection broke."));
            return isAnswered ? Task.FromResult(new HttpResponseMessage { Content = new StreamContent(body.Reader.AsStream()) })
                : throw new HttpRequestException("The connection broke.");
        });
        Assert.True(Run(loader.LoadWhenAnsweredAsync(Address, CancellationToken.None)).IsAlive);
    }

    [Fact]
    public void Who_waits_for_a_cancelled_load_loads_the_image_itself()
    {
        var first = new TaskCompletionSource<HttpResponseMessage>();
        using var served = ServePicture();
        // Requests hang on first until it is cancelled, and those made afterwards get a picture.
        // That tells the shared request apart from the one the waiting caller makes for itself.
        using var web = new WebAnswers(_ => first.Task.IsCanceled ? WebAnswers.Bytes(ImageCodec.EncodePng(Picture(2, 2))) : first.Task);
        using var stop = new CancellationTokenSource();
        var cancelled = loader.LoadImageAsTextureAsync(Address, cancellationToken: stop.Token);
        var waiting = loader.LoadImageAsTextureAsync(Address);
        Step(3);
        // The answer is cancelled before the token, so that a request made by the waiting caller
        // already finds IsCanceled true and is given the picture.
        first.SetCanceled();
        stop.Cancel();

        Assert.False(Run(cancelled).IsAlive);
        Assert.True(Run(waiting).IsAlive);
        // Cancelling is no failure, so neither the cancelled caller nor the one who waited leaves
        // a report.
        Assert.Empty(Reports);
    }

    [Fact]
    public void After_a_failure_all_who_waited_try_together()
    {
        var (first, later) = (new TaskCompletionSource<HttpResponseMessage>(), new TaskCompletionSource<HttpResponseMessage>());
        // Requests made before the first answer share first, and those made after it wait on
        // later, which stays open until the test has counted them.
        using var web = new WebAnswers(_ => first.Task.IsCompleted ? later.Task : first.Task);
        var asked = Task.WhenAll(Enumerable.Range(0, 3).Select(_ => loader.LoadImageAsTextureAsync(Address)));
        Until(() => web.Requests.Count == 1);
        first.SetResult(new(HttpStatusCode.NotFound));
        // One shared request plus one from each of the two who waited makes three. As later is
        // still open, callers retrying one after another would stop at two and this wait would not
        // end.
        Until(() => web.Requests.Count == 3);
        later.SetResult(new(HttpStatusCode.NotFound));

        Assert.DoesNotContain(Run(asked), image => image.IsAlive);
    }

    [Fact]
    public void Images_that_scroll_past_leave_nothing_behind()
    {
        var picture = ImageCodec.EncodePng(new Texture(256, 256, new byte[256 * 256 * 4]));
        using var web = new WebAnswers(_ => WebAnswers.Bytes(picture));
        // Fifty pictures go by before the first measurement, so that what is allocated once and
        // kept isn't counted as a leak.
        Scroll(0, 50);
        var before = GC.GetTotalMemory(forceFullCollection: true);
        // Five hundred new addresses at 256 KB each would take about 125 MB if their pictures were
        // kept. The limit of 2,000,000 bytes is less than eight of them.
        Scroll(50, 550);
        var after = GC.GetTotalMemory(forceFullCollection: true);

        // One picture alone takes 256 KB.
        Assert.InRange(after - before, long.MinValue, 2_000_000);

        void Scroll(int from, int to)
        {
            var shown = new Queue<Ref<Sprite>>();
            for (var i = from; i < to; i++)
            {
                shown.Enqueue(Run(loader.LoadImageAsSpriteAsync($"https://cdn.moxaris.test/{i}.png")));
                // At most six pictures stay held, like rows on a screen. The oldest is released as
                // soon as a seventh comes in.
                if (shown.Count > 6) shown.Dequeue().Dispose();
            }
            foreach (var sprite in shown) sprite.Dispose();
            Step();
        }
    }

    [Fact]
    public void A_download_is_whole_or_not_there()
    {
        var path = Path.Combine(Folders.Data, "icons", "look.png");
        // The answer is disposed at the end of the statement, so the next download can be served
        // by another one.
        using (new WebAnswers(_ => WebAnswers.Refusal(HttpStatusCode.NotFound))) Run(TextureUtils.PreloadAndSaveTextureFromUrl(Address, path));
        Assert.False(TextureUtils.LoadTextureFromFile(path).IsAlive);
        // The refused download made the first report, and the attempt to load the file it didn't
        // write made this second one.
        Assert.Equal("Warning Missing filepath: " + path, Reports[1]);

        using (ServePicture()) Run(TextureUtils.PreloadAndSaveTextureFromUrl(Address, path));
        Assert.Equal(8, TextureUtils.LoadTextureFromFile(path).Item!.Width);

        File.WriteAllText(path, "no picture");
        Assert.False(TextureUtils.LoadTextureFromFile(path).IsAlive);
        // The download that worked and its loading added nothing to the two earlier reports. The
        // third comes from the file that holds text instead of a picture.
        Assert.Equal(3, Reports.Count);
    }

    [Fact]
    public void Parts_of_a_picture_are_copied()
    {
        var source = Picture(30, 20);
        // The square takes the shorter side, 20 of 30 by 20, and starts at column 5, so its pixel
        // (0, 19) is the source's (5, 19).
        var square = TextureUtils.DuplicateTexture(source, isSquare: true, x: 5);
        Assert.Equal((20, 20, source.GetPixel(5, 19)), (square.Width, square.Height, square.GetPixel(0, 19)));

        // The rectangle is in fractions of the source: its right half, columns 15 to 29, at full
        // height. One target pixel covers 1.5 by 2 source pixels, so (2, 2) reads column 15 + 3 =
        // 18 and row 4.
        var bordered = TextureUtils.TextureResizeAndZoomRect(source, new Rect(new(0.5f, 0), new(0.5f, 1)), 10, 10, alphaBorder: 2);
        // The border clears the outer two pixels on each side without shrinking the picture: (7,
        // 7) still reads column 25, from 15 + 10.5 cut down, and row 14.
        Assert.Equal([Color.Clear, source.GetPixel(18, 4), source.GetPixel(25, 14), Color.Clear],
            new[] { (1, 5), (2, 2), (7, 7), (8, 5) }.Select(place => bordered.GetPixel(place.Item1, place.Item2)));
    }

    [Theory]
    [InlineData(20, 20, 50, 50, 50, 0, 0)]
    [InlineData(120, 80, 100, 80, 30, 70, 30)]
    public void A_window_stays_inside_its_picture(float panX, float panY, float correctedX, float correctedY, int side, int x, int y)
    {
        var source = Picture(100, 100);
        var pan = new Vector2(panX, panY);
        var crop = TextureUtils.ApplyPanAndZoomToTexture(ref pan, 0.5f, source);
        // The pan is passed by reference and comes back corrected: 20 is raised to 50, 120 is
        // lowered to 100, and 80 is within range and stays.
        Assert.Equal(new(correctedX, correctedY), pan);
        // The crop's first pixel tells where the window began. In the second case 30 columns from
        // column 70 end exactly at the picture's right edge.
        Assert.Equal((side, side, source.GetPixel(x, y)), (crop.Width, crop.Height, crop.GetPixel(0, 0)));
    }
}
