/*
 * Throws new looks for the garment once per command and keeps copies from before and after, so
 * that a redo brings back the same look instead of another random one.
 */
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Randomizer;

namespace Moxaris.Customization.Designer;

/// <summary>Gives the whole garment a random look, which comes back when it is done again.</summary>
public sealed class UgcEditingRandomizeCommand(CustomizableUgcWearable customizableUgcWearable) : UgcEditingCommand(customizableUgcWearable)
{
    private Wearable? previousWearable, newWearable;

    protected override Task ExecuteModificationAsync(CancellationToken cancellationToken)
    {
        previousWearable = Design.Wearable?.DeepCopy();
        if (newWearable != null)
        {
            // A copy goes in, because region commands change the design in place and would
            // otherwise change the kept look as well.
            Design.Wearable = newWearable.DeepCopy();
            return Task.CompletedTask;
        }
        WearableRandomizer.RandomizeWearable(Design.Wearable);
        newWearable = Design.Wearable?.DeepCopy();
        return Task.CompletedTask;
    }

    protected override Task UndoModificationAsync(CancellationToken cancellationToken)
    {
        Design.Wearable = previousWearable?.DeepCopy();
        return Task.CompletedTask;
    }
}
