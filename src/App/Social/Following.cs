using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Social;
using Moxaris.UI.Widgets;

namespace Moxaris.Social;

/// <summary>Follows people, or no longer. It shows at once, also in the feed, and goes back when the answer is no.</summary>
internal static class Following
{
    /// <summary>What the names of follows begin with, as <see cref="TappedSwitches"/> has them.</summary>
    public const string Thing = "follow ";

    /// <summary>Ends when the server knows whom the user follows.</summary>
    public static Task Arrived => TappedSwitches.Answered(Thing);

    /// <summary>Whether the user follows that person. Null when there was no answer.</summary>
    public static async Task<bool?> IsFollowingUser(string? userId)
    {
        if (string.IsNullOrEmpty(userId)) return null;
        return await TappedSwitches.Ask<bool?>(Thing + userId, async () =>
            ServiceManager.TryGet<IFollowService>() is { } follows && ServiceManager.TryGet<IAccountService>() is { } account
                && await follows.GetFollowers(await account.GetUserId(), userId) is { } found ? found.Count > 0 : null);
    }

    /// <param name="show">Shows whether the person is followed. It may come when the screen shows somebody else.</param>
    public static void Set(UserInfo user, bool isFollowed, Action<bool>? show = null)
    {
        var (follows, marks) = (ServiceManager.Need<IFollowService>(), MoxarisSceneContext.Context.HomeFeed.Follows);
        Show(isFollowed);
        // The feed of those whom the user follows has others then. It waits for the answer itself.
        if (MoxarisSceneContext.Context.HomeFeed.Type == FeedTypes.Following)
            ServiceManager.Need<MoxarisAppStateManager>().RemoveState(StateNames.SocialFeedsVisited);
        // Another try doesn't help with somebody who has blocked the user.
        var problem = isFollowed ? $"@{user.Username} could not be followed." : $"@{user.Username} could not be unfollowed. Please try again.";
        TappedSwitches.Tapped(Thing + user.UserId, isFollowed, problem,
            () => isFollowed ? follows.FollowUser(user.UserId) : follows.UnFollowUser(user.UserId), () => Show(!isFollowed),
            () => marks.Set(user.UserId!, isFollowed)).Forget();

        void Show(bool value)
        {
            marks.Set(user.UserId!, value);
            show?.Invoke(value);
        }
    }
}
