/*
 * Shows two tooltips, a short notice, a question and an error, each opened by a button or by
 * another of them. Build makes them all on one page and connects them by their click events;
 * ShowHints opens the first three at the start and again on request.
 */
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Small explanations, and the short dialogs that need an answer at most.</summary>
public sealed class HintsScene : GalleryScene
{
    public override string Steps => """
        see Rare/Bubble/Message Only a hundred
        tap Ask
        tap Question/Panel/Ok
        see Info/Bubble/Title Copied
        tap Fail
        see Error/Panel/Text could not be saved
        step 0.3
        fingers
        tap Error/Panel/Close
        gone Error/Panel
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "In a few words", StyleSheet.Headline);
        var rare = page.Tooltip("Rare", new TooltipData("rare", "Only a hundred people have this jacket.", "Let go to close"));
        var store = page.StoreTooltip("Store", "New things arrive here every Friday.");
        var info = page.Info("Info", "Copied");
        page.Push();
        // ShowHints uses the two tooltips and the notice, so they have to be made before it is
        // handed over.
        page.MainButton("Hints", "Explain it all").onClick.Add(ShowHints);
        var question = page.LightQuestion("Question", "Mix it up?", "Colours and patterns change. You can go back to how it is now.", "Mix", "Leave it");
        page.SecondButton("Ask", "Ask lightly").onClick.Add(() => question.Show());
        var error = page.ErrorPopup("Error");
        page.SecondButton("Fail", "Let it fail").onClick.Add(() => error.Show("The picture could not be saved. Try again in a moment."));
        // Only the Ok button leads to the notice; the other answer has no handler here.
        question.OnOkButtonClicked.Add(() => info.Show(2));
        ShowHints();

        void ShowHints()
        {
            // Made active before it gets its data and is shown, so that a repeated press starts
            // from an active tooltip.
            rare.Node.IsActive = true;
            rare.SetTooltipData("rare");
            rare.Show();
            store.Show();
            info.Show(6);
        }
    }
}
