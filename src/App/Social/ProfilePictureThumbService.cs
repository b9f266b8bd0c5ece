using Moxaris.Stage;

namespace Moxaris.Social;

/// <summary>Profile pictures for lists of people. Its owner disposes it with the list.</summary>
public interface IProfilePictureThumbService
{
    /// <summary>The service keeps the sprite. Null when there is no picture.</summary>
    Task<Sprite?> GetOrCreateProfileThumbnail(string? userId);

    void Dispose();
}

public sealed class ProfilePictureThumbService(ImageLoader imageLoader) : IProfilePictureThumbService
{
    private readonly KeptPictures<Sprite> pictures = new(most: 50);

    public async Task<Sprite?> GetOrCreateProfileThumbnail(string? userId) =>
        string.IsNullOrEmpty(userId) ? null
            : await pictures.Get(userId, () => imageLoader.LoadWhenAnsweredAsync(ProfileService.GetUserProfileIconURL(userId), ServiceManager.Ended));

    public void Dispose() => pictures.Dispose();
}
