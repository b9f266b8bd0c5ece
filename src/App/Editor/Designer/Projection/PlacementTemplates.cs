/*
 * Builds the overlays for placing a picture on clothes: a button that puts it on, a hint about the
 * handles, and two questions, whether to take it off and whether to try storing it again. Each
 * template holds a callback that fills the area, screen or panel it is given.
 */
using Moxaris.Customization.Framework;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Designer;

/// <summary>What the step of pictures shows in the editor.</summary>
internal static class PlacementTemplates
{
    public const string PutOn = "Put it on";

    /// <summary>
    /// Passed once as it is and once negated, so the column shifts by 34 and keeps its height.
    /// </summary>
    private const float Lowered = 34;

    public static Template ProjectButton { get; } = EditorOverlays.Over("PutItOn", area =>
    {
        var row = area.Column("Place", 0, new(StyleSheet.Margin));
        // There is no bar below.
        row.Rect.Fill(0, Lowered, 0, -Lowered);
        row.MainButton("PutOn", PutOn);
    });

    public static Template Hint { get; } = EditorOverlays.Over("PlacementHint", screen =>
    {
        // Below the top inset, the height of one touch target and a gap stay free.
        var place = screen.Column("Place", 0, new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.TopInset + (int)StyleSheet.Touch + StyleSheet.Gap, 0));
        place.Rect.Fill();
        place.StoreTooltip("Hint", "Drag the image to where you want it. The knobs tilt it, turn it and change its size.");
    });

    public static Template DiscardOrKeep { get; } = EditorOverlays.Over("DiscardOrKeepPicture",
        screen => screen.Dialog<DiscardOrKeepUgcImagePlacementPopupWidget>("Question", "Take the image off?", "", (panel, dialog) =>
        {
            (dialog._discardButton, dialog._keepButton) = (panel.MainButton("Discard", "Take it off"), panel.SecondButton("Keep", "Keep it"));
            // With the two above, the third button that the widget gets through its fields.
            dialog._closeButton = panel.CornerClose();
        }));

    public static Template TryAgain { get; } = EditorOverlays.Over("PictureNotStored", screen =>
        screen.LightQuestion("NotStored", "Your image wasn't saved",
            "It stays on your clothes only when it is. Check your connection.", "Try again", "Go on without it"));
}
