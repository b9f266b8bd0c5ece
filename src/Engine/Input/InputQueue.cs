using System.Numerics;

namespace Moxaris.Engine.Input;

/// <summary>
/// Where the window, the driver and tests report what a person does. Each frame takes over as much as it can show
/// without hiding anything: a press and a release that arrive together end up in two frames.
/// </summary>
public static class InputQueue
{
    private enum Kind { Move, Press, Release, Scroll, KeyDown, KeyUp, Text, Composition }

    private record struct Report(Kind Kind, Vector2 Vector = default, int Code = 0, string? Text = null, KeyModifiers Modifiers = 0, bool IsRepeat = false);

    private static readonly List<Report> reports = [];

    /// <summary>The pointer is there now, in virtual pixels.</summary>
    public static void Move(Vector2 position) =>
        reports.Add(new(Kind.Move, new(MathF.Round(position.X), MathF.Round(position.Y))));

    public static void Press(MouseButton button = MouseButton.Left) => reports.Add(new(Kind.Press, Code: (int)button));

    public static void Release(MouseButton button = MouseButton.Left) => reports.Add(new(Kind.Release, Code: (int)button));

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
        Mouse.BeginFrame();
        Keyboard.BeginFrame();
        var taken = 0;
        while (taken < reports.Count && TryTake(reports[taken])) taken++;
        reports.RemoveRange(0, taken);
        Mouse.EndFrame();
    }

    internal static void Reset()
    {
        reports.Clear();
        Mouse.Reset();
        Keyboard.Reset();
    }

    private static bool TryTake(in Report report)
    {
        switch (report.Kind)
        {
            case Kind.Move: return Mouse.TryMove(report.Vector);
            case Kind.Press: return Mouse.TrySwitch((MouseButton)report.Code, isHeld: true);
            case Kind.Release: return Mouse.TrySwitch((MouseButton)report.Code, isHeld: false);
            case Kind.Scroll: Mouse.Turn(report.Vector); break;
            case Kind.KeyDown: return Keyboard.TryPress((Key)report.Code, report.Modifiers, report.IsRepeat);
            case Kind.KeyUp: return Keyboard.TryRelease((Key)report.Code);
            case Kind.Text: Keyboard.Add(new(Text: report.Text)); break;
            case Kind.Composition: Keyboard.Add(new(Text: report.Text, IsComposition: true, Caret: report.Code)); break;
        }
        return true;
    }
}
