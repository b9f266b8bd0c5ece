using System.Diagnostics;

namespace Moxaris.Engine.Loop;

/// <summary>The times of the running frame, in seconds.</summary>
public static class Clock
{
    private static readonly Stopwatch stopwatch = Stopwatch.StartNew();
    private static double now, realNow;

    /// <summary>Game time since the start: scaled, and fixed during a frame.</summary>
    public static float Now => (float)now;

    public static float Delta { get; private set; }

    public static float UnscaledDelta { get; private set; }

    /// <summary>Unscaled time since the start, as of this frame.</summary>
    public static float RealTime => (float)realNow;

    /// <summary>Wall time since the process started, right now.</summary>
    public static TimeSpan Elapsed => stopwatch.Elapsed;

    public static int Frame { get; private set; }

    public static float Scale { get; set; } = 1;

    /// <summary>Frames per second of game time while something is recorded; 0 follows real time.</summary>
    public static int CaptureRate { get; set; }

    /// <summary>The display's refresh rate in whole hertz; 60 without a display.</summary>
    public static int RefreshRate { get; set; } = 60;

    /// <summary>As a target, a new frame begins as soon as the last one has ended.</summary>
    public const int Unlimited = 3000;

    /// <summary>Frames per second that the loop aims at, or <see cref="Unlimited"/>.</summary>
    public static int TargetFrameRate { get; set; } = 60;

    /// <summary>Whoever records wants every frame as soon as it can be had.</summary>
    internal static bool IsHurried => CaptureRate > 0 || TargetFrameRate >= Unlimited;

    /// <summary>When the running frame began, on the scale of <see cref="Elapsed"/>.</summary>
    public static TimeSpan FrameStart { get; private set; }

    internal static void Advance(float realDelta)
    {
        FrameStart = Elapsed;
        Frame++;
        UnscaledDelta = realDelta;
        Delta = CaptureRate > 0 ? 1f / CaptureRate : realDelta * Scale;
        now += CaptureRate > 0 ? 1.0 / CaptureRate : realDelta * (double)Scale;
        realNow += realDelta;
    }

    internal static void Reset()
    {
        now = 0;
        realNow = 0;
        Frame = 0;
        Delta = 0;
        UnscaledDelta = 0;
        (Scale, CaptureRate, RefreshRate, TargetFrameRate) = (1, 0, 60, 60);
    }
}
