/*
 * Passes a long press on a picker cell to OnLongPress, and shows editableView while the cell is
 * both editable and selected.
 */
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>A cell that does more when it is held. Only the selected one can be.</summary>
public sealed class LongPressCellView : ItemPickerCellView
{
    [Authored] public Image thumbnail = null!;

    /// <summary>Says that holding the cell helps.</summary>
    [Authored] public Node editableView = null!;

    private bool isEditable;

    public Action<LongPressCellView>? OnLongPress { get; set; }

    public void SetShowEditableIcon(bool isEditable)
    {
        this.isEditable = isEditable;
        // An unselected cell just keeps the flag, and OnSelectionChanged shows the view once it is
        // selected.
        if (_selectedView.IsActive) editableView.IsActive = isEditable;
    }

    public override void OnInitialize()
    {
        _button.enableLongPress = true;
        // Removed first, so that initialising a cell again doesn't report one press twice.
        _button.onLongPress.Remove(InvokeLongPress);
        _button.onLongPress.Add(InvokeLongPress);
    }

    public override void OnDispose()
    {
        editableView.IsActive = false;
        _button.onLongPress.Remove(InvokeLongPress);
    }

    public override void OnSelectionChanged(bool isSelected) => editableView.IsActive = isEditable && isSelected;

    private void InvokeLongPress() => OnLongPress?.Invoke(this);
}
