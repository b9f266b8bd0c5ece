using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Assets;

/// <summary>Loads assets of the catalogues. Every operation is released by whoever started it.</summary>
public static class AssetLoader
{
    /// <summary>The first asset of that type under the key.</summary>
    public static LoadOperation<T> Load<T>(object key) where T : class => AssetCatalogs.FindFirst(key, typeof(T)) is { } location
        ? Load<T>(location)
        : new(new KeyNotFoundException($"No catalogue has a {typeof(T).Name} under the key {key}."));

    /// <inheritdoc cref="Load{T}(object)"/>
    public static LoadOperation<T> Load<T>(IResourceLocation location) where T : class
    {
        if (location is not CatalogLocation known) return new(new ArgumentException($"{location.PrimaryKey} is no location of a catalogue."));
        var asset = SharedAsset.Take(known);
        var operation = new LoadOperation<T>([asset]);
        Finish().Forget();
        return operation;

        async Task Finish()
        {
            try
            {
                await asset.WaitAsync();
                operation.Finish(asset.As(typeof(T)) as T,
                    asset.As(typeof(T)) == null ? new InvalidCastException($"{known} is a {known.ResourceType.Name}.") : null);
            }
            catch (Exception exception)
            {
                operation.Finish(null, exception);
            }
        }
    }

    /// <summary>
    /// Loads all of them at once. When some fail, the operation has failed; its result then holds the others, or, if
    /// asked for, nothing.
    /// </summary>
    /// <param name="onLoaded">Gets each asset as it comes. When it fails, the operation has failed.</param>
    public static LoadOperation<IList<T>> LoadAll<T>(
        IEnumerable<IResourceLocation> locations, Action<T>? onLoaded = null, bool releaseOnFailure = true) where T : class
    {
        LoadOperation<T>[] parts = [.. locations.Select(Load<T>)];
        var operation = new LoadOperation<IList<T>>([.. parts.SelectMany(part => part.Assets)]);
        Finish().Forget();
        return operation;

        async Task Finish()
        {
            var failures = (await Task.WhenAll(parts.Select(Await))).OfType<Exception>().ToArray();
            operation.Finish(
                failures.Length > 0 && releaseOnFailure ? null : [.. parts.Select(part => part.Result).OfType<T>()],
                failures.Length > 1 ? new AggregateException(failures) : failures.FirstOrDefault());
        }

        async Task<Exception?> Await(LoadOperation<T> part)
        {
            await part;
            try
            {
                if (part.Result != null) onLoaded?.Invoke(part.Result);
                return part.Exception;
            }
            catch (Exception exception)
            {
                return exception;
            }
        }
    }

    /// <summary>Loads what the keys find. Finding nothing is a failure.</summary>
    /// <inheritdoc cref="LoadAll{T}(IEnumerable{IResourceLocation}, Action{T}?, bool)"/>
    public static LoadOperation<IList<T>> LoadAll<T>(
        IEnumerable<object> keys, MergingMode mode, Action<T>? onLoaded = null, bool releaseOnFailure = true) where T : class
    {
        object[] wanted = [.. keys];
        return AssetCatalogs.Find(wanted, mode, typeof(T)) is { Count: > 0 } found ? LoadAll(found, onLoaded, releaseOnFailure)
            : new(new KeyNotFoundException($"No catalogue has a {typeof(T).Name} under {string.Join(", ", wanted)}."));
    }
}
