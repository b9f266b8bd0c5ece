namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>Pale until it is selected.</summary>
public sealed class BodyTypeItemPickerCellView : ItemPickerCellView
{
    private static readonly Color dimmed = new(0.5f, 0.5f, 0.5f);

    [Authored] public Image thumbnail = null!;

    public override void OnDispose() => thumbnail.Color = dimmed;

    public override void OnSelectionChanged(bool isSelected) => thumbnail.Color = isSelected ? Color.White : dimmed;
}
