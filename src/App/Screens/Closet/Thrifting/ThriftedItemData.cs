using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Services.Model;

namespace Moxaris.Thrifting;

/// <summary>Somebody's design in a list, where others can take it into their closet.</summary>
public sealed class ThriftedItemData : ItemPickerCellData
{
    private const string Prefix = "https://";

    public ThriftedItemData() { }

    public ThriftedItemData(
        Color itemBackgroundColor, string itemIconUrl, string assetId, string creatorName,
        string creatorId, string creatorIconUrl, bool isItemCreatedByCurrentUser)
    {
        (ItemBackgroundColor, ItemIconUrl, FullAssetName, CreatorName) = (itemBackgroundColor, itemIconUrl, assetId, creatorName);
        (CreatorId, CreatorIconUrl, IsItemCreatedByCurrentUser) = (creatorId, creatorIconUrl, isItemCreatedByCurrentUser);
    }

    public string? ItemIconUrl { get; set => field = ToHttps(value); }

    public string? CreatorIconUrl { get; set => field = ToHttps(value); }

    public Color ItemBackgroundColor { get; set; }

    public string? FullAssetName { get; set; }

    public string? WearableId { get; set; }

    public string? CreatorName { get; set; }

    /// <summary>As the back end names users in lists of designs: with "USER#" in front.</summary>
    public string? CreatorId { get; set; }

    /// <summary>It is in the user's closet.</summary>
    public bool IsThrifted { get; set; }

    public bool IsItemCreatedByCurrentUser { get; set; }

    public Sprite? ItemIcon { get; set; }

    public Sprite? CreatorIcon { get; set; }

    public Action<bool>? ItemCheckmarkChanged { get; set; }

    public Action? CreatorClick { get; set; }

    /// <param name="closet">What the user has; null when that can't be had.</param>
    public static ThriftedItemData From(Wearable design, ClosetItemResponse? closet)
    {
        var item = new ThriftedItemData
        {
            FullAssetName = design.FullAssetName,
            WearableId = design.WearableId,
            ItemIconUrl = design.IconUrl,
            CreatorId = design.CreatedBy,
        };
        item.FindIn(closet);
        return item;
    }

    /// <inheritdoc cref="From"/>
    public void FindIn(ClosetItemResponse? closet) => IsThrifted = closet?.Wearables?.Exists(owned => owned.WearableId == WearableId) == true;

    private static string? ToHttps(string? address) =>
        string.IsNullOrEmpty(address) || address.Contains(Prefix, StringComparison.Ordinal) ? address : Prefix + address;
}
