/*
 * Gives each screen an id: a string constant equal to its own name. The ids serve as keys:
 * IScreenService opens and finds screens by them, and ScreenHistory compares them to recognise a
 * place where people have been. Being constants, they can stand in patterns such as those of
 * ScreenHistory, which a static readonly field could not. All gathers them by reflection, so a new
 * constant joins the list by itself.
 */
namespace Moxaris.UI;

/// <summary>The ids of all screens.</summary>
public static class ScreenName
{
    /// <summary>
    /// Counts as an id like the others in All, so whoever walks through that list to reach screens
    /// has to expect it.
    /// </summary>
    public const string None = nameof(None);
    public const string OnboardingScreen = nameof(OnboardingScreen);
    public const string CountryCodeScreen = nameof(CountryCodeScreen);
    public const string ConfirmationCodeScreen = nameof(ConfirmationCodeScreen);
    public const string TroubleGettingCodeScreen = nameof(TroubleGettingCodeScreen);
    public const string SettingsScreen = nameof(SettingsScreen);
    /// <summary>
    /// ScreenHistory forgets the whole way when this is entered, and again at whatever screen
    /// follows while this is the only stop, so its Before never gives this one.
    /// </summary>
    public const string PreloadAssetsScreen = nameof(PreloadAssetsScreen);
    public const string UseYourMoxariScreen = nameof(UseYourMoxariScreen);
    public const string GrantPermissionsScreen = nameof(GrantPermissionsScreen);
    public const string BasicLoadingScreen = nameof(BasicLoadingScreen);
    public const string DevToolsScreen = nameof(DevToolsScreen);
    public const string AppPerformanceScreen = nameof(AppPerformanceScreen);
    public const string CustomWearableEditScreen = nameof(CustomWearableEditScreen);
    public const string CustomTemplateSelectionScreen = nameof(CustomTemplateSelectionScreen);
    public const string NewItemsAvailableScreen = nameof(NewItemsAvailableScreen);
    public const string SceneCreatorScreen = nameof(SceneCreatorScreen);
    public const string ShareMoxariScreen = nameof(ShareMoxariScreen);
    public const string NotificationScreen = nameof(NotificationScreen);
    public const string PhoneOrEmailScreen = nameof(PhoneOrEmailScreen);
    public const string AvatarScreen = nameof(AvatarScreen);
    public const string SignInScreen = nameof(SignInScreen);
    public const string UsernameScreen = nameof(UsernameScreen);
    public const string SetUpMyMoxariScreen = nameof(SetUpMyMoxariScreen);
    public const string AccountScreen = nameof(AccountScreen);
    public const string ReportIssueScreen = nameof(ReportIssueScreen);
    public const string ForceUpgradeScreen = nameof(ForceUpgradeScreen);
    /// <summary>
    /// Entering it starts the way afresh in ScreenHistory, and it is also where Back leads when
    /// there is no earlier stop.
    /// </summary>
    public const string SocialFeedsScreen = nameof(SocialFeedsScreen);
    public const string SelectedLookScreen = nameof(SelectedLookScreen);
    public const string NewLookScreen = nameof(NewLookScreen);
    public const string MyProfileScreen = nameof(MyProfileScreen);
    public const string ActivityScreen = nameof(ActivityScreen);
    public const string SelectedFeedLookScreen = nameof(SelectedFeedLookScreen);
    public const string UserProfileScreen = nameof(UserProfileScreen);
    public const string MyClosetScreen = nameof(MyClosetScreen);
    public const string BlockedUsersScreen = nameof(BlockedUsersScreen);
    public const string FeedViewScreen = nameof(FeedViewScreen);
    public const string AgreementsScreen = nameof(AgreementsScreen);
    public const string UserSearchScreen = nameof(UserSearchScreen);
    public const string LeaderboardScreen = nameof(LeaderboardScreen);
    public const string FeedViewScreenWithTags = nameof(FeedViewScreenWithTags);
    public const string SelectedFeedLookWithTagsScreen = nameof(SelectedFeedLookWithTagsScreen);
    public const string UnlockablesMiniScopeScreen = nameof(UnlockablesMiniScopeScreen);
    public const string UnlockablesFullScopeScreen = nameof(UnlockablesFullScopeScreen);
    public const string OnboardingGameLoopScreen = nameof(OnboardingGameLoopScreen);
    public const string WearableDetailScreen = nameof(WearableDetailScreen);

    /// <summary>
    /// IsLiteral keeps the constants and drops All itself, which is static readonly. GetFields
    /// promises no order, so nothing should depend on places in the list. It is built once, when
    /// the class is initialised.
    /// </summary>
    public static readonly IReadOnlyList<string> All =
        [.. typeof(ScreenName).GetFields().Where(field => field.IsLiteral).Select(field => (string)field.GetRawConstantValue()!)];
}
