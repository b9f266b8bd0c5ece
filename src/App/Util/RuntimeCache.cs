namespace Moxaris.Utils;

/// <summary>Keeps answers for a while, so that they needn't be fetched again.</summary>
public interface IRuntimeCache
{
    /// <summary>Refuses an id that is there already, fresh or stale: ask for it first.</summary>
    bool RegisterRecord<T>(string id, T record, int lifetimeInSeconds);

    /// <summary>Finds a fresh record, and removes a stale one.</summary>
    bool TryGetValidRecord<T>(string id, out T? record);

    void ClearRecords();
}

/// <inheritdoc/>
public sealed class RuntimeCache(TimeProvider? time = null) : IRuntimeCache
{
    private readonly TimeProvider time = time ?? TimeProvider.System;
    private readonly Dictionary<string, CacheRecord> records = [];

    private readonly record struct CacheRecord(long Registered, int Lifetime, object? RawRecord);

    public bool RegisterRecord<T>(string id, T record, int lifetimeInSeconds)
    {
        if (records.TryAdd(id, new(time.GetTimestamp(), lifetimeInSeconds, record))) return true;
        CrashReporter.LogError($"Record already registered {id}, you should call TryGetValidRecord first ");
        return false;
    }

    public bool TryGetValidRecord<T>(string id, out T? record)
    {
        record = default;
        if (!records.TryGetValue(id, out var known)) return false;
        if (time.GetElapsedTime(known.Registered).TotalSeconds >= known.Lifetime)
        {
            records.Remove(id);
            return false;
        }
        if (known.RawRecord is T typed) record = typed;
        else if (known.RawRecord != null || default(T) != null)
        {
            CrashReporter.LogError($"Failed to process Record {id} ");
            return false;
        }
        return true;
    }

    public void ClearRecords() => records.Clear();
}
