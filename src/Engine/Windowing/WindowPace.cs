using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using SDL;

namespace Moxaris.Engine.Windowing;

/// <summary>
/// Gives a window a new picture only when it would look different, and never more often than the display shows. Between
/// frames the loop waits, and nearly all of the time while nobody sees the window.
/// </summary>
public sealed class WindowPace : IDisposable
{
    // Who moves looks alive with fewer pictures. Who only breathes leaves most of the time to others where they are slow to draw.
    private static readonly TimeSpan shortestPose = TimeSpan.FromSeconds(1.0 / 30), longestPose = TimeSpan.FromSeconds(1.0 / 10);

    // What counts time goes on, if less exactly.
    private static readonly TimeSpan unseenFrame = TimeSpan.FromSeconds(0.2);

    // A screen at rest is looked at less often, until somebody touches it or a task goes on. One change alone, as of a caret that blinks,
    // hardly ends its rest.
    private static readonly TimeSpan stillFrame = TimeSpan.FromSeconds(0.1),
        untilStill = TimeSpan.FromSeconds(0.25), afterOneChange = TimeSpan.FromSeconds(0.05);
    private const int FramesUntilStill = 3;

    // Such a wait counts in whole milliseconds, and ends a little late.
    private static readonly TimeSpan inexact = TimeSpan.FromMilliseconds(2);

    private static readonly TimeSpan shortestFrame = TimeSpan.FromMilliseconds(0.5);

    private readonly Window window;
    private readonly ManualResetEventSlim comesBack = new(false, spinCount: 0);
    private PictureChange wanted = PictureChange.Anything;
    private TimeSpan due, begun, taken, changed, awakeUntil;
    private volatile bool sleeps;

    public WindowPace(Window window)
    {
        this.window = window;
        window.Event += Notice;
        LoopContext.Posted += Wake;
        FrameLoop.Add(FrameStep.End, Choose, int.MaxValue);
        FrameLoop.Add(FrameStep.Present, Settle, int.MaxValue);
    }

    private bool IsStill => Clock.FrameStart > awakeUntil && Clock.Frame - LoopContext.LastResumed > FramesUntilStill;

    /// <summary>Returns when the next frame is due.</summary>
    public void WaitForNextFrame()
    {
        if (Clock.IsHurried)
        {
            // Nobody waits for such a frame but tasks that come back from elsewhere.
            if (!FrameLoop.DrawsFrames && !LoopContext.HasPosted) Window.Sleep(shortestFrame);
            return;
        }
        if (!window.IsSeen) SleepUntilEvent(unseenFrame);
        else if (IsStill) SleepUntilEvent(stillFrame);
        if (Clock.FrameStart >= due) due = Clock.FrameStart + TimeSpan.FromSeconds(1.0 / Math.Min(Clock.TargetFrameRate, Clock.RefreshRate));
        // Tasks that come back go on at once, in a frame between those of the display: what loads in many steps is there much sooner.
        comesBack.Reset();
        while (due - Clock.Elapsed is { Ticks: > 0 } left && !LoopContext.HasPosted)
        {
            if (left <= inexact) Window.Sleep(left);
            else comesBack.Wait(left - inexact / 2);
        }
    }

    public void Dispose()
    {
        window.Event -= Notice;
        LoopContext.Posted -= Wake;
        FrameLoop.Remove(FrameStep.End, Choose);
        FrameLoop.Remove(FrameStep.Present, Settle);
        FrameLoop.DrawsFrames = true;
    }

    private void SleepUntilEvent(TimeSpan atMost)
    {
        sleeps = true;
        if (!LoopContext.HasPosted) Window.WaitForEvent(atMost);
        sleeps = false;
    }

    private void Wake()
    {
        comesBack.Set();
        if (!sleeps) return;
        sleeps = false;
        Window.Wake();
    }

    // What the system has covered or moved it may have forgotten.
    private void Notice(SDL_Event e)
    {
        awakeUntil = Clock.Elapsed + untilStill;
        if (e.Type is SDL_EventType.SDL_EVENT_WINDOW_EXPOSED or SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED) wanted = PictureChange.Anything;
    }

    private void Choose()
    {
        Display.IsSeen = window.IsSeen;
        if (!window.IsSeen || PictureChanges.IsEmpty)
        {
            (FrameLoop.DrawsFrames, wanted) = (false, PictureChange.Anything);
            return;
        }
        var change = PictureChanges.Find();
        if (change > wanted) wanted = change;
        if (change != PictureChange.Nothing)
        {
            awakeUntil = Clock.FrameStart + (Clock.FrameStart - changed < untilStill ? untilStill : afterOneChange);
            changed = Clock.FrameStart;
        }
        var passed = Clock.FrameStart - begun;
        FrameLoop.DrawsFrames = wanted switch
        {
            PictureChange.Nothing => false,
            PictureChange.Poses => passed > 0.9 * TimeSpan.FromTicks(Math.Clamp(3 * taken.Ticks, shortestPose.Ticks, longestPose.Ticks)),
            PictureChange.Movement => passed > 0.9 * shortestPose,
            _ => passed > TimeSpan.FromSeconds(0.9 / Clock.RefreshRate),
        };
        if (FrameLoop.DrawsFrames) begun = Clock.FrameStart;
    }

    private void Settle()
    {
        if (!FrameLoop.DrawsFrames) return;
        PictureChanges.Settle();
        (wanted, taken) = (PictureChange.Nothing, Clock.Elapsed - begun);
    }
}
