using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>Gives users their first avatar, and new looks theirs.</summary>
public static class AvatarCreatorUtil
{
    private static IAvatarService AvatarService => ServiceManager.Need<IAvatarService>();

    /// <summary>The avatar that everybody starts with.</summary>
    public static string DefaultAvatarDefinition { get; } = EmbeddedText.Read("DefaultAvatarDefinition.json")!;

    /// <summary>False, and nothing changes, when the user has an avatar.</summary>
    public static async Task<bool> CreateDefaultAvatar()
    {
        if (await AvatarService.GetAvatarDefinitionAsync() != null) return false;
        await AvatarService.CreateAvatarAsync(AvatarExtensions.DeserializeDefinition(DefaultAvatarDefinition));
        return true;
    }

    /// <summary>Takes the place of the avatar that the user may have. A text that is no definition gives the default one to who has none.</summary>
    public static async Task CreateAvatar(string avatarDefinition)
    {
        var definition = Read(avatarDefinition);
        if (await AvatarService.GetAvatarDefinitionAsync() == null) await AvatarService.CreateAvatarAsync(definition ?? AvatarExtensions.DefaultDefinition());
        else if (definition != null) await AvatarService.UpdateAvatarAsync(definition);
    }

    /// <summary>What a new look begins with: the user's avatar without clothes, make-up and tattoos.</summary>
    /// <param name="alive">The same avatar, with changes that may still be on their way to be stored.</param>
    public static async Task<string> GetPersistentAvatarDefinition(AvatarDefinition? alive = null) => JsonConvert.SerializeObject(
        AvatarDefinitionFilter.FilterNonPersistentAttributes(
            alive ?? await AvatarService.GetAvatarDefinitionAsync() ?? AvatarExtensions.DefaultDefinition()));

    private static AvatarDefinition? Read(string avatarDefinition)
    {
        try
        {
            return JsonConvert.DeserializeObject<AvatarDefinition>(avatarDefinition) ?? throw new JsonSerializationException("The text is empty.");
        }
        catch (JsonException exception)
        {
            CrashReporter.LogError("Cannot load, invalid avatar definition.");
            CrashReporter.LogHandledException(exception);
            return null;
        }
    }
}
