namespace Moxaris.Social;

/// <summary>Whom the user follows, asked for once for each person and visit. What is tapped holds at once.</summary>
public sealed class FollowMarks
{
    private readonly Dictionary<string, Task<bool?>> marks = [];
    private readonly Dictionary<string, bool> latest = [];

    /// <summary>Somebody is followed now, or no longer.</summary>
    public event Action<string, bool>? Changed;

    /// <summary>Null when there was no answer; the next one who wants to know asks again.</summary>
    public async Task<bool?> IsFollowing(string userId)
    {
        if (!marks.TryGetValue(userId, out var mark)) marks[userId] = mark = Ask(userId);
        var isFollowed = await mark;
        // What was tapped meanwhile is newer.
        if (marks.TryGetValue(userId, out var newer) && newer != mark) return await IsFollowing(userId);
        if (isFollowed is { } known) latest[userId] = known;
        else marks.Remove(userId);
        return isFollowed;
    }

    /// <summary>The latest answer, also of another visit: what can be shown until there is a new one. Null when there was none.</summary>
    public bool? Known(string? userId) => latest.TryGetValue(userId ?? "", out var isFollowed) ? isFollowed : null;

    public void Set(string userId, bool isFollowed)
    {
        marks[userId] = Task.FromResult<bool?>(isFollowed);
        latest[userId] = isFollowed;
        Changed?.Invoke(userId, isFollowed);
    }

    /// <summary>Another visit begins, which asks again.</summary>
    public void Forget() => marks.Clear();

    // The look that is to be marked comes first.
    private static async Task<bool?> Ask(string userId)
    {
        await Waits.NextFrame();
        return await Following.IsFollowingUser(userId);
    }
}
