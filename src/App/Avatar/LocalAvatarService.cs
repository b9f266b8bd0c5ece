/*
 * Stores avatar definitions in a local disk repository, each under a generated id. Callers see a
 * single avatar: reading and updating both take the first record the repository lists, and
 * creation happens on demand when there is none.
 */
using Moxaris.Components.DataRepositoryFramework;

namespace Moxaris.Components.Avatars;

/// <summary>Keeps the avatar on this device, for those who have no account.</summary>
public sealed class LocalAvatarService : IAvatarService
{
    private readonly LocalDiskDataRepository<LocalAvatar> storage = new("UnifiedAvatars", avatar => avatar.id);

    /// <summary>
    /// Adds a record under a new id and replaces nothing. To change the avatar there is, use
    /// UpdateAvatarAsync.
    /// </summary>
    public Task CreateAvatarAsync(AvatarDefinition avatarDefinition) => storage.CreateAsync(new(Guid.NewGuid().ToString(), avatarDefinition));

    public Task CreateAvatarAsync(string species)
    {
        var definition = AvatarExtensions.DefaultDefinition();
        definition.Species = species;
        return CreateAvatarAsync(definition);
    }

    /// <summary>
    /// With no records, FirstOrDefault gives a default struct whose definition is null, so the
    /// result is null.
    /// </summary>
    public async Task<AvatarDefinition?> GetAvatarDefinitionAsync() => (await storage.GetAllAsync()).FirstOrDefault().definition;

    public async Task<AvatarDefinition?> GetOrCreateAvatarAsync(string species)
    {
        if (await storage.GetCountAsync() == 0) await CreateAvatarAsync(species);
        return await GetAvatarDefinitionAsync();
    }

    public async Task UpdateAvatarAsync(AvatarDefinition avatarDefinition)
    {
        // The new definition goes under the existing id, so the record is replaced. Without a
        // record, the update creates one.
        if ((await storage.GetIdsAsync()).FirstOrDefault() is { } id) await storage.UpdateAsync(new(id, avatarDefinition));
        else await CreateAvatarAsync(avatarDefinition);
    }

    /// <summary>As its file has it.</summary>
    public readonly record struct LocalAvatar(string id, AvatarDefinition definition);
}
