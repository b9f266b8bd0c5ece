using System.Diagnostics.CodeAnalysis;

namespace Moxaris.Components.DataRepositoryFramework.Caching;

/// <summary>Records in memory, by the id that each of them has, in the order in which they came.</summary>
public sealed class DataRepositoryMemoryCache<T>(Func<T, string?> getRecordId)
{
    private readonly OrderedDictionary<string, T> records = [];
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

    /// <summary>
    /// Takes all records of the source. What was written or deleted here since that version is newer and stays so.
    /// </summary>
    public void Replace(IEnumerable<T> records, long version)
    {
        bool IsNewer(string id) => changes.GetValueOrDefault(id) > version;
        // To take thousands out one by one would hold up a frame for seconds.
        var newer = this.records.Where(known => IsNewer(known.Key)).ToArray();
        this.records.Clear();
        foreach (var (id, record) in newer) this.records[id] = record;
        foreach (var record in records)
        {
            var id = getRecordId(record)!;
            if (!IsNewer(id)) this.records[id] = record;
        }
    }

    public void Clear()
    {
        records.Clear();
        changes.Clear();
    }
}
