/*
 * Feeds pointer, touch and wheel input to the gesture handlers and checks what they do with it:
 * panels that are dragged, avatars that are turned, taps, swipes, pinches and pattern pads. Each
 * test builds its own small screen, queues input through InputQueue and steps frames so that the
 * handlers see it. Touch steps a frame itself, while after the other InputQueue calls the test has
 * to step. One test calls an area's pointer methods directly, without the queue.
 */
using System.Numerics;
using Moxaris.Customization.Designer;
using Moxaris.Engine.Input;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Ui;

public class GestureTests : AppTest
{
    [Fact]
    public void A_panel_rests_at_the_nearest_size_or_after_a_flick_at_the_next()
    {
        var events = new List<string>();
        var screen = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light);
        var (sheet, area) = (screen.Free("Sheet", 400, 0), screen.Box("Area", Color.White));
        area.Rect.Fill();
        var drag = area.Node.Add<DragInputHandler>();
        // Three states with sizes 0, 300 and 600; the events name them by index.
        var panel = sheet.Node.Add<ExpandablePanel>(set => (set.dragHandler, set.States) = (drag, [0, 300, 600]));
        panel.TransitionStarted += (from, to) => events.Add($"{from}-{to}");
        panel.TransitionEnded += state => events.Add($"{state}");
        Step();

        // From 0 a slow drag of 160 passes the halfway mark of 150 and rests at 300. Then 140 down
        // leaves 160, again nearest to 300.
        Assert.Equal(300, Drag(160, frames: 30));
        Assert.Equal(300, Drag(-140, frames: 30));
        // Just 60 up, but within two frames: a flick goes on to the next size, where a slow drag
        // would fall back to 300.
        Assert.Equal(600, Drag(60, frames: 2));
        // From 600 this leaves 140, below the halfway mark, so the panel closes.
        Assert.Equal(0, Drag(-460, frames: 30));
        // Without a smooth transition just the end is told: it is the lone 2 that closes the list
        // of events.
        panel.SetState(2, smoothTransition: false);
        Step(30);
        Assert.Equal(600, panel.Size);

        // Each drag tells where it sets out and what it crosses, and ends with where it rests.
        Assert.Equal("0-1 1-2 1 0-1 1-2 1 1-2 2-3 2 1-2 1 0-1 0 2", string.Join(' ', events));

        // So does one that comes back to where it began.
        events.Clear();
        panel.SetState(1, smoothTransition: false);
        InputQueue.Press();
        Step();
        // Up by 40 and back again, so the panel ends where it was and must still tell that it
        // rests at state 1.
        foreach (var way in (int[])[40, -40])
        {
            InputQueue.Move(Mouse.Position + new Vector2(0, way));
            Step();
        }
        InputQueue.Release();
        Step(30);
        Assert.Equal((300, "1"), (panel.Size, events[^1]));

        float Drag(float way, int frames)
        {
            InputQueue.Move(VirtualScreen.Size / 2);
            InputQueue.Press();
            Step();
            for (var i = 0; i < frames; i++)
            {
                // The pointer travels twice the way asked for, as the panel's size changes by half
                // of the pointer's movement here. A drag of 160 is thus 320 on the screen, in
                // equal parts per frame.
                InputQueue.Move(Mouse.Position + new Vector2(0, way * 2 / frames));
                Step();
            }
            InputQueue.Release();
            // Lets the panel come to rest before its size is read.
            Step(90);
            return panel.Size;
        }
    }

    [Theory]
    [InlineData(0, 15, 25)]
    [InlineData(10, 0, 0)] // the hand rests before it lets go
    public void An_avatar_spins_on_as_fast_as_the_hand_turned_it(int restFrames, float least, float most)
    {
        var area = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).Box("Area", Color.White);
        area.Rect.Fill();
        var avatar = area.Node.Add<InteractionController>().Controllable = new("Avatar");
        InputQueue.Move(VirtualScreen.Size / 2);
        InputQueue.Press();
        Step();
        // Twelve frames of 4 units to the left give the hand a steady speed.
        for (var i = 1; i <= 12; i++)
        {
            InputQueue.Move(VirtualScreen.Size / 2 - new Vector2(i * 4, 0));
            Step();
        }
        Step(restFrames);
        // Read before the finger is lifted, so the check covers the spin that follows and not the
        // turning by hand.
        var turned = avatar.LocalEuler.Y;
        InputQueue.Release();
        Step(120);
        Assert.InRange(avatar.LocalEuler.Y - turned, least, most);
    }

    [Fact]
    public void The_stage_s_window_can_still_change_its_size_when_it_is_opened_while_it_closes()
    {
        new Node("Input").Add<InputProvider>();
        var window = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).StageWindow("Window");
        var modes = new List<PictureInPictureSizeMode>();
        window.OnSizeModeChanged += modes.Add;
        Step();
        window.Enable();
        // A second Enable in a row must not hook up the buttons again, or one click would change
        // the size twice.
        window.Enable();
        window.Disable();
        Step(10);
        // Ten frames after Disable the window is still closing. Its end must not switch off the
        // window that has just been opened again.
        window.Enable();
        Step(60);
        Assert.True(window.IsEnabled);
        window.changeSizeButton.onClick.Invoke();
        Step(60);
        // Exactly one change: a doubled handler would add another entry.
        Assert.Equal([PictureInPictureSizeMode.Big], modes);
        Assert.Equal(new Vector2(220, 300), window.pictureRT.SizeDelta);
    }

    [Fact]
    public void Receivers_hear_each_phase_of_both_actions_once()
    {
        var (first, second) = (new Receiver(), new Receiver());
        using var controls = new InputControls();
        controls.AddReceiver(first);
        // Added twice on purpose; it must still hear each phase once.
        controls.AddReceiver(first);
        controls.Asset.Enable();
        InputQueue.Move(new(5, 5));
        InputQueue.Press();
        Step(10);
        // Replaces the first receiver in the middle of a hold, so the cancelling goes to the
        // second one alone.
        controls.SetReceiver(second);
        InputQueue.Release();
        Step();
        // Sorted, because the order in which the two actions report is not what is tested.
        Assert.Equal("ScreenPosition Performed, ScreenPosition Started, TapAndHold Performed, TapAndHold Started", string.Join(", ", first.Heard.Order()));
        Assert.Equal(["TapAndHold Cancelled"], second.Heard);
    }

    /// <summary>
    /// A third quick tap cancels the double tap, so nothing is told. A hold of 30 steps is told as
    /// DoubleTap as well, and the click that follows it adds no Tap.
    /// </summary>
    [Theory]
    [InlineData("down up click", "Tap")]
    [InlineData("down up click down up click", "DoubleTap")]
    [InlineData("down up click down up click down up click", "")]
    [InlineData("down wait up click", "DoubleTap")]
    [InlineData("down wait up down up click", "DoubleTap Tap")] // held, and let go beside it
    public void Taps_on_an_area_are_told_apart(string fingers, string expected)
    {
        var told = new List<DetectorType>();
        var area = Canvas.Make("Canvas").Node.Add<UIInputDetectorArea>();
        // Listens for each type there is, so one told by mistake shows up too.
        foreach (var type in Enum.GetValues<DetectorType>()) area.SubscribeEvent(type, () => told.Add(type));
        var e = new PointerEvent();
        foreach (var act in fingers.Split(' '))
        {
            if (act == "down") area.OnPointerDown(e);
            else if (act == "up") area.OnPointerUp(e);
            else if (act == "click") area.OnPointerClick(e);
            else Step(30);
        }
        // A single tap can be told just when no second one has followed, so time has to pass
        // before the check.
        Step(60);
        Assert.Equal(expected, string.Join(' ', told));
    }

    [Theory]
    [InlineData(900, 1)]
    [InlineData(1700, 0)] // on a row that scrolls sideways itself
    [InlineData(100, 0)] // on something that lies over the area
    public void A_swipe_belongs_to_the_area_unless_something_else_takes_it(float height, int expected)
    {
        new Node("Gestures").Add<GestureTracker>();
        var screen = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light);
        var area = screen.Box("Area", Color.White);
        area.Rect.Fill();
        var row = new Area(area.Node, StyleSheet.Light).Box("Row", Color.White);
        row.Rect.HangFromTop(0, 100);
        row.Node.Add<ScrollView>(set => set.IsHorizontal = true);
        // Made after the area on the same screen, so it lies over the bottom strip where the third
        // case swipes.
        screen.Box("Cover", Color.White).Rect.StandOnBottom(0, 100);
        var swipes = 0;
        area.Node.Add<GestureInAreaDetector>(set => (set._rectTransform, set._trackedGesture) = (area.Rect, SupportedGestures.SwipeRight))
            .GesturePreformedWithinRect += () => swipes++;
        Step();

        // A tap elsewhere before it changes nothing.
        Swipe(new(700, 100), way: 0);
        // Goes 300 to the right in ten frames. The height alone decides whether the finger lands
        // on the bare area, on the row or on the cover.
        Swipe(new(100, height), way: 300);
        Assert.Equal(expected, swipes);

        static void Swipe(Vector2 from, float way)
        {
            InputQueue.Move(from);
            InputQueue.Press();
            Step();
            for (var i = 1; i <= 10; i++)
            {
                InputQueue.Move(from + new Vector2(way * i / 10, 0));
                Step();
            }
            InputQueue.Release();
            Step();
        }
    }

    [Fact]
    public void Two_fingers_or_the_wheel_bring_the_avatar_nearer_unless_a_page_is_for_them()
    {
        var avatar = new Node("Avatar");
        var screen = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light);
        var stage = screen.Box("Stage", Color.White);
        stage.Rect.Fill();
        var nearness = 1f;
        stage.Node.Add<MoxariInteractionController>(set => set.Controllable = avatar).Approached += (times, _) => nearness *= times;
        var page = screen.Box("Page", Color.White);
        page.Rect.StandOnBottom(0, 100);
        page.Node.IsActive = false;
        page.Node.Add<TwoFingerPage>();

        // The fingers go from 200 to 400 apart, which doubles the nearness; the wheel notch then
        // multiplies it by 1.25, giving 2.5.
        Pinch(second: 900);
        InputQueue.Scroll(Vector2.UnitY);
        Step();
        Assert.Equal(2 * 1.25f, nearness, 0.001f);
        // While the page for two fingers is active, neither a pinch on the stage, nor one with a
        // finger on the page, nor the wheel may change the nearness or turn the avatar.
        page.Node.IsActive = true;
        Pinch(second: 900);
        Pinch(second: 100);
        InputQueue.Scroll(Vector2.UnitY);
        Step();
        Assert.Equal((2 * 1.25f, Quaternion.Identity), (MathF.Round(nearness, 3), avatar.Rotation));
        page.Node.IsActive = false;
        Touch(1, TouchPhase.Began, 300, 900);
        Touch(1, TouchPhase.Moved, 400, 900);
        Step();
        // A second finger ends the turning. The avatar must stand still from here on, without
        // spinning on from the first finger's movement.
        Touch(2, TouchPhase.Began, 500, 900);
        var turned = avatar.Rotation;
        Assert.NotEqual(Quaternion.Identity, turned);
        Step(10);
        Assert.Equal(turned, avatar.Rotation);

        static void Pinch(float second)
        {
            // The first finger lands a frame before the second, so for a moment it could be taken
            // for a turn by one finger.
            Touch(1, TouchPhase.Began, 300, 900);
            Touch(2, TouchPhase.Began, 500, second);
            Touch(1, TouchPhase.Moved, 200, 900);
            Touch(2, TouchPhase.Moved, 600, second);
            Touch(1, TouchPhase.Ended, 200, 900);
            Touch(2, TouchPhase.Ended, 600, second);
        }
    }

    [Fact]
    public void A_pattern_follows_the_finger_on_its_pad_whichever_rests_elsewhere_and_turns_as_two_do()
    {
        new Node("Gestures").Add<GestureTracker>();
        var view = PatternViewTemplate.Template.Make<PatternCustomizationView>(Canvas.Make("Canvas").Node);
        view.EnableAttributeControls(PatternCustomizationView.Attribute.Size, "Place");
        var (way, clockwise) = (0f, 0f);
        // A pan step is a share of the screen's height and runs against the finger, so this turns
        // it back into units along the finger's way.
        view.OnPanGesture += step => way -= step.X * VirtualScreen.Height;
        view.OnRotateGesture += degrees => clockwise += degrees;
        Step();
        var (x, y) = (view.sizeView.Node.Position.X, view.sizeView.Node.Position.Y);
        // Rests near the left edge, away from the pad. The finger on the pad must count alone: 60
        // to the right, and no turning between the two.
        Touch(1, TouchPhase.Began, 5, y + 500);
        Touch(2, TouchPhase.Began, x, y);
        Touch(2, TouchPhase.Moved, x + 60, y);
        Touch(2, TouchPhase.Ended, x + 60, y);
        Touch(1, TouchPhase.Ended, 5, y + 500);
        Step();
        Assert.Equal((60, 0), (MathF.Round(way), clockwise));
        Touch(1, TouchPhase.Began, 300, 900);
        Touch(2, TouchPhase.Began, 500, 900);
        // The second finger starts 200 to the right of the first and sinks by 150, so the line
        // between them turns clockwise by about 37 degrees. Between 10 and 30 of these must be
        // told.
        foreach (var lower in (float[])[50, 100, 150]) Touch(2, TouchPhase.Moved, 500, 900 - lower);
        Step();
        Assert.InRange(clockwise, 10, 30);
    }

    [Fact]
    public void A_finger_drags_what_another_one_rests_on()
    {
        var area = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).Box("Area", Color.White);
        area.Rect.Fill();
        var drag = area.Node.Add<DragInputHandler>();
        Step();
        Touch(1, TouchPhase.Began, 300, 900);
        Touch(2, TouchPhase.Began, 300, 500);
        Touch(2, TouchPhase.Moved, 300, 600);
        // The handler must follow the finger that moved, not the one that came first.
        Assert.Equal((2, true), (drag.PointerId, drag.PointerDown));
    }

    private static void Touch(int finger, TouchPhase phase, float x, float y)
    {
        InputQueue.Touch(finger, phase, new(x, y));
        // Gives each touch a frame of its own, so that phases queued one after another are seen
        // one by one.
        Step();
    }

    private sealed class Receiver : IInputReceiver
    {
        /// <summary>
        /// Holds the calls in the order they came, each with the action's phase at that moment.
        /// </summary>
        public List<string> Heard { get; } = [];

        public void OnTapAndHold(InputAction action) => Heard.Add($"TapAndHold {action.Phase}");

        public void OnScreenPosition(InputAction action) => Heard.Add($"ScreenPosition {action.Phase}");
    }
}
