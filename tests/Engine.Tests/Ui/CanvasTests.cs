/*
 * Checks how canvases lay out, order and hit-test their contents, without looking at pixels. Tests
 * build trees of Box, a graphic that paints nothing, and read the outcome from node positions,
 * from DrawingOrder and from Pointers.HitTest. Order turns the drawing order into one line of
 * names, so that a whole tree can be compared at once. The screen is 828 by 1792 pixels and the
 * canvas 414 by 896 units, so one unit is two pixels in the expected numbers.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Ui;

public class CanvasTests : EngineTest
{
    private sealed class Box : Graphic
    {
        /// <summary>
        /// Painting nothing is enough here: the box still takes its place in the drawing order and
        /// is hit by pointers.
        /// </summary>
        protected override void Paint(UiMesh mesh) { }
    }

    private static Box AddBox(string name, Node parent) => new Node(name, parent).Add<Box>();

    /// <summary>
    /// A mask is written as its name with an opening bracket, its contents, and a closing bracket
    /// at its end, as in "outer shape( inner )". Layers are run together, so the text does not tell
    /// where one ends.
    /// </summary>
    private static string Order() => string.Join(" ", DrawingOrder.Layers
        .SelectMany(layer => layer.Items)
        .Select(item => item.Kind == DrawKind.MaskEnd ? ")" : item.Graphic.Node.Name + (item.Kind == DrawKind.MaskBegin ? "(" : "")));

    [Fact]
    public void World_positions_on_an_overlay_are_virtual_pixels()
    {
        var canvas = Canvas.Make("canvas");
        var box = AddBox("box", canvas.Node);
        Assert.Equal(new Vector2(414, 896), canvas.Node.Rect!.Size);
        Assert.Equal(new Vector3(414, 896, 0), box.Node.Position);
        Assert.Equal(new Vector3(2), box.Node.LossyScale);
        (box.Rect.AnchorMin, box.Rect.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        // The anchor is now the lower left corner, so (10, 20) units become (20, 40) pixels. Going
        // back, the pixel (30, 30) is (10, -10) pixels from there, or (5, -5) units.
        box.Rect.AnchoredPosition = new(10, 20);
        Assert.Equal(new Vector3(20, 40, 0), box.Node.Position);
        Assert.Equal(new Vector2(5, -5), box.Rect.ToLocal(new(30, 30)));
    }

    [Fact]
    public void The_picture_of_a_part_stays_where_the_part_was_and_takes_no_touches()
    {
        var canvas = Canvas.Make("canvas");
        var (room, layer) = (new Node("room", canvas.Node), new Node("layer", canvas.Node));
        // The room is inset unevenly and the layer is not, so a copy that merely kept its local
        // position would land elsewhere under its new parent.
        room.Add<RectTransform>().Fill(100, 50, 20, 300);
        layer.Add<RectTransform>().Fill();
        var part = AddBox("part", room);
        part.Rect.Fill(10, 10, 10, 10);
        var inner = AddBox("inner", part.Node);
        var button = part.Node.Add<Button>();
        AddBox("hidden", part.Node).Node.IsActive = false;

        // Here the copy drops the button and the inactive child but keeps the place and size of
        // what is seen.
        var picture = part.Node.CopyPicture(layer);

        Assert.Equal((part.Node.Position, part.Rect.Size), (picture.Position, picture.Rect!.Size));
        Assert.Equal(inner.Node.Position, picture.Child("inner")!.Position);
        Assert.Null(picture.Get<Button>());
        Assert.Null(picture.Child("hidden"));
        // The layer comes after the room and so lies above it, yet the touch goes to the part
        // beneath the picture. Once the part is gone, nothing is hit there.
        Assert.Same(inner.Node, Pointers.HitTest(inner.Node.Position.Xy())?.Node);
        part.Node.DestroyImmediate();
        Assert.Null(Pointers.HitTest(picture.Position.Xy()));
    }

    [Fact]
    public void Canvases_draw_in_tree_order_except_where_they_override_it()
    {
        var (low, high) = (Canvas.Make("low"), Canvas.Make("high", sortingOrder: -1));
        AddBox("a", low.Node);
        var nested = new Node("nested", low.Node).Add<Canvas>();
        AddBox("b", nested.Node);
        var last = AddBox("c", low.Node);
        AddBox("under", high.Node);
        Assert.Equal("under a b c", Order());
        nested.SortingOrder = 5;
        // From here on, the nested canvas leaves its place between a and c and is sorted by its
        // own number, 5, which puts b last.
        nested.OverridesSorting = true;
        Assert.Equal("under a c b", Order());
        nested.OverridesSorting = false;
        last.Node.MoveFirst();
        Assert.Equal("under c a b", Order());
        // A disabled graphic and an inactive canvas both have to drop out of the order.
        last.Enabled = false;
        high.Node.IsActive = false;
        Assert.Equal("a b", Order());
    }

    [Fact]
    public void Groups_and_masks_reach_everything_below()
    {
        var canvas = Canvas.Make("canvas");
        var outer = AddBox("outer", canvas.Node);
        outer.Node.Add<CanvasGroup>().Alpha = 0.5f;
        var mask = outer.Node.Add<RectMask>();
        // Cuts 10 units on the left and 20 at the bottom. The box covers pixels 314 to 514 by 796
        // to 996, so the clip starts at (334, 836) and measures 180 by 160.
        mask.Padding = new(10, 0, 0, 20);
        var nested = new Node("nested", outer.Node).Add<Canvas>();
        var shape = AddBox("shape", nested.Node);
        shape.Node.Add<CanvasGroup>().Alpha = 0.5f;
        shape.Node.Add<ImageMask>().ShowsGraphic = false;
        AddBox("inner", shape.Node);
        Assert.Equal("outer shape( inner )", Order());

        var items = DrawingOrder.Layers[0].Items;
        // The mask does not clip the graphic on its own node, just what is below it.
        Assert.False(items[0].Scope.IsClipped);
        var inner = items[2].Scope;
        // The two groups multiply, 0.5 * 0.5 = 0.25, and the one image mask around the child makes
        // a depth of 1. Both reach it through the nested canvas.
        Assert.Equal((0.25f, 1), (inner.Alpha, inner.StencilDepth));
        Assert.Equal(new Rect(new(334, 836), new(180, 160)), inner.Clip);
        mask.Padding = default;
        Assert.Equal(new Rect(new(314, 796), new(200, 200)), DrawingOrder.Layers[0].Items[2].Scope.Clip);
    }

    [Fact]
    public void A_canvas_before_a_camera_fills_its_view_and_takes_its_pointers()
    {
        var viewer = new Node("viewer").Add<Camera>();
        viewer.Node.SetPlacement(new(3, 4, 5), Rotation.FromEuler(20, 130, 10));
        var canvas = Canvas.Make("canvas");
        canvas.PlaneDistance = 10;
        canvas.Camera = viewer;
        canvas.Mode = CanvasMode.Camera;
        var box = AddBox("box", canvas.Node);
        box.Rect.AnchoredPosition = new(100, 200);
        box.Node.LocalEuler = new(0, 60, 0);
        // Moving the camera after the canvas was tied to it shows that the canvas follows by the
        // next step.
        viewer.Node.Position = new(-1, 0, 2);
        Step();
        Assert.Equal(new Vector2(414, 896), canvas.Node.Rect!.Size);
        // The canvas's upper right corner has to fall on that of the screen, however the camera is
        // turned.
        var corner = canvas.Node.ToWorldPoint(new(207, 448, 0));
        Assert.Equal(0, Vector2.Distance(VirtualScreen.Size, viewer.WorldToScreen(corner).Xy()), 0.05f);
        var pixel = VirtualScreen.Size / 2 + new Vector2(200, 400);
        Assert.Same(box, Pointers.HitTest(pixel));
        Assert.Equal(0, box.Rect.ToLocal(pixel, viewer)!.Value.Length(), 0.05f);
        // Turned, its right side is nearer and looks wider.
        Assert.Same(box, Pointers.HitTest(pixel + new Vector2(60, 0)));
        Assert.Null(Pointers.HitTest(pixel - new Vector2(60, 0)));
    }

    [Fact]
    public void A_screen_at_rest_allocates_nothing()
    {
        var page = AddBox("page", Canvas.Make("canvas").Node);
        page.Node.Add<ColumnLayout>();
        page.Node.Add<RectMask>();
        for (var i = 0; i < 50; i++) AddBox("item", page.Node).Node.Add<CanvasGroup>();
        Step(10);
        var version = DrawingOrder.Version;
        AssertAllocatesNothing();
        // An unchanged version shows that the order was not built again while nothing moved.
        Assert.Equal(version, DrawingOrder.Version);
    }
}
