using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.Customization.Designer;

/// <summary>
/// A change of the design. It belongs to the piece and the region that were open when it was made, wherever the user goes before it is
/// undone or done again.
/// </summary>
public abstract class UgcEditingCommand(CustomizableUgcWearable customizableUgcWearable) : ICommand
{
    public virtual bool ChangesNothing => false;

    protected CustomizableUgcWearable Design => customizableUgcWearable;

    protected int SplitIndex { get; } = customizableUgcWearable.CurrentSplitIndex;

    protected int RegionIndex { get; } = customizableUgcWearable.CurrentRegionIndex;

    protected Split? Split => Design.Wearable?.Splits?.ElementAtOrDefault(SplitIndex);

    protected Region? Region => Split?.Regions?.ElementAtOrDefault(RegionIndex);

    public async Task ExecuteAsync(CancellationToken cancellationToken)
    {
        await ExecuteModificationAsync(cancellationToken);
        Show();
    }

    public async Task UndoAsync(CancellationToken cancellationToken)
    {
        await UndoModificationAsync(cancellationToken);
        Show();
    }

    protected abstract Task ExecuteModificationAsync(CancellationToken cancellationToken);

    protected abstract Task UndoModificationAsync(CancellationToken cancellationToken);

    /// <summary>Live cloth keeps its picture until it gets another one, so that one can be tried on it.</summary>
    private void Show()
    {
        foreach (var piece in Design.Wearable?.Splits ?? [])
            if (piece.ProjectedTextures is not { Count: > 0 }) CustomizationContext.PreviewWearableRender?.ClothOf(piece.ElementId)?.ClearProjectedTexture();
        Design.NotifyWearableUpdate();
    }
}
