/*
 * Shows three panels that slide up from the lower edge: a note to read, a question with two
 * answers, and a list of choices over a dimmed screen. Each is built once, with its content filled
 * in by a callback, and the buttons of the page only open it again. The answers come back through
 * the question's events and change the line under the title. The question is opened at the end of
 * Build, so it is what the scene starts with.
 */
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Panels that slide up: to read, to answer, and over a dimmed screen.</summary>
public sealed class SlidingPanelsScene : GalleryScene
{
    public override string Steps => """
        tap Question/Ok
        see Answer It suits you.
        gone Question/Ok
        tap Choose
        see Popup/Panel/Title Share with
        tap 200,200
        gone Popup/Panel
        tap Choose
        tap Popup/Panel/Cancel
        gone Popup/Panel
        tap Read
        tap Note/Close
        gone Note
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "From the lower edge", StyleSheet.Headline);
        var told = page.Label("Answer", "Each button brings another one.", StyleSheet.Body, StyleSheet.Light.SecondText);
        // A second area on the canvas, beside the page, so that the panels don't become parts of
        // the page's column.
        var screen = new Area(canvas.Node, StyleSheet.Light);

        var note = screen.SlidingPanel<UI.Widgets.SlidingPopupWidget>("Note", 220, (panel, slide) =>
        {
            panel.Label("Title", "Made by you", StyleSheet.Title);
            panel.Label("Text", "What you design is yours. Others can wear it when you share it.", StyleSheet.Body, StyleSheet.Light.SecondText);
            // The callback gets the widget as slide, because note isn't assigned until
            // SlidingPanel has returned.
            panel.Push().MainButton("Close", "Good").Clicked.Add(slide.Close);
        });
        var question = screen.SlidingPanel<SlidingPopupOkCancel>("Question", 250, (panel, slide) =>
        {
            panel.Label("Title", "Wear it now?", StyleSheet.Title);
            panel.Label("Text", "It is in your closet either way.", StyleSheet.Body, StyleSheet.Light.SecondText);
            // The widget has to be given its two buttons, from which OkButtonPressed and
            // CancelButtonPressed follow. "Later" plays the part of cancel.
            panel.Push();
            (slide._okButton, slide._cancelButton) = (panel.MainButton("Ok", "Put it on"), panel.TextButton("Later", "Later", StyleSheet.Light.SecondText));
        });
        question.OkButtonPressed += () => told.Content = "It suits you.";
        question.CancelButtonPressed += () => told.Content = "It waits in your closet.";
        var popup = screen.SlidingPopup("Popup", 330, panel =>
        {
            panel.Label("Title", "Share with", StyleSheet.Title);
            // The name serves as the row's node name and as its text, so it has to be unlike the
            // others. The rows have no action of their own: Steps leaves this popup by a tap
            // beside it or by its Cancel button, which isn't added here.
            foreach (var (symbol, name) in new[] { ("group", "Friends"), ("public", "Everybody"), ("link", "Whoever has the link") })
            {
                var row = panel.Row(name, 12).Sized(-1, StyleSheet.Touch);
                row.Icon("Icon", symbol);
                row.Label("Label", name, StyleSheet.Body);
            }
        });

        page.MainButton("Read", "Something to read").onClick.Add(note.Open);
        page.SecondButton("Ask", "Something to answer").onClick.Add(question.Open);
        page.SecondButton("Choose", "Something to choose").onClick.Add(popup.Show);
        question.Open();
    }
}
