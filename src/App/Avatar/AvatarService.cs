using Moxaris.Accounts;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Components.Avatars;

/// <summary>Keeps the signed-in user's avatar.</summary>
public interface IAvatarService
{
    Task CreateAvatarAsync(AvatarDefinition avatarDefinition);

    /// <summary>Null when the user has none.</summary>
    Task<AvatarDefinition?> GetAvatarDefinitionAsync();

    Task UpdateAvatarAsync(AvatarDefinition avatarDefinition);

    /// <summary>The last reading failed: whether the user has an avatar isn't known.</summary>
    bool IsUnanswered { get; }
}

public static class AvatarServiceEvents
{
    /// <summary>Carries each definition that goes to or comes from the back end.</summary>
    public static readonly string SyncAvatarCloudDefinition = "SyncAvatarCloudDefinition";
}

public static class AvatarUtils
{
    public static Avatar.GenderEnum ConvertFromStringToAvatarGender(string? gender) => gender == "male" ? Avatar.GenderEnum.Male : Avatar.GenderEnum.Female;
}

/// <summary>Keeps it on the back end. What was read is kept for as long as the user is signed in.</summary>
public sealed class AvatarService(IAccountService account) : IAvatarService
{
    private readonly AvatarApi avatarClient = new();
    private Completion<AvatarDefinition?>? loading;
    private Avatar? loadedAvatar;

    public bool IsUnanswered { get; private set; }

    private AvatarDefinition? LoadedDefinition { get; set; }

    private Avatar? LoadedAvatar
    {
        set
        {
            loadedAvatar = value;
            if (string.IsNullOrEmpty(value?.Definition)) return;
            try
            {
                LoadedDefinition = Newtonsoft.Json.JsonConvert.DeserializeObject<AvatarDefinition>(value.Definition);
            }
            catch (Newtonsoft.Json.JsonException exception)
            {
                CrashReporter.LogError($"Error deserializing Avatar Definition: {exception.Message}. Generate default.");
                CrashReporter.LogHandledException(exception);
                LoadedDefinition = AvatarExtensions.DefaultDefinition();
            }
        }
    }

    /// <summary>Callers that come while it loads share one request.</summary>
    public async Task<AvatarDefinition?> GetAvatarDefinitionAsync()
    {
        if (LoadedDefinition != null) return LoadedDefinition;
        if (this.loading != null) return await this.loading;
        var loading = this.loading = new();
        IsUnanswered = false;
        try
        {
            var avatars = await avatarClient.GetAvatarsAsync(await account.GetUserId()) ?? [];
            var oldest = avatars.OrderBy(avatar => avatar.Created ?? decimal.MinValue).FirstOrDefault();
            if (oldest != null) Announce(oldest.Definition);
            LoadedAvatar = oldest;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            IsUnanswered = true;
            LoadedAvatar = null;
        }
        finally
        {
            this.loading = null;
            loading.TrySetResult(LoadedDefinition);
        }
        return LoadedDefinition;
    }

    public Task CreateAvatarAsync(AvatarDefinition avatarDefinition) => CreateAsync(avatarDefinition, avatarDefinition.BinaryGenderStringFromDna());

    public Task CreateAvatarAsync(string gender) => CreateAsync(AvatarExtensions.GetDefaultDefinitionForGender(gender), gender);

    public async Task<AvatarDefinition?> GetOrCreateAvatarAsync(string bodyType)
    {
        if (loadedAvatar != null && LoadedDefinition != null) return LoadedDefinition;
        await CreateAvatarAsync(bodyType);
        if (loadedAvatar == null) Engine.Log.Info("Error creating Avatar");
        else Announce(LoadedDefinition);
        return LoadedDefinition;
    }

    /// <exception cref="InvalidOperationException">No avatar was loaded or made before.</exception>
    /// <exception cref="Exception">The back end didn't take it: it keeps the one before, and so does this.</exception>
    public async Task UpdateAvatarAsync(AvatarDefinition avatarDefinition)
    {
        if (loadedAvatar is not { } avatar) throw new InvalidOperationException("User's Avatar is Null!");
        var former = avatar.Definition;
        avatar.Definition = avatarDefinition.SerializeDefinition();
        try
        {
            await avatarClient.UpdateAvatarAsync(avatar, avatar.AvatarId, await account.GetUserId());
        }
        catch
        {
            avatar.Definition = former;
            throw;
        }
        Announce(avatar.Definition);
        LoadedAvatar = avatar;
    }

    private async Task CreateAsync(AvatarDefinition definition, string gender)
    {
        var userId = await account.GetUserId();
        Avatar? stored = null;
        try
        {
            stored = await avatarClient.CreateAvatarAsync(
                new(userId, Avatar.StatusEnum.Visible, AvatarUtils.ConvertFromStringToAvatarGender(gender), definition: definition.SerializeDefinition()));
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        if (stored != null) Announce(stored.Definition);
        LoadedAvatar = stored;
    }

    private static void Announce(object? definition) => EventBusSingleton.EventBus.Fire(AvatarServiceEvents.SyncAvatarCloudDefinition, definition);
}
