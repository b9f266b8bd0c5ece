/*
 * Declares what the presenters of the garment editor need from the screen, one interface for each
 * level. The views nest like the design: editor, garment, piece, region, style and pattern, each
 * reached through a property of the one above. Two stand beside that chain: the kept styles hang
 * on the region's view, and the user's own pattern on the root view. Taps go up as events and
 * results come back through Set methods, while questions to the user are methods whose Task the
 * presenter awaits.
 */
using Moxaris.Customization.Designer;
using Moxaris.CustomWearable.View;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Presenter;
using Moxaris.CustomWearables.Service;

namespace Moxaris.CustomWearables.View;

// Views only tell what was tapped and show what they are told. Whether a tap selects anything is up to the presenter.

public interface IUgcwEditorView
{
    IWearableEditorView WearableEditorView { get; }

    ICustomPatternEditorView CustomPatternEditorView { get; }

    event Action? SaveClicked;

    event Action? QuitClicked;

    event Action? EditStyleClicked;

    event Action? NextSplitClicked;

    event Action? PreviousSplitClicked;

    event Action<bool>? VisualizeWearableClicked;

    void SetState(UgcwEditorState state);

    void SetSelectedElementId(string? elementId);

    /// <summary>Where the garment is seen.</summary>
    RectTransform? GetViewportForState(UgcwEditorState state);

    Task<bool> AskUserToDiscardRegionChanges();
}

public interface IWearableEditorView
{
    ISplitEditorView SplitEditorView { get; }

    event Action<Split>? SplitClicked;

    void SetAvailableSplits(IEnumerable<Split> splits);

    void SetSelectedSplit(Split? split, bool doFocus);
}

public interface ISplitEditorView
{
    IRegionEditorView RegionEditorView { get; }

    /// <summary>
    /// Has to come for a shape that is chosen already, too: ISplitEditorPresenter tells such a tap
    /// apart as SelectedElementIdClicked.
    /// </summary>
    event Action<string>? ElementIdClicked;

    event Action<Region>? RegionClicked;

    void SetAvailableElementIds(IEnumerable<string> elementIds);

    void SetSelectedElementId(string? elementId, bool doFocus);

    void SetAvailableRegions(IEnumerable<Region> regions);

    void SetSelectedRegion(Region? region, bool doFocus);
}

/// <summary>What to do with the styles that the user kept.</summary>
public enum StylesLibraryAction
{
    /// <summary>
    /// The default value of the enum, so an answer that nobody set means neither taking nor keeping
    /// a style.
    /// </summary>
    None = 0,

    /// <summary>Take one of them.</summary>
    Import = 1,

    /// <summary>Keep the present one, too.</summary>
    Export = 2,
}

public interface IRegionEditorView
{
    IStyleEditorView StyleEditorView { get; }

    IStylesLibraryView StylesLibraryView { get; }

    event Action? StylesLibraryClicked;

    Task<StylesLibraryAction> AskForStylesLibraryActionAsync();

    Task<bool> AskForSavingFirstStyleAsync();

    void SetViewLoading(bool loading);

    /// <summary>
    /// Without tryAgain the message has no action to repeat.
    /// </summary>
    void DisplayToastMessage(string message, bool errorMessage, Action? tryAgain = null);

    void DispatchStyleAnalytics();
}

public interface IStylesLibraryView
{
    event Action? DiscardClicked;

    event Action? ConfirmedClicked;

    event Action<Style>? StyleClicked;

    void SetStyles(IEnumerable<Style> styleEntries);

    void SetStyleSelected(Style? entry);

    void SetConfirmEnabled(bool enabled);

    /// <summary>
    /// Asks only. The deletion itself is handed to ShowWhile, as a function and not as a running
    /// task, so it doesn't start before the view calls it.
    /// </summary>
    Task<bool> AskForDeleteConfirmationAsync();

    /// <summary>Shows that it is under way.</summary>
    Task<bool> ShowWhile(Func<Task<bool>> deletion);
}

public interface IStyleEditorView
{
    IPatternEditorView PatternEditorView { get; }

    event Action<string?>? MaterialIdClicked;

    /// <summary>Null takes the pattern off.</summary>
    event Action<string?>? PatternIdClicked;

    event Action<Color>? BaseColorUpdated;

    event Action? UndoClicked;

    event Action? RedoClicked;

    void SetAvailableMaterials(ICategorizedItems<string> materials);

    void SetSelectedMaterialId(string? materialId, bool doFocus);

    /// <param name="adjusted">How those come onto the cloth that were adjusted.</param>
    void SetAvailablePatterns(ICategorizedItems<string> patterns, PatternCache adjusted);

    void SetSelectedPatternId(string? patternId, bool doFocus);

    void SetSelectedBaseColor(Color color);

    void OnSetUndoAllowed(bool allowed);

    void OnSetRedoAllowed(bool allowed);
}

/// <summary>
/// The view for ICustomPatternPresenter, which can also be given one through SetView. Gestures tell
/// changes and sliders tell values, so the two kinds of events can't be handled alike.
/// </summary>
public interface ICustomPatternEditorView
{
    event Action<int>? OnToggleButtonPressed;

    event Action<float>? OnScaleUpdated;

    event Action<float>? OnRotationUpdated;

    event Action<float>? OnTintUpdated;

    event Action<float>? OnSaturationUpdated;

    event Action<float>? OnBrightnessUpdated;

    event Action? OnUndoClick;

    event Action? OnRedoClick;

    event Action? OnPreviewIconClick;

    event Action? OnSaveClicked;

    event Action? OnCancelClicked;

    /// <summary>In degrees since the last time, clockwise as patterns are turned on the cloth.</summary>
    event Action<float>? OnRotateGesture;

    event Action<float>? OnZooomGesture;

    event Action<float, float>? OnPanGesture;

    event Action<string>? OnCustomPatternEditorRequest;

    void SetTexturePreview(Texture? texture);

    void SetScale(float scale, string label);

    void SetScaleRange(float min, float max);

    /// <summary>
    /// Takes neither label nor range, unlike the other values: the panel that LevelTemplates builds
    /// has no slider for turning, only a page for gestures.
    /// </summary>
    void SetRotation(float value);

    void SetTint(float tint, string label);

    void SetTintRange(float min, float max);

    void SetSaturation(float saturation, string label);

    void SetSaturationRange(float min, float max);

    void SetBrightness(float brightness, string label);

    void SetBrightnessRange(float min, float max);
}
