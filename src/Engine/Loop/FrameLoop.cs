using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Loop;

/// <summary>The begin and end points of a frame's eight stages, in order. Tasks can wait for each.</summary>
public enum FramePoint
{
    Initialization, LastInitialization,
    EarlyUpdate, LastEarlyUpdate,
    FixedUpdate, LastFixedUpdate,
    PreUpdate, LastPreUpdate,
    Update, LastUpdate,
    PreLateUpdate, LastPreLateUpdate,
    PostLateUpdate, LastPostLateUpdate,
    TimeUpdate, LastTimeUpdate,
}

/// <summary>What engine parts do in a frame beside components and tasks. They run in this order.</summary>
public enum FrameStep
{
    Start, Input, Fixed, Tweens, Animators, Constraints, Cameras, Attributes, Layout, AfterLayout, End, Render, Present,
}

/// <summary>Runs one frame after the other on the main thread. Everything that the app does happens inside.</summary>
public static class FrameLoop
{
    public const float FixedDelta = 0.02f;

    private static readonly List<(int Order, Action Run)>[] steps =
        [.. Enum.GetValues<FrameStep>().Select(_ => new List<(int, Action)>())];
    private static double fixedTime;
    private static Task closing = Task.CompletedTask;

    static FrameLoop() => EngineParts.AddAll();

    /// <summary>Fires when the program ends as its user asked.</summary>
    public static event Action? Quitting;

    public static bool QuitRequested { get; private set; }

    /// <summary>
    /// Asked when the user closes the program: it keeps what is to be kept, or asks the user, and then calls <see cref="Quit"/>, or
    /// doesn't. Without it the program ends at once.
    /// </summary>
    public static Func<Task>? Closing { get; set; }

    /// <summary>Off while nobody looks at the frames: all else runs as ever. Cameras still draw on demand.</summary>
    public static bool DrawsFrames { get; set; } = true;

    /// <summary>Makes the calling thread the main thread: tasks begun on it come back to it.</summary>
    public static void Attach() => LoopContext.Attach();

    /// <summary>Adds an engine part to a step of every frame. Lower orders run first, equal ones as added.</summary>
    public static void Add(FrameStep step, Action run, int order = 0)
    {
        var list = steps[(int)step];
        var at = list.FindIndex(entry => entry.Order > order);
        list.Insert(at < 0 ? list.Count : at, (order, run));
    }

    public static void Remove(FrameStep step, Action run) => steps[(int)step].RemoveAll(entry => entry.Run == run);

    /// <summary>Runs one frame that lasts the given seconds of real time.</summary>
    public static void Step(float seconds = 1f / 60)
    {
        LoopContext.Attach();
        Clock.Advance(seconds);
        Run(FrameStep.Start);
        Scenes.RunPendingLoad();

        Stage(FramePoint.Initialization, null);
        Stage(FramePoint.EarlyUpdate, () => Run(FrameStep.Input));
        Stage(FramePoint.FixedUpdate, RunFixed);
        Stage(FramePoint.PreUpdate, null);
        Stage(FramePoint.Update, () =>
        {
            ComponentHooks.RunStarts();
            ComponentHooks.RunUpdates();
            Routines.Run();
            LoopContext.RunPosted();
            Waits.RunUpdate();
            Run(FrameStep.Tweens);
        });
        Stage(FramePoint.PreLateUpdate, () =>
        {
            Run(FrameStep.Animators);
            Run(FrameStep.Constraints);
            ComponentHooks.RunLateUpdates();
            Run(FrameStep.Cameras);
        });
        Stage(FramePoint.PostLateUpdate, () =>
        {
            Run(FrameStep.Attributes);
            Run(FrameStep.Layout);
            Run(FrameStep.AfterLayout);
        });
        Stage(FramePoint.TimeUpdate, null);
        Run(FrameStep.End);

        if (DrawsFrames) Run(FrameStep.Render);
        Waits.RunEndOfFrame();
        Destruction.Flush();
        Run(FrameStep.Present);
    }

    /// <summary>The user closes the program. Whoever does so again meanwhile means it.</summary>
    public static void RequestClose()
    {
        if (Closing == null || !closing.IsCompleted) Quit();
        else closing = Closing();
    }

    /// <summary>Asks the program's main loop to end after this frame.</summary>
    public static void Quit() => QuitRequested = true;

    /// <summary>Tells everybody that the program ends, then takes the scenes down.</summary>
    public static void Close()
    {
        ComponentHooks.RunQuitting();
        Quitting?.Invoke();
        Scenes.UnloadAll();
        Destruction.Flush();
    }

    /// <summary>Forgets every object, wait and clock. Engine parts stay registered.</summary>
    public static void Reset()
    {
        Scenes.Reset();
        Destruction.Flush();
        Waits.Reset();
        Routines.Reset();
        LoopContext.Reset();
        Clock.Reset();
        ComponentHooks.Reset();
        EngineParts.Reset();
        (fixedTime, QuitRequested, Quitting) = (0, false, null);
        (Closing, closing) = (null, Task.CompletedTask);
    }

    private static void Stage(FramePoint begin, Action? body)
    {
        Waits.RunPoint(begin);
        body?.Invoke();
        Waits.RunPoint(begin + 1);
    }

    private static void RunFixed()
    {
        fixedTime += Clock.Delta;
        while (fixedTime >= FixedDelta)
        {
            fixedTime -= FixedDelta;
            Run(FrameStep.Fixed);
            ComponentHooks.RunFixedUpdates();
        }
    }

    private static void Run(FrameStep step)
    {
        var list = steps[(int)step];
        for (var i = 0; i < list.Count; i++) Guard.Run(list[i].Run);
    }
}

/// <summary>One failing part is reported and does not take the frame with it.</summary>
internal static class Guard
{
    public static void Run(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
