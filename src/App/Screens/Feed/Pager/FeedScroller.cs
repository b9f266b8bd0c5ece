using Moxaris.Apps;
using Moxaris.Engine.Files;
using Moxaris.Engine.Input;
using Moxaris.Social;
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

/// <summary>Where somebody is in a feed.</summary>
[Stored("place in a feed")]
public sealed record FeedScrollerState(string? PostId, int CurrentPage, string FeedType);

/// <summary>
/// One post fills the view, and a swipe brings the next. Five cards are enough for any feed: the one farthest behind
/// takes the post that comes next, also while the others move.
/// </summary>
public sealed class FeedScroller : Component
{
    private const int PoolSize = 5;

    /// <summary>Where the card in view stands among the five.</summary>
    private const int Middle = PoolSize / 2;

    /// <summary>With fewer posts left to come, the next page is loaded.</summary>
    private const int PostsAhead = 10;

    /// <summary>So many next looks are fetched, also for when the network goes.</summary>
    private const int LooksAhead = 5;

    [Authored] public RectTransform _content = null!;
    [Authored] public CustomScrollSnap _snapScroller = null!;
    [Authored] public Spinner _topSpinner = null!;
    [Authored] public Spinner _bottomSpinner = null!;
    [Authored] public int _pageSize = 5;

    /// <summary>There are pages before the one that the pager begins with.</summary>
    [Authored] public bool _bidirectionalFeedProvider;

    /// <summary>Under which the place is kept.</summary>
    [Authored] public string _name = "";

    private HomeFeed home = null!;
    private Template template = null!;
    private RectTransform? firstCard;
    private IProfilePictureThumbService? profilePictureService;
    private FeedPosts? posts;
    private CancellationToken stop;

    /// <summary>The post on the lowest card.</summary>
    private int latest;
    private int place;
    private int lastPull = -1;
    private IFeedScrollerItem? shownCard;
    private bool isCovered, isPulled;

    public event Action<FeedElement, Action?>? OnFeedReported;

    public event Action<FeedElement>? OnFeedLikeButtonClick;

    public event Action<FeedElement>? OnFeedFollowButtonClick;

    public event Action<FeedElement>? OnFeedSelected;

    /// <summary>Another post is in view: its place on its page, and the page's number. Both are 0 in a feed without posts.</summary>
    public event Action<int, int>? PageIndexChanged;

    /// <summary>There is no post at all.</summary>
    public event Action? NoElementsShown;

    /// <summary>More posts were asked for by hand and could not be loaded.</summary>
    public event Action? LoadFailed;

    public IFeedProvider? FeedProvider { get; set; }

    public string FeedType { get; set; } = FeedTypes.Recent;

    /// <summary>Nothing covers the feed.</summary>
    public bool OnFocus { get; private set; } = true;

    public FeedElement? CurrentFeedElement => posts != null && place < posts.Count ? posts[place] : null;

    private FeedScrollerState? Place => CurrentFeedElement is { } post ? new(post.Id, posts!.PlaceOf(place).Page, FeedType) : null;

    private string StateName => "FeedScrollerState-" + _name;

    private List<RectTransform> Cards => _snapScroller.Panels;

    /// <summary>Makes the first card, so that only its post is missing when the feed opens.</summary>
    public void SetItemTemplate(Template template)
    {
        this.template = template;
        firstCard = MakeCard();
        firstCard.Node.IsActive = false;
    }

    public void SetProfilePictureService(IProfilePictureThumbService service)
    {
        profilePictureService = service;
        firstCard?.Node.Get<IFeedScrollerItem>()!.SetProfilePictureService(service);
    }

    /// <summary>Without it the video rests.</summary>
    public void SetOnFocus(bool isFocused)
    {
        if (OnFocus == isFocused) return;
        OnFocus = isFocused;
        PlayOrRest();
    }

    /// <summary>Shows the feed where it was left, or from its newest post.</summary>
    public async Task PreloadFeeds(bool resetScroller, CancellationToken cancellationToken)
    {
        if (FeedProvider == null)
        {
            CrashReporter.LogError("FeedProvider not assigned!");
            return;
        }
        stop = cancellationToken;
        var state = resetScroller ? null : ReadState();
        var loading = new FeedPosts(FeedProvider, FeedType, _pageSize);
        posts = loading;
        if (Cards.Count == 0) _topSpinner.Show();
        // Pages that were seen are still there, so this ends in the same frame.
        await loading.LoadLater();
        var left = await Find(state, loading);
        if (loading != posts || stop.IsCancellationRequested || !this.IsAlive()) return;
        _topSpinner.HideImmediate();
        ShowCards(left);
    }

    /// <summary>Asks once more for what the finger asked for last: newer posts, or those behind the last one.</summary>
    public Task PullAgain() => Pulled(lastPull);

    /// <param name="clearCache">Forgets the posts too, for a fresh start. Otherwise the place is kept.</param>
    public void Clear(bool clearCache)
    {
        if (!clearCache) SaveState();
        shownCard?.StopVideo();
        shownCard = null;
        foreach (var card in Cards.ToArray()) CardOn(card).Dispose();
        _snapScroller.ClearPanels();
        posts = null;
        (place, latest) = (0, 0);
        if (clearCache) FeedProvider?.ClearCache();
    }

    protected override void OnCreated()
    {
        if (_name.Length == 0) _name = Guid.NewGuid().ToString();
        _snapScroller.ValueChanged.Add(_ => Follow());
        _snapScroller.PanelSelected.Add(_ => Follow());
        _snapScroller.Pulled.Add(direction => Pulled(direction).Forget());
    }

    protected override void OnEnabled() => (home = MoxarisSceneContext.Context.HomeFeed).PostChanged += ShowAgain;

    protected override void OnDisabled() => home.PostChanged -= ShowAgain;

    protected override void OnDestroyed() => posts = null;

    /// <summary>
    /// New cards come one a frame, so that none is long. Nothing plays below a dialog or another screen: whatever takes the
    /// touches in the middle covers the feed.
    /// </summary>
    protected override void OnUpdate()
    {
        if (shownCard == null) return;
        AddCard();
        var middle = _snapScroller.Node.ToWorldPoint(default).Xy();
        // Behind a menu the video goes on.
        var covers = Pointers.HitTest(middle) is { } top && top.Node.GetAbove<FeedScroller>() != this && top.Node.GetAbove<PopupMenu>() == null;
        if (covers == isCovered) return;
        isCovered = covers;
        if (OnFocus) PlayOrRest();
    }

    private void PlayOrRest()
    {
        if (OnFocus && !isCovered) shownCard?.PlayVideo();
        else shownCard?.StopVideo();
    }

    private void ShowAgain(FeedElement post)
    {
        foreach (var card in Cards.Select(CardOn))
            if (card.FeedElement == post) card.SetFeedElement(post, this, createThumbnail: true).Forget();
    }

    private static IFeedScrollerItem CardOn(RectTransform panel) => panel.Node.Get<IFeedScrollerItem>()!;

    /// <summary>Puts the post at a place onto a card, and its neighbours onto those that are there already.</summary>
    private void ShowCards(int newPlace)
    {
        if (posts!.Count == 0)
        {
            PageIndexChanged?.Invoke(0, 0);
            CrashReporter.Guard(NoElementsShown);
            return;
        }
        // Its card may show another one now.
        shownCard?.StopVideo();
        var cards = _content.Node.Children.Where(child => child.IsActive).ToList();
        if (cards.Count == 0)
        {
            cards.Add((firstCard ?? MakeCard()).Node);
            cards[0].IsActive = true;
            firstCard = null;
        }
        var count = Math.Min(posts.Count, cards.Count);
        foreach (var card in cards.Skip(count)) card.Get<IFeedScrollerItem>()!.Dispose();
        latest = Math.Clamp(newPlace + count / 2, count - 1, posts.Count - 1);
        _snapScroller.StartingPanel = latest - newPlace;
        _snapScroller.SetUp();
        for (var i = 0; i < Cards.Count; i++) Bind(Cards[i], latest - i, isInView: latest - i == newPlace);
        (shownCard, place) = (null, -1);
        Follow();
    }

    private RectTransform MakeCard()
    {
        var node = template.Make(_content.Node);
        var card = node.Get<IFeedScrollerItem>()!;
        card.SetProfilePictureService(profilePictureService);
        card.SetActions(
            (post, done) => OnFeedReported?.Invoke(post, done), post => OnFeedLikeButtonClick?.Invoke(post), post => OnFeedFollowButtonClick?.Invoke(post),
            post => OnFeedSelected?.Invoke(post));
        return node.Rect!;
    }

    /// <summary>While some are missing: one for the post behind or before the others, on the side of the view that has fewer.</summary>
    private void AddCard()
    {
        if (Cards.Count is 0 or PoolSize) return;
        var (ahead, behind) = (_snapScroller.SelectedPanel, Cards.Count - 1 - _snapScroller.SelectedPanel);
        var (hasLater, hasEarlier) = (latest < posts!.Count - 1, latest >= Cards.Count);
        if (!hasLater && !hasEarlier) return;
        var isLater = hasLater && (ahead <= behind || !hasEarlier);
        var card = MakeCard();
        _snapScroller.Add(card.Node, isLater ? 0 : Cards.Count);
        if (isLater) latest++;
        Bind(card, isLater ? latest : latest - Cards.Count + 1);
    }

    private void Bind(RectTransform panel, int post, bool isInView = false) =>
        CardOn(panel).SetFeedElement(posts![post], this, createThumbnail: !isInView).Forget();

    /// <summary>Keeps cards on both sides of the one that comes into view, and lets the video of that one play.</summary>
    private void Follow()
    {
        if (posts == null || Cards.Count == 0) return;
        while (Cards.Count == PoolSize && _snapScroller.SelectedPanel < Middle && latest < posts.Count - 1 && _snapScroller.Position <= Cards.Count - 2)
            Bind(_snapScroller.Carry(toFront: true), ++latest);
        while (Cards.Count == PoolSize && _snapScroller.SelectedPanel > Middle && latest >= Cards.Count && _snapScroller.Position >= 1)
        {
            latest--;
            Bind(_snapScroller.Carry(toFront: false), latest - Cards.Count + 1);
        }
        var shown = Math.Clamp((int)MathF.Round(_snapScroller.Position), 0, Cards.Count - 1);
        if (latest - shown != place) Show(latest - shown, CardOn(Cards[shown]));
    }

    private void Show(int post, IFeedScrollerItem card)
    {
        shownCard?.StopVideo();
        (shownCard, place) = (card, post);
        if (OnFocus && !isCovered) card.PlayVideo();
        var (page, index) = posts!.PlaceOf(post);
        PageIndexChanged?.Invoke(index, page);
        LookAhead().Forget();
    }

    /// <summary>Has there what comes next, after the post that is seen.</summary>
    private async Task LookAhead()
    {
        await Waits.NextFrame();
        if (posts == null) return;
        for (var next = place + 1; next <= place + LooksAhead && next < posts.Count; next++) home.Fetch(posts[next]);
        // While the feed is loaded anew, further pages are the new one's.
        if (!isPulled && !posts.IsLoading && !posts.IsAtEnd && place + PostsAhead >= posts.Count) await LoadLater();
    }

    private async Task<int> LoadLater()
    {
        var list = posts!;
        var added = await list.LoadLater();
        if (list != posts || stop.IsCancellationRequested || !this.IsAlive()) return 0;
        Follow();
        return added;
    }

    private async Task<int> LoadEarlier()
    {
        var list = posts!;
        var added = await list.LoadEarlier();
        if (list != posts || stop.IsCancellationRequested || !this.IsAlive()) return 0;
        (latest, place) = (latest + added, place + added);
        Follow();
        return added;
    }

    /// <summary>The finger pulled the first post down, or the last one up.</summary>
    private async Task Pulled(int direction)
    {
        if (posts == null || isPulled) return;
        var (list, spinner) = (posts, direction > 0 ? _topSpinner : _bottomSpinner);
        spinner.Show();
        (isPulled, lastPull) = (true, direction);
        if (direction < 0)
        {
            if (await LoadLater() > 0) GoOn(_snapScroller.GoToPreviousPanel);
        }
        else if (_bidirectionalFeedProvider)
        {
            if (await LoadEarlier() > 0) GoOn(_snapScroller.GoToNextPanel);
        }
        else
        {
            await Refresh();
        }
        isPulled = false;
        if (!this.IsAlive()) return;
        spinner.Hide();
        if (list.HasFailed) LoadFailed?.Invoke();

        // At the end of a short feed, the next card is still to be made.
        void GoOn(Action turn)
        {
            AddCard();
            turn();
        }
    }

    /// <summary>Loads the feed anew. What is there stays until that is done.</summary>
    private async Task Refresh()
    {
        FeedProvider!.ClearCache();
        var (before, fresh) = (posts!, new FeedPosts(FeedProvider, FeedType, _pageSize));
        int added, goal;
        do
        {
            added = await fresh.LoadLater();
            // Cards that change on the way would take back the turn.
            await Waits.Until(() => _snapScroller.IsAtRest || !this.IsAlive());
            // Once some have come, the provider goes on behind these.
            if (before != posts || (fresh.HasFailed && fresh.Count == 0) || stop.IsCancellationRequested || !this.IsAlive()) return;
            // Whoever has gone on meanwhile stays there, however many newer posts there are.
            goal = place > 0 ? fresh.Find(before, place) : 0;
        }
        while (goal < 0 && added > 0);
        posts = fresh;
        ShowCards(Math.Max(goal, 0));
    }

    /// <summary>Loads the pages up to there. Where the post is gone, others near it are left.</summary>
    private static async Task<int> Find(FeedScrollerState? state, FeedPosts posts)
    {
        if (state == null || posts.Count == 0) return 0;
        while (posts.IndexOf(state.PostId) < 0 && posts.PlaceOf(posts.Count - 1).Page < state.CurrentPage && await posts.LoadLater() > 0) { }
        return posts.IndexOf(state.PostId) is >= 0 and var found ? found : posts.StartOf(state.CurrentPage);
    }

    private FeedScrollerState? ReadState()
    {
        var state = ServiceManager.TryGet<MoxarisAppStateManager>()?.GetState<FeedScrollerState>(StateName);
        return state?.FeedType == FeedType ? state : null;
    }

    private void SaveState()
    {
        if (Place is { } state) ServiceManager.TryGet<MoxarisAppStateManager>()?.SetState(StateName, state);
    }
}
