using Moxaris.Customization.Framework;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.PluroEditor;

/// <summary>Shows a colour picker, and is one itself. Steps that change a single colour derive from it; all of an editor share the picker.</summary>
public class HsvColorPickerCustomizationController : CustomizationControllerBase, IColorPicker
{
    /// <summary>What its page needs above the bar.</summary>
    public const float Height = 220;

    private const float HueHeight = StyleSheet.Touch + 16, OffsetY = 55;

    private static readonly Template template = new("HsvColorPicker", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        (area.Rect.AnchorMin, area.Rect.AnchorMax, area.Rect.Pivot, area.Rect.SizeDelta) = (new(0, 0), new(1, 0), new(0.5f, OffsetY / Height), new(0, Height));
        var picker = area.SpectrumPicker("Colour", Color.White, Height - HueHeight - StyleSheet.Gap);
        picker.Node.Rect!.Fill(StyleSheet.Margin, 0, StyleSheet.Margin);
    });

    private RectTransform place = null!;
    private HsvColorSpectrumPicker picker = null!;

    /// <summary>Never transparent.</summary>
    public virtual Color Color
    {
        get => picker.Color;
        set => picker.Color = value;
    }

    /// <summary>Whoever listens stops when the step does, as the next one has the same picker.</summary>
    public virtual event Action<Color>? ColorUpdated
    {
        add => picker.ColorUpdated += value;
        remove => picker.ColorUpdated -= value;
    }

    public virtual void SetColorWithoutNotify(Color color) => picker.SetColorWithoutNotify(color);

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        place = customizer.View.GetOrCreateViewInLayer<RectTransform>("hsv-color-picker", CustomizerViewLayer.CustomizationEditor, template)!;
        picker = place.Node.GetBelow<HsvColorSpectrumPicker>(includeInactive: true)!;
        place.AnchoredPosition = place.AnchoredPosition with { Y = OffsetY };
        place.Node.IsActive = false;
        return Task.FromResult(true);
    }

    public override void StartCustomization() => place.Node.IsActive = true;

    public override void StopCustomization() => place.Node.IsActive = false;

    public override void Dispose() { }
}
