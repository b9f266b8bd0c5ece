/*
 * Starts the app as a process of its own, waits until its script has printed the first screen,
 * sends it a TERM signal and expects it to end within a minute.
 */
using System.Diagnostics;

namespace Moxaris.Desktop.Tests;

public class SignalTests
{
    [Fact]
    public void A_signal_ends_the_app_with_its_services()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There are no such signals.");
        var script = Path.GetTempFileName();
        // The long step at the end keeps the app running until the signal comes.
        File.WriteAllLines(script, ["data fresh", "wait OnboardingScreen", "see Next", "tree", "step 100000"]);
        using var app = Process.Start(
            new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Moxaris.Desktop"), ["drive", script]) { RedirectStandardOutput = true })!;
        try
        {
            // Also ends when the app closes its output.
            while (app.StandardOutput.ReadLine() is { } line && !line.Contains("\"Next\"")) { }
            Process.Start("kill", ["-TERM", $"{app.Id}"]).WaitForExit();
            Assert.True(app.WaitForExit(TimeSpan.FromMinutes(1)), "It runs on.");
        }
        finally
        {
            app.Kill();
            File.Delete(script);
        }
    }
}
