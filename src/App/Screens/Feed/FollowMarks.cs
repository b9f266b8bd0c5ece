using Moxaris.Accounts;
using Moxaris.Apps;

namespace Moxaris.SocialFeeds;

/// <summary>Whom the user follows, asked for once for each person. What is tapped holds at once.</summary>
public sealed class FollowMarks
{
    private readonly Dictionary<string, Task<bool>> marks = [];

    /// <summary>Somebody is followed now, or no longer.</summary>
    public event Action<string>? Changed;

    public Task<bool> IsFollowing(string userId) => marks.TryGetValue(userId, out var mark) ? mark : marks[userId] = Ask(userId);

    public void Set(string userId, bool isFollowed)
    {
        marks[userId] = Task.FromResult(isFollowed);
        Changed?.Invoke(userId);
    }

    private static async Task<bool> Ask(string userId) =>
        MoxarisSceneContext.Context.FollowService is { } follows && await follows.GetFollowers(await CurrentUser.Id(), userId) is { Count: > 0 };
}
