using Moxaris.Stage;

namespace Moxaris.Social;

/// <summary>Profile pictures for lists of people. Its owner disposes it with the list.</summary>
public interface IProfilePictureThumbService
{
    /// <summary>The service keeps the sprite. Null when there is no picture.</summary>
    Task<Sprite?> GetOrCreateProfileThumbnail(string? userId);

    void Dispose();
}

/// <summary>Asks for each picture once, and keeps the latest.</summary>
public sealed class ProfilePictureThumbService(ImageLoader imageLoader) : IProfilePictureThumbService
{
    /// <summary>More than any screen shows at once.</summary>
    private const int MostPictures = 50;

    private readonly OrderedDictionary<string, Task<Ref<Sprite>>> pictures = [];

    public async Task<Sprite?> GetOrCreateProfileThumbnail(string? userId)
    {
        if (string.IsNullOrEmpty(userId)) return null;
        if (pictures.Remove(userId, out var known)) pictures.Add(userId, known);
        else
        {
            while (pictures.Count >= MostPictures) Forget(pictures.GetAt(0).Key);
            pictures.Add(userId, known = imageLoader.LoadImageAsSpriteAsync(ProfileService.GetUserProfileIconURL(userId)));
        }
        return (await known).Item;
    }

    public void Dispose()
    {
        foreach (var userId in pictures.Keys.ToArray()) Forget(userId);
    }

    private void Forget(string userId)
    {
        pictures.Remove(userId, out var picture);
        Release(picture!).Forget();

        static async Task Release(Task<Ref<Sprite>> picture) => (await picture).Dispose();
    }
}
