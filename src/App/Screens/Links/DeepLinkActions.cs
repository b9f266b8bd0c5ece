/*
 * Turns the action named in a link into an object that navigates to the matching screen.
 * DeepLinkActionFactory picks the class, and its ProcessCustomActions does the work and answers
 * whether the link led somewhere. Profile links share one base class, which the link to a created
 * look extends by going on to the post; tag links behave like those for likes. Screens are reached
 * through Open and Go, and data is awaited through Find.
 */
using Moxaris.Social;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Screens;
using Moxaris.Social.SocialUtils;

namespace Moxaris.Service.DeepLink;

/// <summary>Knows where each kind of link leads.</summary>
public sealed class DeepLinkActionFactory : IDeepLinkActionFactory
{
    public const string Follow = "follow";
    public const string Like = "like";
    public const string Tag = "tag";
    public const string Leaderboard = "leaderboard";
    public const string UnlockablesMiniScope = "unlockablesminiscope";
    public const string ThriftedMyItem = "thriftedmyitem";
    public const string LookCreatedWithMyItem = "lookcreatedwithmyitem";

    /// <summary>
    /// The names are compared exactly, so "Follow" with a capital isn't found. An unknown name is
    /// logged as a warning and gives null, which the caller has to expect.
    /// </summary>
    public IDeepLinkAction? CreateAction(string actionType, UrlData urlData)
    {
        switch (actionType)
        {
            case Follow: return new FollowDeepLinkAction(urlData);
            case Like: return new LikeDeepLinkAction(urlData);
            case Tag: return new TagLookDeepLinkAction(urlData);
            case Leaderboard: return new LeaderboardDeepLinkAction(urlData);
            case UnlockablesMiniScope: return new UnlockablesDeepLinkAction(urlData);
            case ThriftedMyItem: return new ThrifitedMyItemDeepLinkAction(urlData);
            case LookCreatedWithMyItem: return new LookCreatedWithMyItemDeepLinkAction(urlData);
        }
        CrashReporter.LogWarning($"Invalid Deeplink action {actionType} url: {urlData.RawUrl}");
        return null;
    }
}

/// <summary>To the profile of somebody, which may be the user.</summary>
public abstract class ProfileDeepLinkAction(UrlData urlData) : DeepLinkBaseAction(urlData)
{
    private const string UserIdKey = "userid";

    /// <summary>
    /// First read inside the try of ProcessCustomActions, so a lookup that throws for a link
    /// without this key ends as a logged false.
    /// </summary>
    protected string UserId => UrlData.Params[UserIdKey];

    protected override async Task<bool> ProcessCustomActions()
    {
        try
        {
            var self = await Find(ServiceManager.Need<IAccountService>().GetUserId());
            // The user's own id leads to their own profile screen, and no other profile has to be
            // fetched.
            if (UserId == self) return await Open(ScreenName.MyProfileScreen, TransitionType.SlideLeft);
            var profile = await Find(ServiceManager.Need<IConsumerGQLService>().GetUserProfile("", UserId));
            // Without a name there is nothing to hand to the transitioner, and without the screen
            // nowhere to go; both count as failure.
            if (profile?.prefUsername == null || Screens.GetScreen(ScreenName.UserProfileScreen) == null) return false;
            await Go(() => UserProfileTransitioner.GoToUserProfile(profile.prefUsername, UserId));
            return true;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return false;
        }
    }
}

/// <summary>
/// Adds nothing to the base: ProcessCustomActions opens the profile and follows nobody.
/// </summary>
public sealed class FollowDeepLinkAction(UrlData urlData) : ProfileDeepLinkAction(urlData);

public sealed class ThrifitedMyItemDeepLinkAction(UrlData urlData) : ProfileDeepLinkAction(urlData);

/// <summary>To the post, if it is among the newest of its creator; else only to their profile.</summary>
public sealed class LookCreatedWithMyItemDeepLinkAction(UrlData urlData) : ProfileDeepLinkAction(urlData)
{
    private const string FeedIdKey = "feedid";
    private const int NewestPosts = 25;

    protected override async Task<bool> ProcessCustomActions()
    {
        // The key is checked first, so a link without it returns false before any profile is
        // opened. Otherwise the profile comes first, and its failure is the failure of the link.
        if (!UrlData.Params.TryGetValue(FeedIdKey, out var feedId) || !await base.ProcessCustomActions()) return false;
        // The profile was reached, but the user may have moved on since. The link counts as done
        // then, and they aren't pulled away.
        if (Screens.CurrentScreenId is not (ScreenName.UserProfileScreen or ScreenName.MyProfileScreen)) return true;
        var (posts, _) = await Find(ServiceManager.Need<IFeedService>().GetUserFeedsAsync(UserId, NewestPosts, null));
        // A post that is older than the newest 25, or gone, still gives true, since the profile is
        // open by now.
        if (posts?.Find(post => post.FeedId == feedId) is not { } found || Screens.GetScreen(ScreenName.FeedViewScreenWithTags) == null) return true;
        // The post is handed over through CurrentFeed in the callback of the transition, with the
        // element cleared so that none from an earlier visit is left.
        await Go(() => Screens.TransitionTo<FeedViewScreenWithTags>(
            TransitionType.SlideLeft, _ => (CurrentFeed.FeedElement, CurrentFeed.FeedData) = (null, found)));
        return true;
    }
}

/// <summary>To the user's own profile, which opens the look.</summary>
public class LikeDeepLinkAction(UrlData urlData) : DeepLinkBaseAction(urlData)
{
    protected override async Task<bool> ProcessCustomActions()
    {
        if (Screens.CurrentScreenId != ScreenName.ActivityScreen) return await Open(ScreenName.MyProfileScreen, TransitionType.None);
        // Whoever reads what happened goes on there after each look.
        var isOpen = false;
        // The result is carried out of the lambda through isOpen, which stays false if the lambda
        // doesn't run.
        await Screens.PassThrough(async () => isOpen = await Open(ScreenName.MyProfileScreen, TransitionType.None));
        return isOpen;
    }
}

public sealed class TagLookDeepLinkAction(UrlData urlData) : LikeDeepLinkAction(urlData);

public sealed class LeaderboardDeepLinkAction(UrlData urlData) : DeepLinkBaseAction(urlData)
{
    /// <summary>
    /// The feed screen serves several modes, so the state that selects the rankings is set through
    /// the callback given to Open.
    /// </summary>
    protected override Task<bool> ProcessCustomActions() => Open(ScreenName.SocialFeedsScreen, TransitionType.SlideLeft,
        () => ServiceManager.Need<MoxarisAppStateManager>().SetState(StateNames.SocialFeedsScreenMode, TagRankings.FeedMode));
}

public sealed class UnlockablesDeepLinkAction(UrlData urlData) : DeepLinkBaseAction(urlData)
{
    /// <summary>
    /// The feature flag is asked each time a link is followed. While it is off, the closet takes
    /// the place of the full screen.
    /// </summary>
    protected override Task<bool> ProcessCustomActions() => Open(
        ServiceManager.Need<FeatureManager>().IsFeatureEnabled(TavrelFeatureFlags.UnlockablesFullScope)
            ? ScreenName.UnlockablesFullScopeScreen : ScreenName.MyClosetScreen,
        TransitionType.SlideLeft);
}
