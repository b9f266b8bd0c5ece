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

    /// <summary>Tells of every call as it comes: the service, what was called, and its values.</summary>
    public static event Action<string, string, object?>? Recorded;

    [GeneratedRegex(@"\+\d{5,}(\d{2})")]
    private static partial Regex PhoneNumber();

    public void Record(string call, object? values = null)
    {
        Recorded?.Invoke(service, call, values);
        var path = Path.Combine(Folders.Data, "Records", service + ".jsonl");
        var line = PhoneNumber().Replace(JsonConvert.SerializeObject(new { time = DateTime.UtcNow, call, values }), "+...$1") + "\n";
        try
        {
            lock (gate)
            {
                if (!begun.Contains(path)) SafeFile.Write(path, "", isPrivate: true);
                begun.Add(path);
                File.AppendAllText(path, line);
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Nobody waits for these services, and a full disk is no reason to end the app.
            Log.Warning($"[{nameof(Recorder)}] {exception.Message}");
        }
    }
}
