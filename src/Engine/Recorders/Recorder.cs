using System.Text.RegularExpressions;
using Moxaris.Engine.Files;
using Newtonsoft.Json;

namespace Moxaris.Engine.Recorders;

/// <summary>
/// Stands in for an outside service that is only told things: each call becomes a line of JSON in a file of the data
/// folder, begun anew with each run. Only the user can read it, and phone numbers lose all but their end.
/// </summary>
public sealed partial class Recorder(string service)
{
    private static readonly Lock gate = new();
    private static readonly HashSet<string> begun = [];
    private static Task writing = Task.CompletedTask;

    static Recorder()
    {
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Finish();
        // What led to a crash is told last.
        AppDomain.CurrentDomain.UnhandledException += (_, _) => Finish();
    }

    /// <summary>Tells of every call as it comes: the service, what was called, and its values.</summary>
    public static event Action<string, string, object?>? Recorded;

    [GeneratedRegex(@"\+\d{5,}(\d{2})")]
    private static partial Regex PhoneNumber();

    public void Record(string call, object? values = null)
    {
        Recorded?.Invoke(service, call, values);
        var (path, line) = (Path.Combine(Folders.Data, "Records", service + ".jsonl"), new { time = DateTime.UtcNow, call, values });
        // Many calls come in frames that have no time for files.
        lock (gate) writing = writing.ContinueWith(_ => Write(path, line), TaskScheduler.Default);
    }

    /// <summary>Waits until all that was told stands in the files.</summary>
    public static void Finish()
    {
        Task last;
        lock (gate) last = writing;
        last.Wait();
    }

    private static void Write(string path, object line)
    {
        try
        {
            var folder = Path.GetDirectoryName(path)!;
            // A service that isn't told anything this time keeps nothing of the last run either.
            if (begun.Add(folder) && Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
            if (!begun.Contains(path)) SafeFile.Write(path, "", isPrivate: true);
            begun.Add(path);
            File.AppendAllText(path, PhoneNumber().Replace(JsonConvert.SerializeObject(line), "+...$1") + "\n");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException or InvalidOperationException)
        {
            // Nobody waits for these services, and neither a full disk nor values that changed meanwhile are a reason to end the app.
            // Nor would a report of it arrive.
            Log.Write(LogLevel.Warning, $"[{nameof(Recorder)}] {exception.Message}");
        }
    }
}
