/*
 * Carries the values of a pattern both ways: events tell what the user moved or tapped, and the
 * Set methods put values, labels and ranges onto the sliders. IPatternEditorPresenter takes it as
 * its view, and IStyleEditorView hands it out as PatternEditorView.
 */
namespace Moxaris.CustomWearable.View;

/// <summary>A slider for each value of a pattern.</summary>
public interface IPatternEditorView
{
    event Action<float>? ScaleUpdated;

    event Action<float>? RotationUpdated;

    event Action<float>? HueUpdated;

    event Action<float>? SaturationUpdated;

    event Action<float>? GainUpdated;

    event Action? DiscardClicked;

    event Action? ConfirmedClicked;

    event Action? ResetChangesClicked;

    void SetScale(float value, string label);

    void SetScaleRange(float minValue, float maxValue);

    void SetRotation(float value, string label);

    void SetRotationRange(float minValue, float maxValue);

    void SetHue(float value, string label);

    void SetHueRange(float minValue, float maxValue);

    void SetSaturation(float value, string label);

    void SetSaturationRange(float minValue, float maxValue);

    void SetGain(float value, string label);

    void SetGainRange(float minValue, float maxValue);
}
