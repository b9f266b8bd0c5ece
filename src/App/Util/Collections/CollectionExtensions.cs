using System.Diagnostics.CodeAnalysis;

namespace Moxaris.Utils;

public static class CollectionExtensions
{
    /// <summary>The first place of the element, or -1.</summary>
    public static int IndexOf<T>(this IReadOnlyList<T> self, T elementToFind)
    {
        for (var i = 0; i < self.Count; i++)
            if (EqualityComparer<T>.Default.Equals(self[i], elementToFind)) return i;
        return -1;
    }
}

/// <summary>Picks the assets of one kind out of a mixed list.</summary>
public static class ObjectCollectionExtensions
{
    public static List<T> GetAssets<T>(this IEnumerable<EngineObject> assets) => [.. assets.OfType<T>()];

    public static void GetAssets<T>(this IEnumerable<EngineObject> assets, ICollection<T> results)
    {
        foreach (var asset in assets.OfType<T>()) results.Add(asset);
    }

    public static bool TryGetAsset<T>(this IEnumerable<EngineObject> assets, [MaybeNullWhen(false)] out T result) where T : class =>
        (result = assets.OfType<T>().FirstOrDefault()) != null;
}
