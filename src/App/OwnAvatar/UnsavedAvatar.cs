using Moxaris.Components.Avatars;
using Newtonsoft.Json;

namespace Moxaris.OwnAvatar;

/// <summary>A change of the user's avatar that was to be saved, noted on this device until it is. What a program leaves there, the next one saves.</summary>
/// <param name="states">Without them nothing outlives the program.</param>
internal sealed class UnsavedAvatar(IAvatarService avatars, MoxarisAppStateManager? states)
{
    public void Note(string? before, string after) =>
        states?.SetPermanentState(StateNames.UnsavedAvatar, JsonConvert.SerializeObject(new Change(before, after)));

    public void Forget() => states?.RemovePermanentState(StateNames.UnsavedAvatar);

    /// <summary>After a failure the stored one counts, and the next call tries again.</summary>
    /// <returns>What is stored now.</returns>
    public async Task<AvatarDefinition> CatchUp(AvatarDefinition stored)
    {
        if (states?.GetState<string>(StateNames.UnsavedAvatar) is not { } text) return stored;
        await CrashReporter.GuardAsync(async () =>
        {
            var change = JsonConvert.DeserializeObject<Change>(text)!;
            // What was stored since, by a look or on another device, is newer.
            if (AvatarExtensions.DeserializeDefinition(change.Before).SerializeDefinition() == stored.SerializeDefinition())
            {
                var wanted = AvatarExtensions.DeserializeDefinition(change.After);
                await avatars.UpdateAvatarAsync(wanted);
                stored = wanted;
            }
            // Somebody else may have signed in meanwhile.
            if (states.GetState<string>(StateNames.UnsavedAvatar) == text) Forget();
        });
        return stored;
    }

    private sealed record Change(string? Before, string After);
}
