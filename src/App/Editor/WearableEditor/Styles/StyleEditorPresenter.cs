using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;
using Moxaris.Utils.UndoRedo;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IStyleEditorPresenter"/>
public sealed class StyleEditorPresenter : IStyleEditorPresenter
{
    private const int HistorySize = 15;

    /// <summary>A finger that rests for so long has chosen its colour.</summary>
    private const float SnapshotDelay = 0.2f;

    private readonly ITemplateValidator templateValidator;
    private readonly Pattern defaultPattern;

    // As the user last adjusted them, in whatever region.
    private readonly Dictionary<string, Pattern> patterns = [];
    private readonly UndoRedoServicesStyle history = new(HistorySize);
    private Style style = new();
    private StyleTemplate? template;
    private IStyleEditorView? view;

    // Patterns take time to come. Only the newest choice counts, and only in the region in which it was made.
    private int choices;

    // Colours come one after the other while somebody drags; the last is kept when it rests.
    private int colors;
    private bool hasUnsavedColor;

    public StyleEditorPresenter(ITemplateValidator templateValidator)
    {
        (this.templateValidator, defaultPattern) = (templateValidator, templateValidator.CreateDefaultPattern());
        history.SetUndoAllowed += isAllowed => view?.OnSetUndoAllowed(isAllowed);
        history.SetRedoAllowed += isAllowed => view?.OnSetRedoAllowed(isAllowed);
    }

    public event Action? Edited;

    public event Action<string?>? MaterialIdSelected;

    public event Action<string?>? PatternIdSelected;

    public event Action<Color>? BaseColorUpdated;

    public event Action? PatternEditorOpened;

    public event Action? PatternEditorClosed;

    public PatternTemplate? PatternTemplate => template?.PatternTemplate;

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

    private ICustomPatternService? OwnPatterns => CustomPatternEditor?.CustomPatternService;

    public void InitializeEditor(StyleTemplate? template, IStyleEditorView? view) => InitializeEditor(null, template, view);

    public void InitializeEditor(Style? style, StyleTemplate? template, IStyleEditorView? view)
    {
        if (template == null || view == null)
        {
            Log.Error($"[{nameof(StyleEditorPresenter)}] the given {(template == null ? "template" : "view")} is null");
            return;
        }
        choices++;
        hasUnsavedColor = false;
        (style ?? templateValidator.CreateDefaultStyle()).DeepCopy(this.style);
        history.ClearHistory();
        history.SaveUserHistory(this.style);
        templateValidator.ValidateStyle(this.style, template, validateSubModels: false);
        this.template = template;
        CachePattern();
        Unsubscribe();
        this.view = view;
        view.MaterialIdClicked += OnMaterialIdClicked;
        view.PatternIdClicked += OnPatternIdClicked;
        view.BaseColorUpdated += OnBaseColorUpdated;
        view.UndoClicked += OnUndoClicked;
        view.RedoClicked += OnRedoClicked;
        view.OnSetUndoAllowed(false);
        view.OnSetRedoAllowed(false);
        view.SetAvailableMaterials(template.MaterialIds!);
        view.SetAvailablePatterns(template.PatternTemplate!.PatternIds!);
        UpdateSelection();
    }

    public void Import(Style? style)
    {
        TakeSnapshotOfColor();
        style?.DeepCopy(this.style);
        TakeSnapshot();
        UpdateSelection();
        Edited?.Invoke();
    }

    public Style Export() => style.DeepCopy();

    public void Export(ref Style? destination) => style.DeepCopy(ref destination);

    public void Dispose()
    {
        choices++;
        hasUnsavedColor = false;
        (PatternEditor, CustomPatternEditor) = (null, null);
        Unsubscribe();
    }

    private void Unsubscribe()
    {
        if (view == null) return;
        view.MaterialIdClicked -= OnMaterialIdClicked;
        view.PatternIdClicked -= OnPatternIdClicked;
        view.BaseColorUpdated -= OnBaseColorUpdated;
        view.UndoClicked -= OnUndoClicked;
        view.RedoClicked -= OnRedoClicked;
        view = null;
    }

    /// <summary>A style without a pattern has the default one, which shows nothing.</summary>
    private Pattern StylePattern() => style.Pattern ??= defaultPattern.DeepCopy();

    private void CachePattern()
    {
        if (StylePattern() is { TextureId: { Length: > 0 } id } pattern) patterns[id] = pattern.DeepCopy();
    }

    private void UpdateSelection()
    {
        view?.SetSelectedMaterialId(style.SurfaceTextureId, doFocus: true);
        view?.SetSelectedPatternId(StylePattern().TextureId, doFocus: true);
        view?.SetSelectedBaseColor(style.Color);
    }

    private void OnMaterialIdClicked(string? id)
    {
        // Another tap on the chosen one goes back to the usual cloth.
        if (id == style.SurfaceTextureId) id = template!.MaterialIds!.GetDefaultItem(null);
        if (!template!.MaterialIds!.ContainsItem(id, null)) return;
        TakeSnapshotOfColor();
        style.SurfaceTextureId = id;
        view!.SetSelectedMaterialId(id, doFocus: false);
        TakeSnapshot();
        Edited?.Invoke();
        MaterialIdSelected?.Invoke(id);
    }

    private void OnPatternIdClicked(string? id)
    {
        if (!string.IsNullOrEmpty(id) && id == StylePattern().TextureId) EditPatternAsync(id).Forget();
        else ChoosePatternAsync(id).Forget();
    }

    private async Task ChoosePatternAsync(string? id)
    {
        var choice = ++choices;
        view!.SetSelectedPatternId(id, doFocus: false);
        Pattern? pattern = null;
        try
        {
            pattern = await GetPatternAsync(id);
        }
        finally
        {
            if (pattern == null && choice == choices) view?.SetSelectedPatternId(StylePattern().TextureId, doFocus: false);
        }
        if (pattern == null || choice != choices) return;
        TakeSnapshotOfColor();
        pattern.DeepCopy(ref style.Pattern);
        TakeSnapshot();
        Edited?.Invoke();
        PatternIdSelected?.Invoke(id);
    }

    /// <summary>Null when it can't be had.</summary>
    private async Task<Pattern?> GetPatternAsync(string? id)
    {
        if (id != null && patterns.TryGetValue(id, out var known)) return known;
        if (await IsOwnAsync(id))
        {
            var own = await OwnPatterns!.LoadCustomPatternAsync(id!);
            own?.TextureId = id;
            return own;
        }
        var pattern = defaultPattern.DeepCopy();
        pattern.TextureId = id ?? "";
        return pattern;
    }

    /// <summary>What comes with the app is known without asking anybody.</summary>
    private async Task<bool> IsOwnAsync(string? id) =>
        !string.IsNullOrEmpty(id) && !PatternTemplate!.PatternIds!.ContainsItem(id, null) && OwnPatterns != null && await OwnPatterns.DoesCustomPatternExistAsync(id);

    private async Task EditPatternAsync(string id)
    {
        var choice = ++choices;
        var isOwn = await IsOwnAsync(id);
        if (choice != choices || view == null) return;
        if (isOwn)
        {
            CustomPatternEditor!.ShowCustomPatternEditor(id);
            return;
        }
        if (PatternEditor is not { } editor) return;
        TakeSnapshotOfColor();
        var previous = style.Pattern!.DeepCopy();
        editor.InitializeEditor(style.Pattern, PatternTemplate, view.PatternEditorView);
        PatternEditorOpened?.Invoke();
        var confirmed = await editor.WaitForUserConfirmationAsync();
        if (choice != choices || view == null) return;
        editor.Import(confirmed ?? previous);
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
        Edited?.Invoke();
    }

    private void OnCustomPatternEdited()
    {
        CustomPatternEditor!.Export(ref style.Pattern);
        Edited?.Invoke();
    }

    private void ApplyPattern(Pattern? pattern)
    {
        if (pattern == null) return;
        pattern.DeepCopy(ref style.Pattern);
        CachePattern();
        view?.SetSelectedPatternId(style.Pattern!.TextureId, doFocus: false);
        Edited?.Invoke();
    }

    private void OnBaseColorUpdated(Color color)
    {
        // Codes have 8 bits for each part. Who only looks at one changes nothing.
        if (color.ToRgba32() == style.Color.ToRgba32()) return;
        choices++;
        StylePattern().TextureId = "";
        style.Color = color;
        view!.SetSelectedBaseColor(color);
        view.SetSelectedPatternId(null, doFocus: false);
        TakeSnapshotAtRestAsync().Forget();
        Edited?.Invoke();
        BaseColorUpdated?.Invoke(color);
    }

    private void OnUndoClicked() => GoTo(history.Undo);

    private void OnRedoClicked() => GoTo(history.Redo);

    private void GoTo(Func<Style?> step)
    {
        TakeSnapshotOfColor();
        if (step() is not { } state) return;
        choices++;
        state.DeepCopy(style);
        CachePattern();
        UpdateSelection();
        Edited?.Invoke();
    }

    private void TakeSnapshot() => history.SaveUserHistory(style);

    private void TakeSnapshotOfColor()
    {
        if (!hasUnsavedColor) return;
        hasUnsavedColor = false;
        TakeSnapshot();
    }

    private async Task TakeSnapshotAtRestAsync()
    {
        var color = ++colors;
        hasUnsavedColor = true;
        await Waits.RealSeconds(SnapshotDelay);
        if (color == colors) TakeSnapshotOfColor();
    }
}
