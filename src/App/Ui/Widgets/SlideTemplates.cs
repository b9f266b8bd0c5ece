/*
 * Builds the nodes for a strip of slides and for a pager row, then attaches the widget that runs
 * them. The widget comes last because its fields point to nodes that must exist first. Slides and
 * pager are not linked here, so their owner has to move both.
 */
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Adds slides, and what tells how far one is.</summary>
public static class SlideTemplates
{
    private const float SlideWidth = 374, SlidesHeight = 108;

    public static TutorialSliderWidget Slides(this Area page, params (string Title, string Text)[] slides)
    {
        var area = page.Free("Slides").Sized(-1, SlidesHeight);
        // The spread builds every slide at once, in argument order, which is also the index order
        // the slider uses.
        Node[] made = [.. slides.Select((slide, i) =>
        {
            var each = area.Column("Slide" + (i + 1), StyleSheet.Gap);
            each.Rect.SizeDelta = new(SlideWidth, SlidesHeight);
            each.Label("Title", slide.Title, StyleSheet.Headline, align: HorizontalAlign.Center);
            each.Label("Text", slide.Text, StyleSheet.Body, page.Colors.SecondText, HorizontalAlign.Center);
            return each.Node;
        })];
        return area.Node.Add<TutorialSliderWidget>(set => set._slides = made);
    }

    public static PagerWidget Pager(this Area page, string name)
    {
        var row = page.Row(name, 12, new(60, 60, 0, 0)).Sized(-1, 24);
        var current = row.Label("Current", "01", StyleSheet.Small, page.Colors.SecondText);
        // Digits of equal width keep the label from shifting as the number changes.
        current.IsTabular = true;
        var bar = row.Slider("Bar");
        // The bar only displays: it takes no input and its handle is hidden.
        new Area(bar.Node, page.Colors).Stretched();
        (bar.Interactable, bar.Handle!.Node.IsActive, bar.Node.Get<Image>()!.IsHitTarget) = (false, false, false);
        var last = row.Label("Last", "04", StyleSheet.Small, page.Colors.SecondText);
        last.IsTabular = true;
        return row.Node.Add<PagerWidget>(set => (set._slider, set._currentPage, set._maxPages) = (bar, current, last));
    }
}
