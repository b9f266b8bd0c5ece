/*
 * Fetches and changes posts through the feed API and converts its answers to the app's own types.
 * Likes, unlikes and deletions go through one ChangesInOrder under the post's id. Likes and
 * unlikes also bring a second way to learn the outcome, which searches the post's likes for the
 * user's own. Failures of the like methods are logged here and become default values, while those
 * of the other requests go on to the caller.
 */
using Moxaris.Accounts;
using Moxaris.Components.Social.Model;
using Moxaris.Services.Api;
using Moxaris.Services.Model;

namespace Moxaris.Social;

/// <summary>Posts of the social back end.</summary>
public class FeedApiDataRepository(IFeedApi feedApi, IAccountService account) : IFeedDataRepository
{
    /// <summary>
    /// Upper bound for a page of likes: a limit of 100 becomes 25, and 0 becomes 1.
    /// </summary>
    private const int MostLikes = 25;

    private readonly ChangesInOrder changes = new();

    public async Task<string?> CreateFeedAsync(FeedCreationData body) => (await feedApi.CreateFeedAsync((FeedCreate)body))?.FeedId;

    /// <summary>
    /// Succeeds when there is an answer without a message; no answer at all counts as failure.
    /// </summary>
    public Task<bool> DeleteFeedAsync(string? feedId) => changes.Delete(
        feedId, async () => await feedApi.DeleteFeedAsync(feedId) is { } answer && string.IsNullOrEmpty(answer.Message));

    public async Task<(List<FeedData>? Feeds, string? NextCursor)> GetFeedsAsync(string? type, decimal? limit, string? nextCursor, string? requestorId) =>
        ProcessFeeds(await feedApi.GetFeedsAsync(type, limit, nextCursor));

    public async Task<(List<FeedData>? Feeds, string? NextCursor)> GetUserFeedsAsync(string? userId, decimal? limit, string? nextCursor) =>
        ProcessFeeds(await feedApi.GetUserFeedsAsync(userId, limit, nextCursor));

    public Task<bool> IsFeedLiked(string? feedId) => throw new NotImplementedException();

    /// <summary>
    /// A result rebuilt from the list of likes has no ReceiverId, so callers must cope with null
    /// there. OrNothing sits inside Run, so a failed request ends there as null and not as an
    /// exception.
    /// </summary>
    public Task<LikeFeedResult?> LikeFeedAsync(string? feedId) => changes.Run(feedId, () => OrNothing(() => LostAnswer.Replace(
        async () => await feedApi.LikeFeedAsync(feedId) is { } like ? (LikeFeedResult)like : null,
        async () => await FindOwnLike(feedId) is { } like ? new(like.FeedId, like.SenderId, ReceiverId: null, like.Created) : null)));

    /// <summary>Whatever the answer says, the like is gone then.</summary>
    public Task<bool> UnlikeFeedAsync(string? feedId) => changes.Run(feedId, () => OrNothing(() => LostAnswer.Replace(
        async () => await feedApi.UnlikeFeedAsync(feedId) != null,
        async () => await FindOwnLike(feedId) == null)));

    public virtual Task<(List<FeedLikeData>? Likes, string? NextCursor)> GetFeedLikeDataAsync(string? feedId, string? nextCursor, int limit) =>
        OrNothing(async () => await feedApi.GetFeedLikeDataAsync(feedId, Math.Clamp(limit, 1, MostLikes), nextCursor) is { } answer
            ? (answer.Likes, answer.NextCursor) : default((List<FeedLikeData>?, string?)));

    /// <summary>
    /// Asks the API directly, so a subclass that overrides GetFeedLikeDataAsync doesn't change this
    /// search.
    /// </summary>
    private Task<FeedLikeData?> FindOwnLike(string? feedId) => Pages.Find(
        async cursor => await feedApi.GetFeedLikeDataAsync(feedId, MostLikes, cursor) is { } page ? (page.Likes, page.NextCursor) : default,
        like => account.IsSelf(like.SenderId));

    /// <summary>
    /// Without data the cursor is dropped too, so a caller sees an empty last page.
    /// </summary>
    private static (List<FeedData>?, string?) ProcessFeeds(FeedListResponse? answer) =>
        answer?.Data is { } feeds ? ([.. feeds.Select(feed => (FeedData)feed)], answer.NextCursor) : ([], null);

    /// <summary>
    /// Gives null for a like and false for an unlike that failed. The await has to stay inside the
    /// try, or a failure of the running task would pass the catch.
    /// </summary>
    private static async Task<T?> OrNothing<T>(Func<Task<T?>> request)
    {
        try
        {
            return await request();
        }
        catch (Exception exception)
        {
            CrashReporter.LogError(exception.ToString());
            return default;
        }
    }
}

/// <summary>Posts that are tagged in place of liked, so nobody is listed as having liked them.</summary>
public sealed class FeedWithTagsApiDataRepository(IFeedApi feedApi, IAccountService account) : FeedApiDataRepository(feedApi, account)
{
    /// <summary>
    /// Replaces the base method whole, so OrNothing doesn't catch this: it is thrown at the call
    /// itself.
    /// </summary>
    public override Task<(List<FeedLikeData>? Likes, string? NextCursor)> GetFeedLikeDataAsync(string? feedId, string? nextCursor, int limit) =>
        throw new NotImplementedException("Likes are not available for Tags Repository");
}
