using Moxaris.Apps;

namespace Moxaris.Blocking;

/// <summary>Whom lists leave out now: people are known by their ids, or by their names when only this device has blocked them.</summary>
public sealed class BlockedPeople
{
    private readonly bool byId = FeatureManager.IsOn(TavrelFeatureFlags.BackendBlocking);
    private readonly HashSet<string?> blocked;

    public BlockedPeople() => blocked = [.. ServiceManager.TryGet<IBlockService>()?.BlockedUsersCache.Select(user => byId ? user.UserId : user.Username) ?? []];

    public bool Include(string? userId, string? username) => blocked.Contains(byId ? userId : username);
}
