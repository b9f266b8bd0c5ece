/*
 * Ties the two dice buttons to the customizer while this step is open. TryToInitialize gets the
 * view and attaches the handlers, StartCustomization shows it, and StopCustomization hides it. A
 * throw runs as a command through the customizer, and a short lock on the button keeps throws
 * apart.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;

namespace Moxaris.Customization.Designer;

/// <summary>The dice: each throw gives the whole garment a new look.</summary>
public sealed class UgcRandomizerCustomizationController : CustomizationControllerBase
{
    private const float LockAtStart = 1, LockAfterThrow = 0.5f;

    private Customizer customizer = null!;
    private DiceButtons buttons = null!;
    /// <summary>
    /// Set in StartCustomization and kept, so that StopCustomization begins the chapter on the same
    /// stack that the start ended one on.
    /// </summary>
    private NavigationStack way = null!;

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        this.customizer = customizer;
        buttons = customizer.View.GetOrCreateViewInLayer<DiceButtons>("ugc-dice", CustomizerViewLayer.CustomizationEditor, DiceButtons.Template)!;
        // Takes off handlers from an earlier call first; the view may be the same one, and a press
        // would then throw twice.
        Dispose();
        buttons.Randomize.onClick.Add(() => CrashReporter.GuardAsync(RandomizeWearableMaterials).Forget());
        buttons.Edit.onClick.Add(customizer.GoToEditItemNode);
        buttons.Node.IsActive = false;
        return Task.FromResult(true);
    }

    /// <summary>Whoever edits by hand can't undo throws there. Back here they can, after what they did meanwhile.</summary>
    public override void StartCustomization()
    {
        (way = customizer.CurrentStack!).EndChapter(_ => true);
        buttons.Node.IsActive = true;
        buttons.LockAsync(LockAtStart).Forget();
    }

    public override void StopCustomization()
    {
        way.BeginChapter();
        buttons.Node.IsActive = false;
    }

    public override void Dispose()
    {
        buttons.Randomize.onClick.RemoveAll();
        buttons.Edit.onClick.RemoveAll();
    }

    private async Task RandomizeWearableMaterials()
    {
        if (!buttons.Randomize.Interactable) return;
        // Not awaited, yet it blocks the button before it returns, as LockAsync runs up to its
        // first wait at once. A second press during the command thus stops at the check above.
        buttons.LockAsync(LockAfterThrow).Forget();
        await customizer.DoAsync(new UgcEditingRandomizeCommand(CustomizationContext.CurrentCustomizableWearable));
    }
}
