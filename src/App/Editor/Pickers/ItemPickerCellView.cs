using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>The cell of one item: a placeholder until the source has filled it.</summary>
public abstract class ItemPickerCellView : Component
{
    [Authored] public MoxarisButton _button = null!;

    /// <summary>The item that is shown. The source sets it when it fills the cell.</summary>
    public int Index { get; set; } = -1;
}
