/*
 * Offers five pattern values, each with its own slider behind a tab, and turns slider moves and
 * button presses into events. OnCreated wires the controls and opens the scale tab. Values and
 * ranges come in through the Set methods, which hand them to the matching slider and keep nothing
 * here. Open decides which slider is seen, and the selection group remembers the tab.
 */
using Moxaris.CustomWearable.View;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.CustomWearables.View;

/// <summary>A slider for each value of a pattern, one at a time.</summary>
public sealed class PatternEditorView : Component, IPatternEditorView
{
    [Authored] public PatternTabButton[] tabButtons = [];
    [Authored] public PatternSizeSliderView scaleSlider = null!;
    [Authored] public PatternSliderView rotationSlider = null!, hueSlider = null!, saturationSlider = null!, gainSlider = null!;
    [Authored] public Button discardButton = null!, confirmButton = null!, resetChangesButton = null!;

    private readonly ItemViewSingleSelectionGroup<Tab> tabs = new();

    public event Action<float>? ScaleUpdated;

    public event Action<float>? RotationUpdated;

    public event Action<float>? HueUpdated;

    public event Action<float>? SaturationUpdated;

    public event Action<float>? GainUpdated;

    public event Action? DiscardClicked;

    public event Action? ConfirmedClicked;

    public event Action? ResetChangesClicked;

    /// <summary>
    /// None is the enum's default value and has no slider, so Open ignores it.
    /// </summary>
    public enum Tab { None = 0, Scale = 1, Rotation = 2, Hue = 3, Saturation = 4, Gain = 5 }

    /// <summary>
    /// Pairs each tab with its slider. A new tab needs an entry here, or opening it would hide all
    /// the sliders and show none. The list is built from the fields at each call, so it follows
    /// whatever they hold then.
    /// </summary>
    private (Tab Tab, PatternSliderView Slider)[] Sliders =>
        [(Tab.Scale, scaleSlider), (Tab.Rotation, rotationSlider), (Tab.Hue, hueSlider), (Tab.Saturation, saturationSlider), (Tab.Gain, gainSlider)];

    public void SetActive(bool isActive) => Node.IsActive = isActive;

    public void SetScale(float value, string label) => scaleSlider.SetSliderUpdate(value, label);

    public void SetScaleRange(float minValue, float maxValue) => scaleSlider.SetValueRange(minValue, maxValue);

    public void SetRotation(float value, string label) => rotationSlider.SetSliderUpdate(value, label);

    public void SetRotationRange(float minValue, float maxValue) => rotationSlider.SetValueRange(minValue, maxValue);

    public void SetHue(float value, string label) => hueSlider.SetSliderUpdate(value, label);

    public void SetHueRange(float minValue, float maxValue) => hueSlider.SetValueRange(minValue, maxValue);

    public void SetSaturation(float value, string label) => saturationSlider.SetSliderUpdate(value, label);

    public void SetSaturationRange(float minValue, float maxValue) => saturationSlider.SetValueRange(minValue, maxValue);

    public void SetGain(float value, string label) => gainSlider.SetSliderUpdate(value, label);

    public void SetGainRange(float minValue, float maxValue) => gainSlider.SetValueRange(minValue, maxValue);

    /// <summary>
    /// The authored fields must be filled by now, since their events are subscribed here. The
    /// lambdas look up this view's events when a control is used, so listeners that subscribe later
    /// are still reached.
    /// </summary>
    protected override void OnCreated()
    {
        scaleSlider.UpdateSlider += value => ScaleUpdated?.Invoke(value);
        rotationSlider.UpdateSlider += value => RotationUpdated?.Invoke(value);
        hueSlider.UpdateSlider += value => HueUpdated?.Invoke(value);
        saturationSlider.UpdateSlider += value => SaturationUpdated?.Invoke(value);
        gainSlider.UpdateSlider += value => GainUpdated?.Invoke(value);
        discardButton.Clicked.Add(() => End(DiscardClicked));
        confirmButton.Clicked.Add(() => End(ConfirmedClicked));
        resetChangesButton.Clicked.Add(() => ResetChangesClicked?.Invoke());
        foreach (var button in tabButtons) tabs.RegisterView(button);
        tabs.ItemClicked += Open;
        Open(Tab.Scale);
    }

    // The next pattern begins with the first slider again.
    private void End(Action? clicked)
    {
        // Listeners hear of the press while the last slider is still open, and the view returns to
        // the first tab afterwards. Reset doesn't come through here, so it leaves the open tab as
        // it is.
        clicked?.Invoke();
        Open(Tab.Scale);
    }

    private void Open(Tab tab)
    {
        // The tab that is open already needs no work. Otherwise one pass settles all five sliders:
        // going from Hue to Rotation turns the rotation slider on and the other four off.
        if (tab == Tab.None || tab == tabs.SelectedItem) return;
        foreach (var (own, slider) in Sliders) slider.Node.IsActive = own == tab;
        tabs.SelectedItem = tab;
    }
}

public sealed class PatternTabButton : TabButton<PatternEditorView.Tab>;
