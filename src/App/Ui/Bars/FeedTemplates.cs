/*
 * Builds two rounded tab bars, one of three tabs and one of two. Each method lets ToggleBar fill a
 * panel with buttons and a sliding selector, then adds a component to the same node that turns
 * clicks into events. That component finds the buttons by position, so the labels here must keep
 * its order.
 */
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Bars;

/// <summary>Adds the tabs above the feed to templates.</summary>
public static class FeedTemplates
{
    private const float Height = 44;
    private const float Cap = 16;

    public static FeedToggle FeedTabs(this Area area, string name)
    {
        var bar = area.Free(name, 300, Height);
        bar.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, Height / 2));
        // An equal share for each tab: 300 less 4 at either end is 292, and a third of that is
        // about 97.
        var toggles = bar.ToggleBar(bar.Node,
            content => [.. new[] { "All", "For you", "Trending" }.Select(label => content.Tab(label).FadesWhenDeselected())], new(97, 36));
        toggles._selector.Node.Get<Panel>()!.Color = area.Colors.RaisedTwice;
        return bar.Node.Add<FeedToggle>(set => set._scrollableToggleBar = toggles);
    }

    public static FeedToggleRankings RankingTabs(this Area area, string name)
    {
        var bar = area.Free(name, 220, Height);
        bar.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, Height / 2));
        var toggles = bar.ToggleBar(bar.Node, content => [content.Tab("Rate"), content.Tab("Rankings")], new(106, 36));

        // One pill, drawn by its middle; the caps say how far it reaches beyond that.
        var selector = new Area(toggles._selector.Node, area.Colors);
        // The bar still slides this box, so it stays as the unseen parent that carries the pieces
        // below.
        selector.Node.Get<Panel>()!.Color = Color.Clear;
        // Draws nothing; only its width counts, when AdjustSelectorSize subtracts the caps.
        var left = selector.Free("Left", Cap, 36);
        var center = selector.Free("Center");
        center.Rect.SizeDelta = new(106 - 2 * Cap, 36);
        // The centre is 106 - 32 = 74 wide, and 16 more on either side make 106.
        center.Box("Pill", area.Colors.RaisedTwice, 18).Rect.Fill(-Cap, 0, -Cap, 0);
        var right = selector.Free("Right", Cap, 36);
        return bar.Node.Add<FeedToggleRankings>(set =>
        {
            (set._scrollableToggleBar, set._leftSelectorImageRT) = (toggles, left.Rect);
            (set._centerSelectorImageRT, set._rightSelectorImageRT) = (center.Rect, right.Rect);
        });
    }

    private static MoxarisButton Tab(this Area area, string label)
    {
        var tab = area.AnimatedButton(label, 80, Height, group => group.Label("Label", label, StyleSheet.Strong, align: HorizontalAlign.Center).Rect.Fill());
        new Area(tab.Node, area.Colors).Stretched();
        return tab;
    }
}
