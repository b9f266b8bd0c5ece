using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Looks.Customization.Commands;
using Moxaris.Models;
using Moxaris.UiDataProviders.Outfits;

namespace Moxaris.Customization.PluroEditor;

/// <summary>Beards, and their colours beside them.</summary>
public sealed class BeardCustomizationController(IUserOutfitUiDataProvider clothes, CustomizationItemPickerDataSource colors)
    : OutfitCustomizationController(clothes, WardrobeSubcategory.facialHair, colors)
{
    /// <summary>The first one has the colour of the hair, unless people have chosen one for it.</summary>
    protected override async ValueTask<ICommand> PutOn(OutfitAssetUiData item)
    {
        var beard = await base.PutOn(item);
        if (GetCurrentSelectedIndex() != ItemIndex.None
            || Avatar.Materials!.GetWantedAssetId(UnifiedMaterialSlot.FacialHair) != UnifiedDefaults.DefaultFacialHairColor
            // Colours that people have mixed are for hair only.
            || Avatar.Materials.GetWantedAssetId(UnifiedMaterialSlot.Hair) is not { } hair
            || !hair.StartsWith("HairMaterialData_", StringComparison.Ordinal)) return beard;
        return new CommandGroup(beard, new ModifyAvatarMaterialCommand("Facial" + hair, UnifiedMaterialSlot.FacialHair, Avatar));
    }

    protected override void OnPicked(string id, string name)
    {
        base.OnPicked(id, name);
        Editor.View.SecondaryItemPicker.MarkAnew();
    }
}
