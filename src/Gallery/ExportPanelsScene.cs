/*
 * Shows the panel for finished pictures and the popup for saving a file, each behind a button of
 * the page. Show opens the panel, takes two sample pictures and then enables the panel's buttons;
 * it runs once at the start and again on each press of Pictures.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;
using Moxaris.Screens;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>What leaves the app: the panel that shows it, and the popup that says how it went.</summary>
public sealed class ExportPanelsScene : GalleryScene
{
    public override float PictureAfter => 1.2f;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Dark, 16);
        page.Label("Title", "Out of the app", StyleSheet.Headline);
        var (pictures, save) = (page.MainButton("Pictures", "Take pictures"), page.SecondButton("Save", "Save them"));
        var panel = page.PicturesPanel("Panel", "Your outfit", 160);
        var popups = FilePopups.Make(page, "Files");
        pictures.onClick.Add(() => Show().Forget());
        save.onClick.Add(() => popups.Saving.OpenSavingFilePopup(SavingFileType.Image));
        // Cancel, share and download all just close the panel here.
        panel.OnCancelButtonClick.Add(() => panel.Close().Forget());
        panel.OnShareButtonClick.Add(() => panel.Close().Forget());
        panel.OnDownloadButtonClick.Add(() => panel.Close().Forget());
        Show().Forget();

        async Task Show()
        {
            await panel.Open();
            var picture = await SamplePictures.Take(320, 480, Color.FromRgb(0x6C3BFF), Color.FromRgb(0xEEE8FF));
            // The same figure twice, once on a pale ground and once on a clear one. The buttons
            // wait until both are in place.
            panel.SetPreviews(new(picture, await SamplePictures.Take(320, 480, Color.FromRgb(0x6C3BFF), Color.Clear)));
            panel.SetButtonsEnabled(true);
        }
    }
}
