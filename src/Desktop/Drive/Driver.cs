using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.UI;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;

namespace Moxaris.Desktop.Drive;

/// <summary>What a script can't do, said to whoever wrote it.</summary>
internal sealed class DriveException(string message) : Exception(message);

/// <summary>
/// Does what a script says, a command a line, as a person at the window would. Time runs as fast as it can, and
/// frames are drawn only for pictures.
/// </summary>
public sealed partial class Driver : IDisposable
{
    /// <summary>For what the app does on a busy machine. Where a person's patience counts, the script says it.</summary>
    private const float Patience = 60;

    private const float FrameTime = 1 / 60f;

    /// <summary>Long enough for a change of screens in a few frames.</summary>
    private const float LongFrame = 0.1f;

    /// <summary>So long people look at what they pressed before they press again.</summary>
    private const float PressPause = 0.7f;

    /// <summary>For so many seconds, a wait runs as fast as it can.</summary>
    private const float Hurry = 5;

    /// <summary>Seconds in which what is unsaved is stored, or asked for.</summary>
    private const float AnswerTime = 5;

    /// <summary>Seconds after which what came in has found its place.</summary>
    private const float SettlingTime = 0.5f;

    private readonly AppSession app = new();
    private readonly Command[] commands;
    private TextWriter output = TextWriter.Null;
    private TaskCompletionSource letGo = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private float patience = Patience;
    private bool isPersistent;
    private string? pressed;

    /// <summary>The longest frame since it was asked for last, in milliseconds.</summary>
    private static double slowest;

    /// <summary>Frames last as long as they do for people.</summary>
    private static bool isPaced;

    /// <summary>When the time was asked for last.</summary>
    private static long asked = Stopwatch.GetTimestamp();

    private static float frameTime = FrameTime;

    // Scripts may open the developer menu.
    static Driver() => Environment.SetEnvironmentVariable("MOXARIS_DEVELOPER", "1");

    // Another script may have been watched before.
    public Driver()
    {
        isPaced = false;
        commands = Commands;
    }

    /// <summary>Runs the script; the exit code is 0 when every line could be done.</summary>
    /// <param name="draws">Without drawing, the longest frame is that of the app alone, whatever card the machine has.</param>
    public static int Run(string file, bool draws = true)
    {
        if (!File.Exists(file))
        {
            Console.Error.WriteLine($"There is no file {file}.");
            return 1;
        }
        using var stage = new Stage(isHidden: true) { IsDrawing = draws };
        FrameLoop.DrawsFrames = false;
        return new Driver().Do(File.ReadAllLines(file), Console.Out, Console.Error) ? 0 : 1;
    }

    public bool Do(string[] lines, TextWriter output, TextWriter errors)
    {
        try
        {
            for (var i = 0; i < lines.Length; i++)
            {
                // A remark begins the line, or stands apart: "#FF8000" can be typed.
                var line = lines[i].Split(" # ")[0].Trim();
                if (line is "" or ['#', ..]) continue;
                try
                {
                    Do(line, output);
                }
                catch (DriveException exception)
                {
                    errors.WriteLine($"Line {i + 1}: {lines[i].Trim()}\n{exception.Message}");
                    return false;
                }
            }
            return true;
        }
        finally
        {
            app.Dispose();
        }
    }

    public void Dispose() => app.Dispose();

    /// <summary>Does one command.</summary>
    /// <exception cref="DriveException">It can't be done.</exception>
    internal void Do(string line, TextWriter output)
    {
        this.output = output;
        line = line.Trim();
        if (line.Split(' ')[0] is not ("data" or "gallery")) app.StartOnce();
        if (!commands.Any(command => command.TryDo(line))) throw new DriveException("There is no such command. See docs/architecture.md.");
    }

    private void Wander(int steps, int seed)
    {
        var wanderer = new Wanderer(seed);
        wanderer.Listen();
        for (var i = 0; i < steps; i++)
        {
            var (pointer, key, pause) = wanderer.Next(app.CurrentScreen);
            if (pointer != null) Play(pointer);
            if (key != null) PressKey(key.Value.ToString());
            // For the field that was pressed last, if any.
            if (i % 10 == 9) InputQueue.Type($"ann {i} \U0001F60A");
            Step(pause);
        }
        if (wanderer.Problems.Count == 0) return;
        var problems = string.Join("\n\n", wanderer.Problems.Select(problem => $"{problem.Key}\n  after\n    {problem.Value}"));
        if (!isPersistent) throw new DriveException(problems);
        output.WriteLine(problems);
    }

    /// <summary>After each few steps it goes back, which must lead to the feed.</summary>
    private void Roam(int steps, int seed)
    {
        const int StepsAtOnce = 40;
        var roamer = new Roamer(seed);
        frameTime = LongFrame;
        try
        {
            for (var i = 1; i <= steps; i++)
            {
                var step = roamer.Next(app.CurrentScreen, name => PlaceNow(name) != null);
                if (!step.StartsWith("tap ", StringComparison.Ordinal)) Do(step, output);
                else if (PlaceNow(step[4..]) is { } place) Play(PointerScript.Tap(place));
                Step(roamer.Pause());
                if (i % StepsAtOnce == 0 || i == steps) GoBackToFeed(roamer);
            }
        }
        finally
        {
            frameTime = FrameTime;
        }
    }

    /// <summary>Null when it can't be pressed.</summary>
    private static Vector2? PlaceNow(string name) =>
        ScreenReader.Find(name) is { } node && ScreenReader.WhyNotPressable(node, out var pixel) == null ? pixel : null;

    private void GoBackToFeed(Roamer roamer)
    {
        const int MostSteps = 60;
        const float Pause = 0.7f;
        const string Feed = nameof(SocialFeedsScreen);
        // A link may still be on its way.
        Step(Pause);
        for (var i = 0; i < MostSteps && (app.CurrentScreen != Feed || app.IsChangingScreens); i++)
        {
            roamer.Remember($"{app.CurrentScreen}: back");
            PressKey("Escape");
            Step(Pause);
        }
        if (app.CurrentScreen != Feed) throw new DriveException($"Back leads to \"{app.CurrentScreen}\", and not to the feed, after\n    {roamer.LastSteps}");
    }

    /// <summary>The app is started anew unless it has something to ask.</summary>
    private void Close()
    {
        FrameLoop.RequestClose();
        for (var waited = 0f; waited < AnswerTime && !FrameLoop.QuitRequested; waited += FrameTime) StepOnce();
        if (FrameLoop.QuitRequested) app.Restart();
    }

    private static void Keep(string state, uint number)
    {
        var states = ServiceManager.Need<MoxarisAppStateManager>();
        if (states.IsPermanent(state)) states.SetPermanentState(state, number);
        else states.SetState(state, number);
    }

    /// <summary>The one-time code of the text message that is shown.</summary>
    private string LastCode()
    {
        var code = "";
        Until(() => (code = ScreenReader.Find("Message/Words/Text") is { } message
            ? string.Concat(ScreenReader.TextOf(message).Where(char.IsAsciiDigit)) : "").Length > 0,
            () => "There is no message with a code.");
        return code;
    }

    // "push TITLE | TEXT | LINK"
    private void Send(string kind, string[] names, string rest)
    {
        app.Services.Send(kind, names.Zip(rest.Split('|', StringSplitOptions.TrimEntries)).ToDictionary());
        Step(0.05f);
    }

    private static Node Seen(string name) =>
        ScreenReader.Find(name) ?? throw new DriveException($"\"{name}\" is not visible. Names near it: {string.Join(", ", ScreenReader.Near(name))}");

    // A person waits for a thing to come to rest, and has read it, before pressing it.
    private Vector2 Pressable(string name)
    {
        var (reason, pixel) = ((string?)"", Vector2.Zero);
        Until(() =>
        {
            var before = pixel;
            reason = ScreenReader.Find(name) is { } node ? ScreenReader.WhyNotPressable(node, out pixel) : "it is not visible";
            return reason == null && before == pixel && !Pointers.IsSecondOfTwo(pixel);
        }, () => $"\"{name}\" can't be pressed: {reason ?? "it does not stand still"}. Names near it: {string.Join(", ", ScreenReader.Near(name))}");
        return pixel;
    }

    // "see NAME" or "see NAME TEXT"; names may hold spaces, so the longest that fits counts.
    private void See(string rest)
    {
        string? shown = null;
        Until(() =>
        {
            for (var end = rest.Length; end > 0; end = rest.LastIndexOf(' ', end - 1))
            {
                if (ScreenReader.Find(rest[..end]) is not { } node) continue;
                shown = ScreenReader.TextOf(node);
                return shown.Contains(rest[end..].Trim(), StringComparison.Ordinal);
            }
            return false;
        }, () => shown != null ? $"It shows \"{shown}\"." : $"It is not visible. Names near it: {string.Join(", ", ScreenReader.Near(rest.Split(' ')[0]))}");
    }

    private void Until(Func<bool> isReached, Func<string> explain)
    {
        var (from, waited, last, nextPress) = (Clock.RealTime, 0f, FrameTime, PressPause);
        while (!isReached())
        {
            if (waited > patience) throw new DriveException(explain());
            // Its question was answered.
            if (FrameLoop.QuitRequested) app.Restart();
            var begun = Stopwatch.GetTimestamp();
            // What moves has soon come to rest. Work on the pool and in the services takes real time, and messages mustn't go before it is done.
            StepOnce(Clock.RealTime - from < Hurry ? FrameTime : last);
            // How long a busy machine keeps a frame waiting doesn't count.
            last = Math.Min((float)Stopwatch.GetElapsedTime(begun).TotalSeconds, FrameTime);
            waited += last;
            if (isPersistent && waited > nextPress)
            {
                PressOn();
                nextPress = waited + PressPause;
            }
        }
    }

    private static List<OkCancelPopupWidget> Questions() =>
        [.. ScreenReader.Visible().Select(graphic => graphic.Node.GetAbove<OkCancelPopupWidget>()).OfType<OkCancelPopupWidget>().Distinct()];

    private static void Play(Task task)
    {
        while (!task.IsCompleted) StepOnce(frameTime);
        task.GetAwaiter().GetResult();
        Step(0.05f);
    }

    private static void Step(float seconds)
    {
        for (var left = seconds; left > 0; left -= frameTime) StepOnce(frameTime);
    }

    private static void StepOnce(float seconds = FrameTime)
    {
        var begun = Stopwatch.GetTimestamp();
        FrameLoop.Step(seconds);
        var time = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        slowest = Math.Max(slowest, time);
        // Who watches sees it at its own pace.
        Thread.Sleep(FrameLoop.DrawsFrames ? (int)(seconds * 1000) : isPaced ? Math.Max((int)(seconds * 1000 - time), 1) : 1);
    }

    /// <summary>What people do who want to go on although something went wrong: they close the message, and press again.</summary>
    private void PressOn()
    {
        foreach (var name in (string?[])["Error/Panel/Close", "TryAgain", "Again", pressed])
        {
            if (name == null || ScreenReader.Find(name) is not { } node || ScreenReader.WhyNotPressable(node, out var pixel) != null) continue;
            Play(PointerScript.Tap(pixel));
            return;
        }
    }

    private static void PressKey(string name)
    {
        var modifiers = KeyModifiers.None;
        if (name.LastIndexOf('+') is > 0 and var end && Enum.TryParse(name[..end].Replace('+', ','), ignoreCase: true, out modifiers)) name = name[(end + 1)..];
        if (!Enum.TryParse<Key>(name, ignoreCase: true, out var key)) throw new DriveException($"There is no key \"{name}\".");
        InputQueue.KeyDown(key, modifiers);
        Step(0.05f);
        InputQueue.KeyUp(key);
        Step(0.05f);
    }

    private static void Resize(int width, int height)
    {
        Display.Fit(width, height, hasSides: true);
        Display.Window?.DestroyImmediate();
        Display.Window = new(width, height, name: "window");
    }

    private static void Shoot(string file)
    {
        FrameLoop.DrawsFrames = true;
        FrameLoop.Step();
        FrameLoop.DrawsFrames = false;
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder) Directory.CreateDirectory(folder);
        var picture = (Display.Window ?? Display.Picture).ToTexture();
        // Alpha tells how much canvases cover of the scene, and windows show none.
        var pixels = picture.Pixels;
        for (var alpha = 3; alpha < pixels.Length; alpha += 4) pixels[alpha] = byte.MaxValue;
        File.WriteAllBytes(file, ImageCodec.EncodePng(picture));
    }

    private static bool IsPlace(string text) =>
        text.Split(',') is [var x, var y] && float.TryParse(x, CultureInfo.InvariantCulture, out _) && float.TryParse(y, CultureInfo.InvariantCulture, out _);

    private static Vector2 Place(string text) =>
        text.Split(',') is [var x, var y] ? ScreenReader.ToPixel(new(Number(x), Number(y))) : throw new DriveException($"\"{text}\" is no place; write X,Y.");

    private static float Number(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw new DriveException($"\"{text}\" is no number.");
}
