using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;

namespace Moxaris.Customization.Designer;

/// <summary>The dice: each throw gives the whole garment a new look.</summary>
public sealed class UgcRandomizerCustomizationController : CustomizationControllerBase
{
    private const float LockAtStart = 1, LockAfterThrow = 0.5f;

    private Customizer customizer = null!;
    private DiceButtons buttons = null!;

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        this.customizer = customizer;
        buttons = customizer.View.GetOrCreateViewInLayer<DiceButtons>("ugc-dice", CustomizerViewLayer.CustomizationEditor, DiceButtons.Template)!;
        Dispose();
        buttons.Randomize.onClick.Add(() => CrashReporter.GuardAsync(RandomizeWearableMaterials).Forget());
        buttons.Edit.onClick.Add(GoToEditNode);
        buttons.Node.IsActive = false;
        return Task.FromResult(true);
    }

    public override void StartCustomization()
    {
        buttons.Node.IsActive = true;
        buttons.LockAsync(LockAtStart).Forget();
    }

    public override void StopCustomization() => buttons.Node.IsActive = false;

    public override void Dispose()
    {
        buttons.Randomize.onClick.RemoveAll();
        buttons.Edit.onClick.RemoveAll();
    }

    private async Task RandomizeWearableMaterials()
    {
        if (!buttons.Randomize.Interactable) return;
        buttons.LockAsync(LockAfterThrow).Forget();
        await customizer.DoAsync(new UgcEditingRandomizeCommand(CustomizationContext.CurrentCustomizableWearable));
    }

    /// <summary>Nobody gets back to other throws from there.</summary>
    private void GoToEditNode()
    {
        customizer.ClearUndoRedo();
        customizer.GoToEditItemNode();
    }
}
