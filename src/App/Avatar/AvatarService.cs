using Moxaris.Accounts;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using Moxaris.Social;
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>Keeps the signed-in user's avatar. What the back end doesn't answer is thrown, and nothing is known then.</summary>
public interface IAvatarService
{
    /// <summary>A failure may come after the avatar was made: ask for it before you create another.</summary>
    Task CreateAvatarAsync(AvatarDefinition avatarDefinition);

    /// <summary>Null when the user has none. It is the same object until another avatar is stored.</summary>
    Task<AvatarDefinition?> GetAvatarDefinitionAsync();

    /// <exception cref="InvalidOperationException">No avatar was loaded or made before.</exception>
    Task UpdateAvatarAsync(AvatarDefinition avatarDefinition);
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
public sealed class AvatarService : IAvatarService
{
    private readonly AvatarApi avatarClient = new();
    private readonly ChangesInOrder changes = new();
    private readonly IAccountService account;
    private UserAvatar avatar = new();

    public AvatarService(IAccountService account)
    {
        this.account = account;
        account.UserChanged += () => avatar = new();
    }

    /// <summary>Callers that come while it loads share one request.</summary>
    public async Task<AvatarDefinition?> GetAvatarDefinitionAsync()
    {
        var asked = avatar;
        if (asked.Definition != null) return asked.Definition;
        if (asked.Loading is not { IsCompleted: false }) asked.Loading = Load(asked);
        await asked.Loading;
        return asked.Definition;
    }

    public Task CreateAvatarAsync(AvatarDefinition avatarDefinition) => CreateAsync(avatarDefinition, avatarDefinition.BinaryGenderStringFromDna());

    public Task CreateAvatarAsync(string gender) => CreateAsync(AvatarExtensions.GetDefaultDefinitionForGender(gender), gender);

    public async Task<AvatarDefinition?> GetOrCreateAvatarAsync(string bodyType)
    {
        if (await GetAvatarDefinitionAsync() == null) await CreateAvatarAsync(bodyType);
        return avatar.Definition;
    }

    public async Task UpdateAvatarAsync(AvatarDefinition avatarDefinition)
    {
        var changed = avatar;
        if (changed.Record is not { } record) throw new InvalidOperationException("User's Avatar is Null!");
        var definition = avatarDefinition.SerializeDefinition();
        await changes.Run(record.AvatarId, async () =>
        {
            var former = record.Definition;
            record.Definition = definition;
            Announce(definition);
            try
            {
                var user = await UserId();
                await LostAnswer.Replace(() => avatarClient.UpdateAvatarAsync(record, record.AvatarId, user), async () =>
                    (await avatarClient.GetAvatarsAsync(user))!.Exists(kept => kept.AvatarId == record.AvatarId && kept.Definition == definition));
            }
            catch
            {
                record.Definition = former;
                throw;
            }
            changed.Keep(record);
            return true;
        });
    }

    private async Task Load(UserAvatar asked)
    {
        var avatars = await avatarClient.GetAvatarsAsync(await UserId()) ?? [];
        if (avatars.OrderBy(avatar => avatar.Created ?? decimal.MinValue).FirstOrDefault() is not { } oldest) return;
        Announce(oldest.Definition);
        asked.Keep(oldest);
    }

    private async Task CreateAsync(AvatarDefinition definition, string gender)
    {
        var made = avatar;
        // One that has no definition yet gets it.
        if (made.Record != null)
        {
            await UpdateAvatarAsync(definition);
            return;
        }
        var record = await avatarClient.CreateAvatarAsync(
            new(await UserId(), Avatar.StatusEnum.Visible, AvatarUtils.ConvertFromStringToAvatarGender(gender), definition: definition.SerializeDefinition()))
            ?? throw new InvalidDataException("The back end didn't say what it keeps.");
        Announce(record.Definition);
        made.Keep(record);
    }

    private static void Announce(string? definition) => EventBusSingleton.EventBus.Fire(AvatarServiceEvents.SyncAvatarCloudDefinition, definition);

    private async Task<string> UserId() =>
        await account.GetUserId() is { Length: > 0 } id ? id : throw new InvalidOperationException("Nobody is signed in who could have an avatar.");

    /// <summary>What is known of one user's avatar.</summary>
    private sealed class UserAvatar
    {
        public Task? Loading { get; set; }

        public Avatar? Record { get; private set; }

        public AvatarDefinition? Definition { get; private set; }

        public void Keep(Avatar record)
        {
            Record = record;
            if (string.IsNullOrEmpty(record.Definition)) return;
            try
            {
                Definition = JsonConvert.DeserializeObject<AvatarDefinition>(AvatarModelConversion.GetDefinition(record.Definition));
            }
            catch (JsonException exception)
            {
                CrashReporter.LogError($"Error deserializing Avatar Definition: {exception.Message}. Generate default.");
                CrashReporter.LogHandledException(exception);
                Definition = AvatarExtensions.DefaultDefinition();
            }
        }
    }
}

[AutoResolve(21)]
public sealed class AvatarServiceInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<AvatarService>().As<IAvatarService>();
}
