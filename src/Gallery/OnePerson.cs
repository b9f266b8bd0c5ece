using Moxaris.Components.Avatars;

namespace Moxaris.Gallery;

/// <summary>The user of scenes that show the own avatar. Nothing is stored.</summary>
internal sealed class OnePerson : IAvatarService
{
    public Task CreateAvatarAsync(AvatarDefinition avatarDefinition) => Task.CompletedTask;

    public Task<AvatarDefinition?> GetAvatarDefinitionAsync() => Task.FromResult<AvatarDefinition?>(People.All[3]);

    public Task UpdateAvatarAsync(AvatarDefinition avatarDefinition) => Task.CompletedTask;
}
