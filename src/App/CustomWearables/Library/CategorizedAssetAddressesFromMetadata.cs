/*
 * Indexes a library by the primary keys of its assets' locations. The constructor does all the
 * work in one pass over the direct children of the group, and the lookups only read the
 * dictionaries afterwards. An address on two shelves is listed in both categories, but its
 * metadata and its category are those of the later shelf.
 */
using Moxaris.AssetsService;

namespace Moxaris.CustomWearables.Service;

/// <summary>The addresses of a library's assets. Each shelf is a category; shelves in shelves are none.</summary>
public sealed class CategorizedAssetAddressesFromMetadata : ICategorizedItems<string>
{
    private const string AllCategory = "All";

    private readonly Dictionary<string, IReadOnlyList<string>> addressesByCategory = [];
    private readonly Dictionary<string, string> categoriesByAddress = [];
    /// <summary>
    /// Keeps the order in which addresses first came, each once: shelves with x, y and y, z give x,
    /// y, z as the list of everything.
    /// </summary>
    private readonly OrderedDictionary<string, IAssetMetadata> assetsByAddress = [];
    private readonly string? defaultAddress;

    /// <param name="groupMetadata">None makes an empty library.</param>
    /// <param name="createAllCategory">Whether a first category has everything.</param>
    public CategorizedAssetAddressesFromMetadata(IAssetGroupMetadata? groupMetadata, IAssetMetadata? defaultAsset, bool createAllCategory)
    {
        // Set before the early return, so that an empty library still knows its default.
        defaultAddress = defaultAsset?.AssetLocation?.PrimaryKey;
        if (groupMetadata == null) return;
        // Added before the shelves, which makes it the DefaultCategory.
        if (createAllCategory) Categories.Add(AllCategory);
        foreach (var group in groupMetadata.Children)
        {
            Categories.Add(group.DisplayName);
            // Some may name what no catalogue has.
            var found = group.Assets.Where(asset => asset.AssetLocation != null).ToArray();
            foreach (var asset in found)
                (assetsByAddress[asset.AssetLocation!.PrimaryKey], categoriesByAddress[asset.AssetLocation.PrimaryKey]) = (asset, group.DisplayName);
            // A shelf without any located asset stays a category, with an empty list instead of
            // null.
            addressesByCategory[group.DisplayName] = [.. found.Select(asset => asset.AssetLocation!.PrimaryKey)];
        }
        All = [.. assetsByAddress.Keys];
        if (createAllCategory) addressesByCategory[AllCategory] = All;
    }

    public List<string> Categories { get; } = [];

    public string? DefaultCategory => Categories.FirstOrDefault();

    private IReadOnlyList<string> All { get; } = [];

    public IReadOnlyList<string>? GetItems(string? category) => category == null ? All : addressesByCategory.GetValueOrDefault(category);

    public int GetItemCount(string? category) => GetItems(category)?.Count ?? 0;

    /// <summary>The default item is in every category, and so is none without one.</summary>
    public bool ContainsItem(string? address, string? category)
    {
        if (address == defaultAddress) return true;
        if (address == null) return false;
        // Null and "All" ask the dictionary for the whole library, also when no such category was
        // made; other names search the list of their shelf.
        return category is null or AllCategory ? assetsByAddress.ContainsKey(address) : GetItems(category)?.Contains(address) == true;
    }

    public string? GetItemDisplayName(string? address) => GetAssetMetadata(address)?.DisplayName;

    public IAssetMetadata? GetAssetMetadata(string? address) => address == null ? null : assetsByAddress.GetValueOrDefault(address);

    /// <summary>Of several, the last.</summary>
    public string? GetItemCategory(string? address) => address == null ? null : categoriesByAddress.GetValueOrDefault(address);

    public string? GetDefaultItem(string? category) => defaultAddress;
}
