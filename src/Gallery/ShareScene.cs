/*
 * Tries the system's share sheet and its request for notifications, and writes what came of them
 * into a label. Share takes a picture of a toy, saves it as a file and waits for the sheet, while
 * Ask waits for the permission. Both write to the same label, so the later answer replaces the
 * earlier one.
 */
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;
using Moxaris.Utils;

namespace Moxaris.Gallery;

/// <summary>What the system asks: with whom a picture is shared, and whether notifications are welcome.</summary>
public sealed class ShareScene : GalleryScene
{
    public override float PictureAfter => 0.8f;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Out of the app", StyleSheet.Headline);
        var answer = page.Label("Answer", "Share a picture, or allow notifications.", StyleSheet.Body, StyleSheet.Light.SecondText);
        page.MainButton("Share", "Share a picture").onClick.Add(() => Share().Forget());
        page.SecondButton("Notifications", "Get notifications").onClick.Add(() => Ask().Forget());
        // Starts a first share without a press, so that the scene opens on its way to the sheet.
        Share().Forget();

        async Task Share()
        {
            var picture = await SamplePictures.Take(420, 420, Color.FromRgb(0x2CC48F), Color.FromRgb(0xD5F5E9));
            var file = Path.Combine(Folders.Downloads, "Toy.png");
            // Written before the sheet opens, because the sheet is given only the path. The name
            // is fixed, so each share writes to the same file.
            SafeFile.Write(file, ImageCodec.EncodePng(picture));
            var (result, target) = await ShareSheet.Current.Share([file]);
            answer.Content = $"{result} {target}";
        }

        // The await is done before the choice between the two words, so the label changes only
        // once the request is answered.
        async Task Ask() => answer.Content = await PushPermission.Current.Request() ? "Allowed" : "Not allowed";
    }
}
