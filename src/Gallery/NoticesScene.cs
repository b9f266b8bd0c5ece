/*
 * Shows three toasts and an error at the top, all raised by one local Show. Build creates them
 * once and calls Show straight away; the button calls it again on the same objects. Only the toast
 * for the removed hat has an action, which writes to the answer label.
 */
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Messages that come and go: what worked, what didn't, and what can be taken back.</summary>
public sealed class NoticesScene : GalleryScene
{
    private const float Fade = 0.2f, Seconds = 4;

    /// <summary>
    /// Step 6 goes beyond the 4 in Seconds, so the messages are expected to be gone before Again
    /// brings them back.
    /// </summary>
    public override string Steps => """
        see Error You are offline
        tap Removed/Action
        see Answer The hat is back.
        step 6
        gone Saved/Text
        gone Error
        tap Again
        see Saved Your look is saved
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        // Made on the canvas node and not through page, so it takes no place among the page's
        // rows.
        var error = new Area(canvas.Node, StyleSheet.Light).TopError("Error");
        page.Gap(110);
        page.Label("Title", "Good to know", StyleSheet.Headline);
        var (saved, lost, removed) = (page.Toast("Saved"), page.Toast("Lost"), page.ActionToast("Removed"));
        var answer = page.Label("Answer", "", StyleSheet.Body, StyleSheet.Light.SecondText);
        page.Push();
        page.MainButton("Again", "Once more").Clicked.Add(Show);
        Show();

        void Show()
        {
            // Clears the answer to an earlier undo, so that each round starts alike.
            answer.Content = "";
            saved.ShowMessageSuccess(Fade, Seconds, "Your look is saved");
            lost.ShowMessageError(Fade, Seconds, "The picture could not be sent. It waits until you are online again.");
            removed.ShowMessageSuccess(Fade, Seconds, "Hat taken off", new(() => answer.Content = "The hat is back.", "Undo"));
            error.Show("You are offline", Seconds);
        }
    }
}
