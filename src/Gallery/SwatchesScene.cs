/*
 * Draws swatches, chips and the background of a wheel, to check the shaders behind them at several
 * sizes and settings. Row, the chips and the wheel all get a fresh material from Make and put it
 * on an image through Show. No material is shared, so a value set for one shape can't change
 * another. Positions are written out as numbers around the middle of the canvas, and nothing lays
 * them out.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Colour swatches, filled chips and the wheel's background, each drawn by a shader of its own.</summary>
public sealed class SwatchesScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        Area.Page(canvas.Node, StyleSheet.Light).Label("Title", "Every shade", StyleSheet.Headline);
        // The rows are 90 apart (285, 195, 105, 15) and the largest swatch is 80, which leaves 10
        // between them. Colours that a row doesn't name, such as _OuterColor here, keep the
        // shader's own value.
        Row(canvas, 285, "Moxaris/ColorPresetIcon", material => material.SetFloat("_Border", -1.81f), ("_InnerColor", 0xE0AC8C), ("_MidColor", 0xF1E7E2));
        Row(canvas, 195, "Moxaris/ColorPresetIcon", material => material.SetFloat("_Border", -0.39f),
            ("_InnerColor", 0x2F7FBF), ("_MidColor", 0x123A63), ("_OuterColor", 0xF2F0F7));
        Row(canvas, 105, "Moxaris/ColorPresetIcon", _ => { }, ("_InnerColor", 0x3B2314),
            ("_MidColor", 0xB98556), ("_OuterColor", 0x6E4426), ("_BorderColor", 0xE6E1F0));
        Row(canvas, 15, "Custom/FourColorSwatch", _ => { }, ("_ColorBase", 0x5B3420), ("_ColorR", 0x8A5533), ("_ColorG", 0x2E180E), ("_ColorB", 0xC08A58));
        for (var i = 0; i < 3; i++)
        {
            // Runs 0, 0.5, 1 for the three chips. The shader gets 0.2 + fill * 0.8, so 0.2, 0.6
            // and 1, and even the first chip is partly filled.
            var fill = i / 2f;
            var chip = new Node("Chip", canvas.Node).Add<Panel>(set => set.CornerRadius = 18);
            (chip.Rect.AnchoredPosition, chip.Rect.SizeDelta) = (new(-126 + i * 126, -55), new(110, 36));
            // The panel gives only its rounded outline, which cuts the swatch below to a chip, and
            // isn't drawn itself. The swatch has the same 110 by 36, so it covers the outline
            // fully.
            chip.Node.Add<ImageMask>(set => set.ShowsGraphic = false);
            Show(chip.Node, default, new(110, 36),
                Make("Custom/FilledChip", material => material.SetFloat("_Fill", 0.2f + fill * 0.8f), ("_ColorA", 0x6C3BFF), ("_ColorB", 0xEEE8FF)));
        }
        var wheel = Make("Custom/WheelBackground", material =>
        {
            material.SetFloat("_BendAngle", 0.7f);
            material.SetVector("_TopBorder", new(0.16f, 0.002f, 1, 0.5f));
            material.SetVector("_BottomBorder", new(0.6f, 0.002f, 1, 0.5f));
        }, ("_BorderColor", 0xD9D2EC), ("_AssetAreaColor", 0xFFFFFF));
        // Show returns the image so that its colour can be set as well, apart from the colours of
        // the material.
        Show(canvas.Node, new(0, -300), new(414, 414), wheel).Color = Color.FromRgb(0xF0ECFA);
    }

    /// <summary>The swatch in four sizes, from a list's to a button's.</summary>
    private static void Row(Canvas canvas, float y, string shader, Action<Material> set, params (string, int)[] colors)
    {
        // Each pair is a place and a size, and Make is called anew for each of them. The shader,
        // setter and colours are the same, so only the size differs within a row.
        foreach (var (x, size) in ((float, float)[])[(-150, 28), (-85, 44), (0, 64), (110, 80)])
            Show(canvas.Node, new(x, y), new(size), Make(shader, set, colors));
    }

    /// <summary>
    /// Sets the colours first and calls set last, so a setter has the final word on any property it
    /// shares with the list. Names have to match the shader's properties.
    /// </summary>
    private static Material Make(string shader, Action<Material> set, params (string Name, int Color)[] colors)
    {
        var material = new Material(Shader.Get(shader));
        foreach (var (name, color) in colors) material.SetColor(name, Color.FromRgb(color));
        set(material);
        return material;
    }

    private static Image Show(Node parent, Vector2 position, Vector2 size, Material material)
    {
        var image = new Node("Swatch", parent).Add<Image>();
        (image.Rect.AnchoredPosition, image.Rect.SizeDelta, image.Material) = (position, size, material);
        return image;
    }
}
