namespace Moxaris.CustomWearables.Service;

/// <summary>What people choose from, in categories. A category of null means all of them.</summary>
public interface ICategorizedItems<T>
{
    /// <summary>In the order in which they are shown.</summary>
    List<string> Categories { get; }

    /// <summary>The one to show first.</summary>
    string? DefaultCategory { get; }

    /// <summary>Null for an unknown category.</summary>
    IReadOnlyList<T>? GetItems(string? category);

    int GetItemCount(string? category);

    bool ContainsItem(T? item, string? category);

    string? GetItemDisplayName(T? item);

    string? GetItemCategory(T? item);

    T? GetDefaultItem(string? category);

    /// <summary>False as long as nobody knows yet what there is.</summary>
    bool IsLoaded => true;
}
