namespace Moxaris.Customization.Framework.ItemPicker;

/// <summary>Pale until it is selected.</summary>
public sealed class BodyTypeItemPickerCellView : ItemPickerCellView
{
    // Darker, its people would have another skin.
    private static readonly Color dimmed = Color.White.WithAlpha(0.75f);

    [Authored] public Image thumbnail = null!;

    public override void OnDispose() => thumbnail.Color = dimmed;

    public override void OnSelectionChanged(bool isSelected) => thumbnail.Color = isSelected ? Color.White : dimmed;
}
