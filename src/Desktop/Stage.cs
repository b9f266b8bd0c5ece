using System.Runtime.InteropServices;
using Moxaris.Engine;
using Moxaris.Engine.Device;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Windowing;
using Moxaris.UI;

namespace Moxaris.Desktop;

/// <summary>The window that the frame loop runs in, seen or unseen.</summary>
public sealed class Stage : IDisposable
{
    private const int Width = 414, Height = 896;

    // Smaller, the smallest texts can't be read.
    private const float SmallestScale = 0.75f;

    private readonly Window window;
    // A system that ends the program waits for it only so long.
    private static readonly TimeSpan longestClose = TimeSpan.FromSeconds(3);

    private volatile bool isClosing;

    /// <param name="begun">Frames that run already. The window goes on with them once it is there.</param>
    public Stage(bool isHidden, FirstFrames? begun = null)
    {
        LoopContext.TimePerFrame = TimeSpan.FromMilliseconds(12);
        window = new("Moxaris", Width, Height, isHidden);
        window.Closing += FrameLoop.RequestClose;
        if (!isHidden)
        {
            (window.SmallestSize, window.Icon) = (((int)(Width * SmallestScale), (int)(Height * SmallestScale)), AppIcon.Draw());
            window.Open(StyleSheet.Light.Background);
            _ = EndWithDesktop();
        }
        begun?.HandOver();
        FrameLoop.Attach();
        FocusRing.Color = StyleSheet.Light.Accent;
        FrameLoop.Add(FrameStep.Present, Present);
        if (isHidden)
        {
            Display.Fit(828, 1792);
            Browser.Opener = page =>
            {
                Log.Info($"A browser would open {page}");
                return Task.FromResult(true);
            };
        }
        else window.ReadInput();
    }

    /// <summary>Off, all runs as ever, and every picture is empty.</summary>
    public bool IsDrawing { set => window.IsCurrent = value; }

    /// <summary>Runs frames, as fast as they go, until the task has ended, and gives its result.</summary>
    public static T Run<T>(Task<T> task)
    {
        Run((Task)task);
        return task.Result;
    }

    /// <inheritdoc cref="Run{T}"/>
    public static void Run(Task task)
    {
        while (!task.IsCompleted)
        {
            FrameLoop.Step();
            Thread.Sleep(1);
        }
        task.GetAwaiter().GetResult();
    }

    /// <summary>Runs frames in real time until the user closes the window or ends the program, or it asks to end.</summary>
    /// <param name="between">What is done after each frame, and may run frames itself.</param>
    public void Run(Action? between = null)
    {
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Close);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Close);
        using var pace = new WindowPace(window);
        using var quality = new QualityChooser();
        var last = Clock.Elapsed;
        while (!isClosing && !FrameLoop.QuitRequested)
        {
            window.PumpEvents();
            var (width, height) = window.PixelSize;
            Display.Fit(width, height, hasSides: true);
            window.IsVsynced = Clock.TargetFrameRate < Clock.Unlimited;
            var now = Clock.Elapsed;
            // After a pause of the whole machine the world goes on where it was.
            FrameLoop.Step((float)Math.Min((now - last).TotalSeconds, 0.25));
            last = now;
            between?.Invoke();
            pace.WaitForNextFrame();
        }
        FrameLoop.Close();
    }

    /// <summary>Brings the window before all others. Any thread may ask.</summary>
    public void Raise() => LoopContext.Post(window.Raise);

    public void Dispose()
    {
        FrameLoop.Remove(FrameStep.Present, Present);
        window.Dispose();
    }

    // Whatever people haven't saved was noted.
    private static async Task EndWithDesktop()
    {
        await WaylandDesktop.Ended().ConfigureAwait(false);
        await Task.Delay(longestClose).ConfigureAwait(false);
        Environment.Exit(0);
    }

    private void Close(PosixSignalContext signal)
    {
        signal.Cancel = true;
        LoopContext.Post(FrameLoop.RequestClose);
        Task.Delay(longestClose).ContinueWith(_ => isClosing = true);
    }

    private void Present()
    {
        if (!FrameLoop.DrawsFrames) return;
        var (width, height) = window.PixelSize;
        Display.Show(width, height);
        window.Swap();
    }
}
