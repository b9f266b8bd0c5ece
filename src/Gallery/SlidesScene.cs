/*
 * Shows three slides with a pager and two buttons. Both buttons go through Turn, which moves the
 * slides first and then copies their position to the pager, as the pager isn't told of a turn in
 * any other way here.
 */
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Slides that are turned by hand, with the number of the one that is seen.</summary>
public sealed class SlidesScene : GalleryScene
{
    public override string Steps => """
        tap Next
        see Current 02
        tap Back
        see Current 01
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Push();
        var slides = page.Slides(
            ("Pick a colour", "Every part of a look can have its own."),
            ("Find the fit", "Wide, close, long or short."),
            ("Show it", "Friends see what you save."));
        var pager = page.Pager("Pager");
        pager.MaxPagesCount = slides.SlidesCount;
        pager.ResetPager();
        page.MainButton("Next", "Next").Clicked.Add(() => Turn(slides.ShowNext));
        page.SecondButton("Back", "Back").Clicked.Add(() => Turn(slides.ShowPrevious));

        void Turn(Action turn)
        {
            turn();
            // Slides count from 0 and pages from 1: after one tap on Next the slide is 1 and the
            // page 2, which Steps sees as "02".
            pager.CurrentPageIndex = slides.CurrentSlideIndex + 1;
        }
    }
}
