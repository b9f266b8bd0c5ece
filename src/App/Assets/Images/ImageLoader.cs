using System.Numerics;
using Moxaris.Api.Web;
using Moxaris.Limits;

namespace Moxaris.Utils;

/// <summary>
/// Loads images from the web, and from files where the call says so. An image that somebody still holds is shared, and one that is on its
/// way isn't fetched twice. What was seen lately is there at once. Dispose the reference when you no longer show it. A failure gives an empty one.
/// Those who share a picture may make it as large as they like, or name a server of their own: it takes the memory of the place where it shows.
/// </summary>
public sealed class ImageLoader
{
    /// <summary>Canvas units along the longer side of the largest cells.</summary>
    private const float Cell = 320;

    private readonly HandleCache<Source, Texture> textureCache = new();
    private readonly HandleCache<Source, Sprite> spriteCache = new();
    private readonly Dictionary<Source, Completion> loadingTasks = [];
    private readonly RecentFiles recent = new();

    /// <summary>What was answered last where no picture came: 0 when nobody did.</summary>
    private readonly Dictionary<string, long> refusals = [];

    /// <param name="url">An address of the web. Others are refused: it may be any text that a stranger sent.</param>
    /// <param name="size">The longer side of the place where it shows, in canvas units. A larger picture is scaled down.</param>
    public Task<Ref<Texture>> LoadImageAsTextureAsync(string url, float size = Cell, CancellationToken cancellationToken = default) =>
        LoadOnce(LoadTexture, new(url, IsFile: false, PixelsOf(size)), cancellationToken);

    /// <summary>For cells and the like. The sprite measures one unit along its longer side.</summary>
    /// <param name="url">An address of the web. Others are refused: it may be any text that a stranger sent.</param>
    public Task<Ref<Sprite>> LoadImageAsSpriteAsync(string url, CancellationToken cancellationToken = default) =>
        LoadOnce(LoadSprite, new(url, IsFile: false, PixelsOf(Cell)), cancellationToken);

    /// <summary>For what people look at: the picture as soon as anybody answers, and empty when there is none.</summary>
    public async Task<Ref<Sprite>> LoadWhenAnsweredAsync(string url, CancellationToken left)
    {
        var picture = default(Ref<Sprite>);
        await AskAgain.UntilDone(async () => (picture = await LoadImageAsSpriteAsync(url)).IsAlive || !IsSilent(url), left);
        return picture;
    }

    /// <summary>Whether nobody answered when the picture was asked for last. It may be there all the same.</summary>
    public bool IsSilent(string url) => refusals.TryGetValue(url, out var answer) && answer is 0 or >= 500;

    /// <summary>Whether the last answer was that there is no picture. One that came damaged is there all the same.</summary>
    public bool IsMissing(string url) => refusals.GetValueOrDefault(url) is 403 or 404;

    /// <param name="path">Where this program knows a picture to be, such as a local copy.</param>
    /// <param name="largestSide">Pixels. A larger picture is scaled down.</param>
    public Task<Ref<Texture>> LoadFileAsTextureAsync(string path, int largestSide = int.MaxValue) =>
        LoadOnce(LoadTexture, new(Path.GetFullPath(path), IsFile: true, largestSide), default);

    /// <summary>For clothes: there, small prints would flicker, and thin lines break up.</summary>
    /// <inheritdoc cref="LoadFileAsTextureAsync"/>
    public async Task<Ref<Texture>> LoadPrintAsync(string path, int largestSide = int.MaxValue)
    {
        var picture = await LoadFileAsTextureAsync(path, largestSide);
        if (picture.Item is { } print) (print.HasMips, print.Filter) = (true, FilterMode.Trilinear);
        return picture;
    }

    /// <inheritdoc cref="LoadImageAsSpriteAsync"/>
    /// <inheritdoc cref="LoadFileAsTextureAsync"/>
    public Task<Ref<Sprite>> LoadFileAsSpriteAsync(string path, CancellationToken cancellationToken = default) =>
        LoadOnce(LoadSprite, new(Path.GetFullPath(path), IsFile: true, int.MaxValue), cancellationToken);

    /// <summary>There may be another picture at that address by now, for whoever asks next. Those who show the one before keep it.</summary>
    public void Forget(string url)
    {
        var source = new Source(url, IsFile: false, PixelsOf(Cell));
        textureCache.Release(source);
        spriteCache.Release(source);
        recent.Forget(url);
    }

    /// <summary>In steps, so that places of about one size share a picture, and it stays sharp when the window grows a little.</summary>
    private static int PixelsOf(float size) => (int)BitOperations.RoundUpToPowerOf2((uint)Math.Clamp(size * Graphic.PixelsPerUnit, 64, 4096));

    private async Task<Ref<T>> LoadOnce<T>(Func<Source, CancellationToken, Task<Ref<T>>> load, Source source, CancellationToken cancellationToken)
    {
        // Once: after a failure all who waited try together. One after the other, each would wait for a silent server anew.
        if (loadingTasks.TryGetValue(source, out var running)) await running;
        var loading = loadingTasks[source] = new();
        try
        {
            return await load(source, cancellationToken);
        }
        finally
        {
            if (loadingTasks.GetValueOrDefault(source) == loading) loadingTasks.Remove(source);
            loading.TrySetResult();
        }
    }

    private async Task<Ref<Texture>> LoadTexture(Source source, CancellationToken cancellationToken)
    {
        if (textureCache.TryGetNewReference(source, out var known)) return known;
        try
        {
            var (bytes, error) = source.IsFile ? (await File.ReadAllBytesAsync(source.Address, cancellationToken), "")
                : await Download(source.Address, cancellationToken);
            if (!source.IsFile && ImageCodec.ReadSize(new MemoryStream(bytes)) is var (width, height) && (long)width * height > Most.ListedPixels)
                error = $"It has {width} x {height} pixels.";
            var texture = error.Length > 0 ? null
                : await ImageCodec.DecodeAsync(bytes, Path.GetFileNameWithoutExtension(source.Address), largestSide: source.LargestSide);
            if (texture == null)
            {
                Report(source.Address, error.Length > 0 ? error : "This is no image.");
                return default;
            }
            var reference = CreateRef.FromEngineObject(texture);
            textureCache.CacheHandle(source, reference);
            if (!source.IsFile) recent.Keep(source.Address, bytes);
            return reference;
        }
        catch (OperationCanceledException) when (cancellationToken.IsCancellationRequested)
        {
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        return default;
    }

    private async Task<(byte[] Bytes, string Error)> Download(string url, CancellationToken cancellationToken)
    {
        if (recent.Find(url) is { } known) return (known, "");
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https")) return ([], "This is no address of the web.");
        var request = await WebRequest.GetAsync(url, Most.ListedFile, cancellationToken);
        if (request.Result == WebRequestResult.Success) refusals.Remove(url);
        else refusals[url] = request.Result == WebRequestResult.ConnectionError ? 0 : request.ResponseCode;
        return (request.Bytes, request.Error);
    }

    private async Task<Ref<Sprite>> LoadSprite(Source source, CancellationToken cancellationToken)
    {
        if (spriteCache.TryGetNewReference(source, out var known)) return known;
        var texture = await LoadTexture(source, cancellationToken);
        if (texture.Item is not { } picture) return default;
        var sprite = new Sprite(picture, pixelsPerUnit: Math.Max(picture.Width, picture.Height));
        var reference = CreateRef.FromDependentResource(CreateRef.FromEngineObject(sprite), texture);
        spriteCache.CacheHandle(source, reference);
        return reference;
    }

    private static void Report(string url, string error)
    {
        if (error.Contains("Forbidden", StringComparison.Ordinal))
            CrashReporter.LogWarning($"[BackendAssetLoader] Access forbidden when loading an image from: \"{url}\". Error: {error}");
        else
            CrashReporter.LogError($"[BackendAssetLoader] WebRequestException. Could not load the image file from \"{url}\". Error: {error}");
    }

    private readonly record struct Source(string Address, bool IsFile, int LargestSide);
}

[AutoResolve(8)]
public sealed class ImageLoaderInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<ImageLoader>();
}
