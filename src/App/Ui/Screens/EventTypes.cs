/*
 * Names the events of the app as string constants, in one set for its parts and another for its
 * screens. Each value is the constant's own name, made by nameof, so senders and listeners that
 * use the constants agree, and a misspelt name doesn't build.
 */
namespace Moxaris.UI;

/// <summary>Events that parts of the app tell each other.</summary>
public static class EventTypes
{
    /// <summary>
    /// The value is "LoadAvatar". Renaming a constant changes the string as well, and whatever
    /// holds the old text outside the code, or was compiled against it, no longer matches.
    /// </summary>
    public const string LoadAvatar = nameof(LoadAvatar);
    public const string SignInSetConfirmationChallenge = nameof(SignInSetConfirmationChallenge);
    public const string SignInPhoneNumberUpdate = nameof(SignInPhoneNumberUpdate);
    public const string SignInSetFormattedPhone = nameof(SignInSetFormattedPhone);
    public const string SendConfirmationCode = nameof(SendConfirmationCode);
    public const string ResendConfirmationCode = nameof(ResendConfirmationCode);
    public const string AssetScreenLoadingComplete = nameof(AssetScreenLoadingComplete);
    public const string AssetScreenLoadingPercent = nameof(AssetScreenLoadingPercent);
    public const string GenderSelectedDone = nameof(GenderSelectedDone);
    public const string AssetScreenLoadingDone = nameof(AssetScreenLoadingDone);
    public const string CountryCodeBackButtonClick = nameof(CountryCodeBackButtonClick);
    public const string CountryCodeSelected = nameof(CountryCodeSelected);
    public const string CountryCodeConfirmed = nameof(CountryCodeConfirmed);
    public const string ContryCodeSetReturnScreen = nameof(ContryCodeSetReturnScreen);
    public const string ReloadCustomPatterns = nameof(ReloadCustomPatterns);
    public const string DeleteCustomPattern = nameof(DeleteCustomPattern);
    public const string ThriftingCTAClick = nameof(ThriftingCTAClick);
    public const string OwnPostDeleted = nameof(OwnPostDeleted);
    public const string OwnProfileSaved = nameof(OwnProfileSaved);
    public const string OwnPictureSaved = nameof(OwnPictureSaved);
}

/// <summary>Events of the screens themselves.</summary>
public static class ScreenEventTypes
{
    /// <summary>
    /// Neither value here occurs in EventTypes, and a new one should differ too: as plain strings,
    /// equal values could not be told apart.
    /// </summary>
    public const string ScreenView = nameof(ScreenView);
    public const string SceneLoadRequested = nameof(SceneLoadRequested);
}
