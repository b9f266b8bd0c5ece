using Moxaris.CustomWearables.Model;

namespace Moxaris.Customization.Designer;

/// <summary>Gives a piece another form, which takes over the styles of the one before, region by region.</summary>
public sealed class UgcEditingSplitCommand(CustomizableUgcWearable customizableUgcWearable, int splitIndex, int elementIdIndex)
    : UgcEditingCommand(customizableUgcWearable)
{
    // Other changes may reach the forms that aren't worn, so both are kept as they were.
    private Split? previousSplit, newSplit;

    protected override Task ExecuteModificationAsync(CancellationToken cancellationToken)
    {
        if (newSplit == null) Choose();
        else Design.PutSplit(splitIndex, newSplit.DeepCopy());
        return Task.CompletedTask;
    }

    protected override Task UndoModificationAsync(CancellationToken cancellationToken)
    {
        Design.PutSplit(splitIndex, previousSplit!.DeepCopy());
        return Task.CompletedTask;
    }

    private void Choose()
    {
        previousSplit = Design.Wearable!.Splits![splitIndex].DeepCopy();
        Style[] styles = [.. (Split?.DeepCopy().Regions ?? []).Select(region => region.Style).OfType<Style>()];
        Design.CurrentSplitIndex = splitIndex;
        Design.CurrentElementIdIndex = elementIdIndex;
        var chosen = Design.Wearable.Splits[splitIndex];
        // One without regions has nothing to hand on.
        if (styles.Length > 0)
        {
            foreach (var (i, region) in (chosen.Regions ?? []).Index()) region.Style = styles[i % styles.Length].DeepCopy();
            chosen.UseDefaultColors = previousSplit.UseDefaultColors;
        }
        newSplit = chosen.DeepCopy();
    }
}
