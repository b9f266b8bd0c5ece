using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.Components.Social.Model;
using Moxaris.Social;
using Moxaris.Stage;
using Moxaris.Thrifting;

namespace Moxaris.Screens;

/// <summary>
/// Fills a profile page with one person. Each part comes, or fails, by itself; what comes after the visit has ended is
/// dropped.
/// </summary>
public sealed class ProfileVisit(
    ProfilePage page, UserInfo user, bool isOwn, IConsumerGQLService profiles, IFeedService feeds,
    ISocialUserService statistics, MoxarisAppStateManager states, IWearableService wearables, IClosetService closet,
    ImageLoader images, ITagsService? tags = null) : IDisposable
{
    private const int LooksAtOnce = 25;
    private const string OutfitCount = "OUTFIT", ThriftedItemCount = "THRIFTED_ITEMS";

    private readonly CancellationTokenSource end = new();
    private Task<bool>? looks, who;
    private int countedOutfits, hiddenOutfits;
    private bool isGone;

    public UserInfo User => user;

    /// <summary>Where looks are liked, nobody counts them.</summary>
    private int Outfits => Math.Max(countedOutfits - hiddenOutfits, page.Looks.Items.Count);

    private bool HasEnded => end.IsCancellationRequested;

    private static bool IsThriftingOn => FeatureManager.IsOn(TavrelFeatureFlags.ThriftingM1);

    /// <param name="isFollowed">What <paramref name="showFollowed"/> is to show; null when there is no answer.</param>
    public async Task Load(Task<bool?>? isFollowed = null, Action<bool?>? showFollowed = null)
    {
        page.SetFailed(false);
        page.SetLoading(true);
        page.TabGroup.Node.IsActive = IsThriftingOn;
        var parts = new List<Task<bool>>();
        // The page comes in meanwhile, so each has a frame of its own.
        foreach (var part in (Func<Task<bool>>[])[() => looks = ShowLooks(), () => who = ShowWho(), ShowFollowing, ShowStatistics, ShowDesigns])
        {
            parts.Add(Reported.OrDefault(part));
            await Waits.NextFrame();
            if (HasEnded) return;
        }
        // Nothing waits for it.
        ShowPicture().Forget();
        var done = await Task.WhenAll(parts);
        if (HasEnded) return;
        page.SetLoading(false);
        if (isGone)
        {
            page.ShowGone();
            showFollowed?.Invoke(null);
            return;
        }
        page.IsWhole |= !done.Contains(false);
        page.SetFailed(!page.IsWhole);

        async Task<bool> ShowFollowing()
        {
            if (isFollowed == null) return true;
            var answer = await isFollowed;
            // The words above the button would push it from under a finger. Where they are there, so is the button, and may be tapped meanwhile.
            if (!page.IsWhole) await who!.Settled();
            if (answer is { } known && !HasEnded) showFollowed!(known);
            return answer != null;
        }
    }

    /// <summary>Reads on until the post is there. Null when the user has no such post.</summary>
    public async Task<FeedData?> FindPost(string feedId)
    {
        if (looks != null) await looks.Settled();
        while (!HasEnded)
        {
            if (page.Looks.Items.FirstOrDefault(post => string.Equals(post.FeedId, feedId, StringComparison.OrdinalIgnoreCase)) is { } found) return found;
            if (!await page.Looks.LoadMore()) return null;
        }
        return null;
    }

    public async Task ShowPicture()
    {
        if (string.IsNullOrEmpty(user.UserId)) return;
        var address = ProfileService.GetUserProfileIconURL(user.UserId);
        // Whoever saves the own one sees to that.
        if (!isOwn) images.Forget(address);
        var picture = await images.LoadWhenAnsweredAsync(address, end.Token);
        if (HasEnded) picture.Dispose();
        // Who has none shows the usual one.
        else if (picture.IsAlive) page.SetPicture(picture);
    }

    public void Dispose()
    {
        end.Cancel();
        page.FittingRoom.Leave();
    }

    private async Task<bool> ShowWho()
    {
        if (isOwn)
        {
            var own = await profiles.GetMyProfile();
            if (own != null && !HasEnded) page.ShowOwn(own);
            return own != null;
        }
        var answer = await profiles.FindUser(user.Username, user.UserId);
        isGone = answer is { getUserProfile: null };
        if (answer?.getUserProfile is { } other && !HasEnded)
            page.ShowWords(other.firstName, other.lastName, other.prefUsername, other.bio, other.instagram);
        return answer != null;
    }

    /// <summary>Asked for at once, both come in one answer.</summary>
    private async Task<bool> ShowStatistics()
    {
        // The question could overtake what was just rated or taken.
        await Task.WhenAll(Liking.AllArrived, ThriftMarks.Arrived);
        return !(await Task.WhenAll(ShowTags(), ShowCounts())).Contains(false);
    }

    private async Task<bool> ShowTags()
    {
        if (!FeatureManager.IsOn(TavrelFeatureFlags.LookRating) || tags == null) return true;
        var known = await tags.GetTagsDataByTags(await tags.FetchUsersTopTags(user.UserId));
        string[] addresses = [.. known.Select(tag => ApiUtils.FormatUrlToHttps(tag.Url ?? ""))];
        var haveIcons = false;
        AskAgain.UntilDone(async () =>
        {
            var icons = await Task.WhenAll(addresses.Select(address => images.LoadImageAsSpriteAsync(address)));
            if (!HasEnded) page.ShowTags([.. known.Zip(icons)]);
            else foreach (var icon in icons) icon.Dispose();
            haveIcons = true;
            return HasEnded || !addresses.Any(images.IsSilent);
        }, end.Token).Forget();
        // What stands below them would move from under a finger if they came as late as their icons.
        if (!haveIcons && !HasEnded) page.ShowTags([.. known.Select(tag => (tag, default(Ref<Sprite>)))]);
        return true;
    }

    private async Task<bool> ShowLooks()
    {
        var (first, cursor) = await NextLooks(null);
        if (HasEnded || first == null) return first != null;
        page.Looks.Renew(first, cursor == null ? null : async () =>
        {
            if (cursor == null) return [];
            var (next, after) = await NextLooks(cursor);
            if (next != null) cursor = after;
            return next;
        });
        page.ShowZeroStates(hasLooks: first.Count > 0);
        page.TabGroup.RefreshTabTxtCount(Outfits);
        await page.GoToKeptPlace(ProfileTabGroup.ProfileTabType.Outfits);
        return true;
    }

    // Newest first, and nothing that the user doesn't want to see again.
    private async Task<(IReadOnlyList<FeedData>? Posts, string? Cursor)> NextLooks(string? cursor)
    {
        await Liking.AllArrived;
        var (posts, next) = await feeds.GetUserFeedsAsync(user.UserId, LooksAtOnce, cursor);
        var reported = isOwn ? null : states.GetState<HashSet<string>>(StateNames.BlockedFeeds);
        var shown = posts?.Where(post => reported?.Contains(post.FeedId ?? "") != true).OrderByDescending(post => post.Look.CreatedAt).ToList();
        hiddenOutfits = (cursor == null ? 0 : hiddenOutfits) + (posts?.Count - shown?.Count ?? 0);
        return (shown, string.IsNullOrEmpty(next) ? null : next);
    }

    private async Task<bool> ShowDesigns()
    {
        if (!IsThriftingOn) return true;
        // One of them may just have been deleted.
        if (isOwn) await closet.Answered;
        var designs = await wearables.GetThriftableWearbles(user.UserId ?? "");
        if (designs == null) return false;
        await ThriftMarks.Arrived;
        // Without the closet nothing is known to be in it.
        var owned = isOwn ? null : await closet.GetClosetItems();
        if (HasEnded) return true;
        page.Designs.AreThriftable = !isOwn;
        page.Designs.Renew([.. designs.Wearables.Select(design => ThriftedItemData.From(design, owned))]);
        page.ShowZeroStates(hasDesigns: designs.Wearables.Count > 0);
        page.TabGroup.RefreshTabTxtCount(Outfits, designs.Wearables.Count);
        await page.GoToKeptPlace(ProfileTabGroup.ProfileTabType.Designs);
        return true;
    }

    private async Task<bool> ShowCounts()
    {
        var counts = await Task.WhenAll(statistics.GetUserStatsCount(user.UserId, OutfitCount), statistics.GetUserStatsCount(user.UserId, ThriftedItemCount));
        if (HasEnded) return true;
        countedOutfits = (int)counts[0];
        // Without an answer they are 0, too. The looks tell when there are none.
        if (Outfits > 0) page.TabGroup.RefreshTabTxtCount(Outfits);
        if (IsThriftingOn && counts[1] > 0) page.SetThriftedCount((int)counts[1]);
        return true;
    }
}
