using Moxaris.Accounts;
using Moxaris.Components.Avatars.Context;
using Moxaris.Engine.Files;

namespace Moxaris.CustomWearables.Service;

/// <summary>Which patterns of this device are in the cloud by now.</summary>
[Stored("CustomPatternMigrationState")]
public sealed class CustomPatternMigrationState
{
    public HashSet<string> migratedPatternIds = [];
}

/// <summary>
/// Brings patterns that lie only on this device to the cloud, each once. What doesn't arrive is tried again with the next start.
/// The device keeps its copies.
/// </summary>
public static class CustomPatternLocalToCloudMigration
{
    private static Task migration = Task.CompletedTask;

    static CustomPatternLocalToCloudMigration() => ProcessStatics.OnReset(() => migration = Task.CompletedTask);

    /// <summary>Whether or not all of them arrived.</summary>
    public static bool MigrationIsCompleted() => migration.IsCompleted;

    public static Task TryMigrationProcess(MoxarisAppStateManager appStateManager, ICustomPatternService remoteService, IAccountService accountService) =>
        migration = MigrateAsync(appStateManager, remoteService, accountService, ServiceManager.Ended);

    /// <param name="ended">The app is reloaded, and a run of its own begins there.</param>
    private static async Task MigrateAsync(MoxarisAppStateManager states, ICustomPatternService cloud, IAccountService account, CancellationToken ended)
    {
        await Waits.Until(() => account.IsUserSignedIn(), ended);
        var device = new CustomPatternLocalLoaderService(new());
        var state = states.GetState<CustomPatternMigrationState>(StateNames.CustomPatternsMigration);
        if (state == null) Keep(state = new());
        foreach (var id in await device.GetAllCustomPatternIdsAsync())
        {
            if (state.migratedPatternIds.Contains(id)) continue;
            using var picture = await device.LoadCustomPatternTextureAsync(id);
            if (picture.Item is not { } texture) continue;
            var stored = await cloud.CreateOrUpdateCustomPatternAsync(texture, await device.LoadCustomPatternAsync(id), id);
            var isThere = stored == id && await cloud.DoesCustomPatternExistAsync(id);
            if (ended.IsCancellationRequested) return;
            if (!isThere) continue;
            state.migratedPatternIds.Add(id);
            Keep(state);
        }

        void Keep(CustomPatternMigrationState current) => states.SetPermanentState(StateNames.CustomPatternsMigration, current);
    }
}
