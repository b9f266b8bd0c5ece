using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Windowing;

/// <summary>
/// Runs the first frames of a program on a thread of their own while its window opens, which takes the system longer than any
/// of them. Nothing is drawn meanwhile. The window's thread then goes on with them.
/// </summary>
public sealed class FirstFrames
{
    private static readonly TimeSpan pause = TimeSpan.FromMilliseconds(0.5);

    private readonly Thread thread;
    private volatile bool isOver;

    /// <param name="begin">What the program does before its first frame.</param>
    public FirstFrames(Action begin)
    {
        Text.FirstText.Prepare();
        thread = new(() => Run(begin)) { IsBackground = true, Name = "First frames" };
        thread.Start();
    }

    /// <summary>Leaves all further frames to the calling thread, which has the window by now.</summary>
    public void HandOver()
    {
        QualityChooser.LookAhead();
        isOver = true;
        thread.Join();
        FrameLoop.Attach();
    }

    private void Run(Action begin)
    {
        FrameLoop.Attach();
        FrameLoop.DrawsFrames = false;
        begin();
        for (var last = Clock.Elapsed; !isOver;)
        {
            var now = Clock.Elapsed;
            FrameLoop.Step((float)(now - last).TotalSeconds);
            last = now;
            if (!LoopContext.HasPosted) Window.Sleep(pause);
        }
        FrameLoop.DrawsFrames = true;
    }
}
