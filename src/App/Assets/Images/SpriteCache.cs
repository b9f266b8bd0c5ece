namespace Moxaris.Utils;

/// <summary>
/// The sprite made for each texture, up to a number of them; the first that came go first. The cache owns its sprites
/// and never the textures.
/// </summary>
/// <param name="spriteCreator">Makes the sprites when a call names nobody else for it.</param>
/// <param name="maxSize">0 keeps all.</param>
public sealed class SpriteCache(Func<Texture, Sprite>? spriteCreator = null, uint maxSize = SpriteCache.kDefaultMaxSize) : IDisposable
{
    public const int kDefaultMaxSize = 50;

    private readonly OrderedDictionary<Texture, Sprite> cache = [];

    ~SpriteCache()
    {
        Sprite[] left = [.. cache.Values];
        if (left.Length > 0) LoopContext.Post(() => Array.ForEach(left, sprite => sprite.Destroy()));
    }

    public uint MaxSize { get; set; } = maxSize;

    public int CachedSprites => cache.Count;

    /// <summary>None for a texture that is gone.</summary>
    public Sprite? GetSprite(Texture? texture, Func<Texture, Sprite>? creator = null)
    {
        if (!texture.IsAlive()) return null;
        if (cache.GetValueOrDefault(texture).OrNull() is { } known) return known;
        var sprite = cache[texture] = (creator ?? spriteCreator)?.Invoke(texture) ?? new Sprite(texture);
        if (MaxSize > 0 && cache.Count > MaxSize) ClearOldestSprites(1);
        return sprite;
    }

    public void ClearOldestSprites(int count)
    {
        for (; count > 0 && cache.Count > 0; count--)
        {
            cache.GetAt(0).Value.Destroy();
            cache.RemoveAt(0);
        }
    }

    public void ClearCache() => ClearOldestSprites(cache.Count);

    public void Dispose()
    {
        ClearCache();
        GC.SuppressFinalize(this);
    }
}
