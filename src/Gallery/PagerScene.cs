/*
 * Builds a full-screen pager of three posts, each with a painted picture, a column of action
 * buttons and a caption. Build creates the view and a content area inside it, adds one filling
 * panel per post, and finally attaches a SnapPager that connects content and view. The pager is
 * set up last because the panels have to be there by then.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Full-screen panels; a swipe brings the next one into view.</summary>
public sealed class PagerScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var colors = StyleSheet.Dark;
        var view = new Area(canvas.Node, colors).Free("Pager");
        view.Rect.Fill();
        view.Node.Add<Image>(set => set.Color = colors.Background);
        var content = view.Free("Panels");
        content.Rect.Fill();
        // The first post is the highest panel.
        foreach (var (name, words, hue) in new[]
        {
            ("Chidi", "Found it, fixed it, love it", 0.95f), ("Bo", "Boots before breakfast", 0.58f), ("Amara", "Sunday in lilac", 0.72f),
        })
        {
            var panel = content.Free(name);
            panel.Rect.Fill();
            // All colours come from the post's one hue. The remainder keeps shifted hues below 1:
            // for 0.95, adding 0.2 gives 1.15 and wraps to 0.15.
            var picture = Landscape.Paint(414, 896, Color.FromHsv(hue, 0.65f, 0.85f),
                Color.FromHsv((hue + 0.2f) % 1, 0.3f, 1), Color.FromHsv((hue + 0.14f) % 1, 0.6f, 0.95f), hue * 9);
            panel.Node.Add<RawImage>(set => set.Texture = picture);

            var actions = panel.Column("Actions", 14);
            (actions.Rect.AnchorMin, actions.Rect.AnchorMax, actions.Rect.Pivot) = (new(1, 0), new(1, 0), new(1, 0));
            (actions.Rect.SizeDelta, actions.Rect.AnchoredPosition) = (new(StyleSheet.Touch, 200), new(-12, 60));
            // The symbol serves as the button's name too, so symbols have to differ within a
            // column.
            foreach (var symbol in new[] { "favorite-fill", "chat_bubble-fill", "share-fill" }) actions.IconButton(symbol, symbol);

            var caption = panel.Column("Caption", 4, new(StyleSheet.Margin, 80, 0, 60), ChildAlignment.LowerLeft);
            caption.Rect.Fill();
            caption.Label("Name", name, StyleSheet.Title);
            caption.Label("Words", words, StyleSheet.Body, colors.SecondText);
        }
        // Three panels were added in the order of the array, so 2, counted from zero, is the last
        // one, Amara.
        view.Node.Add<SnapPager>(set => (set.Content, set.Viewport, set.StartingPanel) = (content.Rect, view.Rect, 2)).SetUp();
    }
}
