/*
 * Carries the names blocked on this device over to the back end, which blocks by id.
 * AttemptMigration waits for the sign-in and the profile service, reads the names through
 * LocalBlockService, and has BlockUserByUsernameOnBackend find and block each one. The names that
 * succeeded are stored as its own state. The local list isn't changed, so that record is what
 * keeps a later run from sending the same people again.
 */
using Moxaris.Accounts;
using Moxaris.Engine.Files;

namespace Moxaris.Blocking;

/// <summary>Blocks on the back end, once, whom the user had blocked on this device.</summary>
public static class BlockServiceLocalToBackendMigration
{
    private const string State = "BlockedUsersMigration";

    private static bool isMigrating;

    static BlockServiceLocalToBackendMigration() => ProcessStatics.OnReset(() => isMigrating = false);

    [Stored("BlockedUsersMigrationState")]
    public sealed class BlockedUsersMigrationState
    {
        public HashSet<string> MigratedUsernames = [];
    }

    public static bool IsMigrating() => isMigrating;

    /// <summary>Whoever couldn't be blocked is tried again at the next start.</summary>
    public static async Task AttemptMigration(
        MoxarisAppStateManager appStateManager, IAccountService accountService, IBlockService backendBlockService, Func<IConsumerGQLService?> gqlService)
    {
        isMigrating = true;
        try
        {
            await accountService.UntilSignedIn();
            // At a start it comes after the sign-in.
            await Waits.Until(() => gqlService() != null, ServiceManager.Ended);
            var state = new BlockedUsersMigrationState();
            // A copy, so the loop adds nothing to the set inside the state it was given. With A
            // and B blocked here and A on record, only B is looked up.
            if (appStateManager.HasState(State)) state.MigratedUsernames = [.. appStateManager.GetState<BlockedUsersMigrationState>(State)!.MigratedUsernames];
            foreach (var user in await new LocalBlockService(appStateManager).GetBlockedUsersAsync() ?? [])
            {
                if (state.MigratedUsernames.Contains(user.Username!)
                    || !await BlockUserByUsernameOnBackend(user.Username!, backendBlockService, gqlService)) continue;
                state.MigratedUsernames.Add(user.Username!);
            }
            // Written once, after the loop: a run that is cut off earlier leaves the former
            // record, and its names are asked for again.
            appStateManager.SetPermanentState(State, state);
        }
        finally
        {
            isMigrating = false;
        }
    }

    private static async Task<bool> BlockUserByUsernameOnBackend(string username, IBlockService backendBlockService, Func<IConsumerGQLService?> gqlService)
    {
        try
        {
            // An unknown name and a profile without an id give false, like a refused block, so the
            // name stays off the record.
            return await gqlService()!.GetUserProfile(username, "") is { sub: { } id } && await backendBlockService.BlockUserAsync(id);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return false;
        }
    }
}
