/*
 * Checks how mouse, keys and wheel are turned into touches, and how touches in turn are seen
 * through the mouse. The left button gives one finger, while Shift with a drag, the right button
 * and the wheel give two. Tests queue input, run a frame and read Touches.All, where an ended
 * finger stays for one more frame.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Input;

public class TouchesTests : EngineTest
{
    /// <summary>
    /// Needs two fingers on the screen, as does Line.
    /// </summary>
    private static Vector2 Middle => (Touches.All[0].Position + Touches.All[1].Position) / 2;

    private static Vector2 Line => Touches.All[1].Position - Touches.All[0].Position;

    private static void MoveTo(float x)
    {
        InputQueue.Move(new(x, 500));
        Step();
    }

    [Fact]
    public void The_left_button_is_one_finger()
    {
        var phases = new List<TouchPhase>();
        InputQueue.Press();
        // The press is still queued, so the finger begins at the new position and doesn't move
        // there.
        MoveTo(0);
        phases.Add(Touches.All[0].Phase);
        MoveTo(30);
        phases.Add(Touches.All[0].Phase);
        Assert.Equal(new Vector2(30, 500), Touches.All[0].Position);
        Step();
        phases.Add(Touches.All[0].Phase);
        InputQueue.Release();
        Step();
        phases.Add(Touches.All[0].Phase);
        Assert.Equal([TouchPhase.Began, TouchPhase.Moved, TouchPhase.Stationary, TouchPhase.Ended], phases);
        Step();
        Assert.Empty(Touches.All);
    }

    [Fact]
    public void Shift_and_drag_moves_two_fingers_together()
    {
        InputQueue.KeyDown(Key.Shift);
        MoveTo(300);
        InputQueue.Press();
        Step();
        var (middle, line) = (Middle, Line);
        MoveTo(340);
        // Both fingers go 40 pixels to the right, so their middle follows the mouse and the line
        // between them stays the same.
        Assert.Equal((new Vector2(40, 0), line), (Middle - middle, Line));
    }

    [Fact]
    public void A_drag_with_the_right_button_turns_two_fingers()
    {
        MoveTo(300);
        InputQueue.Press(MouseButton.Right);
        Step();
        var middle = Middle;
        MoveTo(301);
        var turn = MathF.Atan2(Line.Y, Line.X) * 180 / MathF.PI;
        Assert.InRange(-turn, 10, 12);
        MoveTo(401);
        // A hundred pixels turn the line by -35 degrees, which is 0.35 for a pixel, around a
        // middle that stays in place.
        Assert.Equal(-35, MathF.Atan2(Line.Y, Line.X) * 180 / MathF.PI - turn, 0.01f);
        Assert.Equal(0, Vector2.Distance(middle, Middle), 0.001f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void The_wheel_spreads_or_closes_two_fingers_until_it_rests(int notches)
    {
        MoveTo(400);
        InputQueue.Scroll(new(0, notches));
        Step();
        var gap = Line.Length();
        Step(15);
        // The factor turns closing into a positive number as well: with -1 a gap that shrinks by
        // 100 counts as 100.
        Assert.True((Line.Length() - gap) * notches > 0.02f * VirtualScreen.Height);
        // No further notch has come by now, so both fingers are lifted.
        Step(10);
        Assert.Empty(Touches.All);
    }

    [Fact]
    public void Who_asks_the_mouse_hears_of_each_finger_as_of_a_press()
    {
        var heard = new List<string>();
        Touch(1, TouchPhase.Began, 100);
        Touch(2, TouchPhase.Began, 500);
        Touch(2, TouchPhase.Moved, 520);
        Touch(2, TouchPhase.Ended, 520);
        Touch(1, TouchPhase.Stationary, 100);
        // The second finger first ends the press of the first one at 100, and its own down follows
        // a frame later, by then at 520. The first finger still rests at the end but no longer
        // counts as a press.
        Assert.Equal(["down 100", "up 100", "down 520", "up 520", "- 520"], heard);

        void Touch(int finger, TouchPhase phase, float x)
        {
            InputQueue.Touch(finger, phase, new(x, 500));
            Step();
            // Down is asked first, because the button also counts as held in the frame of the
            // press.
            heard.Add($"{(Mouse.IsDown() ? "down" : Mouse.IsUp() ? "up" : Mouse.IsHeld() ? "held" : "-")} {Mouse.Position.X}");
        }
    }
}
