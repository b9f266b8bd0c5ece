/*
 * Tells how tags look and which ones a user got, and tags or untags posts. TagsService holds no
 * state: it takes the descriptions from the repository, users' tags from ISocialUserService, and
 * hands changes to the provider. FeedWithTagsProvider sends a change through a queue keyed by post
 * and can read the post back to see whether it took effect. Neither updates the FeedData it is
 * given, so the caller has to.
 */
using Moxaris.Components.Social.Model;
using Moxaris.Services.Api;
using Moxaris.Services.Model;
using Tag = Moxaris.Components.Social.Model.Tag;

namespace Moxaris.Social;

/// <summary>Tags that people rate looks with.</summary>
public interface ITagsService
{
    /// <summary>How each kind is shown.</summary>
    Task<List<TagData>> FetchAllTags();

    Task<IReadOnlyList<Tag>> FetchUsersTopTags(string? userId);

    /// <summary>How these are shown. Kinds that nobody knows are left out.</summary>
    Task<List<TagData>> GetTagsDataByTags(IReadOnlyList<Tag> tags);

    /// <summary>
    /// False covers a refusal as well as an exception on the way, when FeedWithTagsProvider does
    /// the work.
    /// </summary>
    Task<bool> CreateTag(FeedData feedData, string? tagType);

    Task<bool> Untag(FeedData feedData, string? tagType);
}

/// <summary>Gives posts their tags, and takes them back.</summary>
public interface ITagsProvider
{
    void SetTags(FeedData feedData);

    Task<List<Tag>> FetchTags();

    Task<List<Tag>> FetchUsersTopTags(string? userId);

    Task<bool> CreateTag(string? tagType, FeedData feedData);

    Task<bool> Untag(string? tagType, FeedData feedData);
}

public sealed class TagsService(ITagsRepository repository, ITagsProvider provider, ISocialUserService socialUserService) : ITagsService
{
    public Task<List<TagData>> FetchAllTags() => repository.FetchAllTags();

    public Task<IReadOnlyList<Tag>> FetchUsersTopTags(string? userId) => socialUserService.GetAllUsersTopTags(userId);

    /// <summary>
    /// Keeps the order of the given tags, but positions may shift: of a, x and b with x unknown, a
    /// and b are left. Counts aren't carried over.
    /// </summary>
    public async Task<List<TagData>> GetTagsDataByTags(IReadOnlyList<Tag> tags)
    {
        var known = await FetchAllTags();
        return
        [
            .. from tag in tags
            let data = known.Find(data => data.Type == tag.TagType)
            where data != null
            select new TagData
            {
                // A new object each time, so setting its properties doesn't alter the repository's
                // entry.
                Type = tag.TagType, Colors = data.Colors, BlendWidth = data.BlendWidth,
                DisplayName = data.DisplayName, Description = data.Description, Url = data.Url,
            },
        ];
    }

    public Task<bool> CreateTag(FeedData feedData, string? tagType) => provider.CreateTag(tagType, feedData);

    public Task<bool> Untag(FeedData feedData, string? tagType) => provider.Untag(tagType, feedData);
}

/// <summary>Tags posts of the social back end.</summary>
public sealed class FeedWithTagsProvider(IFeedApi feedApi) : ITagsProvider
{
    /// <summary>
    /// Posts per request when one is searched for among its creator's: the 60th is found on the
    /// third page, after 25 and 50.
    /// </summary>
    private const int PageSize = 25;

    /// <summary>
    /// One for all changes, so that tagging and untagging the same post meet under the same key.
    /// </summary>
    private readonly ChangesInOrder changes = new();

    public void SetTags(FeedData feedData) => throw new NotImplementedException("Method only for local tests");

    public Task<List<Tag>> FetchTags() => throw new NotImplementedException("not implemented yet");

    public Task<List<Tag>> FetchUsersTopTags(string? userId) => throw new NotImplementedException("not implemented yet");

    public Task<bool> CreateTag(string? tagType, FeedData feedData) =>
        Change(feedData, tagType, isTagged: true,
            async () => await feedApi.TagFeedAsync(feedData.FeedId, tagType) is { } answer && answer.FeedId == feedData.FeedId);

    /// <summary>
    /// Here an answer alone isn't enough: a message in it means that the tag wasn't removed.
    /// </summary>
    public Task<bool> Untag(string? tagType, FeedData feedData) =>
        Change(feedData, tagType, isTagged: false,
            async () => await feedApi.UntagFeedAsync(feedData.FeedId, tagType) is { } answer && string.IsNullOrEmpty(answer.Message));

    private async Task<bool> Change(FeedData post, string? tagType, bool isTagged, Func<Task<bool>> change)
    {
        try
        {
            // The second function compares a bool? with the wanted state. When the post isn't
            // found or has no list, null equals neither true nor false, so untagging doesn't pass
            // as done just because the post is missing. With a list that lacks the tag, false ==
            // false confirms it.
            return await changes.Run(post.FeedId, () => LostAnswer.Replace(
                change, async () => (await Find(post))?.TaggedByUser?.Contains(tagType!) == isTagged));
        }
        catch (Exception)
        {
            return false;
        }
    }

    /// <summary>The post as it is now. Nobody can be asked for a single one.</summary>
    private Task<Feed?> Find(FeedData post) => Pages.Find(
        async cursor => await feedApi.GetUserFeedsAsync(post.CreatorId, PageSize, cursor) is { } page ? (page.Data, page.NextCursor) : default,
        other => other.FeedId == post.FeedId);
}
