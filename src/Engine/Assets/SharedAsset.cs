using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Assets;

/// <summary>
/// An asset that is loaded or on its way, with the number of its users. All who ask for one location share it; the last
/// release unloads it.
/// </summary>
internal sealed class SharedAsset
{
    private static readonly Dictionary<CatalogLocation, SharedAsset> shared = [];

    // A full page of pictures must not open hundreds of connections at once.
    private static readonly SemaphoreSlim transfers = new(16);

    /// <summary>One that takes longer, perhaps as nobody answers, no longer holds up the others.</summary>
    private static readonly TimeSpan turn = TimeSpan.FromSeconds(0.1);

    private readonly Completion loaded = new();
    private SharedAsset[] dependencies = [];
    private object? asset;
    private Sprite? sprite;
    private int users;

    // Somebody waits for its pixels.
    private volatile bool isShown;

    private SharedAsset(CatalogLocation location) => Location = location;

    public CatalogLocation Location { get; }

    /// <summary>Counts the caller as a user, who releases the asset, also a failed one.</summary>
    public static SharedAsset Take(CatalogLocation location)
    {
        var isNew = !shared.TryGetValue(location, out var taken);
        if (isNew) shared[location] = taken = new(location);
        taken!.users++;
        // Counted before: a load can end at once, and unloads what nobody uses.
        if (isNew) taken.Load().Forget();
        return taken;
    }

    /// <summary>Throws what went wrong.</summary>
    /// <param name="decodes">Whether a picture has to be ready to be shown.</param>
    public async Task WaitAsync(bool decodes = true)
    {
        isShown |= decodes;
        await loaded;
        if (decodes && asset is Texture picture) await picture.DecodeAsync();
    }

    /// <summary>Null when it is of another type.</summary>
    public object? As(Type type) =>
        type.IsInstanceOfType(asset) ? asset
        : type == typeof(Sprite) && asset is Texture texture ? LazyInitializer.EnsureInitialized(ref sprite, () => new(texture))
        : null;

    public void Release()
    {
        if (--users > 0) return;
        if (shared.GetValueOrDefault(Location) == this) shared.Remove(Location);
        if (loaded.IsCompleted) Unload();
    }

    private async Task Load()
    {
        try
        {
            CatalogLocation[] used = [.. Used(Location)];
            if (UsesItself()) throw new InvalidDataException("It uses itself, and would wait for itself for ever.");
            dependencies = [.. used.Select(Take)];
            if (Location is { Type.Type: var type, Entry.Deps: [] } && type == typeof(Texture)) asset = await Task.Run(ReadPicture);
            else
            {
                var bytes = Task.Run(FetchFile);
                var hasLatePictures = Location.Type.Type.IsAssignableTo(typeof(IHasLatePictures));
                Task[] decoding = hasLatePictures ? [] : [.. dependencies.Select(dependency => dependency.WaitAsync())];
                await Task.WhenAll([bytes, .. dependencies.Select(dependency => dependency.WaitAsync(decodes: false))]);
                asset = await Location.Type.Read(new(Location.PrimaryKey, bytes.Result, dependencies));
                if (asset is IHasLatePictures some)
                    decoding = [.. dependencies.Select(dependency => dependency.asset).OfType<Texture>()
                        .Except(some.LatePictures).Select(picture => picture!.DecodeAsync())];
                await Task.WhenAll(decoding);
            }
            loaded.TrySetResult();
        }
        catch (Exception exception)
        {
            // The next request tries again.
            FetchedFiles.Forget(Location.Path);
            if (shared.GetValueOrDefault(Location) == this) shared.Remove(Location);
            loaded.TrySetException(exception);
        }
        if (users == 0) Unload();
    }

    private static IEnumerable<CatalogLocation> Used(CatalogLocation location) => location.Entry.Deps.Select(address =>
        AssetCatalogs.FindFirst(address, null) ?? throw new InvalidDataException($"It uses {address}, which no catalogue has."));

    private bool UsesItself()
    {
        var (seen, left) = (new HashSet<CatalogLocation>(), new Stack<CatalogLocation>([Location]));
        while (left.TryPop(out var location))
        {
            foreach (var used in Used(location))
            {
                if (used == Location) return true;
                if (seen.Add(used)) left.Push(used);
            }
        }
        return false;
    }

    /// <summary>Pictures come all the way on the pool, also while a frame takes long.</summary>
    private async Task<object> ReadPicture()
    {
        var picture = (Texture)await Location.Type.Read(new(Location.PrimaryKey, await FetchFile(), []));
        if (isShown) picture.BeginDecoding();
        return picture;
    }

    private async Task<byte[]> FetchFile()
    {
        if (FetchedFiles.Find(Location.Path) is { } known) return known;
        Task<byte[]> fetching;
        await transfers.WaitAsync();
        try
        {
            fetching = AssetCatalogs.Fetch(Location.Path);
            await Task.WhenAny(fetching, Task.Delay(turn));
        }
        finally
        {
            transfers.Release();
        }
        var bytes = await fetching;
        FetchedFiles.Keep(Location.Path, bytes);
        return bytes;
    }

    private void Unload()
    {
        sprite?.Destroy();
        if (asset != null) Location.Type.Release(asset);
        foreach (var dependency in dependencies) dependency.Release();
        (asset, sprite, dependencies) = (null, null, []);
    }
}
