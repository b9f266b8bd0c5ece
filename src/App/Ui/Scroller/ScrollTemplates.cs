namespace Moxaris.UI.Scroller;

/// <summary>Adds what lists can do to templates.</summary>
public static class ScrollTemplates
{
    private const float Height = 44;

    /// <summary>Lets a list, as <see cref="Area.Scroll"/> made it, be pulled down to load it anew.</summary>
    public static PullToRefresh PullToRefresh(this Area list)
    {
        var view = list with { Node = list.Node.Parent! };
        var hint = Line("PullHint", "arrow_downward", "Pull to refresh");
        var release = Line("Release", "arrow_upward", "Let go to refresh");
        var refreshing = view.Free("Refreshing");
        Place(refreshing);
        // The list is back at its top by now, so this floats over it.
        refreshing.Box("Disc", view.Colors.Floating, Height / 2, view.Colors.Shadow).Rect.SizeDelta = new(Height);
        refreshing.Spinner("Spinner", StyleSheet.IconSize);
        return view.Node.Add<PullToRefresh>(set =>
            (set.pullHintIndicator, set.pullToRefreshIndicator, set.refreshingIndicator) = (hint, release, refreshing.Node));

        Node Line(string name, string symbol, string words)
        {
            var line = view.Row(name, alignment: ChildAlignment.MiddleCenter);
            Place(line);
            line.Icon("Icon", symbol, line.Colors.SecondText);
            line.Label("Words", words, StyleSheet.Small, line.Colors.SecondText);
            return line.Node;
        }
    }

    // In the room above the first item that pulling opens.
    private static void Place(Area part)
    {
        part.Rect.HangFromTop(0, Height);
    }
}
