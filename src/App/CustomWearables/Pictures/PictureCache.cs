namespace Moxaris.CustomWearables.Service;

/// <summary>Has each picture made once, and keeps the latest ones. References that it gives belong to the caller.</summary>
internal sealed class PictureCache<TKey>(int size) where TKey : notnull
{
    private readonly Dictionary<TKey, Task<Ref<Texture>>> running = [];
    private readonly HandleCache<TKey, Texture> textures = new();
    private readonly HandleCache<TKey, Sprite> sprites = new();
    private readonly RefsCache latest = new(size);

    /// <param name="isWhole">Asked once it is made. One that lacks something is made anew for those who ask later.</param>
    public async Task<Ref<Texture>> TextureAsync(TKey key, Func<Task<Ref<Texture>>> make, Func<bool>? isWhole = null)
    {
        if (textures.TryGetNewReference(key, out var known)) return known;
        if (running.TryGetValue(key, out var other)) return (await other).New();
        var own = running[key] = make();
        try
        {
            var picture = await own;
            if (isWhole?.Invoke() != false) textures.CacheHandle(key, picture);
            // Those who wait take theirs from this one, which stays here.
            latest.CacheReference(picture);
            return picture.New();
        }
        finally
        {
            running.Remove(key);
        }
    }

    public async Task<Ref<Sprite>> SpriteAsync(TKey key, Func<Task<Ref<Texture>>> make)
    {
        if (sprites.TryGetNewReference(key, out var known)) return known;
        var sprite = SpriteOf(await TextureAsync(key, make));
        sprites.CacheHandle(key, sprite);
        return sprite;
    }

    /// <summary>Takes the reference over. The whole picture, one unit along its longer side.</summary>
    public static Ref<Sprite> SpriteOf(Ref<Texture> texture) =>
        texture.Item is { } picture ? CreateRef.FromDependentResource(
            CreateRef.FromEngineObject(new Sprite(picture, pixelsPerUnit: Math.Max(picture.Width, picture.Height))), texture) : default;

    public void Clear()
    {
        textures.Clear();
        sprites.Clear();
        latest.ReleaseCache();
    }
}
