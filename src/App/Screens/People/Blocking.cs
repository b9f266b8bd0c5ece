using Moxaris.Apps;
using Moxaris.Blocking;
using Moxaris.Social;

namespace Moxaris.Screens;

/// <summary>Blocks people, whose looks leave the feed, and lets them back in.</summary>
internal static class Blocking
{
    /// <summary>False when it failed, which is reported.</summary>
    public static async Task<bool> Set(UserInfo user, bool isBlocked)
    {
        // By the time of the answer the feed may be another user's.
        var (people, feed) = (ServiceManager.Need<IBlockService>(), MoxarisSceneContext.Context.HomeFeed);
        if (!await Reported.OrDefault(() => isBlocked ? people.BlockUserAsync(KeyOf(user)) : people.UnblockUserAsync(KeyOf(user)))) return false;
        if (isBlocked) feed.Withdraw(post => post.UserId == user.UserId);
        return true;
    }

    public static Task<bool> IsBlocked(UserInfo user) => Reported.OrDefault(() => ServiceManager.Need<IBlockService>().IsUserBlockedAsync(KeyOf(user)));

    private static string KeyOf(UserInfo user) => (FeatureManager.IsOn(TavrelFeatureFlags.BackendBlocking) ? user.UserId : user.Username) ?? "";
}
