using System.Text;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Files;
using Newtonsoft.Json;

namespace Moxaris.CustomWearables.Styles;

/// <summary>Kept styles as JSON, by their ids.</summary>
[Stored("LocalStoredStyleStates")]
public sealed class LocalStoredStyleStates
{
    public Dictionary<string, string> styles = [];

    /// <summary>Those that can be read. The others are reported.</summary>
    public Task<List<Style>> ReadAsync()
    {
        var stored = styles.ToArray();
        // Thousands of them would hold up a frame.
        return Task.Run(() =>
        {
            var read = new List<Style>(stored.Length);
            foreach (var (id, json) in stored)
                CrashReporter.Guard(() => read.Add(JsonConvert.DeserializeObject<Style>(json) ?? throw new InvalidDataException($"Style {id} is empty.")));
            return read;
        });
    }
}

/// <summary>
/// The kept styles of this device. They are an app state; what people keep and delete is also added to a file beside it, a line
/// each, since writing that state with all of its styles for one more would hold up a frame.
/// </summary>
internal sealed class LocalStyleStore
{
    private const string Deleted = "-";

    private readonly string storageId;
    private readonly MoxarisAppStateManager appStateManager;
    private readonly string changes;
    private Task writing = Task.CompletedTask;

    public LocalStyleStore(string storageId, MoxarisAppStateManager appStateManager)
    {
        (this.storageId, this.appStateManager, changes) = (storageId, appStateManager, Path.Combine(Folders.Data, storageId + ".changes"));
        if (IsThere && File.Exists(changes)) CrashReporter.Guard(RepeatChanges);
    }

    public LocalStoredStyleStates Kept => appStateManager.GetState<LocalStoredStyleStates>(storageId) ?? new();

    private bool IsThere => appStateManager.HasState(storageId);

    /// <summary>It counts at once. When the task ends, it is on the disk, too.</summary>
    /// <param name="changed">By id, what is kept from now on, or null for what isn't any more.</param>
    public Task Change(IReadOnlyDictionary<string, string?> changed)
    {
        if (!IsThere) Replace(new());
        var styles = Kept.styles;
        foreach (var (id, json) in changed) Apply(styles, id, json);
        // One after the other, and beside the frames: disks may take their time.
        return writing = writing.ContinueWith(_ => CrashReporter.Guard(() => Append(changed)), TaskScheduler.Default);
    }

    public void Replace(LocalStoredStyleStates kept)
    {
        File.Delete(changes);
        appStateManager.SetPermanentState(storageId, kept);
    }

    public void Forget()
    {
        File.Delete(changes);
        appStateManager.RemovePermanentState(storageId);
    }

    private void Append(IReadOnlyDictionary<string, string?> changed)
    {
        using var file = new FileStream(changes, FileMode.Append);
        // The line break comes first: it ends what an earlier write may have left half done.
        foreach (var (id, json) in changed) file.Write(Encoding.UTF8.GetBytes($"\n{id} {json ?? Deleted}"));
        file.Flush(flushToDisk: true);
    }

    // The state may have been written after some of them: doing all again, in their order, ends the same.
    private void RepeatChanges()
    {
        var styles = Kept.styles;
        foreach (var line in File.ReadLines(changes))
        {
            var space = line.IndexOf(' ');
            if (space < 0) continue;
            var (id, json) = (line[..space], line[(space + 1)..]);
            if (json == Deleted) Apply(styles, id, null);
            else if (json.EndsWith('}')) Apply(styles, id, json);
        }
    }

    private static void Apply(Dictionary<string, string> styles, string id, string? json)
    {
        if (json == null) styles.Remove(id);
        else styles[id] = json;
    }
}
