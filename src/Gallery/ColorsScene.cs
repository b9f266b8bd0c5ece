/*
 * Puts two colour pickers and a sample on one page and keeps them in step. Whichever picker
 * changes passes its colour through Show to the sample and to the other picker.
 */
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Two ways to choose a colour; both follow each other.</summary>
public sealed class ColorsScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 20);
        page.Label("Title", "Your colour", StyleSheet.Headline);
        var sample = page.Box("Sample", Color.White, StyleSheet.CardCorner);
        new Area(sample.Node, StyleSheet.Light).Sized(-1, 72);
        var spectrum = page.SpectrumPicker("Spectrum", Color.FromRgb(0xFF4F9A));
        var sliders = page.SliderPicker("Sliders");
        spectrum.ColorUpdated += color => Show(color, sliders);
        sliders.ColorUpdated += color => Show(color, spectrum);
        Show(spectrum.Color, sliders);

        // The other picker is set without notifying; otherwise its own ColorUpdated would call
        // Show again and send the colour back.
        void Show(Color color, IColorPicker other)
        {
            sample.Color = color;
            other.SetColorWithoutNotify(color);
        }
    }
}
