namespace Moxaris.Utils;

public static class DictionaryUtils
{
    /// <summary>
    /// Indexes items by key, and skips with a warning those without a key or value, with a key that another had
    /// before, or that a test refuses.
    /// </summary>
    public static Dictionary<TKey, TValue> ToDictionaryGraceful<TSource, TKey, TValue>(
        this IEnumerable<TSource> source, Func<TSource, TKey?> keySelector, Func<TSource, TValue?> valueSelector,
        Func<TKey, bool>? isValidKey = null, Func<TValue, bool>? isValidValue = null) where TKey : notnull
    {
        var dictionary = new Dictionary<TKey, TValue>();
        foreach (var item in source)
        {
            var (key, value) = (keySelector(item), valueSelector(item));
            if (key is null) Warn("Skipping item with null key.");
            else if (value is null) Warn($"Value for key {key} is null.");
            else if (dictionary.ContainsKey(key)) Warn($"Duplicate key found: {key}. Skipping.");
            else if (isValidKey?.Invoke(key) == false) Warn($"Invalid key: {key}. Skipping.");
            else if (isValidValue?.Invoke(value) == false) Warn($"Invalid value for key {key}: {value}. Skipping.");
            else dictionary.Add(key, value);
        }
        return dictionary;
    }

    private static void Warn(string message) => CrashReporter.LogWarning("[DictionaryUtils] " + message);
}
