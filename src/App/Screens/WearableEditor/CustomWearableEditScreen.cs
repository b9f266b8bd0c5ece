/*
 * Lays out the screen on which a garment is edited and hands its clicks to the behaviour. Build
 * makes the widgets and fills the fields; OnScreenInitialized then needs them in order to connect
 * the buttons. The editor itself isn't made here: the behaviour adds it on entering and places it
 * below the dialogs. The three popups and the avatar question are made up front and shown by the
 * behaviour when it needs them.
 */
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>One garment in the light, to be made one's own.</summary>
public sealed class CustomWearableEditScreen : TavrelScreen<CustomWearableEditBehaviour>, IScreenLayout<CustomWearableEditScreen>
{
    /// <summary>
    /// Room kept free at the bottom of the garment's viewport. The panel doesn't take its height
    /// from this, so change the two together.
    /// </summary>
    private const float PopupHeight = 300;

    [Authored] public CameraViewportController viewportController = null!;
    [Authored] public Spinner loadingIcon = null!;

    /// <summary>Only while the garment is on its way. After that, the editor has its own.</summary>
    [Authored] public MoxarisButton leaveButton = null!;

    /// <summary>Where the garment is seen while it is decided what becomes of it.</summary>
    [Authored] public RectTransform lookingAwesomeViewport = null!;
    [Authored] public SaveUgcWearablePopupWidget savePopup = null!;
    [Authored] public OkCancelPopupWidget discardPopup = null!;
    /// <summary>
    /// MayLeave hands this on when the app ends and the editor was opened from the avatar screen.
    /// </summary>
    [Authored] public OkCancelPopupWidget avatarQuestion = null!;
    [Authored] public ErrorPopup errorPopup = null!;

    public static void Build(CustomWearableEditScreen screen, Node root)
    {
        var area = new Area(root, StyleSheet.Light);
        screen.lookingAwesomeViewport = area.Free("WholeGarment").Rect;
        screen.lookingAwesomeViewport.Fill(StyleSheet.Margin, StyleSheet.TopInset, StyleSheet.Margin, PopupHeight + StyleSheet.Margin);
        screen.viewportController = root.Add<CameraViewportController>(set => set.SmoothTime = 0.25f);
        screen.loadingIcon = area.BusySpinner();
        screen.leaveButton = area.WayOut();
        screen.savePopup = area.SaveWearable("SaveDesign");
        // Below the garment, which isn't dimmed.
        var panel = screen.savePopup.panelRectTransform!;
        panel.Pin(new(0.5f, 0), new(0, StyleSheet.BottomInset));
        screen.savePopup.shadowColor = Color.Clear;
        screen.discardPopup = area.Question("DiscardDesign", "Discard your design?", "", "Discard", "Keep editing", ButtonTone.Bad);
        screen.avatarQuestion = area.DiscardAvatarQuestion("DiscardAvatar");
        screen.errorPopup = area.ErrorPopup("Error");
    }

    protected override void OnScreenInitialized()
    {
        leaveButton.Clicked.Add(() => Logic.GiveUp());
        savePopup.onSaveAndEquipButtonClicked.Add(() => Logic.SaveWearableAsync(equipAfter: true).Forget());
        savePopup.onSaveToClosetButtonClicked.Add(() => Logic.SaveWearableAsync(equipAfter: false).Forget());
        // Saving had hidden the editor and moved the garment to lookingAwesomeViewport;
        // GoOnEditing undoes both.
        savePopup.onCancelButtonClicked.Add(() => Logic.GoOnEditing());
    }
}
