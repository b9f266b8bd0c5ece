/*
 * Builds the nodes of the pattern editor: a preview on one side, and on the other a title above a
 * room in which the pad and four sliders share the same place. PatternCustomizationView later
 * shows one of them at a time, which is why they may overlap. The last step hands the parts to
 * that view.
 */
using Moxaris.CustomWearables.View;
using Moxaris.UI.Gestures;

namespace Moxaris.Customization.Designer;

internal static class PatternViewTemplate
{
    private const float Swatch = 64, ValueWidth = 64;

    public static Template Template { get; } = new("PatternView", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill();
        var row = area.Row("Row", 12, new(StyleSheet.Margin, StyleSheet.Margin, 0, 0));
        row.Rect.Fill();
        var preview = row.Free("Preview", Swatch, Swatch).Node
            .Add<RawImage>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, StyleSheet.SmallCorner, false));
        var column = row.Column("Control", 4).Stretched();
        var title = column.Label("Title", "", StyleSheet.Small, area.Colors.SecondText);
        var place = column.Free("Room").Sized(-1, StyleSheet.Touch);
        var pad = place.Free("Place");
        pad.Rect.Fill();
        pad.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.SmallCorner));
        pad.Label("Hint", "Drag here to move it. Turn it with two fingers, or with the right mouse button.", StyleSheet.Small, area.Colors.SecondText,
            Engine.Text.HorizontalAlign.Center).Rect.Fill();
        var moving = pad.Node.Add<PatternPad>();
        pad.Node.Add<TwoFingerPage>();
        var size = place.PatternSizeSlider("Size");
        var (hue, saturation, strength) = (place.PatternSlider("Hue"), place.PatternSlider("Saturation"), place.PatternSlider("Strength"));
        foreach (var slider in (PatternSliderView[])[size, hue, saturation, strength])
        {
            // The sliders keep 64 free at their end and start hidden, so the pad is what shows
            // until a tab is chosen.
            slider.Node.Rect!.Fill(0, 0, ValueWidth, 0);
            slider.Node.IsActive = false;
        }
        // The view's OnCreated uses the sliders and the pad without checking for null, so none may
        // be left out. The slider named "Strength" serves as gainSlider.
        root.Add<PatternCustomizationView>(set =>
        {
            (set.scaleSlider, set.hueSlider, set.saturationSlider, set.gainSlider) = (size, hue, saturation, strength);
            (set._previewImage, set.sizeView, set._infoText) = (preview, moving, title);
        });
    });
}
