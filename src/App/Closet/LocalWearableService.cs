/*
 * Stores each design as one record under its id, with its picture as a separate upload. Taking a
 * design out only sets a flag on the record. The lists of owned designs go through InClosetAsync,
 * which leaves flagged ones out, while lookups by id still find them. Changed is raised after the
 * record is written, so whoever reads again on hearing it gets the new state.
 */
using Moxaris.Assets;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Services.Model;
using Newtonsoft.Json;
using Document = Moxaris.CustomWearables.Model.Wearable;

namespace Moxaris.Closet;

/// <summary>
/// Keeps designs on this device, for those who have no account. They are in the closet until they are taken out; what wears them
/// then has them all the same.
/// </summary>
public sealed class LocalWearableService(IMoxarisS3Service files) : IWearableService
{
    private readonly LocalDiskDataRepository<LocalWearable> wearablesStorage = new("WearablesStorage", wearable => wearable.WearableId);

    /// <summary>The closet has something else than before.</summary>
    public event Action? Changed;

    public async Task<string?> CreateWearableAsync(Document wearable, byte[] icon, string? wearableId, bool isThriftable)
    {
        // A caller that gives the id again saves the same design; without one, each call makes a
        // new design.
        var id = string.IsNullOrEmpty(wearableId) ? Guid.NewGuid().ToString() : wearableId;
        var (now, template) = ((decimal)DateTimeOffset.UtcNow.ToUnixTimeSeconds(), wearable.TemplateId);
        // Read before the record is written, to keep the first time. A design saved at 100 and
        // again at 160 has Created 100 and LastModified 160; after the first save LastModified is
        // null.
        var former = await wearablesStorage.GetByIdAsync(id);
        // The picture is uploaded while the arguments are evaluated, so a failed upload throws
        // before any record is written. IsTakenOut isn't passed on from the former record, so the
        // new one counts as in the closet.
        await wearablesStorage.CreateAsync(new(id, former?.Created ?? now, former == null ? null : now, template, template, template,
            WearableService.GetCategoryFromId(template), await files.UploadObject(Path.Combine("Wearables", id + ".png"), icon),
            JsonConvert.SerializeObject(wearable), "local-user"));
        Changed?.Invoke();
        return id;
    }

    public async Task<Wearable?> GetWearableByIdAsync(string id) => (await wearablesStorage.GetByIdAsync(id))?.ToApiWearable();

    /// <summary>
    /// Keeps the order of the ids and drops unknown ones: for a, x, b without a design x, it gives
    /// a and b.
    /// </summary>
    public async Task<List<Wearable>> GetWearablesByIdsAsync(List<string> ids) =>
        [.. (await Task.WhenAll(ids.Select(GetWearableByIdAsync))).OfType<Wearable>()];

    public async Task<List<Wearable>> GetAllOwnedWearablesAsync() => [.. (await InClosetAsync()).Select(wearable => wearable.ToApiWearable())];

    public async Task<List<string>> GetAllOwnedWearableIds() => [.. (await InClosetAsync()).Select(wearable => wearable.WearableId)];

    public async Task PutAsync(string wearableId, bool isInCloset)
    {
        // An unknown id ends here, with nothing written and nobody told.
        if (await wearablesStorage.GetByIdAsync(wearableId) is not { } known) return;
        // The record stays whole, so putting the design back only needs the flag turned again.
        await wearablesStorage.UpdateAsync(known with { IsTakenOut = !isInCloset });
        Changed?.Invoke();
    }

    public void ClearCache() { }

    public Task<WearableThriftList?> GetThriftableWearbles(string userId)
    {
        CrashReporter.LogError("LocalWearableService current does not support GetThriftableWearables");
        return Task.FromResult<WearableThriftList?>(null);
    }

    private async Task<IEnumerable<LocalWearable>> InClosetAsync() => (await wearablesStorage.GetAllAsync()).Where(wearable => !wearable.IsTakenOut);

    /// <summary>A design as its file has it. Times are seconds since 1970.</summary>
    public sealed record LocalWearable(
        [property: JsonProperty("wearableId")] string WearableId,
        [property: JsonProperty("created")] decimal? Created,
        [property: JsonProperty("lastModified")] decimal? LastModified,
        [property: JsonProperty("fullAssetName")] string FullAssetName,
        [property: JsonProperty("displayName")] string DisplayName,
        [property: JsonProperty("baseAssetName")] string BaseAssetName,
        [property: JsonProperty("category")] string Category,
        [property: JsonProperty("iconUrl")] string IconUrl,
        [property: JsonProperty("wearableDefinition")] string WearableDefinition,
        [property: JsonProperty("createdBy")] string CreatedBy,
        [property: JsonProperty("takenOut", DefaultValueHandling = DefaultValueHandling.Ignore)] bool IsTakenOut = false)
    {
        /// <summary>The back end calls everything the same.</summary>
        public Wearable ToApiWearable() => JsonConvert.DeserializeObject<Wearable>(JsonConvert.SerializeObject(this))!;
    }
}
