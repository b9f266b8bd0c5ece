/*
 * Gives testers a menu to copy and paste designs, styles and patterns as JSON, to fill or empty
 * the style library, and to switch on debugging views. Initialize receives the editor's parts,
 * subscribes to them and shows the controls that suit the current state. From then on each change
 * of the editor's state picks the controls anew. Subscriptions to objects outside the tool are
 * noted in a list and undone when it is destroyed. QaTool builds the menu and leaves it hidden
 * until Initialize.
 */
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Presenter;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Device;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;
using Newtonsoft.Json;
using static Moxaris.CustomWearables.Presenter.UgcwEditorState;

namespace Moxaris.CustomWearables.View;

/// <summary>Lets testers look behind the editor, and carry designs, styles and patterns over the clipboard.</summary>
public sealed class UgcwQaTool : Component
{
    /// <summary>So many more with each press.</summary>
    [Authored] public int randomStylesToAdd = 20;

    /// <summary>Their cells say how many regions a shape has.</summary>
    [Authored] public CollectionView[] elementCollectionViews = [];
    [Authored] public MoxarisButton menuButton = null!;
    [Authored] public Node menu = null!;
    [Authored] public MoxarisButton copyWearableButton = null!, pasteWearableButton = null!, copyStyleButton = null!, pasteStyleButton = null!;
    [Authored] public MoxarisButton copyPatternButton = null!, pastePatternButton = null!, addRandomStylesButton = null!, removeAllStylesButton = null!;
    [Authored] public Toggle assetLabelsToggle = null!, regionDebuggingToggle = null!, elementIsolationToggle = null!;

    /// <summary>
    /// Filled by AddListeners and run by OnDestroyed. It is empty if Initialize was not called, so
    /// destroying an unused tool does nothing here.
    /// </summary>
    private readonly List<Action> detach = [];
    /// <summary>
    /// These four are set by Initialize, and the controls, the pasting and the isolation all read
    /// them.
    /// </summary>
    private WearableTemplate template = null!;
    private IWearableRender render = null!;
    private IUgcwEditorPresenter editor = null!;
    private IDataRepository<Style> styles = null!;

    /// <summary>Other parts of the garment are seen now.</summary>
    public event Action? WearableBoundsChanged;

    private ICustomWearableService Designing => ServiceManager.Need<ICustomWearableService>(this);

    /// <summary>What there is to press, and in which states. A switch goes with the row that says what it is for.</summary>
    private IEnumerable<(Node? Control, UgcwEditorState[] States)> Controls =>
    [
        (copyWearableButton.Node, [EditingSplit, EditingBasicStyle]), (pasteWearableButton.Node, [EditingSplit, EditingBasicStyle]),
        (copyStyleButton.Node, [EditingStyle, EditingBasicStyle, StyleLibrary]), (pasteStyleButton.Node, [EditingStyle, EditingBasicStyle]),
        (copyPatternButton.Node, [EditingPattern]), (pastePatternButton.Node, [EditingPattern]), (addRandomStylesButton.Node, [StyleLibrary]),
        (removeAllStylesButton.Node, [StyleLibrary]), (assetLabelsToggle.Node.Parent, [EditingSplit, EditingStyle, EditingBasicStyle]),
        (regionDebuggingToggle.Node.Parent, [EditingSplit, EditingStyle, EditingBasicStyle, EditingPattern]),
        (elementIsolationToggle.Node.Parent, template.IsBasic ? [] : [EditingSplit, EditingStyle, StyleLibrary, EditingPattern]),
    ];

    /// <summary>
    /// Call it once, as each call adds the listeners anew. The fields come first because the
    /// listeners and Controls read them, and the last step applies the present state, for which no
    /// event will come.
    /// </summary>
    public void Initialize(WearableTemplate template, IWearableRender render, IUgcwEditorPresenter ugcwEditor, IDataRepository<Style> styleDataSource)
    {
        (this.template, this.render, editor, styles) = (template, render, ugcwEditor, styleDataSource);
        Node.IsActive = true;
        AddListeners();
        OnUgcwEditorStateChanged(editor.State);
    }

    protected override void OnCreated() => menu.IsActive = false;

    protected override void OnDestroyed() => detach.ForEach(remove => remove());

    private void AddListeners()
    {
        // Set silently, because this just shows what holds already and shouldn't count as a change
        // by the tester.
        assetLabelsToggle.SetSilently(AssetLabelDebugging.Enabled);
        menuButton.Clicked.Add(() => menu.IsActive = !menu.IsActiveInHierarchy);
        Carry(copyWearableButton, pasteWearableButton, editor.Export, PasteWearable);
        // The methods are bound to the style editor that is there now, as they are to the pattern
        // editor below. Both must exist before Initialize is called, and one put in their place
        // later would not be reached.
        Carry(copyStyleButton, pasteStyleButton, editor.StyleEditor.Export, editor.StyleEditor.Import);
        Carry(copyPatternButton, pastePatternButton, editor.PatternEditor.Export, editor.PatternEditor.Import);
        addRandomStylesButton.Clicked.Add(() => AddRandomStyles().Forget());
        removeAllStylesButton.Clicked.Add(() => RemoveAllStyles().Forget());
        assetLabelsToggle.Changed.Add(isOn => AssetLabelDebugging.Enabled = isOn);
        regionDebuggingToggle.Changed.Add(isOn => render.RegionDebugging = isOn);
        // Applies the new setting to the piece that is selected already, without waiting for the
        // next selection.
        elementIsolationToggle.Changed.Add(_ => ShowIsolated(editor.SplitEditor.CurrentSelectedElementId));

        AssetLabelDebugging.EnabledStateChanged += assetLabelsToggle.SetSilently;
        editor.StateChanged += OnUgcwEditorStateChanged;
        editor.WearableEditor.SplitSelected += OnSplitSelected;
        editor.SplitEditor.ElementIdSelected += ShowIsolated;
        // Takes back the same methods from the same objects. The editor is read from its field at
        // that moment, so the field must still hold the one that was subscribed to.
        detach.Add(() =>
        {
            AssetLabelDebugging.EnabledStateChanged -= assetLabelsToggle.SetSilently;
            editor.StateChanged -= OnUgcwEditorStateChanged;
            editor.WearableEditor.SplitSelected -= OnSplitSelected;
            editor.SplitEditor.ElementIdSelected -= ShowIsolated;
        });
        foreach (var list in elementCollectionViews)
        {
            list.LoadedItemView += CountRegions;
            detach.Add(() => list.LoadedItemView -= CountRegions);
            // Cells drawn before the subscription raised their event unheard, so they are labelled
            // here. A list without a renderer has none yet.
            foreach (var view in list.Renderer?.RenderedItemViews ?? []) CountRegions(view);
        }
    }

    private void OnUgcwEditorStateChanged(UgcwEditorState state)
    {
        // Leaves the controls as they were in the state before.
        if (state == VisualizingWearable) return;
        // A control is on exactly when its list names the state. In the style library that leaves
        // copying a style, adding and removing styles, and, for a garment that isn't basic, the
        // isolation switch.
        foreach (var (control, states) in Controls) control!.IsActive = states.Contains(state);
        if (state == StyleLibrary) ShowLibraryAsItIs().Forget();
    }

    /// <summary>Styles that are tried on can't be seen through the colours of the regions.</summary>
    private async Task ShowLibraryAsItIs()
    {
        // If the regions weren't shown, there is nothing to hide and nothing to bring back later.
        if (!regionDebuggingToggle.IsOn) return;
        regionDebuggingToggle.IsOn = false;
        // Waits for any other state and then turns the switch on again. The tool may have been
        // destroyed meanwhile, hence the check before the switch is touched.
        await Waits.Until(() => editor.State != StyleLibrary, Lifetime);
        if (this.IsAlive()) regionDebuggingToggle.IsOn = true;
    }

    /// <summary>What can't be read is left alone.</summary>
    private static void Carry<T>(MoxarisButton copy, MoxarisButton paste, Func<T?> export, Action<T?> import)
    {
        copy.Clicked.Add(() => Clipboard.Text = JsonConvert.SerializeObject(export(), Formatting.Indented));
        paste.Clicked.Add(() =>
        {
            // Just JSON errors are swallowed. Anything else that import throws goes on to the
            // caller.
            try
            {
                import(JsonConvert.DeserializeObject<T>(Clipboard.Text));
            }
            catch (JsonException)
            {
                // Testers see that nothing changed.
            }
        });
    }

    private void PasteWearable(Wearable? wearable)
    {
        // A design fits the template that it was made for, so another id is refused and logged. A
        // clipboard that yields null fails the same comparison.
        if (wearable?.TemplateId == template.TemplateId) editor.Import(wearable);
        else
            CrashReporter.LogError("[UgcwQATool] could not load wearable from clipboard. Either the copied json is not valid or the loaded wearable has a "
                + "different template id from the current template");
    }

    private async Task AddRandomStyles()
    {
        // Styles are drawn from these two lists, so neither may be empty when there is something
        // to add.
        var (surfaces, patterns) = (Designing.StyleAssets.MaterialIds.GetItems(null)!, Designing.StyleAssets.PatternIds.GetItems(null)!);
        // A negative count becomes 0, since Range throws on one. ToArray makes all the styles
        // before the first is stored.
        var made = Enumerable.Range(0, Math.Max(randomStylesToAdd, 0)).Select(_ =>
        {
            var style = Designing.Validator.CreateDefaultStyle();
            // About half the styles get a pattern and the rest a plain colour, so 20 give roughly
            // ten of each. All of them get a surface. The upper bound of Next is exclusive, so the
            // index stays inside the list.
            if (Random.Shared.NextSingle() <= 0.5f) style.Pattern!.TextureId = patterns[Random.Shared.Next(patterns.Count)];
            else style.Color = new(Random.Shared.NextSingle(), Random.Shared.NextSingle(), Random.Shared.NextSingle());
            style.SurfaceTextureId = surfaces[Random.Shared.Next(surfaces.Count)];
            return style;
        }).ToArray();
        // The styles are stored side by side, and the library is refreshed once after that, not
        // for each style.
        await CrashReporter.GuardAsync(() => Task.WhenAll(made.Select(style => styles.CreateAsync(style))));
        RefreshStyles();
    }

    private async Task RemoveAllStyles()
    {
        await styles.DeleteAllAsync();
        RefreshStyles();
    }

    private void RefreshStyles()
    {
        // Outside the library there is no list on view to refresh, and even there it may still be
        // missing.
        if (editor.State == StyleLibrary) editor.RegionEditor.StylesLibrary?.RefreshStyles();
    }

    private void OnSplitSelected(Split split) => ShowIsolated(split.ElementId);

    private void ShowIsolated(string? elementId)
    {
        // Cleared first, so that pieces isolated before don't stay on view beside the new one.
        // With the switch off or no id, this alone brings the whole garment back. The event
        // follows in each case, since the visible parts may have changed.
        render.ClearAllSoloRenders();
        if (elementIsolationToggle.IsOn && elementId != null) render.SetElementIdSoloRendered(elementId, soloRendered: true);
        WearableBoundsChanged?.Invoke();
    }

    private void CountRegions(ItemView? view)
    {
        // Other kinds of cells, and those without an item, are passed over.
        if (view is not ElementIdView { Item: { } id } cell) return;
        // Takes the first split that knows the shape; those that don't give null and are skipped.
        // If the second split lists three regions for it, the label says 3 regions. A shape that
        // no split knows keeps its label.
        var regions = template.SplitTemplates.Select(split => split.ElementRegionTemplates.GetValueOrDefault(id)).FirstOrDefault(found => found != null);
        if (regions != null) cell.SetRegionsLabel($"{regions.Count} regions");
    }
}

public static class QaToolTemplates
{
    /// <summary>Hidden until it is set up.</summary>
    public static UgcwQaTool QaTool(this Area editor, string name, params CollectionView[] elementLists)
    {
        const float Width = 190;
        var tool = editor.Column(name, 4, alignment: ChildAlignment.UpperLeft);
        // Hangs from the upper left corner. The negative height goes down past the top inset and
        // one row of touch size, with a gap below that.
        tool.Rect.Pin(new(0, 1), new(StyleSheet.Gap, -StyleSheet.TopInset - StyleSheet.Touch - StyleSheet.GroupGap));
        tool.Rect.SizeDelta = new(Width, StyleSheet.Touch);
        tool.Node.Get<ColumnLayout>()!.StretchesAcross = false;
        var open = tool.IconButton("Open", "bug_report");
        var menu = tool.Column("Menu", 0, new(12, 12, StyleSheet.Gap, StyleSheet.Gap), ChildAlignment.UpperLeft).Sized(Width);
        menu.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (menu.Colors.Floating, StyleSheet.SmallCorner, menu.Colors.Shadow));
        var view = tool.Node.Add<UgcwQaTool>(set =>
        {
            (set.menuButton, set.menu, set.elementCollectionViews) = (open, menu.Node, elementLists);
            (set.copyWearableButton, set.pasteWearableButton) = (menu.TextButton("CopyDesign", "Copy design"), menu.TextButton("PasteDesign", "Paste design"));
            (set.copyStyleButton, set.pasteStyleButton) = (menu.TextButton("CopyStyle", "Copy style"), menu.TextButton("PasteStyle", "Paste style"));
            (set.copyPatternButton, set.pastePatternButton) =
                (menu.TextButton("CopyPattern", "Copy pattern"), menu.TextButton("PastePattern", "Paste pattern"));
            (set.addRandomStylesButton, set.removeAllStylesButton) =
                (menu.TextButton("AddStyles", "Add random styles"), menu.TextButton("RemoveStyles", "Remove all styles"));
            (set.assetLabelsToggle, set.regionDebuggingToggle, set.elementIsolationToggle) =
                (Switch("Labels", "Asset labels"), Switch("Regions", "Show regions"), Switch("Isolate", "Only this piece"));
        });
        // Initialize turns this node on again.
        tool.Node.IsActive = false;
        return view;

        // The row is 190 - 24 = 166 wide, which leaves 12 on either side in the menu. Controls
        // shows and hides a switch through its node's parent, so the switch has to sit directly in
        // the row with its label.
        Toggle Switch(string switchName, string label)
        {
            var row = menu.Row(switchName).Sized(Width - 24, StyleSheet.Touch);
            new Area(row.Label("Label", label, StyleSheet.Small).Node, row.Colors).Stretched();
            return row.Switch("Switch");
        }
    }
}
