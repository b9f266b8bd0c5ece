/*
 * Draws one toy scene with two cameras, each into a render texture that fills half of the canvas:
 * the plain one above, the finished one below. The cameras stand at the same place with the same
 * view, and differ only in their target and in HasPostProcessing. The PostVolume stands in the
 * scene for both, so that flag alone tells which picture is finished.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>The same scene twice: as it is, and finished with glow, colour and a dark edge.</summary>
public sealed class PostProcessingScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var floor = Color.FromRgb(0x8E7BC9);
        // The floor's colour is also the background of both cameras, so the two run into each
        // other.
        Toy.AddStage(floor);
        Toy.Add(null, Color.FromRgb(0xFF9F43));
        new Node("Volume").Add<PostVolume>().Settings = new()
        {
            Bloom = true,
            BloomThreshold = 0.55f,
            BloomSoftness = 0.4f,
            BloomAmount = 0.9f,
            BloomColor = Color.FromRgb(0xFFE3C2),
            ImageFiltering = true,
            Contrast = 0.12f,
            Saturation = 0.25f,
            Vignette = true,
            VignetteAmount = 0.55f,
            VignetteSoftness = 0.4f,
            VignetteColor = Color.FromRgb(0x1C1036),
        };
        Show(canvas, "As it is", isFinished: false, floor);
        Show(canvas, "Finished", isFinished: true, floor);
    }

    private static void Show(Canvas canvas, string label, bool isFinished, Color background)
    {
        var target = new RenderTexture(828, 896, name: label);
        new Node(label) { LocalPosition = new(0, 1.15f, -4.6f) }.Add<Camera>(camera =>
            (camera.Target, camera.FieldOfView, camera.Background, camera.HasPostProcessing) = (target, 30, background, isFinished));
        var picture = new Node(label, canvas.Node).Add<Image>();
        picture.Sprite = new(target);
        (picture.Rect.AnchorMin, picture.Rect.AnchorMax) = isFinished ? (Vector2.Zero, new Vector2(1, 0.5f)) : (new Vector2(0, 0.5f), Vector2.One);
        // With no size of its own, the image fills exactly the area between its anchors, such as
        // (0, 0.5) to (1, 1) for the plain one.
        picture.Rect.SizeDelta = Vector2.Zero;
        // The label lies along the lower edge. It is 40 narrower than the picture and starts 20
        // from the left, which leaves 20 free on either side.
        var text = new Node("Label", picture.Node).Add<Text>();
        (text.Content, text.Size, text.Weight, text.Color) = (label, 16, 600, Color.White);
        (text.Rect.AnchorMin, text.Rect.AnchorMax, text.Rect.Pivot) = (Vector2.Zero, new(1, 0), Vector2.Zero);
        (text.Rect.SizeDelta, text.Rect.AnchoredPosition) = (new(-40, 24), new(20, 20));
    }
}
