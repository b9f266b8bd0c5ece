/*
 * Offers two sliding panels, one that receives rendered pictures and one that reports saving. Each
 * button starts a local async method without waiting for it, and ShowRenders also runs once when
 * the scene is built. The pictures are samples and nothing is stored: cancel and download both
 * just close the panel.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Panels that slide up: pictures on their way, and a message while something is saved.</summary>
public sealed class PanelsScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "From below", StyleSheet.Headline);
        var (pictures, save) = (page.MainButton("Pictures", "Make my pictures"), page.SecondButton("Save", "Save this look"));
        var renders = page.ProfileRenders("Renders");
        var saving = page.SavingPanel("Saving");
        pictures.onClick.Add(() => ShowRenders().Forget());
        save.onClick.Add(() => ShowSaving().Forget());
        renders.OnCancelButtonClick.Add(() => renders.Close().Forget());
        renders.OnDownloadButtonClick.Add(() => renders.Close().Forget());
        ShowRenders().Forget();

        async Task ShowRenders()
        {
            await renders.Open();
            // The panel is already open while this picture is taken, so it is seen first without a
            // preview.
            renders.SetProfilePreview(await SamplePictures.Take(360, 360, Engine.Maths.Color.FromRgb(0xFF5FA6), Engine.Maths.Color.FromRgb(0xFFE1EE)));
            // Holds the full-body picture back for a second, which leaves the profile preview
            // visible alone.
            await Waits.Seconds(1);
            renders.SetFullbodyPreview(await SamplePictures.Take(270, 480, Engine.Maths.Color.FromRgb(0x6C3BFF), Engine.Maths.Color.FromRgb(0xEEE8FF)));
            // Comes last, so downloading is enabled only once both previews are set.
            renders.SetDownloadButtonEnabled();
        }

        async Task ShowSaving()
        {
            await saving.Open("Saving your look...");
            // Follows as soon as Open completes, as there is no work in between.
            await saving.Close();
        }
    }
}
