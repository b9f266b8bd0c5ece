/*
 * Shows a colour picker, a list of materials and a list of patterns as three pages behind tabs,
 * and passes taps and undo presses on as events. The presenter fills the pages through the Set
 * methods. These may run before OnCreated, so each of them calls Initialize first, which does its
 * wiring once. Open switches the pages and brings the chosen item into focus.
 */
using Moxaris.Customization.Designer;
using Moxaris.CustomWearable.View;
using Moxaris.CustomWearables.Service;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.CustomWearables.View;

/// <summary>Surface, pattern and colour of a region, on a page each.</summary>
public sealed class StyleEditorView : Component, IStyleEditorView
{
    [Authored] public HsvColorPicker colorPicker = null!;
    [Authored] public StyleTabButton[] tabButtons = [];
    [Authored] public UgcwCategorizedIds materialsView = null!;
    [Authored] public UgcwCategorizedPatterns patternsView = null!;
    [Authored] public PatternEditorView patternEditorView = null!;
    [Authored] public UndoRedoButton undoButton = null!, redoButton = null!;

    /// <summary>
    /// Null until Initialize has run, which makes it the sign that the wiring is done.
    /// </summary>
    private ItemViewSingleSelectionGroup<Tab>? tabs;

    public event Action<string?>? MaterialIdClicked;

    public event Action<string?>? PatternIdClicked;

    public event Action<Color>? BaseColorUpdated;

    public event Action? UndoClicked;

    public event Action? RedoClicked;

    public enum Tab { None = 0, Materials = 1, Patterns = 2, BaseColor = 3 }

    public IPatternEditorView PatternEditorView => patternEditorView;

    public void SetAvailableMaterials(ICategorizedItems<string> materials)
    {
        Initialize();
        materialsView.SetItems(materials);
    }

    public void SetSelectedMaterialId(string? materialId, bool doFocus)
    {
        Initialize();
        materialsView.SetSelectedItem(materialId, doFocus);
    }

    public void SetAvailablePatterns(ICategorizedItems<string> patterns, PatternCache adjusted)
    {
        Initialize();
        // Given before the items, so that the adjustments are at hand when the list takes them in.
        patternsView.Adjusted = adjusted;
        patternsView.SetItems(patterns);
    }

    public void SetSelectedPatternId(string? patternId, bool doFocus)
    {
        Initialize();
        // An empty id stands for no pattern, so there is no cell to focus, even when the caller
        // asks for it.
        patternsView.SetSelectedItem(patternId, doFocus && !string.IsNullOrEmpty(patternId));
    }

    public void SetSelectedBaseColor(Color color)
    {
        Initialize();
        // Set without notice, or a colour that comes from the presenter would return to it as a
        // choice by the user.
        colorPicker.SetColorWithoutNotify(color);
    }

    public void OnSetUndoAllowed(bool allowed) => undoButton.Toggle(allowed);

    public void OnSetRedoAllowed(bool allowed) => redoButton.Toggle(allowed);

    protected override void OnCreated() => Initialize();

    private void Initialize()
    {
        // A second run would subscribe everything twice, and each tap would be reported twice.
        if (tabs != null) return;
        // Made before anything else, because Open at the end reads it.
        tabs = new();
        materialsView.ItemClicked += id => MaterialIdClicked?.Invoke(id);
        patternsView.ItemClicked += id => PatternIdClicked?.Invoke(id);
        colorPicker.ColorSelected += color => BaseColorUpdated?.Invoke(color);
        undoButton.Clicked += () => UndoClicked?.Invoke();
        redoButton.Clicked += () => RedoClicked?.Invoke();
        foreach (var button in tabButtons) tabs.RegisterView(button);
        tabs.ItemClicked += Open;
        Open(Tab.BaseColor);
    }

    private void Open(Tab tab)
    {
        // The tab that is open already keeps its page and its scroll position.
        if (tab == Tab.None || tab == tabs!.SelectedItem) return;
        (colorPicker.Node.IsActive, materialsView.Node.IsActive, patternsView.Node.IsActive) =
            (tab == Tab.BaseColor, tab == Tab.Materials, tab == Tab.Patterns);
        tabs.SelectedItem = tab;
        // Focus comes after the page is turned on, so the list is visible when it moves to its
        // item. The pattern list is left where it is when no pattern is chosen.
        if (tab == Tab.Materials) materialsView.FocusSelectedItem();
        else if (tab == Tab.Patterns && !string.IsNullOrEmpty(patternsView.SelectedItem)) patternsView.FocusSelectedItem();
    }
}

public sealed class StyleTabButton : TabButton<StyleEditorView.Tab>;
