/*
 * Builds the feed's nodes and hands them to a pager and a FeedScroller, which makes the cards
 * under the content node later. The caller still has to set its item template and FeedProvider
 * before PreloadFeeds.
 */
using Moxaris.UI.Widgets;

namespace Moxaris.SocialFeeds;

public static class FeedPagerTemplate
{
    /// <summary>The feed over the whole area.</summary>
    /// <param name="placeName">Under which it remembers where somebody was.</param>
    public static FeedScroller FeedPager(this Area area, string name, string placeName = "")
    {
        var view = area.Free(name);
        view.Rect.Fill();
        view.Node.Add<Image>(set => set.Color = area.Colors.Background);
        var content = view.Free("Cards");
        content.Rect.Fill();
        var snap = view.Node.Add<CustomScrollSnap>(set => (set.Content, set.Viewport) = (content.Rect, view.Rect));
        var (top, bottom) = (view.LoadingSpinner("TopSpinner", 32), view.LoadingSpinner("BottomSpinner", 32));
        Place(top, 1, -StyleSheet.TopInset - 72);
        Place(bottom, 0, Moxaris.UI.Bars.BarTemplates.NavBarSpace + 8);
        return view.Node.Add<FeedScroller>(set =>
        {
            (set._content, set._snapScroller, set._topSpinner, set._bottomSpinner) = (content.Rect, snap, top, bottom);
            // When this is empty, the scroller takes a new Guid, so another scroller won't find
            // the place again.
            set._name = placeName;
        });
    }

    /// <summary>
    /// Side 1 is the top edge and 0 the bottom; y counts upwards, hence the top spinner's negative
    /// one.
    /// </summary>
    private static void Place(Spinner spinner, float side, float y)
    {
        var rect = spinner.Node.Rect!;
        (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition) = (new(0.5f, side), new(0.5f, side), new(0, y));
    }
}
