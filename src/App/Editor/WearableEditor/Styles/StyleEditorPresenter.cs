/*
 * Edits the style of one region in a working copy that the view's clicks, the two pattern editors,
 * imports and undo all write to. TakeOver fills that copy and starts a visit, UpdateView shows it,
 * and Leave ends the visit. A finished edit puts a snapshot into the history, and TellEdited
 * reports the change. Pattern choices wait for loading, so each one holds a token that a newer
 * choice cancels, and it checks the token after waiting before it touches the style. Dragged
 * colours are saved late, with a flag for the one still to be saved.
 */
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;
using Moxaris.UI.Widgets;
using Moxaris.Utils.UndoRedo;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IStyleEditorPresenter"/>
public sealed class StyleEditorPresenter : LevelPresenter<Style, StyleTemplate, IStyleEditorView>, IStyleEditorPresenter
{
    private const int HistorySize = 15;

    /// <summary>A finger that rests for so long has chosen its colour.</summary>
    private const float SnapshotDelay = 0.2f;

    private readonly ITemplateValidator templateValidator;
    /// <summary>
    /// StylePattern copies it before putting it into a style, so edits to that style don't reach
    /// this one.
    /// </summary>
    private readonly Pattern defaultPattern;

    // As the user last adjusted them, in whatever region.
    private readonly PatternCache adjusted = new();
    private readonly UndoRedoServicesStyle history = new(HistorySize);
    /// <summary>
    /// Stays the same object throughout. New states are copied into it, so what Model returns
    /// remains valid over imports, undo and a change of region.
    /// </summary>
    private Style style = new();

    // Patterns take time to come. Only the newest choice counts, and only in the region in which it was made.
    private CancellationTokenSource visit = new(), choice = new();

    // Colours come one after the other while somebody drags; the last is kept when it rests.
    private int colors;
    /// <summary>
    /// True from a change of colour until its snapshot is taken or the visit ends.
    /// </summary>
    private bool hasUnsavedColor;

    public StyleEditorPresenter(ITemplateValidator templateValidator)
    {
        (this.templateValidator, defaultPattern) = (templateValidator, templateValidator.CreateDefaultPattern());
        history.SetUndoAllowed += isAllowed => View?.OnSetUndoAllowed(isAllowed);
        history.SetRedoAllowed += isAllowed => View?.OnSetRedoAllowed(isAllowed);
    }

    public event Action<string?>? MaterialIdSelected;

    public event Action<string?>? PatternIdSelected;

    public event Action<Color>? BaseColorUpdated;

    public event Action? PatternEditorOpened;

    public event Action? PatternEditorClosed;

    public PatternTemplate? PatternTemplate => Template?.PatternTemplate;

    /// <summary>
    /// Moves the subscription from the old editor to the new one, so an editor that is replaced
    /// can't write into the style any more. Null just detaches, which Dispose makes use of.
    /// </summary>
    public IPatternEditorPresenter? PatternEditor
    {
        get;
        set
        {
            if (field != null) field.Edited -= OnPatternEdited;
            field = value;
            if (field != null) field.Edited += OnPatternEdited;
        }
    }

    public ICustomPatternPresenter? CustomPatternEditor
    {
        get;
        set
        {
            if (field != null)
            {
                field.Edited -= OnCustomPatternEdited;
                field.OnCustomPatternApplied -= ApplyPattern;
            }
            field = value;
            if (field == null) return;
            field.Edited += OnCustomPatternEdited;
            field.OnCustomPatternApplied += ApplyPattern;
        }
    }

    /// <summary>
    /// Cancelled by Leave. TakeOver makes a new source, so a token fetched before it belongs to the
    /// earlier visit.
    /// </summary>
    public CancellationToken Visit => visit.Token;

    /// <summary>
    /// Tells how the latest pattern choice ended: true once it is in the style, false when it was
    /// overtaken or the pattern couldn't be had. With no choice under way it is a finished task
    /// with true.
    /// </summary>
    public Task<bool> Answered { get; private set; } = Task.FromResult(true);

    protected override Style? Model => style;

    /// <summary>
    /// Cancels the choice before and marks the pattern that the style really has, because a choice
    /// marks its pattern before it is loaded. If B is tapped while A still loads, the mark goes
    /// from A back to the style's pattern, and ChoosePatternAsync then puts it on B.
    /// </summary>
    public CancellationToken BeginChoice()
    {
        WithdrawChoice();
        // It may be marked already.
        View?.SetSelectedPatternId(StylePattern().TextureId, doFocus: false);
        return (choice = new()).Token;
    }

    /// <summary>
    /// A colour that still waits gets its own snapshot before the import overwrites it. Null copies
    /// nothing, but the snapshot, the marks and the report follow all the same.
    /// </summary>
    public override void Import(Style? model)
    {
        WithdrawChoice();
        TakeSnapshotOfColor();
        model?.DeepCopy(style);
        TakeSnapshot();
        UpdateSelection();
        TellEdited();
    }

    /// <summary>
    /// Lowering the flag drops the waiting snapshot: when its delay ends, it finds nothing to save
    /// and can't write into the history of the next region.
    /// </summary>
    public void Leave()
    {
        WithdrawChoice();
        hasUnsavedColor = false;
        visit.Cancel();
    }

    public override void Dispose()
    {
        Leave();
        (PatternEditor, CustomPatternEditor) = (null, null);
        base.Dispose();
    }

    /// <summary>
    /// Ends the earlier visit before the style changes, so late answers from it are refused. No
    /// model means the default style. The cleared history gets the starting style as its first
    /// entry, so the first edit has something to go back to.
    /// </summary>
    protected override bool TakeOver(Style? model, StyleTemplate template)
    {
        Leave();
        visit = new();
        (model ?? templateValidator.CreateDefaultStyle()).DeepCopy(style);
        history.ClearHistory();
        history.SaveUserHistory(style);
        templateValidator.ValidateStyle(style, template, validateSubModels: false);
        CachePattern();
        return true;
    }

    protected override void Subscribe(IStyleEditorView view)
    {
        view.MaterialIdClicked += OnMaterialIdClicked;
        view.PatternIdClicked += OnPatternIdClicked;
        view.BaseColorUpdated += OnBaseColorUpdated;
        view.UndoClicked += OnUndoClicked;
        view.RedoClicked += OnRedoClicked;
    }

    protected override void Unsubscribe(IStyleEditorView view)
    {
        view.MaterialIdClicked -= OnMaterialIdClicked;
        view.PatternIdClicked -= OnPatternIdClicked;
        view.BaseColorUpdated -= OnBaseColorUpdated;
        view.UndoClicked -= OnUndoClicked;
        view.RedoClicked -= OnRedoClicked;
    }

    /// <summary>
    /// Needs a template with its lists. The marks come last, when the lists that they belong to
    /// have been filled.
    /// </summary>
    protected override void UpdateView()
    {
        View!.OnSetUndoAllowed(false);
        View.OnSetRedoAllowed(false);
        View.SetAvailableMaterials(Template!.MaterialIds!);
        View.SetAvailablePatterns(PatternTemplate!.PatternIds!, adjusted);
        UpdateSelection();
    }

    /// <summary>
    /// A choice that is still loading sees the cancelled token after its await and gives up with
    /// false. The cancelled source stays until BeginChoice makes a new one, and cancelling it again
    /// does no harm.
    /// </summary>
    private void WithdrawChoice()
    {
        choice.Cancel();
        Answered = Task.FromResult(true);
    }

    /// <summary>A style without a pattern has the default one, which shows nothing.</summary>
    private Pattern StylePattern() => style.Pattern ??= defaultPattern.DeepCopy();

    private void CachePattern() => adjusted.CachePattern(StylePattern());

    private void UpdateSelection()
    {
        View?.SetSelectedMaterialId(style.SurfaceTextureId, doFocus: true);
        View?.SetSelectedPatternId(StylePattern().TextureId, doFocus: true);
        View?.SetSelectedBaseColor(style.Color);
    }

    private void OnMaterialIdClicked(string? id)
    {
        // Another tap on the chosen one goes back to the usual cloth.
        if (id == style.SurfaceTextureId) id = Template!.MaterialIds!.GetDefaultItem(null);
        // An id that the template doesn't list leaves the style and the history alone.
        if (!Template!.MaterialIds!.ContainsItem(id, null)) return;
        // Saved before the cloth changes; otherwise colour and cloth would share one step of the
        // history.
        TakeSnapshotOfColor();
        style.SurfaceTextureId = id;
        View!.SetSelectedMaterialId(id, doFocus: false);
        TakeSnapshot();
        TellEdited();
        MaterialIdSelected?.Invoke(id);
    }

    private void OnPatternIdClicked(string? id)
    {
        // Compares with the pattern in the style, not with the marked one. A second tap on a
        // pattern that is still loading therefore chooses it again instead of opening its editor.
        if (!string.IsNullOrEmpty(id) && id == StylePattern().TextureId) EditPatternAsync(id).Forget();
        else ChoosePattern(id);
    }

    private void ChoosePattern(string? id)
    {
        var newer = BeginChoice();
        (Answered = ChoosePatternAsync(id, newer)).Forget();
    }

    private async Task<bool> ChoosePatternAsync(string? id, CancellationToken newer)
    {
        // Marked before loading, so that the tap shows at once. If the pattern can't be had, the
        // mark returns to the style's own, and the notice offers another try for as long as no
        // newer choice has come.
        View!.SetSelectedPatternId(id, doFocus: false);
        var pattern = await GetPatternAsync(id);
        if (newer.IsCancellationRequested) return false;
        if (pattern == null)
        {
            View!.SetSelectedPatternId(StylePattern().TextureId, doFocus: false);
            PassingNotice.ShowError(OwnPatterns.Missing, () => ChoosePattern(id), () => !newer.IsCancellationRequested);
            return false;
        }
        TakeSnapshotOfColor();
        // Copied, so that later edits to the style don't change the object that the service gave.
        pattern.DeepCopy(ref style.Pattern);
        TakeSnapshot();
        TellEdited();
        PatternIdSelected?.Invoke(id);
        return true;
    }

    /// <summary>Null when it can't be had.</summary>
    private Task<Pattern?> GetPatternAsync(string? id) =>
        CustomPatternEditor!.CustomPatternService.GetAdjustedAsync(id, adjusted, defaultPattern, MayBeOwn(id));

    /// <summary>
    /// True for an id that is neither empty nor in the template's list. That alone doesn't prove
    /// that the pattern exists, so EditPatternAsync asks the service too.
    /// </summary>
    private bool MayBeOwn(string? id) => !string.IsNullOrEmpty(id) && !PatternTemplate!.PatternIds!.ContainsItem(id, null);

    /// <summary>
    /// Sends the user's own patterns to their editor and opens the sliders for the others. The
    /// token and the view are checked after each wait, as either may have gone by then.
    /// </summary>
    private async Task EditPatternAsync(string id)
    {
        var newer = BeginChoice();
        var isOwn = MayBeOwn(id) && await CustomPatternEditor!.CustomPatternService.DoesCustomPatternExistAsync(id);
        if (newer.IsCancellationRequested || View == null) return;
        if (isOwn)
        {
            CustomPatternEditor!.ShowCustomPatternEditor(id);
            return;
        }
        if (PatternEditor is not { } editor) return;
        TakeSnapshotOfColor();
        // Taken before the editor starts, because OnPatternEdited writes each edit straight into
        // the style. Without this copy, a discard would have nothing to go back to.
        var previous = style.Pattern!.DeepCopy();
        editor.InitializeEditor(style.Pattern, PatternTemplate, View.PatternEditorView);
        PatternEditorOpened?.Invoke();
        var confirmed = await editor.WaitForUserConfirmationAsync();
        if (newer.IsCancellationRequested || View == null) return;
        editor.Import(confirmed ?? previous);
        // Edits on the way get no snapshot, so a whole session with the sliders becomes one step
        // of the history. A discarded one leaves history and cache as they were.
        if (confirmed != null)
        {
            CachePattern();
            TakeSnapshot();
        }
        PatternEditorClosed?.Invoke();
    }

    private void OnPatternEdited()
    {
        PatternEditor!.Export(ref style.Pattern);
        TellEdited();
    }

    private void OnCustomPatternEdited()
    {
        CustomPatternEditor!.Export(ref style.Pattern);
        TellEdited();
    }

    /// <summary>
    /// Null means nothing to apply. Otherwise the pattern also goes into the cache, so that
    /// choosing it again later finds it as applied here.
    /// </summary>
    private void ApplyPattern(Pattern? pattern)
    {
        if (pattern == null) return;
        pattern.DeepCopy(ref style.Pattern);
        CachePattern();
        TakeSnapshot();
        View?.SetSelectedPatternId(style.Pattern!.TextureId, doFocus: false);
        TellEdited();
    }

    private void OnBaseColorUpdated(Color color)
    {
        // Codes have 8 bits for each part. Who only looks at one changes nothing.
        if (color.ToRgba32() == style.Color.ToRgba32()) return;
        // A pattern that is still loading would otherwise land on top of the new colour.
        WithdrawChoice();
        // A plain colour takes the place of the pattern. Its id is emptied, while its other values
        // stay.
        StylePattern().TextureId = "";
        style.Color = color;
        View!.SetSelectedBaseColor(color);
        View.SetSelectedPatternId(null, doFocus: false);
        TakeSnapshotAtRestAsync().Forget();
        TellEdited();
        BaseColorUpdated?.Invoke(color);
    }

    private void OnUndoClicked() => GoTo(history.Undo);

    private void OnRedoClicked() => GoTo(history.Redo);

    private void GoTo(Func<Style?> step)
    {
        // A colour in mid-drag becomes a step of its own first. If red is saved and blue still
        // waits, blue goes into the history before the undo, so it isn't lost. A step that yields
        // no state ends here without a change.
        TakeSnapshotOfColor();
        if (step() is not { } state) return;
        WithdrawChoice();
        state.DeepCopy(style);
        // The cache follows the restored state; otherwise choosing this pattern again could bring
        // back the adjustments that were just undone.
        CachePattern();
        UpdateSelection();
        TellEdited();
    }

    private void TakeSnapshot() => history.SaveUserHistory(style);

    private void TakeSnapshotOfColor()
    {
        if (!hasUnsavedColor) return;
        // Lowered as soon as one caller saves, so the delayed one doesn't save the same colour
        // twice.
        hasUnsavedColor = false;
        TakeSnapshot();
    }

    private async Task TakeSnapshotAtRestAsync()
    {
        // Each colour draws a number, and after the delay it counts if no newer one was drawn.
        // With three colours inside 0.2 seconds, the first two waits find the counter at 3 and
        // stop, and the third takes the one snapshot.
        var color = ++colors;
        hasUnsavedColor = true;
        await Waits.RealSeconds(SnapshotDelay);
        if (color == colors) TakeSnapshotOfColor();
    }
}
