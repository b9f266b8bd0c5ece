using Moxaris.Social;

namespace Moxaris.SocialFeeds;

/// <summary>The posts of a feed as one list, which grows at its ends.</summary>
internal sealed class FeedPosts(IFeedProvider provider, string type, int pageSize)
{
    private readonly List<FeedElement> posts = [];

    /// <summary>The number of each page and where it begins.</summary>
    private readonly List<(int Number, int Start)> pages = [];

    private Task<int> later = Task.FromResult(0);

    public int Count => posts.Count;

    public bool IsLoading { get; private set; }

    /// <summary>The last look behind the last post found nothing. There may be more later.</summary>
    public bool IsAtEnd { get; private set; }

    public bool HasFailed => provider.HasFailed;

    public FeedElement this[int index] => posts[index];

    public int IndexOf(string? id) => posts.FindIndex(post => post.Id == id);

    /// <summary>Where the post is that another list has at that place, or the next of its posts that is still there. Negative when none is.</summary>
    public int Find(FeedPosts others, int place)
    {
        for (; place < others.Count; place++)
            if (IndexOf(others[place].Id) is >= 0 and var found) return found;
        return -1;
    }

    /// <summary>The number of the page that holds the post, and the post's place on it.</summary>
    public (int Page, int Index) PlaceOf(int post)
    {
        var page = pages.FindLast(page => page.Start <= post);
        return (page.Number, post - page.Start);
    }

    /// <summary>Where the page begins, or the last one before it.</summary>
    public int StartOf(int page) => pages.FindLast(known => known.Number <= page).Start;

    /// <summary>How many posts came after the last one. Who asks while they are on their way waits for the same ones.</summary>
    public Task<int> LoadLater() => later.IsCompleted ? later = LoadNext() : later;

    /// <summary>How many posts came before the first one. The indices of all others rise by that.</summary>
    public async Task<int> LoadEarlier()
    {
        var number = pages.Count > 0 ? pages[0].Number - 1 : 0;
        var page = await Load(number);
        if (page.Count == 0) return 0;
        for (var i = 0; i < pages.Count; i++) pages[i] = (pages[i].Number, pages[i].Start + page.Count);
        pages.Insert(0, (number, 0));
        posts.InsertRange(0, page);
        return page.Count;
    }

    private async Task<int> LoadNext()
    {
        var number = pages.Count > 0 ? pages[^1].Number + 1 : 0;
        var page = await Load(number);
        if (page.Count > 0)
        {
            pages.Add((number, posts.Count));
            posts.AddRange(page);
        }
        IsAtEnd = page.Count == 0 && !HasFailed;
        return page.Count;
    }

    private async Task<List<FeedElement>> Load(int page)
    {
        IsLoading = true;
        var found = await Reported.OrDefault<List<FeedElement>>(
            async () => await provider.GetFeedElements(page, pageSize, getNewestFeedsForTheFirstPage: false, type));
        IsLoading = false;
        return found ?? [];
    }
}
