using System.Numerics;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.UI.Bars;
using Moxaris.UiDataProviders.Outfits;

namespace Moxaris.Closet;

/// <summary>The pieces of the user's closet, of one kind or of all.</summary>
public sealed class UserClosetItemPickerDataSource : ScriptableItemPickerDataSource
{
    /// <summary>Far more than cells can show at a time. Thousands of pictures would fill the memory.</summary>
    private const int MostLoaded = 600;

    private static readonly Vector2 cellSize = new(122, 135);

    private static readonly ItemPickerLayoutConfig layout = new()
    {
        gridLayoutConfig = new()
        {
            columnCount = 3,
            cellSize = cellSize,
            spacing = new(4),
            padding = new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.Gap, BarTemplates.NavBarSpace),
        },
    };

    private IUserClosetUiDataProvider? provider;
    private VisitItems<OutfitAssetUiData>? items;
    private string? category;

    // The places of those whose pictures haven't come yet.
    private readonly HashSet<int> missing = [];

    /// <summary>What the closet can be narrowed to, by the names of the provider's categories.</summary>
    public static IReadOnlyList<TemplateFilter> Filters =>
    [
        .. TemplateFilter.Garments, new("Collectibles", NFTPresetOutfitAssetUiDataProvider.Category, Icon.ToSprite("diamond")),
        // Where nothing can be earned, it would always be empty.
        .. ServiceManager.TryGet<IUserUnlockablesUiDataProvider>() == null ? []
            : (TemplateFilter[])[new("Earned", UserUnlockablesUiDataProvider.Category, Icon.ToSprite("kid_star"))],
    ];

    /// <summary>A piece was chosen. This is told at once, whatever has to be loaded for it.</summary>
    public event Action<OutfitAssetUiData>? ItemChosen;

    /// <summary>A piece was chosen. The others belong to those that somebody designed; the template may not be there now.</summary>
    public event Action<OutfitAssetUiData, Wearable?, WearableTemplate?>? ItemSelected;

    /// <summary>A piece that is on the screen can't be shown.</summary>
    public event Action? PictureMissing;

    public bool IsPictureMissing => missing.Count > 0;

    public List<FilterBarOption> FilterOptions { get; } = [];

    /// <summary>What the picker shows.</summary>
    public IReadOnlyList<string> Ids => items?.Ids ?? [];

    public int CurrentSelectedIndex { get; set; } = ItemIndex.None;

    public async Task Initialize(IUserClosetUiDataProvider uiDataProvider, string? currentCategory)
    {
        Dispose();
        provider = uiDataProvider;
        UpdateCategory(currentCategory);
        FilterOptions.AddRange(Filters.Select(FilterBarOption.Of));
        await uiDataProvider.InitializeAsync([.. Filters.Select(filter => filter.filterText).Where(id => id.Length > 0)]);
    }

    /// <summary>The picker has to ask anew then.</summary>
    public void UpdateCategory(string? category)
    {
        items?.Dispose();
        (items, this.category) = (new(provider!, "UserCloset", MostLoaded), category);
        missing.Clear();
    }

    public override void Dispose()
    {
        items?.Dispose();
        items = null;
        FilterOptions.Clear();
    }

    public override ItemPickerCtaConfig? GetCtaConfig() => null;

    public override ItemPickerLayoutConfig GetLayoutConfig() => layout;

    public override int GetCurrentSelectedIndex() => CurrentSelectedIndex;

    public override Task<int> InitializeAndGetCountAsync() => items?.ListAsync(category) ?? Task.FromResult(0);

    public override ItemPickerCellView GetCellTemplate(int index) => StepTemplates.CellOf(VisitTemplates.TemplateCell);

    public override Vector2 GetCellSize(int index) => cellSize;

    public override async Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        var item = items == null ? null : await items.LoadAsync(index);
        if (cancellationToken.IsCancellationRequested) return false;
        if (item?.Thumbnail != null) missing.Remove(index);
        else if (missing.Add(index)) PictureMissing?.Invoke();
        if (item == null) return false;
        var cell = (UgcTemplateItemPickerCellView)view;
        (cell.Index, cell.Node.Name, cell.thumbnail.Sprite, cell.thumbnail.Enabled) = (index, item.AssetId, item.Thumbnail, item.Thumbnail != null);
        cell.SetNftBadgeActive(item is { IsNftAsset: true, IsEditable: false });
        cell.SetDebuggingAssetLabel(item.AssetId);
        return true;
    }

    public override void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();

    public override async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        if (items?.At(index) is not { } item) return false;
        await SelectAsync(item);
        return true;
    }

    /// <summary>Also finds pieces that no cell has shown yet.</summary>
    /// <param name="assetId">A part of it is enough.</param>
    /// <returns>False when the closet doesn't have it.</returns>
    public async Task<bool> OnItemSelectByAssetID(string assetId)
    {
        var all = provider == null ? null : await provider.GetAllIdsAsync();
        if ((all?.FirstOrDefault(id => id == assetId) ?? all?.FirstOrDefault(id => id.Contains(assetId, StringComparison.OrdinalIgnoreCase))) is not { } id)
            return false;
        using var piece = await provider!.GetDataAsync(id);
        if (piece.Item is not { } item) return false;
        await SelectAsync(item);
        return true;
    }

    public Task<WearableTemplate?> GetWearableTemplate(UgcWearableOutfitAssetUiData uiData) =>
        UgcWearableTemplateFactory.GetWearableTemplateAsync(uiData.Wearable.TemplateId);

    private async Task SelectAsync(OutfitAssetUiData item)
    {
        ItemChosen?.Invoke(item);
        if (ItemSelected == null) return;
        var design = item as UgcWearableOutfitAssetUiData;
        var template = design == null ? null : await GetWearableTemplate(design);
        ItemSelected?.Invoke(item, design?.Wearable, template);
    }
}
