using Moxaris.Components.DataRepositoryFramework.Caching;
using Moxaris.Engine.Files;

namespace Moxaris.Core;

/// <summary>
/// Small values under text keys: what screens hand to each other, and what must survive a restart. A key is either
/// a normal state, kept in memory, or a permanent one, kept in a file as well; never both. Values are copied when they
/// are stored; records must be marked <see cref="StoredAttribute"/>.
/// </summary>
public sealed class MoxarisAppStateManager : IDisposable
{
    private readonly Dictionary<string, object?> applicationStates = [];
    private readonly KeyedFile<object?> file;
    private bool isDisposed;

    public MoxarisAppStateManager()
    {
        var path = Path.Combine(Folders.Data, "AppState.bin");
        // Every first start passes here.
        if (!File.Exists(path)) CrashReporter.LeaveBreadcrumb("Not existent file path received when trying to load states from a binary file.");
        file = new(path, Read, Write);
    }

    private OrderedDictionary<string, object?> PermanentStates => file.Values;

    public bool IsPermanent(string StateId) => PermanentStates.ContainsKey(StateId);

    public bool HasState(string StateId) => applicationStates.ContainsKey(StateId) || IsPermanent(StateId);

    public void SetState<T>(string StateId, T value)
    {
        if (IsPermanent(StateId)) CrashReporter.LogError($"You already have permanent state with key {StateId} use MarkStateAsNormal");
        else applicationStates[StateId] = StateFormat.Copy(value);
    }

    /// <summary>Writes the file before it returns.</summary>
    public void SetPermanentState<T>(string StateId, T value)
    {
        if (applicationStates.ContainsKey(StateId))
        {
            CrashReporter.LogError($"You already have non permanent state with key {StateId}, use MarkStateAsPermanent");
            return;
        }
        PermanentStates[StateId] = StateFormat.Copy(value);
        Save();
    }

    /// <summary>
    /// The stored value itself, or the type's default. Who changes a record that was read must store it again.
    /// </summary>
    public T? GetState<T>(string StateId)
    {
        if (!applicationStates.TryGetValue(StateId, out var value)) PermanentStates.TryGetValue(StateId, out value);
        // Enumerations are kept as their numbers.
        if (value is Enum) value = Convert.ChangeType(value, Enum.GetUnderlyingType(value.GetType()));
        if (typeof(T).IsEnum && value?.GetType() == typeof(T).GetEnumUnderlyingType()) value = Enum.ToObject(typeof(T), value);
        if (value is T typed) return typed;
        if (value != null)
            CrashReporter.LogHandledException(new InvalidCastException($"The state {StateId} is a {value.GetType()} and no {typeof(T)}."));
        return default;
    }

    public void MarkStateAsPermanent(string StateId)
    {
        if (!applicationStates.Remove(StateId, out var value))
        {
            CrashReporter.LogError($"You're trying to mark not existing state {StateId} as permanent");
            return;
        }
        PermanentStates[StateId] = value;
        Save();
    }

    public void MarkStateAsNormal(string StateId)
    {
        if (!PermanentStates.Remove(StateId, out var value))
        {
            CrashReporter.LogError($"You're trying to mark not existing state {StateId} as normal");
            return;
        }
        applicationStates[StateId] = value;
        Save();
    }

    public void RemoveState(string StateId) => applicationStates.Remove(StateId);

    /// <summary>For when another user signs in, or nobody is signed in any more.</summary>
    public void ForgetUser()
    {
        foreach (var state in StateNames.OfTheUser)
        {
            RemoveState(state);
            RemovePermanentState(state);
        }
    }

    /// <summary>Somebody has signed in: they find their own states, and those of the user before are put aside.</summary>
    public void BeginUser(string userId)
    {
        var before = GetState<string>(StateNames.LastUser);
        if (userId.Length == 0 || userId == before) return;
        foreach (var state in StateNames.OfEachUser)
        {
            // Earlier versions didn't note whose they are.
            if (before != null) Move(state, $"{before}/{state}");
            Move($"{userId}/{state}", state);
        }
        SetPermanentState(StateNames.LastUser, userId);

        void Move(string from, string to)
        {
            if (PermanentStates.Remove(from, out var value)) PermanentStates[to] = value;
        }
    }

    public void RemoveAllStates() => applicationStates.Clear();

    public void RemovePermanentState(string StateId)
    {
        if (PermanentStates.Remove(StateId)) Save();
    }

    public void RemoveAllPermanentStates()
    {
        PermanentStates.Clear();
        Save();
    }

    /// <summary>From now on the file belongs to the next one, whatever comes late.</summary>
    public void Dispose() => isDisposed = true;

    private void Save()
    {
        if (!isDisposed) CrashReporter.Guard(file.Save);
    }

    /// <summary>Each value is a text of its own: one that another version can't read leaves it the others.</summary>
    private static byte[] Write(OrderedDictionary<string, object?> states) =>
        StateFormat.Write(states.ToDictionary(state => state.Key, state => Convert.ToBase64String(StateFormat.Write(state.Value))));

    private static Dictionary<string, object?> Read(byte[] bytes)
    {
        var stored = StateFormat.Read(bytes);
        // Earlier versions wrote the values themselves.
        if (stored is not Dictionary<string, string> texts) return (Dictionary<string, object?>)stored!;
        var states = new Dictionary<string, object?>();
        foreach (var (id, text) in texts) CrashReporter.Guard(() => states[id] = StateFormat.Read(Convert.FromBase64String(text)));
        return states;
    }
}

[AutoResolve(7)]
public sealed class MoxarisAppStateManagerInstaller : IMoxarisInstaller
{
    public int OperationOrder => DefaultInstallationGroups.CoreServices;

    public void Install(MoxarisContainerBuilder builder) => builder.Register<MoxarisAppStateManager>();
}
