/*
 * Builds dialogs out of code, all of them through Dialog, which stacks a shade, an invisible
 * blocker and a card and then adds the popup component. The caller's callback puts the buttons on
 * the card and stores them in the popup's fields, so it runs once the shared fields are set.
 * Alternatives and SheetQuestion first build another dialog and then change it. The methods also
 * settle which answer a key gives when there is no cancel button. Showing the dialog and reacting
 * to the answer is left to the popup classes and their callers.
 */
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Adds dialogs to the templates of screens: a card in the middle of a dimmed screen, hidden until it is asked for.</summary>
public static class DialogTemplates
{
    /// <summary>
    /// Fixed for each card. Only the height follows the content.
    /// </summary>
    private const float Width = 340;

    /// <summary>A dialog with whatever is put below its texts.</summary>
    public static T Dialog<T>(this Area area, string name, string title, string text, Action<Area, T> buttons) where T : PopupWidget, new()
    {
        var colors = area.Colors;
        var dialog = area.Free(name);
        dialog.Rect.Fill();
        // Keeps a layout on the surrounding area from giving the dialog a place among its
        // children, which would undo the Fill above.
        dialog.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var shade = dialog.Box("Shade", StyleSheet.Shade);
        shade.Rect.Fill();
        // The shade is only there to be seen. Presses are left to the blocker, a box of its own
        // that can carry a button without changing the look of the shade.
        shade.IsHitTarget = false;
        var blocker = dialog.Box("Blocker", Color.Clear);
        blocker.Rect.Fill();

        var panel = dialog.DialogCard();
        var fade = panel.Node.Add<CanvasGroup>();
        panel.Label("Title", title, StyleSheet.Title, align: HorizontalAlign.Center);
        // An empty text makes no label at all, so no gap is left for it. Code that looks for the
        // "Text" node later has to pass at least one character, as ErrorPopup does.
        if (text.Length > 0) panel.Label("Text", text, StyleSheet.Body, colors.SecondText, HorizontalAlign.Center);
        panel.Gap(StyleSheet.Gap);
        // The popup gets its fields inside this callback. ErrorPopup, for one, uses its buttons in
        // OnCreated, so whatever a popup needs there has to be set by then. The clear colour is
        // the shade's own with an alpha of 0, so between the two only the opacity differs.
        return dialog.Node.Add<T>(set =>
        {
            (set.shadowImage, set.backgroundBlocker) = (shade, blocker);
            (set.panelRectTransform, set.rectTransform, set.fadeGroup) = (panel.Rect, panel.Rect, fade);
            (set.shadowColor, set.clearColor) = (StyleSheet.Shade, StyleSheet.Shade.WithAlpha(0));
            // Comes last because the callbacks use what was just set: Question puts a button on
            // backgroundBlocker.
            buttons(panel.On(colors.Floating), set);
        });
    }

    /// <summary>The card in the middle of the screen on which a dialog's words and buttons stand.</summary>
    internal static Area DialogCard(this Area dialog)
    {
        var panel = dialog.Column("Panel", StyleSheet.Gap, new(24, 24, 28, 20));
        // The 200 is only a height to begin with, as the SizeFitter below fits the height to the
        // content.
        panel.Rect.SizeDelta = new(Width, 200);
        panel.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        panel.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (dialog.Colors.Floating, StyleSheet.CardCorner, dialog.Colors.Shadow));
        return panel;
    }

    /// <summary>It lies over the app's bars, too.</summary>
    internal static void CoverBars(this Component dialog)
    {
        // In this class, Question and LightQuestion call this, and with them Alternatives and
        // SheetQuestion. The other dialogs keep the sorting of the canvas they are on.
        dialog.Node.Add<Canvas>(set => set.OverridesSorting = true);
        dialog.Node.Add<CanvasRaycaster>();
    }

    /// <summary>A question with two answers. A press beside it closes it.</summary>
    public static OkCancelPopupWidget Question(
        this Area area, string name, string title, string text, string ok, string? cancel = "Cancel", ButtonTone tone = ButtonTone.Main) =>
        area.Dialog<OkCancelPopupWidget>(name, title, text, (panel, dialog) =>
        {
            dialog.CoverBars();
            dialog.OkButton = panel.OutlineButton("Ok", ok, tone);
            // Without a cancel text CancelButton stays null, and the press beside the card is the
            // way out that remains.
            if (cancel != null) dialog.CancelButton = panel.TextButton("Cancel", cancel, panel.Colors.SecondText);
            // A PressedScale of 1 keeps the blocker, which fills the screen, at its size while it
            // is pressed.
            dialog.backgroundBlocker!.Node.Add<Button>(set => set.PressedScale = 1).PressedBeside();
        });

    /// <summary>The same where both answers do something. Escape gives neither.</summary>
    public static OkCancelPopupWidget Alternatives(this Area area, string name, string title, string text, string one, string other)
    {
        // The second answer takes the place of cancel. It is never null here, so CancelButton is
        // sure to exist on the next line.
        var dialog = area.Question(name, title, text, one, other);
        // Called without any key, so that Escape doesn't choose the second answer as if it were a
        // mere cancel.
        dialog.CancelButton!.PressedBy();
        return dialog;
    }

    /// <summary>The same with two equal buttons, for what can be taken back.</summary>
    public static OkCancelOutlinePopupWidget LightQuestion(this Area area, string name, string title, string text, string ok, string? cancel) =>
        area.Dialog<OkCancelOutlinePopupWidget>(name, title, text, (panel, dialog) =>
        {
            // Unlike Question, this puts no button on the blocker, so a press beside the card
            // isn't wired to close it.
            dialog.CoverBars();
            dialog.OkButton = panel.MainButton("Ok", ok);
            if (cancel != null) dialog.CancelButton = panel.SecondButton("Cancel", cancel);
            else dialog.OkButton.PressedBy(Key.Enter, Key.Escape);
        });

    /// <summary>The same as a sheet at the lower edge, for what people should look at meanwhile. Its lower corners lie below the screen.</summary>
    public static OkCancelOutlinePopupWidget SheetQuestion(this Area area, string name, string title, string text, string ok, string cancel)
    {
        // Both texts are required, so a sheet has two buttons and LightQuestion never gives Enter
        // and Escape to the first.
        var dialog = area.LightQuestion(name, title, text, ok, cancel);
        var sheet = dialog.panelRectTransform!;
        // The sheet is lowered by the corner radius and gets an empty gap of the same height at
        // its end. With a radius of 20, the lowest 20 units lie below the screen and hold nothing
        // but the gap, so the buttons stay in view. The two values have to change together.
        sheet.StandOnBottom(-StyleSheet.CardCorner, 0);
        new Area(sheet.Node, area.Colors).Gap(StyleSheet.CardCorner);
        sheet.Node.Add<StandingPanel>();
        (dialog.scaleFactor, dialog.shadowColor) = (1, Color.Clear);
        // By now the scale of 1 and the clear shadow have replaced the look of a card, so the
        // sheet doesn't grow and what lies behind it isn't darkened.
        return dialog;
    }

    /// <summary>Says what went wrong until it is read.</summary>
    public static ErrorPopup ErrorPopup(this Area area, string name) => area.Dialog<ErrorPopup>(name, "That didn't work", " ", (panel, popup) =>
    {
        // The label exists only because the text given above is a space and not empty. It is found
        // by the name that Dialog gives it, so the two have to match. Show puts the real message
        // in.
        popup._errorText = panel.Node.Find("Text")!.Get<Text>()!;
        // Always built, but ErrorPopup.Show switches it off when there is nothing to try again.
        popup.AgainButton = panel.OutlineButton("Again", "Try again", ButtonTone.Main);
        var style = ButtonStyle.Of(panel.Colors, ButtonTone.Second);
        // Put together by hand in the colours of a second button, because Show changes the label
        // and so needs its Text in ButtonText.
        popup._closeButton = panel.AnimatedButton("Close", -1, style.Height, group =>
        {
            group.Box("Fill", style.Face, style.Corner).Rect.Fill();
            popup.ButtonText = group.Label("Label", "OK", StyleSheet.Strong, style.Ink, HorizontalAlign.Center);
            popup.ButtonText.Rect.Fill();
        });
    });

    /// <summary>
    /// With a cancel text, no keys are set here. Without one the tone decides: for Bad, Escape
    /// discards and Enter is given to nothing here, while for any other tone both keys press the
    /// update button.
    /// </summary>
    public static UpdateOrDiscardPopup UpdateOrDiscard(this Area area, string name,
        string title, string text, string update, string discard, string? cancel = "Cancel", ButtonTone tone = ButtonTone.Main) =>
        area.Dialog<UpdateOrDiscardPopup>(name, title, text, (panel, dialog) =>
        {
            (dialog.updateButton, dialog.discardButton) = (panel.OutlineButton("Update", update, tone), panel.SecondButton("Discard", discard));
            if (cancel != null) dialog.cancelButton = panel.TextButton("Cancel", cancel, panel.Colors.SecondText);
            // Of two answers, Escape gives the one that changes nothing.
            else if (tone == ButtonTone.Bad) dialog.discardButton.PressedBy(Key.Escape);
            else dialog.updateButton.PressedBy(Key.Enter, Key.Escape);
        });

    public static SaveDiscardPopup SaveOrDiscard(this Area area, string name, string title, string text) =>
        area.Dialog<SaveDiscardPopup>(name, title, text, (panel, dialog) =>
        {
            (dialog.saveButton, dialog.discardButton) = (panel.MainButton("Save", "Save"), panel.SecondButton("Discard", "Discard"));
            // The cross takes no room in the column, so Save and Discard stand as they would
            // without it.
            dialog.closeButton = panel.CornerClose();
        });

    public static SocialCTAPublishOrDraftPopupWidget PublishOrDraft(this Area area, string name) =>
        area.Dialog<SocialCTAPublishOrDraftPopupWidget>(name, "Ready to publish it?", "A published look is seen by everybody.", (panel, dialog) =>
        {
            (dialog.publishButton, dialog.draftButton) = (panel.MainButton("Publish", "Publish"), panel.SecondButton("Draft", "Save as draft"));
            dialog.cancelButton = panel.TextButton("Cancel", "Cancel", panel.Colors.SecondText);
        });

    /// <summary>
    /// The delete button is given no key here. Without a cancel text Escape keeps the look, so
    /// leaving in haste deletes nothing.
    /// </summary>
    public static ConfirmDeletePopupWidget ConfirmDelete(this Area area, string name, string title, string text, string? cancel = null) =>
        area.Dialog<ConfirmDeletePopupWidget>(name, title, text, (panel, dialog) =>
        {
            (dialog.deleteButton, dialog.keepButton) = (panel.OutlineButton("Delete", "Delete", ButtonTone.Bad), panel.SecondButton("Keep", "Keep"));
            if (cancel != null) dialog.cancelButton = panel.TextButton("Cancel", cancel, panel.Colors.SecondText);
            else dialog.keepButton.PressedBy(Key.Escape);
        });

    public static ChangeOrKeepUgcImagePlacementPopupWidget ChangeOrKeepPlacement(this Area area, string name) =>
        area.Dialog<ChangeOrKeepUgcImagePlacementPopupWidget>(name, "Move your image?",
            "It can stay where it is, or find a new place.", (panel, dialog) =>
            {
                (dialog._changeButton, dialog._keepButton) = (panel.MainButton("Change", "Change"), panel.SecondButton("Keep", "Keep"));
                dialog._closeButton = panel.CornerClose();
            });

    /// <summary>The cross in the upper right corner of a dialog.</summary>
    public static MoxarisButton CornerClose(this Area panel)
    {
        var close = panel.IconButton("Close", "close", panel.Colors.SecondText);
        // Without this the card's column would place the cross like any other entry and override
        // the position set below. IconButton has to have added the LayoutElement already.
        close.Node.Get<LayoutElement>()!.IsIgnored = true;
        var rect = close.Node.Rect!;
        // Pinned to the corner at (1, 1), the cross is moved 4 units inwards on both axes and gets
        // a square the size of StyleSheet.Touch.
        rect.Pin(new(1));
        (rect.AnchoredPosition, rect.SizeDelta) = (new(-4), new(StyleSheet.Touch));
        return close;
    }
}
