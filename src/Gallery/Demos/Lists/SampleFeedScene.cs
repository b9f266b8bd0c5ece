/*
 * Shows a feed pager over a mock provider, which the scene keeps so that the two buttons can add
 * posts to it. Provider and template are set before the first preload, whose task becomes Loading.
 * Only the Before button preloads again and resets the scroller; After just adds to the provider.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.SocialFeeds;
using Moxaris.UI;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>The home feed with made-up posts, and buttons that add some before and after them.</summary>
public sealed class SampleFeedScene : GalleryScene
{
    public override float PictureAfter => 1;

    public override string Steps => """
        see Name Test 1
        drag 200,600 200,300 0.1
        see Name Test 2
        tap Before
        see Name New Test Item At Front 0
        tap After
        """;

    public override void Build(Canvas canvas)
    {
        SampleLooks.Open();
        var posts = new MockFeedProvider();
        var page = new Area(canvas.Node, StyleSheet.Dark);
        var feed = page.FeedPager("Feed", "Gallery");
        feed.FeedProvider = posts;
        feed.SetItemTemplate(FeedCardTemplates.Plain);
        var bar = Area.Overlay(canvas.Node, StyleSheet.Dark).Row("More");
        var (before, after) = (bar.SecondButton("Before", "More before"), bar.SecondButton("After", "More after"));
        foreach (var button in bar.Node.Children) new Area(button, bar.Colors).Stretched();
        before.onClick.Add(() =>
        {
            // The posts must be in the provider before the preload starts, or it couldn't find
            // them.
            posts.AddMoreElementsToTheFront();
            feed.PreloadFeeds(resetScroller: true, feed.Lifetime).Forget();
        });
        after.onClick.Add(posts.AddMoreElementsToTheBack);
        Loading = feed.PreloadFeeds(resetScroller: true, feed.Lifetime);
    }
}
