/*
 * Feeds the picker with garment templates and makes a fresh design of the one that is clicked.
 * Initialize sets up the sprites, the list and the filter options; UpdateCategory then swaps the
 * list for a new one, which the picker reads by InitializeAndGetCountAsync and fills cell by cell.
 * A click loads the template, validates a new wearable against it, opens that in the shared
 * current design and only then raises TemplateSelected. The list object doubles as a token: work
 * that began on a former list drops its result.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Models;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>The garments that one can begin with, of one kind or of all. Picking one makes a new design of it.</summary>
public sealed class UgcTemplatesItemPickerDataSource(IAssetUiDataProvider<UgcTemplateOutfitAssetUiData> provider, ICustomWearableService designing)
    : ScriptableItemPickerDataSource
{
    /// <summary>
    /// The root of VisitTemplates.TemplateCell has the same size; change both together.
    /// </summary>
    private static readonly Vector2 cellSize = new(122, 135);

    private static readonly ItemPickerLayoutConfig layout = new()
    {
        gridLayoutConfig = new()
        {
            columnCount = 3,
            cellSize = cellSize,
            spacing = new(4),
            padding = new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.Gap, VisitTemplates.AcceptSpace),
        },
    };

    /// <summary>
    /// Null before Initialize and after Dispose, when the picker gets a count of zero and no cells.
    /// </summary>
    private VisitItems<UgcTemplateOutfitAssetUiData>? items;
    private SpriteCache? sprites;
    private string? category;

    /// <summary>The design has just become a new one.</summary>
    public event Action? TemplateSelected;

    /// <summary>What was picked can't be had: the design is still the one before.</summary>
    public event Action? TemplateMissing;

    public List<FilterBarOption> FilterOptions { get; } = [];

    public int CurrentSelectedIndex { get; set; } = ItemIndex.None;

    public IAssetUiDataProvider<UgcTemplateOutfitAssetUiData> Provider => provider;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    /// <param name="currentCategory">Null or empty for everything.</param>
    public void Initialize(string? currentCategory)
    {
        // Makes a second Initialize possible: without it the filter options would be appended to
        // those already there, and the former sprites would stay undisposed.
        Dispose();
        sprites = new();
        UpdateCategory(currentCategory);
        FilterOptions.AddRange(TemplateFilter.Garments.Select(FilterBarOption.Of));
    }

    /// <summary>The picker has to ask anew then.</summary>
    public void UpdateCategory(string? category)
    {
        // The new list also makes clicks that are still loading from the former one unwanted, see
        // IsWanted. The selection is reset because an index means another item in another list.
        items?.Dispose();
        (items, this.category, CurrentSelectedIndex) = (new(provider, "UgcTemplates"), category, ItemIndex.None);
    }

    /// <summary>
    /// Can be called repeatedly, as the fields are null afterwards. The options are cleared in
    /// place, so whoever holds the list sees it empty.
    /// </summary>
    public override void Dispose()
    {
        sprites?.Dispose();
        items?.Dispose();
        (sprites, items) = (null, null);
        FilterOptions.Clear();
    }

    public override ItemPickerCtaConfig? GetCtaConfig() => null;

    public override ItemPickerLayoutConfig GetLayoutConfig() => layout;

    public override int GetCurrentSelectedIndex() => CurrentSelectedIndex;

    /// <summary>
    /// An empty category, which is the id of the chip for everything, becomes null here, and so
    /// does a missing one.
    /// </summary>
    public override Task<int> InitializeAndGetCountAsync() => items?.ListAsync(string.IsNullOrEmpty(category) ? null : category) ?? Task.FromResult(0);

    public override ItemPickerCellView GetCellTemplate(int index) => StepTemplates.CellOf(VisitTemplates.TemplateCell);

    public override Vector2 GetCellSize(int index) => cellSize;

    public override async Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        // Cancellation is looked at after the wait, so that an item that arrives late isn't
        // written into a cell that is no longer meant for it. Dispose can run during the wait too,
        // hence the null check on the sprites below.
        if (items == null || await items.LoadAsync(index) is not { } item || cancellationToken.IsCancellationRequested) return false;
        var cell = (UgcTemplateItemPickerCellView)view;
        (cell.Index, cell.Node.Name, cell.thumbnail.Sprite) = (index, item.AssetId, sprites?.GetSprite(item.Thumbnail));
        cell.SetIsEditable(item.UgcType == AvatarUgcWearableType.Generative);
        cell.SetDebuggingAssetLabel(item.AssetId);
        return true;
    }

    public override void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();

    public override async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        // Held on to for the whole click, since the field can change while the template loads.
        var listed = items;
        if (listed?.At(index) is not { } item) return false;
        var template = await PassingNotice.UnlessDone(
            "This one can't be loaded right now.", () => UgcWearableTemplateFactory.GetWearableTemplateAsync(item.AssetId), IsWanted);
        // Neither event is raised for a click that was overtaken, and the current design stays
        // untouched.
        if (!IsWanted()) return false;
        if (template == null)
        {
            TemplateMissing?.Invoke();
            return false;
        }
        var wearable = new Wearable { TemplateId = UgcTemplate.AddressOf(template.TemplateId) };
        designing.Validator.ValidateWearable(wearable, template, validateSubModels: true);
        // Opened without a wearable id, as it doesn't come from a saved wearable. The category
        // follows the chip and the subcategory the item: with no filter, a hat gives "all" and the
        // hat's own subcategory.
        Design.Open(wearable, template, wearableId: null);
        (Design.CurrentCategory, Design.CurrentSubcategory) = (string.IsNullOrEmpty(category) ? nameof(WardrobeSubcategory.all) : category, item.Subcategory);
        // Set before the event, so that listeners already find the new selection.
        CurrentSelectedIndex = index;
        Report(item);
        TemplateSelected?.Invoke();
        return true;

        // Compares the list objects themselves, so choosing the same category again also makes a
        // running click unwanted.
        bool IsWanted() => !cancellationToken.IsCancellationRequested && listed == items;
    }

    private static void Report(UgcTemplateOutfitAssetUiData item)
    {
        // Basic garments have an event of their own; those of any other type count as generative.
        AnalyticsReporter.LogEvent(
            item.UgcType == AvatarUgcWearableType.Basic
                ? CustomizationAnalyticsEvents.BasicWearableTemplateClickEvent : CustomizationAnalyticsEvents.GenerativeWearableTemplateClickEvent,
            ("templateName", item.AssetId), ("category", item.Slot), ("subcategory", item.Subcategory));
    }
}

/// <summary>A garment to begin with. Those that are made of pieces have a mark.</summary>
public sealed class UgcTemplateItemPickerCellView : ItemPickerCellView
{
    [Authored] public Image thumbnail = null!;
    [Authored] public Node _editableView = null!;

    public void SetIsEditable(bool isEditable) => _editableView.IsActive = isEditable;

    /// <summary>
    /// Takes the mark off again, so that a cell that is used anew doesn't start with that of its
    /// former item.
    /// </summary>
    public override void OnDispose() => SetIsEditable(false);
}
