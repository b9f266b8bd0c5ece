/*
 * Shows the sample looks in a feed that can be paged both ways, once with rating tags on the cards
 * and once with likes. Both scenes go through FeedScene.Open and differ only in the card template.
 */
using Moxaris.Engine.Ui;
using Moxaris.Social;
using Moxaris.SocialFeeds;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>The feed with its ratings, from the middle: there are looks before the first one too.</summary>
public sealed class FeedScene : GalleryScene
{
    public override float PictureAfter => 1;

    /// <summary>
    /// Dragging up goes on to the next look and dragging down goes back, in the end past look_0 to
    /// look_-1.
    /// </summary>
    public override string Steps => """
        see Name look_0
        drag 200,600 200,300 0.1
        see Name the_longest
        tap bold
        see bold %
        drag 200,300 200,600 0.1
        see Name look_0
        step 0.5
        drag 200,300 200,600 0.1
        see Name look_-1
        """;

    public override void Build(Canvas canvas) => Loading = Open(canvas, FeedCardTemplates.WithTags);

    internal static Task Open(Canvas canvas, Engine.Objects.Template card)
    {
        var looks = SampleLooks.Open();
        // Provider, direction and card are all set before the first looks are loaded below.
        var feed = new Area(canvas.Node, StyleSheet.Dark).FeedPager("Feed", "Gallery");
        (feed.FeedProvider, feed._bidirectionalFeedProvider) = (looks, true);
        feed.SetItemTemplate(card);
        return feed.PreloadFeeds(resetScroller: true, feed.Lifetime);
    }
}

/// <summary>The same with likes.</summary>
public sealed class FeedWithLikesScene : GalleryScene
{
    public override float PictureAfter => 1;

    public override void Build(Canvas canvas) => Loading = FeedScene.Open(canvas, FeedCardTemplates.Plain);
}
