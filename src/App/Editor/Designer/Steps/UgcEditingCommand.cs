using Moxaris.Customization.Framework;
using Moxaris.CustomWearables.Model;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.Customization.Designer;

/// <summary>
/// A change of the design. It belongs to the piece and the region that were open when it was made, wherever the user goes before it is
/// undone or done again.
/// </summary>
public abstract class UgcEditingCommand(CustomizableUgcWearable customizableUgcWearable) : ICommand
{
    protected CustomizableUgcWearable Design => customizableUgcWearable;

    protected int SplitIndex { get; } = customizableUgcWearable.CurrentSplitIndex;

    protected int RegionIndex { get; } = customizableUgcWearable.CurrentRegionIndex;

    protected Split? Split => Design.Wearable?.Splits?.ElementAtOrDefault(SplitIndex);

    protected Region? Region => Split?.Regions?.ElementAtOrDefault(RegionIndex);

    public async Task ExecuteAsync(CancellationToken cancellationToken)
    {
        await ExecuteModificationAsync(cancellationToken);
        Design.NotifyWearableUpdate();
    }

    public async Task UndoAsync(CancellationToken cancellationToken)
    {
        await UndoModificationAsync(cancellationToken);
        Design.NotifyWearableUpdate();
    }

    protected abstract Task ExecuteModificationAsync(CancellationToken cancellationToken);

    protected abstract Task UndoModificationAsync(CancellationToken cancellationToken);
}
