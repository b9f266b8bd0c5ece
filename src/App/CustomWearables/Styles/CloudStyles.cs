/*
 * Keeps the user's styles in the cloud and empties the older store on this device into it. The
 * reading methods first await MigrateLocalState, so that their answer includes what has just been
 * moved; the writing ones go straight to the cloud service. Move does the transfer through
 * LocalStyleStore and removes local styles only after the cloud has taken them. The installer
 * registers the cloud service and this repository, with the name of the app state to empty.
 */
using Moxaris.Accounts;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.Services.Model;

namespace Moxaris.CustomWearables.Styles;

public sealed class StyleCloudSaveJsonSerializer : CloudJsonSerializer<Style>;

/// <summary>
/// Styles that the user keeps, in the cloud. Those that lie on this device from before are moved there with the first
/// reading.
/// </summary>
public sealed class RemoteStyleDataRepository(ICloudFeatureSaveService<Style> styleCloudSaveService, string storageId, MoxarisAppStateManager appStateManager)
    : IDataRepository<Style>
{
    /// <summary>
    /// The latest move, shared by readers: whoever comes while it runs awaits the same one instead
    /// of uploading the styles twice.
    /// </summary>
    private Task? moving;

    public async Task<int> GetCountAsync()
    {
        await MigrateLocalState();
        return await styleCloudSaveService.GetCountAsync();
    }

    public async Task<List<string>> GetIdsAsync()
    {
        await MigrateLocalState();
        return await styleCloudSaveService.GetIdsAsync();
    }

    public async Task<List<Style>> GetAllAsync()
    {
        await MigrateLocalState();
        return await styleCloudSaveService.GetAllAsync();
    }

    public async Task<Style?> GetByIdAsync(string id)
    {
        await MigrateLocalState();
        return await styleCloudSaveService.GetByIdAsync(id);
    }

    /// <summary>
    /// The copy has been through JSON, so it is sent under the id that it has when it is read back,
    /// not under that of the finer colours in memory.
    /// </summary>
    public Task<Style?> CreateAsync(Style style) => styleCloudSaveService.CreateAsync(style.AsStored());

    public Task<List<Style>?> BatchCreateAsync(List<Style> styles) => styleCloudSaveService.BatchCreateAsync(styles.ConvertAll(style => style.AsStored()));

    public Task<Style?> UpdateAsync(Style style) => styleCloudSaveService.UpdateAsync(style.AsStored());

    public Task<List<Style>?> BatchUpdateAsync(List<Style> styles) => styleCloudSaveService.BatchUpdateAsync(styles.ConvertAll(style => style.AsStored()));

    public Task<bool> DeleteAsync(string id) => styleCloudSaveService.DeleteAsync(id);

    public Task<bool> BatchDeleteAsync(List<string> ids) => styleCloudSaveService.BatchDeleteAsync(ids);

    public Task<bool> DeleteAllAsync() => styleCloudSaveService.DeleteAllAsync();

    private Task MigrateLocalState()
    {
        // A finished move isn't the last word: while the state is still there, after a failure or
        // with unreadable styles, the next reading starts another. Without the state there is
        // nothing to do.
        if (moving is not { IsCompleted: false }) moving = appStateManager.HasState(storageId) ? Move() : Task.CompletedTask;
        return moving;
    }

    /// <summary>What can't be read stays on the device, and so does everything while the cloud doesn't answer.</summary>
    private async Task Move()
    {
        try
        {
            var store = new LocalStyleStore(storageId, appStateManager);
            var styles = await store.Kept.ReadAsync();
            // Null means that the cloud didn't take them. Leaving here keeps the local styles for
            // the next attempt.
            if (styles.Count == 0 || await styleCloudSaveService.BatchCreateAsync(styles) == null) return;
            // Kept is read again after the upload, and what wasn't uploaded remains. Of a, b and c
            // with c unreadable, only c is left; the next move then reads no styles and ends
            // early.
            var left = store.Kept.styles.ExceptBy(styles.Select(style => style.Id), entry => entry.Key).ToDictionary();
            if (left.Count == 0) store.Forget();
            else store.Replace(new() { styles = left });
        }
        catch (Exception exception)
        {
            // Caught here, so that a failed move doesn't keep the awaiting reader from asking the
            // cloud.
            CrashReporter.LogHandledException(new CloudSaveException("Failed to migrate local state", exception));
        }
    }
}

[AutoResolve(2)]
public sealed class StyleServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(() => new CloudFeatureSaveService<Style>(
            GameFeature.GameFeatureTypeEnum.UgcStyles, ServiceManager.Need<IAccountService>(),
            new StyleCloudSaveJsonSerializer(), null, style => style.Id))
                .As<ICloudFeatureSaveService<Style>>();
        builder.Register<RemoteStyleDataRepository>().As<IDataRepository<Style>>().WithParameter(StyleServiceStates.CustomStyle);
    }
}
