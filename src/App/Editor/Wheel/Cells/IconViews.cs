/*
 * Cells whose items carry their own texture: face shapes, whole faces, makeup and tattoos.
 * IconView turns the texture into a sprite through the SpriteCache on Bind and shows it again on
 * each refresh, while the derived views supply the texture, the name and the steps for a tap.
 * Blend shapes and skin decorations equip through Change, and log their event only if it doesn't
 * throw; whole faces go without its check.
 */
using Moxaris.Components.Avatars;
using Moxaris.Models;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>An item that brings its picture along.</summary>
public abstract class IconView<T> : EquippableView<T>
{
    private Sprite? icon;

    protected abstract Texture? Icon { get; }

    public override void Bind(T item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        // Comes after base.Bind, because Icon reads Item. The cache has to be given before Bind:
        // without one the icon is null and the placeholder shows.
        icon = SpriteCache?.GetSprite(Icon);
        RefreshView();
    }

    public override void RefreshView()
    {
        base.RefreshView();
        ShowItemImage(icon.OrNull());
    }
}

/// <summary>A shape of one part of the face.</summary>
public sealed class BlendShapeView : IconView<BlendShapeDataContainer>
{
    public override string? AssetName => Item?.BlendShapeIdentifier;

    protected override Texture? Icon => Item.UnifiedIcon;

    protected override async Task EquipItem(UnifiedMoxariController avatar)
    {
        var (name, id) = (Item.Name, AssetName);
        await Change(avatar, id, () => avatar.BlendShapes!.LoadAndEquipAssetAsync(id));
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.BlendShapeClickEvent, ("name", name));
    }
}

/// <summary>A whole face. It can be put on again, after its parts were changed.</summary>
public sealed class FacePresetView : IconView<BlendshapeDataFacePresetContainer>
{
    public override string? AssetName => Item?.FacePresetIdentifier;

    protected override Texture? Icon => Item.UnifiedIcon;

    protected override async Task EquipItem(UnifiedMoxariController avatar)
    {
        var name = Item.Name;
        // Not run through Change, so a preset that alters nothing isn't an error. Wears answers
        // false for whole faces, so a tap can equip the same one again.
        await avatar.BlendShapes!.LoadAndEquipPresetAsync(AssetName);
        await avatar.RebuildMoxariAsync();
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.FacePresetClickEvent, ("name", name));
    }
}

/// <summary>Something painted onto the skin, where one thing has room at each place.</summary>
public abstract class SkinDecorationView<T> : IconView<T> where T : DecoratedSkinTemplate
{
    public override string? AssetName => Item?.Name;

    protected override Texture? Icon => Item.Icon;

    protected abstract string? SlotId { get; }

    protected abstract string EventName { get; }

    protected override async Task EquipItem(UnifiedMoxariController avatar)
    {
        // The slot is noted before the wait: a tattoo's slot follows the user's selection, which
        // may move on meanwhile.
        var (name, slot) = (AssetName, SlotId);
        await Change(avatar, name, () => PlacesOn(avatar).LoadAndEquipAssetAsync(name, slot));
        AnalyticsReporter.LogEvent(EventName, ("name", name), ("action", nameof(EquipItem)));
    }

    protected override async Task UnequipItem(UnifiedMoxariController avatar)
    {
        var (name, slot, places) = (AssetName, SlotId, PlacesOn(avatar));
        // Clears the slot only while it still holds this item, so that another one put there since
        // stays on. The event is logged either way.
        if (places.IsAssetEquipped(name, slot))
        {
            await places.ClearSlotAsync(slot);
            await avatar.RebuildMoxariAsync();
        }
        AnalyticsReporter.LogEvent(EventName, ("name", name), ("action", nameof(UnequipItem)));
    }

    protected abstract IAssetSlotsController<Texture2DAsset> PlacesOn(UnifiedMoxariController avatar);
}

public sealed class MakeupPresetView : SkinDecorationView<MakeupTemplate>
{
    protected override string? SlotId => Item?.Category.ToString();

    protected override string EventName => CustomizationAnalyticsEvents.MakeupPresetClickEvent;

    protected override IAssetSlotsController<Texture2DAsset> PlacesOn(UnifiedMoxariController avatar) => avatar.Makeup!;
}

public sealed class TattooPresetView : SkinDecorationView<TattooTemplate>
{
    /// <summary>
    /// Depends on the place selected now and not on the item, so one tattoo can be worn at one
    /// place and not at another. Null without a user.
    /// </summary>
    protected override string? SlotId => User?.CurrentSelectedTattooSlot;

    protected override string EventName => CustomizationAnalyticsEvents.TattooPresetClickEvent;

    protected override IAssetSlotsController<Texture2DAsset> PlacesOn(UnifiedMoxariController avatar) => avatar.Tattoos!;
}
