using Moxaris.Notifications;

namespace Moxaris.Core;

/// <summary>Keys of app states that screens and services share.</summary>
public static class StateNames
{
    public const string UserLoggedIn = "UserLoggedIn";
    public const string UserSignedUp = "UserSignedUp";
    public const string MoxarisOnboarding = "MoxarisOnboarding";
    public const string TemplateId = "TemplateId";
    public const string WearableJson = "WearableJson";
    public const string WearableId = "WearableId";
    public const string DeveloperMenuSettings = "DeveloperMenuSettings";
    public const string FeatureFlagsHaveOverrides = "FeatureFlagsHaveOverrides";
    public const string ShowSoCutePopup = "ShowSoCutePopup";
    public const string NewNFTItems = "NewNFTItems";
    public const string OwnedNFTItems = "OwnedNFTItems";
    public const string HasSeenOnboarding = "FirstTimeLogin";
    public const string DeliveryMethod = "DeliveryMethod";
    public const string SocialCtaAvailable = "SocialCtaAvailable";
    public const string SocialCtaClicked = "SocialCtaClicked";
    public const string SocialCtaViewCount = "SocialCtaViewCount";
    public const string ExistingUserWithoutUsername = "ExistingUserWithoutUsername";
    public const string DisplayReportIssueToast = "DisplayReportIssueToast";
    public const string CustomPatternsMigration = "CustomPatternsMigration";
    public const string SceneId = "SceneID";
    public const string LatestSceneUpdate = "IsNewSceneAvailable";
    public const string SavingFile = "SavingFile";
    public const string SharingFile = "SharingFile";
    public const string CopyFeed = "CopyFeed";
    public const string BlockedFeeds = "BlockedFeeds";
    public const string BlockedUsers = "BlockedUsers";
    public const string SocialFeedsVisited = "SocialFeedsVisited";
    public const string HasPublishedLook = "HasPublishedLook";
    public const string UserClosetWearableId = "UserClosetWearableId";
    public const string UserClosetEditWearableId = "UserClosetEditWearableId";
    public const string FeedsToggleStateIndex = "FeedsToggleStateIndex";
    public const string ViewedTrendingFeeds = "ViewedTrendingFeeds";
    public const string BlockedUsersMigration = "BlockedUsersMigration";
    public const string SocialFeedsScreenMode = "SocialFeedsScreenMode";
    public const string LeaderboardTagSelected = "LeaderboardTagSelected";
    public const string HasSeenUnlockablesScreen = "HasSeenUnlockablesScreen";
    public const string GotNewUnlockable = "GotNewUnlockable";

    /// <summary>When the rewards were last looked at, in seconds since 1970.</summary>
    public const string UnlockablesSeen = "UnlockablesSeen";
    public const string ResetFeedScroller = "ResetFeedScroller";
    public const string HasViewedUploadPhotoWidget = "hasViewedUploadPhotoWidget";
    public const string CachedUnlockables = "CachedUnlockables";
    public const string ThriftShopUserId = "ThriftShopUserId";

    /// <summary>The last run ended while somebody made a look, which is a draft now.</summary>
    public const string KeptDraft = "KeptDraft";

    /// <summary>When the activity was last looked at.</summary>
    public const string LastViewTimestamp = "LastViewTimestamp";

    /// <summary>The id of the user to whom the states <see cref="OfEachUser"/> belong now.</summary>
    public const string LastUser = "LastUser";

    /// <summary>The look that is being made, in case the program is killed.</summary>
    public const string UnsavedLook = "UnsavedLook";

    /// <summary>The picture of that look, as Base64.</summary>
    public const string UnsavedLookPicture = "UnsavedLookPicture";

    /// <summary>The change of the avatar that is being saved, for the same case.</summary>
    public const string UnsavedAvatar = "UnsavedAvatar";

    /// <summary>Until a look is published: of which state of the avatar the profile picture is; empty while there is none.</summary>
    public const string FaceOnProfile = "FaceOnProfile";

    /// <summary>These say something about the signed-in user, and end with the sign-in.</summary>
    public static IReadOnlyList<string> OfTheUser { get; } =
    [
        UserLoggedIn, MoxarisOnboarding, ExistingUserWithoutUsername, CachedUnlockables, NewNFTItems, KeptDraft,
        NotificationStateNames.InAppNotificationsCache,
    ];

    /// <summary>Permanent states of which each user of this device has their own. They wait for whoever signs in again.</summary>
    public static IReadOnlyList<string> OfEachUser { get; } =
    [
        SceneId, BlockedFeeds, ViewedTrendingFeeds, LastViewTimestamp, GotNewUnlockable, UnlockablesSeen, HasSeenUnlockablesScreen, OwnedNFTItems,
        HasPublishedLook, UnsavedLook, UnsavedLookPicture, UnsavedAvatar, FaceOnProfile,
    ];
}

/// <summary>How far the first use of the app has come; kept under <see cref="StateNames.MoxarisOnboarding"/>.</summary>
public enum OnboardState { Invalid, Complete, AvatarEditor }
