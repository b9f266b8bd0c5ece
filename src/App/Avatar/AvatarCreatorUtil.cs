using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>Gives users their first avatar.</summary>
public static class AvatarCreatorUtil
{
    private static IAvatarService AvatarService => ServiceManager.Get<IAvatarService>() ?? throw new InvalidOperationException("There is no avatar service.");

    /// <summary>The avatar that everybody starts with.</summary>
    public static string DefaultAvatarDefinition { get; } = EmbeddedText.Read("DefaultAvatarDefinition.json")!;

    public static Task CreateDefaultAvatar() => CreateAvatar(DefaultAvatarDefinition);

    /// <summary>Takes the place of the avatar that the user may have. A text that is no definition gives the default one.</summary>
    /// <exception cref="HttpRequestException">Whether the user has one isn't known. A second one would hide it.</exception>
    public static async Task CreateAvatar(string avatarDefinition)
    {
        AvatarDefinition definition;
        try
        {
            definition = JsonConvert.DeserializeObject<AvatarDefinition>(avatarDefinition) ?? throw new JsonSerializationException("The text is empty.");
        }
        catch (JsonException exception)
        {
            CrashReporter.LogError("Cannot load, invalid avatar definition.");
            CrashReporter.LogHandledException(exception);
            definition = AvatarExtensions.DefaultDefinition();
        }
        if (await AvatarService.GetAvatarDefinitionAsync() != null) await AvatarService.UpdateAvatarAsync(definition);
        else if (AvatarService.IsUnanswered) throw new HttpRequestException("The user's avatar could not be read.");
        else await AvatarService.CreateAvatarAsync(definition);
    }
}
