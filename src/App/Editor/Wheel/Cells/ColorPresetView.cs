/*
 * Draws a colour as a swatch and puts it on the avatar when tapped. Each Bind builds a new
 * material for the swatch, with shader and colours chosen by the kind of item. A tap reaches
 * EquipItem through the base class; it loads the colour through the makeup, skin or general
 * materials controller and reports it to analytics only once Change has gone through.
 */
using Moxaris.Components.Avatars;
using Moxaris.Models;
using Moxaris.UiDataProviders.ColorPresets;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>A colour, drawn as a swatch that looks like what the avatar then has.</summary>
public sealed class ColorPresetView : EquippableView<MaterialDataContainer>
{
    [Authored] public Color MaterialBorderColor = Color.White;

    /// <summary>
    /// Owned by this view: replaced on each Bind and destroyed with the view. Unbind leaves it in
    /// place.
    /// </summary>
    private Material? material;

    public override string? AssetName => Item?.AssetName();

    public override void Bind(MaterialDataContainer item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        ShowSwatch(item);
        RefreshView();
    }

    /// <summary>
    /// The base RefreshView doesn't touch these two nodes, so setting them once is enough while
    /// nobody calls ShowItemImage or ShowPlaceholder.
    /// </summary>
    protected override void OnInitialized() => (ItemImage.Node.IsActive, PlaceholderImage.Node.IsActive) = (true, false);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        material?.Destroy();
    }

    protected override async Task EquipItem(UnifiedMoxariController avatar)
    {
        var (item, id, slot) = (Item, AssetName, Item.SlotId());
        // Makeup is tested first, then the skin slot; the rest goes to Materials. A hair colour,
        // for example, has the slot Hair and so ends in the last branch.
        await Change(avatar, id, () => item is MaterialDataMakeupColor ? avatar.MakeupColors!.LoadAndEquipAssetAsync(id, slot)
            : slot == UnifiedMaterialSlot.Skin ? avatar.Skin!.LoadAndSetSkinColorAsync(id)
            : avatar.Materials!.LoadAndEquipAssetAsync(id, slot));
        AnalyticsReporter.LogEvent(EventOf(item), ("name", item.Name));
    }

    private static string EventOf(MaterialDataContainer color) => color switch
    {
        MaterialDataMakeupColor => CustomizationAnalyticsEvents.MakeupColorPresetClickEvent,
        MaterialDataEyeContainer => CustomizationAnalyticsEvents.EyeColorPresetClickEvent,
        MaterialDataEyeBrowContainer => CustomizationAnalyticsEvents.EyeBrowColorPresetClickEvent,
        MaterialDataHairContainer => CustomizationAnalyticsEvents.HairColorPresetClickEvent,
        MaterialDataFacialHairContainer => CustomizationAnalyticsEvents.FacialHairColorPresetClickEvent,
        _ => CustomizationAnalyticsEvents.SkinColorPresetClickEvent,
    };

    private void ShowSwatch(MaterialDataContainer color)
    {
        material?.Destroy();
        var hair = color is MaterialDataHairContainer or MaterialDataFacialHairContainer ? color.TargetMaterial : null;
        // False for anything but hair and facial hair, since hair is null then. Hair whose
        // material lacks the first lock colour falls through to the three rings.
        var hasLocks = Swatch.HasFourColors && hair?.HasProperty(Swatch.HairColors[0]) == true;
        ItemImage.Material = material = new(hasLocks ? Swatch.FourColors : Swatch.Rings);
        switch (color)
        {
            case MaterialDataMakeupColor makeup: Swatch.SetTwoRings(material, makeup.IconColor, makeup.IconColor2, makeup.IconColor3); break;
            case MaterialDataIconColor icon: SetDisc(icon.IconColor); break;
            case MaterialDataSkinContainer skin: SetDisc(skin.IconColor); break;
            case MaterialDataEyeBrowContainer brow: SetDisc(brow.IconColor); break;
            case MaterialDataEyeContainer eye:
                Swatch.SetTwoRings(material, Swatch.Opaque(eye.InnerIconColor), Swatch.Opaque(eye.OuterIconColor), MaterialBorderColor); break;
            case { } when hasLocks:
                Swatch.SetHair(material, hair);
                // The first two locks lie the other way round than in the editor's swatches.
                material.SetColor("_ColorR", hair!.GetColor("_ColorG"));
                // Both colours are read from the hair's own material and not from the swatch, so
                // the write above doesn't spoil this swap.
                material.SetColor("_ColorG", hair.GetColor("_ColorR"));
                break;
            default:
                Swatch.SetThreeRings(material, hair);
                material.SetColor("_BorderColor", MaterialBorderColor);
                break;
        }

        void SetDisc(Color shown)
        {
            Swatch.SetSkin(material, Swatch.Opaque(shown));
            // Set after SetSkin, so that the border colour stands whatever that wrote.
            material.SetColor("_MidColor", MaterialBorderColor);
        }
    }
}
