using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.CustomWearables.Model;
using Moxaris.Looks.Customization.Commands;
using Moxaris.Models;
using Moxaris.Stage;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.PluroEditor;

/// <summary>All that the user can wear of one kind, or of all kinds.</summary>
/// <param name="secondaryDataSource">What belongs to it, such as the colours of hair, in the second picker.</param>
/// <param name="reports">Of a kind that reports in its own words.</param>
public class OutfitCustomizationController(IUserOutfitUiDataProvider clothes, WardrobeSubcategory subcategory, MoxarisVirtualCameraCatalog? camera = null,
    CustomizationItemPickerDataSource? secondaryDataSource = null, StepReports? reports = null)
    : PickerStep<OutfitAssetUiData>(clothes, reports ?? new("OutfitCustomization", "EnterOutfitEditingEvent", "ExitOutfitEditingEvent",
        $"open outfit - {NameOf(subcategory)} category", NameOf(subcategory) + " asset id"), camera)
{
    protected override string? Category => NameOf(subcategory);

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        secondaryDataSource?.Initialize(customizer);
        return base.TryToInitialize(customizer);
    }

    public override void StartCustomization()
    {
        base.StartCustomization();
        secondaryDataSource?.StartCustomization();
    }

    public override void StopCustomization()
    {
        secondaryDataSource?.StopCustomization();
        base.StopCustomization();
    }

    public override void OnUndoRedo()
    {
        base.OnUndoRedo();
        if (secondaryDataSource != null) Editor.View.SecondaryItemPicker.RefreshSelection();
    }

    public override void Dispose()
    {
        base.Dispose();
        secondaryDataSource?.Dispose();
    }

    /// <summary>A new one can be made where the editor leads on to that.</summary>
    public override ItemPickerCtaConfig GetCtaConfig() =>
        new(Editor.HasCreateNode ? CTAButtonType.NoneAndNewCTA : CTAButtonType.SingleNoneCTA, NoneSelectedAsync, OnCreateNewRequested);

    /// <summary>Goes by the list, so that things without a picture come off as well.</summary>
    public override Task<bool> NoneSelectedAsync(CancellationToken cancellationToken)
    {
        var index = GetCurrentSelectedIndex();
        if (index < 0) return Task.FromResult(false);
        var worn = Ids[index];
        Spans.EndPick();
        AnalyticsReporter.LogEvent("NoOutfitSelected", ("AssetId", worn));
        return PickAsync(() => new(new UnequipAvatarOutfitCommand(worn, Avatar)), () => !IsWorn(worn), canBeUndone: true, cancellationToken);
    }

    /// <summary>Designs are gone on with, as copies until they are saved.</summary>
    protected override bool? PickAgain(OutfitAssetUiData item)
    {
        if (item is not UgcWearableOutfitAssetUiData { IsEditable: true } design) return base.PickAgain(item);
        if (!Editor.HasEditingNode) return null;
        EditAsync(design.AssetId, design.Wearable).Forget();
        return true;
    }

    protected override bool IsWorn(string id) => Avatar.Outfit?.IsAssetEquipped(id) == true;

    protected override ValueTask<ICommand> PutOn(OutfitAssetUiData item) => new(new EquipAvatarOutfitAssetCommand(item.AssetId, Avatar));

    protected override string? ColorOfPictures => subcategory switch
    {
        WardrobeSubcategory.hair => UnifiedMaterialSlot.Hair,
        WardrobeSubcategory.facialHair => UnifiedMaterialSlot.FacialHair,
        _ => null,
    };

    protected override EngineObject? PictureOf(OutfitAssetUiData item) => item.Thumbnail;

    protected override void ReportPick(string id, string name) => AnalyticsReporter.LogEvent("AssetClickEvent", ("name", id), ("subcategory", Category));

    private void OnCreateNewRequested()
    {
        var design = CustomizationContext.CurrentCustomizableWearable;
        design.Dispose();
        design.CurrentCategory = Category;
        Editor.GoToCreateItemNode();
    }

    private async Task EditAsync(string id, Wearable stored)
    {
        if (await CustomizationContext.CurrentCustomizableWearable.OpenAsync(id, stored)) Editor.GoToEditItemNode();
        else PassingNotice.ShowError("This design can't be opened right now. Please try again.");
    }

    private static string? NameOf(WardrobeSubcategory subcategory) =>
        subcategory is WardrobeSubcategory.none or WardrobeSubcategory.all ? null : subcategory.ToString();
}
