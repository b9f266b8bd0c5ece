/*
 * Follows blocked names from the device to the back end. Names are first stored locally in the
 * app's state, then the migration sends them through a BlockService, and new services show what
 * was really stored. The same service then has to keep its order under overlapping calls and its
 * knowledge when reading fails.
 */
using Moxaris.Accounts;
using Moxaris.App.Tests.Accounts;
using Moxaris.Api.Graph;
using Moxaris.Blocking;
using Moxaris.Services.Api;
using Moxaris.Social;

namespace Moxaris.App.Tests.Social;

public sealed class BlockingTests : SignedInTest
{
    private static MoxarisAppStateManager States => ServiceManager.Need<MoxarisAppStateManager>();

    /// <summary>
    /// Each read makes a new service that remembers nothing yet, while the state manager and the
    /// account are shared.
    /// </summary>
    private static BlockService NewService => new(Account, new SocialUserApi(ServiceManager.Get<SocialApiConfiguration>()), States);

    [Fact]
    public void Names_blocked_on_this_device_are_known_from_the_start_and_reach_the_back_end_once()
    {
        Run(SignIn("+14155550180"));
        Run(Account.SetUsername("tiresome"));
        var tiresome = Run(Account.GetUserId());
        Run(SignIn("+14155550181"));

        Run(new LocalBlockService(States).BlockUserAsync("tiresome"));
        // Nobody has this name, so the migration can't find an id for it and must still finish
        // with the other one.
        Run(new LocalBlockService(States).BlockUserAsync("long_gone"));
        Assert.Equal(["tiresome", "long_gone"], new LocalBlockService(States).BlockedUsersCache.Select(user => user.Username!));

        var service = NewService;
        ConsumerGQLService? profiles = null;
        // Starts while there is no profile service. The lambda reads the variable anew, so the
        // migration can go on once it is set below.
        var migration = BlockServiceLocalToBackendMigration.AttemptMigration(States, Account, service, () => profiles);
        profiles = new(OperationFileImporter.FromAssembly(), Account);
        Run(migration);
        Assert.Equal([new UserInfo("tiresome", tiresome)], NewService is var anew && Run(anew.GetBlockedUsersAsync()) is { } blocked ? blocked : []);
        Assert.Equal(["tiresome"], States.GetState<BlockServiceLocalToBackendMigration.BlockedUsersMigrationState>("BlockedUsersMigration")!.MigratedUsernames);
        Assert.True(Run(service.IsUserBlockedAsync(tiresome!)));
        // Calls 0 to 8 overlap and the last is even, an unblocking. The end is right only if the
        // service keeps their order.
        Run(Task.WhenAll(Enumerable.Range(0, 9).Select(i => i % 2 == 0 ? service.UnblockUserAsync(tiresome!) : service.BlockUserAsync(tiresome!))));
        Assert.False(Run(service.IsUserBlockedAsync(tiresome!)));

        // With reading cut off, the answers below have to come from what the service remembers of
        // its own changes.
        using var web = Interference.CutOff(request => request.Method == HttpMethod.Get);
        Assert.True(Run(service.BlockUserAsync(tiresome!)));
        Assert.True(Run(service.IsUserBlockedAsync(tiresome!)));
        Assert.True(Run(service.UnblockUserAsync(tiresome!)));
        Assert.False(Run(service.IsUserBlockedAsync(tiresome!)));
    }
}
