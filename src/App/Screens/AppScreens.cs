/*
 * Holds the list of screens and makes each one known to the resource system. Evaluating the list
 * is what registers the templates: Add stores a template under the screen's name and returns the
 * config whose path leads to it. The template gives the root its canvas parts, then the screen
 * component, and lets the static Build of that screen type lay out the rest.
 */
using Moxaris.Developer;
using Moxaris.Developer.Tools;
using Moxaris.Engine.Resources;
using Moxaris.UI.Screens;

namespace Moxaris.Screens;

/// <summary>A screen that knows how it is laid out. Its template is built once, from this.</summary>
public interface IScreenLayout<TSelf> where TSelf : TavrelScreen, IScreenLayout<TSelf>
{
    /// <summary>Fills the root and gives the screen its parts.</summary>
    static abstract void Build(TSelf screen, Node root);
}

/// <summary>All screens of the app, a line each.</summary>
public static class AppScreens
{
    private const ushort PoolThreshold = 12;

    /// <summary>
    /// Each call runs all the Add calls again, with their registrations. The two developer screens
    /// are in the list only while DevTools.IsAvailable holds.
    /// </summary>
    public static ScreensConfig MakeConfig() => new()
    {
        Name = "ScreensConfig",
        ScreenPoolThreshold = PoolThreshold,
        Configs =
        [
            Add<BasicLoadingScreen>(),
            Add<ForceUpgradeScreen>(),
            Add<OnboardingScreen>(),
            Add<OnboardingGameLoopScreen>(),
            Add<SignInScreen>(),
            Add<CountryCodeScreen>(),
            Add<PhoneOrEmailScreen>(),
            Add<ConfirmationCodeScreen>(),
            Add<TroubleGettingCodeScreen>(),
            Add<UsernameScreen>(),
            Add<AgreementsScreen>(),
            Add<PreloadAssetsScreen>(),
            Add<MyProfileScreen>(),
            Add<SocialFeedsScreen>(),
            Add<NewLookScreen>(),
            Add<UserSearchScreen>(),
            Add<ActivityScreen>(),
            Add<ShareMoxariScreen>(),
            Add<UseYourMoxariScreen>(),
            Add<GrantPermissionsScreen>(),
            Add<SceneCreatorScreen>(),
            Add<NotificationScreen>(),
            Add<OutfitScreen>(),
            Add<AvatarScreen>(),
            Add<MyMoxariScreen>(ScreenName.SetUpMyMoxariScreen),
            Add<UserProfileScreen>(),
            Add<MyClosetScreen>(),
            Add<WearableDetailScreen>(),
            Add<NewItemsAvailableScreen>(),
            Add<UnlockablesFullScopeScreen>(),
            Add<UnlockablesMiniScopeScreen>(),
            Add<LeaderboardScreen>(),
            Add<FeedViewScreen>(),
            Add<FeedViewScreenWithTags>(),
            Add<SelectedFeedLookScreen>(),
            Add<SelectedFeedLookWithTagsScreen>(),
            Add<SettingsScreen>(),
            Add<AccountScreen>(),
            Add<ReportIssueScreen>(),
            Add<BlockedUsersScreen>(),
            .. DevTools.IsAvailable ? [Add<DynamicDevToolsScreen>(ScreenName.DevToolsScreen), Add<AppPerformanceScreen>()] : (ScreenConfig[])[],
            Add<CustomTemplateSelectionScreen>(),
            Add<CustomWearableEditScreen>(),
        ],
    };

    /// <summary>Makes the screen known under the name of its class, or another one.</summary>
    public static ScreenConfig Add<T>(string? otherName = null) where T : TavrelScreen, IScreenLayout<T>, new()
    {
        // Without another name, renaming the class also changes the resource key, the path and the
        // screen name. MyMoxariScreen, for one, is known only as ScreenName.SetUpMyMoxariScreen.
        var name = otherName ?? typeof(T).Name;
        BuiltInResources.Add("Screens/" + name, new Template(name, root =>
        {
            // Comes first, so that Build has a root of full size to lay its parts out in.
            root.Add<RectTransform>().Fill();
            root.Add<CanvasGroup>();
            root.Add<CanvasRaycaster>();
            // The name is set before Build runs, so a layout can already read it.
            var screen = root.Add<T>(screen => screen.screenName = name);
            T.Build(screen, root);
        }));
        // Has to be made from the same name as the key above: AvatarScreen is stored as
        // "Screens/AvatarScreen" and found by "Resources/Screens/AvatarScreen.screen".
        return new(name, "Resources/Screens/" + name + ".screen");
    }
}
