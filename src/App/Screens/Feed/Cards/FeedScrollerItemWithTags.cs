/*
 * Adds a face, tags and a way to the thrift shop to the common card. Each new post reloads the
 * face and the tags beside what the base class does. A tap on a tag goes to Rate, which changes
 * the post and the view first, then sends the rating, and takes it back if that fails.
 */
using Moxaris.Social;
using Moxaris.Thrifting;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>A card on which looks are rated with tags.</summary>
public sealed class FeedScrollerItemWithTags : FeedCard
{
    [Authored] public Image _profileIcon = null!;
    [Authored] public Sprite _defaultProfileIcon = null!;
    [Authored] public TagsContainerWidget _tagsContainer = null!;
    [Authored] public MoxarisButton _thriftingCTA = null!;

    private IProfilePictureThumbService? profilePictureService;

    public override Task SetFeedElement(FeedElement feedElement, FeedScroller feedScroller, bool createThumbnail)
    {
        // All three must hold, so the button doesn't lead to a shop with nothing to offer.
        _thriftingCTA.Node.IsActive = feedElement.HasThriftableWearables && FeatureManager.IsOn(TavrelFeatureFlags.ThriftingM1)
            && ThriftingWidget.Offers(feedElement.ThriftableWearables).Count > 0;
        // The base call has to stand first: it binds the post before the other two start, and they
        // drop their results if FeedElement isn't that post.
        return Task.WhenAll(base.SetFeedElement(feedElement, feedScroller, createThumbnail), ShowProfileIcon(feedElement), ShowTags(feedElement, reset: true));
    }

    public override void SetProfilePictureService(IProfilePictureThumbService? service) => profilePictureService = service;

    protected override void OnCreated()
    {
        base.OnCreated();
        _thriftingCTA.onClick.Add(() => Do(post =>
        {
            // Set before the event, so that whoever handles it can already read whose shop is
            // meant.
            ServiceManager.Need<MoxarisAppStateManager>().SetState(StateNames.ThriftShopUserId, post.UserId);
            EventBusSingleton.EventBus.Fire(EventTypes.ThriftingCTAClick, post);
        }));
        _tagsContainer.TagClicked += chip => Rate(chip.TagType).Forget();
        // Only a catalogue that is already loaded is used here; otherwise ShowTags waits for it.
        if (Home.Tags?.Load() is { IsCompletedSuccessfully: true, Result: var catalogue }) _tagsContainer.Prepare(catalogue);
    }

    private async Task ShowProfileIcon(FeedElement post)
    {
        // A known face or the default one goes up at once, so the last person's doesn't linger
        // during the wait.
        _profileIcon.Sprite = profilePictureService?.Known(post.UserId) ?? _defaultProfileIcon;
        var picture = profilePictureService == null ? null : await profilePictureService.GetOrCreateProfileThumbnail(post.UserId);
        if (picture != null && this.IsAlive() && FeedElement == post) _profileIcon.Sprite = picture;
    }

    private async Task ShowTags(FeedElement post, bool reset)
    {
        var catalogue = await Home.Tags!.Load();
        if (this.IsAlive() && FeedElement == post) _tagsContainer.RefreshTags(post, catalogue, reset);
    }

    /// <summary>Counts at once, and goes back when the answer is no.</summary>
    private async Task Rate(string tagType)
    {
        if (FeedElement is not { } post) return;
        Mark(post, tagType);
        await ShowTags(post, reset: false);
        AnalyticsReporter.LogEvent(AnalyticEvents.FeedTagged, ("Tag", tagType));
        await TappedSwitches.Tapped($"{Liking.Thing}{post.Id} {tagType}", isOn: true, "Your rating didn't arrive. Please try again.",
            () => ServiceManager.Need<ITagsService>().CreateTag(post.FeedData!, tagType), () =>
            {
                Count(post, tagType, -1);
                post.TaggedByUser!.Remove(tagType);
                // Count and mark are both taken back before the post is drawn again.
                Home.ShowAgain(post);
            }, () => Home.Provider.Changed(post.Id, held =>
        {
            // The held post may already carry the tag, as when it is the very one marked above;
            // counting it again would be one too many.
            if (held.TaggedByUser?.Contains(tagType) == true) return;
            Mark(held, tagType);
            Home.ShowAgain(held);
        }));
    }

    private static void Mark(FeedElement post, string tagType)
    {
        Count(post, tagType, 1);
        (post.TaggedByUser ??= []).Add(tagType);
    }

    private static void Count(FeedElement post, string tagType, int change)
    {
        var tags = post.Tags ??= [];
        var at = tags.FindIndex(tag => tag.TagType == tagType);
        // A tag nobody has used is added with 1. Taken back, it stays in the list with 0; one that
        // had 4 goes to 5 and back to 4.
        if (at < 0) tags.Add(new(tagType, change));
        else tags[at] = tags[at] with { Count = tags[at].Count + change };
    }
}
