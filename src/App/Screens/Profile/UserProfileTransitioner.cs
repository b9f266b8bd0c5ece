using Moxaris.Screens;

namespace Moxaris.Social.SocialUtils;

/// <summary>The one way to people's profiles.</summary>
public static class UserProfileTransitioner
{
    static UserProfileTransitioner() => ProcessStatics.OnReset(() => (Username, UserId) = (null, null));

    /// <summary>Whose profile was opened last.</summary>
    public static string? Username { get; private set; }

    /// <inheritdoc cref="Username"/>
    public static string? UserId { get; private set; }

    /// <param name="isOwn">Whether it is the signed-in user, whose profile is a screen of its own.</param>
    public static Task GoToProfile(bool isOwn, string? username, string? userId) =>
        isOwn ? ServiceManager.Need<IScreenService>().TransitionTo(ScreenName.MyProfileScreen, TransitionType.None) : GoToUserProfile(username, userId);

    // A press that comes too early changes nothing.
    public static Task GoToUserProfile(string? targetUsername, string? userId) =>
        ServiceManager.Need<IScreenService>().TransitionTo<UserProfileScreen>(TransitionType.SlideLeft, _ => Choose(new(targetUsername, userId)));

    /// <summary>The person whose profile comes next.</summary>
    internal static void Choose(UserInfo user) => (Username, UserId) = (user.Username, user.UserId);
}
