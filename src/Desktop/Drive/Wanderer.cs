using System.Numerics;
using Moxaris.Core;
using Moxaris.Developer;
using Moxaris.Engine;
using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using LogLevel = Moxaris.Engine.LogLevel;

namespace Moxaris.Desktop.Drive;

/// <summary>Presses, drags and goes back at random, often before the last thing has ended, and remembers what went wrong after which steps.</summary>
internal sealed class Wanderer(int seed) : ICrashLogger
{
    private const int RememberedSteps = 8;

    /// <summary>What ends the walk for good.</summary>
    private static readonly string[] left = ["Log out", "Sign out", "Delete account", "Delete my account"];

    private readonly Random random = new(seed);
    private readonly Queue<string> steps = new();
    private readonly Dictionary<string, string> problems = [];

    /// <summary>Each once, with the last steps before it.</summary>
    public IReadOnlyDictionary<string, string> Problems => problems;

    /// <summary>What to do next: a tap or two, a way for a finger, or the key that goes back.</summary>
    public (Task? Pointer, Key? Key, float Pause) Next(string? screen)
    {
        var pause = random.NextSingle() is var wait && wait < 0.3f ? 0.02f : wait * wait * 1.6f;
        var chance = random.NextSingle();
        if (chance < 0.08f)
        {
            Remember(screen, "Escape");
            return (null, Key.Escape, pause);
        }
        // Developers know what they do.
        Node[] buttons = [.. TouchAreas.All().Where(node => node.GetAbove<DynamicDevToolsScreen>() == null && !left.Any(ScreenReader.TextOf(node).Contains))];
        if (DynamicDevToolsScreen.Instance is { IsOpen: true } page) page.Close();
        if (chance < 0.18f || buttons.Length == 0)
        {
            var (from, to) = (Place(), Place());
            Remember(screen, $"drag {from:0} {to:0}");
            return (PointerScript.Drag(from, to, 0.1f + random.NextSingle() * 0.3f), null, pause);
        }
        var button = buttons[random.Next(buttons.Length)];
        var pixel = Vector3.Transform(new(button.Rect!.Rect.Center, 0), button.WorldMatrix);
        var isTwice = chance < 0.28f;
        Remember(screen, (isTwice ? "twice " : "") + $"{button.Parent?.Name}/{button.Name}");
        return (TapAsync(new(pixel.X, pixel.Y), isTwice ? 2 : 1), null, pause);
    }

    /// <summary>Writes down what the engine and the app report from now on.</summary>
    public void Listen()
    {
        CrashReporter.AddLogger(this);
        var others = Log.Handler;
        Log.Handler = (level, message) =>
        {
            others?.Invoke(level, message);
            if (level is LogLevel.Error or LogLevel.Exception) Keep(message);
        };
    }

    public void LogHandledException(Exception exception) => Keep(exception.ToString());

    public void LeaveBreadcrumb(string breadcrumb) { }

    public void SetUserId(string id) { }

    void ICrashLogger.Log(string message, LogSeverity logSeverity)
    {
        if (logSeverity is not (LogSeverity.Log or LogSeverity.Warning)) Keep(message);
    }

    private static async Task TapAsync(Vector2 pixel, int times)
    {
        for (var i = 0; i < times; i++) await PointerScript.Tap(pixel);
    }

    private Vector2 Place() => new(random.NextSingle() * VirtualScreen.Width, random.NextSingle() * VirtualScreen.Height);

    private void Remember(string? screen, string step)
    {
        steps.Enqueue($"{screen}: {step}");
        if (steps.Count > RememberedSteps) steps.Dequeue();
    }

    private void Keep(string problem) => problems.TryAdd(problem, string.Join("\n    ", steps));
}
