namespace Moxaris.Social;

/// <summary>Whom the user follows, asked for once for each person and visit. What is tapped holds at once.</summary>
public sealed class FollowMarks
{
    private readonly Dictionary<string, Task<bool?>> marks = [];

    /// <summary>Somebody is followed now, or no longer.</summary>
    public event Action<string, bool>? Changed;

    /// <summary>Null when there was no answer; the next one who wants to know asks again.</summary>
    public async Task<bool?> IsFollowing(string userId)
    {
        if (!marks.TryGetValue(userId, out var mark)) marks[userId] = mark = Ask(userId);
        var isFollowed = await mark;
        // What was tapped meanwhile is newer.
        if (marks.TryGetValue(userId, out var newer) && newer != mark) return await IsFollowing(userId);
        if (isFollowed == null) marks.Remove(userId);
        return isFollowed;
    }

    /// <summary>The same without asking. Null when it isn't known.</summary>
    public bool? Known(string? userId) =>
        marks.GetValueOrDefault(userId ?? "") is { IsCompletedSuccessfully: true, Result: var isFollowed } ? isFollowed : null;

    public void Set(string userId, bool isFollowed)
    {
        marks[userId] = Task.FromResult<bool?>(isFollowed);
        Changed?.Invoke(userId, isFollowed);
    }

    /// <summary>Another visit begins.</summary>
    public void Forget() => marks.Clear();

    // The look that is to be marked comes first.
    private static async Task<bool?> Ask(string userId)
    {
        await Waits.NextFrame();
        return await Following.IsFollowed(userId);
    }
}
