using Moxaris.Accounts;
using Moxaris.Components.Social.Model;
using Moxaris.Social;
using Moxaris.UiDataProviders.Drafts;

namespace Moxaris.SocialFeeds.Activity.Service;

/// <summary>Small pictures of the user's posts, for the list of what happened to them.</summary>
public interface IActivityThumbService
{
    /// <summary>The service keeps the sprite. Null when the post isn't among the newest, or has no picture.</summary>
    Task<Sprite?> GetOrCreateLookThumbnail(string? feedId);

    /// <summary>The caller's reference.</summary>
    Task<Ref<Sprite>> CreateRefThumbnailFromUrl(string? thumbnailUrl);

    /// <summary>Asks for the user's posts, which may be others than last time.</summary>
    Task Initialize();

    void Dispose();
}

public sealed class ActivityThumbService(ImageLoader imageLoader, IFeedService feedService, IAccountService account) : IActivityThumbService
{
    private const int NewestPosts = 25;
    private const int Border = 5;

    /// <summary>Where the person stands in a look's picture.</summary>
    private static readonly Rect Middle = new(new(0.25f, 0.4f), new(0.5f, 0.5f));

    private readonly KeptPictures<Sprite> pictures = new(NewestPosts);
    private readonly KeptAnswer<List<FeedData>> posts = new();

    public Task Initialize()
    {
        posts.Forget();
        return Posts();
    }

    public async Task<Sprite?> GetOrCreateLookThumbnail(string? feedId) => string.IsNullOrEmpty(feedId) ? null
        : await pictures.Get(feedId, async () => await CreateRefThumbnailFromUrl((await Posts()).Find(post => post.FeedId == feedId)?.Look.ThumbnailUrl));

    public async Task<Ref<Sprite>> CreateRefThumbnailFromUrl(string? thumbnailUrl)
    {
        if (string.IsNullOrEmpty(thumbnailUrl)) return default;
        using var picture = DraftUiDataProvider.FindLocalLookThumbnail(thumbnailUrl) is { Length: > 0 } copy
            ? await imageLoader.LoadFileAsSpriteAsync(copy)
            : await imageLoader.LoadWhenAnsweredAsync(ApiUtils.FormatUrlToHttps(thumbnailUrl), ServiceManager.Ended);
        if (picture.Item?.Texture is not { } whole) return default;
        var cut = CreateRef.FromEngineObject(TextureUtils.TextureResizeAndZoomRect(whole, Middle, whole.Width / 2, whole.Height / 2, Border));
        return CreateRef.FromDependentResource(CreateRef.FromEngineObject(new Sprite(cut.Item!)), cut);
    }

    public void Dispose() => pictures.Dispose();

    private Task<List<FeedData>> Posts() => posts.Get(async () =>
        (await feedService.GetUserFeedsAsync(await account.GetUserId(), NewestPosts, null)).Feeds ?? throw new FeedServiceException());
}
