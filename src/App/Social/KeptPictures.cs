namespace Moxaris.Social;

/// <summary>Pictures that are shown again and again. The latest stay, and each is asked for once.</summary>
/// <param name="most">More than any screen shows at once.</param>
public sealed class KeptPictures<T>(int most) : IDisposable
{
    private readonly OrderedDictionary<string, Task<Ref<T>>> pictures = [];

    /// <summary>It stays the keeper's. Null when it can't be had.</summary>
    public async Task<T?> Get(string key, Func<Task<Ref<T>>> load)
    {
        if (pictures.Remove(key, out var known)) pictures.Add(key, known);
        else
        {
            while (pictures.Count >= most) Forget(pictures.GetAt(0).Key);
            pictures.Add(key, known = load());
        }
        T? picture = default;
        try
        {
            return picture = (await known).Item;
        }
        finally
        {
            // The next one who asks tries again.
            if (picture == null && pictures.GetValueOrDefault(key) == known) pictures.Remove(key);
        }
    }

    /// <summary>The same without asking. Null when it isn't there.</summary>
    public T? Known(string key) => pictures.GetValueOrDefault(key) is { IsCompletedSuccessfully: true, Result: var picture } ? picture.Item : default;

    public void Dispose()
    {
        foreach (var key in pictures.Keys.ToArray()) Forget(key);
    }

    private void Forget(string key)
    {
        pictures.Remove(key, out var picture);
        Release(picture!).Forget();

        static async Task Release(Task<Ref<T>> picture) => (await picture).Dispose();
    }
}
