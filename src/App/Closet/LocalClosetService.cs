/*
 * Answers as a closet without bought pieces or rewards. Putting in, taking out and the change
 * event are handed to the LocalWearableService, which holds the designs. Without one, changes end
 * at once and have no effect.
 */
using Moxaris.Services.Model;

namespace Moxaris.Closet;

/// <summary>For those who have no account: they own what everybody does, and what they designed.</summary>
/// <param name="designs">Null where nobody designs anything.</param>
public sealed class LocalClosetService(LocalWearableService? designs = null) : IClosetService
{
    public event Action? Changed
    {
        add => designs?.Changed += value;
        remove => designs?.Changed -= value;
    }

    public Task<List<string?>> GetOwnedNftGuids() => Task.FromResult<List<string?>>([]);

    public Task<List<IClosetService.NftInfo>> GetOwnedNftInfo() => Task.FromResult<List<IClosetService.NftInfo>>([]);

    public Task<List<IClosetService.UnlockablesInfo>> GetOwnedUnlockablesInfo() => Task.FromResult<List<IClosetService.UnlockablesInfo>>([]);

    /// <summary>
    /// Null rather than an empty closet: the designs are listed by LocalWearableService from its
    /// own storage.
    /// </summary>
    public Task<ClosetItemResponse?> GetClosetItems() => Task.FromResult<ClosetItemResponse?>(null);

    public Task AddWearableToCloset(string? wearableId, string? fullAssetName) => Put(wearableId, isInCloset: true);

    public Task AddWearableToCloset(string? wearableId, string? fullAssetName, string? createdBy) => Put(wearableId, isInCloset: true);

    public Task RemoveWearableFromCloset(string? wearableId, string? fullAssetName, string? createdBy) => Put(wearableId, isInCloset: false);

    public void Forget() { }

    /// <summary>
    /// A missing id becomes an empty one. PutAsync ignores an id that it has no design for, and
    /// raises no event then.
    /// </summary>
    private Task Put(string? wearableId, bool isInCloset) => designs?.PutAsync(wearableId ?? "", isInCloset) ?? Task.CompletedTask;
}
