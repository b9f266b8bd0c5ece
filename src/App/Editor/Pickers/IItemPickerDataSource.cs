using System.Numerics;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>What stands for an item where it is none of the list.</summary>
public static class ItemIndex
{
    public const int None = -1;

    /// <summary>There is one, but the list doesn't have it.</summary>
    public const int Unlisted = -2;
}

/// <summary>
/// What a picker shows, and what choosing does. Several pickers may show the same source at once, each with cells and a
/// selection of its own.
/// </summary>
public interface IItemPickerDataSource
{
    /// <summary>Nothing, when there is no button in front of the items.</summary>
    ItemPickerCtaConfig? GetCtaConfig();

    /// <summary>Nothing keeps the picker's own layout.</summary>
    ItemPickerLayoutConfig? GetLayoutConfig();

    /// <summary>The item that is applied now, or an <see cref="ItemIndex"/>. Asked often, so it has to be quick.</summary>
    int GetCurrentSelectedIndex();

    /// <summary>Whether the item is applied beside that one, where several can be.</summary>
    bool IsSelectedToo(int index) => false;

    Task<int> InitializeAndGetCountAsync();

    /// <summary>Also the key under which the cell is kept for others. The first one's placeholder stands for all items until they are known.</summary>
    ItemPickerCellView GetCellTemplate(int index);

    /// <summary>Counts in rows and columns; the cells of a grid are all alike.</summary>
    Vector2 GetCellSize(int index);

    /// <summary>Applies the item. False puts the selection back to where it was.</summary>
    /// <param name="cancellationToken">A newer choice has begun, or the picker shows something else.</param>
    Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken);

    /// <summary>Fills a cell and sets its index. False leaves it a placeholder.</summary>
    Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken);

    /// <summary>Lets go of what the cell shows, at once. The source may be shorter by now than the index.</summary>
    void DisposeCellViewAsync(ItemPickerCellView view, int index);
}

/// <summary>A source that is kept among an editor's content.</summary>
public abstract class ScriptableItemPickerDataSource : DataAsset, IItemPickerDataSource
{
    public ItemPickerLayoutConfig _layoutConfig = new();

    public abstract void Dispose();

    public abstract ItemPickerCtaConfig? GetCtaConfig();

    public virtual ItemPickerLayoutConfig? GetLayoutConfig() => _layoutConfig;

    public abstract int GetCurrentSelectedIndex();

    public abstract Task<int> InitializeAndGetCountAsync();

    public abstract Vector2 GetCellSize(int index);

    public abstract ItemPickerCellView GetCellTemplate(int index);

    public abstract Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken);

    public abstract Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken);

    public abstract void DisposeCellViewAsync(ItemPickerCellView view, int index);
}

/// <summary>
/// The source of an editing step, which initialises it with itself, starts it before it shows the picker, and stops it
/// after it has hidden that.
/// </summary>
public abstract class CustomizationItemPickerDataSource : ScriptableItemPickerDataSource
{
    public Customizer? _Customizer { get; set; }

    public void Initialize(Customizer customizer)
    {
        _Customizer = customizer;
        OnInitialized();
    }

    public abstract void OnInitialized();

    public abstract void StartCustomization();

    public abstract void StopCustomization();
}
