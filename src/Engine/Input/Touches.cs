using System.Numerics;

namespace Moxaris.Engine.Input;

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

/// <summary>A finger on the screen, in virtual pixels.</summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta)
{
    public bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Cancelled;
}

/// <summary>The fingers as this frame sees them, in the order in which they came down. Those that ended in it are included.</summary>
public static class Touches
{
    private static readonly List<Touch> onScreen = [];
    private static int latest;

    /// <summary>Where nobody touches the screen, the mouse stands for fingers.</summary>
    public static IReadOnlyList<Touch> All => onScreen.Count > 0 ? onScreen : MouseFingers.All;

    internal static IReadOnlyList<Touch> OnScreen => onScreen;

    /// <summary>The finger that came down last. When it has gone there is none, whichever others rest on the screen.</summary>
    internal static Touch? Latest => onScreen.FindIndex(finger => finger.Id == latest) is >= 0 and var index ? onScreen[index] : null;

    internal static void BeginFrame()
    {
        onScreen.RemoveAll(finger => finger.IsOver);
        for (var i = 0; i < onScreen.Count; i++) onScreen[i] = onScreen[i] with { Phase = TouchPhase.Stationary, Delta = Vector2.Zero };
    }

    // As with the mouse, a press or release belongs to the place where it happened: what follows waits for the next frame.
    internal static bool TryTake(Touch report)
    {
        var position = new Vector2(MathF.Round(report.Position.X), MathF.Round(report.Position.Y));
        var index = onScreen.FindIndex(finger => finger.Id == report.Id);
        if (report.Phase == TouchPhase.Began)
        {
            if (index >= 0) return false;
            onScreen.Add(report with { Position = position });
            latest = report.Id;
        }
        else if (index >= 0)
        {
            var known = onScreen[index];
            if (known.Phase == TouchPhase.Began) return !report.IsOver && position == known.Position;
            if (known.IsOver) return false;
            onScreen[index] = new(known.Id, report.Phase, position, known.Delta + position - known.Position);
        }
        return true;
    }

    internal static void Reset() => onScreen.Clear();
}
