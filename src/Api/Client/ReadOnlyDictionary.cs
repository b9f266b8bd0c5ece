/*
 * Wraps another dictionary without copying it: lookups, counts and enumeration go straight to the
 * wrapped one, so entries its owner adds or removes show here at once. Calls that would change it
 * throw ReadonlyOperationException before the wrapped dictionary is touched. RestApi.DefaultHeader
 * hands out such a view of the configuration's headers.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Moxaris.Services.Client;

/// <summary>A view of another dictionary that shows its changes and refuses its own.</summary>
public class ReadOnlyDictionary<K, V>(IDictionary<K, V> dictionaryImplementation) : IDictionary<K, V> where K : notnull
{
    private readonly IDictionary<K, V> inner =
        dictionaryImplementation ?? throw new ArgumentNullException(nameof(dictionaryImplementation));

    /// <summary>
    /// Nobody else holds the new dictionary, so a view made this way stays empty.
    /// </summary>
    public ReadOnlyDictionary() : this(new Dictionary<K, V>())
    {
    }

    public int Count => inner.Count;
    public bool IsReadOnly => true;
    public ICollection<K> Keys => inner.Keys;
    public ICollection<V> Values => inner.Values;

    public V this[K key]
    {
        get => inner[key];
        set => throw new ReadonlyOperationException();
    }

    public bool Contains(KeyValuePair<K, V> item) => inner.Contains(item);
    public bool ContainsKey(K key) => inner.ContainsKey(key);
    public bool TryGetValue(K key, [MaybeNullWhen(false)] out V value) => inner.TryGetValue(key, out value);
    public void CopyTo(KeyValuePair<K, V>[] array, int arrayIndex) => inner.CopyTo(array, arrayIndex);
    public IEnumerator<KeyValuePair<K, V>> GetEnumerator() => inner.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Add(K key, V value) => throw new ReadonlyOperationException();
    public void Add(KeyValuePair<K, V> item) => throw new ReadonlyOperationException();
    public void Clear() => throw new ReadonlyOperationException();
    /// <summary>
    /// Throws even for a key that is absent, where a plain Dictionary would return false.
    /// </summary>
    public bool Remove(K key) => throw new ReadonlyOperationException();
    public bool Remove(KeyValuePair<K, V> item) => throw new ReadonlyOperationException();
}

public class ReadonlyOperationException(string message = "This instance is readonly.", Exception? inner = null)
    : Exception(message, inner);
