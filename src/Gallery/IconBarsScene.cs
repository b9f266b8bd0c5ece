/*
 * Shows the same five kinds in a bar that stays and in one that can be sent away, with a row of
 * two buttons that shrink to their icons. Build does it all: it makes the parts and connects a
 * switch to the row of buttons and a button to the lower bar. The parts keep their own state, so
 * the handlers only ask or tell them.
 */
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Bars of icons: one that stays, one that comes and goes, and buttons that shrink together.</summary>
public sealed class IconBarsScene : GalleryScene
{
    /// <summary>
    /// Both bars are made from this list, and SetSelected counts in its order: 1 is the shoes, 0
    /// the tops.
    /// </summary>
    private static readonly (string Name, string Symbol)[] kinds =
        [("Tops", "apparel"), ("Shoes", "steps"), ("Hats", "child_hat"), ("Bags", "personal_bag"), ("Glasses", "eyeglasses")];

    public override float PictureAfter => 1.5f;

    public override string Steps => """
        see Lower
        tap Toggle
        gone Lower
        tap Toggle
        see Lower
        tap Switch
        step 0.3
        fingers
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Pick a kind", StyleSheet.Headline);
        page.IconTabs<SelectableToggleBar>("Kinds", kinds).SetSelected(1);

        page.Gap(StyleSheet.Gap);
        page.Label("StickyLabel", "They shrink together", StyleSheet.Small, StyleSheet.Light.SecondText);
        var row = page.Row("Sticky", 12).Sized(-1, 48);
        row.CollapsibleButton("Random", "Surprise me", "casino");
        row.CollapsibleButton("New", "Create new", "add");
        // Sits on the row that holds both buttons, so one call shrinks or widens them together.
        var buttons = row.Node.Add<StickyElement>();
        var shrink = page.Row("Shrink", 12).Sized(-1, StyleSheet.Touch);
        shrink.Label("Label", "Icons alone", StyleSheet.Body);
        shrink.Push().Switch("Switch").Changed.Add(isOn =>
        {
            if (isOn) buttons.CollapseButtons();
            else buttons.ExpandButtons();
        });

        // A child of the canvas, not of the page, so that it keeps to the lower edge whatever the
        // page holds. It spans the width less a margin on both sides and stands on the bottom
        // inset.
        var lower = new Area(canvas.Node, StyleSheet.Light).IconTabs<HideableToggleBar>("Lower", kinds);
        (lower.Node.Rect!.AnchorMin, lower.Node.Rect.AnchorMax, lower.Node.Rect.Pivot) = (new(0, 0), new(1, 0), new(0.5f, 0));
        (lower.Node.Rect.SizeDelta, lower.Node.Rect.AnchoredPosition) = (new(-2 * StyleSheet.Margin, 64), new(0, StyleSheet.BottomInset));
        // The animation must be in place before the first Show.
        lower._showHideAnimation = lower.Node.Add<VerticalShowHideAnimation>(set => set.AnimationDuration = StyleSheet.Slow);
        lower.SetSelected(0);
        lower.Show();
        // Asks the bar itself instead of keeping a flag, so the button still does the right thing
        // if something else hides the bar.
        page.SecondButton("Toggle", "Send the lower bar away and back").onClick.Add(() =>
        {
            if (lower.IsShown) lower.Hide();
            else lower.Show();
        });
    }
}
