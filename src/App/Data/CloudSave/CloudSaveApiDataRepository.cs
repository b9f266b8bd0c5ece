/*
 * Reads and writes a user's records in the cloud through static caches, one for each feature type.
 * Fetch makes sure of the user, fills all caches with one request if that hasn't been done, and
 * gives the user id for later requests. Create, Update and Delete send the change first and touch
 * the cache only after it has succeeded. If an answer gets lost, they read everything again to see
 * whether the change was made. Public calls run in Guarded, which reports exceptions and gives a
 * default.
 */
using Moxaris.Accounts;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Components.DataRepositoryFramework.Caching;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using FeatureType = Moxaris.Services.Model.GameFeature.GameFeatureTypeEnum;

namespace Moxaris.Components.Api.CloudSave;

/// <summary>What went wrong with the records that a user keeps in the cloud.</summary>
public class CloudSaveException : Exception
{
    public CloudSaveException() { }

    public CloudSaveException(string message) : base(message) { }

    public CloudSaveException(string message, Exception inner) : base(message, inner) { }
}

/// <summary>
/// The signed-in user's records of one type in the cloud. One request brings the records of all types, so all
/// repositories share their caches. They hold the records of one user only. Failures are reported, and the call
/// answers nothing.
/// </summary>
public sealed class CloudSaveApiDataRepository(FeatureType featureTypeEnum, IAccountService accountService, IGameFeatureApi? gameFeatureApi = null)
    : IDataRepository<GameFeature>
{
    /// <summary>
    /// Made for all enum values up front, because one answer fills them together, whichever type
    /// was asked for.
    /// </summary>
    private static readonly Dictionary<FeatureType, DataRepositoryMemoryCache<GameFeature>> fetchedFeatures =
        Enum.GetValues<FeatureType>().ToDictionary(type => type, _ => new DataRepositoryMemoryCache<GameFeature>(feature => feature.GameFeatureId));
    /// <summary>
    /// The request under way, or null. Those who come meanwhile await it instead of sending
    /// another.
    /// </summary>
    private static Completion? gameFeatureFetch;
    private static bool didFetch;
    private static string? currentUserId;

    /// <summary>
    /// The field hides a constructor parameter that may be null, so methods write
    /// this.gameFeatureApi to reach the field.
    /// </summary>
    private readonly IGameFeatureApi gameFeatureApi = gameFeatureApi ?? new GameFeatureApi();

    static CloudSaveApiDataRepository() => ProcessStatics.OnReset(() =>
    {
        ForgetRecords();
        (currentUserId, gameFeatureFetch, IsOutOfReach) = (null, null, false);
    });

    /// <summary>The records couldn't be had when they were last asked for, so that what looks empty may not be.</summary>
    public static bool IsOutOfReach { get; private set; }

    public FeatureType FeatureTypeEnum => featureTypeEnum;

    private DataRepositoryMemoryCache<GameFeature> Cache => fetchedFeatures[featureTypeEnum];

    /// <summary>For lists, which are never empty only because nobody could be asked.</summary>
    /// <exception cref="CloudSaveException">Nobody could.</exception>
    public static void ThrowIfOutOfReach()
    {
        if (IsOutOfReach) throw new CloudSaveException("The records can't be had now.");
    }

    public async Task<int> GetCountAsync() => (await GetAllAsync()).Count;

    public async Task<List<string>> GetIdsAsync() => [.. (await GetAllAsync()).Select(feature => feature.GameFeatureId)];

    /// <summary>
    /// A failure gives an empty list, which looks like a user without records. IsOutOfReach tells
    /// the two apart when it was the reading that failed.
    /// </summary>
    public async Task<List<GameFeature>> GetAllAsync() => await Guarded("Failed to fetch records", async () =>
    {
        await Fetch();
        return Cache.GetRecords;
    }) ?? [];

    public Task<GameFeature?> GetByIdAsync(string id) => Guarded($"Failed to fetch record: {id}", async () =>
    {
        await Fetch();
        return Cache.TryGetRecord(id, out var feature) ? feature : null;
    });

    /// <summary>Updates the record if there is one with its id.</summary>
    public Task<GameFeature?> CreateAsync(GameFeature data) => Guarded($"Failed to create record: {data.GameFeatureId}", async () =>
    {
        var userId = await Fetch();
        // UpdateAsync has a guard of its own, so a failed update is reported as such and comes
        // back as null.
        if (Cache.TryGetRecord(data.GameFeatureId, out _)) return await UpdateAsync(data);
        await Create([data], userId);
        return data;
    });

    /// <inheritdoc cref="CreateAsync"/>
    public Task<List<GameFeature>?> BatchCreateAsync(List<GameFeature> newFeatures) => Guarded("Failed to create records", async () =>
    {
        var userId = await Fetch();
        // ToLookup runs at once, so what is known is settled before a request changes the cache.
        var isKnown = newFeatures.ToLookup(feature => Cache.TryGetRecord(feature.GameFeatureId, out _));
        // Known records go out one by one, new ones together: of three with one known, that makes
        // one update and one creation of two.
        Task[] requests = [.. isKnown[true].Select(Update), isKnown[false].Any() ? Create([.. isKnown[false]], userId) : Task.CompletedTask];
        // If one request fails the answer is null, although others may have been stored and
        // cached.
        await Task.WhenAll(requests);
        return newFeatures;
    });

    public Task<GameFeature?> UpdateAsync(GameFeature featureUpdate) =>
        Guarded($"Failed to update record: {featureUpdate.GameFeatureId}", async () => (GameFeature?)await Update(featureUpdate));

    public Task<List<GameFeature>?> BatchUpdateAsync(List<GameFeature> updatedRecords) =>
        Guarded("Failed to update records", async () => (List<GameFeature>?)[.. await Task.WhenAll(updatedRecords.Select(Update))]);

    public Task<bool> DeleteAsync(string id) => Guarded($"Failed to delete record {id}", async () =>
    {
        await Delete([id]);
        return true;
    });

    /// <summary>Goes on after a page that failed, and answers false then.</summary>
    public Task<bool> BatchDeleteAsync(List<string> ids) => Guarded("Failed to delete records", async () =>
    {
        var deleted = 0;
        await ApiUtils.PaginateRequest(ids, async page =>
        {
            try
            {
                await Delete(page);
            }
            catch (Exception exception)
            {
                throw new CloudSaveException("Failed to batch delete records", exception);
            }
            // Reached only when the page is gone. With five ids and a failed page of two this ends
            // at three, and the answer is false.
            deleted += page.Count;
        });
        return deleted == ids.Count;
    });

    public Task<bool> DeleteAllAsync() => Guarded("Failed to delete all records", async () =>
    {
        // Records that can't be read aren't gone.
        await Fetch();
        // GetIdsAsync turns a failure into an empty list, and zero deleted of zero would count as
        // success. The Fetch above throws instead, which leads to false.
        return await BatchDeleteAsync(await GetIdsAsync());
    });

    /// <summary>Gives the user to send requests for, and forgets the records of any other.</summary>
    private async Task<string> CheckUserId()
    {
        string userId;
        try
        {
            userId = await accountService.GetUserId();
        }
        catch (Exception exception)
        {
            throw new CloudSaveException("Failed to get user id, you can't use cloud save without a logged in user", exception);
        }
        // Null means that nobody has been known yet, so there is nothing to forget.
        if (currentUserId != null && currentUserId != userId) ForgetRecords();
        return currentUserId = userId;
    }

    private static void ForgetRecords()
    {
        foreach (var cache in fetchedFeatures.Values) cache.Clear();
        // Must fall together with the caches, or empty ones would pass for all that the user has.
        didFetch = false;
    }

    /// <summary>
    /// Brings all records of the user, unless they are here. Only one request is under way; everybody who comes
    /// meanwhile shares its outcome. After a failure the next caller tries again. Gives the user.
    /// </summary>
    private async Task<string> Fetch()
    {
        var userId = await CheckUserId();
        // Checked again after each wait, since a request can end without storing anything when the
        // user has changed.
        while (!didFetch)
        {
            if (gameFeatureFetch is { } running)
            {
                // Throws if that request failed, so those who wait share the failure and don't
                // each send their own.
                await running;
                continue;
            }
            // Set before the first await, so that nobody who comes during the request starts a
            // second one.
            var fetch = gameFeatureFetch = new Completion();
            try
            {
                await Read(userId);
                // Cleared before those who wait are woken. Otherwise one who has to go round again
                // could find the finished request and await it anew.
                gameFeatureFetch = null;
                fetch.TrySetResult();
            }
            catch (Exception exception)
            {
                (gameFeatureFetch, IsOutOfReach) = (null, true);
                // Without this, those who wait for the request would never go on.
                fetch.TrySetException(exception);
                throw;
            }
            // If B signs in while A's records are read, this forgets them and clears didFetch, and
            // the loop reads again for B.
            userId = await CheckUserId();
        }
        return userId;
    }

    private async Task Read(string userId)
    {
        // Noted before the request, so that Replace can tell what changed during it. With version
        // 4 noted, a record cached meanwhile gets 5 and outlives the older list.
        var versions = fetchedFeatures.ToDictionary(entry => entry.Key, entry => entry.Value.Version);
        var features = await this.gameFeatureApi.GetGameFeatureAsync(userId) ?? throw new InvalidDataException("The answer has no list.");
        var listed = await Task.Run(() =>
        {
            var byType = features.ToLookup(feature => feature.GameFeatureType);
            // A type that the answer doesn't mention gets an empty dictionary, so records deleted
            // elsewhere vanish here too.
            return fetchedFeatures.ToDictionary(entry => entry.Key, entry => entry.Value.ById(byType[entry.Key]));
        });
        // Another user may have signed in meanwhile.
        if (userId != currentUserId) return;
        foreach (var (type, cache) in fetchedFeatures) cache.Replace(listed[type], versions[type]);
        (didFetch, IsOutOfReach) = (true, false);
    }

    private async Task Create(List<GameFeature> features, string userId)
    {
        await LostAnswer.Replace(() => this.gameFeatureApi.CreateGameFeatureAsync(new GameFeatureCreate(features), userId), async () =>
        {
            await Read(userId);
            // The creation counts as made only if every record is there and equal to what was
            // sent.
            return features.TrueForAll(feature => Find(feature) != null);
        });
        // If the user changed during the request, the records were stored for the former one and
        // mustn't enter the present one's cache.
        if (userId == currentUserId) Cache.BatchCacheRecords(features);
    }

    private async Task<GameFeature> Update(GameFeature feature)
    {
        var userId = await CheckUserId();
        var stored = await LostAnswer.Replace(async () => await this.gameFeatureApi.UpdateGameFeatureAsync(new GameFeatureUpdate(feature), userId)
            ?? throw new InvalidDataException("The answer has no record."), async () =>
        {
            await Read(userId);
            // The same id isn't enough: an older state of the record in the cloud means that the
            // update didn't arrive.
            return Find(feature);
        });
        // The cache takes the record as sent, while the caller gets the one found in the answer or
        // by reading again.
        if (userId == currentUserId) Cache.CacheRecord(feature);
        return stored;
    }

    private async Task Delete(List<string> ids)
    {
        var userId = await CheckUserId();
        // All ids go into one request, joined by commas. After a lost answer the deletion counts
        // as made once none of them is left.
        await LostAnswer.Replace(() => this.gameFeatureApi.DeleteGameFeatureAsync(userId, string.Join(',', ids)), async () =>
        {
            await Read(userId);
            return !ids.Exists(id => Cache.TryGetRecord(id, out _));
        });
        // This also notes a change for each id, so that a list asked for earlier can't bring the
        // records back.
        if (userId == currentUserId) Cache.BatchDeleteRecords(ids);
    }

    private GameFeature? Find(GameFeature feature) => Cache.TryGetRecord(feature.GameFeatureId, out var known) && known.Equals(feature) ? known : null;

    private static async Task<TResult?> Guarded<TResult>(string message, Func<Task<TResult?>> operation)
    {
        try
        {
            return await operation();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(new CloudSaveException(message, exception));
            // Null for records and lists, false for deletions. Callers can't see the reason, which
            // is only in the report.
            return default;
        }
    }
}
