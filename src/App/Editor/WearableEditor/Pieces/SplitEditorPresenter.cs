/*
 * Lets the user pick a shape for one piece and a region within it, and keeps a working Split for
 * each visited shape. TakeOver copies the given model into the cached Split of its shape,
 * UpdateView shows it, and the click handlers move currentElement or its CurrentRegion. The chosen
 * region goes to RegionEditor, whose Edited event brings changes back through Export. Model, the
 * shown regions and the region editor all follow currentElement, so that has to change before any
 * of them is refreshed.
 */
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.CustomWearables.View;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="ISplitEditorPresenter"/>
public sealed class SplitEditorPresenter(ITemplateValidator templateValidator) : LevelPresenter<Split, SplitTemplate, ISplitEditorView>, ISplitEditorPresenter
{
    // Whoever goes back to a shape finds it as it was.
    private readonly Dictionary<string, ElementCache> elementCaches = [];
    /// <summary>
    /// Null until TakeOver finds region templates for the model's shape, and null again if a later
    /// model has a shape without them.
    /// </summary>
    private ElementCache? currentElement;

    public event Action<string>? ElementIdSelected;

    public event Action<Region>? RegionSelected;

    public event Action<string>? SelectedElementIdClicked;

    /// <summary>
    /// While true, UpdateView leaves the list of shapes alone and refreshes only the regions.
    /// </summary>
    public bool IsEditingBasic { get; set; }

    public string? CurrentSelectedElementId => currentElement?.Split.ElementId;

    /// <summary>
    /// The old editor is let go before the new one is heard, so an editor that was replaced can't
    /// change the current shape. Initializing at once lets the editor arrive after the model and
    /// the view.
    /// </summary>
    public IRegionEditorPresenter? RegionEditor
    {
        get;
        set
        {
            if (field != null) field.Edited -= OnRegionEdited;
            field = value;
            if (field == null) return;
            field.Edited += OnRegionEdited;
            InitializeRegionEditor();
        }
    }

    protected override Split? Model => currentElement?.Split;

    public override void Dispose()
    {
        RegionEditor = null;
        base.Dispose();
    }

    protected override bool TakeOver(Split? model, SplitTemplate template)
    {
        // Validation may change the Split, so it works on a copy and the caller's model stays
        // untouched.
        var edited = model?.DeepCopy() ?? new();
        templateValidator.ValidateSplit(edited, template, validateSubModels: false);
        currentElement = GetElement(edited.ElementId);
        if (currentElement == null) return false;
        // Copied into the cached Split rather than put in its place: the Region objects there are
        // the keys of RegionTemplates, and foreign ones wouldn't be found.
        edited.DeepCopy(currentElement.Split);
        return true;
    }

    protected override void Subscribe(ISplitEditorView view)
    {
        view.ElementIdClicked += OnElementIdClicked;
        view.RegionClicked += OnRegionClicked;
    }

    protected override void Unsubscribe(ISplitEditorView view)
    {
        view.ElementIdClicked -= OnElementIdClicked;
        view.RegionClicked -= OnRegionClicked;
    }

    protected override void UpdateView()
    {
        if (View == null || currentElement == null) return;
        if (!IsEditingBasic)
        {
            View.SetAvailableElementIds(Template!.ElementIds);
            View.SetSelectedElementId(currentElement.Split.ElementId, doFocus: true);
        }
        ShowRegions();
    }

    /// <summary>Null for a shape that the template says nothing of.</summary>
    private ElementCache? GetElement(string elementId)
    {
        if (elementCaches.TryGetValue(elementId, out var known)) return known;
        if (Template!.ElementRegionTemplates?.GetValueOrDefault(elementId) is not { } regionTemplates) return null;
        var split = new Split { ElementId = elementId };
        templateValidator.ValidateSplit(split, Template, validateSubModels: false);
        // Goes by reference because a region's content changes while it is edited, and because two
        // regions with equal content still need an entry each.
        var regions = new Dictionary<Region, RegionTemplate>(ReferenceEqualityComparer.Instance);
        // Pairs by position and stops at the shorter side: with three regions and two templates,
        // the third region gets no entry and SelectRegionAsync ignores it.
        foreach (var (region, regionTemplate) in split.Regions!.Zip(regionTemplates))
        {
            regions[region] = regionTemplate;
            templateValidator.ValidateRegion(region, regionTemplate, validateSubModels: false);
        }
        return elementCaches[elementId] = new(split, regions) { CurrentRegion = split.Regions!.FirstOrDefault() };
    }

    private void ShowRegions()
    {
        View!.SetAvailableRegions(currentElement!.Split.Regions ?? []);
        View.SetSelectedRegion(currentElement.CurrentRegion, doFocus: true);
        InitializeRegionEditor();
    }

    /// <summary>
    /// Does nothing until the editor, its view and a region with a template are all there, so
    /// callers needn't care which of them comes last.
    /// </summary>
    private void InitializeRegionEditor()
    {
        if (RegionEditor != null && View?.RegionEditorView is { } regionView && currentElement is { CurrentRegion: { } region }
            && currentElement.RegionTemplates.TryGetValue(region, out var regionTemplate))
            RegionEditor.InitializeEditor(region, regionTemplate, regionView);
    }

    private void OnElementIdClicked(string? elementId)
    {
        if (elementId == null || !Template!.IsElementIdAvailable(elementId)) return;
        // A click on the shape that is already chosen changes nothing and is only passed on,
        // through an event of its own.
        if (elementId == CurrentSelectedElementId)
        {
            SelectedElementIdClicked?.Invoke(elementId);
            return;
        }
        if (GetElement(elementId) is not { } element) return;
        currentElement = element;
        View!.SetSelectedElementId(elementId, doFocus: false);
        ShowRegions();
        // By now currentElement is the new shape, so listeners of both events read the new Model
        // and id.
        TellEdited();
        ElementIdSelected?.Invoke(elementId);
    }

    private void OnRegionClicked(Region region) => SelectRegionAsync(region).Forget();

    private async Task SelectRegionAsync(Region region)
    {
        if (RegionEditor != null && !await RegionEditor.GetLastPickAsync()) return;
        // Checked after the wait, since the shape may have changed meanwhile. A region of another
        // shape isn't among the keys and is dropped, as is the one already chosen.
        if (currentElement?.RegionTemplates.ContainsKey(region) != true || region == currentElement.CurrentRegion) return;
        currentElement.CurrentRegion = region;
        View?.SetSelectedRegion(region, doFocus: false);
        InitializeRegionEditor();
        RegionSelected?.Invoke(region);
    }

    private void OnRegionEdited()
    {
        if (currentElement is { CurrentRegion: { } region })
        {
            // The local refers to the Region object in the cached Split, so edits reach the Split
            // by being written into that object.
            RegionEditor!.Export(ref region);
            // Over the colours that come with the template, styles aren't seen.
            currentElement.Split.UseDefaultColors = false;
        }
        TellEdited();
    }

    /// <summary>A shape with its regions. Their templates go by the regions themselves, which therefore stay.</summary>
    private sealed record ElementCache(Split Split, Dictionary<Region, RegionTemplate> RegionTemplates)
    {
        /// <summary>
        /// Kept for each shape, so coming back to one selects the region last chosen there. Null if
        /// the shape has no regions.
        /// </summary>
        public Region? CurrentRegion { get; set; }
    }
}
