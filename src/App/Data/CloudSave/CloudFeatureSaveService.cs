/*
 * Stores typed records in the cloud as JSON text inside GameFeature objects of one feature type. A
 * write goes through ToGameFeature to the repository, and what comes back is read by
 * FromGameFeature, so callers get a record made anew from JSON. The repository reports its own
 * failures and answers null; the converters turn that null into an exception, which Guarded
 * reports and turns into a default result.
 */
using Moxaris.Accounts;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using FeatureType = Moxaris.Services.Model.GameFeature.GameFeatureTypeEnum;

namespace Moxaris.Components.Api.CloudSave;

/// <summary>Turns the records of one type into JSON text and back.</summary>
public interface ICloudSaveJsonSerializer<T>
{
    string ToJson(T data);

    T FromJson(string json);

    /// <summary>
    /// Asked before FromJson when a record is read. False makes that record fail with a
    /// CloudSaveException.
    /// </summary>
    bool IsValidJson(string json);
}

/// <summary>Records of the app that the user keeps in the cloud.</summary>
public interface ICloudFeatureSaveService<T> : IDataRepository<T>
{
    /// <summary>Whether there is such a record. False also when they can't be had.</summary>
    Task<bool> ExistsAsync(string id);
}

/// <inheritdoc/>
public sealed class CloudFeatureSaveService<T>(
    FeatureType featureTypeEnum, IAccountService accountService, ICloudSaveJsonSerializer<T> serializer,
    CloudFeatureSaveService<T>.SetId? idSetter, Func<T, string?> idGetter, IGameFeatureApi? gameFeatureApi = null) : ICloudFeatureSaveService<T>
{
    private readonly CloudSaveApiDataRepository repository = new(featureTypeEnum, accountService, gameFeatureApi);

    /// <summary>Writes an id into a record.</summary>
    public delegate void SetId(T data, string id);

    public FeatureType FeatureTypeEnum => featureTypeEnum;

    public Task<int> GetCountAsync() => repository.GetCountAsync();

    public Task<List<string>> GetIdsAsync() => repository.GetIdsAsync();

    /// <summary>
    /// The repository gives null both for a missing record and after a failure, hence false for
    /// both.
    /// </summary>
    public async Task<bool> ExistsAsync(string id) => await repository.GetByIdAsync(id) != null;

    /// <summary>All records that can be read. Each of the others is reported.</summary>
    public async Task<List<T>> GetAllAsync()
    {
        // After a failure this is an empty list, not null, so the loop below needs no check.
        var features = await repository.GetAllAsync();
        // Thousands of them would hold up a frame.
        return await Task.Run(() =>
        {
            var read = new List<T>(features.Count);
            foreach (var feature in features)
            {
                // The try stands inside the loop so that one unreadable record costs only itself:
                // of ten with one broken, nine are returned.
                try
                {
                    read.Add(FromGameFeature(feature));
                }
                catch (Exception exception)
                {
                    Report($"Failed to deserialize json records for {featureTypeEnum}", exception);
                }
            }
            return read;
        });
    }

    /// <summary>
    /// A missing record comes as null, which FromGameFeature throws on. So asking for an unknown id
    /// is reported too, and gives the default value.
    /// </summary>
    public Task<T?> GetByIdAsync(string recordId) => Guarded(
        $"Failed to deserialize json record {recordId} for {featureTypeEnum}",
        async () => (T?)FromGameFeature(await repository.GetByIdAsync(recordId)));

    /// <summary>
    /// The message is put together before ToGameFeature runs, so for a record without an id it
    /// names none, although one is given a moment later.
    /// </summary>
    public Task<T?> CreateAsync(T data) => Guarded(
        $"Failed to create json record {idGetter(data)} for {featureTypeEnum}",
        async () => (T?)FromGameFeature(await repository.CreateAsync(ToGameFeature(data))));

    /// <summary>
    /// The records are all converted before the request. If one can't be serialized, nothing is
    /// sent and the answer is null.
    /// </summary>
    public Task<List<T>?> BatchCreateAsync(List<T> data) => Guarded(
        $"Failed to create json records for {featureTypeEnum}",
        async () => FromGameFeatures(await repository.BatchCreateAsync([.. data.Select(ToGameFeature)])));

    public Task<T?> UpdateAsync(T updatedDataRecord) => Guarded(
        $"Failed to update json record {idGetter(updatedDataRecord)} for {featureTypeEnum}",
        async () => (T?)FromGameFeature(await repository.UpdateAsync(ToGameFeature(updatedDataRecord))));

    public Task<List<T>?> BatchUpdateAsync(List<T> updatedRecords) => Guarded(
        $"Failed to update json records for {featureTypeEnum}",
        async () => FromGameFeatures(await repository.BatchUpdateAsync([.. updatedRecords.Select(ToGameFeature)])));

    /// <summary>
    /// Deletions need no conversion, and the repository guards them itself: false after a failure.
    /// </summary>
    public Task<bool> DeleteAsync(string id) => repository.DeleteAsync(id);

    public Task<bool> BatchDeleteAsync(List<string> ids) => repository.BatchDeleteAsync(ids);

    public Task<bool> DeleteAllAsync() => repository.DeleteAllAsync();

    /// <summary>A record without an id gets one, and keeps it if ids can be set.</summary>
    private GameFeature ToGameFeature(T record)
    {
        try
        {
            var id = idGetter(record);
            if (string.IsNullOrEmpty(id))
            {
                id = Guid.NewGuid().ToString();
                // This must come before ToJson, so that the JSON is made from a record that has
                // its id already. Without a setter only the GameFeature carries the new id.
                idSetter?.Invoke(record, id);
            }
            return new GameFeature(id, featureTypeEnum, serializer.ToJson(record));
        }
        catch (Exception exception)
        {
            throw new CloudSaveException($"Failed to serialize record for: {featureTypeEnum}, Id: {idGetter(record)}", exception);
        }
    }

    private T FromGameFeature(GameFeature? feature)
    {
        if (feature == null) throw new KeyNotFoundException("There is no such record.");
        if (!serializer.IsValidJson(feature.GameFeatureDefinitionJson))
            throw new CloudSaveException($"Invalid Json for type: {featureTypeEnum}, Data: {feature.GameFeatureDefinitionJson}");
        var record = serializer.FromJson(feature.GameFeatureDefinitionJson);
        // The id under which the cloud holds the record wins over one that stands in the JSON.
        idSetter?.Invoke(record, feature.GameFeatureId);
        return record;
    }

    /// <summary>
    /// Here one unreadable record fails the whole list, unlike in GetAllAsync. A null list means
    /// that the repository has failed and reported already.
    /// </summary>
    private List<T>? FromGameFeatures(List<GameFeature>? features) =>
        [.. (features ?? throw new InvalidDataException("The records were not stored.")).Select(FromGameFeature)];

    private static async Task<TResult?> Guarded<TResult>(string message, Func<Task<TResult?>> operation)
    {
        try
        {
            // Awaited inside the try, since a task that was merely returned would fail outside it
            // and escape the report.
            return await operation();
        }
        catch (Exception exception)
        {
            Report(message, exception);
            return default;
        }
    }

    /// <summary>
    /// A CloudSaveException is logged as it is and the message is dropped; anything else is wrapped
    /// with the message.
    /// </summary>
    private static void Report(string message, Exception exception) =>
        CrashReporter.LogHandledException(exception as CloudSaveException ?? new CloudSaveException(message, exception));
}
