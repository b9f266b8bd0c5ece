/*
 * Feeds the colour row of an item picker from the controller's Colors, with one extra cell in
 * front for a custom colour. That cell shifts everything by one: cell 0 leads to the custom
 * colour, and cell i shows Colors[i - 1]. A press goes to the controller first, and the selection
 * moves only after it has accepted the colour.
 */
using System.Numerics;
using Moxaris.Customization.Framework.ItemPicker;

namespace Moxaris.Customization.Designer;

/// <summary>A row of colours, behind a cell that leads to all others.</summary>
public sealed class UgcColorsItemPickerDataSource(IColorPickerController controller,
    ItemPickerLayoutConfig layoutConfig, GenericItemPickerCellView cellViewTemplate, Sprite customColor)
    : IItemPickerDataSource
{
    /// <summary>
    /// A cell index, not an index into Colors: the third colour is 2 + 1 = 3, and a colour that
    /// isn't found gives -1 + 1 = 0.
    /// </summary>
    private int selectedColorIndex;

    /// <summary>One that isn't in the row marks the first cell.</summary>
    public void SetSelectedColor(Color color) => selectedColorIndex = controller.Colors.ToList().IndexOf(color) + 1;

    public void SetNoColorSelected() => selectedColorIndex = ItemIndex.None;

    public ItemPickerCtaConfig? GetCtaConfig() => null;

    public ItemPickerLayoutConfig? GetLayoutConfig() => layoutConfig;

    public int GetCurrentSelectedIndex() => selectedColorIndex;

    public Task<int> InitializeAndGetCountAsync() => Task.FromResult(controller.Colors.Count + 1);

    public ItemPickerCellView GetCellTemplate(int index) => cellViewTemplate;

    public Vector2 GetCellSize(int index) => StyleCells.Size;

    public Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        if (view is not GenericItemPickerCellView cell) return Task.FromResult(false);
        var color = index == 0 ? Color.White : controller.Colors[index - 1];
        (cell.Index, cell.Node.Name) = (index, index == 0 ? "Any" : color.ToHex());
        cell.SetIsEditable(false);
        (cell.thumbnail.Sprite, cell.thumbnail.Color) = (index == 0 ? customColor : null, color);
        return Task.FromResult(true);
    }

    public async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        if (index == 0)
        {
            // The selection stays where it was; SetSelectedColor moves it once a colour is known.
            controller.OnCustomColorSelected();
            return true;
        }
        if (wasSelected) return true;
        // A refusal leaves selectedColorIndex alone, so the old mark stays right.
        if (!await controller.OnColorSelectedAsync(controller.Colors[index - 1])) return false;
        selectedColorIndex = index;
        return true;
    }

    public void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();
}
