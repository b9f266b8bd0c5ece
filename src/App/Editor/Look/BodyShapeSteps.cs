using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Looks.Customization.Commands;
using Moxaris.UI.Gestures;

namespace Moxaris.Customization.PluroEditor;

/// <summary>The measures of the body begin with the first slider. From there on people look at it as they like.</summary>
public sealed class BodyShapeCustomizationController : FirstPageStep
{
    public override void StartCustomization()
    {
        CustomizationContext.CurrentVirtualCameraController?.StandBack();
        base.StartCustomization();
    }
}

/// <summary>One measure of the body, with a slider that all these steps share. The figure follows it, and a whole drag is undone at once.</summary>
/// <param name="least">The weight of the modifier at the left end.</param>
public sealed class BodyVectorCustomizationController(string modifier, float least = -1, float most = 1) : CustomizationControllerBase
{
    private Customizer editor = null!;
    private RectTransform place = null!;
    private Slider slider = null!;

    // The body before the drag that goes on.
    private MxSkelModifierPreset? before;

    private static IBodyVariationController? Body => CustomizationContext.CurrentCustomizableAvatar?.BodyVariation;

    public override async Task<bool> TryToInitialize(Customizer customizer)
    {
        editor = customizer;
        // A whole figure that was picked a moment ago would undo the first drag.
        await CustomizationContext.Picks.SettleAsync();
        place = customizer.View.GetOrCreateViewInLayer<RectTransform>("body-shape-picker", CustomizerViewLayer.CustomizationEditor, StepTemplates.BodySlider)!;
        slider = place.Node.GetBelow<Slider>(includeInactive: true)!;
        return true;
    }

    public override void StartCustomization()
    {
        ShowWeight();
        slider.Changed.Add(SliderValueChanged);
        var finger = slider.Get<PointerEventDetector>()!;
        (finger.OnDragStarted, finger.OnDragEnded) = (SliderDragStarted, SliderDragEnded);
        place.Node.IsActive = true;
    }

    public override void StopCustomization()
    {
        SliderDragEnded();
        slider.Changed.Remove(SliderValueChanged);
        place.Node.IsActive = false;
    }

    public override void OnUndoRedo() => ShowWeight();

    public override void Dispose() { }

    private void ShowWeight()
    {
        if (Body?.GetMxSkelValues() is { } weights) slider.SetSilently((weights[modifier] - least) / (most - least));
    }

    private void SliderDragStarted() => before ??= Body?.GetCurrentBodyAsPreset();

    private void SliderValueChanged(float value)
    {
        SliderDragStarted();
        Body?.SetModifierWeight(modifier, float.Lerp(least, most, value));
        // Keys move it without a drag.
        if (!slider.IsPressed) SliderDragEnded();
    }

    // The avatar has the new body already.
    private void SliderDragEnded()
    {
        if (before is { } old && Body is { } body && !body.GetCurrentBodyAsPreset().EqualsVisually(old))
            CustomizationContext.Picks.Keep(editor,
                new ModifyUnifiedBodyTypeCommand(body.GetCurrentBodyAsPreset(), old, CustomizationContext.CurrentCustomizableAvatar!));
        before = null;
    }
}
