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
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>All that the user can wear of one kind, or of all kinds.</summary>
/// <param name="secondaryDataSource">What belongs to it, such as the colours of hair, in the second picker.</param>
/// <param name="reports">Of a kind that reports in its own words.</param>
public class OutfitCustomizationController(IUserOutfitUiDataProvider clothes, WardrobeSubcategory subcategory,
    CustomizationItemPickerDataSource? secondaryDataSource = null, StepReports? reports = null)
    : PickerStep<OutfitAssetUiData>(clothes, reports ?? new("OutfitCustomization", EnterOutfitEditingEvent, ExitOutfitEditingEvent,
        $"open outfit - {NameOf(subcategory)} category", NameOf(subcategory) + " asset id"), subcategory.CloseView())
{
    protected override string? Category => NameOf(subcategory);

    protected override string? Subject => Category;

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        secondaryDataSource?.Initialize(customizer);
        return base.TryToInitialize(customizer);
    }

    public override void StartCustomization()
    {
        base.StartCustomization();
        ShowBag();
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
        ShowBag();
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

    /// <summary>Among all things, clothes come before the underwear below them.</summary>
    public override int GetCurrentSelectedIndex()
    {
        var first = Category != null ? base.GetCurrentSelectedIndex()
            : FirstWorn(id => ComesOff(id) && !IsUnderwear(id)) is >= 0 and var clothes ? clothes : FirstWorn(ComesOff);
        return first < 0 && CanPick && FindWorn().Any() ? ItemIndex.Unlisted : first;
    }

    public override bool IsSelectedToo(int index) => Category == null && CanPick && IsWorn(Ids[index]);

    public override Task<bool> NoneSelectedAsync(CancellationToken cancellationToken)
    {
        Spans.EndPick();
        // Known once the pick before is taken back, and what that had replaced is there again.
        string[]? worn = null;
        return PickAsync(Undress, () => !Avatar.Outfit!.WantedAssetIds.Intersect(worn ??= FindTakenOff()).Any(), cancellationToken);

        ValueTask<ICommand> Undress()
        {
            foreach (var id in worn!) AnalyticsReporter.LogEvent(NoOutfitSelected, ("AssetId", id));
            return new(new UnequipAvatarOutfitCommand(worn, Avatar));
        }
    }

    /// <summary>Nobody designs the others.</summary>
    protected override bool CanEdit(OutfitAssetUiData item) => item is UgcWearableOutfitAssetUiData && base.CanEdit(item);

    /// <summary>Designs are gone on with, as copies until they are saved.</summary>
    protected override bool? PickAgain(OutfitAssetUiData item)
    {
        if (!CanEdit(item) || !Editor.HasEditingNode) return null;
        EditAsync(item.AssetId, ((UgcWearableOutfitAssetUiData)item).Wearable).Forget();
        return true;
    }

    protected override bool IsWorn(string id) => Avatar.Wears(id);

    protected override ValueTask<ICommand> PutOn(OutfitAssetUiData item) => new(new EquipAvatarOutfitAssetCommand(item.AssetId, Avatar));

    protected override string? ColorOfPictures => subcategory switch
    {
        WardrobeSubcategory.hair => UnifiedMaterialSlot.Hair,
        WardrobeSubcategory.facialHair => UnifiedMaterialSlot.FacialHair,
        _ => null,
    };

    protected override EngineObject? PictureOf(OutfitAssetUiData item) => item.Thumbnail;

    protected override void OnPicked(string id, string name)
    {
        AnalyticsReporter.LogEvent(AssetClickEvent, ("name", id), ("subcategory", Category));
        ShowBag();
    }

    /// <summary>From where it is carried. It may come when the user looks at something else.</summary>
    private void ShowBag()
    {
        if (subcategory == WardrobeSubcategory.bag && Picker.Source == this && CanPick && FindWorn().FirstOrDefault() is { } bag)
            CustomizationContext.CurrentVirtualCameraController?.ActivateVirtualCamera(WardrobeViews.ViewOfBag(bag));
    }

    /// <summary>All clothes, or the one piece of this kind. What couldn't be loaded would come back otherwise.</summary>
    private string[] FindTakenOff()
    {
        // By the list, so that things without a picture come off as well.
        return Category != null && GetCurrentSelectedIndex() is >= 0 and var index ? [Ids[index]] : [.. FindWorn()];
    }

    private IEnumerable<string> FindWorn() => Avatar.Outfit!.WantedAssetIds.Where(id => Category == null ? ComesOff(id) : KindOf(id) == subcategory);

    /// <summary>Also of a design that the user has deleted, whose id doesn't say it.</summary>
    protected static WardrobeSubcategory KindOf(string id)
    {
        if (!Avatar.Outfit!.TryGetEquippedAsset(id, out var worn)) return WardrobeSubcategoryExtensions.FromAssetName(id);
        using (worn) return WardrobeSubcategoryExtensions.FromString(worn.Item!.Metadata.Subcategory);
    }

    /// <summary>
    /// With all clothes. Own designs, whose ids don't say what they are, always do. The underwear that everybody gets who has none would be back
    /// at once.
    /// </summary>
    private static bool ComesOff(string id) =>
        id is not (EquipUnderwearIfNaked.BottomUnderwearId or EquipUnderwearIfNaked.TopUnderwearId) && WardrobeSubcategoryExtensions.FromAssetName(id)
            is not (WardrobeSubcategory.hair or WardrobeSubcategory.facialHair or WardrobeSubcategory.eyebrows or WardrobeSubcategory.eyelashes);

    private static bool IsUnderwear(string id) =>
        WardrobeSubcategoryExtensions.FromAssetName(id) is WardrobeSubcategory.underwearTop or WardrobeSubcategory.underwearBottom;

    private void OnCreateNewRequested()
    {
        var design = CustomizationContext.CurrentCustomizableWearable;
        design.Dispose();
        design.CurrentCategory = Category;
        Editor.GoToCreateItemNode();
    }

    private async Task EditAsync(string id, Wearable stored)
    {
        if (await PassingNotice.UnlessDone("This design can't be opened right now. Please try again.",
            () => CustomizationContext.CurrentCustomizableWearable.OpenAsync(id, stored))) Editor.GoToEditItemNode();
    }

    private static string? NameOf(WardrobeSubcategory subcategory) =>
        subcategory is WardrobeSubcategory.none or WardrobeSubcategory.all ? null : subcategory.ToString();
}
