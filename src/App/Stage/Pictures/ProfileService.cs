using Moxaris.Components.Accounts;
using Moxaris.Utils;

namespace Moxaris.Components.Pictures;

/// <summary>Where the pictures of users are.</summary>
public static class ProfileService
{
    public static string GetUserProfileIconURL(string userId) => ApiUtils.FormatUrlToHttps($"https://{AppSettings.ImageHost}/users/{userId}/profile.png");

    public static async Task<string> GetMyProfileIconURL() => GetUserProfileIconURL(await AccountServiceProvider.Instance!.GetUserId());
}
