using System.Diagnostics.CodeAnalysis;

namespace Moxaris.Components.DataRepositoryFramework.Caching;

/// <summary>Records in memory, by the id that each of them has, in the order in which they came.</summary>
public sealed class DataRepositoryMemoryCache<T>(Func<T, string?> getRecordId)
{
    private OrderedDictionary<string, T> records = [];
    private readonly Dictionary<string, long> changes = [];

    public int GetRecordsCount => records.Count;

    public bool HasRecords => records.Count > 0;

    public List<string> GetRecordsIds => [.. records.Keys];

    public List<T> GetRecords => [.. records.Values];

    /// <summary>Counts the changes. Note it before you ask a source for all its records.</summary>
    public long Version { get; private set; }

    public bool TryGetRecord(string recordId, [MaybeNullWhen(false)] out T dataRecord) => records.TryGetValue(recordId, out dataRecord);

    public void CacheRecord(T dataRecord)
    {
        var id = getRecordId(dataRecord)!;
        records[id] = dataRecord;
        changes[id] = ++Version;
    }

    public void BatchCacheRecords(IEnumerable<T>? records)
    {
        foreach (var record in records ?? []) CacheRecord(record);
    }

    public void DeleteRecord(string recordId)
    {
        records.Remove(recordId);
        changes[recordId] = ++Version;
    }

    public void BatchDeleteRecords(IEnumerable<string> recordIds)
    {
        foreach (var id in recordIds) DeleteRecord(id);
    }

    /// <summary>What a source has, by id, for <see cref="Replace"/>. Any thread may do it: thousands would hold up a frame.</summary>
    public OrderedDictionary<string, T> ById(IEnumerable<T> listed)
    {
        var byId = new OrderedDictionary<string, T>();
        foreach (var record in listed) byId[getRecordId(record)!] = record;
        return byId;
    }

    /// <summary>
    /// Takes all records of the source, which it keeps. What was written or deleted here since that version is newer and stays so.
    /// </summary>
    public void Replace(OrderedDictionary<string, T> listed, long version)
    {
        foreach (var (id, change) in changes)
        {
            if (change <= version) continue;
            if (records.TryGetValue(id, out var newer)) listed[id] = newer;
            else listed.Remove(id);
        }
        records = listed;
    }

    public void Clear()
    {
        records.Clear();
        changes.Clear();
    }
}
