using Moxaris.Accounts;
using Moxaris.Apps;

namespace Moxaris.Stage;

/// <summary>Where the pictures of users are.</summary>
public static class ProfileService
{
    public static string GetUserProfileIconURL(string userId) => ApiUtils.FormatUrlToHttps($"https://{AppSettings.ImageHost}/users/{userId}/profile.png");

    public static async Task<string> GetMyProfileIconURL(this IAccountService account) => GetUserProfileIconURL(await account.GetUserId());
}
