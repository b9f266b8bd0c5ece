/*
 * Offers ready-made colours of skin, make-up, hair, beard, eyes or brows, and turns a pick into a
 * command that can be undone. WordsOf resolves the main type and subcategory once into a slot and
 * an analytics event, and the step's checks, commands and logging go by these. The data source
 * holds such a step with isSecond set and forwards the picker's calls to it, so both pickers share
 * the same rules.
 */
using System.Numerics;
using Moxaris.ColorPresetManager;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Looks.Customization.Commands;
using Moxaris.MakeupPresets;
using Moxaris.Stage;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.ColorPresets;
using static Moxaris.Core.CustomizationAnalyticsEvents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>Ready-made colours of one thing.</summary>
/// <param name="subcategory">A <see cref="MakeupPresetCategory"/> or <see cref="ColorPresetCategory"/>, by its name.</param>
/// <param name="isSecond">Shown in the second picker, beside what has the colour.</param>
public sealed class ColorPresetCustomizationController(IAssetUiDataProvider<ColorPresetUiData> provider,
    ColorMainTypes mainType, string subcategory, MoxarisVirtualCameraCatalog camera, bool isSecond = false)
    : PickerStep<ColorPresetUiData>(provider, new("ColorPresetCustomization", ColorPresetCustomizationStarted, ColorPresetCustomizationStopped), camera)
{
    /// <summary>
    /// Resolved while the step is constructed, so an unknown subcategory throws there and not at
    /// the first pick. Dna with "HairColor", for example, gives UnifiedMaterialSlot.Hair and
    /// HairColorPresetClickEvent. Skin doesn't parse its subcategory.
    /// </summary>
    private readonly (string Slot, string Event) words = WordsOf(mainType, subcategory);

    protected override ScrollingItemPicker Picker => isSecond ? Editor.View.SecondaryItemPicker : base.Picker;

    protected override string Category => subcategory;

    /// <summary>
    /// The test for the second picker comes first, so even eye colours give null there. Otherwise
    /// hair, beard and make-up other than eyeshadow fall through to the face.
    /// </summary>
    protected override string? Subject => isSecond || mainType == ColorMainTypes.Skin ? null
        : words.Slot is UnifiedMaterialSlot.Eyes or UnifiedMaterialSlot.Eyebrows or nameof(MakeupPresetCategory.Eyeshadow) ? RevealSubject.Eyes
        : RevealSubject.Face;

    protected override ItemPickerLayoutConfig Layout => isSecond ? StepLayouts.SecondColors : StepLayouts.Colors;

    protected override ItemPickerCellView Cell => StepTemplates.CellOf(StepTemplates.ColorCell);

    public override ItemPickerCtaConfig? GetCtaConfig() => null;

    /// <summary>Make-up of a stored avatar has colours without a name, so all are needed to find them.</summary>
    public override async Task<int> InitializeAndGetCountAsync()
    {
        var count = await base.InitializeAndGetCountAsync();
        // IsWorn asks the make-up item itself whether the avatar wears it, and an id for which
        // ItemOf gives no such item counts as not worn.
        if (mainType == ColorMainTypes.Makeup) await LoadAllAsync();
        return count;
    }

    /// <summary>There are no colours of nothing.</summary>
    public override void OnUndoRedo()
    {
        // Undo may have taken off the make-up whose colours are shown. The comparison with false
        // matters: without a make-up controller the result is null, and the base handles it.
        if (mainType == ColorMainTypes.Makeup && Avatar.Makeup?.IsSlotEquipped(words.Slot) == false) Editor.GoBack(1);
        else base.OnUndoRedo();
    }

    /// <summary>
    /// A missing controller gives null, which the final comparison turns into not worn. Make-up
    /// matches by id in its slot or, failing that, by the item's own IsWornBy. The last arm means
    /// Makeup alone, as WordsOf has already thrown for other types.
    /// </summary>
    protected override bool IsWorn(string id) => mainType switch
    {
        ColorMainTypes.Skin => Avatar.Skin?.IsColorEquipped(id),
        ColorMainTypes.Dna => Avatar.Materials?.IsAssetEquipped(id),
        _ => Avatar.MakeupColors?.IsAssetEquipped(id, words.Slot) == true || (ItemOf(id) as MakeupColorPresetUiData)?.IsWornBy(Avatar) == true,
    } == true;

    /// <summary>
    /// Each command reads in its constructor what the avatar has now, for undo, so it has to be
    /// made before the colour changes.
    /// </summary>
    protected override ValueTask<ICommand> PutOn(ColorPresetUiData item) => new(mainType switch
    {
        ColorMainTypes.Skin => new ModifyAvatarSkinColorCommand(item.AssetId, Avatar),
        ColorMainTypes.Dna => new ModifyAvatarMaterialCommand(item.AssetId, words.Slot, Avatar),
        _ => new ModifyAvatarMakeupColorCommand(item.AssetId, words.Slot, Avatar),
    });

    /// <summary>
    /// The cast holds only as long as Cell hands out a GenericItemPickerCellView, so change both
    /// together.
    /// </summary>
    protected override void Fill(ItemPickerCellView view, ColorPresetUiData item) => ((GenericItemPickerCellView)view).thumbnail.Material = item.GetMaterial();

    protected override bool? PickAgain(ColorPresetUiData item)
    {
        // The second picker doesn't navigate when a colour is picked again; only the step with its
        // own page goes on to editing the item.
        if (isSecond) return null;
        Editor.GoToEditItemNode();
        return true;
    }

    protected override void OnPicked(string id, string name) => AnalyticsReporter.LogEvent(words.Event, ("name", name));

    /// <exception cref="ArgumentException">The avatar has nothing with such colours.</exception>
    private static (string Slot, string Event) WordsOf(ColorMainTypes mainType, string subcategory) => mainType switch
    {
        ColorMainTypes.Skin => ("", SkinColorPresetClickEvent),
        ColorMainTypes.Makeup => (Enum.Parse<MakeupPresetCategory>(subcategory).ToString(), MakeupColorPresetClickEvent),
        ColorMainTypes.Dna => Enum.Parse<ColorPresetCategory>(subcategory) switch
        {
            ColorPresetCategory.EyeColor => (UnifiedMaterialSlot.Eyes, EyeColorPresetClickEvent),
            ColorPresetCategory.EyeBrowColor => (UnifiedMaterialSlot.Eyebrows, EyeBrowColorPresetClickEvent),
            ColorPresetCategory.FacialHairColor => (UnifiedMaterialSlot.FacialHair, FacialHairColorPresetClickEvent),
            ColorPresetCategory.HairColor => (UnifiedMaterialSlot.Hair, HairColorPresetClickEvent),
            _ => throw new ArgumentOutOfRangeException(nameof(subcategory), subcategory, null),
        },
        _ => throw new ArgumentOutOfRangeException(nameof(mainType), mainType, null),
    };
}

/// <summary>The same colours for the second picker of another step.</summary>
public sealed class ColorPresetItemPickerDataSource(IAssetUiDataProvider<ColorPresetUiData> provider,
    ColorMainTypes mainType, string subcategory, MoxarisVirtualCameraCatalog camera)
    : CustomizationItemPickerDataSource
{
    private readonly ColorPresetCustomizationController colors = new(provider, mainType, subcategory, camera, isSecond: true);

    /// <summary>
    /// Needs _Customizer to be set by now. Nothing waits for the initialization here, so it may
    /// still be going on when this returns.
    /// </summary>
    public override void OnInitialized() => colors.TryToInitialize(_Customizer!).Forget();

    public override void StartCustomization() => colors.StartCustomization();

    public override void StopCustomization() => colors.StopCustomization();

    public override void Dispose() => colors.Dispose();

    public override ItemPickerCtaConfig? GetCtaConfig() => colors.GetCtaConfig();

    public override ItemPickerLayoutConfig GetLayoutConfig() => colors.GetLayoutConfig();

    public override int GetCurrentSelectedIndex() => colors.GetCurrentSelectedIndex();

    public override Task<int> InitializeAndGetCountAsync() => colors.InitializeAndGetCountAsync();

    public override Vector2 GetCellSize(int index) => colors.GetCellSize(index);

    /// <summary>
    /// Has to come from the same step that fills the cells, because its Fill casts the view to the
    /// type of this template.
    /// </summary>
    public override ItemPickerCellView GetCellTemplate(int index) => colors.GetCellTemplate(index);

    public override Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken) =>
        colors.OnItemClickedAsync(index, clickedCell, wasSelected, cancellationToken);

    public override Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken) =>
        colors.InitializeCellViewAsync(view, index, isSelected, cancellationToken);

    public override void DisposeCellViewAsync(ItemPickerCellView view, int index) => colors.DisposeCellViewAsync(view, index);
}
