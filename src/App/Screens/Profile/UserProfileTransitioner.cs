using Moxaris.Accounts;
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

    /// <summary>Who is signed in has a screen of their own.</summary>
    public static Task GoToUserProfile(string? targetUsername, string? userId)
    {
        var screens = ServiceManager.Need<IScreenService>();
        return ServiceManager.TryGet<IAccountService>()?.IsSelf(userId) == true
            ? screens.TransitionTo(ScreenName.MyProfileScreen, TransitionType.None)
            // A press that comes too early changes nothing.
            : screens.TransitionTo<UserProfileScreen>(TransitionType.SlideLeft, _ => Choose(new(targetUsername, userId)));
    }

    /// <summary>The person whose profile comes next.</summary>
    internal static void Choose(UserInfo user) => (Username, UserId) = (user.Username, user.UserId);
}
