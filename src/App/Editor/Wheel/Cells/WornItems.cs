/*
 * Answers whether an avatar wears an item, and under which name and slot it knows a colour. Wears
 * picks the controller by the item's type; a missing controller gives null, which the comparison
 * with true turns into false. The order of its cases counts: makeup and skin colours are taken out
 * before the general MaterialDataContainer case. ColorPresetView loads with the same AssetName and
 * SlotId, so a change to either has to suit both loading and checking.
 */
using Moxaris.Components.Avatars;
using Moxaris.Models;
using Moxaris.WardrobeAssets;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>How an avatar knows what the wheel offers.</summary>
internal static class WornItems
{
    /// <param name="tattooSlot">The place that tattoos are chosen for.</param>
    public static bool Wears(this UnifiedMoxariController avatar, object item, string? tattooSlot) => true == item switch
    {
        WardrobeAsset piece => avatar.Wears(piece.AssetName),
        BlendShapeDataContainer shape => avatar.BlendShapes?.IsAssetEquipped(shape.BlendShapeIdentifier),
        MakeupTemplate makeup => avatar.Makeup?.IsAssetEquipped(makeup.Name, makeup.Category.ToString()),
        TattooTemplate tattoo => avatar.Tattoos?.IsAssetEquipped(tattoo.Name, tattooSlot),
        MaterialDataMakeupColor color => avatar.MakeupColors?.IsAssetEquipped(color.Name, color.SlotId()) == true || avatar.IsMakeupColorEquipped(color),
        MaterialDataSkinContainer or MaterialDataIconColor => avatar.Skin?.IsColorEquipped(((MaterialDataContainer)item).AssetName()),
        MaterialDataContainer color => avatar.Materials?.IsAssetEquipped(color.Name, color.SlotId()),
        // Whole faces are only a start: their parts can be changed one by one.
        _ => false,
    };

    /// <summary>
    /// Plain icon colours go by MaterialName, makeup colours and the rest by Name. Wears reads Name
    /// directly in the cases where both are the same.
    /// </summary>
    public static string AssetName(this MaterialDataContainer color) =>
        color is MaterialDataIconColor and not MaterialDataMakeupColor ? color.MaterialName : color.Name;

    /// <summary>What of the avatar gets the colour.</summary>
    public static string? SlotId(this MaterialDataContainer color) => color switch
    {
        MaterialDataMakeupColor makeup => makeup.MakeupPresetCategory.ToString(),
        MaterialDataSkinContainer or MaterialDataIconColor => UnifiedMaterialSlot.Skin,
        MaterialDataHairContainer => UnifiedMaterialSlot.Hair,
        MaterialDataFacialHairContainer => UnifiedMaterialSlot.FacialHair,
        MaterialDataEyeContainer => UnifiedMaterialSlot.Eyes,
        MaterialDataEyeBrowContainer => UnifiedMaterialSlot.Eyebrows,
        _ => null,
    };
}
