/*
 * Lets an area of the current design take any colour, shown while it is being picked.
 * TryToInitialize loads the area's present colour into the picker and fails when there is no
 * style. Between start and stop, each colour update runs one shared command, which is registered
 * at the end.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.PluroEditor;

namespace Moxaris.Customization.Designer;

/// <summary>Any colour for an area. However many somebody tries, it is one step to undo.</summary>
public sealed class UgcStyleColorPickerCustomizationController : HsvColorPickerCustomizationController
{
    private Customizer customizer = null!;
    private UgcEditingStyleCommand? command;

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    public override async Task<bool> TryToInitialize(Customizer customizer)
    {
        this.customizer = customizer;
        if (!await base.TryToInitialize(customizer) || Design.GetCurrentStyle() is not { } style) return false;
        SetColorWithoutNotify(style.Color);
        return true;
    }

    public override void StartCustomization()
    {
        base.StartCustomization();
        command = null;
        ColorUpdated += OnColorUpdated;
    }

    public override void StopCustomization()
    {
        base.StopCustomization();
        ColorUpdated -= OnColorUpdated;
        // Without a picked colour there is no command, so an untouched visit adds no step to undo.
        if (command != null) customizer.RegisterCommand(command, onMainStack: false);
        command = null;
    }

    private void OnColorUpdated(Color color)
    {
        // Red and then blue make one command, whose colour ends as blue.
        if (command == null) command = new(Design, color);
        else command.Style.Color = color;
        command.ExecuteAsync(CancellationToken.None).Forget();
    }
}
