/*
 * Shows the app's buttons and lets the active ones open dialogues whose answers appear on the
 * page. Build makes the dialogues once and joins the buttons to Show or, for sharing, to Ask. The
 * answers come back in two ways: Ask awaits the question's result, while Tell adds a listener that
 * writes a fixed text. Both write to the same label, which the steps read to see that the right
 * answer arrived.
 */
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>The call to action in all its looks, and the questions that the app asks.</summary>
public sealed class DialogScene : GalleryScene
{
    public override string Steps => """
        tap Keep
        see Answer Still yours
        gone Deletion/Panel
        tap Share
        tap Question/Ok
        see Answer You answered: Ok
        tap Share
        see Question/Ok
        step 0.3
        fingers
        tap 20,100
        see Answer You answered: Close
        tap Move
        tap Placement/Close
        see Answer It stays
        tap Leave
        step 0.3
        fingers
        tap Changes/Discard
        see Answer Dropped
        tap Finish
        step 0.3
        fingers
        tap Finished/Draft
        see Answer A draft for now
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Ask before you act", StyleSheet.Headline);
        var answer = page.Label("Answer", "Each button asks something.", StyleSheet.Body, StyleSheet.Light.SecondText);
        page.Gap(8);
        var share = page.MainButton("Share", "Share your look");
        var leave = page.SecondButton("Leave", "Leave the editor");
        var mix = page.SecondButton("Mix", "Leave your colour");
        var move = page.SecondButton("Move", "Put your picture on it");
        var finish = page.SecondButton("Finish", "Finish your look");
        var keep = page.SecondButton("KeepDesign", "Finish your design");
        var remove = page.OutlineButton("Remove", "Delete look", ButtonTone.Bad);
        // Shows the disabled look, so it has no listener and no dialogue.
        page.MainButton("Off", "Not yet").SetButtonEnabledImmediate(false);

        var question = page.Question("Question", "Share it with everybody?",
            "Your look appears in the feed. You can take it back at any time.", "Share", "Not now");
        // A listener returns nothing to await, so Ask is started and left to run.
        share.onClick.Add(() => Ask().Forget());

        var changes = page.UpdateOrDiscard("Changes", "Keep your changes?", "You changed the sleeves and two colours.", "Keep them", "Drop them");
        // Listeners are added once here and not at each Show, so opening the dialogue again
        // doesn't answer twice.
        leave.onClick.Add(() => changes.Show());
        Tell(changes.onUpdateClicked, "Kept");
        Tell(changes.onDiscardClicked, "Dropped");
        Tell(changes.onCancelButtonClicked, "You stay");

        var colour = page.SaveOrDiscard("Colour", "Discard your changes?", "You mixed a colour that isn't saved yet.");
        mix.onClick.Add(() => colour.Show());
        Tell(colour.OnSaveClicked, "Saved");
        Tell(colour.OnDiscardClicked, "Discarded");
        Tell(colour.OnCloseClicked, "You go on mixing");

        var design = page.SaveOrDiscardWearable("Design");
        keep.onClick.Add(() => design.Show());
        Tell(design.onSaveAndEquipButtonClicked, "You wear it");
        Tell(design.onSaveToClosetButtonClicked, "It is in the closet");
        Tell(design.onDiscardChanges, "The design is gone");

        var finished = page.PublishOrDraft("Finished");
        finish.onClick.Add(() => finished.Show());
        Tell(finished.onPublishClicked, "Published");
        Tell(finished.onDraftClicked, "A draft for now");
        Tell(finished.onCancelButtonClicked, "You go on");

        // There is no listener for closing. The steps tap Placement/Close and expect It stays, so
        // closing counts as keeping.
        var placement = page.ChangeOrKeepPlacement("Placement");
        move.onClick.Add(() => placement.Show());
        Tell(placement.onChangeButtonClicked, "It moves");
        Tell(placement.onKeepButtonClicked, "It stays");

        var deletion = page.ConfirmDelete("Deletion", "Delete this look?", "It goes from your profile and from the feed. Its likes go with it.");
        remove.onClick.Add(() => deletion.Show());
        Tell(deletion.onDeleteLookClicked, "Deleted");
        Tell(deletion.onKeepLookClicked, "Still yours");
        // Open from the start, which is why the steps first tap Keep and see Still yours before
        // they try any other button.
        deletion.Show();

        // The text is put together after the await, so the old answer stands until the dialogue
        // ends. Ok gives You answered: Ok, and the tap at 20,100 in the steps gives Close.
        async Task Ask() => answer.Content = $"You answered: {await question.ShowAndWaitInputAsync()}";

        // Captures the one answer label, so the latest answer replaces the one before.
        void Tell(Listeners chosen, string text) => chosen.Add(() => answer.Content = text);
    }
}
