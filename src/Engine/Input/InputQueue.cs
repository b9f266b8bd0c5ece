using System.Numerics;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Input;

/// <summary>The mouse or a finger was there at that time, in seconds by the clock of its device.</summary>
internal readonly record struct HandStep(int PointerId, Vector2 Position, double Time);

/// <summary>
/// Where the window, the driver and tests report what a person does. Each frame takes over as much as it can show
/// without hiding anything: a press and a release that arrive together end up in two frames.
/// </summary>
public static class InputQueue
{
    private enum Kind { Move, Press, Release, GiveUp, Touch, Scroll, KeyDown, KeyUp, Text, Composition }

    private record struct Report(Kind Kind, Vector2 Vector = default, int Code = 0,
        string? Text = null, KeyModifiers Modifiers = 0, bool IsRepeat = false, double? Time = null, TouchPhase Phase = default);

    private static readonly List<Report> reports = [];
    private static readonly List<HandStep> steps = [];

    /// <summary>What this frame took over of the ways that the mouse and fingers went.</summary>
    internal static IReadOnlyList<HandStep> Steps => steps;

    // Whatever a hand does comes with its time, in seconds by the clock of its device. Without one it is the time of the frame.

    /// <summary>The pointer is there, in virtual pixels.</summary>
    public static void Move(Vector2 position, double? time = null) => reports.Add(new(Kind.Move, position, Time: time));

    public static void Press(MouseButton button = MouseButton.Left, double? time = null) => reports.Add(new(Kind.Press, Code: (int)button, Time: time));

    public static void Release(MouseButton button = MouseButton.Left, double? time = null) =>
        reports.Add(new(Kind.Release, Code: (int)button, Time: time));

    /// <summary>Whatever the mouse holds, nobody hears any more where it is let go.</summary>
    public static void GiveUp() => reports.Add(new(Kind.GiveUp));

    /// <summary>A finger came down, moved or went away.</summary>
    public static void Touch(int finger, TouchPhase phase, Vector2 position, double? time = null) =>
        reports.Add(new(Kind.Touch, position, finger, Time: time, Phase: phase));

    /// <summary>Notches of the wheel; positive is up and right.</summary>
    public static void Scroll(Vector2 notches) => reports.Add(new(Kind.Scroll, notches));

    public static void KeyDown(Key key, KeyModifiers modifiers = 0, bool isRepeat = false) =>
        reports.Add(new(Kind.KeyDown, Code: (int)key, Modifiers: modifiers, IsRepeat: isRepeat));

    public static void KeyUp(Key key) => reports.Add(new(Kind.KeyUp, Code: (int)key));

    public static void Type(string text) => reports.Add(new(Kind.Text, Text: text));

    /// <summary>Text that an input method is still composing; empty when it is given up or done.</summary>
    public static void Compose(string text, int caret) => reports.Add(new(Kind.Composition, Text: text, Code: caret));

    internal static void ReadFrame()
    {
        steps.Clear();
        Mouse.BeginFrame();
        Touches.BeginFrame();
        Keyboard.BeginFrame();
        var taken = 0;
        for (; taken < reports.Count && TryTake(reports[taken]); taken++) Follow(reports[taken]);
        reports.RemoveRange(0, taken);
        Mouse.EndFrame();
        if (Touches.Latest is { } finger) Mouse.Follow(finger);
    }

    internal static void Reset()
    {
        reports.Clear();
        steps.Clear();
        Mouse.Reset();
        Touches.Reset();
        Keyboard.Reset();
    }

    private static void Follow(in Report report)
    {
        var time = report.Time ?? Clock.RealTime;
        if (report.Kind == Kind.Touch) steps.Add(new(report.Code, report.Vector, time));
        else if (report.Kind is Kind.Move or Kind.Press or Kind.Release) steps.Add(new(Mouse.PointerId, Mouse.Position, time));
    }

    private static bool TryTake(in Report report)
    {
        switch (report.Kind)
        {
            case Kind.Move: return Mouse.TryMove(report.Vector);
            case Kind.Press: return Mouse.TrySwitch((MouseButton)report.Code, isHeld: true);
            case Kind.Release: return Mouse.TrySwitch((MouseButton)report.Code, isHeld: false);
            case Kind.GiveUp: return Mouse.TryGiveUp();
            case Kind.Touch: return Touches.TryTake(new(report.Code, report.Phase, report.Vector, default));
            case Kind.Scroll: Mouse.Turn(report.Vector); break;
            case Kind.KeyDown: return Keyboard.TryPress((Key)report.Code, report.Modifiers, report.IsRepeat);
            case Kind.KeyUp: return Keyboard.TryRelease((Key)report.Code);
            case Kind.Text or Kind.Composition when Keyboard.MovedFocus: return false;
            case Kind.Text: Keyboard.Add(new(Text: report.Text)); break;
            case Kind.Composition: Keyboard.Add(new(Text: report.Text, IsComposition: true, Caret: report.Code)); break;
        }
        return true;
    }
}
