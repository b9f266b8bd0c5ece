/*
 * Checks how the sample feed splits its 11 posts into pages, with leftovers joined to a neighbour,
 * and where posts added to the front appear.
 */
using Moxaris.Gallery.Demos.Lists;

namespace Moxaris.Desktop.Tests;

public sealed class SampleDataTests
{
    [Theory]
    [InlineData(5, 5, 6)]
    [InlineData(10, 11)]
    [InlineData(1, 3, 2, 2, 2, 2)]
    public async Task No_page_of_a_sample_feed_has_a_single_post(int pageSize, params int[] pages)
    {
        var feed = new MockFeedProvider();
        var counts = await Task.WhenAll(Enumerable.Range(0, pages.Length + 1)
            .Select(async page => (await feed.GetFeedElements(page, pageSize, false, "")).Count));
        // The page after the last must be empty.
        Assert.Equal([.. pages, 0], counts);
        feed.AddMoreElementsToTheFront();
        Assert.Equal("New Test Item At Front 0", (await feed.GetFeedElements(0, pageSize, false, ""))[0].Username);
        // Whatever the page size, the older posts now begin on page 1.
        Assert.Equal("Test 1", (await feed.GetFeedElements(1, pageSize, false, ""))[0].Username);
    }
}
