using Moxaris.Accounts;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using Moxaris.Social;

namespace Moxaris.Closet;

/// <summary>
/// What the user owns: bought pieces and earned rewards by their guids, designs by their ids. A closet that can't be read is
/// an error, never an empty one.
/// </summary>
public interface IClosetService
{
    public readonly record struct NftInfo(string? Guid, int? Id);

    public readonly record struct UnlockablesInfo(string? Guid, string? Id);

    /// <summary>It has something else than before: after a change, for another user, or when that was found on reading. Lists of clothes join it.</summary>
    event Action? Changed;

    /// <summary>Ends when the back end has answered to all that is being put in or taken out.</summary>
    Task Answered => Task.CompletedTask;

    Task<List<string?>> GetOwnedNftGuids();

    Task<List<NftInfo>> GetOwnedNftInfo();

    /// <summary>The rewards that were claimed.</summary>
    Task<List<UnlockablesInfo>> GetOwnedUnlockablesInfo();

    Task<ClosetItemResponse?> GetClosetItems();

    Task AddWearableToCloset(string? wearableId, string? fullAssetName);

    Task AddWearableToCloset(string? wearableId, string? fullAssetName, string? createdBy);

    Task RemoveWearableFromCloset(string? wearableId, string? fullAssetName, string? createdBy);

    /// <summary>Something may have come into the closet in another way, such as a claimed reward: the next list asks anew.</summary>
    void Forget();
}

/// <summary>Keeps it on the back end. An answer counts for ten seconds, until something changes.</summary>
public sealed class ClosetService : IClosetService
{
    private const string Reward = "REWARD";
    private const int SecondsToSaveValidCache = 10;

    private readonly IAccountService accountService;
    private readonly IClosetApi closetApi;
    private readonly TimeProvider time;
    private readonly ChangesInOrder changes = new();
    private Task<ClosetItemResponse>? lastRead;
    private long readAt;

    /// <summary>What it had when it was last read. Null when everybody has been told since that this is no longer so.</summary>
    private HashSet<string?>? known;

    public ClosetService(IAccountService accountService, IClosetApi closetApi, TimeProvider? time = null)
    {
        (this.accountService, this.closetApi, this.time) = (accountService, closetApi, time ?? TimeProvider.System);
        accountService.UserChanged += TellChange;
    }

    public event Action? Changed;

    public Task Answered => changes.Answered;

    public static int? ToNullableInt(string? str) => int.TryParse(str, System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : null;

    public async Task<List<string?>> GetOwnedNftGuids() => [.. (await Read()).Nfts!.Select(item => item.Guid)];

    public async Task<List<IClosetService.NftInfo>> GetOwnedNftInfo() =>
        [.. (await Read()).Nfts!.Select(item => new IClosetService.NftInfo(item.Guid, ToNullableInt(item.NftId)))];

    public async Task<List<IClosetService.UnlockablesInfo>> GetOwnedUnlockablesInfo() =>
        [.. (await Read()).Nfts!.Where(item => item.NftId == Reward).Select(item => new IClosetService.UnlockablesInfo(item.Guid, item.NftId))];

    public async Task<ClosetItemResponse?> GetClosetItems() => await Read();

    public async Task AddWearableToCloset(string? wearableId, string? fullAssetName) =>
        await AddWearableToCloset(wearableId, fullAssetName, await accountService.GetSignedInUserId());

    public Task AddWearableToCloset(string? wearableId, string? fullAssetName, string? createdBy) =>
        Change(ClosetUpdateClosetUpdates.OpEnum.Deposit, wearableId, fullAssetName, createdBy);

    public Task RemoveWearableFromCloset(string? wearableId, string? fullAssetName, string? createdBy) =>
        Change(ClosetUpdateClosetUpdates.OpEnum.Withdraw, wearableId, fullAssetName, createdBy);

    /// <summary>Also an answer that is on its way: it may be from before the change.</summary>
    public void Forget() => lastRead = null;

    private async Task<ClosetItemResponse> Read()
    {
        while (true)
        {
            if (lastRead is null or { IsFaulted: true } or { IsCanceled: true }
                || (lastRead.IsCompleted && time.GetElapsedTime(readAt).TotalSeconds >= SecondsToSaveValidCache))
                lastRead = Fetch();
            var read = lastRead;
            var items = await read;
            if (read != lastRead) continue;
            var content = items.Nfts!.Select(item => item.Guid).Concat(items.Wearables!.Select(item => item.WearableId)).ToHashSet();
            var isOther = known?.SetEquals(content) == false;
            known = content;
            if (isOther) Changed?.Invoke();
            return items;
        }
    }

    private async Task<ClosetItemResponse> Fetch()
    {
        var items = await closetApi.GetClosetAsync(await accountService.GetSignedInUserId()) ?? new();
        (items.Nfts, items.Wearables) = (items.Nfts ?? [], items.Wearables ?? []);
        readAt = time.GetTimestamp();
        return items;
    }

    private async Task Change(ClosetUpdateClosetUpdates.OpEnum operation, string? wearableId, string? fullAssetName, string? createdBy)
    {
        // Somebody else may have signed in when its turn comes.
        var owner = await accountService.GetSignedInUserId();
        await changes.Run(wearableId, async () =>
        {
            var update = new ClosetUpdate([new(operation, new(wearables: new(wearableId, fullAssetName, createdBy)))]);
            try
            {
                await LostAnswer.Replace(() => closetApi.UpdateClosetAsync(update, owner), async () =>
                    (await Fetch()).Wearables!.Exists(item => item.WearableId == wearableId) == (operation == ClosetUpdateClosetUpdates.OpEnum.Deposit));
                TellChange();
                return true;
            }
            catch
            {
                // It may have arrived all the same.
                Forget();
                throw;
            }
        });
    }

    private void TellChange()
    {
        Forget();
        known = null;
        Changed?.Invoke();
    }
}

[AutoResolve(22)]
public sealed class ClosetServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register(() => new ClosetApi(ServiceManager.TryGet<SocialApiConfiguration>())).As<IClosetApi>();
        builder.Register<ClosetService>().As<IClosetService>();
    }
}
