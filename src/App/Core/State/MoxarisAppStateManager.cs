using Moxaris.Engine;

namespace Moxaris;

/// <summary>
/// Small values under text keys: what screens hand to each other, and what must survive a restart. A key is either
/// a normal state, kept in memory, or a permanent one, kept in a file as well; never both.
/// </summary>
public class MoxarisAppStateManager
{
    private readonly Dictionary<string, object?> ApplicationStates = [];
    private readonly Dictionary<string, object?> PermanentStates = [];

    public bool IsPermanent(string StateId) => PermanentStates.ContainsKey(StateId);

    public bool HasState(string StateId) => ApplicationStates.ContainsKey(StateId) || IsPermanent(StateId);

    public void SetState<T>(string StateId, T value)
    {
        if (IsPermanent(StateId)) Log.Error($"You already have permanent state with key {StateId} use MarkStateAsNormal");
        else ApplicationStates[StateId] = value;
    }

    public void SetPermanentState<T>(string StateId, T value)
    {
        if (ApplicationStates.ContainsKey(StateId))
            Log.Error($"You already have non permanent state with key {StateId}, use MarkStateAsPermanent");
        else PermanentStates[StateId] = value;
    }

    /// <summary>The value under the key, or the type's default.</summary>
    public T? GetState<T>(string StateId)
    {
        if (!ApplicationStates.TryGetValue(StateId, out var value)) PermanentStates.TryGetValue(StateId, out value);
        return value is T typed ? typed : default;
    }

    public void MarkStateAsPermanent(string StateId)
    {
        if (ApplicationStates.Remove(StateId, out var value)) PermanentStates[StateId] = value;
        else Log.Error($"You're trying to mark not existing state {StateId} as permanent");
    }

    public void MarkStateAsNormal(string StateId)
    {
        if (PermanentStates.Remove(StateId, out var value)) ApplicationStates[StateId] = value;
        else Log.Error($"You're trying to mark not existing state {StateId} as normal");
    }

    public void RemoveState(string StateId) => ApplicationStates.Remove(StateId);

    public void RemoveAllStates() => ApplicationStates.Clear();

    public void RemovePermanentState(string StateId) => PermanentStates.Remove(StateId);

    public void RemoveAllPermanentStates() => PermanentStates.Clear();
}
