using System.Collections.Concurrent;
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Device;

/// <summary>
/// Waits for what people choose in dialogs of the system. Nothing can close such a dialog from here, so it may be lost or forgotten:
/// Escape or a press on the app ends the waiting, and what the dialog still answers counts for nothing.
/// </summary>
public static class DialogAnswers
{
    /// <summary>Above all that the app shows.</summary>
    private const int Order = 4000;

    /// <summary>Until a dialog is there, people press again what should open it. In seconds.</summary>
    private const float Opening = 3;

    private static readonly ConcurrentDictionary<nint, Completion<string?>> awaited = new();
    private static nint calls;

    /// <summary>Null when people choose nothing.</summary>
    /// <param name="show">Opens the dialog, which answers under this number.</param>
    public static async Task<string?> Await(Action<nint> show)
    {
        var (call, answer) = (++calls, awaited[calls] = new());
        var cover = Canvas.Make("DialogCover", sortingOrder: Order);
        cover.Lifetime.Register(() => answer.TrySetResult(null));
        var catcher = new Node("Cancel", cover.Node).Add<Image>(set => (set.Color, set.IsHitBeside) = (Color.Clear, true));
        catcher.Rect.Fill();
        catcher.Node.Add<Shortcut>(set => (set.Keys, set.IsStop) = ([Key.Escape], false));
        var asked = Clock.RealTime;
        catcher.Node.Add<Button>(set => set.PressedScale = 1).Clicked.Add(() =>
        {
            if (Clock.RealTime - asked > Opening) cover.Node.Destroy();
        });
        show(call);
        try
        {
            return await answer;
        }
        finally
        {
            cover.Node.Destroy();
        }
    }

    /// <summary>Any thread may call. Some dialogs give an empty path when people cancel.</summary>
    public static void Take(nint call, string? path) => Settle(call)?.TrySetResult(path is { Length: > 0 } ? path : null);

    /// <inheritdoc cref="Take"/>
    public static void Fail(nint call, string reason) => Settle(call)?.TrySetException(new NotSupportedException($"The file dialog failed: {reason}"));

    private static Completion<string?>? Settle(nint call) => awaited.TryRemove(call, out var answer) ? answer : null;
}
