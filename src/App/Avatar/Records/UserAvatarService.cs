/*
 * Keeps the signed-in user's avatars in memory and sends each change to the back end before the
 * kept copy takes it over. The constructor starts a fetch, and a change of user starts another;
 * every public method that touches the avatars awaits the latest one first. Methods that change
 * something then get the user's ID from UserFor and stop if there is none. Exceptions from the
 * back end are caught and reported, so that callers see only null, false or an empty result.
 */
using Moxaris.Accounts;
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.Components.Avatars;

/// <summary>One of the avatars that a user has stored.</summary>
/// <param name="Definition">The avatar itself, as JSON.</param>
public record struct UserAvatar(string? Id, string? Species, string? Definition, string? ThumbnailUrl, DateTime Created, DateTime LastModified);

/// <summary>All avatars that the user has stored. What fails is reported, and gives none or false.</summary>
public interface IUserAvatarService
{
    Task GetAllAsync(ICollection<UserAvatar>? results);

    Task GetAllFromSpeciesAsync(string species, ICollection<UserAvatar>? results);

    Task<UserAvatar?> GetAsync(string? avatarId);

    Task<UserAvatar?> CreateAsync(string species, string? thumbnailUrl, string definition);

    Task<bool> UpdateAsync(UserAvatar userAvatar);

    Task<bool> DeleteAsync(string? avatarId);
}

public sealed class UserAvatarService : IUserAvatarService
{
    private readonly IAccountService accountService;
    private readonly IAvatarApi avatarApi;
    /// <summary>
    /// Keyed by avatar ID. Fetch puts a new dictionary here instead of emptying the old one, so an
    /// earlier fetch that is still running can't add to the new user's avatars.
    /// </summary>
    private OrderedDictionary<string, AvatarEntry> avatarsById = [];
    /// <summary>
    /// The latest fetch. It has to be awaited before avatarsById is read, which would otherwise
    /// look empty during loading.
    /// </summary>
    private Task fetched;

    public UserAvatarService(IAccountService accountService, IAvatarApi? avatarApi = null)
    {
        (this.accountService, this.avatarApi) = (accountService, avatarApi ?? new AvatarApi());
        // Fetch runs at once up to its first await, so both services must be in their fields by
        // now.
        fetched = Fetch();
        accountService.UserChanged += () => fetched = Fetch();
    }

    /// <summary>
    /// The back end's record beside what was parsed from it. The record is kept because an update
    /// sends it back whole, with only its definition changed.
    /// </summary>
    public readonly record struct AvatarEntry(Avatar Avatar, UserAvatar UserAvatar);

    public Task GetAllAsync(ICollection<UserAvatar>? results) => Add(results, _ => true);

    public Task GetAllFromSpeciesAsync(string species, ICollection<UserAvatar>? results) => Add(results, avatar => avatar.Species == species);

    public async Task<UserAvatar?> GetAsync(string? avatarId)
    {
        await fetched;
        return avatarId != null && avatarsById.TryGetValue(avatarId, out var entry) ? entry.UserAvatar : null;
    }

    public async Task<UserAvatar?> CreateAsync(string species, string? thumbnailUrl, string definition)
    {
        await fetched;
        if (await UserFor("create user avatar") is not { } userId) return null;
        try
        {
            var created = await avatarApi.CreateAvatarAsync(new(userId, Avatar.StatusEnum.Visible, Avatar.GenderEnum.Female, definition: definition));
            // What is kept and returned is parsed from the back end's answer, which also brings
            // the new ID. An answer that can't be parsed gives null and isn't kept.
            if (!AvatarModelConversion.TryParseToUserAvatar(created, out var avatar)) return null;
            avatarsById[avatar.Id!] = new(created!, avatar);
            return avatar;
        }
        catch (Exception exception)
        {
            Report("couldn't create a new user avatar", exception);
            return null;
        }
    }

    public async Task<bool> UpdateAsync(UserAvatar userAvatar)
    {
        await fetched;
        if (userAvatar.Id == null || !avatarsById.TryGetValue(userAvatar.Id, out var entry))
        {
            CrashReporter.LogError($"[UserAvatarService] couldn't update user avatar with ID: {userAvatar.Id}. The avatar ID is invalid or it does not exist");
            return false;
        }
        if (await UserFor("update user avatar with ID: " + userAvatar.Id) is not { } userId) return false;
        // The kept record is changed in place before the request, so its former definition is
        // needed if the request fails.
        var before = entry.Avatar.Definition;
        try
        {
            entry.Avatar.Definition = AvatarModelConversion.GetMetadataDefinition(userAvatar);
            await avatarApi.UpdateAvatarAsync(entry.Avatar, userAvatar.Id, userId);
            // The entry is a struct, so the changed copy has to be put back under its ID. The
            // parsed avatar is renewed only after the back end took the update.
            if (AvatarModelConversion.TryParseToUserAvatar(entry.Avatar, out var stored)) avatarsById[userAvatar.Id] = entry with { UserAvatar = stored };
            return true;
        }
        catch (Exception exception)
        {
            // Makes the record match the parsed avatar beside it again, so that a failed update
            // leaves no trace in memory.
            entry.Avatar.Definition = before;
            Report("couldn't update the avatar with ID: " + userAvatar.Id, exception);
            return false;
        }
    }

    public async Task<bool> DeleteAsync(string? avatarId)
    {
        await fetched;
        if (avatarId == null || !avatarsById.ContainsKey(avatarId)) return false;
        if (await UserFor("delete user avatar with ID: " + avatarId) == null) return false;
        try
        {
            var answer = await avatarApi.DeleteAvatarAsync(avatarId);
            // Only the message "ok" counts as success; no answer at all counts as a failure. The
            // avatar stays in memory until the back end has confirmed.
            if (answer?.Message != "ok")
            {
                CrashReporter.LogError($"[UserAvatarService] couldn't delete user avatar with ID: {avatarId}. API response was: {answer?.Message}");
                return false;
            }
        }
        catch (Exception exception)
        {
            Report("couldn't delete the avatar with ID: " + avatarId, exception);
            return false;
        }
        avatarsById.Remove(avatarId);
        return true;
    }

    /// <summary>
    /// The list is replaced before the first await, so the former user's avatars vanish as soon as
    /// the user changes. Failures are reported here, which lets the other methods await the fetch
    /// without a try of their own; they then find what was added before the failure.
    /// </summary>
    private async Task Fetch()
    {
        // An answer that comes after somebody else signed in still goes to the former user's.
        OrderedDictionary<string, AvatarEntry> found = avatarsById = [];
        try
        {
            if (await UserFor("load user avatars") is not { } userId) return;
            foreach (var avatar in await avatarApi.GetAvatarsAsync(userId) ?? [])
                if (AvatarModelConversion.TryParseToUserAvatar(avatar, out var userAvatar)) found[avatar.AvatarId!] = new(avatar, userAvatar);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
    }

    private async Task Add(ICollection<UserAvatar>? results, Func<UserAvatar, bool> isWanted)
    {
        // Without a collection there is nothing to fill, so this returns without waiting for the
        // fetch. Otherwise matches are added to what the collection already holds.
        if (results == null) return;
        await fetched;
        foreach (var entry in avatarsById.Values)
            if (isWanted(entry.UserAvatar)) results.Add(entry.UserAvatar);
    }

    /// <summary>
    /// Gives null, after logging the purpose, when there is no ID or an empty one. Callers only
    /// have to stop.
    /// </summary>
    private async Task<string?> UserFor(string purpose)
    {
        if (await Reported.OrDefault<string>(async () => await accountService.GetUserId()) is { Length: > 0 } userId) return userId;
        CrashReporter.LogError($"[UserAvatarService] couldn't {purpose}. The current user ID is null or empty, is the user logged in ?");
        return null;
    }

    private static void Report(string what, Exception cause) =>
        CrashReporter.LogHandledException(new InvalidOperationException("[UserAvatarService] " + what, cause));
}
