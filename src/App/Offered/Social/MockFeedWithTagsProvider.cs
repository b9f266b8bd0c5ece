/*
 * Makes up tag counts and changes the tags of a FeedData in memory. The constructor starts
 * FetchTags, which fills tagTemplates from the repository; until that ends, SetTags and
 * FetchUsersTopTags work with an empty list. CreateTag and Untag change TaggedByUser and pass the
 * difference in counts to Change.
 */
using Moxaris.Components.Social.Model;
using Moxaris.Services.Api;
using Tag = Moxaris.Components.Social.Model.Tag;

namespace Moxaris.Social;

/// <summary>Tags posts in memory alone, for scenes and tests without a back end.</summary>
public sealed class MockFeedWithTagsProvider : ITagsProvider
{
    private const int FewestTags = 3;
    private const int TopTags = 3;
    private const int MostOfATag = 100;

    private readonly ITagsRepository repository;
    private List<Tag>? cachedTags;
    private List<Tag> tagTemplates = [];

    public MockFeedWithTagsProvider(ITagsRepository repository)
    {
        this.repository = repository;
        FetchTags().Forget();
    }

    public async Task<List<Tag>> FetchTags()
    {
        // The repository is asked again only while the list is empty.
        if (tagTemplates.Count == 0) tagTemplates = [.. (await repository.FetchAllTags()).Select(data => new Tag(data.Type, null))];
        var templates = tagTemplates.ToArray();
        Random.Shared.Shuffle(templates);
        // Next leaves out its upper bound: ten templates give 3 to 9 tags, five give 3 or 4. Four
        // or fewer are all taken.
        var count = templates.Length > FewestTags + 1 ? Random.Shared.Next(FewestTags, templates.Length) : templates.Length;
        return cachedTags = [.. templates.Take(count).Select(tag => tag with { Count = Random.Shared.Next(MostOfATag) })];
    }

    public Task<List<Tag>> FetchUsersTopTags(string? userId) =>
        Task.FromResult<List<Tag>>([.. (cachedTags ?? tagTemplates).OrderByDescending(tag => tag.Count).Take(TopTags)]);

    public void SetTags(FeedData feedData)
    {
        // The templates carry null counts, which Change reads as 0.
        feedData.Tags = [.. tagTemplates];
        if (tagTemplates.Count > 0 && Random.Shared.Next(2) == 0) feedData.TaggedByUser = [tagTemplates[Random.Shared.Next(tagTemplates.Count)].TagType!];
    }

    public Task<bool> CreateTag(string? tagType, FeedData feedData)
    {
        if (tagType == null || feedData.TaggedByUser.Contains(tagType))
        {
            CrashReporter.LogError("Invalid Tag Creation: " + tagType);
            return Task.FromResult(false);
        }
        // A new tag replaces the user's former ones, so their counts go down first.
        foreach (var former in feedData.TaggedByUser) Change(feedData, former, -1);
        feedData.TaggedByUser = [tagType];
        Change(feedData, tagType, 1);
        return Task.FromResult(true);
    }

    public Task<bool> Untag(string? tagType, FeedData feedData)
    {
        if (tagType == null || !feedData.TaggedByUser.Remove(tagType))
        {
            CrashReporter.LogError("Invalid Untag " + tagType);
            return Task.FromResult(false);
        }
        Change(feedData, tagType, -1);
        return Task.FromResult(true);
    }

    /// <summary>
    /// Keeps a tag's place in the list and drops it when its count falls to 0 or below. A count of
    /// 3 with -1 becomes 2 in the same place; an unknown tag with 1 goes to the end.
    /// </summary>
    private static void Change(FeedData feedData, string tagType, int by)
    {
        var tags = feedData.Tags ??= [];
        var place = tags.FindIndex(tag => tag.TagType == tagType);
        var count = (place < 0 ? 0 : tags[place].Count ?? 0) + by;
        if (place >= 0) tags.RemoveAt(place);
        if (count > 0) tags.Insert(place < 0 ? tags.Count : place, new(tagType, count));
    }
}
