using System.Collections.Concurrent;
using Moxaris.Engine.Text;

namespace Moxaris.Developer.Tools;

/// <summary>The engine's log on the screen, as far as one can look back.</summary>
public sealed class ConsoleLogsDisplay : Component
{
    private const int Most = 200;

    private readonly ConcurrentQueue<string> arrived = [];
    private readonly Queue<string> lines = [];

    [Authored] public Text logText = null!;

    protected override void OnEnabled() => Log.Written += Take;

    protected override void OnDisabled() => Log.Written -= Take;

    // Whatever came since the last frame is laid out once.
    protected override void OnUpdate()
    {
        if (arrived.IsEmpty) return;
        while (arrived.TryDequeue(out var line)) lines.Enqueue(line);
        while (lines.Count > Most) lines.Dequeue();
        logText.Content = string.Join("\r\n", lines);
    }

    // Any thread may write to the log.
    private void Take(LogLevel level, string message) => arrived.Enqueue(message);
}
