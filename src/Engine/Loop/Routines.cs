using System.Collections;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Loop;

/// <summary>A running sequence of steps that belongs to a component. Ended, it is never continued.</summary>
public sealed class Routine
{
    internal Routine(Component owner, IEnumerator steps) => (Owner, Steps) = (owner, steps);

    internal Component Owner { get; }

    internal IEnumerator Steps { get; }

    internal int LastRun { get; set; }

    public bool IsRunning { get; internal set; } = true;

    public void Stop() => IsRunning = false;
}

/// <summary>Yielded by a routine that wants to go on when the frame is drawn; any other value waits a frame.</summary>
public sealed class EndOfFrame
{
    public static readonly EndOfFrame Instance = new();
}

internal static class Routines
{
    private static readonly List<Routine> running = [];

    public static Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        running.Add(routine);
        Continue(routine);
        return routine;
    }

    /// <summary>Ends the routines of a component whose node was deactivated or that was destroyed.</summary>
    public static void StopAll(Component owner)
    {
        foreach (var routine in running)
            if (routine.Owner == owner) routine.IsRunning = false;
    }

    public static void Run()
    {
        if (running.Count == 0) return;
        for (int i = 0, count = running.Count; i < count; i++)
        {
            var routine = running[i];
            if (routine.IsRunning && routine.LastRun != Clock.Frame && routine.Steps.Current is not EndOfFrame) Continue(routine);
        }
        running.RemoveAll(static routine => !routine.IsRunning);
    }

    public static void Reset() => running.Clear();

    private static void Continue(Routine routine)
    {
        routine.LastRun = Clock.Frame;
        try
        {
            if (!routine.Steps.MoveNext()) routine.IsRunning = false;
            else if (routine.Steps.Current is EndOfFrame) ContinueAtEnd(routine);
        }
        catch (Exception exception)
        {
            routine.IsRunning = false;
            Log.Exception(exception);
        }
    }

    private static async void ContinueAtEnd(Routine routine)
    {
        await Waits.EndOfFrame();
        if (routine.IsRunning) Continue(routine);
    }
}
