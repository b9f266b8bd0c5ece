/*
 * Has two simple kinds of ICategorizedItems. The placeholder is empty whatever it is asked, and
 * LibraryOfTheMoment answers with it until its library is there. The other keeps a flat list that
 * only the null category reaches; any named category is unknown to it.
 */
using Moxaris.CustomWearables.Service;

namespace Moxaris.CustomWearables.Service
{
    /// <summary>Nothing to choose from, until a library is loaded.</summary>
    public sealed class PlaceholderCategorizedItems<T> : ICategorizedItems<T>
    {
        /// <summary>
        /// One object for each T, shared by all who use it, so its Categories list has to stay
        /// empty.
        /// </summary>
        public static PlaceholderCategorizedItems<T> Instance { get; } = new();

        public List<string> Categories { get; } = [];

        public string? DefaultCategory => null;

        public bool IsLoaded => false;

        public IReadOnlyList<T> GetItems(string? category) => [];

        public int GetItemCount(string? category) => 0;

        public bool ContainsItem(T? item, string? category) => false;

        public string? GetItemDisplayName(T? item) => null;

        public string? GetItemCategory(T? item) => null;

        public T? GetDefaultItem(string? category) => default;
    }
}

namespace Moxaris.CustomWearables.Utils
{
    /// <summary>Items without categories.</summary>
    public sealed class SingleCategoryItems<T> : ICategorizedItems<T>
    {
        /// <summary>
        /// The same list object for good. GetItems hands it out, so whoever holds it sees what
        /// SetItems puts in later.
        /// </summary>
        private readonly List<T> items = [];

        public SingleCategoryItems(IEnumerable<T>? items = null) => SetItems(items);

        public List<string> Categories { get; } = [];

        public string? DefaultCategory => null;

        public void SetItems(IEnumerable<T>? items)
        {
            // They may come out of this very list.
            T[] next = [.. items ?? []];
            this.items.Clear();
            this.items.AddRange(next);
        }

        public IReadOnlyList<T>? GetItems(string? category) => category == null ? items : null;

        public int GetItemCount(string? category) => GetItems(category)?.Count ?? 0;

        public bool ContainsItem(T? item, string? category) => GetItems(category)?.Contains(item!) ?? false;

        public string? GetItemDisplayName(T? item) => null;

        public string? GetItemCategory(T? item) => null;

        /// <summary>
        /// The first item whatever the category, and the default of T when the list is empty.
        /// </summary>
        public T? GetDefaultItem(string? category) => items.FirstOrDefault();
    }
}
