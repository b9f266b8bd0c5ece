namespace Moxaris.Social.SocialUtils;

/// <summary>The one way to another user's profile.</summary>
public static class UserProfileTransitioner
{
    static UserProfileTransitioner() => ProcessStatics.OnReset(() => (Username, UserId) = (null, null));

    /// <summary>Whose profile was opened last.</summary>
    public static string? Username { get; private set; }

    /// <inheritdoc cref="Username"/>
    public static string? UserId { get; private set; }

    public static Task GoToUserProfile(string? targetUsername, string? userId)
    {
        (Username, UserId) = (targetUsername, userId);
        return ServiceManager.Get<IScreenService>()!.TransitionTo(ScreenName.UserProfileScreen, TransitionType.SlideLeft);
    }
}
