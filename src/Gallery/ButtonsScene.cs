/*
 * Fills a dark page with widgets that react to touch: like buttons, a pair of choice buttons that
 * a slider resizes, and loading animations. Build wires it all and keeps no fields, so the
 * handlers hold the widgets they need as captured locals.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Buttons with a life of their own: they like, collapse, remind and load.</summary>
public sealed class ButtonsScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Dark, 16);
        page.Label("Title", "Small joys", StyleSheet.Headline);

        var likes = page.Row("Likes", 12).Sized(-1, 72);
        // The counts lie in the hundreds, thousands and millions, so the row shows how one button
        // writes each size.
        foreach (var (name, count, liked) in new[] { ("Few", 999, false), ("Many", 1250, true), ("Most", 1_234_567, true) })
        {
            var like = likes.LikeButton(name);
            like.SetLikesCount(count);
            like.SetLikedState(liked);
        }

        page.Label("CtaLabel", "Collapses while a list scrolls", StyleSheet.Small, page.Colors.SecondText);
        var slider = page.Slider("Scroll");
        var choices = page.NoneOrNewButtons("Choices");
        choices.NoneSelected += () => choices.SetNoneSelected(true);
        choices.CreateNewSelected += () => choices.SetNoneSelected(false);
        choices.SetNoneSelected(true);
        // Set before ResizeButtons is added, so this first value doesn't reach the choice buttons;
        // later changes do.
        slider.Value = 1;
        slider.Changed.Add(choices.ResizeButtons);

        page.Label("LoadingLabel", "On its way", StyleSheet.Small, page.Colors.SecondText);
        var loading = page.Row("Loading", 32).Sized(-1, 64);
        loading.LoadingSpinner("Spinner").Show();
        var stars = loading.LoadingStars("Stars");
        page.MainButton("Done", "Open the sky").onClick.Add(() => stars.starIconTweenEffects.ExpandIcons().Forget());
    }
}
