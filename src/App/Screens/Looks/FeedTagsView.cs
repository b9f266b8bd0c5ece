/*
 * Shows the ratings of one post in a tags container that sits on the same node and stays expanded;
 * Make builds both, and SetTagsFromFeed then fills the container from the post and the catalogue,
 * resetting it for the new post.
 */
using Moxaris.Social;
using Moxaris.SocialFeeds;

namespace Moxaris.Screens;

/// <summary>How people rated one post.</summary>
public sealed class FeedTagsView : Component
{
    [Authored] public TagsContainerWidget _tagsContainerWidget = null!;

    public static FeedTagsView Make(Area page, string name)
    {
        var tags = page.Free(name).Sized(-1, 3 * StyleSheet.Touch);
        var container = tags.Node.Add<TagsContainerWidget>(set => (set._content, set.AlwaysExpanded) = (tags.Rect, true));
        return tags.Node.Add<FeedTagsView>(view => view._tagsContainerWidget = container);
    }

    public void SetTagsFromFeed(FeedElement post, IReadOnlyList<KnownTag> catalogue) => _tagsContainerWidget.RefreshTags(post, catalogue, reset: true);
}
