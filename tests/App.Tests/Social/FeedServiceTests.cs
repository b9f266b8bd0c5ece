/*
 * A repository that throws shows that FeedService turns the exception into one report and an empty
 * answer.
 */
using Moxaris.Services.Model;
using Moxaris.Social;

namespace Moxaris.App.Tests.Social;

public sealed class FeedServiceTests : AppTest
{
    /// <summary>
    /// The null arguments are never used, because the only method called is overridden.
    /// </summary>
    private sealed class Closed() : FeedApiDataRepository(null!, null!)
    {
        public override Task<(List<FeedLikeData>? Likes, string? NextCursor)> GetFeedLikeDataAsync(string? feedId, string? nextCursor, int limit) =>
            throw new FeedServiceException();
    }

    [Fact]
    public void What_fails_is_reported_and_gives_nothing()
    {
        Assert.Null(Run(new FeedService(new Closed()).GetFeedLikeDataAsync("1", null, 5)).Likes);
        Assert.Contains(nameof(FeedServiceException), Assert.Single(Reports));
    }
}
