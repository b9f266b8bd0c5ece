/*
 * Shows a wardrobe piece with its thumbnail and badges, and puts it on or takes it off. Bind drops
 * the old thumbnail, shows the placeholder and starts LoadThumbnail, which fills Thumbnail and
 * refreshes the view if that binding still holds. The view owns the thumbnail and gives it back on
 * Unbind or the next Bind.
 */
using Moxaris.Components.Avatars;
using Moxaris.Models;
using Moxaris.WardrobeAssets;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>Something to wear.</summary>
public sealed class WardrobeAssetView : EquippableView<WardrobeAsset>
{
    [Authored] public Node NftBadge = null!;

    /// <summary>Marks what the user designed.</summary>
    [Authored] public Node EditableBadge = null!;

    public override string? AssetName => Item?.AssetName;

    public Ref<Sprite> Thumbnail { get; private set; }

    public bool IsEditable => Item is WardrobeAssetFromUgcWearable { IsEditable: true };

    public override void Bind(WardrobeAsset item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        ReleaseThumbnail();
        RefreshView();
        LoadThumbnail(item).Forget();
    }

    public override void Unbind()
    {
        // Comes first, while PlaceholderIcon is still set; base.Unbind clears it.
        ReleaseThumbnail();
        base.Unbind();
    }

    public override void RefreshView()
    {
        base.RefreshView();
        ShowItemImage(Thumbnail.Item);
        NftBadge.IsActive = Item?.IsNft == true;
        EditableBadge.IsActive = IsEditable && !IsEquipping && !IsUnequipping;
    }

    protected override Task EquipItem(UnifiedMoxariController avatar)
    {
        var name = AssetName;
        // Logged before the change, so a piece that then fails to load is counted too.
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.AssetClickEvent, ("name", name),
            ("subcategory", WardrobeSubcategoryExtensions.FromAssetName(name).ToString()), ("cacheStatus", "Cached"), ("preloaded", "true"));
        return Change(avatar, name, () => avatar.Outfit!.LoadAndEquipAssetAsync(name));
    }

    protected override async Task UnequipItem(UnifiedMoxariController avatar)
    {
        await avatar.Outfit!.UnequipAssetAsync(AssetName);
        await avatar.RebuildMoxariAsync();
    }

    private async Task LoadThumbnail(WardrobeAsset item)
    {
        var binding = GetBindingCancellationToken();
        await AskAgain.UntilDone(async () =>
        {
            Ref<Sprite> loaded = default;
            await CrashReporter.GuardAsync(async () => loaded = await item.LoadThumbnailAsync());
            // The cell has moved on, so nobody would release this thumbnail later. True ends the
            // asking.
            if (binding.IsCancellationRequested)
            {
                loaded.Dispose();
                return true;
            }
            Thumbnail = loaded;
            RefreshView();
            return loaded.IsAlive;
        }, binding);
    }

    private void ReleaseThumbnail()
    {
        // Takes the sprite off the image before its reference is given up. The reset to default
        // matters because Bind releases again after an Unbind.
        ShowPlaceholder(null);
        Thumbnail.Dispose();
        Thumbnail = default;
    }
}
