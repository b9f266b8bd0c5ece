using System.Globalization;
using System.Numerics;
using Moxaris.Engine.Text;

namespace Moxaris.CustomWearables.View;

/// <summary>Says beside a slider what it stands for.</summary>
public interface ITooltipView
{
    void UpdateText(string text);
}

/// <inheritdoc/>
public sealed class TooltipView : Component, ITooltipView
{
    [Authored] public Text textLabel = null!;

    public void UpdateText(string text) => textLabel.Content = text;
}

/// <summary>Changes one number of a pattern.</summary>
public interface IPatternSliderView
{
    event Action<float>? UpdateSlider;

    void InitializeAsDefaultValues();

    /// <param name="text">Said beside the slider, unless it is empty.</param>
    void SetSliderUpdate(float value, string? text);
}

/// <summary>Sits on the slider itself.</summary>
public class PatternSliderView : Component, IPatternSliderView
{
    [Authored] public TooltipView? tooltipView;
    [Authored] public float minValue, defaultValue;
    [Authored] public float maxValue = 1;

    private Slider? slider;

    public event Action<float>? UpdateSlider;

    protected Slider Slider
    {
        get
        {
            if (slider != null) return slider;
            slider = Get<Slider>()!;
            slider.Changed.Add(Tell);
            InitializeAsDefaultValues();
            return slider;
        }
    }

    /// <summary>How a share is said beside a slider.</summary>
    public static string Percent(float share) => string.Create(CultureInfo.InvariantCulture, $"{share * 100:0}%");

    public void InitializeAsDefaultValues()
    {
        (Slider.Min, Slider.Max) = (minValue, maxValue);
        SetSliderUpdate(defaultValue, null);
    }

    public virtual void SetSliderUpdate(float value, string? text)
    {
        if (tooltipView != null)
        {
            tooltipView.Node.IsActive = !string.IsNullOrEmpty(text);
            tooltipView.UpdateText(text ?? "");
        }
        Slider.Value = value;
    }

    /// <summary>What lies outside moves to the nearest end, without telling anybody: it is no choice of the user's.</summary>
    public void SetValueRange(float min, float max)
    {
        var value = Slider.Value;
        (minValue, maxValue) = (min, max);
        (Slider.Min, Slider.Max) = (min, max);
        Slider.SetSilently(Math.Clamp(value, min, Math.Max(min, max)));
    }

    protected override void OnCreated() => _ = Slider;

    protected override void OnDestroyed() => slider?.Changed.Remove(Tell);

    private void Tell(float value) => UpdateSlider?.Invoke(value);
}

/// <summary>Its handle has another size at each end.</summary>
public sealed class PatternSizeSliderView : PatternSliderView
{
    [Authored] public RectTransform handle = null!;
    [Authored] public float minScaleValue = 0.6f, maxScaleValue = 1;

    public override void SetSliderUpdate(float value, string? text)
    {
        base.SetSliderUpdate(value, text);
        var share = maxValue == minValue ? 0 : Math.Clamp((value - minValue) / (maxValue - minValue), 0, 1);
        handle.Node.LocalScale = new Vector3(new Vector2(float.Lerp(minScaleValue, maxScaleValue, share)), 1);
    }
}

/// <summary>Adds the sliders to templates.</summary>
public static class PatternSliderTemplates
{
    public static PatternSliderView PatternSlider(this Area area, string name) => area.PatternSlider<PatternSliderView>(name);

    /// <summary>Its value tells how often the pattern repeats, so the pattern, and the handle with it, grows as the value falls.</summary>
    public static PatternSizeSliderView PatternSizeSlider(this Area area, string name) => area.PatternSlider<PatternSizeSliderView>(name, set =>
    {
        var slider = set.Get<Slider>()!;
        slider.IsReversed = slider.IsGeometric = true;
        (set.handle, set.minScaleValue, set.maxScaleValue) = (slider.Handle!, 1, 0.6f);
    });

    // The value stands at the right of the slider, where the finger doesn't cover it.
    private static T PatternSlider<T>(this Area area, string name, Action<T>? setUp = null) where T : PatternSliderView, new()
    {
        const float ValueWidth = 56;
        var slider = area.Slider(name);
        var value = new Area(slider.Node, area.Colors).Label("Value", "", StyleSheet.Small, area.Colors.SecondText, HorizontalAlign.Right);
        (value.IsTabular, value.Rect.AnchorMin, value.Rect.AnchorMax, value.Rect.Pivot) = (true, new(1, 0.5f), new(1, 0.5f), new(0, 0.5f));
        value.Rect.SizeDelta = new(ValueWidth, StyleSheet.IconSize);
        var tooltip = value.Node.Add<TooltipView>(set => set.textLabel = value);
        return slider.Node.Add<T>(set =>
        {
            set.tooltipView = tooltip;
            setUp?.Invoke(set);
        });
    }
}
