/*
 * Builds the node trees of two colour pickers, one with an area and a hue bar, the other with
 * three bars, and hands the finished parts to the components that run them. Both get their sliders
 * through ColorBar and their knobs through Handle, while Gradient paints the textures that lie on
 * the bars. The parts are made first and the component that refers to them last, because its
 * setter needs them to exist.
 */
using System.Numerics;

namespace Moxaris.UI.Widgets;

/// <summary>Adds colour pickers to templates.</summary>
public static class ColorPickerTemplates
{
    private const float BarHeight = 20;

    /// <summary>
    /// Painted when the first hue bar asks for it and shared by the later ones, so no single picker
    /// may destroy it.
    /// </summary>
    private static readonly Lazy<Texture> hues = new(() => Gradient("Hues", x => Color.FromHsv(x, 1, 1)));

    public static HsvColorSpectrumPicker SpectrumPicker(this Area area, string name, Color first, float height = 200)
    {
        var picker = area.Column(name, 16);
        var field = picker.Free("Area").Sized(-1, height);
        // It gets no texture here: SvPicker paints one once the area has a size.
        var colors = field.Node.Add<RawImage>(image => image.CornerRadius = StyleSheet.SmallCorner);
        var pointer = field.Node.Add<PointerHandler2D>();
        var handle = Handle(field);
        var sv = field.Node.Add<SvPicker>(set => (set.pointerHandler2D, set.Area, set.colorHandle, set.panelRect) = (pointer, colors, handle, field.Rect));
        var (slider, knob) = HueBar(picker, "Hue");
        var hue = slider.Node.Add<HuePicker>(set => (set.slider, set.colorHandle) = (slider, knob));
        return picker.Node.Add<HsvColorSpectrumPicker>(
            set => (set.rectTransfrom, set.huePicker, set.svPicker, set.defaultColor) = (picker.Rect, hue, sv, first));
    }

    public static HsvColorPicker SliderPicker(this Area area, string name)
    {
        var picker = area.Column(name, StyleSheet.Gap);
        var (hue, hueKnob) = HueBar(picker, "Hue");
        // Opaque at 0 and clear at 1: a quarter of the way along, the white still has an alpha of
        // 0.75.
        var (saturation, saturationBar, saturationKnob) = Bar("Saturation", Gradient("FromWhite", x => Color.White.WithAlpha(1 - x)));
        var (brightness, brightnessBar, brightnessKnob) = Bar("Brightness", Gradient("FromBlack", x => Color.Black.WithAlpha(1 - x)));
        return picker.Node.Add<HsvColorPicker>(set =>
        {
            (set.hueSlider, set.saturationSlider, set.brightnessSlider) = (hue, saturation, brightness);
            (set.saturationBar, set.brightnessBar) = (saturationBar, brightnessBar);
            set.handleImages = [hueKnob.fillImage!, saturationKnob.fillImage!, brightnessKnob.fillImage!];
        });

        // A bar in the pure colour under a veil that leaves more and more of it.
        (Slider, Graphic, ColorHandle) Bar(string barName, Texture veil)
        {
            // The callback fills this in, and ColorBar runs it before returning, so the tuple
            // below holds the real box. HsvColorPicker recolours it whenever the hue changes.
            Panel pure = null!;
            var (slider, knob) = ColorBar(picker, barName, track =>
            {
                pure = track.Box("Pure", Color.White, BarHeight / 2);
                pure.Rect.Fill();
                var over = track.Free("Veil");
                over.Rect.Fill();
                over.Node.Add<RawImage>(image => (image.Texture, image.CornerRadius, image.IsHitTarget) = (veil, BarHeight / 2, false));
            });
            return (slider, pure, knob);
        }
    }

    private static (Slider, ColorHandle) HueBar(Area area, string name) => ColorBar(area, name, track =>
        track.Node.Add<RawImage>(image => (image.Texture, image.CornerRadius, image.IsHitTarget) = (hues.Value, BarHeight / 2, false)));

    private static (Slider, ColorHandle) ColorBar(Area area, string name, Action<Area> paint)
    {
        var bar = area.Free(name).Sized(-1, StyleSheet.Touch);
        // Invisible, but as high as a touch needs, so that a press just beside the thinner track
        // still meets the bar.
        bar.Node.Add<Image>(image => image.Color = Color.Clear);
        // The anchors span the bar's width at half its height, so the size adds 0 to the width and
        // sets the height to BarHeight.
        var track = bar.Free("Track");
        (track.Rect.AnchorMin, track.Rect.AnchorMax, track.Rect.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, BarHeight));
        paint(track);
        // A point without a size of its own, which the slider moves and the knob hangs on.
        var place = bar.Free("Handle");
        (place.Rect.AnchorMin, place.Rect.AnchorMax, place.Rect.SizeDelta) = (new(0, 0.5f), new(0, 0.5f), Vector2.Zero);
        var handle = Handle(place);
        return (bar.Node.Add<Slider>(set => (set.Handle, set.Inset, set.PressedScale) = (place.Rect, ColorHandle.DefaultHandleSize / 2, 1)), handle);
    }

    private static ColorHandle Handle(Area over)
    {
        var rim = over.Box("Knob", Color.White, ColorHandle.DefaultHandleSize / 2, new(2, 8, Color.Black.WithAlpha(0.25f)));
        // Lies in the rim's node, so it moves along with it. Neither takes hits, which leaves the
        // press to what is beneath.
        var fill = new Area(rim.Node, over.Colors).Box("Fill", Color.White, ColorHandle.DefaultHandleSize / 2);
        (rim.IsHitTarget, fill.IsHitTarget) = (false, false);
        return rim.Node.Add<ColorHandle>(set => (set.handleRect, set.fillRect, set.fillImage) = (rim.Rect, fill.Rect, fill));
    }

    private static Texture Gradient(string name, Func<float, Color> colorAt)
    {
        const int Steps = 256;
        var pixels = new byte[Steps * 4];
        // Divided by 255, not 256, so that the first pixel is exactly 0 and the last exactly 1.
        // Each pixel takes four bytes.
        for (var x = 0; x < Steps; x++) BitConverter.TryWriteBytes(pixels.AsSpan(x * 4), colorAt(x / (Steps - 1f)).ToRgba32());
        return new(Steps, 1, pixels, name) { Wrap = WrapMode.Clamp };
    }
}
