using Moxaris.Social;

namespace Moxaris.SocialFeeds;

/// <summary>What the home feed keeps between visits, so that whoever comes back finds it as it was. It ends with the app's scene.</summary>
public sealed class HomeFeed : Component
{
    private const int PageSize = 5;

    /// <summary>The looks that are fetched before anybody sees the feed.</summary>
    private const int FirstLooks = 3;

    private readonly KeptPictures<Texture> pictures = new(most: 16);
    private ProfilePictureThumbService? faces;
    private string? type;

    /// <summary>A post changed otherwise than by a tap on its card, which is to show it anew.</summary>
    public event Action<FeedElement>? PostChanged;

    /// <summary>Some posts are to be seen no more. People may be back in the feed by the time that the server agrees to it.</summary>
    public event Action? PostsWithdrawn;

    public DefaultFeedProvider Provider => field ??= ServiceManager.Make<DefaultFeedProvider>();

    public TagCatalogue? Tags { get; } = ServiceManager.TryGet<ITagsService>() is { } tags ? new(tags) : null;

    public FollowMarks Follows { get; } = new();

    public ProfilePictureThumbService ProfilePictureService => faces ??= ServiceManager.Make<ProfilePictureThumbService>();

    /// <summary>One of <see cref="FeedTypes"/>: the tab that is or was chosen.</summary>
    public string Type
    {
        get => type ??= FirstType;
        set => type = value;
    }

    private static string FirstType => (FeatureManager.IsOn(TavrelFeatureFlags.Trending), FeatureManager.IsOn(TavrelFeatureFlags.ForYou)) switch
    {
        (true, true) => FeedTypes.Trending,
        (false, false) when FeatureManager.IsOn(TavrelFeatureFlags.LookRating)
            && FeatureManager.IsOn(TavrelFeatureFlags.EnabledTrendingOnTheMainFeed) => FeedTypes.Trending,
        _ => FeedTypes.Recent,
    };

    /// <summary>Fetches what the first visit shows at once, unless something changes before it. Nobody has to wait for it.</summary>
    public async Task GetReady()
    {
        ServiceManager.Need<MoxarisAppStateManager>(this).SetState(StateNames.SocialFeedsVisited, true);
        Tags?.Load().Forget();
        foreach (var post in (await Provider.GetFeedElements(0, PageSize, getNewestFeedsForTheFirstPage: false, Type)).Take(FirstLooks)) Fetch(post);
    }

    /// <summary>Has the post's picture and video there when somebody comes to it.</summary>
    public void Fetch(FeedElement post)
    {
        PictureOf(post).Forget();
        if (!string.IsNullOrEmpty(post.Url)) VideoFiles.Get(post.Url).Forget();
    }

    public void ShowAgain(FeedElement post) => PostChanged?.Invoke(post);

    /// <summary>A post was deleted, or its maker blocked.</summary>
    public void Withdraw(Predicate<FeedElement> isMeant)
    {
        Provider.Remove(isMeant);
        PostsWithdrawn?.Invoke();
    }

    /// <summary>The next visit begins with the newest post.</summary>
    public void BeginAnew() => Provider.ClearCache();

    /// <summary>The look's picture, which stays the feed's. Null when it can't be had.</summary>
    public async Task<Texture?> PictureOf(FeedElement post)
    {
        if (post.FeedData?.Look.ThumbnailUrl is not { Length: > 0 } address) return null;
        return await pictures.Get(address, async () =>
        {
            using var picture = await ServiceManager.Need<ImageLoader>().LoadImageAsTextureAsync("https://" + address, VirtualScreen.ReferenceResolution.Y);
            return picture.Item == null ? default : CreateRef.FromEngineObject(await FeedPicture.Of(picture.Item));
        });
    }

    protected override void OnDestroyed()
    {
        pictures.Dispose();
        faces?.Dispose();
        Tags?.Dispose();
    }
}
