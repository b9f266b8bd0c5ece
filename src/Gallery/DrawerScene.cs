/*
 * Shows a drawer with four rows over a page whose one button brings it back. Build makes the
 * drawer once, and the local Open shows that same drawer each time, both at the start and on a
 * press.
 */
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>A drawer that comes up over the screen, and goes when it is pulled or one presses beside it.</summary>
public sealed class DrawerScene : GalleryScene
{
    public override string Steps => """
        see Drawer/Panel Add to your look
        tap 200,200
        gone Drawer/Panel
        tap Open
        see Drawer/Panel Add to your look
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "In the drawer", StyleSheet.Headline);
        var open = page.MainButton("Open", "Open it");
        var drawer = new Area(canvas.Node, StyleSheet.Light).Drawer("Drawer", 330, panel =>
        {
            panel.Label("Title", "Add to your look", StyleSheet.Title);
            foreach (var (symbol, name) in new[] { ("child_hat", "A hat"), ("eyeglasses", "Glasses"), ("personal_bag", "A bag"), ("steps", "Other shoes") })
            {
                var row = panel.Row(name, 12).Sized(-1, StyleSheet.Touch);
                row.Icon("Icon", symbol);
                row.Label("Label", name, StyleSheet.Body);
            }
        });
        open.Clicked.Add(Open);
        // The script expects the panel before it has tapped anything, so the drawer opens at once.
        Open();

        void Open()
        {
            // Made visible first, so that there is something to see while it moves in.
            drawer.SetVisibility(true);
            drawer.Animate(true);
        }
    }
}
