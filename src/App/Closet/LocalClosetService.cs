using Moxaris.Services.Model;

namespace Moxaris.Closet;

/// <summary>For those who have no account: they own what everybody does.</summary>
public sealed class LocalClosetService : IClosetService
{
    public Task<List<string?>> GetOwnedNftGuids() => Task.FromResult<List<string?>>([]);

    public Task<List<IClosetService.NftInfo>> GetOwnedNftInfo() => Task.FromResult<List<IClosetService.NftInfo>>([]);

    public Task<List<IClosetService.UnlockablesInfo>> GetOwnedUnlockablesInfo() => Task.FromResult<List<IClosetService.UnlockablesInfo>>([]);

    public Task<ClosetItemResponse?> GetClosetItems() => Task.FromResult<ClosetItemResponse?>(null);

    public Task AddWearableToCloset(string? wearableId, string? fullAssetName) => Task.CompletedTask;

    public Task AddWearableToCloset(string? wearableId, string? fullAssetName, string? createdBy) => Task.CompletedTask;

    public Task RemoveWearableFromCloset(string? wearableId, string? fullAssetName, string? createdBy) => Task.CompletedTask;

    public void Forget() { }
}
