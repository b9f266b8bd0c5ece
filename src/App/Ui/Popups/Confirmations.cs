/*
 * Holds the popups that ask for one of two or three answers, each answer being a button paired
 * with a list of listeners. Choices hands these pairs to the base class ChoicePopupWidget, and the
 * public methods pass the same listeners to Choose, so that code can give an answer without a
 * button. DialogTemplates builds the dialogs and fills in the button fields. The caller adds what
 * is to happen to the listeners. Two popups send their closing button to the listeners for
 * keeping, the others give it a list of its own.
 */
namespace Moxaris.UI.Widgets;

/// <summary>Keeps or drops changes before something is left.</summary>
public sealed class UpdateOrDiscardPopup : ChoicePopupWidget
{
    [Authored] public OutlineButton updateButton = null!;
    [Authored] public OutlineButton discardButton = null!;
    [Authored] public MoxarisButton? cancelButton;

    [Authored] public Listeners onUpdateClicked { get; private set; } = new();

    [Authored] public Listeners onDiscardClicked { get; private set; } = new();

    [Authored] public Listeners onCancelButtonClicked { get; private set; } = new();

    /// <summary>
    /// Each read builds the list anew from the fields as they stand, so it reflects the buttons set
    /// by then. The cancel pair is in it even when the dialog was built without a cancel button.
    /// Its button is null then, which is why the pair allows null.
    /// </summary>
    protected override IEnumerable<(Button? Button, Listeners Chosen)> Choices =>
        [(updateButton, onUpdateClicked), (discardButton, onDiscardClicked), (cancelButton, onCancelButtonClicked)];

    /// <summary>
    /// Goes to the same listeners as updateButton, so an answer given from code and one given by a
    /// press reach the same subscribers.
    /// </summary>
    public void UpdateLook() => Choose(onUpdateClicked);

    public void DiscardChanges() => Choose(onDiscardClicked);

    public void Cancel() => Choose(onCancelButtonClicked);
}

/// <summary>The same with a cross in the corner, which keeps the user where they are.</summary>
public sealed class SaveDiscardPopup : ChoicePopupWidget
{
    [Authored] public OutlineButton saveButton = null!;
    [Authored] public OutlineButton discardButton = null!;
    [Authored] public MoxarisButton closeButton = null!;

    [Authored] public Listeners OnSaveClicked { get; private set; } = new();

    [Authored] public Listeners OnDiscardClicked { get; private set; } = new();

    [Authored] public Listeners OnCloseClicked { get; private set; } = new();

    /// <summary>
    /// The cross has listeners of its own, so a caller can tell closing from discarding and leave
    /// the changes alone.
    /// </summary>
    protected override IEnumerable<(Button? Button, Listeners Chosen)> Choices =>
        [(saveButton, OnSaveClicked), (discardButton, OnDiscardClicked), (closeButton, OnCloseClicked)];
}

/// <summary>What becomes of a look that is done.</summary>
public sealed class SocialCTAPublishOrDraftPopupWidget : ChoicePopupWidget
{
    [Authored] public OutlineButton publishButton = null!;
    [Authored] public OutlineButton draftButton = null!;
    [Authored] public MoxarisButton? cancelButton;

    [Authored] public Listeners onPublishClicked { get; private set; } = new();

    [Authored] public Listeners onDraftClicked { get; private set; } = new();

    [Authored] public Listeners onCancelButtonClicked { get; private set; } = new();

    /// <summary>
    /// The third pair has a null button if cancelButton was never set. Its listeners can still be
    /// reached through Cancel.
    /// </summary>
    protected override IEnumerable<(Button? Button, Listeners Chosen)> Choices =>
        [(publishButton, onPublishClicked), (draftButton, onDraftClicked), (cancelButton, onCancelButtonClicked)];

    public void PublishLook() => Choose(onPublishClicked);

    public void SaveAsDraft() => Choose(onDraftClicked);

    public void Cancel() => Choose(onCancelButtonClicked);
}

/// <summary>
/// Asks before a look is deleted. Keeping and cancelling have separate listeners, so a caller that
/// treats them alike has to subscribe to both.
/// </summary>
public sealed class ConfirmDeletePopupWidget : ChoicePopupWidget
{
    [Authored] public OutlineButton deleteButton = null!;
    [Authored] public OutlineButton keepButton = null!;
    [Authored] public MoxarisButton? cancelButton;

    [Authored] public Listeners onDeleteLookClicked { get; private set; } = new();

    [Authored] public Listeners onKeepLookClicked { get; private set; } = new();

    [Authored] public Listeners onCancelButtonClicked { get; private set; } = new();

    /// <summary>
    /// ConfirmDelete leaves cancelButton null unless it is given a text for it, so the last pair
    /// often has no button.
    /// </summary>
    protected override IEnumerable<(Button? Button, Listeners Chosen)> Choices =>
        [(deleteButton, onDeleteLookClicked), (keepButton, onKeepLookClicked), (cancelButton, onCancelButtonClicked)];

    public void DeleteLook() => Choose(onDeleteLookClicked);

    public void KeepLook() => Choose(onKeepLookClicked);

    public void Cancel() => Choose(onCancelButtonClicked);
}

/// <summary>Asks whether the user's picture stays where it is on the garment. Closing it keeps the place.</summary>
public sealed class ChangeOrKeepUgcImagePlacementPopupWidget : ChoicePopupWidget
{
    [Authored] public OutlineButton _changeButton = null!;
    [Authored] public OutlineButton _keepButton = null!;
    [Authored] public MoxarisButton? _closeButton;

    [Authored] public Listeners onKeepButtonClicked { get; private set; } = new();

    [Authored] public Listeners onChangeButtonClicked { get; private set; } = new();

    /// <summary>
    /// Keep and close share onKeepButtonClicked, so a listener can't tell which of them was
    /// pressed, and there is no list for closing to subscribe to. A missing _closeButton only takes
    /// away one of the two ways to keep.
    /// </summary>
    protected override IEnumerable<(Button? Button, Listeners Chosen)> Choices =>
        [(_changeButton, onChangeButtonClicked), (_keepButton, onKeepButtonClicked), (_closeButton, onKeepButtonClicked)];

    public void Change() => Choose(onChangeButtonClicked);

    public void Keep() => Choose(onKeepButtonClicked);
}

/// <summary>Asks whether the picture that was just put on a garment stays there. Closing it keeps the picture.</summary>
public sealed class DiscardOrKeepUgcImagePlacementPopupWidget : ChoicePopupWidget
{
    [Authored] public OutlineButton _discardButton = null!;
    [Authored] public OutlineButton _keepButton = null!;
    [Authored] public MoxarisButton? _closeButton;

    [Authored] public Listeners onKeepButtonClicked { get; private set; } = new();

    [Authored] public Listeners onDiscardButtonClicked { get; private set; } = new();

    /// <summary>
    /// As in the popup above, closing counts as keeping. Only the discard button leads to
    /// onDiscardButtonClicked.
    /// </summary>
    protected override IEnumerable<(Button? Button, Listeners Chosen)> Choices =>
        [(_discardButton, onDiscardButtonClicked), (_keepButton, onKeepButtonClicked), (_closeButton, onKeepButtonClicked)];
}
