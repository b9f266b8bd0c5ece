using Moxaris.Accounts;
using Moxaris.Apps;

namespace Moxaris.SocialFeeds;

/// <summary>Whom the user follows, asked for once for each person. What is tapped holds at once.</summary>
public sealed class FollowMarks
{
    private readonly Dictionary<string, Task<bool?>> marks = [];

    /// <summary>Somebody is followed now, or no longer.</summary>
    public event Action<string>? Changed;

    public async Task<bool> IsFollowing(string userId)
    {
        if (!marks.TryGetValue(userId, out var mark)) marks[userId] = mark = Ask(userId);
        var isFollowed = await mark;
        // Without an answer, whoever wants to know next asks again.
        if (isFollowed == null && marks.GetValueOrDefault(userId) == mark) marks.Remove(userId);
        return isFollowed == true;
    }

    public void Set(string userId, bool isFollowed)
    {
        marks[userId] = Task.FromResult<bool?>(isFollowed);
        Changed?.Invoke(userId);
    }

    private static async Task<bool?> Ask(string userId) =>
        MoxarisSceneContext.Context.FollowService is { } follows && await follows.GetFollowers(await CurrentUser.Id(), userId) is { } found ? found.Count > 0 : null;
}
