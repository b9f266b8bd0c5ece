using Moxaris.Stage;

namespace Moxaris.Social;

/// <summary>Profile pictures for lists of people. Its owner disposes it with the list.</summary>
public interface IProfilePictureThumbService
{
    /// <summary>The service keeps the sprite. Null when there is no picture.</summary>
    Task<Sprite?> GetOrCreateProfileThumbnail(string? userId);

    /// <summary>What can be shown until then: the picture, or the one that somebody had before. Null when none is there.</summary>
    Sprite? Known(string? userId) => null;

    void Dispose();
}

public sealed class ProfilePictureThumbService(ImageLoader imageLoader) : IProfilePictureThumbService
{
    private KeptPictures<Sprite> pictures = new(most: 50), before = new(most: 50);

    public async Task<Sprite?> GetOrCreateProfileThumbnail(string? userId) =>
        string.IsNullOrEmpty(userId) ? null
            : await pictures.Get(userId, () => imageLoader.LoadWhenAnsweredAsync(ProfileService.GetUserProfileIconURL(userId), ServiceManager.Ended));

    public Sprite? Known(string? userId) => string.IsNullOrEmpty(userId) ? null : pictures.Known(userId) ?? before.Known(userId);

    /// <summary>Another visit will ask again, as people change their pictures. Nobody shows any now.</summary>
    public void Renew()
    {
        before.Dispose();
        (before, pictures) = (pictures, new(most: 50));
    }

    public void Dispose()
    {
        before.Dispose();
        pictures.Dispose();
    }
}
