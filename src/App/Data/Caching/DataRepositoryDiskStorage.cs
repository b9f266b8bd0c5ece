/*
 * Keeps records in a dictionary by id that is backed by one JSON file under the storage key.
 * KeyedFile gets Read and Write to turn bytes into records and back. Changes go to file.Values
 * first and are written by Save, which a batch calls once at its end. The list getters hand out
 * new lists, so changing those doesn't touch the store.
 */
using System.Diagnostics.CodeAnalysis;
using System.Text;
using Moxaris.Engine.Files;
using Newtonsoft.Json;

namespace Moxaris.Components.DataRepositoryFramework.Caching;

/// <summary>Records by the id that each of them has, in a file of their own that follows every change.</summary>
public sealed class DataRepositoryDiskStorage<T>(string storageKey, Func<T, string?> getRecordId)
{
    private readonly KeyedFile<T> file = new(Path.Combine(Folders.Data, storageKey, "data.json"), Read, Write);

    public int GetRecordsCount => file.Values.Count;

    public List<string> GetRecordsIds => [.. file.Values.Keys];

    public List<T> GetRecords => [.. file.Values.Values];

    public bool TryGetRecord(string recordId, [MaybeNullWhen(false)] out T dataRecord) => file.Values.TryGetValue(recordId, out dataRecord);

    public void CacheRecord(T dataRecord)
    {
        file.Values[getRecordId(dataRecord)!] = dataRecord;
        file.Save();
    }

    public void BatchCacheRecords(List<T>? records)
    {
        if (records is not { Count: > 0 }) return;
        // Of two records with the same id the later one stays.
        foreach (var record in records) file.Values[getRecordId(record)!] = record;
        file.Save();
    }

    public void DeleteRecord(string recordId)
    {
        if (file.Values.Remove(recordId)) file.Save();
    }

    public void BatchDeleteRecords(IEnumerable<string> recordIds)
    {
        foreach (var id in recordIds) file.Values.Remove(id);
        file.Save();
    }

    public void Clear()
    {
        file.Values.Clear();
        file.Save();
    }

    private static Dictionary<string, T>? Read(byte[] bytes)
    {
        // StreamReader skips a byte order mark, which would otherwise end up in the JSON text.
        using var text = new StreamReader(new MemoryStream(bytes));
        // Empty text, or the word null, gives null here and not an empty dictionary.
        return JsonConvert.DeserializeObject<Dictionary<string, T>>(text.ReadToEnd());
    }

    private static byte[] Write(OrderedDictionary<string, T> records) =>
        Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(records, Formatting.Indented));
}
