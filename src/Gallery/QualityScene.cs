/*
 * Shows one person several times, once for each entry of Quality.Steps, in two columns from the
 * top left. Build gives each step a camera, a render texture and a Repeater that draws it in that
 * quality. The cameras are disabled, so it is the Repeater that draws them. The person is loaded
 * once and seen by all of them.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>The same person with all the work that pictures can get, and with ever less.</summary>
public sealed class QualityScene : GalleryScene
{
    /// <summary>
    /// A share of the canvas, not a size: half of each side, so four pictures fill it.
    /// </summary>
    private static readonly Vector2 cell = new(0.5f);

    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas)
    {
        var place = PlainStage.Make(1.15f, 1.3f, StyleSheet.Light.Raised);
        var eye = place.Parent!.GetBelow<Camera>()!;
        // The stage's own camera only lends its place, view and background to the others.
        eye.Enabled = false;
        for (var i = 0; i < Quality.Steps.Count; i++)
        {
            var step = Quality.Steps[i];
            // A child of the stage's camera without an offset, so it sees the person from the same
            // point.
            var camera = new Node("Eye", eye.Node)
                .Add<Camera>(camera => (camera.FieldOfView, camera.Background, camera.Enabled) = (eye.FieldOfView, eye.Background, false));
            camera.Target = new(414, 896, name: $"Step {i}");
            camera.Node.Add<Repeater>(repeater => (repeater.Camera, repeater.Quality) = (camera, step));
            // Rows count down from the top. Step 1 starts at (0.5, 0.5), the upper right; step 2
            // at (0, 1 - 2 * 0.5) = (0, 0), the lower left.
            var picture = new Node(camera.Target.Name, canvas.Node).Add<Image>(image => image.Sprite = new(camera.Target));
            (picture.Rect.AnchorMin, picture.Rect.SizeDelta) = (new(i % 2 * cell.X, 1 - (i / 2 + 1) * cell.Y), Vector2.Zero);
            picture.Rect.AnchorMax = picture.Rect.AnchorMin + cell;
            var label = new Area(picture.Node, StyleSheet.Light).Label("Label", i == 0 ? "Full" : $"Step {i}", StyleSheet.Caption);
            (label.Rect.AnchorMin, label.Rect.AnchorMax, label.Rect.SizeDelta, label.Rect.AnchoredPosition) =
                (Vector2.Zero, Vector2.UnitX, new(-24, 20), new(0, 20));
        }
        Loading = ShowAsync(place);
    }

    private static async Task ShowAsync(Node place)
    {
        await BuiltContent.OpenAsync();
        await AvatarsFactory.CreateUnifiedMoxariAsync(People.All[0].SerializeDefinition(), place);
    }

    /// <summary>Draws a camera's picture in every frame, in a quality of its own.</summary>
    private sealed class Repeater : Component
    {
        public Camera Camera { get; set; } = null!;

        public Quality Quality { get; set; } = Quality.Full;

        /// <summary>
        /// Comes after the ordinary updates, so the picture has what they changed in this frame.
        /// Nothing is drawn while the loop itself draws no frames.
        /// </summary>
        protected override void OnLateUpdate()
        {
            if (FrameLoop.DrawsFrames) Camera.Render(Quality);
        }
    }
}
