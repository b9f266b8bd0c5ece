/*
 * Lists the people who liked one post, page by page, in a drawer. Show names the post and keeps
 * the drawer shut; Open has to come after it, as it empties the list, raises the drawer and asks
 * for the first page of that post. From then on OnUpdate asks for further pages when the end of
 * the list comes near. ResetLikes counts up fillings, and a LoadMore that finds another count
 * after its wait drops its answer, so names from an earlier filling don't land in the list.
 */
using Moxaris.Apps;
using Moxaris.Services.Model;
using Moxaris.Social;
using Moxaris.SocialFeeds;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Who liked a post, in a drawer that comes up over it. More names come while one scrolls.</summary>
public sealed class FeedLikesView : Component
{
    private const string Failure = "The likes can't be loaded right now.";
    private const int PageSize = 25;
    /// <summary>
    /// NearEnd is a share of the scroll way, where 1 is the top: with 2000 units to scroll, the
    /// next page is asked for when 100 are left.
    /// </summary>
    private const float Height = 640, NearEnd = 0.05f;

    [Authored] public DrawerPopupController _drawer = null!;
    [Authored] public ScrollView _scrollRect = null!;
    [Authored] public Node _listContainer = null!;
    [Authored] public StandIn _nobody = null!;
    [Authored] public Spinner _spinner = null!;

    private string? post, nextCursor;
    private bool isLoading, hasMore;
    private int fillings;

    public event Action<UserInfo>? OnUsernameClick;

    /// <summary>The drawer begins to go.</summary>
    public event Action? Dismissed;

    public static FeedLikesView Make(Area screen, string name)
    {
        // These are set inside the panel callback, which has to have run when Drawer returns,
        // because the component's fields are filled from them.
        Node list = null!;
        StandIn nobody = null!;
        Spinner spinner = null!;
        var drawer = screen.Drawer(name, Height, panel =>
        {
            panel.Label("Title", "Likes", StyleSheet.Title);
            nobody = panel.Nothing("Nobody", "favorite", "");
            list = panel.Scroll("People", 0).Node;
            spinner = panel.BusySpinner();
        });
        drawer.SetVisibility(false);
        return drawer.Node.Add<FeedLikesView>(set =>
        {
            (set._drawer, set._scrollRect, set._listContainer) = (drawer, list.Parent!.Get<ScrollView>()!, list);
            (set._nobody, set._spinner) = (nobody, spinner);
        });
    }

    /// <summary>With all who like the post by now.</summary>
    public void Open()
    {
        ResetLikes();
        (nextCursor, hasMore) = (null, true);
        _drawer.SetVisibility(true);
        _drawer.Animate(true);
        LoadMore().Forget();
    }

    /// <summary>
    /// Loads nothing yet: hasMore is false, so OnUpdate stays quiet until Open sets it.
    /// </summary>
    public void Show(string? feedId)
    {
        ResetLikes();
        _drawer.SetVisibility(false);
        (post, hasMore) = (feedId, false);
    }

    public void ResetLikes()
    {
        fillings++;
        _scrollRect.NormalizedPosition = _scrollRect.NormalizedPosition with { Y = 1 };
        foreach (var row in _listContainer.GetAllBelow<UsernameListItemView>(includeInactive: true)) row.Remove();
    }

    public void AddLikesData(IReadOnlyList<FeedLikeData> likes)
    {
        foreach (var like in likes)
        {
            var row = UsernameListItemView.Make(new Area(_listContainer, StyleSheet.Dark).On(StyleSheet.Dark.Floating), "Follow", "Unfollow");
            row.Initialize(new(like.SenderUsername, like.SenderId), showActionButtons: false);
            row.OnUsernameClick += user =>
            {
                if (user is { HasUserId: true, HasUsername: true }) OnUsernameClick?.Invoke(user);
            };
        }
    }

    protected override void OnCreated()
    {
        _drawer.drawerPopup.DismissAnimationStart += () => Dismissed?.Invoke();
        _nobody.WayOn.onClick.Add(() => LoadMore().Forget());
    }

    protected override void OnUpdate()
    {
        // Runs every frame, so isLoading is what keeps a page from being asked for again while it
        // is on its way.
        if (hasMore && !isLoading && post != null && _scrollRect.Node.IsActiveInHierarchy && _scrollRect.NormalizedPosition.Y <= NearEnd) LoadMore().Forget();
    }

    private async Task LoadMore()
    {
        var mine = fillings;
        isLoading = true;
        _nobody.Say("", hasFailed: false);
        _spinner.SetShown(nextCursor == null);
        await Liking.Arrived(post);
        var (likes, cursor) = await ServiceManager.Need<IFeedService>().GetFeedLikeDataAsync(post, nextCursor, PageSize);
        if (!this.IsAlive() || fillings != mine) return;
        isLoading = false;
        _spinner.Hide();
        if (likes == null)
        {
            // Otherwise OnUpdate would ask again in the next frame. The cursor stays as it was, so
            // a retry asks for the same page.
            hasMore = false;
            if (nextCursor == null) _nobody.Say(Failure, hasFailed: true);
            else if (_scrollRect.Node.IsActiveInHierarchy)
                PassingNotice.ShowError(Failure, () => LoadMore().Forget(), () => fillings == mine && this.IsAlive());
            return;
        }
        var isFirst = nextCursor == null;
        // An empty or repeated page ends the list.
        hasMore = likes.Count > 0 && !string.IsNullOrEmpty(cursor) && cursor != nextCursor;
        // Has to come after the comparison above. Asked with "a", a full page that answers "b"
        // goes on, and one that answers "a" again stops.
        nextCursor = cursor;
        AddLikesData(likes);
        if (isFirst && likes.Count == 0) _nobody.Say("Nobody has liked this look yet.", hasFailed: false);
    }
}
