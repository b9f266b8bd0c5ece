/*
 * Shows a loading bar, spinners and a fading star, driven by a pretended load. Build lays out the
 * page and starts Load, and the button starts it again. Load resets the bar, shows the star, takes
 * the steps with a pause after each, and hides the star at the end.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Everything that says that something is on its way.</summary>
public sealed class LoadingScene : GalleryScene
{
    private const int Parts = 5;

    public override float PictureAfter => 1.2f;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "A moment", StyleSheet.Headline);
        page.Label("BarLabel", "Step by step", StyleSheet.Small, StyleSheet.Light.SecondText);
        var bar = page.LoadingBar("Bar");
        var step = page.Label("Step", "", StyleSheet.Small, StyleSheet.Light.SecondText);

        page.Label("WheelsLabel", "In step, whatever their size", StyleSheet.Small, StyleSheet.Light.SecondText);
        var wheels = page.Row("Wheels", 24).Sized(-1, 56);
        foreach (var size in (int[])[20, 32, 48]) wheels.Spinner("Wheel" + size, size);

        page.Label("StarLabel", "While a picture comes", StyleSheet.Small, StyleSheet.Light.SecondText);
        var star = page.Row("Stars", 24).Sized(-1, 56).FadingStar("Star");
        page.Push();
        page.MainButton("Again", "Once more").Clicked.Add(() => Load().Forget());
        Load().Forget();

        async Task Load()
        {
            bar.ResetProgress();
            star.Show();
            // Counts from 1, so the text begins with "1 of 5" and the bar with a fifth. It is full
            // at the start of the last pause, and the star goes after 5 * 0.6 = 3 seconds.
            for (var done = 1; done <= Parts; done++)
            {
                step.Content = $"{done} of {Parts}";
                bar.SetLoadingBarProgress(done, Parts);
                // Tied to the lifetime of the bar, so the steps don't go on once the page is gone.
                await Waits.Seconds(0.6f, bar.Lifetime);
            }
            star.Hide();
        }
    }
}
