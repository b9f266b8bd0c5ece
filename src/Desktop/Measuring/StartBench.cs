/*
 * Starts this same program five times with the name of a task and measures until it prints that
 * its picture is there, once with the app and once with a bare window. Start is the side that
 * waits, and RunAs is what the started program does.
 */
using System.Diagnostics;
using Moxaris.Engine.Loop;

namespace Moxaris.Desktop.Measuring;

/// <summary>How long a user waits for the app's first picture, from the start of the program.</summary>
internal static class StartBench
{
    private const string App = "first-picture", Window = "bare-window", Shown = "The picture is there.";
    private const int Starts = 5;

    public static Measurement FirstPicture() => new(Start(App), "a window with nothing in it", Start(Window));

    /// <summary>What the started program does: false when the name means something else.</summary>
    public static bool RunAs(string name)
    {
        if (name is not (App or Window)) return false;
        using var stage = new Stage(isHidden: true);
        using var app = name == App ? RunningApp.Start() : null;
        FrameLoop.Step();
        Console.WriteLine(Shown);
        return true;
    }

    private static double Start(string what)
    {
        var times = new List<double>();
        for (var i = 0; i < Starts; i++)
        {
            var begun = Stopwatch.GetTimestamp();
            using var program = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, ["bench", what])
            {
                RedirectStandardOutput = true, RedirectStandardError = true,
            })!;
            // Errors are read in the background, as a full pipe would stop the program.
            program.BeginErrorReadLine();
            // Also ends when the program closes its output without the line.
            while (program.StandardOutput.ReadLine() is { } line && line != Shown) { }
            times.Add(Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
            // Lets the program finish before the next one starts.
            program.StandardOutput.ReadToEnd();
        }
        return times.Order().ElementAt(Starts / 2);
    }
}
