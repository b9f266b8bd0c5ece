/*
 * Both public methods pass through WaitLoadOperationAndInvokeAsync, which lets one load per
 * address run at a time. The load then looks into its cache and fetches only what isn't there. A
 * sprite is built on a texture from the same texture cache. The table of running loads is a plain
 * dictionary without a lock, so calls belong on one thread.
 */
using Moxaris.Api.Web;

namespace Moxaris.Utils;

/// <summary>
/// Loads images from the web or from files. An image that somebody still holds is shared, and one that is on its way
/// isn't fetched twice. Dispose the reference when you no longer show it. A failure gives an empty one.
/// </summary>
public sealed class ImageLoader
{
    private readonly HandleCache<string, Texture> textureCache = new();
    private readonly HandleCache<string, Sprite> spriteCache = new();
    private readonly Dictionary<string, Completion> loadingTasks = [];

    public Task<Ref<Texture>> LoadImageAsTextureAsync(string url, CancellationToken cancellationToken = default) =>
        WaitLoadOperationAndInvokeAsync(LoadTexture, url, cancellationToken);

    /// <summary>The sprite measures one unit along its longer side.</summary>
    public Task<Ref<Sprite>> LoadImageAsSpriteAsync(string url, CancellationToken cancellationToken = default) =>
        WaitLoadOperationAndInvokeAsync(LoadSprite, url, cancellationToken);

    private async Task<Ref<T>> WaitLoadOperationAndInvokeAsync<T>(
        Func<string, CancellationToken, Task<Ref<T>>> load, string url, CancellationToken cancellationToken)
    {
        // A relative and an absolute path to the same file get the same key this way.
        if (File.Exists(url)) url = "file://" + Path.GetFullPath(url);
        while (loadingTasks.TryGetValue(url, out var running)) await running;
        // Several waiters may wake after one load. The first registers here, and the others find
        // its entry and wait again, which is why the check above is a loop.
        var loading = loadingTasks[url] = new();
        try
        {
            return await load(url, cancellationToken);
        }
        finally
        {
            // Removed before the waiters are woken, or they would find the finished entry again.
            // This also runs after a failure, so that they go on and try for themselves.
            loadingTasks.Remove(url);
            loading.TrySetResult();
        }
    }

    private async Task<Ref<Texture>> LoadTexture(string url, CancellationToken cancellationToken)
    {
        if (textureCache.TryGetNewReference(url, out var known)) return known;
        try
        {
            var request = new WebRequest(url);
            var texture = await request.Send(cancellationToken) == WebRequestResult.Success
                ? await ImageCodec.DecodeAsync(request.Bytes, Path.GetFileNameWithoutExtension(url)) : null;
            if (texture == null)
            {
                // Without an error text from the request, the bytes are taken to be no image.
                Report(url, request.Error.Length > 0 ? request.Error : "This is no image.");
                return default;
            }
            var reference = CreateRef.FromEngineObject(texture);
            // Only a success is cached, so the next call after a failure fetches again.
            textureCache.CacheHandle(url, reference);
            return reference;
        }
        catch (OperationCanceledException) when (cancellationToken.IsCancellationRequested)
        {
        }
        catch (Exception exception)
        {
            // A cancellation that the caller's token didn't ask for ends here too and is logged.
            CrashReporter.LogHandledException(exception);
        }
        return default;
    }

    private async Task<Ref<Sprite>> LoadSprite(string url, CancellationToken cancellationToken)
    {
        if (spriteCache.TryGetNewReference(url, out var known)) return known;
        // Calls LoadTexture directly: the public method would wait for the entry that this very
        // load holds under the same address.
        var texture = await LoadTexture(url, cancellationToken);
        if (texture.Item is not { } picture) return default;
        // A picture of 400 by 200 gets 400 pixels per unit and so measures 1 by 0.5.
        var sprite = new Sprite(picture, pixelsPerUnit: Math.Max(picture.Width, picture.Height));
        // The texture's reference is handed on with the sprite's instead of being disposed here,
        // since the sprite still draws from it.
        var reference = CreateRef.FromDependentResource(CreateRef.FromEngineObject(sprite), texture);
        spriteCache.CacheHandle(url, reference);
        return reference;
    }

    private static void Report(string url, string error)
    {
        // A refused access is only a warning in the log; other failures go to the crash reporter
        // as errors.
        if (error.Contains("Forbidden", StringComparison.Ordinal))
            Log.Warning($"[BackendAssetLoader] Access forbidden when loading an image from: \"{url}\". Error: {error}");
        else
            CrashReporter.Log($"[BackendAssetLoader] WebRequestException. Could not load the image file from \"{url}\". Error: {error}", LogSeverity.Error);
    }
}

[AutoResolve(8)]
public sealed class ImageLoaderInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<ImageLoader>();
}
