using System.Numerics;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Input;

/// <summary>
/// Where the window, the driver and tests report what a person does. Each frame takes over as much as it can show
/// without hiding anything: a press and a release that arrive together end up in two frames.
/// </summary>
public static class InputQueue
{
    private enum Kind { Move, Press, Release, GiveUp, Touch, Scroll, KeyDown, KeyUp, Text, Composition }

    private record struct Report(Kind Kind, Vector2 Vector = default, int Code = 0,
        string? Text = null, KeyModifiers Modifiers = 0, bool IsRepeat = false, double? Time = null, TouchPhase Phase = default);

    // A device that pauses for longer has stopped; the wait tells nothing about how often it reports.
    private const double LongestInterval = 0.05;

    private static readonly List<Report> reports = [];
    private static double now, lastReport, lastMove, interval;
    private static int known;

    /// <summary>The pointer is there now, in virtual pixels.</summary>
    public static void Move(Vector2 position) => reports.Add(new(Kind.Move, position));

    /// <summary>
    /// The pointer was there that many seconds before this frame. When frames outnumber such reports, each movement is
    /// spread over the frames that it covers, so that every one of them sees the speed of the hand.
    /// </summary>
    public static void Move(Vector2 position, double age) => reports.Add(new(Kind.Move, position, Time: -age));

    public static void Press(MouseButton button = MouseButton.Left) => reports.Add(new(Kind.Press, Code: (int)button));

    public static void Release(MouseButton button = MouseButton.Left) => reports.Add(new(Kind.Release, Code: (int)button));

    /// <summary>Whatever the mouse holds, nobody hears any more where it is let go.</summary>
    public static void GiveUp() => reports.Add(new(Kind.GiveUp));

    /// <summary>A finger came down, moved or went away that many seconds before this frame.</summary>
    public static void Touch(int finger, TouchPhase phase, Vector2 position, double age = 0) =>
        reports.Add(new(Kind.Touch, position, finger, Time: -age, Phase: phase));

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
        now += Clock.UnscaledDelta;
        SetTimes();
        Mouse.BeginFrame();
        Touches.BeginFrame();
        Keyboard.BeginFrame();
        var shown = interval > Clock.UnscaledDelta ? now - interval : now;
        var taken = 0;
        while (taken < reports.Count && !(reports[taken].Time > shown) && TryTake(reports[taken])) taken++;
        if (taken < reports.Count && reports[taken] is { Kind: Kind.Move, Time: { } time, Vector: var next } && time > shown && shown > lastMove)
        {
            Mouse.TryMove(Vector2.Lerp(Mouse.Position, next, (float)((shown - lastMove) / (time - lastMove))));
            lastMove = shown;
        }
        reports.RemoveRange(0, taken);
        known = reports.Count;
        Mouse.EndFrame();
        if (Touches.Latest is { } finger) Mouse.Follow(finger);
    }

    internal static void Reset()
    {
        reports.Clear();
        now = 0;
        lastReport = 0;
        lastMove = 0;
        interval = 0;
        known = 0;
        Mouse.Reset();
        Touches.Reset();
        Keyboard.Reset();
    }

    // New reports come with their age; from here on they have a time, and tell how often the device reports.
    private static void SetTimes()
    {
        for (var i = known; i < reports.Count; i++)
        {
            if (reports[i].Time is not { } negativeAge) continue;
            var time = now + negativeAge;
            reports[i] = reports[i] with { Time = time };
            if (time - lastReport is > 0 and < LongestInterval and var passed) interval += (passed - interval) * 0.2;
            lastReport = time;
        }
    }

    private static bool TryTake(in Report report)
    {
        switch (report.Kind)
        {
            case Kind.Move:
                if (!Mouse.TryMove(report.Vector)) return false;
                lastMove = report.Time ?? now;
                break;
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
