/*
 * Fills one row of the activity list with a text, a time, a mark for fresh ones and a picture, and
 * leads a tap to a link. Initialize binds the row to an ActivityData and starts loading the
 * picture without waiting for it; a tap runs OnClickActivity, then FollowLink, which hands the
 * link to LinkVisits. The subclasses supply the description, the link and the picture for their
 * kind. A row can get another item while something loads or waits, so each such step compares Item
 * with the one it began with.
 */
using Moxaris.Apps;
using Moxaris.Components.Social.Model;
using Moxaris.Engine.Text;
using Moxaris.Service.DeepLink;
using Moxaris.Social;
using Moxaris.SocialFeeds.Activity.Service;
using Moxaris.UiDataProviders.Outfits;

namespace Moxaris.SocialFeeds.Activity;

/// <summary>
/// One thing that happened to the user's looks, designs or account. What differs between the kinds is what a row says, the
/// picture beside it, and where a tap leads.
/// </summary>
public abstract class ActivityItem : Component
{
    /// <summary>Seconds.</summary>
    private const float LinkPatience = 8;

    [Authored] public Button button = null!;
    [Authored] public Graphic freshIcon = null!;
    [Authored] public Text mainDescriptionLabel = null!;
    [Authored] public Text timeStampLabel = null!;
    [Authored] public Image userThumb = null!;

    /// <summary>
    /// Held for as long as the row shows it. It stays default when the sprite belongs to somebody
    /// else, so that the row doesn't free what it doesn't own.
    /// </summary>
    private Ref<Sprite> thumbnail;

    /// <summary>Tells the post's id.</summary>
    public event Action<string?>? ActivityClicked;

    /// <summary>Tells a task that ends once the tap has led somewhere: the way may have to be asked for.</summary>
    public event Action<Task>? Opening;

    public ActivityData? Item { get; private set; }

    /// <summary>What the row says.</summary>
    protected abstract string Description { get; }

    /// <summary>Where a tap leads. It may come with the picture only.</summary>
    protected abstract string? Link { get; }

    /// <summary>Whether links are followed at all.</summary>
    protected virtual bool CanFollow => FeatureManager.IsOn(TavrelFeatureFlags.DeepLinkService);

    /// <param name="timeStamp">Now, in seconds since 1970.</param>
    public virtual void Initialize(IActivityThumbService activityThumbService, ActivityData item, decimal? timeStamp)
    {
        // Has to come first: Description and ShowTime read Item, and ShowThumbnail drops its
        // picture if Item is a different one.
        Item = item;
        mainDescriptionLabel.Content = Description;
        ShowTime(timeStamp);
        // Without the social service the left side is null, which isn't true, so the mark stays
        // off.
        freshIcon.Enabled = ServiceManager.TryGet<ISocialUserService>()?.IsFreshMessage(item) == true;
        // Repeated until ShowThumbnail returns true, or the row's lifetime ends.
        AskAgain.UntilDone(() => ShowThumbnail(activityThumbService, item), Lifetime).Forget();
    }

    /// <inheritdoc cref="Initialize"/>
    public void ShowTime(decimal? timeStamp) => timeStampLabel.Content = FormattingUtils.FormatTime(timeStamp, Item!.Created);

    /// <summary>
    /// With Item null, a picture still on its way finds that it has come too late and frees itself.
    /// The one already shown stays until OnDestroyed.
    /// </summary>
    public virtual void Dispose() => (Item, ActivityClicked, Opening) = (null, null, null);

    public virtual void OnClickActivity()
    {
        // Told before CanFollow is asked, so listeners hear of the tap even where links are off.
        ActivityClicked?.Invoke(Item?.FeedId);
        if (!CanFollow) return;
        var opening = FollowLink();
        Opening?.Invoke(opening);
    }

    public void DismissActivity() => freshIcon.Enabled = false;

    /// <summary>The picture beside it, and whose it is: a reference of the row's own, or none for a sprite that somebody else keeps.</summary>
    protected abstract Task<(Sprite? Sprite, Ref<Sprite> Own)> LoadThumbnail(IActivityThumbService thumbnails, ActivityData item);

    protected override void OnCreated()
    {
        // Hidden until ShowThumbnail has a picture, so a kind without one shows no empty frame.
        userThumb.Node.IsActive = false;
        button.Clicked.Add(() => OnClickActivity());
    }

    protected override void OnDestroyed() => thumbnail.Dispose();

    private async Task FollowLink()
    {
        var item = Item;
        // The wait also ends when the row is hidden or gets another item. Only the link of
        // ActivityNewUnlockable can be null, as it comes with the picture; the other kinds go
        // straight on.
        if (Link == null && !await Waits.Until(() => Link != null || !IsActiveAndEnabled || Item != item, Lifetime).EndsWithin(LinkPatience))
        {
            LinkVisits.SayNowhere();
            return;
        }
        // Asked again after the wait, since it may have ended because the row was hidden or
        // reused. Then the tap leads nowhere, without a message.
        if (!IsActiveAndEnabled || Item != item || Link is not { } link) return;
        LinkVisits.Add(link);
        await LinkVisits.Follow();
    }

    /// <summary>False when it isn't known whether there is one.</summary>
    private async Task<bool> ShowThumbnail(IActivityThumbService thumbnails, ActivityData item)
    {
        try
        {
            var (sprite, own) = await LoadThumbnail(thumbnails, item);
            // The row is gone or shows something else by now, and nobody but this method holds the
            // reference.
            if (!this.IsAlive() || Item != item) own.Dispose();
            else if (sprite.IsAlive()) (thumbnail, userThumb.Sprite, userThumb.Node.IsActive) = (own, sprite, true);
            // Also when there is no picture: that is an answer too, and ends the repeating.
            return true;
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"{GetType().Name}'s SetThumbnail can't set thumbnail: {exception}");
            // False for the same item, so it is tried again. For another one it is true, because
            // that item's own Initialize has begun a loop of its own.
            return Item != item;
        }
    }
}

public sealed class ActivityItemNewFollow : ActivityItem
{
    protected override string Description => Item!.SenderUsername + " started follow you";

    protected override string Link => "quillapp://follow/params?userid=" + Item!.SenderId;

    /// <summary>
    /// A null sprite leaves the image hidden and counts as done.
    /// </summary>
    protected override Task<(Sprite? Sprite, Ref<Sprite> Own)> LoadThumbnail(IActivityThumbService thumbnails, ActivityData item) =>
        Task.FromResult(default((Sprite?, Ref<Sprite>)));
}

/// <summary>Something about one of the user's posts.</summary>
public abstract class ActivityItemOfLook : ActivityItem
{
    /// <summary>
    /// The default reference says that the sprite isn't the row's to free.
    /// </summary>
    protected override async Task<(Sprite? Sprite, Ref<Sprite> Own)> LoadThumbnail(IActivityThumbService thumbnails, ActivityData item) =>
        (await thumbnails.GetOrCreateLookThumbnail(item.FeedId), default);
}

public sealed class ActivityItemNewLike : ActivityItemOfLook
{
    protected override string Description => Item!.SenderUsername + " luved your look";

    protected override string Link => "quillapp://like/params?feedid=" + Item!.FeedId;
}

public sealed class ActivityItemNewTag : ActivityItemOfLook
{
    protected override string Description => Item!.SenderUsername + " rated your outfit " + Item.TagType;

    protected override string Link => $"quillapp://tag/params?feedid={Item!.FeedId}&tagtype={Item.TagType}";
}

/// <summary>Somebody took one of the user's designs, or wore it in a look.</summary>
public abstract class ActivityItemOfDesign : ActivityItem
{
    protected override async Task<(Sprite? Sprite, Ref<Sprite> Own)> LoadThumbnail(IActivityThumbService thumbnails, ActivityData item)
    {
        // The item has to be a ThriftActivityData. With another type the cast throws, which
        // ShowThumbnail logs.
        var picture = await Load(thumbnails, ((ThriftActivityData)item).WearableIconUrl);
        // The same reference gives the sprite and goes to the row as its own, which then disposes
        // it.
        return (picture.Item, picture);
    }

    /// <summary>
    /// The caller becomes the owner of the reference that this returns.
    /// </summary>
    protected abstract Task<Ref<Sprite>> Load(IActivityThumbService thumbnails, string? url);
}

public sealed class ActivityItemThrift : ActivityItemOfDesign
{
    protected override string Description => Item!.SenderUsername + " Thrifted ur design!";

    /// <summary>
    /// For this kind FeedId goes into the wearableUrl parameter, not into a feedid.
    /// </summary>
    protected override string Link => $"quillapp://thriftedmyitem/params?userid={Item!.SenderId}&wearableUrl={Item.FeedId}";

    /// <summary>
    /// Followed even while the DeepLinkService flag is off, unlike the other kinds.
    /// </summary>
    protected override bool CanFollow => true;

    /// <summary>
    /// The scheme is put in front here, whereas ActivityItemFeedThrift passes its url on unchanged.
    /// </summary>
    protected override Task<Ref<Sprite>> Load(IActivityThumbService thumbnails, string? url) =>
        ServiceManager.Need<ImageLoader>().LoadWhenAnsweredAsync("https://" + url, Lifetime);
}

public sealed class ActivityItemFeedThrift : ActivityItemOfDesign
{
    protected override string Description => Item!.SenderUsername + " has posted an outfit with your design!";

    protected override string Link => $"quillapp://lookcreatedwithmyitem/params?userid={Item!.SenderId}&feedid={Item.FeedId}";

    protected override Task<Ref<Sprite>> Load(IActivityThumbService thumbnails, string? url) => thumbnails.CreateRefThumbnailFromUrl(url);
}

public sealed class ActivityItemNewTopLeaderboard : ActivityItem
{
    private const int NarrowTop = 10, WideTop = 100;

    protected override string Description => $"OMG, you're trending in the TOP {Top}!";

    protected override string Link => $"quillapp://leaderboard/params?userid={Item!.SenderId}&tagtype={Item.TagType}&toptier={Top}";

    /// <summary>
    /// Rank 10 still gives 10, rank 11 gives 100, and so does an item that isn't a
    /// LeaderboardActivityData. Text and link both use it, so they name the same tier.
    /// </summary>
    private int Top => Item is LeaderboardActivityData { Rank: <= NarrowTop } ? NarrowTop : WideTop;

    protected override async Task<(Sprite? Sprite, Ref<Sprite> Own)> LoadThumbnail(IActivityThumbService thumbnails, ActivityData item)
    {
        // Without the service the row goes without an icon, and isn't asked again.
        if (ServiceManager.TryGet<ITagsService>() is not { } tags) return default;
        var icon = await TagIcons.Load(tags, item.TagType);
        return (icon.Item, icon);
    }
}

/// <summary>The user earned a piece. A tap leads to it among the rewards.</summary>
public sealed class ActivityNewUnlockable : ActivityItem
{
    private const string rewardLink = "quillapp://unlockablesminiscope/params?assetid=";

    /// <summary>Shown for pieces that the content doesn't have. The pink sunglasses.</summary>
    private const string defaultAsset = "0961ffd8-2403-ef62-f50a-19322dd4b6c8";

    /// <summary>
    /// In characters. A shorter id is taken for no id at all, and defaultAsset steps in.
    /// </summary>
    private const int ShortestGuid = 16;

    /// <summary>
    /// Set by LoadThumbnail once the piece is there. Until then Link is null, and a tap waits in
    /// FollowLink.
    /// </summary>
    private string? assetId;

    protected override string Description => "You've unlocked a new item by rating outfits. Keep rating to unlock more!";

    protected override string? Link => assetId == null ? null : $"{rewardLink}{assetId}&assetType=wearable&actiontype=rating";

    public override void OnClickActivity()
    {
        // Logged before the link is followed, and only where it may be.
        if (CanFollow) AnalyticsReporter.LogEvent(AnalyticEvents.UnlockableActivityDrawerDeepLink);
        base.OnClickActivity();
    }

    protected override async Task<(Sprite? Sprite, Ref<Sprite> Own)> LoadThumbnail(IActivityThumbService thumbnails, ActivityData item)
    {
        if (item is not UnlockableActivityData { RewardItemId: var guid }) return default;
        // Null, "abc" with its 3 characters, and a longer id with "test" in it all become
        // defaultAsset. The comparison is ordinal, so "TEST" doesn't count.
        if (guid is not { Length: >= ShortestGuid } || guid.Contains("test", StringComparison.Ordinal)) guid = defaultAsset;
        var piece = await ServiceManager.Need<UserOutfitUiDataProvider>().GetUnlockableDataAsyncFromGUID(guid);
        // Set before the picture is looked at, so a piece without one can still be opened. The
        // check keeps a late answer from giving its link to another item.
        if (Item == item) assetId = piece.Item?.AssetId;
        // The picture comes from the piece, so the piece isn't disposed on this path: the new
        // reference is made of both and goes to the row.
        if (piece.Item?.Thumbnail is { } picture) return (picture, CreateRef.FromDependentResource(picture, piece));
        // Nothing holds on to the piece here, as assetId is already copied out of it.
        piece.Dispose();
        CrashReporter.LogWarning($"ActivityNewUnlockable's SetThumbnail using guid {guid} can't set thumbnail");
        return default;
    }
}
