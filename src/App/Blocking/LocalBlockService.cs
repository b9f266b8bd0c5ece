/*
 * Keeps a set of names in the app state, and uses each name where the interface speaks of a user
 * id. Both changes go through Change, which stores a new set and then rebuilds the cache from it.
 * The cache is only a view of the stored names.
 */
using Moxaris.Social;

namespace Moxaris.Blocking;

/// <summary>Blocks people by their names, on this device alone.</summary>
public sealed class LocalBlockService : IBlockService
{
    private const string BlockedUsers = "BlockedUsers";

    private readonly MoxarisAppStateManager states;

    public LocalBlockService(MoxarisAppStateManager states)
    {
        this.states = states;
        Refresh();
    }

    public List<UserInfo> BlockedUsersCache { get; private set; } = [];

    public bool IsListKnown => true;

    /// <summary>
    /// Null means that nothing was ever stored, an empty set that everybody was unblocked again.
    /// GetBlockedUsersAsync passes this difference on.
    /// </summary>
    private HashSet<string>? Stored => states.HasState(BlockedUsers) ? states.GetState<HashSet<string>>(BlockedUsers) : null;

    public Task AwaitApiInitialization() => throw new NotImplementedException();

    public Task<bool> BlockUserAsync(string userId) => Change(names => names.Add(userId));

    public Task<bool> UnblockUserAsync(string userId) => Change(names => names.Remove(userId));

    public Task<List<UserInfo>?> GetBlockedUsersAsync()
    {
        Refresh();
        return Task.FromResult(Stored == null ? null : BlockedUsersCache);
    }

    public Task<bool> IsUserBlockedAsync(string userId) => Task.FromResult(Stored?.Contains(userId) == true);

    private Task<bool> Change(Func<HashSet<string>, bool> change)
    {
        var names = new HashSet<string>(Stored ?? []);
        if (change(names))
        {
            states.SetPermanentState(BlockedUsers, names);
            // The feed drops its posts then, and loads them anew.
            states.RemoveState(StateNames.SocialFeedsVisited);
            Refresh();
        }
        // True also when nothing changed, as for a name blocked twice; then nothing is written and
        // the feed keeps its posts.
        return Task.FromResult(true);
    }

    private void Refresh() => BlockedUsersCache = [.. (Stored ?? []).Select(name => new UserInfo(name, ""))];
}
