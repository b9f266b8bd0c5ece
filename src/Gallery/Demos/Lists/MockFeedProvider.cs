using Moxaris.Social;
using Moxaris.SocialFeeds;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>A feed of posts that nobody made. More can be added at both ends.</summary>
public sealed class MockFeedProvider : IFeedProvider
{
    /// <summary>The scene leads it to a video that is there.</summary>
    public const string VideoUrl = "http://127.0.0.1/1.mp4";

    private const int Initial = 11, Added = 5, MostLikes = 5_000_000;

    private readonly List<FeedElement> elements = [.. Enumerable.Range(1, Initial).Select(number => Make($"Test {number}"))];
    private readonly List<List<FeedElement>> pages = [];

    public string LastCursorPosition => null!;

    public bool HasFailed => false;

    public Task<List<FeedElement>> GetFeedElements(int pageOffset, int poolSize, bool getNewestFeedsForTheFirstPage, string type)
    {
        if (pages.Count == 0) Paginate(poolSize);
        return Task.FromResult<List<FeedElement>>(pageOffset >= 0 && pageOffset < pages.Count ? [.. pages[pageOffset]] : []);
    }

    public void ClearCache() => pages.Clear();

    public void AddMoreElementsToTheFront()
    {
        List<FeedElement> page = [.. Enumerable.Range(0, Added).Select(number => Make($"New Test Item At Front {number}"))];
        elements.InsertRange(0, page);
        pages.Insert(0, page);
    }

    public void AddMoreElementsToTheBack()
    {
        List<FeedElement> page = [.. Enumerable.Range(0, Added).Select(number => Make($"New Test Item At The End {number}"))];
        elements.AddRange(page);
        pages.Add(page);
    }

    private static FeedElement Make(string name) =>
        new() { Id = Guid.NewGuid().ToString(), Url = VideoUrl, Username = name, LikesCount = Random.Shared.Next(MostLikes) };

    // A page of one joins the page before it, or the one after it when it is the first.
    private void Paginate(int poolSize)
    {
        pages.AddRange(elements.Chunk(poolSize).Select(page => page.ToList()));
        for (var i = 0; i < pages.Count; i++)
        {
            if (pages[i].Count != 1 || pages.Count == 1) continue;
            if (i > 0) pages[i - 1].Add(pages[i][0]);
            else pages[1].Insert(0, pages[0][0]);
            pages.RemoveAt(i);
        }
    }
}
