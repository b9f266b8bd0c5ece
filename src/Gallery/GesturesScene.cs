/*
 * Builds stickers that can be thrown about the screen and a small framed picture whose handles
 * follow a drag. Build places both on the canvas, and two private components do the work. Panned
 * passes each drag on to the handles. Sticker follows the pointer while it is dragged, takes over
 * its velocity at the end, and then glides, slows and bounces in OnUpdate, where two touches also
 * scale and turn it.
 */
using System.Numerics;
using Moxaris.CustomWearables.View;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Stickers to drag, throw, pinch and turn, and a picture in the corner whose handles follow a drag.</summary>
public sealed class GesturesScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var colors = StyleSheet.Light;
        var page = Area.Page(canvas.Node, colors, 12);
        page.Label("Title", "Throw them around", StyleSheet.Headline);
        page.Label("Help", "Drag with the left button and let go on the way. The wheel pinches, the right button turns.", StyleSheet.Body, colors.SecondText);
        AddHandles(canvas);
        foreach (var (symbol, color, x, y, angle) in new[]
                 {
                     ("apparel-fill", colors.Accent, -70, 90, 12f), ("favorite-fill", colors.Pink, 85, 10, -10f),
                     ("kid_star-fill", colors.Warning, -85, -110, -14f), ("filter_vintage-fill", colors.Good, 70, -200, 8f),
                 })
        {
            var sticker = new Area(canvas.Node, colors).Box(symbol, Color.White, StyleSheet.CardCorner * 2, StyleSheet.Shadow);
            (sticker.Rect.SizeDelta, sticker.Rect.AnchoredPosition, sticker.Node.LocalEuler) = (new(140), new(x, y), new(0, 0, angle));
            // The icon is a child of the sticker's box, so it moves, scales and turns with it.
            new Area(sticker.Node, colors).Icon("Icon", symbol, color, 92);
            sticker.Node.Add<Sticker>();
        }
    }

    private static void AddHandles(Canvas canvas)
    {
        // Handles sit 16 inside the edges of the 92 wide frame: left at (16, 46), right at (76,
        // 46), top at (46, 76), bottom at (46, 16).
        const float Size = 92, Inset = 16;
        var frame = new Area(canvas.Node, StyleSheet.Light).Box("Frame", StyleSheet.Light.Tint, StyleSheet.SmallCorner);
        frame.Rect.Pin(Vector2.UnitX, new(-StyleSheet.Margin * 2, StyleSheet.BottomInset + StyleSheet.Margin));
        frame.Rect.SizeDelta = new(Size);
        var area = new Area(frame.Node, StyleSheet.Light);
        area.Icon("Picture", "image", StyleSheet.Light.Accent, 48);
        var handles = frame.Node.Add<CustomPatternTexturePreview>(set => (set._left, set._right, set._top, set._bottom) =
            (Handle(Inset, Size / 2), Handle(Size - Inset, Size / 2), Handle(Size / 2, Size - Inset), Handle(Size / 2, Inset)));
        frame.Node.Add<Panned>(set => set.Handles = handles);

        RectTransform Handle(float x, float y)
        {
            // Anchored to the lower left corner, from which x and y count, and no hit target, so
            // that a drag which starts on a handle still reaches the frame.
            var handle = area.Box("Handle", StyleSheet.Light.Accent, 6);
            (handle.Rect.AnchorMin, handle.Rect.AnchorMax, handle.IsHitTarget) = (Vector2.Zero, Vector2.Zero, false);
            (handle.Rect.SizeDelta, handle.Rect.AnchoredPosition) = (new(12), new(x, y));
            return handle.Rect;
        }
    }

    private sealed class Panned : Component, IDrag
    {
        public CustomPatternTexturePreview Handles { get; set; } = null!;

        public void OnDrag(PointerEvent e) => Handles.Pan(e.Delta);
    }

    private sealed class Sticker : Component, IPotentialDrag, IDrag, IEndDrag
    {
        /// <summary>
        /// Share of the speed lost, as an exponent per second: after one second about 8% is left, e
        /// to the power of -2.5.
        /// </summary>
        private const float Friction = 2.5f;

        private Vector2 velocity;
        private bool isHeld;

        /// <summary>
        /// A press stops a sticker in flight and moves it behind its siblings in order, which draws
        /// it over them.
        /// </summary>
        public void OnPotentialDrag(PointerEvent e)
        {
            (isHeld, velocity) = (true, Vector2.Zero);
            Node.MoveLast();
        }

        public void OnDrag(PointerEvent e) => Node.Position += e.Delta.WithZ();

        public void OnEndDrag(PointerEvent e) => (isHeld, velocity) = (false, e.Velocity);

        protected override void OnUpdate()
        {
            // Both touches go to the sticker under the mouse position alone; the others skip this.
            if (Touches.All.Count == 2 && Pointers.HitTest(Mouse.Position)?.Node == Node) Follow(Touches.All[0], Touches.All[1]);
            // While it is held, OnDrag alone moves it. If the button is up although no drag has
            // ended, as after a mere press, the next line lets go.
            if (isHeld && Mouse.IsHeld()) return;
            isHeld = false;
            // The exponential makes the slowing independent of the frame rate: two frames of 0.01
            // seconds brake as much as one of 0.02.
            velocity *= MathF.Exp(-Friction * Clock.Delta);
            var place = Node.Position.Xy() + velocity * Clock.Delta;
            // Turns the velocity around only if the sticker is outside and still moving outwards.
            // Without the second test, one that is still outside in the next frame would flip
            // again and stick to the edge.
            for (var axis = 0; axis < 2; axis++)
                if (place[axis] < 0 && velocity[axis] < 0 || place[axis] > VirtualScreen.Size[axis] && velocity[axis] > 0) velocity[axis] *= -1;
            // Below one unit a second it rests, as the exponential alone would never reach zero.
            if (velocity.Length() > 1) Node.Position = place.WithZ();
        }

        // Two fingers pinch by their distance and turn by their direction.
        private void Follow(Touch a, Touch b)
        {
            // Taking each touch's delta from its position gives the line between the fingers in
            // the frame before.
            var (now, before) = (b.Position - a.Position, b.Position - b.Delta - (a.Position - a.Delta));
            // Fingers that go from 100 to 110 apart make a scale of 1 into 1.1, within 0.4 and
            // 2.5.
            Node.LocalScale = new(Math.Clamp(Node.LocalScale.X * now.Length() / before.Length(), 0.4f, 2.5f));
            // A step over the half circle, from 179 to -179 degrees, gives -358, which is the same
            // rotation as the 2 degrees really turned.
            var turn = MathF.Atan2(now.Y, now.X) - MathF.Atan2(before.Y, before.X);
            Node.LocalEuler += new Vector3(0, 0, turn * 180 / MathF.PI);
        }
    }
}
