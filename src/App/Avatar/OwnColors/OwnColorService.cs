using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Content;
using Moxaris.Engine.Assets;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>
/// The colours of one kind that an avatar can have: the user's own, behind a flag, and those that come with the app. What
/// the catalogues hold never waits for the cloud.
/// </summary>
public abstract class OwnColorService<TRecord, TColor>(
    FeatureManager featureManager, string flag, IDataRepository<TRecord> repository, IAvatarDnaAssetMetadataProvider dnaAssetMetadataProvider,
    AvatarDnaAssetType presets, Func<TRecord, string?> idOf) where TRecord : class
{
    private readonly HandleCache<string, TColor> loaded = new();
    private int changes;

    /// <summary>A colour of the user's own is another one now: whoever wears it loads it again.</summary>
    public event Action<string>? Changed;

    protected IDataRepository<TRecord> Repository => repository;

    private bool AllowsOwn => featureManager.IsFeatureEnabled(flag);

    public Task InitializeAsync() => PresetIds();

    /// <summary>The user's own first.</summary>
    public async Task<List<string>> GetAllIdsAsync()
    {
        var own = await OwnIds();
        return [.. own, .. await PresetIds()];
    }

    public async Task<bool> CheckIsCustomAsync(string id) => !IsBuiltIn(id) && (await OwnIds()).Contains(id);

    public Task<bool> DeleteAllCustomAsync() => repository.DeleteAllAsync();

    protected async Task<List<string>> OwnIds() => AllowsOwn ? await repository.GetIdsAsync() : [];

    protected async Task<List<string>> PresetIds() =>
        [.. (await dnaAssetMetadataProvider.GetDnaAssetsForTypeAsync(presets)).Select(record => record.AssetAddress).OfType<string>()];

    /// <returns>The record as it is stored, with its id; null when it couldn't be, or nobody may have own colours.</returns>
    protected async Task<TRecord?> Store(TRecord record)
    {
        if (!AllowsOwn) return null;
        if (idOf(record) is not { Length: > 0 } id || !(await OwnIds()).Contains(id)) return await repository.CreateAsync(record);
        var stored = await repository.UpdateAsync(record);
        if (stored != null) Forget(id);
        return stored;
    }

    protected async Task<bool> Delete(string id)
    {
        var isDeleted = await repository.DeleteAsync(id);
        if (isDeleted) Forget(id);
        return isDeleted;
    }

    /// <summary>The record of an own colour, or null.</summary>
    protected async Task<TRecord?> OwnRecord(string id) => AllowsOwn ? await repository.GetByIdAsync(id) : null;

    /// <summary>A reference for the caller. Empty when the colour can't be had now.</summary>
    protected async Task<Ref<TColor>> Load(string id)
    {
        if (loaded.TryGetNewReference(id, out var known)) return known;
        var before = changes;
        var color = await LoadAnew(id);
        // It may be another one by now.
        if (before == changes) loaded.CacheHandle(id, color);
        return color;
    }

    protected abstract Task<Ref<TColor>> LoadBuiltIn(string id);

    protected abstract Ref<TColor> Make(TRecord record);

    private async Task<Ref<TColor>> LoadAnew(string id) =>
        !IsBuiltIn(id) && await OwnRecord(id) is { } record ? Make(record) : await LoadBuiltIn(id);

    private static bool IsBuiltIn(string id) => AssetCatalogs.Find(id).Count > 0;

    private void Forget(string id)
    {
        changes++;
        loaded.Release(id);
        Changed?.Invoke(id);
    }
}
