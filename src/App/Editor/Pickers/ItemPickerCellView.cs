using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.ItemPicker;

public enum ItemCellState { NotInitialized = 0, Initialized = 1 }

/// <summary>The cell of one item: a placeholder until the source has filled it. Pickers use it again for other items.</summary>
public class ItemPickerCellView : Component
{
    [Authored] public MoxarisButton _button = null!;

    /// <summary>Shown while a click on the cell is being applied.</summary>
    [Authored] public Node _processingBadge = null!;
    [Authored] public Node _selectedView = null!;

    /// <summary>The content.</summary>
    [Authored] public Node _initializedView = null!;
    [Authored] public Node _placeHolder = null!;
    [Authored] public DebuggingAssetLabel? _assetLabel;
    [Authored] public Node? _nftBadge;

    private ItemPickerCellData? data;

    /// <summary>The item that is shown. The source sets it when it fills the cell.</summary>
    public int Index { get; set; } = -1;

    public void Initialize(ItemPickerCellData cellData)
    {
        data = cellData;
        _button.onClick.RemoveAll();
        _button.onClick.Add(() => data.OnClicked?.Invoke());
        OnInitialize();
    }

    public void Dispose()
    {
        _button.onClick.RemoveAll();
        _selectedView.IsActive = false;
        OnDispose();
    }

    public void ToggleSelected(bool isSelected)
    {
        _button.SetButtonSelected(isSelected);
        _selectedView.IsActive = isSelected;
        OnSelectionChanged(isSelected);
    }

    public void ToggleProcessingBadge(bool isProcessing) => _processingBadge.IsActive = isProcessing;

    public void SetState(ItemCellState state)
    {
        if (state is not (ItemCellState.Initialized or ItemCellState.NotInitialized)) throw new ArgumentOutOfRangeException(nameof(state), state, null);
        var isInitialized = state == ItemCellState.Initialized;
        (_button.Enabled, _placeHolder.IsActive, _initializedView.IsActive) = (isInitialized, !isInitialized, isInitialized);
        if (isInitialized) return;
        _selectedView.IsActive = false;
        SetNftBadgeActive(false);
    }

    public void SetNftBadgeActive(bool isActive)
    {
        if (_nftBadge != null) _nftBadge.IsActive = isActive;
    }

    public void SetDebuggingAssetLabel(string? label) => _assetLabel?.SetLabel(label);

    public void ClearDebuggingAssetLabel() => SetDebuggingAssetLabel(null);

    public virtual void OnInitialize() { }

    public virtual void OnDispose() { }

    public virtual void OnSelectionChanged(bool isSelected) { }
}

/// <summary>A cell with a picture. What the user made has a mark while it is selected, since another click edits it.</summary>
public class GenericItemPickerCellView : ItemPickerCellView
{
    [Authored] public Image thumbnail = null!;
    [Authored] public Node _editableView = null!;

    private bool canBeEdited;

    public void SetIsEditable(bool isEditable)
    {
        canBeEdited = isEditable;
        if (_selectedView.IsActive) _editableView.IsActive = isEditable;
    }

    public override void OnSelectionChanged(bool isSelected) => _editableView.IsActive = canBeEdited && isSelected;

    // Other lists take the same cells.
    public override void OnDispose() => (_editableView.IsActive, thumbnail.Enabled, thumbnail.Material) = (false, true, null);
}
