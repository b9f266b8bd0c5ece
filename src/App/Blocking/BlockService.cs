using Moxaris.Accounts;
using Moxaris.Services.Api;
using Moxaris.Social;

namespace Moxaris.Blocking;

/// <summary>Whom the user doesn't want to see. Users are named by their id; on this device alone, by their name.</summary>
public interface IBlockService
{
    /// <summary>What is known now, without asking.</summary>
    List<UserInfo> BlockedUsersCache { get; }

    /// <summary>Ends once somebody is signed in.</summary>
    Task AwaitApiInitialization();

    Task<bool> BlockUserAsync(string userId);

    Task<bool> UnblockUserAsync(string userId);

    /// <summary>False until the list could be had, at first and after each change.</summary>
    bool IsListKnown { get; }

    /// <summary>Null when nobody was ever blocked on this device.</summary>
    Task<List<UserInfo>?> GetBlockedUsersAsync();

    Task<bool> IsUserBlockedAsync(string userId);
}

/// <summary>Blocks people on the back end. A request that fails fails the call; a list that can't be had is the last one.</summary>
public sealed class BlockService : IBlockService
{
    private const string Block = "BLOCK";
    private const string Unblock = "UNBLOCK";
    private const string BothDirections = "BOTH";

    private readonly IAccountService accountService;
    private readonly ISocialUserApi socialUserApi;
    private readonly MoxarisAppStateManager states;
    private readonly ChangesInOrder changes = new();

    /// <summary>Counts what makes a list on its way out of date.</summary>
    private int version;

    public BlockService(IAccountService accountService, ISocialUserApi socialUserApi, MoxarisAppStateManager states)
    {
        (this.accountService, this.socialUserApi, this.states) = (accountService, socialUserApi, states);
        accountService.UserChanged += Forget;
        GetBlockedUsersAsync().Forget();
    }

    public List<UserInfo> BlockedUsersCache { get; private set; } = [];

    public bool IsListKnown { get; private set; }

    public Task AwaitApiInitialization() => accountService.UntilSignedIn();

    public Task<bool> BlockUserAsync(string userId) => Change(userId, Block);

    public Task<bool> UnblockUserAsync(string userId) => Change(userId, Unblock);

    public async Task<List<UserInfo>?> GetBlockedUsersAsync()
    {
        // The question could overtake them.
        await changes.Answered;
        var asked = version;
        try
        {
            await AwaitApiInitialization();
            // An older list that comes late would undo what was changed since.
            if (await ReadList() is { } users && asked == version) (BlockedUsersCache, IsListKnown) = (users, true);
        }
        catch (OperationCanceledException)
        {
            // Nobody signed in before the services ended.
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        return BlockedUsersCache;
    }

    public Task<bool> IsUserBlockedAsync(string userId) => Task.FromResult(BlockedUsersCache.Exists(user => user.HasUserId && user.UserId == userId));

    private async Task<List<UserInfo>?> ReadList() =>
        (await socialUserApi.GetBidirectionalBlockingAsync(await accountService.GetUserId(), BothDirections))
            ?.BlockedUsers?.ConvertAll(user => new UserInfo(user.Username, user.UserId));

    private Task<bool> Change(string userId, string type) => changes.Run(userId, async () =>
    {
        var isChanged = await LostAnswer.Replace(
            async () => (await socialUserApi.BlockUserAsync(userId, type))?.BlockedUserId == userId,
            async () => (await ReadList())?.Exists(user => user.UserId == userId) == (type == Block));
        if (!isChanged) return false;
        // It holds from now on, also when the list, which has the names, comes late or not at all.
        version++;
        var others = BlockedUsersCache.Where(user => user.UserId != userId);
        (BlockedUsersCache, IsListKnown) = (type == Block ? [.. others, new("", userId)] : [.. others], false);
        GetBlockedUsersAsync().Forget();
        // The feed drops its posts then, and loads them anew.
        states.RemoveState(StateNames.SocialFeedsVisited);
        return true;
    });

    private void Forget()
    {
        version++;
        (BlockedUsersCache, IsListKnown) = ([], false);
        GetBlockedUsersAsync().Forget();
    }
}
