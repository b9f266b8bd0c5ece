/*
 * Checks which object a mouse or finger reaches and which pointer events it then gets, in which
 * order. Small components, all derived from Ear, write the node's name and the event into one
 * list. The helpers queue input and run a frame, and Heard returns the list as text and empties
 * it, so an assertion covers what happened since the last one. Input is given in pixels of the
 * virtual screen and box sizes in canvas units, of which one is two pixels. Tests that press the
 * same place again first let the double click time pass, unless the quick second press is what
 * they check.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Input;

public class PointersTests : EngineTest
{
    /// <summary>
    /// Static so that the nested components can reach it without a reference to the test. It
    /// outlives a test for that reason, and the constructor has to empty it.
    /// </summary>
    private static readonly List<string> heard = [];
    /// <summary>
    /// A box with no anchored position lies right below this point.
    /// </summary>
    private static readonly Vector2 center = VirtualScreen.Size / 2;
    private readonly Canvas canvas;

    public PointersTests()
    {
        heard.Clear();
        canvas = Canvas.Make("canvas");
    }

    private sealed class Box : Graphic
    {
        /// <summary>
        /// Paints nothing, as these tests need only the rectangle that can be hit.
        /// </summary>
        protected override void Paint(UiMesh mesh) { }
    }

    private abstract class Ear : Component
    {
        protected void Hear(string what) => heard.Add($"{Node.Name} {what}");
    }

    private class Button : Ear, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick
    {
        public void OnPointerEnter(PointerEvent e) => Hear("enter");
        public void OnPointerExit(PointerEvent e) => Hear("exit");
        public void OnPointerDown(PointerEvent e) => Hear("down");
        public void OnPointerUp(PointerEvent e) => Hear("up");
        /// <summary>
        /// Tells whether the pointer was dragging when the click came, which happens when the
        /// pressed object is also the dragged one.
        /// </summary>
        public void OnPointerClick(PointerEvent e) => Hear(e.IsDragging ? "click after drag" : "click");
    }

    private sealed class Draggable : Ear, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
    {
        public bool IsEager { get; set; }

        public void OnPotentialDrag(PointerEvent e)
        {
            Hear("potential");
            // The flag has to be set here, before the drag begins.
            e.DragsAtOnce = IsEager;
        }

        public void OnBeginDrag(PointerEvent e) => Hear("begin");
        public void OnDrag(PointerEvent e) => Hear($"drag {e.Delta.X}");
        public void OnEndDrag(PointerEvent e) => Hear("end");
    }

    private sealed class Picture : Ear, IPinch
    {
        /// <summary>
        /// The middle is written relative to the center of the screen, and the spread as a factor,
        /// where 1.5 means that the fingers are half as far apart again.
        /// </summary>
        public void OnPinch(Vector2 middle, float spread) => Hear($"pinch {spread:0.0} around {middle.X - center.X}");
    }

    private sealed class List : Ear, IScroll
    {
        public void OnScroll(PointerEvent e) => Hear($"scroll {e.ScrollDelta.Y}");
    }

    private sealed class Field : Ear, ISelect, IDeselect
    {
        public void OnSelect() => Hear("select");
        public void OnDeselect() => Hear("deselect");
    }

    /// <summary>
    /// The default size of 100 units covers 100 pixels to either side of its middle.
    /// </summary>
    private static Node AddBox(string name, Node parent, float size = 100)
    {
        var box = new Node(name, parent).Add<Box>();
        box.Rect.SizeDelta = new(size);
        return box.Node;
    }

    private static string Heard()
    {
        var text = string.Join(", ", heard);
        heard.Clear();
        return text;
    }

    /// <summary>
    /// The move and the press arrive in the same frame, so the press already counts at the new
    /// position.
    /// </summary>
    private static void Press(Vector2 position)
    {
        InputQueue.Move(position);
        InputQueue.Press();
        Step();
    }

    private static void Touch(int finger, TouchPhase phase, float x)
    {
        InputQueue.Touch(finger, phase, center + new Vector2(x, 0));
        Step();
    }

    private static void MoveBy(float x)
    {
        // Starts from the position of the last frame, so a move that is still queued would not be
        // counted.
        InputQueue.Move(Mouse.Position + new Vector2(x, 0));
        Step();
    }

    private static void Release()
    {
        InputQueue.Release();
        Step();
    }

    [Fact]
    public void What_goes_on_beside_the_phone_is_hit_there_where_nothing_covers_it_at_the_edge()
    {
        var ground = AddBox("ground", canvas.Node).Get<Box>()!;
        ground.Rect.Fill();
        // The ground fills the canvas, but a point left of the screen hits nothing until the
        // ground accepts hits beside it.
        Assert.Null(Pointers.HitTest(center with { X = -300 }));
        ground.IsHitBeside = true;
        var panel = AddBox("panel", canvas.Node).Rect!;
        (panel.AnchorMin, panel.AnchorMax, panel.SizeDelta) = (Vector2.Zero, new(1, 0.25f), Vector2.Zero);
        // No Step runs in this test, so the panel is laid out by hand after its anchors have
        // changed.
        Layout.Rebuild(panel);
        foreach (var x in (float[])[-300, VirtualScreen.Width + 300])
        {
            Assert.Same(ground, Pointers.HitTest(center with { X = x }));
            // At height 50 the panel in the lowest quarter covers the ground at the edge, and so
            // the ground isn't hit beside it either.
            Assert.Null(Pointers.HitTest(new(x, 50)));
            Assert.Null(Pointers.HitTest(new(x, VirtualScreen.Height + 1)));
        }
    }

    [Fact]
    public void The_mouse_wheel_turns_a_list_from_beside_the_phone_at_its_height()
    {
        AddBox("list", canvas.Node, 300).Add<List>();
        // The last place is beside the screen but lower than the list, so four turns of the wheel
        // give only three scrolls.
        foreach (var place in (Vector2[])[center, center with { X = -300 }, center with { X = VirtualScreen.Width + 300 }, new(-300, 50)])
        {
            InputQueue.Move(place);
            InputQueue.Scroll(-Vector2.UnitY);
            Step();
        }
        Assert.Equal("list scroll -1, list scroll -1, list scroll -1", Heard());
    }

    [Fact]
    public void A_tap_reaches_the_nearest_handler_and_enters_the_whole_chain()
    {
        var list = AddBox("list", canvas.Node, 300);
        list.Add<Button>();
        var button = AddBox("button", list);
        button.Add<Button>();
        AddBox("label", button);
        Press(center);
        Assert.Equal("list enter, button enter, button down", Heard());
        Release();
        Assert.Equal("button up, button click", Heard());
        // The button reaches 100 pixels from the center and the list 300, so at 150 only the
        // button is left.
        MoveBy(150);
        Assert.Equal("button exit", Heard());
        // With its handler disabled the button is passed over, and the press goes up to the list.
        button.Get<Button>()!.Enabled = false;
        FrameLoop.Step(Pointers.DoubleClick);
        InputQueue.Move(center);
        InputQueue.Press();
        InputQueue.Release();
        // A press and a release queued together are spread over two frames.
        Step(2);
        Assert.Equal("list down, list up, list click", Heard());
    }

    [Fact]
    public void A_drag_over_another_object_takes_the_click_away()
    {
        var list = AddBox("list", canvas.Node, 300);
        list.Add<Draggable>();
        AddBox("cell", list).Add<Button>();
        Press(center);
        // Six pixels are too few to begin a drag, so only the potential one is heard.
        MoveBy(6);
        Assert.Equal("cell enter, cell down, list potential", Heard());
        InputQueue.Move(center + new Vector2(8, 0));
        InputQueue.Move(center + new Vector2(16, 0));
        Step();
        // Both moves fold into one drag of 10, counted from the 6 of the frame before. As the list
        // takes the drag, the cell gets its up early and no click.
        Assert.Equal("list begin, cell up, list drag 10", Heard());
        Step();
        Assert.Equal("", Heard());
        InputQueue.Move(center + new Vector2(20, 0));
        // The move to 20 is still queued, so the last 4 pixels are dragged in the same frame that
        // ends the drag.
        Release();
        Assert.Equal("list drag 4, list end", Heard());
    }

    [Fact]
    public void A_drag_that_begins_on_a_closing_dialog_goes_on_below_it()
    {
        AddBox("list", canvas.Node, 300).Add<Draggable>().IsEager = true;
        var dialog = AddBox("dialog", canvas.Node);
        Press(center);
        MoveBy(20);
        dialog.IsActive = false;
        // The first frame without the dialog only finds the list below and offers it the drag. Its
        // 5 pixels are not dragged, and the next move begins with its own 20.
        MoveBy(5);
        Assert.Equal("list potential", Heard());
        MoveBy(20);
        Release();
        Assert.Equal("list begin, list drag 20, list end", Heard());
    }

    [Fact]
    public void A_second_click_does_not_press_what_the_first_one_brought_there()
    {
        var below = AddBox("below", canvas.Node, 300);
        below.Add<Button>();
        below.Add<Draggable>();
        var dialog = AddBox("dialog", canvas.Node);
        dialog.Add<Button>();
        Press(center);
        Release();
        // The second press comes at once and lands on what the dialog had covered. It brings
        // neither down, up nor click, but a drag could still begin.
        dialog.IsActive = false;
        heard.Clear();
        Press(center);
        Release();
        Assert.Equal("below enter, below potential", Heard());
        FrameLoop.Step(Pointers.DoubleClick);
        Press(center);
        Release();
        Assert.Equal("below down, below potential, below up, below click", Heard());
    }

    [Fact]
    public void Two_quick_clicks_on_a_button_count_once_unless_it_is_meant_to_be_pressed_often()
    {
        // The full name is needed because the nested Button hides the one of the engine.
        var button = AddBox("button", canvas.Node).Add<Engine.Ui.Button>();
        button.Clicked.Add(() => heard.Add("clicked"));
        foreach (var (countsEach, expected) in ((bool, string)[])[(false, "clicked"), (true, "clicked, clicked")])
        {
            button.CountsEachClick = countsEach;
            for (var i = 0; i < 2; i++)
            {
                Press(center);
                Release();
            }
            Assert.Equal(expected, Heard());
            // Without this pause the first click of the next round would count as a quick one
            // after the last.
            FrameLoop.Step(Pointers.DoubleClick);
        }
    }

    [Fact]
    public void A_drag_of_the_pressed_object_keeps_its_click()
    {
        var card = AddBox("card", canvas.Node);
        card.Add<Button>();
        card.Add<Draggable>();
        Press(center);
        MoveBy(20);
        Release();
        // The card is both pressed and dragged, so its up waits for the release instead of coming
        // when the drag begins. The click comes before the end of the drag.
        Assert.Equal("card enter, card down, card potential, card begin, card drag 20, card up, card click after drag, card end", Heard());
    }

    [Fact]
    public void A_press_ends_the_edit_before_the_click()
    {
        var field = AddBox("field", canvas.Node);
        field.Add<Field>();
        var button = AddBox("button", canvas.Node);
        button.Rect!.AnchoredPosition = new(0, 200);
        button.Add<Button>();
        Press(center);
        Release();
        Assert.Same(field, Pointers.Selected);
        // The button stands 200 units above the center, which is 400 pixels.
        Press(center + new Vector2(0, 400));
        Assert.Null(Pointers.Selected);
        Release();
        // The field is deselected before the button hears the down, so an edit is finished by the
        // time the click acts. Nothing is selected afterwards, as the button doesn't take the
        // selection.
        Assert.Equal("field select, button enter, field deselect, button down, button up, button click", Heard());
    }

    [Fact]
    public void A_finger_that_rests_holds_no_other_up()
    {
        var list = AddBox("list", canvas.Node, 400);
        list.Add<Draggable>();
        // The rows reach from -220 to -20 and from 20 to 220 pixels, so the fingers at -90 and 90
        // press one row each.
        foreach (var (name, x) in ((string, float)[])[("first", -60), ("second", 60)])
        {
            var row = AddBox(name, list);
            row.Rect!.AnchoredPosition = new(x, 0);
            row.Add<Button>();
        }
        Touch(1, TouchPhase.Began, -90);
        Touch(2, TouchPhase.Began, 90);
        Touch(1, TouchPhase.Ended, -90);
        Touch(2, TouchPhase.Ended, 90);
        Assert.Equal("first enter, first down, list potential, second enter, second down, list potential, "
            + "first up, first click, first exit, second up, second click, second exit", Heard());
        FrameLoop.Step(Pointers.DoubleClick);
        Touch(1, TouchPhase.Began, -90);
        // Throws away what the first finger caused, to begin the next check with the second one.
        Heard();
        Touch(2, TouchPhase.Began, -40);
        Touch(2, TouchPhase.Ended, -40);
        Touch(1, TouchPhase.Ended, -90);
        // The second finger on the same row lifts the first press and starts its own, which gives
        // the one click. The first finger then only leaves.
        Assert.Equal("first enter, first up, first down, list potential, first up, first click, first exit, first exit", Heard());
        FrameLoop.Step(Pointers.DoubleClick);
        Touch(1, TouchPhase.Began, -90);
        // At 340 the finger is beside both rows but still on the list, which reaches to 400. Its
        // drag of the list takes the press away from the row below the resting finger.
        Touch(2, TouchPhase.Began, 340);
        Touch(2, TouchPhase.Moved, 320);
        Assert.Equal("first enter, first down, list potential, list potential, list begin, first up, list drag -20", Heard());
        // The row has left the list, and another one is below the finger.
        list.Find("first")!.IsActive = false;
        Touch(2, TouchPhase.Moved, 310);
        Touch(2, TouchPhase.Moved, 300);
        Assert.Equal("list drag -10, list drag -10", Heard());
    }

    [Fact]
    public void Two_fingers_on_what_they_pinch_do_nothing_else_there()
    {
        var picture = AddBox("picture", canvas.Node, 400);
        picture.Add<Draggable>();
        picture.Add<Button>();
        picture.Add<Picture>();
        Touch(1, TouchPhase.Began, -50);
        Touch(1, TouchPhase.Moved, -70);
        Assert.Equal("picture enter, picture down, picture potential, picture begin, picture drag -20", Heard());
        // The second finger ends the running drag and the press, and from here on the two of them
        // only pinch.
        Touch(2, TouchPhase.Began, 30);
        Touch(2, TouchPhase.Moved, 80);
        Touch(2, TouchPhase.Ended, 80);
        Touch(1, TouchPhase.Moved, -100);
        Touch(3, TouchPhase.Began, 100);
        Touch(1, TouchPhase.Moved, 0);
        Touch(1, TouchPhase.Ended, 0);
        Touch(3, TouchPhase.Ended, 100);
        // The fingers go from 100 to 150 pixels apart, which is 1.5 around the middle of -70 and
        // 80. With the third finger they go from 200 to 100, which is 0.5 around the middle of 0
        // and 100. The finger that is alone in between moves without any event.
        Assert.Equal("picture end, picture up, picture pinch 1.5 around 5, picture pinch 0.5 around 50",
            string.Join(", ", heard.Where(what => !what.Contains("enter") && !what.Contains("exit"))));
        // Whoever holds the screen at its edge turns the picture with the other hand.
        picture.Rect!.SizeDelta = VirtualScreen.Size;
        // This is 5 pixels from the left edge of the screen. A finger there makes no pinch with
        // the second one, which drags as if it were alone.
        Touch(1, TouchPhase.Began, 5 - center.X);
        heard.Clear();
        Touch(2, TouchPhase.Began, 0);
        Touch(2, TouchPhase.Moved, 30);
        Assert.EndsWith("picture begin, picture drag 30", Heard());
    }

    [Fact]
    public void Scripts_tap_and_drag_as_a_person_would()
    {
        var card = AddBox("card", canvas.Node, 300);
        card.Add<Draggable>();
        AddBox("cell", card).Add<Button>();
        var tap = PointerScript.Tap(center);
        Step(4);
        Assert.True(tap.IsCompleted);
        Assert.Equal("cell enter, cell down, card potential, cell up, cell click", Heard());
        var drag = PointerScript.Drag(center, center + new Vector2(60, 0), 0.05f);
        // The drag takes three frames of 20 pixels, with a frame for the press before them and the
        // release after them.
        Step(8);
        Assert.True(drag.IsCompleted);
        Assert.Equal("cell down, card potential, card begin, cell up, card drag 20, card drag 20, card drag 20, card end", Heard());
    }

    /// <summary>
    /// Holds a reason, a change to the cover and the name of the box that must be hit after it. The
    /// changes to the parent act on the holder, which stands between the cover and the canvas, so
    /// they leave "below" untouched. A cover that is turned, or whose left edge is moved to the
    /// center, still lies over the tested point.
    /// </summary>
    public static TheoryData<string, Action<Node>, string?> Covers => new()
    {
        { "clear", cover => cover.Get<Box>()!.Color = Color.Clear, "cover" },
        { "not a target", cover => cover.Get<Box>()!.IsHitTarget = false, "below" },
        { "disabled", cover => cover.Get<Box>()!.Enabled = false, "below" },
        { "a group lets it through", cover => cover.Parent!.Add<CanvasGroup>().BlocksHits = false, "below" },
        { "a locked group still takes it", cover => cover.Parent!.Add<CanvasGroup>().IsInteractable = false, "cover" },
        { "clipped away", cover => cover.Parent!.Add<RectMask>().Padding = new(0, 0, 60, 0), "below" },
        { "cut by a shape", cover =>
            {
                cover.Parent!.Add<Box>().IsHitTarget = false;
                cover.Parent!.Add<ImageMask>();
                // The holder with the mask goes 60 units aside and the cover 60 back, so the cover
                // stays over the center while the shape no longer does.
                cover.Parent!.Rect!.AnchoredPosition = new(60, 0);
                cover.Rect!.AnchoredPosition = new(-60, 0);
            }, "below" },
        { "nested canvas without raycaster", cover => cover.Parent!.Add<Canvas>(), "below" },
        { "nested canvas with raycaster", cover => { cover.Parent!.Add<Canvas>(); cover.Parent!.Add<CanvasRaycaster>(); }, "cover" },
        { "turned away", cover => cover.LocalEuler = new(0, 0, 45), "cover" },
        { "moved aside", cover => cover.Rect!.Pivot = new(0, 0.5f), "cover" },
        { "no size", cover => cover.LocalScale = Vector3.Zero, "below" },
    };

    [Theory]
    [MemberData(nameof(Covers))]
    public void Only_what_can_be_touched_is_hit(string why, Action<Node> change, string? expected)
    {
        // Made first, so that the cover lies on top of it wherever it can be hit.
        AddBox("below", canvas.Node);
        var holder = new Node("holder", canvas.Node).Add<RectTransform>();
        change(AddBox("cover", holder.Node));
        Assert.True(expected == Pointers.HitTest(center)?.Node.Name, why);
    }
}
