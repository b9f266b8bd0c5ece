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

    public static Task GoToUserProfile(string? targetUsername, string? userId)
    {
        var screens = ServiceManager.Need<IScreenService>();
        // Back may lead to the profile of somebody else, so a press that comes too early changes nothing.
        if (screens.CurrentScreenId != ScreenName.UserProfileScreen || screens.GetScreen<UserProfileScreen>() is not { } open)
            return screens.TransitionTo<UserProfileScreen>(TransitionType.SlideLeft, _ => (Username, UserId) = (targetUsername, userId));
        (Username, UserId) = (targetUsername, userId);
        open.Open(new(targetUsername, userId));
        return Task.CompletedTask;
    }
}
