/*
 * Drives the garment editor as a state machine over one view: SetViewState alone changes State,
 * then tells the view and the listeners. The constructor joins the levels for garment, piece,
 * regions, styles and patterns, whose events ask for panels through Show. Styling a garment that
 * isn't basic is a session: OnEditStyleClicked copies the piece and attaches the region level,
 * Done keeps the changes, and quitting puts the copies back. A basic template starts with its
 * styles instead. InitializeEditor has to come first, since it supplies the view that the states
 * are shown in.
 */
using Moxaris.Apps;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.View;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IUgcwEditorPresenter"/>
public sealed class UgcwEditorPresenter : IUgcwEditorPresenter
{
    private readonly IStylesLibraryPresenter stylesLibrary;

    // Each piece as it was when its styles were opened, until these are kept or discarded.
    private readonly Dictionary<Split, Split> unstyled = new(ReferenceEqualityComparer.Instance);
    /// <summary>
    /// Where the eye leads back to. Show overwrites it while the garment is looked at alone, so it
    /// can differ from the state that was left.
    /// </summary>
    private UgcwEditorState previousState;

    // Of what was asked for while a pattern is still to come, the last counts.
    private int wishes;
    private IUgcwEditorView? view;
    private bool isBasic;

    public UgcwEditorPresenter(ITemplateValidator templateValidator, IDataRepository<Style> styleDataSource) : this(
        new WearableEditorPresenter(templateValidator), new SplitEditorPresenter(templateValidator),
        new RegionEditorPresenter(templateValidator, styleDataSource), new StylesLibraryPresenter(), new StyleEditorPresenter(templateValidator),
        new PatternEditorPresenter(templateValidator), new CustomPatternPresenter()) { }

    /// <summary>Owns its levels.</summary>
    internal UgcwEditorPresenter(IWearableEditorPresenter wearable, ISplitEditorPresenter split, IRegionEditorPresenter region,
        IStylesLibraryPresenter stylesLibrary, IStyleEditorPresenter style, IPatternEditorPresenter pattern, ICustomPatternPresenter customPattern)
    {
        (WearableEditor, SplitEditor, RegionEditor, StyleEditor) = (wearable, split, region, style);
        (PatternEditor, CustomPatternEditor, this.stylesLibrary) = (pattern, customPattern, stylesLibrary);
        wearable.Edited += () => Edited?.Invoke();
        wearable.SplitSelected += OnSplitSelected;
        split.ElementIdSelected += id => view?.SetSelectedElementId(id);
        // A tap on the shape that is selected already does the same as the style button. The
        // handler's check of State drops it in other states.
        split.SelectedElementIdClicked += _ => OnEditStyleClicked();
        region.StylesLibraryOpened += () =>
        {
            // Withdrawn before the library is shown: should this close the pattern editor and so
            // ask for the styles panel, the library still has the last word.
            customPattern.Withdraw();
            Show(UgcwEditorState.StyleLibrary);
        };
        region.StylesLibraryClosed += ShowStyles;
        style.PatternEditorOpened += () => Show(UgcwEditorState.EditingPattern);
        style.PatternEditorClosed += ShowStyles;
        customPattern.OnCustomPatternEditorOpen += () => Show(UgcwEditorState.CustomPattern);
        customPattern.OnCustomPatternEditorClose += ShowStyles;
        // The pieces get the regions only while styles are edited.
        (region.StylesLibrary, customPattern.StyleEditorPresenter) = (stylesLibrary, style);
        (wearable.SplitEditor, region.StyleEditor) = (split, style);
        (style.PatternEditor, style.CustomPatternEditor) = (pattern, customPattern);
    }

    public event Action? Edited;

    public event Action<UgcwEditorState>? StateChanged;

    public event Action<RectTransform>? ViewportUpdated;

    public event Action<string, Region>? ElementRegionClicked;

    public event Action? SaveClicked;

    public event Action? QuitClicked;

    public UgcwEditorState State { get; private set; }

    public IWearableEditorPresenter WearableEditor { get; }

    public ISplitEditorPresenter SplitEditor { get; }

    public IRegionEditorPresenter RegionEditor { get; }

    public IStyleEditorPresenter StyleEditor { get; }

    public IPatternEditorPresenter PatternEditor { get; }

    public ICustomPatternPresenter CustomPatternEditor { get; }

    public void InitializeEditor(WearableTemplate? template, IUgcwEditorView? view) => throw new NotSupportedException(
        $"Method not supported by the {nameof(UgcwEditorPresenter)} implementation. You must always specify a wearable instance");

    /// <summary>
    /// A null wearable or view is only logged, and an earlier view stays connected. The template
    /// may be null, which counts as not basic.
    /// </summary>
    public void InitializeEditor(Wearable? wearable, WearableTemplate? template, IUgcwEditorView? view)
    {
        if (wearable == null || view == null)
        {
            CrashReporter.LogError($"[{nameof(UgcwEditorPresenter)}] the given {(wearable == null ? "wearable" : "view")} is null");
            return;
        }
        UnsubscribeFromView();
        this.view = view;
        // Has to come before WearableEditor.InitializeEditor, where the levels below get their
        // views, so that OnRegionClicked is the first to hear of a tap.
        SubscribeToView(view);
        isBasic = template?.IsBasic == true;
        unstyled.Clear();
        // A styling session of the garment before may have left the region level attached.
        SplitEditor.RegionEditor = null;
        // Set before the garment is handed on: if that selects a piece, OnSplitSelected must not
        // find a leftover EditingStyle and remember the piece for a session that hasn't begun.
        SetViewState(isBasic ? UgcwEditorState.EditingBasicStyle : UgcwEditorState.EditingSplit);
        WearableEditor.InitializeEditor(wearable, template, view.WearableEditorView);
        CustomPatternEditor.SetView(view.CustomPatternEditorView);
        if (isBasic) OpenStylesOf(view).Forget();
    }

    public void Import(Wearable? wearable) => WearableEditor.Import(wearable);

    public Wearable? Export() => WearableEditor.Export();

    public void Export(ref Wearable? destination) => WearableEditor.Export(ref destination);

    /// <summary>
    /// The view goes first. With it null, a click that still waits in AfterLastPick and a pending
    /// OpenStylesOf do nothing when they resume.
    /// </summary>
    public void Dispose()
    {
        UnsubscribeFromView();
        foreach (var level in (IDisposable[])[WearableEditor, SplitEditor, RegionEditor,
            stylesLibrary, StyleEditor, PatternEditor, CustomPatternEditor]) level.Dispose();
    }

    /// <summary>In the next frame, as the rest of the editor takes one.</summary>
    private async Task OpenStylesOf(IUgcwEditorView shown)
    {
        await Waits.NextFrame();
        // Within that frame the editor may have been given another view or a garment that isn't
        // basic, and then the regions must stay detached.
        if (view == shown && isBasic) SplitEditor.RegionEditor = RegionEditor;
    }

    private void SubscribeToView(IUgcwEditorView view)
    {
        view.SaveClicked += OnSaveClicked;
        view.QuitClicked += OnQuitClicked;
        view.EditStyleClicked += OnEditStyleClicked;
        view.NextSplitClicked += OnNextSplitClicked;
        view.PreviousSplitClicked += OnPreviousSplitClicked;
        view.VisualizeWearableClicked += OnVisualizeWearableClicked;
        // Before the piece's own level, so that the region lights up that was tapped.
        view.WearableEditorView.SplitEditorView.RegionClicked += OnRegionClicked;
    }

    private void UnsubscribeFromView()
    {
        if (view == null) return;
        view.SaveClicked -= OnSaveClicked;
        view.QuitClicked -= OnQuitClicked;
        view.EditStyleClicked -= OnEditStyleClicked;
        view.NextSplitClicked -= OnNextSplitClicked;
        view.PreviousSplitClicked -= OnPreviousSplitClicked;
        view.VisualizeWearableClicked -= OnVisualizeWearableClicked;
        view.WearableEditorView.SplitEditorView.RegionClicked -= OnRegionClicked;
        view = null;
    }

    /// <summary>
    /// Needs a view. State is set first, so listeners already read the new one, and the viewport is
    /// announced before StateChanged. Both events also come when the state is the same as before,
    /// as on a second InitializeEditor.
    /// </summary>
    private void SetViewState(UgcwEditorState state)
    {
        State = state;
        view!.SetState(state);
        if (view.GetViewportForState(state) is { } viewport) ViewportUpdated?.Invoke(viewport);
        StateChanged?.Invoke(state);
    }

    /// <summary>Panels that come while the garment is looked at alone wait until it no longer is.</summary>
    private void Show(UgcwEditorState state)
    {
        if (view == null || State == state) return;
        if (State == UgcwEditorState.VisualizingWearable) previousState = state;
        else SetViewState(state);
    }

    private void ShowStyles() => Show(isBasic ? UgcwEditorState.EditingBasicStyle : UgcwEditorState.EditingStyle);

    private void OnEditStyleClicked()
    {
        if (State != UgcwEditorState.EditingSplit) return;
        unstyled.Clear();
        // Copied before the region level is attached below, so that the copy holds the piece
        // without any change of this session.
        RememberCurrentSplit();
        view!.SetSelectedElementId(SplitEditor.CurrentSelectedElementId);
        SetViewState(UgcwEditorState.EditingStyle);
        SplitEditor.RegionEditor = RegionEditor;
    }

    /// <summary>
    /// One button for two things: it saves the garment while pieces or basic styles are edited, and
    /// while styling it is Done, which goes back to the pieces and keeps the changes. In other
    /// states it does nothing.
    /// </summary>
    private void OnSaveClicked() => AfterLastPick(() =>
    {
        if (State is UgcwEditorState.EditingSplit or UgcwEditorState.EditingBasicStyle) SaveClicked?.Invoke();
        else if (State == UgcwEditorState.EditingStyle) LeaveStyles();
    }).Forget();

    /// <summary>
    /// Runs the action once the last pick is there, and only if it succeeded, no newer click came
    /// and the state is the same. For example, two taps on Next during one wait get the numbers 1
    /// and 2; when the first resumes, wishes is 2, so only the second moves on, by one piece.
    /// </summary>
    private async Task AfterLastPick(Action goOn)
    {
        var (wish, state) = (++wishes, State);
        if (await RegionEditor.GetLastPickAsync() && wish == wishes && state == State && view != null) goOn();
    }

    private void OnQuitClicked()
    {
        if (State == UgcwEditorState.EditingStyle) OnRegionDiscardClicked().Forget();
        else QuitClicked?.Invoke();
    }

    /// <summary>
    /// Compares each remembered piece with its copy and asks only if one differs. The answer may
    /// take a while, so State is checked again after it.
    /// </summary>
    private async Task OnRegionDiscardClicked()
    {
        var isChanged = unstyled.Any(piece => !piece.Key.IsEquivalentTo(piece.Value));
        if ((isChanged && !await view!.AskUserToDiscardRegionChanges()) || State != UgcwEditorState.EditingStyle) return;
        // Detaches the region level before the copies are written back into the pieces.
        LeaveStyles();
        var current = WearableEditor.CurrentSplit;
        // Copies into the existing objects, as the garment refers to these and not to the copies.
        // The current piece is left to its own level below.
        foreach (var (split, before) in unstyled)
            if (split != current) before.DeepCopy(split);
        // Its own level has a copy of it, and tells all others.
        if (current != null && unstyled.TryGetValue(current, out var currentBefore)) SplitEditor.Import(currentBefore);
    }

    private void LeaveStyles()
    {
        SetViewState(UgcwEditorState.EditingSplit);
        SplitEditor.RegionEditor = null;
        StyleEditor.Leave();
    }

    private void OnNextSplitClicked()
    {
        if (State == UgcwEditorState.EditingStyle) AfterLastPick(WearableEditor.SelectNextSplit).Forget();
    }

    private void OnPreviousSplitClicked()
    {
        if (State == UgcwEditorState.EditingStyle) AfterLastPick(WearableEditor.SelectPreviousSplit).Forget();
    }

    /// <summary>
    /// A report that matches the current state is ignored. Otherwise a second "selected" would
    /// store VisualizingWearable as the state to return to, and the eye could no longer lead back.
    /// </summary>
    private void OnVisualizeWearableClicked(bool isSelected)
    {
        if (isSelected == (State == UgcwEditorState.VisualizingWearable)) return;
        if (isSelected) previousState = State;
        SetViewState(isSelected ? UgcwEditorState.VisualizingWearable : previousState);
    }

    private void OnSplitSelected(Split split)
    {
        view?.SetSelectedElementId(split.ElementId);
        // With Next and Previous one session can reach several pieces, and each is copied on
        // arrival, before it can be styled.
        if (State == UgcwEditorState.EditingStyle) RememberCurrentSplit();
    }

    /// <summary>
    /// Keeps the first copy. If a piece is styled, left and visited again, a second copy would
    /// already hold the new styles, and discarding would no longer undo them.
    /// </summary>
    private void RememberCurrentSplit()
    {
        if (WearableEditor.CurrentSplit is { } split && !unstyled.ContainsKey(split)) unstyled[split] = split.DeepCopy();
    }

    private void OnRegionClicked(Region? region)
    {
        if (region != null && SplitEditor.CurrentSelectedElementId is { Length: > 0 } elementId) ElementRegionClicked?.Invoke(elementId, region);
    }
}
