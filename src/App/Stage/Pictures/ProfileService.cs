using Moxaris.Accounts;
using Moxaris.Apps;

namespace Moxaris.Stage;

/// <summary>The pictures that stand for users everywhere.</summary>
public static class ProfileService
{
    public static string GetUserProfileIconURL(string userId) => ApiUtils.FormatUrlToHttps($"https://{AppSettings.ImageHost}/users/{userId}/profile.png");

    public static async Task<string> GetMyProfileIconURL(this IAccountService account) => GetUserProfileIconURL(await account.GetUserId());

    /// <summary>Makes it the user's picture. An empty text says that it isn't stored.</summary>
    public static async Task<string> UploadProfilePicture(this IAccountService account, Texture face, ImageLoader images)
    {
        var id = await account.UploadImage(face);
        images.Forget(await account.GetMyProfileIconURL());
        if (!string.IsNullOrEmpty(id)) EventBusSingleton.EventBus.Fire(EventTypes.OwnPictureSaved);
        return id;
    }
}
