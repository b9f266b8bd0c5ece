using Moxaris.Apps;
using Moxaris.Blocking;
using Moxaris.Components.Social.Model;
using Moxaris.Social;

namespace Moxaris.SocialFeeds;

/// <summary>
/// The pages of the social back end, without what this user doesn't want to see, and each post once. Behind the last post
/// it looks for newer ones, which then follow there.
/// </summary>
public sealed class DefaultFeedProvider : IFeedProvider
{
    private const int minItemCountOnThePage = 3;
    private static readonly TimeSpan trendingFeedsStorePeriod = TimeSpan.FromDays(5);

    private Pages cache = new("");

    /// <summary>What was cleared. It comes back when nothing can be loaded in its place.</summary>
    private Pages? cleared;
    private Task lastFetch = Task.CompletedTask;
    private string lastType = "";

    /// <summary>Those during the running fetch, whose page may not know of them.</summary>
    private readonly List<Action<List<FeedElement>>> changes = [];

    private readonly MoxarisAppStateManager states;
    private readonly IFeedService? service;

    /// <param name="service">Without it, as in the gallery, there are no posts.</param>
    public DefaultFeedProvider(MoxarisAppStateManager states, IFeedService? service = null)
    {
        (this.states, this.service) = (states, service);
        ForgetOldViews();
    }

    public string LastCursorPosition => cache.Cursor;

    public bool HasFailed { get; private set; }

    private static bool FiltersTrending => FeatureManager.IsOn(TavrelFeatureFlags.TrendingFiltering);

    public async Task<List<FeedElement>> GetFeedElements(int pageOffset, int poolSize, bool getNewestFeedsForTheFirstPage, string type)
    {
        if (!getNewestFeedsForTheFirstPage && Cached(pageOffset, type) is { } known) return known;
        // One fetch at a time: two who ask for the next page at once mean the same one.
        var hasWaited = !lastFetch.IsCompleted;
        while (!lastFetch.IsCompleted) await lastFetch.Settled();
        if (!getNewestFeedsForTheFirstPage && Cached(pageOffset, type) is { } fetched) return fetched;
        // Without a network the next try would take just as long, and another one after it.
        if (hasWaited && HasFailed && lastType == type) return GoBack(pageOffset, type);
        var fetch = getNewestFeedsForTheFirstPage ? MergeNewest(poolSize, type) : FetchNext(pageOffset, poolSize, type);
        (lastFetch, lastType) = (fetch, type);
        return await fetch;
    }

    /// <summary>The server has agreed to a change of a post. Whatever was loaded meanwhile, or is on its way, may not know of it.</summary>
    public void Changed(string? id, Action<FeedElement> change) => ChangePages(page =>
    {
        if (page.Find(post => post.Id == id) is { } post) change(post);
    });

    /// <summary>These posts don't come back, not even when nothing can be loaded in their place.</summary>
    public void Remove(Predicate<FeedElement> isMeant)
    {
        ChangePages(page => page.RemoveAll(isMeant));
        foreach (var pages in (List<List<FeedElement>>[])[cache.List, cleared?.List ?? []]) pages.RemoveAll(page => page.Count == 0);
    }

    public void ClearCache()
    {
        if (cache.List.Count > 0) cleared = cache;
        cache = new("");
    }

    private void ChangePages(Action<List<FeedElement>> change)
    {
        foreach (var page in cache.List.Concat(cleared?.List ?? []).ToArray()) change(page);
        if (!lastFetch.IsCompleted) changes.Add(change);
    }

    /// <summary>Null for a page that has to be fetched.</summary>
    private List<FeedElement>? Cached(int page, string type) =>
        page < 0 ? [] : cache.Type == type && page < cache.List.Count ? [.. cache.List[page]] : null;

    private async Task<List<FeedElement>> FetchNext(int pageOffset, int poolSize, string type)
    {
        if (cache.Type != type) cache = new(type);
        var pages = cache;
        var page = await FetchPage(pages, poolSize);
        return page.Count == 0 && HasFailed && pages == cache ? GoBack(pageOffset, type) : page;
    }

    /// <summary>Nothing could be loaded, so what was cleared is there again.</summary>
    private List<FeedElement> GoBack(int page, string type)
    {
        if (cache.List.Count == 0 && cleared?.Type == type) cache = cleared;
        return Cached(page, type) ?? [];
    }

    /// <summary>Appends the next page, and gives it.</summary>
    private async Task<List<FeedElement>> FetchPage(Pages pages, int poolSize)
    {
        var page = new List<FeedElement>();
        if (pages.Type == FeedTypes.Following) await Following.Arrived;
        changes.Clear();
        while (page.Count < poolSize)
        {
            var (feeds, next) = service == null ? default
                : await service.GetFeedsAsync(pages.Type, poolSize, pages.Cursor.Length > 0 ? pages.Cursor : null, null);
            HasFailed = feeds == null;
            var shown = FilterItems(feeds, pages);
            if (feeds is not { Count: > 0 }) break;
            var unknown = shown.Where(feed => pages.Known.Add(feed.FeedId!)).Select(feed => new FeedElement(feed)).ToList();
            page.AddRange(unknown);
            // Behind posts of which this user wants to see none, others follow.
            var isOver = string.IsNullOrEmpty(next) || next == pages.Cursor || (unknown.Count == 0 && shown.Count > 0);
            pages.Cursor = isOver ? "" : next!;
            if (isOver) break;
        }
        foreach (var change in changes) change(page);
        if (page.Count > 0)
        {
            pages.List.Add(page);
            FoldSinglePosts(pages.List);
        }
        return page;
    }

    private async Task<List<FeedElement>> MergeNewest(int poolSize, string type)
    {
        if (cache.Type != type || cache.List.Count == 0) return await FetchNext(0, poolSize, type);
        var newest = await FetchPage(new(type), poolSize);
        newest.RemoveAll(post => cache.Known.Contains(post.Id!));
        if (newest.Count < minItemCountOnThePage) return [];
        cache.Known.UnionWith(newest.Select(post => post.Id!));
        cache.List.Insert(0, newest);
        return [.. newest];
    }

    private List<FeedData> FilterItems(List<FeedData>? feeds, Pages pages)
    {
        if (feeds is not { Count: > 0 })
        {
            CrashReporter.LogWarning("DefaultFeedProvider's FilterItems had null or empty items. Returning an empty list FeedData.");
            return [];
        }
        var shown = feeds.Where(feed => !string.IsNullOrEmpty(feed.Look.VideoUrl) && !string.IsNullOrEmpty(feed.Look.Id) && feed.FeedId != null);
        var blocked = new BlockedPeople();
        shown = shown.Where(feed => !blocked.Include(feed.CreatorId, feed.CreatorPreferredUsername));
        if (states.GetState<HashSet<string>>(StateNames.BlockedFeeds) is { } reported) shown = shown.Where(feed => !reported.Contains(feed.FeedId!));
        var left = shown.ToList();
        if (pages.Type != FeedTypes.Trending || !FiltersTrending
            || states.GetState<Dictionary<long, string>>(StateNames.ViewedTrendingFeeds) is not { } views) return left;
        var unseen = left.FindAll(feed => !views.ContainsValue(feed.FeedId!));
        // Who has seen all of them doesn't begin with an empty screen.
        return unseen.Count == 0 && pages.List.Count == 0 ? left : unseen;
    }

    /// <summary>A page of one post joins the page before it, or the next one.</summary>
    private static void FoldSinglePosts(List<List<FeedElement>> pages)
    {
        for (var i = 0; i < pages.Count; i++)
        {
            if (pages[i].Count != 1 || pages.Count == 1) continue;
            // Pages that were handed out stay as they were.
            if (i > 0) pages[i - 1] = [.. pages[i - 1], .. pages[i]];
            else pages[1] = [.. pages[0], .. pages[1]];
            pages.RemoveAt(i);
        }
    }

    private void ForgetOldViews()
    {
        if (!FiltersTrending || states.GetState<Dictionary<long, string>>(StateNames.ViewedTrendingFeeds) is not { } views) return;
        var oldest = DateTimeOffset.UtcNow.Subtract(trendingFeedsStorePeriod).ToUnixTimeMilliseconds();
        states.SetPermanentState(StateNames.ViewedTrendingFeeds, views.Where(view => view.Key >= oldest).ToDictionary());
    }

    private sealed class Pages(string type)
    {
        public string Type => type;

        public List<List<FeedElement>> List { get; } = [];

        /// <summary>The ids of all posts in it.</summary>
        public HashSet<string> Known { get; } = [];

        public string Cursor { get; set; } = "";
    }
}
