/*
 * Keeps a colour as hue, saturation and brightness, and ties each part to a slider. A moved slider
 * goes through Change, which stores the part, recolours the images and notifies; a colour set from
 * code goes through SetColorWithoutNotify, which also moves the sliders. The parts are stored
 * rather than the colour, because a grey has no hue and a black has no saturation either.
 */
namespace Moxaris.UI.Widgets;

/// <summary>A slider each for hue, saturation and brightness.</summary>
public sealed class HsvColorPicker : Component, IColorPicker
{
    [Authored] public Slider hueSlider = null!, saturationSlider = null!, brightnessSlider = null!;
    [Authored] public Graphic[] handleImages = [];
    [Authored] public Graphic saturationBar = null!, brightnessBar = null!;

    private float hue, saturation, brightness = 1;

    public event Action<Color>? ColorUpdated;

    [Authored] public Listeners<Color> colorSelected { get; private set; } = new();

    public Color Color
    {
        get => Color.FromHsv(hue, saturation, brightness);
        set
        {
            SetColorWithoutNotify(value);
            // Listeners get the value as it was given, not the one rebuilt from the three parts.
            Notify(value);
        }
    }

    /// <summary>What a grey or a black doesn't say stays as it was.</summary>
    public void SetColorWithoutNotify(Color color)
    {
        var (hue, saturation, brightness) = color.ToHsv();
        this.brightness = brightness;
        // Both ends of the hues are the same red.
        var isOtherEnd = this.hue <= 0 && hue >= 1 || this.hue >= 1 && hue <= 0;
        // With the slider at 1, red comes back from ToHsv as hue 0; taking that over would throw
        // the knob to the other end.
        if (saturation > 0 && brightness > 0 && !isOtherEnd) this.hue = hue;
        if (brightness > 0) this.saturation = saturation;
        // Silently, or each slider would call Change and notify while the others still show the
        // old colour.
        hueSlider.SetSilently(this.hue);
        saturationSlider.SetSilently(this.saturation);
        brightnessSlider.SetSilently(this.brightness);
        UpdateImages(color);
    }

    protected override void OnCreated()
    {
        foreach (var slider in (Slider[])[hueSlider, saturationSlider, brightnessSlider]) (slider.Min, slider.Max) = (0, 1);
        SetColorWithoutNotify(Color);
    }

    protected override void OnEnabled()
    {
        hueSlider.Changed.Add(SetHue);
        saturationSlider.Changed.Add(SetSaturation);
        brightnessSlider.Changed.Add(SetBrightness);
    }

    protected override void OnDisabled()
    {
        hueSlider.Changed.Remove(SetHue);
        saturationSlider.Changed.Remove(SetSaturation);
        brightnessSlider.Changed.Remove(SetBrightness);
    }

    private void SetHue(float value) => Change(ref hue, value);

    private void SetSaturation(float value) => Change(ref saturation, value);

    private void SetBrightness(float value) => Change(ref brightness, value);

    private void Change(ref float part, float value)
    {
        part = Math.Clamp(value, 0, 1);
        UpdateImages(Color);
        Notify(Color);
    }

    private void UpdateImages(Color color)
    {
        foreach (var handle in handleImages) handle.Color = color;
        // The bars show the hue at full strength, whatever the other two parts are; the veils
        // above them do the shading.
        saturationBar.Color = brightnessBar.Color = Color.FromHsv(hue, 1, 1);
    }

    private void Notify(Color color)
    {
        ColorUpdated?.Invoke(color);
        colorSelected.Invoke(color);
    }
}
